/*
 * Shows one linked account with its last use, and unlinks it when the player confirms. _SetOptions
 * works out whether the player is signed in with this very account, and _Remove acts on that: it
 * either logs out of the game or signs out of the service and has the AddLoginItemCtrl above
 * redraw its list.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Logins;

/// <param name="UIDKey">The account, "type:id".</param>
/// <param name="loginType">Its type.</param>
public sealed record RemoveLoginItemOptions(string UIDKey, string loginType);

/// <summary>An account elsewhere that opens the player's own.</summary>
public sealed class RemoveLoginItemCtrl : DataListItemCtrl<RemoveLoginItemOptions>
{
    [Part] readonly TextBlock _info = null!;
    [Part] readonly TextBlock _access = null!;
    [Part] readonly Button _removeButton = null!;

    bool _isCurrentLogin;

    public void OnClickRemoveButton()
    {
        if (Item is { } item) Run(() => _Remove(item, _isCurrentLogin));
    }

    protected override void OnCreated() => _removeButton.Click += (_, _) => OnClickRemoveButton();

    protected override void _SetOptions(RemoveLoginItemOptions item)
    {
        // Reset before the early return below, so that a row given another item doesn't keep the
        // earlier answer.
        _isCurrentLogin = false;
        _removeButton.IsVisible = __Config.platform != "web" || !__Config.IS_FB_INSTANT;
        if (User.instance.accounts.GetAccountData(item.UIDKey) is not { isLinked: true } account) return;
        // The current login is recognised by equal times: with timeLastActive 500, an account last
        // used at 500 is current, one at 480 is not.
        _isCurrentLogin = account.timeLastAccess == User.instance.info.timeLastActive;
        _info.Text = item.loginType == "uu"
            ? account.operatingSystem
            : Term("settings/sign_in_line",
                ("name", account.name), ("system", account.operatingSystem), ("service", _NameOf(item)));
        // An account with no time of last access gets an empty text, and the line is hidden.
        _access.Text = _isCurrentLogin ? Term("settings/sign_in_now")
            : account.timeLastAccess > 0 ? Term("settings/sign_in_last", ("time", Util.TimeAgo(account.timeLastAccess))) : "";
        _access.IsVisible = _access.Text is not "";
    }

    /// <summary>
    /// Takes item and flag as arguments, so that new options for the row during the question or the
    /// call don't change what is removed.
    /// </summary>
    async Task _Remove(RemoveLoginItemOptions item, bool isCurrentLogin)
    {
        var (service, account) = (_NameOf(item), User.instance.accounts.GetAccountData(item.UIDKey));
        var name = account is null || item.loginType == "uu" ? "" : $" ({RichText.Escape(account.name)})";
        var question = Term("confirm/unlink_account_confirm", ("0", service), ("1", name));
        if (!await UIController.Confirm(Term("confirm/unlink_account"), question, Term("settings/remove_sign_in"), isLoss: true)) return;
        var reply = await this.Call("accounts/unlink", new() { ["otherUIDKey"] = item.UIDKey });
        if (!reply.IsDone)
        {
            // These four refusals have their own texts, such as "alert/isp"; other errors go to
            // the general handler.
            if (reply.Error is ("isp" or "nol" or "nof" or "onefb") and var reason)
                UIController.Alert(Term("common/sorry"), Term($"alert/{reason}"));
            else
                IOErrors.ShowError(reply);
            return;
        }
        // The login in use no longer opens the account, so the player is told first and then
        // logged out; the row needs no update after that.
        if (isCurrentLogin)
        {
            string[] answers = [Term("settings/logout_text")];
            await UIController.Choose(Term("alert/remove_login_text"), Term("confirm/unlinked_account_login"), answers);
            Login.instance.LogOut();
            return;
        }
        UIController.Alert(Term("alert/remove_login_text"), $"{Term("alert/successfully_unlinked_from")} {service}");
        Login.instance.GetHandler(item.loginType)?.LogOut();
        Up<AddLoginItemCtrl>()?.OnUnlinkAccountCallBack();
    }

    static string _NameOf(RemoveLoginItemOptions item) => AddLoginItemCtrl.NameOf(Login.instance.GetHandler(item.loginType));
}
