/*
 * Describes the switches of the settings, draws them and writes each click back.
 * SettingsGroupOptions.All turns the current User.Settings into groups of items, SettingsGroupCtrl
 * shows one group as a title and a list, and SettingItemCtrl shows one switch. An item carries the
 * value read when All ran, so later changes need a new call to show. Its key and its localSetting
 * flag decide where a click is stored.
 */
using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Profile;

/// <summary>A switch of the settings.</summary>
/// <param name="key">The setting.</param>
/// <param name="label">What it does.</param>
/// <param name="value">Whether it is on.</param>
/// <param name="localSetting">It belongs to this computer; else the server keeps it.</param>
public record SettingItemOptions(string key, string label, bool value, bool localSetting);

/// <summary>Switches that belong together.</summary>
public sealed record SettingsGroupOptions : WidgetItemOptions
{
    public string groupName { get; init; } = "";
    public IReadOnlyList<SettingItemOptions> groupItems { get; init; } = [];

    /// <summary>All switches that do something on this computer, as they stand now.</summary>
    public static IReadOnlyList<SettingsGroupOptions> All(User.Settings now)
    {
        // Without a haptics service the two switches for vibration become null, and _Group leaves
        // them out.
        var vibrates = PlatformServices.Haptics is not null;
        SettingsGroupOptions[] groups =
        [
            _Group("profile_panel/profile_title", _Server("stshc", "settings/show_chips_in_profile", now.enableShowProfileChips)),
            _Group("settings/poker_room_title",
                _Server("starbc", "settings/auto_re_buy", now.autoReBuyChips),
                _Server("statoc", "settings/auto_top_off", now.autoTopOffChips),
                _Local("stssp", "settings/show_side_pot", now.AreSidePotsShown),
                _Local("ststc", "settings/show_table_chat", now.showTableChat),
                _Local("eemoji", "settings/show_animated_emojis", now.enableEmoji),
                _Local("stcbf", "settings/confirm_before_fold", now.enableConfirmBeforeFold),
                _Local("htc", "settings/deal_table_card_rounds", now.hidePokerTableCards),
                _Server("stetrnmp", "settings/earn_tournament_points", now.earnTournmentPoints),
                vibrates ? _Local("stuih", "settings/haptic_feedback", now.enableHapticFeedback) : null),
            _Group("settings/sounds_title",
                _Local("stbgs", "settings/bg_music", now.enableBackgroundMusic),
                _Local("stuis", "settings/ui_sounds", now.enableUISounds),
                _Local("emojis", "settings/emoji_sounds", now.enableEmojiSounds),
                _Local("voiceChat", "room/voice_chat_title", now.enableVoiceChatSounds)),
            _Group("settings/notifications_title",
                _Server("stpn", "settings/push_notification", now.enablePushNotifications),
                vibrates ? _Local("stuiv", "settings/vibration_alert", now.enableVibrationAlerts) : null),
            _Group("settings/general_title", _Local("stdfl", "settings/profanity_filter", now.enableFoulLanguageFilter)),
            _Group("settings/debug_mode", User.instance.info.isDebugMode == 1 ? _Local("stdbgm", "settings/enable_debug_mode", now.enableDebugMode) : null),
        ];
        // A group whose switches all fell away would leave a bare title. Debug mode is such a
        // case: unless isDebugMode is 1, its only item is null and the group is dropped.
        return [.. groups.Where(group => group.groupItems.Count > 0)];
    }

    /// <summary>
    /// OfType skips the null entries, so a caller can write a condition in place. A lone null
    /// literal would be taken as the whole array and make OfType throw; the conditional in All has
    /// the item type and is wrapped as one entry.
    /// </summary>
    static SettingsGroupOptions _Group(string term, params SettingItemOptions?[] items) =>
        new() { groupName = Term(term), groupItems = [.. items.OfType<SettingItemOptions>()] };

    static SettingItemOptions _Local(string key, string term, bool isOn) => new(key, Term(term), isOn, localSetting: true);

    static SettingItemOptions _Server(string key, string term, bool isOn) => new(key, Term(term), isOn, localSetting: false);
}

public sealed class SettingsGroupCtrl : WidgetItemCtrl<SettingsGroupOptions>
{
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(SettingsGroupOptions options)
    {
        _groupName.Text = options.groupName;
        // Each item reaches a SettingItemCtrl, which keeps it to know what a click changes.
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.settings.SettingItem, itemsList = options.groupItems });
    }
}

/// <summary>Takes effect at once.</summary>
public class SettingItemCtrl : DataListItemCtrl<SettingItemOptions>
{
    [Part] readonly TextBlock _label = null!;
    [Part] readonly ToggleSwitch _toggleButton = null!;

    /// <summary>The switch that is shown.</summary>
    protected SettingItemOptions? Item { get; private set; }

    /// <summary>
    /// Stores the new state under the item's key, then refreshes what may depend on it.
    /// </summary>
    public virtual void OnSelectToggleButton(bool selected)
    {
        // Before the first options there is no item, and so no key to store under.
        if (Item is not { } item) return;
        var value = selected ? "1" : "0";
        if (item.localSetting) User.instance.settings.UpdateLocalSettings(item.key, value, deferedCommit: true);
        else User.instance.settings.UpdateViewerServerSettings(item.key, value);
        // The key is the one All gives to the switch for earning tournament points, so the two
        // must be changed together. With no table open, nothing is refreshed.
        if (item.key == "stetrnmp") OpenTable.instance?.RefreshPlayerRelation();
        PokerRoomControlsCtrl.instance?.Refresh();
    }

    /// <summary>
    /// Click comes from the player only, so setting IsChecked in _SetOptions stores nothing. The
    /// switch has already flipped when it is raised, so IsChecked is the new state, and null counts
    /// as off.
    /// </summary>
    protected override void OnCreated() => _toggleButton.Click += (_, _) => OnSelectToggleButton(_toggleButton.IsChecked == true);

    protected override void _SetOptions(SettingItemOptions item)
    {
        Item = item;
        (_label.Text, _toggleButton.IsChecked) = (item.label, item.value);
    }
}
