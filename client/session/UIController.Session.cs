using Quillmoor.Session.SigningIn;

namespace Quillmoor.Scene;

public static partial class UIController
{
    static bool _multiLoginAlertShown;

    /// <summary>Tells, once, that the account is open on another device.</summary>
    public static void ShowMultiLoginAlert()
    {
        if (_multiLoginAlertShown) return;
        _multiLoginAlertShown = true;
        MainSteps.Run(async _ =>
        {
            string[] answers = [Term("settings/logout_text"), Term("confirm/reload_text")];
            var answer = await Choose(Term("confirm/multi_login_detected"), Term("confirm/account_opened_on_other_device"), answers);

            // both start the game anew; until then it isn't told again
            if (answer == 0)
            {
                Login.instance.LogOut();
                return;
            }
            Login.instance.KeepSignIn();
            Util.ReloadApplication();
        });
    }
}
