using Quillmoor.Table.Felt;

namespace Quillmoor.Social.Buddies;

/// <summary>Players who might become buddies, because they have played with this one.</summary>
public static class BuddySuggestions
{
    const string LastShownKey = "lastShownTime_buddyRecommend";
    const int WinsBefore = 2, EnoughBuddies = 10;
    const long SecondsBetween = 86_400;

    /// <summary>Those whom the player has met lately, the last one first. Nobody after a refusal: it is only an offer.</summary>
    public static async Task<IReadOnlyList<BuddySuggestion>> LoadAsync()
    {
        var reply = await IO.Call("mob/get_buddy_recommendation", new() { ["opp_uids"] = Util.GetRecentPlayersList() });
        var met = (reply.json?["_lsui"] as JsonArray ?? []).Select(player => UserStore.instance.GetUser(player.Text("uid")));
        return [.. met.OfType<UserBase>().Reverse().Select(player => new BuddySuggestion(player))];
    }

    /// <summary>Back in the lobby after a good game, who has few buddies sees whom he could ask, once a day.</summary>
    /// <param name="life">Of the lobby: who has left it is asked the next time.</param>
    public static async Task OfferAfterGame(CancellationToken life)
    {
        if (WinnersLoop.sessionWinCount < WinsBefore || User.instance.stats.mobCount >= EnoughBuddies) return;
        if (User.Now <= LocalStore.instance.GetUserData(LastShownKey, 0) + SecondsBetween) return;
        if (await LoadAsync().WaitAsync(life) is not { Count: > 0 } found) return;
        LocalStore.instance.SetUserData(LastShownKey, (long)User.Now, true);
        UIController.ShowBuddyRecommendationWindow("lobby_auto", found);
    }

    internal static void Track(string action, string? src = null, int count = -1)
    {
        var values = new Dictionary<string, string?> { ["action"] = action };
        if (src is not null) values["src"] = src;
        Analytics.TrackCustom("buddy_recommend_window", values,
            count > -1 ? new() { ["invite_count"] = count } : null, includeABTests: true, includeUserdata: true);
    }
}
