/*
 * Shows a reward of a feed with a button to collect it, or a mark that it was collected. A press
 * runs _Claim, which either opens the window that _WindowOf picks for the reward or asks the
 * server itself. Both ways end in _OnClaimed, which gives the list the entry as the server now has
 * it. The list and entry are held in locals meanwhile, since the row may get another entry before
 * the reply comes.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Rewards.Badges;

namespace Quillmoor.Social;

/// <summary>A reward that the player can collect.</summary>
public sealed class FeedCollectItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    [Part] readonly TextBlock? _info = null;
    [Part] readonly TextBlock? _time = null;
    [Part] readonly Image? _icon = null;
    [Part] readonly PlayerRow? _player = null;
    [Part] readonly Gain? _gain = null;
    [Part] readonly MedalArt? _medal = null;
    [Part] readonly TextBlock? _badgeName = null;
    [Part] readonly Button _claimButton = null!;
    [Part] readonly Control _collected = null!;

    public void ShowTime()
    {
        _time?.Text = Util.TimeAgo(Item!.Time);
        _player?.ShowNote(_Note);
    }

    public void OnClickClaimButton() => Run(_Claim);

    /// <summary>Below a buddy's name; what has come by a buddy code stands among the gifts and says so.</summary>
    string _Note => Item!.EventCode == "rfrr" ? FeedReward.Of(Item).Title : Util.TimeAgo(Item.Time);

    protected override void OnCreated() => _claimButton.Click += (_, _) => OnClickClaimButton();

    protected override void _SetOptions(FeedEntry entry)
    {
        var reward = FeedReward.Of(entry);
        if (_info is not null) RichText.Show(_info, reward.Text);
        _icon?.Source = R.data.spriteCollection_Icons.GetSprite(reward.Icon);
        // The note is a function, so it is worked out from the Item of the moment when it is
        // called.
        _player?.Show(entry.Author, _ => _Note);
        _gain?.Show(entry.Facts?["dbup"] as JsonObject);
        _ShowBadge(Items.instance.GetItem(entry.Facts.Int("iid", 0)));
        _claimButton.IsVisible = !entry.IsCollected;
        // A claim for the former entry may have left the button disabled: its reply enables it
        // only while the row still shows that entry.
        _claimButton.IsEnabled = true;
        _collected.IsVisible = entry.IsCollected;
        ShowTime();
    }

    void _ShowBadge(Items.ItemConf? badge)
    {
        _badgeName?.Text = badge is null ? "" : LocalizationHandler.GetLocaleDynaConf(badge, "n");
        if (_medal is null) return;
        if (badge is not null) (_medal.Symbol, _medal.Step) = BadgeFamily.MedalOf(badge);
        // With three rewards waiting the button carries "3"; with one or none the text is null.
        // Only a layout with a medal gets this far.
        var waiting = User.instance.stats.questRewardsCount; // they come one after the other
        Badge.SetText(_claimButton, waiting > 1 ? $"{waiting}" : null);
    }

    async Task _Claim()
    {
        // The server needs the type of the feed besides the key, so without the list's options
        // nothing can be claimed.
        if (GetOptions()?.extraParams is not FeedListWidgetOptions options) return;
        var (entry, list) = (Item!, Up<FeedListWidgetCtrl>());
        // The choice depends on more than the code: "lbrw" has a window only where a link can be
        // shared, and is otherwise collected by the call below.
        if (_WindowOf(entry) is { } showWindow)
        {
            // The facts are cloned because a JSON node can have only one parent, and they may
            // still hang in the answer they were read from.
            var waiting = new JsonObject { ["k"] = entry.Key, ["n"] = entry.Facts?.DeepClone() };
            showWindow(waiting, true, reply => _OnClaimed(list, reply));
            return;
        }
        // Disabled until the reply, so that a second press doesn't claim the same reward again.
        _claimButton.IsEnabled = false;
        var reply = await this.Call("feed/collect_reward", new() { ["type"] = options.feedType, ["k"] = entry.Key });
        // Tracked before the reply is judged, so that failed claims are counted with their error.
        _Track(options.feedType, entry, reply);
        if (Item == entry) _claimButton.IsEnabled = true;
        if (reply.IsDone)
        {
            _OnClaimed(list, reply);
            FeedReward.Of(entry).ShowCollected(reply);
        }
        else if (!reply.isCancelled)
        {
            // A cancelled call gets here neither with an error nor with a reload: the row stays as
            // it was.
            IOErrors.ShowError(reply);
            list?.Reload(); // perhaps it was taken elsewhere
        }
    }

    /// <summary>Opens the window that some rewards have of their own: for which, whether at once, and who hears of the end.</summary>
    static Action<JsonObject, bool, Action<IOResponse>>? _WindowOf(FeedEntry entry) => entry.EventCode switch
    {
        "trnmwlrw" or "trnmdvrw" => UIController.ShowTournamentRewardWindow,
        "shdw_rw" => UIController.ShowShowdownRewardWindow,
        "trnmclrw" when User.instance.info.clan?.members.isMember(User.instance.userId) == true =>
            UIController.ShowClubRewardCollectWindow,
        "lbrw" when Util.CanShareLink() => UIController.ShowLeaderboardRewardCollectWindow,
        "ach" when Util.CanShareLink() => UIController.ShowAchievementRewardCollectWindow,
        _ => null,
    };

    /// <summary>The list knows which row it is by now.</summary>
    static void _OnClaimed(FeedListWidgetCtrl? list, IOResponse reply)
    {
        // Covers both a row that had no list and a list that was closed while the claim was on its
        // way.
        if (list is not { IsDestroyed: false }) return;
        // Read gives null when the reply has no entry with a key; then the list has to ask for
        // everything anew.
        if (FeedEntry.Read(reply.json?["_newval"]) is { } taken) list.OnCollectFeedItem(taken);
        else list.Reload();
    }

    static void _Track(string feedType, FeedEntry entry, IOResponse reply)
    {
        // A reward without an "iid" looks up 0. If no item is found, its group and name are sent
        // as "".
        var badge = Items.instance.GetItem(entry.Facts.Int("iid", 0));
        Analytics.TrackCustom("collect_achievement", new()
        {
            ["ach_id"] = entry.Facts.Text("iid", ""),
            ["ach_n"] = feedType,
            ["ach_gn"] = badge?.group.groupName ?? "",
            ["ach_ml"] = badge?.name ?? "",
            ["status"] = reply.json.Text("status"),
            ["err"] = reply.Error ?? "none",
        });
    }
}
