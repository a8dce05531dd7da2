namespace Quillmoor.Tests;

/// <summary>An open table for those who only ask whether there is one.</summary>
sealed class SampleTable : Net.IOpenTable
{
    public string? RoomId => "7";
    public string? ReplayId => "7-1";
    public bool IsLoaded => true;
    public bool IsSeated => true;
    public bool IsSyncing { get; set; }
    public int HandsPlayed => 3;
    public Dictionary<string, string?>? LastMove => new() { ["m"] = "call", ["__t"] = "secret-token", ["_lat"] = "80" };

    public void LeaveToLobby() { }
}
