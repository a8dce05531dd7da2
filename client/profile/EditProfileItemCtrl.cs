/*
 * Runs the view in which one catalogue change is prepared, previewed, confirmed and sent.
 * _SetOptions fills the selections and the text box from what is saved; typing and the public
 * setters then lead to _ShowPreview, which also decides whether the button can be pressed. A press
 * or Enter goes through SubmitUpdate, which refuses, asks or passes the change to _Send, and _Save
 * waits for the server. While _isSending is set, no second change goes out and the preview leaves
 * the button alone. After success the view goes back; without a reply it stays open with the input
 * as it was.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Profile;

public sealed record EditProfileItemOptions : WidgetItemOptions
{
    /// <summary>The change in the catalogue, with its price.</summary>
    public Items.ItemConf? itemConf { get; init; }
    /// <summary>The member of the club whom it is about, if any.</summary>
    public ClanBase.MemberItem? clanMemberItem { get; init; }
}

/// <summary>Changes one thing about the player, or about his club.</summary>
public sealed partial class EditProfileItemCtrl : MetroWidgetItemCtrl<EditProfileItemOptions>, IEmojiInput
{
    const int LongestName = 30, LongestTagLine = 140;
    const double SecondsToReload = 1;

    /// <summary>
    /// The parts may be null, and most uses check for it, so a layout can leave out what its change
    /// doesn't need. Where a part is used with "!", it has to exist whenever that line is reached.
    /// </summary>
    [Part] readonly TextBlock? _description = null;
    [Part] readonly FramedAvatar? _playerThumb = null;
    [Part] readonly ImageItemCtrl? _clanThumb = null;
    [Part] readonly TextBlock? _previewText = null;
    [Part] readonly TextBlock? _sourceText = null;
    [Part] readonly TextBox? _textBox = null;
    [Part] readonly Button? _updateButton = null;
    [Part] readonly EmojisWidgetCtrl? _emojis = null;
    [Part] readonly AvatarSelectorCtrl? _avatars = null;
    [Part] readonly Control? _avatarsView = null;
    [Part] readonly TabStrip? _sources = null;
    [Part] readonly Panel? _others = null;
    [Part] readonly CountryListWidgetCtrl? _countries = null;
    [Part] readonly RequiredChipsSelectorWidgetCtrl? _requiredChips = null;
    [Part] readonly Control? _costContainer = null;
    [Part] readonly TextBlock? _cost = null;

    /// <summary>
    /// They start as what is saved and are overwritten by the setters below. _IsNew compares them
    /// with the saved values, so they must hold the raw hash, level or mode, not a text for
    /// showing.
    /// </summary>
    string _selectedAvatarHash = "", _selectedAvatarFrameHash = "", _selectedLeagueLevel = "";
    long _selectedClanRecruitMode;
    /// <summary>
    /// True from the start of _Save until the server's reply.
    /// </summary>
    bool _isSending;

    string _Name => Options?.itemConf?.name ?? "";

    /// <summary>
    /// The tag line of a member has CLAN in its name too, but it is about a player, so a given
    /// member rules the club out.
    /// </summary>
    bool _IsClan => _Name.Contains("CLAN", StringComparison.Ordinal) && Options?.clanMemberItem is null;

    /// <summary>
    /// The catalogue holds a price as a negative amount: -50 there gives 50 here, while 0 or 50
    /// there gives 0, which means free.
    /// </summary>
    long _DiamondCost => PriceOf(Options?.itemConf);

    /// <summary>What a change costs in VIP tokens; 0 for nothing.</summary>
    public static long PriceOf(Items.ItemConf? item) => Math.Max(0, -Util.GetLong(item?.data, ["OB", "dbue", "sc"]));

    /// <summary>
    /// Like the other setters, it has to end with _ShowPreview, or the description and the button
    /// would still belong to the earlier choice.
    /// </summary>
    public void SetSelectedAvatarHash(string hash)
    {
        _selectedAvatarHash = hash;
        _ShowPreview();
    }

    public void SetSelectedAvatarFrameHash(string hash)
    {
        _selectedAvatarFrameHash = hash;
        _ShowPreview();
    }

    public void SetSelectedLeagueLevel(string name)
    {
        _selectedLeagueLevel = name;
        _ShowPreview();
    }

    public void SetSelectedClanRectuitMode(long mode)
    {
        _selectedClanRecruitMode = mode;
        _ShowPreview();
    }

    public void AppendEmoji(string emoji)
    {
        if (_textBox is not null) EmojisWidgetCtrl.Insert(_textBox, emoji);
    }

    public void OnClickUpdateButton() => SubmitUpdate(_textBox?.Text);

    /// <summary>Asks where it costs something or can't be taken back, and sends the change.</summary>
    public void SubmitUpdate(string? textFieldText)
    {
        // Cleaned the same way as in _ShowPreview, so what is sent is what was previewed and
        // compared.
        var text = _CleanUp(textFieldText);
        // _IsNew calls every country new, so picking the present one is caught here, before
        // anything is asked.
        if (_Name == "SET_COUNTRY_CODE" && text == User.instance.info.countryCode)
        {
            UIController.Flier(Term("flier/country_already_selected"));
            return;
        }
        // A player who is still in a club is told so, and nothing is sent.
        if (_Name == "ERASE_ACCOUNT" && User.instance.info.clanId is not null)
        {
            UIController.Alert(Term("common/oops"), Term("alert/error_account_deletion_club"));
            return;
        }
        var change = _ChangeTo(text);
        // A change that brings no question of its own, such as a new avatar, still gets one when
        // it has a price. A question made by _ChangeTo is kept.
        if (change.Question is null && _DiamondCost > 0) change = change with { Question = Term("confirm/buy_item", ("chipCount", $"{_DiamondCost:N0}"), ("chips", Term("common/vip_tokens_text"))) };
        if (change.Question is null) _Send(change);
        else Run(async () =>
        {
            // Anything but a yes sends nothing. The question is marked as a loss only where the
            // change names one, as disbanding and erasing do.
            if (await this.Confirm(change.Question, change.Loss ?? "", Term(change.Yes), isLoss: change.Loss is not null)) _Send(change);
        });
    }

    protected override void OnCreated()
    {
        if (_updateButton is not null) _updateButton.Click += (_, _) => OnClickUpdateButton();
        if (_sources is not null) _sources.SelectionChanged += (_, _) => _ShowSource();
        // From here on it is all about the text box; handlers for other parts have to stand above,
        // or layouts without a text box would miss them.
        if (_textBox is null) return;
        _textBox.TextChanged += (_, _) => _ShowPreview();
        _textBox.KeyDown += (_, e) =>
        {
            // Enter obeys the button, so it can't send a text that isn't new or a second change
            // while one is under way.
            if (e.Key == Avalonia.Input.Key.Enter && _updateButton is { IsEnabled: true }) OnClickUpdateButton();
        };
        _textBox.Loaded += (_, _) =>
        {
            _textBox.Focus(); // before, it can't take the keyboard
            _textBox.SelectAll();
        };
    }

    protected override void _SetOptions(EditProfileItemOptions options)
    {
        if (options.itemConf is not { } item) return;
        // The selections are set before the text box is filled, because a new text can raise
        // TextChanged and with it _ShowPreview, which reads them.
        var (info, clan) = (User.instance.info, User.instance.info.clan?.info);
        (_selectedAvatarHash, _selectedAvatarFrameHash) = (_IsClan ? clan?.avatarHash ?? "" : info.avatarHash, info.avatarFrameHash);
        (_selectedLeagueLevel, _selectedClanRecruitMode) = (clan?.requiredLeagueConf?.name ?? "", clan?.recruitMode ?? 0);
        if (_description is not null) RichText.Show(_description, LocalizationHandler.GetLocaleDynaConf(item, "d"));
        if (_Name == "DISBAND_CLAN") _updateButton!.Content = Term("confirm/do_disband");
        if (_costContainer is not null) _costContainer.IsVisible = _DiamondCost > 0;
        if (_cost is not null) _cost.Text = $"{_DiamondCost:N0}";
        // Starting from the present text means that a rename can't be saved until something is
        // typed. The limits are 30 characters for names and 140 for everything else.
        if (_textBox is not null) (_textBox.MaxLength, _textBox.Text) = (_Name is "RENAME_PLAYER" or "RENAME_CLAN" ? LongestName : LongestTagLine, _Present);
        _emojis?.SetOptions(new EmojisWidgetOptions());
        _avatars?.SetOptions(new AvatarSelectorOptions { avatarType = _IsClan ? "clan" : "user" });
        _ShowOtherPictures();
        _requiredChips?.SetOptions(new RequiredChipsSelectorWidgetOptions { itemConf = item });
        _countries?.SetOptions(new CountryListWidgetOptions { IsClanItem = _IsClan });
        if (_clanThumb is not null) _clanThumb.IsVisible = _IsClan;
        if (_playerThumb is not null) _playerThumb.IsVisible = !_IsClan;
        _ShowPreview();
    }

    /// <summary>The pictures from elsewhere have a tab where there are any.</summary>
    void _ShowOtherPictures()
    {
        if (_others is null || _sources is null) return;
        // The old widgets go first, so setting options again doesn't show them twice.
        Util.DestroyChildren(_others);
        foreach (var widget in AvatarSelectorOthersCtrl.Offered) Util.CreateInstance(widget.template, _others).SetOptions(widget.options);
        _sources.IsVisible = _others.Children.Count > 0;
        _ShowSource();
    }

    /// <summary>
    /// Only tab 1 shows the pictures from elsewhere; any other index, -1 for no selection included,
    /// shows the avatars. All three parts have to be there, so a layout with the tabs needs both
    /// views as well.
    /// </summary>
    void _ShowSource() => (_avatarsView!.IsVisible, _others!.IsVisible) = (_sources!.SelectedIndex != 1, _sources.SelectedIndex == 1);

    /// <summary>
    /// A null separator splits at any white space, so "  a \n b " becomes "a b", and null or blanks
    /// alone become an empty text.
    /// </summary>
    static string _CleanUp(string? text) => string.Join(' ', (text ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    /// <summary>Shows the player or the club as others will see them. What is as before can't be saved.</summary>
    void _ShowPreview()
    {
        // A member's picture and frame are shown as they are, since only his tag line changes
        // here. The player's own preview uses the selected hashes, saved or not.
        if (_IsClan)
        {
            _clanThumb?.SetUrl(Util.GetThumbUrlFromAvatarHash(_selectedAvatarHash, "CLAN_AVATAR", "DEFAULT"), assignEmptyWhileLoading: false);
        }
        else if (Options?.clanMemberItem is { } member)
        {
            _playerThumb?.ShowPlayer(member.user);
        }
        else
        {
            _playerThumb?.ShowFrame(_selectedAvatarFrameHash);
            _playerThumb?.ShowPicture(User.instance.userId, Util.GetThumbUrlFromAvatarHash(_selectedAvatarHash));
        }
        var text = _CleanUp(_textBox?.Text);
        if (_previewText is not null) RichText.Show(_previewText, text == "" ? " " : RichText.Escape(text));
        if (_sourceText is not null) RichText.Show(_sourceText, _DescribeChoice(_IsNew(text)));
        // Typing goes on while a change is being sent, and must not make the button usable before
        // the reply.
        if (_updateButton is not null && !_isSending) _updateButton.IsEnabled = _IsNew(text);
    }

    void _Send(ProfileChange change)
    {
        if (!_isSending) Run(() => _Save(change));
    }

    async Task _Save(ProfileChange change)
    {
        _isSending = true;
        if (_updateButton is not null) _updateButton.IsEnabled = false;
        // A member's tag line has its own request, which names the member instead of the catalogue
        // item. Other changes send the item's id with Text and Option as _ChangeTo made them.
        var reply = Options!.clanMemberItem is { } member
            ? await this.Ask("clanaction/update_member_tag", new() { ["ouid"] = member.user.userId, ["tg"] = change.Text })
            : await this.Ask("edit_profile/edit_profile", new() { ["iid"] = $"{Options.itemConf!.itemId}", ["t"] = change.Text, ["o"] = change.Option });
        // The flag has to fall before _ShowPreview, which doesn't touch the button while it is
        // set; the other way round the button would stay disabled after a failure.
        _isSending = false;
        _ShowPreview();
        if (reply is null) return;
        if (_Name == "ERASE_ACCOUNT")
        {
            // The table is left first, then the application reloads after SecondsToReload.
            OpenTable.instance?.LeaveToLobby();
            Util.LazyExec("reload_application_onerase", SecondsToReload, Util.ReloadApplication);
        }
        if (Options.clanMemberItem is not null) MetroOverlayManager.instance.DeleteLastNavigationHistory(); // to where he was chosen
        GoBack();
    }
}
