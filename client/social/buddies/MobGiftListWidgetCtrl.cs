using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobGiftListWidgetOptions : WidgetItemOptions;

/// <summary>What buddies have sent and the player hasn't collected yet.</summary>
public sealed class MobGiftListWidgetCtrl : WidgetItemCtrl<MobGiftListWidgetOptions>
{
    const string Kind = "mob_gifts";

    [Part] readonly Button _collectAllButton = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Control _nothing = null!;
    [Part] readonly Control _boostPanel = null!;
    [Part] readonly ImageItemCtrl _boostThumb = null!;
    [Part] readonly TextBlock _boostTitle = null!;

    /// <summary>Collects one gift.</summary>
    public Task CollectAsync(MobGift gift) => _Collect("feed/collect_reward", new() { ["type"] = Kind, ["k"] = gift.Key }, "_fdrw");

    protected override void OnCreated()
    {
        _collectAllButton.Click += (_, _) => Run(() => _Collect("feed/collect_all_rewards", new() { ["type"] = Kind }, "_fdrwca"));
        Follow(User.instance.AtomicChanged, () => Run(_Load));
    }

    protected override void _SetOptions(MobGiftListWidgetOptions options)
    {
        _ShowBoost(User.instance.info.tournamentLeagueItemConf);
        Run(_Load);
    }

    /// <summary>A good league makes gifts larger.</summary>
    void _ShowBoost(Items.ItemConf? league)
    {
        var percent = league?.data["C"].WholeNumber("bp_mg", 0) ?? 0;
        _boostPanel.IsVisible = percent > 0;
        if (percent == 0) return;
        _boostThumb.SetUrl(Util.GetThumbUrl(league!, "th_l"));
        _boostTitle.Text = Term("buddy/you_get_bonus", ("0", percent), ("1", LocalizationHandler.GetLocaleDynaConf(league!, "n")));
    }

    async Task _Load()
    {
        if (await this.Ask("feed/get_feeds", new() { ["type"] = Kind, ["touid"] = User.instance.userId }) is not { } reply) return;
        MobGift[] gifts = [.. (reply[Kind] as JsonArray ?? []).OfType<JsonObject>().Where(entry => !entry.ContainsKey("_c")).Select(MobGift.Read).OfType<MobGift>().Reverse()];
        _collectAllButton.IsVisible = gifts.Length > 1;
        _nothing.IsVisible = gifts.Length == 0;
        _list.RenderItems(new DataListOptions { itemsList = gifts, componentTemplate = R.data.mob.MobGiftItem });
    }

    async Task _Collect(string path, Dictionary<string, string?> parameters, string answerKey)
    {
        _collectAllButton.IsEnabled = false;
        var reply = await this.Ask(path, parameters);
        _collectAllButton.IsEnabled = true;
        if (reply is null) await _Load();
        if (reply?[answerKey]?["dbup"] is JsonObject gain) UIController.ShowStatsCollectWindow(new StatsCollectReward(Term("buddy/gifts_title"), null, gain), showWhileInPokerRoom: true);
    }
}

/// <summary>Chips from a buddy.</summary>
public sealed record MobGift(string Key, UserBase Sender, long SentAt, long Chips)
{
    /// <summary>Null when the sender isn't known here.</summary>
    public static MobGift? Read(JsonObject entry) => UserStore.instance.GetUser(entry.Text("f", "")) is { } sender
        ? new(entry.Text("k", ""), sender, entry.Long("t", 0), JsonFields.ToLong(entry["n"]?["dbup"]?["c"]) ?? 0)
        : null;
}

public sealed class MobGiftItemCtrl : DataListItemCtrl<MobGift>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly Button _collectButton = null!;

    MobGift? _gift;

    protected override void OnCreated() => _collectButton.Click += (_, _) =>
    {
        if (Up<MobGiftListWidgetCtrl>() is not { } list) return;
        _collectButton.IsEnabled = false;
        Run(() => list.CollectAsync(_gift!));
    };

    protected override void _SetOptions(MobGift gift)
    {
        _gift = gift;
        _player.Show(gift.Sender, Util.TimeAgo(gift.SentAt));
        _chips.Text = $"{gift.Chips:N0}";
        _collectButton.IsEnabled = true;
    }
}
