/*
 * Edits one value of the player, his club or a club member, as named by the catalogue item in the
 * options. _SetOptions loads the present value; typing, or a picker calling Choose, updates the
 * preview; the update button, or a picker calling SubmitUpdate directly, starts the saving.
 * SubmitUpdate checks for a refusal, asks a question where needed and passes the change to _Send
 * and _Save. The rules of each item come from ProfileEdit, while _chosen and _isSending hold the
 * state between these steps.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Profile.Edit;

public sealed record EditProfileItemOptions : WidgetItemOptions
{
    /// <summary>The change in the catalogue, with its price.</summary>
    public Items.ItemConf? itemConf { get; init; }
    /// <summary>The member of the club whom it is about, if any.</summary>
    public ClanBase.MemberItem? clanMemberItem { get; init; }
}

/// <summary>Changes one thing about the player, or about his club.</summary>
public sealed class EditProfileItemCtrl : MetroWidgetItemCtrl<EditProfileItemOptions>, IEmojiInput
{
    const double SecondsToReload = 1;

    /// <summary>
    /// A template need not hold all of these parts, so they are nullable, and whether one is there
    /// decides what the code does: a text box, for instance, makes the typed text the choice.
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
    /// The value for changes without a text box; where there is one, _Choice reads the box and this
    /// only supplies its first text.
    /// </summary>
    string _chosen = "";
    /// <summary>
    /// True from the start of _Save until the reply; it drops further changes and keeps the update
    /// button off while the player goes on editing.
    /// </summary>
    bool _isSending;

    ProfileEdit? _Edit => ProfileEdit.Of(Options?.itemConf);

    /// <summary>
    /// A change about a member isn't a club change even when its name contains CLAN, as in
    /// SET_TAG_LINE_CLAN_MEMBER, so the member's picture is shown.
    /// </summary>
    bool _IsClan => Options is { itemConf: { } item, clanMemberItem: null } && item.name.Contains("CLAN", StringComparison.Ordinal);

    /// <summary>
    /// PriceOf turns the sign of the catalogue's amount and stops at 0: -50 costs 50, while 50 or a
    /// missing item costs nothing.
    /// </summary>
    long _DiamondCost => PriceOf(Options?.itemConf);

    string? _PriceQuestion => _DiamondCost > 0
        ? Term("confirm/buy_item", ("chipCount", $"{_DiamondCost:N0}"), ("chips", Util.NameOf("sc", _DiamondCost)))
        : null;

    /// <summary>What a change costs in VIP tokens; 0 for nothing.</summary>
    public static long PriceOf(Items.ItemConf? item) => Math.Max(0, -item?.Price.Long("sc", 0) ?? 0);

    /// <summary>The player has picked another picture, frame, league or way to join.</summary>
    public void Choose(string value)
    {
        _chosen = value;
        _ShowPreview();
    }

    public void AppendEmoji(string emoji)
    {
        if (_textBox is not null) EmojisWidgetCtrl.Insert(_textBox, emoji);
    }

    public void OnClickUpdateButton() => SubmitUpdate(_Choice);

    /// <summary>Asks where it costs something or can't be taken back, and sends the change.</summary>
    public void SubmitUpdate(string choice)
    {
        if (_Edit is not { } edit) return;
        // A refused choice runs the returned action and ends here, before any question or request
        // is made.
        if (edit.Refusal(choice) is { } refuse)
        {
            refuse();
            return;
        }
        var change = edit.ChangeTo(choice, _DiamondCost);
        // The change's own question goes before the one about the price; with neither, the change
        // is sent without asking.
        if ((change.Question ?? _PriceQuestion) is not { } question)
        {
            _Send(change);
            return;
        }
        Run(async () =>
        {
            if (await this.Confirm(question, change.Loss ?? "", Term(change.Yes), isLoss: change.Loss is not null)) _Send(change);
        });
    }

    protected override void OnCreated()
    {
        _updateButton?.Click += (_, _) => OnClickUpdateButton();
        _sources?.SelectionChanged += (_, _) => _ShowSource();
        if (_textBox is null) return;
        _textBox.TextChanged += (_, _) => _ShowPreview();
        _textBox.KeyDown += (_, e) =>
        {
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
        // Comes first, since the text box and the preview below start from it.
        _chosen = _Edit?.Present(options.clanMemberItem) ?? "";
        var description = LocalizationHandler.GetLocaleDynaConf(item, "d");
        if (_description is not null) RichText.Show(_description, description);
        else _textBox?.PlaceholderText = description;
        if (_Edit?.Button is { } button) _updateButton!.Content = Term(button);
        _costContainer?.IsVisible = _DiamondCost > 0;
        _cost?.Text = $"{_DiamondCost:N0}";
        // The limit is set before the text, and a MaxLength of 0 means no limit.
        if (_textBox is not null) (_textBox.MaxLength, _textBox.Text) = (_Edit?.LongestText ?? 0, _chosen);
        _emojis?.SetOptions(new EmojisWidgetOptions());
        _avatars?.SetOptions(new AvatarSelectorOptions { avatarType = _IsClan ? "clan" : "user" });
        _ShowOtherPictures();
        _requiredChips?.SetOptions(new RequiredChipsSelectorWidgetOptions { itemConf = item });
        _countries?.SetOptions(new CountryListWidgetOptions { IsClanItem = _IsClan });
        _clanThumb?.IsVisible = _IsClan;
        _playerThumb?.IsVisible = !_IsClan;
        _ShowPreview();
    }

    /// <summary>The pictures from elsewhere have a tab where there are any.</summary>
    void _ShowOtherPictures()
    {
        if (_others is null || _sources is null) return;
        // _SetOptions can run again, and without this the old widgets would stay beside the new.
        Util.DestroyChildren(_others);
        foreach (var widget in AvatarSelectorOthersCtrl.Offered) Util.CreateInstance(widget.template, _others).SetOptions(widget.options);
        _sources.IsVisible = _others.Children.Count > 0;
        _ShowSource();
    }

    /// <summary>
    /// Index 1 is the tab of pictures from elsewhere; any other index shows the catalogue's. A
    /// template with the tabs must have both views.
    /// </summary>
    void _ShowSource() => (_avatarsView!.IsVisible, _others!.IsVisible) = (_sources!.SelectedIndex != 1, _sources.SelectedIndex == 1);

    /// <summary>What he has typed or picked so far.</summary>
    string _Choice => _textBox is null ? _chosen : ProfileEdit.CleanUp(_textBox.Text);

    /// <summary>Shows the player or the club as others will see them. What is as before can't be saved.</summary>
    void _ShowPreview()
    {
        _ShowPicture();
        var (choice, edit) = (_Choice, _Edit);
        // Three things make a choice worth saving: the change is known, a needed value isn't
        // blank, and it differs from the present one. With Ann as the present name, Ann gives
        // false and Anna true.
        var isNew = edit is not null && !(edit.IsNeeded && choice == "") && choice != edit.Present(Options?.clanMemberItem);
        if (_previewText is not null) RichText.Show(_previewText, choice == "" ? " " : RichText.Escape(choice));
        if (_sourceText is not null) RichText.Show(_sourceText, edit?.Describe(choice, isNew) ?? "");
        if (!_isSending) _updateButton?.IsEnabled = isNew;
    }

    void _ShowPicture()
    {
        if (_IsClan)
        {
            // Without the picture picker something else is being changed, so the club's present
            // picture is shown rather than _chosen, which may then hold a name.
            var picture = _avatars is null ? User.instance.info.clan?.info.avatarHash : _chosen;
            _clanThumb?.SetUrl(Util.GetThumbUrlFromAvatarHash(picture, "CLAN_AVATAR", "DEFAULT"), assignEmptyWhileLoading: false);
        }
        else if (Options?.clanMemberItem is { } member)
        {
            _playerThumb?.ShowPlayer(member.user);
        }
        else
        {
            var info = User.instance.info;
            _playerThumb?.ShowFrame(Options?.itemConf?.name == "SET_AVATAR_FRAME" ? _chosen : info.avatarFrameHash);
            _playerThumb?.ShowPicture(User.instance.userId, Util.GetThumbUrlFromAvatarHash(_avatars is null ? info.avatarHash : _chosen));
        }
    }

    void _Send(ProfileChange change)
    {
        if (!_isSending) Run(() => _Save(change));
    }

    async Task _Save(ProfileChange change)
    {
        _isSending = true;
        _updateButton?.IsEnabled = false;
        var reply = Options!.clanMemberItem is { } member
            ? await this.Ask("clanaction/update_member_tag", new() { ["ouid"] = member.user.userId, ["tg"] = change.Text })
            : await this.Ask("edit_profile/edit_profile", new()
            {
                ["iid"] = $"{Options.itemConf!.itemId}", ["t"] = change.Text, ["o"] = change.Option,
            });
        // Reset before _ShowPreview, which leaves the button alone while a change is being sent.
        _isSending = false;
        _ShowPreview();
        // No reply keeps the page open with the choice in place, so the player can try again.
        if (reply is null) return;
        if (Options.itemConf?.name == "ERASE_ACCOUNT")
        {
            OpenTable.instance?.LeaveToLobby();
            Util.LazyExec("reload_application_onerase", SecondsToReload, Util.ReloadApplication);
        }
        if (Options.clanMemberItem is not null) MetroOverlayManager.instance.DeleteLastNavigationHistory(); // to where he was chosen
        GoBack();
    }
}
