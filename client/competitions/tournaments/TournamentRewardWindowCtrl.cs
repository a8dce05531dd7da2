using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Competitions.Tournaments;

public sealed record TournamentRewardWindowOptions : ClosableWindowOptions
{
    /// <summary>The entry of the player's rewards.</summary>
    public JsonObject feedData { get; init; } = [];

    /// <summary>Gets the server's answer when the reward was collected.</summary>
    public Action<IOResponse>? claimRewardCallback { get; init; }
}

/// <summary>How the week has ended for the player, in his division or in the world, and the prize that he collects.</summary>
public sealed class TournamentRewardWindowCtrl : ClosableWindowCtrl<TournamentRewardWindowOptions>
{
    const string DivisionReward = "trnmdvrw";

    [Part] readonly Control _topRankFire = null!;
    [Part] readonly LeagueArt _leagueIcon = null!;
    [Part] readonly TrophyArt _tournamentIcon = null!;
    [Part] readonly TextBlock _promotionInfo = null!;
    [Part] readonly TextBlock _rankInfo = null!;
    [Part] readonly TextBlock _pointsInfo = null!;
    [Part] readonly Amount _prizePool = null!;
    [Part] readonly Button _collectButton = null!;

    public static TournamentRewardWindowCtrl? instance => Shown<TournamentRewardWindowCtrl>();

    public void OnClickCollectButton()
    {
        if (Options is not { } options) return;
        _collectButton.IsEnabled = false;
        IO.Api("feed/collect_reward", new() { ["type"] = "tournament_rewards", ["k"] = JsonFields.ToText(options.feedData["k"]) }, reply => _OnCollected(options, reply),
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _collectButton.Click += (_, _) => OnClickCollectButton();
    }

    protected override void _SetOptions(TournamentRewardWindowOptions options)
    {
        if (options.feedData["n"] is not JsonObject note) return;
        var isDivision = JsonFields.ToText(note["t"]) == DivisionReward;
        var (before, after, rank) = (note.Int("trnmlg", 0), note.Int("trnmlgn", 0), note.Long("rnk", 0));
        var league = Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{after}");
        _leagueIcon.IsVisible = isDivision;
        _tournamentIcon.IsVisible = !isDivision;
        _leagueIcon.League = after + 1;
        _tournamentIcon.Place = rank is >= 1 and <= 3 ? (int)rank : 1;
        _promotionInfo.Text = !isDivision ? Term("tournament/trnmt_reward")
            : $"{Term(after > before ? "common/promoted_to" : after < before ? "common/demoted_to" : "common/retained")} {TournamentTexts.LeagueName(league)}";
        _rankInfo.Text = $"{Term(isDivision ? "common/div_rank" : "common/world_rnk")} {rank:N0}";
        _pointsInfo.Text = TournamentTexts.Points(note.Long("trnmp", 0));
        _prizePool.Text = ((note["dbup"] as JsonObject)?.Long("c", 0) ?? 0).ToString("N0");
        _topRankFire.IsVisible = rank <= 3 || after > before;
        foreach (var sound in new[] { "crowd_cheer", "window_success" }) SoundController.instance.Play(sound);
    }

    /// <summary>What the server calls done is done, whatever else it says: the player must never be stuck here.</summary>
    void _OnCollected(TournamentRewardWindowOptions options, IOResponse reply)
    {
        var isTaken = JsonFields.ToText(reply.json?["err"]) == "rdne"; // from the list of rewards, meanwhile
        if (!reply.IsDone && !isTaken)
        {
            if (!IsDestroyed) _collectButton.IsEnabled = true;
            return;
        }
        if (JsonFields.ToText(options.feedData["n"]?["t"]) is { } kind) User.instance.tournamentRewards.Remove(kind);
        options.claimRewardCallback?.Invoke(reply);
        if (!IsDestroyed) Close();
        if (reply.json?["_fdrw"]?["dbup"] is JsonObject paid)
            UIController.ShowStatsCollectWindow(new StatsCollectReward(Term("tournament/trnmt_division_reward"), null, paid), showWhileInPokerRoom: true);
    }
}
