/*
 * Ties each setting of this computer to a key, a default text and an action that writes a text
 * into its field. LoadLocalSettings runs through the whole table and only sets fields, while
 * UpdateLocalSettings handles one key: it stores the text, sets the field and then calls
 * _LetTakeEffect, which starts or stops what depends on it. A new setting needs an entry in the
 * table, and a case in _LetTakeEffect only if something has to happen at once.
 */
using System.Globalization;
using Quillmoor.Qa;

namespace Quillmoor.Session;

public sealed partial class User
{
    // The settings that belong to this computer: texts in its store, "1" for on.
    public sealed partial class Settings
    {
        const double MusicFadeSeconds = 2;

        /// <summary>
        /// After loading, the defaults here win over the initial values of the fields:
        /// enableConfirmBeforeFold starts as true but becomes false when nothing is stored for
        /// "stcbf". A flag is on for exactly "1", so a text such as "true" turns it off.
        /// </summary>
        static readonly Dictionary<string, DeviceSetting> _deviceSettings = new()
        {
            ["stbgs"] = new("1", (all, text) => all.enableBackgroundMusic = text == "1"),
            ["stuis"] = new("1", (all, text) => all.enableUISounds = text == "1"),
            ["emojis"] = new("1", (all, text) => all.enableEmojiSounds = text == "1"),
            ["eemoji"] = new("1", (all, text) => all.enableEmoji = text == "1"),
            ["ststc"] = new("1", (all, text) => all.showTableChat = text == "1"),
            ["ststg"] = new("1", (all, text) => all.showTableGifts = text == "1"),
            ["stcbf"] = new("0", (all, text) => all.enableConfirmBeforeFold = text == "1"),
            ["htc"] = new("1", (all, text) => all.hidePokerTableCards = text == "1"),
            ["stuiv"] = new("1", (all, text) => all.enableVibrationAlerts = text == "1"),
            ["stuih"] = new("1", (all, text) => all.enableHapticFeedback = text == "1"),
            ["stdfl"] = new("0", (all, text) => all.enableFoulLanguageFilter = text == "1"),
            ["grphmod"] = new("1", (all, text) => all.enableGraphicsMode = text == "1"),
            ["stasb"] = new("1", (all, text) => all.textureAssetsBundleDisabled = text == "1"),
            ["stlabo"] = new("1", (all, text) => all.loadAssetBundleOnly = text == "1"),
            ["utlae"] = new("0", (all, text) => all.devLogAnalyticsEvents = text == "1"),
            ["utlcache"] = new("0", (all, text) => all.devLoadOnlyFromUserCache = text == "1"),
            ["voiceChat"] = new("1", (all, text) => all.enableVoiceChatSounds = text == "1"),
            ["stdbgm"] = new("0", (all, text) => all.enableDebugMode = text == "1"),
            ["user_len"] = new("", (all, text) => all.userLanguage = text),
            ["cmov"] = new("", (all, text) => all.showCameraMovement = text),
            ["stssp"] = new("", (all, text) => all.showSidePot = text),
            ["dcgv"] = new("-1", (all, text) => all.gameCameraViewMode =
                int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var mode) ? mode : -1),

            // the server keeps this one; here it only takes effect at once
            ["stetrnmp"] = new(null, (all, text) => all.earnTournmentPoints = text == "1"),
        };

        /// <summary>Reads what is stored on this computer, once at the start.</summary>
        public void LoadLocalSettings()
        {
            foreach (var (key, setting) in _deviceSettings)
            {
                // Skips "stetrnmp", whose default is null: a text stored here earlier must not
                // replace what the server has said.
                if (setting.Default is not { } usual) continue;
                setting.Apply(this, LocalStore.instance.GetLocalSetting(key, usual) ?? usual);
            }
        }

        /// <summary>Stores a setting of this computer and lets it take effect.</summary>
        public void UpdateLocalSettings(string key, string newVal, bool deferedCommit)
        {
            // Comes before the lookup, so that a key without an entry is stored as well, and
            // before "stasb" can reload the game.
            LocalStore.instance.SetLocalSetting(key, newVal, deferedCommit);
            if (!_deviceSettings.TryGetValue(key, out var setting)) return;
            // The field has to change before _LetTakeEffect, whose guards ask for the new value,
            // such as enableUISounds.
            setting.Apply(this, newVal);
            _LetTakeEffect(key);
            if (key == "stdbgm") FPSCounter.Update();
        }

        void _LetTakeEffect(string key)
        {
            switch (key)
            {
                case "stbgs" when enableBackgroundMusic && UIController.GetScene(SceneKind.Lobby) is not null:
                    SoundController.instance.PlayBackgroundMusic("background_music");
                    break;
                // Reached for "1" as well when there is no lobby scene, since the guarded case
                // above doesn't match then.
                case "stbgs": SoundController.instance.StopBackgroundSounds(MusicFadeSeconds); break;
                case "stuis" when !enableUISounds: SoundController.instance.StopUISounds(); break; // the wheel's lasts ten seconds
                case "stetrnmp": OpenTable.instance?.RefreshPlayerRelation(); break;
                case "stdfl": UserStore.instance.OnUpdateFoulLanguageSettings(); break;
                case "stasb": UpdateManager.ClearApplicationCache(); break; // reloads the game, which stores what still waits
                case "stdbgm" when enableDebugMode: SocketController.instance?.StartSocketPing(); break;
                case "stdbgm": SocketController.instance?.StopSocketPing(); break;
            }
        }

        /// <summary>
        /// A null Default keeps a setting out of LoadLocalSettings. Apply is given the Settings to
        /// change, because the table is static and belongs to no single instance.
        /// </summary>
        sealed record DeviceSetting(string? Default, Action<Settings, string> Apply);
    }
}
