using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record BlockListWidgetOptions : WidgetItemOptions
{
    /// <summary>The kind of wall: "profile_comments", or "clan_comments" for a club's.</summary>
    public string feedType { get; init; } = "";

    /// <summary>Whose wall it is.</summary>
    public string feedId { get; init; } = "";
}

/// <summary>The players who may not write on a wall.</summary>
public sealed class BlockListWidgetCtrl : WidgetItemCtrl<BlockListWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _label = null!;

    protected override void _SetOptions(BlockListWidgetOptions options) => Run(() => _Load(options));

    async Task _Load(BlockListWidgetOptions options)
    {
        _label.IsVisible = false;
        var reply = await this.Ask("feed/get_blocked_list", new() { ["type"] = options.feedType, ["touid"] = options.feedId });
        if (reply?["blocked"] is not JsonArray blocked) return;
        _label.IsVisible = blocked.Count == 0;

        // who is not known here has nothing to show
        var players = blocked.Select(id => UserStore.instance.GetUser(JsonFields.ToText(id))).OfType<UserBase>();
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. players.Select(player => new BlockedPlayer(player, User.FeedBlockList.Of(options.feedType, options.feedId)))],
            componentTemplate = R.data.feed.BlockListItem,
        });
    }
}

/// <param name="User">Who is blocked.</param>
/// <param name="List">The list he stands on.</param>
public sealed record BlockedPlayer(UserBase User, User.FeedBlockList List)
{
    /// <summary>The block was lifted; the row stays until the list is opened again.</summary>
    public bool IsFree { get; set; }
}

public sealed class BlockListItemCtrl : DataListItemCtrl<BlockedPlayer>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _deleteButton = null!;

    protected override void OnCreated() => _deleteButton.Click += (_, _) => Run(() => _Unblock(Item!));

    protected override void _SetOptions(BlockedPlayer item)
    {
        _player.Show(item.User, Term("buddy/level_buddy", ("0", $"{item.User.stats.level:N0}")));
        _player.ShowDone(item.IsFree ? Term("clubs/unblocked") : null);
    }

    async Task _Unblock(BlockedPlayer item)
    {
        var message = Term("confirm/remove_from_blocked_list", ("0", RichText.Escape(item.User.info.name)));
        if (!await this.Confirm(Term("confirm/unblock_user"), message, Term("common/unblock_user"))) return;
        item.List.UnblockUser(item.User.userId, (isDone, _) =>
        {
            item.IsFree = isDone;
            if (!isDone) UIController.Flier(Term("common/unknown_error_text"));
            if (!IsDestroyed && Item == item) _SetOptions(item);
        });
    }
}
