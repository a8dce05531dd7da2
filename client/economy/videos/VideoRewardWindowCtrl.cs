/*
 * Lets the player earn chips step by step, by watching a video or, with a no-ads subscription, by
 * collecting directly. A click makes the proof, runs the video through RewardedAdsCtrl if one is
 * needed, and hands proof and revenue to OnClaimWatchAd, which claims the offer and shows the
 * gain. What is displayed comes from VideoRound.Now, read afresh by _Show every second, when the
 * player's info changes and around each click. _isWaiting spans a click and its outcome, and _GoOn
 * has to end it.
 */
using System.Globalization;
using Avalonia.Controls;
using Quillmoor.Economy.Market;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy.Videos;

public sealed record VideoRewardWindowOptions : ClosableWindowOptions
{
    /// <summary>
    /// Closes the window once a claim has been answered, even if the claim failed; a video that
    /// wasn't seen to its end leaves it open.
    /// </summary>
    public bool closeAfterOne { get; init; }

    /// <summary>Begins with the first video at once.</summary>
    public bool showFirstVideoAutomatically { get; init; }
}

/// <summary>Chips for videos. Each one brings more than the one before it; who has bought himself free of them collects without.</summary>
public sealed class VideoRewardWindowCtrl : ClosableWindowCtrl<VideoRewardWindowOptions>
{
    [Part] readonly TextBlock _adProgressionTimerText = null!;
    [Part] readonly Control _restart = null!;
    [Part] readonly TextBlock _remaining = null!;
    [Part] readonly Amount _nextReward = null!;
    [Part] readonly Panel _adProgressionItemsParent = null!;
    [Part] readonly Button _watchButton = null!;
    [Part] readonly TextBlock _watchButtonText = null!;
    [Part] readonly Control _watchButtonPlayIcon = null!;
    [Part] readonly Control _noAdsPanel = null!;
    [Part] readonly Control _noAdsBuyPanel = null!;
    [Part] readonly TextBlock _noAdsDurationRemainingText = null!;
    [Part] readonly Button _noAdsPack1 = null!;
    [Part] readonly Button _noAdsPack2 = null!;
    [Part] readonly PurchaseStatusCtrl _purchaseStatus = null!;

    /// <summary>
    /// The Seen count that the stairs were last built for; -1 differs from 0, so the first _Show
    /// builds them even for a player who has seen none.
    /// </summary>
    int _shownSeen = -1;
    bool _isWaiting;

    /// <summary>The open window, or null.</summary>
    public static VideoRewardWindowCtrl? instance => Shown<VideoRewardWindowCtrl>();

    /// <summary>Who has bought one collects without videos for some time.</summary>
    IReadOnlyList<(Button Button, Items.ItemConf? Pack)> _NoAdsPacks => [(_noAdsPack1, _Pack(0)), (_noAdsPack2, _Pack(1))];

    /// <summary>Claims the reward of one video, and shows it.</summary>
    /// <param name="revenue">What the video has brought in.</param>
    /// <param name="proof">From <see cref="VideoRound.MakeProof"/>.</param>
    /// <param name="scope">Where it was collected.</param>
    /// <param name="callback">Called with the server's answer, whatever it says.</param>
    public static void OnClaimWatchAd(double revenue, string proof, string scope, Action? callback = null)
    {
        if (VideoRound.Offer is not { } offer) return;
        var parameters = new Dictionary<string, string?> { ["ad_token"] = proof };
        // The invariant culture keeps a point as decimal separator whatever the player's language;
        // without revenue the key is left out.
        if (revenue != 0) parameters["ul_revenue"] = revenue.ToString(CultureInfo.InvariantCulture);
        Offers.Claim(offer.itemId, reply =>
        {
            // Comes before the checks on the reply, so that the caller's button is released after
            // a failure, too.
            callback?.Invoke();
            if (reply is null) return; // he gave up after an error
            var isClaimed = reply.Text("status") == IOResponse.ApiStatus.Success;
            if (!isClaimed || reply["_ofcl"]?["dbup"] is not JsonObject gain)
            {
                UIController.Flier(Term("flier/error_getting_rewards"));
                return;
            }
            // The bonus is added into the gain before the reward is built, so one sum is shown: c
            // 100 with a bonus of 50 gives 150.
            if (reply["_ofcl"]?["ad_bonus"] is JsonObject bonus) gain["c"] = gain.Long("c", 0) + bonus.Long("c", 0);
            var reward = new StatsCollectReward(LocalizationHandler.GetLocaleDynaConf(offer, "n"), null, gain);
            UIController.ShowStatsCollectWindow(reward, showWhileInPokerRoom: false);
            Analytics.TrackCustom("watch_video",
                new() { ["scope"] = scope, ["placement_id"] = VideoRound.PlacementName }, includeUserdata: true);
        }, parameters);
    }

    public void OnClickWatchButton()
    {
        // The round is read again here, because the button may show a state that is up to a second
        // old.
        if (_isWaiting || !VideoRound.Now.IsOpen) return;
        _isWaiting = true;
        _Show();
        var proof = VideoRound.MakeProof();
        if (User.instance.info.IsNoAdSubscribed()) Claim(0);
        else RewardedAdsCtrl.instance.ShowRewardedAd(VideoRound.PlacementName, proof, (isSeen, revenue) =>
        {
            // Where the network doesn't tell when a video was closed, this runs with false first,
            // which frees the button, and may run again with true; the claim then still goes out
            // with the proof made at the click.
            if (isSeen) Claim(revenue);
            else _GoOn();
        }, "video_ad");

        void Claim(double revenue) => OnClaimWatchAd(revenue, proof, "video_ad", () =>
        {
            _GoOn();
            // The answer may arrive after the window has gone; the claim itself doesn't depend on
            // the window.
            if (!IsDestroyed && Options?.closeAfterOne == true) Close();
        });
    }

    public void OnClickBuyNoAdsButton(int packIndex)
    {
        if (_Pack(packIndex) is { } pack) _purchaseStatus.Buy(pack, () =>
        {
            Analytics.TrackCustom("no_ads_purchased", includeUserdata: true);
            _Show();
        });
    }

    public override void Close()
    {
        // Drops a video that is still loading, so it can't open over whatever follows. One already
        // showing can still report that it was seen, and is then claimed.
        RewardedAdsCtrl.instance.CloseRewardedAd();
        base.Close();
    }

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        // Takes the same path as a click, so nothing starts while the round isn't open.
        if (Options?.showFirstVideoAutomatically == true) OnClickWatchButton();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _watchButton.Click += (_, _) => OnClickWatchButton();
        _noAdsPack1.Click += (_, _) => OnClickBuyNoAdsButton(0);
        _noAdsPack2.Click += (_, _) => OnClickBuyNoAdsButton(1);
    }

    protected override void _SetOptions(VideoRewardWindowOptions options)
    {
        // A subscriber sees the panel even where nothing can be bought, since it also tells how
        // long the subscription lasts.
        _noAdsPanel.IsVisible = Util.IsPlatformStorePurchasable() || User.instance.info.IsNoAdSubscribed();
        foreach (var (button, pack) in _NoAdsPacks)
        {
            button.IsVisible = pack is not null;
            if (pack is not null) button.Content = LocalizationHandler.GetLocaleDynaConf(pack, "n");
        }
        _Show();
        // Follow ends when the view gets other options, so setting them again doesn't pile up
        // listeners. The tick each second moves the countdowns.
        Follow(Main.instance?.Second, _Show);
        Follow(User.instance.InfoChanged, _Show);
    }

    /// <summary>
    /// Null when the group has no such item; its button is then hidden, and a click on it does
    /// nothing.
    /// </summary>
    static Items.ItemConf? _Pack(int index) => Items.instance.GetGroupItem("INAPP_PURCHASES", $"NOAD_PACK_{index}");

    /// <summary>The video or its claim has ended.</summary>
    void _GoOn()
    {
        _isWaiting = false;
        if (!IsDestroyed) _Show();
    }

    void _Show()
    {
        var round = VideoRound.Now;
        // _Show runs every second, so the stairs are rebuilt only when the count has changed, for
        // example back to 0 in a new round.
        if (_shownSeen != round.Seen) _ShowStairs(round);
        _restart.IsVisible = round.Seen > 0;
        _adProgressionTimerText.Text = $"{Term("common/resets_in")} {Util.FormatTimeRemaining(round.SecondsToRestart)}";
        // Steps count from 0, so Seen is also the index of the next one: with c 100, riv 50 and
        // two seen, the next reward is 100 + 2 * 50 = 200.
        var isOver = round.Seen >= round.Most;
        _remaining.Text = Term(isOver ? "market/videos_over" : "market/next_video");
        (_nextReward.IsVisible, _nextReward.Text) = (!isOver, $"{VideoRound.ChipsOf(round.Seen):N0}");

        _watchButton.IsEnabled = round.IsOpen && !_isWaiting;
        _watchButtonPlayIcon.IsVisible = !round.IsFree && round.SecondsLeft == 0;
        // Between videos this counts down the pause: with a Pause of 60 and the last one 45
        // seconds ago, 15 are left. Once all are seen it counts down to the restart, for
        // subscribers as well.
        _watchButtonText.Text = round.SecondsLeft > 0
            ? Util.FormatTimeRemaining(round.SecondsLeft)
            : Term(round.IsFree ? "market/collect_now" : "common/watch_now");

        foreach (var (button, pack) in _NoAdsPacks)
        {
            if (pack is not null) button.Tag = PurchaseHandler.instance?.GetLocalizedPrice(pack);
        }
        _noAdsBuyPanel.IsVisible = !round.IsFree;
        _noAdsDurationRemainingText.Text = round.IsFree
            ? Term("market/time_remaining", ("0", Util.TimeLeft(User.instance.info.noAdSubscriptionValidTillTime)))
            : Term("market/no_ads_note");
    }

    void _ShowStairs(VideoRound round)
    {
        // Noted before building, so that the next _Show with the same count leaves the items
        // alone.
        _shownSeen = round.Seen;
        Util.DestroyChildren(_adProgressionItemsParent);
        for (var step = 0; step < round.Most; step++)
        {
            var options = new AdProgressionItemOptions(step, round.Most, round.Seen);
            Util.CreateInstance(R.data.popups.AdProgressionItem, _adProgressionItemsParent).SetOptions(options);
        }
    }
}
