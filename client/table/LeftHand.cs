using System.Globalization;
using Quillmoor.Social;

namespace Quillmoor.Table;

/// <summary>Who closes the game in the middle of a hand reads at the next start how it has ended.</summary>
static class LeftHand
{
    const string Key = "LeftHand";

    /// <summary>A hand is written down when all its winners have been called one after the other.</summary>
    const int Tries = 12;
    const double SecondsBetweenTries = 3;

    /// <summary>The player has chips in a hand, and may miss its end.</summary>
    public static void Begin(PokerRoom room) => LocalStore.instance.SetUserData(Key, $"{room.data.game.timeStart} {room.roomId}", true);

    /// <summary>He knows how it ends for him.</summary>
    public static void End()
    {
        if (LocalStore.instance.GetUserData(Key, "") != "") LocalStore.instance.SetUserData(Key, "", true);
    }

    public static async Task Tell(CancellationToken life)
    {
        var hand = LocalStore.instance.GetUserData(Key, "");
        if (hand?.Split(' ') is not [var began, var room]) return;
        End();
        for (var tries = Tries; tries > 0; tries--)
        {
            var reply = await IO.Call("feed/get_feeds", new() { ["type"] = FeedTypes.GameReplays, ["touid"] = User.instance.userId });
            if (!reply.IsDone || reply.json![FeedTypes.GameReplays] is not JsonArray hands) return;
            var left = hands.Select(FeedEntry.Read).Where(entry => entry?.Time >= long.Parse(began, CultureInfo.InvariantCulture) && JsonFields.ToText(entry.Facts?["rmid"]) == room)
                .MinBy(entry => entry!.Time); // the next ones may have been dealt to him, too
            if (left is not null)
            {
                if (new FeedEvent(left, FeedTypes.GameReplays).Line is { } line) UIController.Tell(line.Text);
                return;
            }
            await GameClock.Main.Real.Wait(SecondsBetweenTries, life);
            if (LocalStore.instance.GetUserData(Key, "") == hand) return; // he is in it again, and sees its end himself
        }
    }
}
