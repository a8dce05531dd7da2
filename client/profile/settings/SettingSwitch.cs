/*
 * Defines the switches of the settings as shared records, so that one definition can serve several
 * places. A record holds term keys and a function rather than texts and a state; Now translates
 * the terms at the moment it is read and passes the function on in a SettingItemOptions.
 * SettingsGroupOptions.All arranges the switches in groups, and SettingItemCtrl draws them and
 * writes a change back under Key.
 */
namespace Quillmoor.Profile.Settings;

/// <summary>A switch of the settings, the same wherever it stands.</summary>
/// <param name="Key">The setting.</param>
/// <param name="Words">The term that names it.</param>
/// <param name="IsOn">How it stands.</param>
/// <param name="IsLocal">It belongs to this computer; else the server keeps it.</param>
/// <param name="Note">The term that explains the name, if it has to be.</param>
public sealed record SettingSwitch(string Key, string Words, Func<User.Settings, bool> IsOn, bool IsLocal = true, string? Note = null)
{
    /// <summary>
    /// IsLocal: false makes SettingItemCtrl send a change through UpdateViewerServerSettings; a
    /// switch that leaves it out gets true and goes through UpdateLocalSettings.
    /// </summary>
    public static SettingSwitch ChipsInProfile { get; } =
        new("stshc", "settings/show_chips_in_profile", now => now.enableShowProfileChips, IsLocal: false);
    public static SettingSwitch AutoReBuy { get; } =
        new("starbc", "lobby/auto_rebuy", now => now.autoReBuyChips, IsLocal: false, "room/auto_rebuy");
    public static SettingSwitch AutoTopOff { get; } =
        new("statoc", "lobby/auto_top_off", now => now.autoTopOffChips, IsLocal: false, "room/auto_top_off");
    /// <summary>
    /// Note is given by name because IsLocal, which stands before it, keeps its default here.
    /// </summary>
    public static SettingSwitch SidePots { get; } =
        new("stssp", "settings/show_side_pot", now => now.AreSidePotsShown, Note: "settings/side_pots_note");
    public static SettingSwitch TableChat { get; } = new("ststc", "settings/show_table_chat", now => now.showTableChat);
    public static SettingSwitch TableGifts { get; } = new("ststg", "settings/show_table_gifts", now => now.showTableGifts);
    public static SettingSwitch Emojis { get; } = new("eemoji", "settings/show_animated_emojis", now => now.enableEmoji);
    public static SettingSwitch AskBeforeFold { get; } = new("stcbf", "settings/confirm_before_fold", now => now.enableConfirmBeforeFold);
    /// <summary>
    /// Reads hidePokerTableCards without turning it round: the switch is on while that field is
    /// true.
    /// </summary>
    public static SettingSwitch CardsRoundByRound { get; } =
        new("htc", "settings/deal_table_card_rounds", now => now.hidePokerTableCards, Note: "settings/deal_rounds_note");
    /// <summary>
    /// SettingItemCtrl.OnSelectToggleButton compares with this key as a literal to refresh the
    /// table, so a change of the key has to be made in both places.
    /// </summary>
    public static SettingSwitch TournamentPoints { get; } =
        new("stetrnmp", "settings/earn_tournament_points", now => now.earnTournmentPoints, IsLocal: false);
    public static SettingSwitch HapticFeedback { get; } = new("stuih", "settings/haptic_feedback", now => now.enableHapticFeedback);
    public static SettingSwitch Music { get; } = new("stbgs", "settings/bg_music", now => now.enableBackgroundMusic);
    public static SettingSwitch Sounds { get; } = new("stuis", "settings/ui_sounds", now => now.enableUISounds);
    public static SettingSwitch EmojiSounds { get; } = new("emojis", "settings/emoji_sounds", now => now.enableEmojiSounds);
    public static SettingSwitch VoiceMessages { get; } = new("voiceChat", "room/voice_chat_title", now => now.enableVoiceChatSounds);
    public static SettingSwitch Notifications { get; } =
        new("stpn", "settings/push_notification", now => now.enablePushNotifications, IsLocal: false);
    public static SettingSwitch Vibration { get; } = new("stuiv", "settings/vibration_alert", now => now.enableVibrationAlerts);
    public static SettingSwitch RudeWords { get; } = new("stdfl", "settings/profanity_filter", now => now.enableFoulLanguageFilter);
    /// <summary>
    /// Two flags meet here: info.isDebugMode decides in SettingsGroupOptions.All whether the switch
    /// is offered, and enableDebugMode is how it stands.
    /// </summary>
    public static SettingSwitch DebugMode { get; } = new("stdbgm", "settings/enable_debug_mode", now => now.enableDebugMode);

    /// <summary>The switch as it is shown now.</summary>
    public SettingItemOptions Now => new(Key, Term(Words), IsOn, IsLocal, Note is null ? null : Term(Note));
}
