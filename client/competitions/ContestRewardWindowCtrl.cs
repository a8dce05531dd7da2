using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Social;

namespace Quillmoor.Competitions;

public record ContestRewardWindowOptions : ClosableWindowOptions
{
    /// <summary>The entry of the player's rewards.</summary>
    public JsonObject feedData { get; init; } = [];

    /// <summary>Gets the server's answer when the reward was collected.</summary>
    public Action<IOResponse>? claimRewardCallback { get; init; }
}

/// <summary>How a contest has ended for the player, and the prize that he collects.</summary>
public abstract class ContestRewardWindowCtrl : ClosableWindowCtrl<ContestRewardWindowOptions>
{
    [Part] readonly Control _topRankFire = null!;
    [Part] readonly LeagueArt _leagueIcon = null!;
    [Part] readonly TrophyArt _trophy = null!;
    [Part] readonly ImageItemCtrl _shield = null!;
    [Part] readonly TextBlock _headline = null!;
    [Part] readonly TextBlock _rankInfo = null!;
    [Part] readonly TextBlock _resultInfo = null!;
    [Part] readonly TextBlock _details = null!;
    [Part] readonly Amount _prizePool = null!;
    [Part] readonly Gain _gain = null!;
    [Part] readonly ImageItemCtrl _trnmInventoryIcon = null!;
    [Part] readonly Button _collectButton = null!;
    [Part] readonly Button _collectShareButton = null!;

    /// <summary>Which of the player's feeds the reward waits in.</summary>
    protected abstract string FeedType { get; }

    /// <summary>What he can tell his friends of it, with a link to his profile; none where it isn't offered.</summary>
    protected virtual string? ShareText => null;

    public void OnClickCollectButton() => MainSteps.Run(_ => _Collect(isToBeShared: false));

    /// <summary>Tells others of it once it is his.</summary>
    public void OnClickCollectAndShareButton() => MainSteps.Run(_ => _Collect(isToBeShared: true));

    protected override void OnCreated()
    {
        base.OnCreated();
        _collectButton.Click += (_, _) => OnClickCollectButton();
        _collectShareButton.Click += (_, _) => OnClickCollectAndShareButton();
    }

    protected override void _SetOptions(ContestRewardWindowOptions options)
    {
        if (options.feedData["n"] is not JsonObject note) return;
        var result = Read(note);
        _leagueIcon.IsVisible = result.League > 0;
        _leagueIcon.League = result.League;
        _shield.IsVisible = result.Shield is not null;
        _shield.SetUrl(result.Shield);
        _trophy.IsVisible = result.League == 0 && result.Shield is null;
        _trophy.Symbol = result.Symbol;
        _trophy.Place = result.Rank is >= 1 and <= 3 ? (int)result.Rank : 1;
        _headline.Text = result.Headline;
        _collectShareButton.IsVisible = ShareText is not null && Util.CanShareLink();
        _rankInfo.IsVisible = result.RankLabel.Length > 0;
        _rankInfo.Text = $"{result.RankLabel} {result.Rank:N0}";
        _resultInfo.Text = result.Info;
        (_details.IsVisible, _details.Text) = (!string.IsNullOrEmpty(result.Details), result.Details);
        var prize = note["dbup"]?.DeepClone() as JsonObject ?? [];
        _prizePool.Text = prize.Long("c", 0).ToString("N0");
        prize.Remove("c"); // stands there already, in large type
        _gain.Show(prize);
        var extra = FeedReward.ExtraOf(note);
        _trnmInventoryIcon.IsVisible = extra is not null;
        _trnmInventoryIcon.SetUrl(Util.GetThumbUrl(extra));
        _topRankFire.IsVisible = result.Rank <= 3;
        foreach (var sound in new[] { "crowd_cheer", "window_success" }) SoundController.instance.Play(sound);
    }

    /// <summary>What the reward tells of the contest.</summary>
    protected abstract ContestResult Read(JsonObject note);

    /// <summary>It is his, or was before.</summary>
    protected virtual void OnCollected(JsonObject feedData) { }

    /// <summary>
    /// What the server calls done is done, whatever else it says: the player must never be stuck here. The prize is his also when
    /// he closes the window before the answer comes, and whoever has offered it must hear of it.
    /// </summary>
    async Task _Collect(bool isToBeShared)
    {
        if (Options is not { } options) return;
        _collectButton.IsEnabled = _collectShareButton.IsEnabled = false;
        var reply = await IO.Call("feed/collect_reward", new() { ["type"] = FeedType, ["k"] = options.feedData.Text("k") });
        var isTaken = reply.Error == "rdne"; // from the list of rewards, meanwhile
        if (!reply.IsDone && !isTaken)
        {
            _collectButton.IsEnabled = _collectShareButton.IsEnabled = true;
            return;
        }
        OnCollected(options.feedData);
        options.claimRewardCallback?.Invoke(reply);
        Close();
        FeedReward.Of(options.feedData["n"] as JsonObject).ShowCollected(reply);
        if (isToBeShared) _Share();
    }

    void _Share()
    {
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/Profile/{User.instance.userId}";
        ShareMessage.Read(ShareText, link).Send("flier/link_copied", isInvitation: false);
        Analytics.TrackViralityEvent(Name ?? "", "ShareButtonPress", "request");
    }
}

/// <param name="Headline">What he has reached.</param>
/// <param name="RankLabel">What kind of rank it is; "" where there are none.</param>
/// <param name="Rank">From 1.</param>
/// <param name="Info">His points, or how long he has lasted.</param>
/// <param name="Symbol">The contest's own, on the cup.</param>
/// <param name="League">The emblem of his league in place of a cup, 0 for none.</param>
public readonly record struct ContestResult(string Headline, string RankLabel, long Rank, string Info, Symbol Symbol, int League = 0)
{
    /// <summary>The picture of a club in place of a cup.</summary>
    public string? Shield { get; init; }

    /// <summary>How he has got there, below the rest.</summary>
    public string? Details { get; init; }
}
