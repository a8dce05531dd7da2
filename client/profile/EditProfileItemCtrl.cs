using Avalonia.Controls;

namespace Quillmoor.Profile;

public sealed record EditProfileItemOptions : WidgetItemOptions
{
    /// <summary>The change in the catalogue, with its price.</summary>
    public Items.ItemConf? itemConf { get; init; }
}

/// <summary>Changes one thing about the player: his name, what he says of himself, his picture, frame or country, or whether he stays.</summary>
public sealed class EditProfileItemCtrl : MetroWidgetItemCtrl<EditProfileItemOptions>, IEmojiInput
{
    const int LongestName = 30, LongestTagLine = 140;
    const double SecondsToReload = 1;

    [Part] readonly TextBlock? _description = null;
    [Part] readonly FramedAvatar? _playerThumb = null;
    [Part] readonly TextBlock? _previewText = null;
    [Part] readonly TextBox? _textBox = null;
    [Part] readonly Button? _updateButton = null;
    [Part] readonly EmojisWidgetCtrl? _emojis = null;
    [Part] readonly Control? _costContainer = null;
    [Part] readonly TextBlock? _cost = null;

    string _selectedAvatarHash = "", _selectedAvatarFrameHash = "";
    bool _isSending;

    string _Name => Options?.itemConf?.name ?? "";

    /// <summary>In VIP tokens; 0 for nothing.</summary>
    long _DiamondCost => Math.Max(0, -Util.GetLong(Options?.itemConf?.data, ["OB", "dbue", "sc"]));

    /// <summary>The text that the player had before.</summary>
    string _Present => _Name == "RENAME_PLAYER" ? User.instance.info.nameOrg : User.instance.info.tagLineOrg;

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

    public void AppendEmoji(string emoji)
    {
        if (_textBox is not null) EmojisWidgetCtrl.Insert(_textBox, emoji);
    }

    public void OnClickUpdateButton() => SubmitUpdate(_textBox?.Text);

    /// <summary>Asks where it costs something or can't be taken back, and sends the change.</summary>
    public void SubmitUpdate(string? textFieldText)
    {
        var info = User.instance.info;
        var text = _CleanUp(textFieldText);
        switch (_Name)
        {
            case "RENAME_PLAYER":
                _Confirm("confirm/rename_account_confirm", [RichText.Escape(info.name), RichText.Escape(text), $"{_DiamondCost:N0}"], _DiamondCost > 0, text);
                break;
            case "SET_TAG_LINE": _Send(Uri.EscapeDataString(text)); break;
            case "SET_AVATAR": _Send(_selectedAvatarHash); break;
            case "SET_AVATAR_FRAME": _Send(_selectedAvatarFrameHash); break;
            case "SET_COUNTRY_CODE" when text == info.countryCode:
                UIController.Flier(LocalizationHandler.GetLocaleByKey("flier/country_already_selected"));
                break;
            case "SET_COUNTRY_CODE": _Confirm("confirm/set_country_confirm", [Items.instance.GetCountryNameFromCode(text), text], true, text); break;
            case "ERASE_ACCOUNT" when info.clanId is not null:
                UIController.Alert(LocalizationHandler.GetLocaleByKey("common/oops"), LocalizationHandler.GetLocaleByKey("alert/error_account_deletion_club"));
                break;
            case "ERASE_ACCOUNT": _Confirm("confirm/initiate_account_delete_process", [], true, "", "request"); break;
        }
    }

    protected override void OnCreated()
    {
        if (_updateButton is not null) _updateButton.Click += (_, _) => OnClickUpdateButton();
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
        var info = User.instance.info;
        (_selectedAvatarHash, _selectedAvatarFrameHash) = (info.avatarHash, info.avatarFrameHash);
        if (_description is not null) RichText.Show(_description, LocalizationHandler.GetLocaleDynaConf(item, "d"));
        if (_costContainer is not null) _costContainer.IsVisible = _DiamondCost > 0;
        if (_cost is not null) _cost.Text = $"{_DiamondCost:N0}";
        if (_textBox is not null) (_textBox.MaxLength, _textBox.Text) = (_Name == "RENAME_PLAYER" ? LongestName : LongestTagLine, _Present);
        _emojis?.SetOptions(new EmojisWidgetOptions());
        _ShowPreview();
    }

    static string _CleanUp(string? text) => string.Join(' ', (text ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    /// <summary>Shows the player as the others will see him. What is as before can't be saved.</summary>
    void _ShowPreview()
    {
        var info = User.instance.info;
        _playerThumb?.ShowFrame(_selectedAvatarFrameHash);
        _playerThumb?.ShowPicture(User.instance.userId, Util.GetThumbUrlFromAvatarHash(_selectedAvatarHash));
        var text = _CleanUp(_textBox?.Text);
        if (_previewText is not null) RichText.Show(_previewText, text == "" ? " " : RichText.Escape(text));
        if (_updateButton is null || _isSending) return;
        _updateButton.IsEnabled = _Name switch
        {
            "RENAME_PLAYER" => text != "" && text != _Present,
            "SET_TAG_LINE" => text != _Present,
            "SET_AVATAR" => _selectedAvatarHash != info.avatarHash,
            "SET_AVATAR_FRAME" => _selectedAvatarFrameHash != info.avatarFrameHash,
            _ => true,
        };
    }

    void _Confirm(string question, string[] values, bool isAsked, string text, string option = "")
    {
        if (!isAsked)
        {
            _Send(text, option);
            return;
        }
        var message = LocalizationHandler.GetLocaleWithParams(question, values.Index().ToDictionary(value => $"{value.Index}", value => (string?)value.Item));
        UIController.Confirm(LocalizationHandler.GetLocaleByKey("common/confirm"), message,
            [LocalizationHandler.GetLocaleByKey("common/cancel"), LocalizationHandler.GetLocaleByKey("confirm/yes_continue_text")], pressed =>
            {
                if (pressed == 1 && !IsDestroyed) _Send(text, option);
            }, closableOnExitButton: true);
    }

    void _Send(string text, string option = "")
    {
        if (!_isSending) Run(() => _Save(text, option));
    }

    async Task _Save(string text, string option)
    {
        _isSending = true;
        if (_updateButton is not null) _updateButton.IsEnabled = false;
        var reply = await this.Ask("edit_profile/edit_profile", new() { ["iid"] = $"{Options!.itemConf!.itemId}", ["t"] = text, ["o"] = option });
        _isSending = false;
        _ShowPreview();
        if (reply is null) return;
        if (_Name == "ERASE_ACCOUNT")
        {
            OpenTable.instance?.LeaveToLobby();
            Util.LazyExec("reload_application_onerase", SecondsToReload, Util.ReloadApplication);
        }
        GoBack();
    }
}
