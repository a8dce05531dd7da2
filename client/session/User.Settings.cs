namespace Quillmoor.Session;

public sealed partial class User
{
    /// <summary>The player's options. The server keeps six of them, this computer the others.</summary>
    public sealed partial class Settings
    {
        // kept by the server
        public string? tutorialStatus;
        public bool earnTournmentPoints = true, enableShowProfileChips = true, enablePushNotifications = true;
        public bool autoReBuyChips, autoTopOffChips;

        // kept by this computer
        public bool enableBackgroundMusic = true, enableUISounds = true, enableEmojiSounds = true, enableVoiceChatSounds = true;
        public bool enableEmoji = true, showTableChat = true, showTableGifts = true;
        public bool enableConfirmBeforeFold = true, hidePokerTableCards = true;
        public bool enableVibrationAlerts = true, enableHapticFeedback = true, enableFoulLanguageFilter;
        public bool enableGraphicsMode = true, textureAssetsBundleDisabled, loadAssetBundleOnly, autoFPS = true;
        public bool devLogAnalyticsEvents, devLoadOnlyFromUserCache, enableDebugMode;
        public string userLanguage = "", showCameraMovement = "", showSidePot = "";
        public int gameCameraViewMode = -1;

        /// <summary>By the player's own choice, or by the game's for all who haven't chosen.</summary>
        public bool AreSidePotsShown => (showSidePot.Length > 0 ? showSidePot : $"{Items.instance.GetGameConfig("ssp", 1)}") == "1";

        /// <summary>Takes over the settings that the server keeps.</summary>
        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            tutorialStatus = data.Text("tuts") ?? tutorialStatus;
            _Read(data, "stpn", ref enablePushNotifications);
            _Read(data, "stshc", ref enableShowProfileChips);
            _Read(data, "stetrnmp", ref earnTournmentPoints);
            _Read(data, "starbc", ref autoReBuyChips);
            _Read(data, "statoc", ref autoTopOffChips);
        }

        /// <summary>Changes a setting that the server keeps, here at once. When it is refused, the server tells how it stands.</summary>
        public void UpdateViewerServerSettings(string key, string value)
        {
            var data = new JsonObject { [key] = value };
            instance.settings.UpdateData(data);
            instance._UpdateStoredReply("settings", data);
            IO.Api("settings/set", new() { ["data"] = data.ToJsonString() }, reply =>
            {
                if (!reply.IsDone) SocketController.instance?.AskForPlayer();
            }, Signed);
        }

        static void _Read(JsonObject data, string key, ref bool setting)
        {
            if (data.ContainsKey(key)) setting = data.Text(key) == "1";
        }
    }
}
