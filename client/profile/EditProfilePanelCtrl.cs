/*
 * Lists what the player can change about himself, with the present value beside each entry. _Show
 * draws it all from the catalogue and the user, first when the options are set and again whenever
 * the user's info changes. It makes one EditProfileRowOptions for each item found, and the row
 * only shows it and calls back. A click on a row or on the erase button ends in _Open, which shows
 * the view for that one change.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile;

public sealed record EditProfilePanelOptions : WidgetItemOptions
{
    /// <summary>"profile"; clubs have "clan" and "clanmember".</summary>
    public string editType { get; init; } = "profile";
}

/// <summary>What a player can change about himself. The catalogue says what there is.</summary>
public sealed class EditProfilePanelCtrl : WidgetItemCtrl<EditProfilePanelOptions>
{
    /// <summary>
    /// Their order is the order of the rows. A name missing from the catalogue's USER_ACTIONS gets
    /// no row.
    /// </summary>
    static readonly string[] _ownItems = ["RENAME_PLAYER", "SET_TAG_LINE", "SET_AVATAR", "SET_AVATAR_FRAME", "SET_COUNTRY_CODE", "SET_LANGUAGE"];

    [Part] readonly FramedAvatar _playerThumb = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _eraseButton = null!;

    protected override void OnCreated() => _eraseButton.Click += (_, _) => _Open("ERASE_ACCOUNT");

    protected override void _SetOptions(EditProfilePanelOptions options)
    {
        _Show();
        Follow(User.instance.InfoChanged, _Show);
    }

    static Items.ItemConf? _Find(string name) => Items.instance.GetGroupItem("USER_ACTIONS", name);

    static string? _NoteOf(string item) => item switch
    {
        "RENAME_PLAYER" => User.instance.info.name,
        "SET_TAG_LINE" => User.instance.info.tagLine,
        "SET_COUNTRY_CODE" => Items.instance.GetCountryNameFromCode(User.instance.info.countryCode),
        "SET_LANGUAGE" => LocalizationHandler.GetLocaleByKey("settings/language_name"),
        _ => null,
    };

    /// <summary>
    /// The item is looked up again at the click, so a press does nothing if the catalogue no longer
    /// has it.
    /// </summary>
    static void _Open(string item)
    {
        if (_Find(item) is { } found) UIController.ShowProfileEditItem(found);
    }

    void _Show()
    {
        _playerThumb.ShowPlayer(User.instance);
        _eraseButton.IsVisible = _Find("ERASE_ACCOUNT") is not null;
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.EditProfileRow,
            itemsList = [.. from name in _ownItems let item = _Find(name) where item is not null select new EditProfileRowOptions(item, _NoteOf(name), () => _Open(name))],
        });
    }
}

/// <summary>One thing that can be changed.</summary>
/// <param name="item">The change in the catalogue.</param>
/// <param name="note">What it is now.</param>
/// <param name="onClick">Leads on.</param>
public sealed record EditProfileRowOptions(Items.ItemConf item, string? note, Action onClick);

public sealed class EditProfileRowCtrl : DataListItemCtrl<EditProfileRowOptions>
{
    const int LongestNote = 22;

    [Part] readonly Button _button = null!;

    /// <summary>
    /// The click handler is attached once and reads this field, so a row given another item calls
    /// the new action only.
    /// </summary>
    Action? _onClick;

    protected override void OnCreated() => _button.Click += (_, _) => _onClick?.Invoke();

    protected override void _SetOptions(EditProfileRowOptions item)
    {
        _onClick = item.onClick;
        _button.Content = LocalizationHandler.GetLocaleDynaConf(item.item, "n");
        // Shortened first and escaped afterwards; the other way round the cut could go through the
        // middle of an escaped character.
        Row.SetNote(_button, RichText.Escape(Util.ShortString(item.note, LongestNote)));
        Icon.SetData(_button, IconNames.Find(item.item.name switch
        {
            "RENAME_PLAYER" => "Account",
            "SET_TAG_LINE" => "FormatQuoteClose",
            "SET_AVATAR" => "AccountBox",
            "SET_AVATAR_FRAME" => "CircleOutline",
            "SET_COUNTRY_CODE" => "Flag",
            _ => "Web",
        }));
    }
}
