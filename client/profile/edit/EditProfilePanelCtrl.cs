/*
 * Lists what can be changed about the player, his club or a member of it, and opens the editor for
 * the row clicked. _ItemsNow picks item names by editType, and for a member by the two ranks;
 * _Show looks them up in the catalogue and builds the rows. _Show runs again when the followed
 * player or club reports a change, so it first checks that the club and the member are still
 * there, and closes or goes back otherwise.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Edit;

public sealed record EditProfilePanelOptions : WidgetItemOptions
{
    /// <summary>"profile", "clan" or "clanmember".</summary>
    public string editType { get; init; } = "profile";
    /// <summary>Who is changed, for "clanmember".</summary>
    public ClanBase.MemberItem? clanMemberItem { get; init; }
}

/// <summary>What a player can change about himself, his club or a member of it. The catalogue says what there is.</summary>
public sealed class EditProfilePanelCtrl : WidgetItemCtrl<EditProfilePanelOptions>
{
    /// <summary>
    /// Rows appear in this order; a name that the catalogue lacks gets no row.
    /// </summary>
    static readonly string[] _ownItems =
    [
        "RENAME_PLAYER", "SET_TAG_LINE", "SET_AVATAR", "SET_AVATAR_FRAME", "SET_COUNTRY_CODE", "SET_LANGUAGE",
    ];

    static readonly string[] _clanItems =
    [
        "RENAME_CLAN", "SET_TAG_LINE_CLAN", "SET_AVATAR_CLAN", "SET_COUNTRY_CODE_CLAN",
        "SET_CLAN_REQUIRED_CHIPS", "SET_REQUIRED_LEAGUE", "SET_CLAN_RECRUIT_MODE",
    ];

    [Part] readonly FramedAvatar _playerThumb = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _memberName = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _eraseButton = null!;

    /// <summary>What can't be taken back stands apart from the rest.</summary>
    string? _LastItem => Options!.editType switch
    {
        "profile" => "ERASE_ACCOUNT",
        "clan" => "DISBAND_CLAN",
        _ => null,
    };

    /// <summary>What the viewer can change about a member: his rank, and the words beside his name.</summary>
    public static IReadOnlyList<string> ItemsFor(int viewer, int member, bool isViewer) =>
    [
        .. member < viewer ? ["EDIT_CLAN_MEMBER"] : Array.Empty<string>(),
        .. ClanRights.MayEdit(viewer, member, isViewer) ? ["SET_TAG_LINE_CLAN_MEMBER"] : Array.Empty<string>(),
    ];

    protected override void OnCreated() => _eraseButton.Click += (_, _) =>
    {
        if (_LastItem is { } last) _Open(last);
    };

    protected override void _SetOptions(EditProfilePanelOptions options)
    {
        _Show();
        Follow(User.instance.InfoChanged, _Show);
        // The player's own page doesn't depend on the club; the other two must notice when it
        // changes.
        if (options.editType != "profile") Follow(User.instance.info.clan?.Changed, _Show);
    }

    static Items.ItemConf? _Find(string name) => Items.instance.GetItemByName(name);

    void _Open(string item)
    {
        // A name that the catalogue doesn't know opens nothing.
        if (_Find(item) is { } found) UIController.ShowProfileEditItem(found, Options!.clanMemberItem);
    }

    IReadOnlyList<string> _ItemsNow()
    {
        if (Options!.editType == "profile") return _ownItems;
        if (Options.editType == "clan") return _clanItems;
        // Without a club or a member there are no ranks to compare, so the list stays empty.
        if (User.instance.info.clan is not { } clan || Options.clanMemberItem is not { } member) return [];
        // A viewer without a member item counts as rank 0. ItemsFor then compares: a viewer of
        // rank 3 may edit the rank of a member of rank 2, but not that of another 3.
        var viewer = clan.members.GetMemberItem(User.instance.userId)?.rank ?? 0;
        return ItemsFor(viewer, member.rank, isViewer: member.user.userId == User.instance.userId);
    }

    void _Show()
    {
        // This must come before the member check, which uses the club without testing it for null.
        if (Options!.editType != "profile" && User.instance.info.clan is null)
        {
            Close(); // he is in it no more
            return;
        }
        if (Options.clanMemberItem is { } member && !User.instance.info.clan!.members.isMember(member.user.userId))
        {
            Up<MetroWindowCtrl>()?.GoBack(); // the other isn't
            return;
        }
        // Exactly one of the two pictures is visible, and the club's only for "clan".
        _playerThumb.IsVisible = Options.editType != "clan";
        _clanThumb.IsVisible = !_playerThumb.IsVisible;
        _playerThumb.ShowPlayer(Options.clanMemberItem?.user ?? User.instance);
        _memberName.IsVisible = Options.clanMemberItem is not null;
        _memberName.Text = Util.GetPlayerName(Options.clanMemberItem?.user.userId ?? "");
        if (_clanThumb.IsVisible) _clanThumb.SetUrl(User.instance.info.clan!.info.Picture);
        // A member's page has no last item, so the button hides; it hides as well when the
        // catalogue lacks the item.
        var last = _LastItem is { } name ? _Find(name) : null;
        _eraseButton.IsVisible = last is not null;
        if (last is not null) _eraseButton.Content = LocalizationHandler.GetLocaleDynaConf(last, "n");
        // The query runs where the rows are spread into itemsList, and each row's click keeps its
        // own item name.
        var rows =
            from item in _ItemsNow()
            let found = _Find(item)
            where found is not null
            select new EditProfileRowOptions(found, ProfileEdit.Of(found)?.Note(Options.clanMemberItem), () => _Open(item));
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.profile.EditProfileRow, itemsList = [.. rows] });
    }
}

/// <summary>One thing that can be changed.</summary>
/// <param name="item">The change in the catalogue.</param>
/// <param name="note">What it is now.</param>
/// <param name="onClick">Leads on.</param>
public sealed record EditProfileRowOptions(Items.ItemConf item, string? note, Action onClick);

/// <summary>
/// The row knows nothing of the editor: its click runs the action that the panel put into the
/// options.
/// </summary>
public sealed class EditProfileRowCtrl : DataListItemCtrl<EditProfileRowOptions>
{
    const int LongestNote = 22;

    [Part] readonly Button _button = null!;

    protected override void OnCreated() => _button.Click += (_, _) => Item!.onClick();

    protected override void _SetOptions(EditProfileRowOptions item)
    {
        _button.Content = LocalizationHandler.GetLocaleDynaConf(item.item, "n");
        // Shortened before it is escaped, so the limit counts the note's own characters and the
        // cut can't split an escape.
        Row.SetNote(_button, RichText.Escape(Util.ShortString(item.note, LongestNote)));
        Icon.SetData(_button, IconNames.Find(ProfileEdit.Of(item.item)?.Icon));
    }
}
