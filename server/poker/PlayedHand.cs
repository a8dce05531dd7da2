namespace Quillmoor.Server.Poker;

/// <summary>A hand that has just ended, for those who count hands.</summary>
/// <param name="Room">The table.</param>
/// <param name="Result">Who won what.</param>
/// <param name="Seats">All who were dealt cards.</param>
/// <param name="BigBlind">What it was at this hand.</param>
/// <param name="Show">The seconds in which the table shows the result.</param>
sealed record PlayedHand(Room Room, HandResult Result, IReadOnlyList<Seat> Seats, long BigBlind, double Show);
