using Quillmoor.Competitions.Showdowns;
using Quillmoor.Economy.Payments;
using Quillmoor.Guidance;
using Quillmoor.Guidance.Notices;
using Quillmoor.Guidance.Tutorial;
using Quillmoor.Lobby;
using Quillmoor.Session.SigningIn;
using Quillmoor.Social.Invites;
using Quillmoor.Table.Model;

namespace Quillmoor.Scene;

// What follows when the server has told who the player is.
partial class Main
{
    const string AcceptPolicySetting = "_accept_policy";

    static bool _isDamageTold;

    /// <summary>Gets the player from the server.</summary>
    public void InitUserData(string UIDKey) => User.instance.Init(UIDKey, _OnUserData);

    /// <summary>Tells the page around the game that the player is through the start.</summary>
    public void ShowFullControls()
    {
        BrowserBridge.instance.CallBrowser("OnShowFullControls");
        DeepLinkManager.Init();
    }

    /// <summary>Asks once on this computer whether the player accepts the privacy policy.</summary>
    /// <param name="onAccept">Gets true, at once if he has accepted before.</param>
    internal static void _ShowPrivacyPolicyPopup(Action<bool>? onAccept)
    {
        Util.Log("Poker: Showing Privacy Policy");
        if (LocalStore.instance.GetLocalSetting(PrivacyPolicyPopupWindowCtrl.AcceptedSetting, "0") != "0")
        {
            onAccept?.Invoke(true);
            return;
        }
        Track("show");
        UIController.ShowPrivacyPolicyPopup(_ =>
        {
            Track("accept");
            onAccept?.Invoke(true);
        });

        static void Track(string action) => Analytics.TrackCustom(
            "tos_window", new() { ["action"] = action }, new() { ["duration"] = Analytics.GetTimeSinceAppLoad() },
            includePlatform: true, includeInstallSource: true, includeLocalisaion: true, includeABTests: true);
    }

    void _OnUserData()
    {
        PurchaseHandler.instance?.Init();
        PushNotificationHandler.instance?.Init();
        LocalPushNotificationHandler.instance.Init();
        Run(Tick);
        if (!SocketController.instance!.IsInitialized()) SocketController.instance.Connect();
        UIController.ShowNetworkLatencyWindow();
        UIController.ShowSocketReachabilityWindow();
        LocalStore.instance.IncrCounter("_lsc", 1);
        LocalStore.instance.SetUserData("_urlpcd", "", true);

        // the first screen is there when the splash begins to fade
        OnSplashScreenCloseCallback();
        SplashScreenCtrl.instance?.SetProgress(0.9);
        SplashScreenCtrl.instance?.Close();

        if (User.instance.info.blockStatus == 1) _ShowUserBlockedMessage();
        ShowdownManager.instance.FetchShowdownDataList(null);
        PokerLobbyControlsCtrl.instance?.InitUserDataComplete();
        PokerLobbyCtrl.instance?.InitUserDataComplete();
        _ShowLastSitNgoReward();
        Unlocks.Init();
        Run(FBInviteHandler.CheckAppLinkAndSendFriendRequest);
        if (User.instance.info.eraseAccountRequestTime > 0) UIController.ShowEraseAccountWindow();
        if (DeploymentSettings.IsDamaged && !_isDamageTold)
        {
            var file = RichText.Escape(DeploymentSettings.FilePath + ".damaged");
            _TellDamage(Term("confirm/settings_damaged", ("file", file)));
        }
        _isDamageTold = true;
    }

    static void _TellDamage(string message) => UIController.Alert(Term("confirm/data_damaged"), message);

    /// <summary>
    /// Opens the first screen: the table that the player still sits at, the welcome for a new one, or the lobby. Only the server
    /// knows for sure who is new: the welcome comes also when a stored start has opened the lobby already.
    /// </summary>
    public void OnSplashScreenCloseCallback()
    {
        if (User.instance.info.HasRoomId())
        {
            UIController.ShowPokerRoom(new PokerRoomOptions { roomId = User.instance.info.roomId, tableId = -1 }, forceQuitRoom: false);
        }
        else
        {
            TutorialManager.instance.Init();
            if (PokerLobbyIntroCtrl.IsNewInstall())
            {
                Run(_ShowIntro);
                _CheckUserConsentAndUpdate();
                return; // the full controls come with the lobby
            }
            if (UIController.GetScene(SceneKind.Lobby) == null && !UIController.IsTableOpen) _ShowLobby(); // he may have gone on from it
        }
        ShowFullControls();
        _CheckUserConsentAndUpdate();
    }

    async Task _ShowIntro()
    {
        while (UIController.IsChangingScene) await NextFrame(); // to the lobby of a stored start
        UIController.ShowPokerLobbyIntro();
    }

    /// <summary>A prize that the player has won while he was away.</summary>
    static void _ShowLastSitNgoReward()
    {
        if (User.instance.info.lastSitNGoReward is not { } result || result["dbup"] is not JsonObject prize) return;
        var (chips, buddyChips) = (prize.Long("c", 0), prize.Long("ptc", 0));
        if (chips <= 0 && buddyChips <= 0) return;
        UIController.ShowSitNgoReward(
            chips, buddyChips, result.Long("r", 0), backToLobbyButton: false, joinAnotherButton: false, null);
    }

    static void _ShowLobby() => UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);

    /// <summary>Who played before there was a question about the privacy policy counts as having accepted it.</summary>
    static void _CheckUserConsentAndUpdate()
    {
        if (!User.instance.HasName() || LocalStore.instance.GetLocalSetting(AcceptPolicySetting, "0") != "0") return;
        LocalStore.instance.SetLocalSetting(AcceptPolicySetting, "1", false);
        Analytics.FlushQueuedAnalyticsEvents();
        Util.Log("Consent Setting Already Installed User 1");
    }

    static void _ShowUserBlockedMessage() => MainSteps.Run(async _ =>
    {
        string[] answers = Util.CanEmailDev ? [Term("settings/logout_text"), Term("common/email_devs")] : [Term("settings/logout_text")];
        while (await UIController.Choose(Term("confirm/account_blocked"), Term("confirm/account_blocked_rep_violation"), answers) == 1)
            Util.EmailDev("AccountBlocked");
        Login.instance.LogOut();
    });
}
