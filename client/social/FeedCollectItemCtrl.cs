using Avalonia.Controls;

namespace Quillmoor.Social;

/// <summary>A reward that the player can collect.</summary>
public sealed class FeedCollectItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    [Part] readonly TextBlock _info = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly Image _icon = null!;
    [Part] readonly Button _claimButton = null!;
    [Part] readonly Control _collected = null!;

    FeedEntry? _entry;

    public void ShowTime() => _time.Text = Util.TimeAgo(_entry!.Time);

    public void OnClickClaimButton() => Run(_Claim);

    protected override void OnCreated() => _claimButton.Click += (_, _) => OnClickClaimButton();

    protected override void _SetOptions(FeedEntry entry)
    {
        _entry = entry;
        var reward = FeedReward.Of(entry);
        RichText.Show(_info, reward.Text);
        _icon.Source = R.data.spriteCollection_Icons.GetSprite(reward.Icon);
        _claimButton.IsVisible = !entry.IsCollected;
        _claimButton.IsEnabled = true;
        _collected.IsVisible = entry.IsCollected;
        ShowTime();
    }

    async Task _Claim()
    {
        if (GetOptions()?.extraParams is not FeedListWidgetOptions list) return;
        var entry = _entry!;
        var waiting = new JsonObject { ["k"] = entry.Key, ["n"] = entry.Facts?.DeepClone() };
        switch (entry.EventCode)
        {
            // these have a window of their own
            case "trnmwlrw" or "trnmdvrw": UIController.ShowTournamentRewardWindow(waiting, noQueue: true, _OnClaimed); return;
            case "shdw_rw": UIController.ShowShowdownRewardWindow(waiting, noQueue: true, _OnClaimed); return;
        }
        _claimButton.IsEnabled = false;
        var reply = await this.Call("feed/collect_reward", new() { ["type"] = list.feedType, ["k"] = entry.Key });
        if (_entry == entry) _claimButton.IsEnabled = true;
        if (!reply.IsDone) return;
        _OnClaimed(reply);
        FeedReward.Of(entry).ShowCollected(reply);
    }

    void _OnClaimed(IOResponse reply)
    {
        if (!IsDestroyed && FeedEntry.Read(reply.json?["_newval"]) is { } taken) Up<FeedListWidgetCtrl>()?.OnCollectFeedItem(taken);
    }
}
