/*
 * Shows one login service as a row with its linked accounts and a button to add another, and
 * contains the linking steps that AddLoginPopupWindowCtrl uses too. LinkAccount signs in at the
 * service, then _LinkAccountAPI asks the server to link that account. If it belongs to another
 * player, _AskToMove asks first and sends the request again with that player's id. Messages are
 * shown here, while the caller's callback only learns whether linking worked.
 */
using Avalonia.Controls;
using Material.Icons;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Logins;

/// <param name="UIDKey">The first account of the type that is linked, if any.</param>
/// <param name="loginType">The type, such as "gg".</param>
public sealed record AddLoginItemOptions(string? UIDKey, string loginType);

/// <summary>A service at which the player may have an account, with those that are linked.</summary>
public sealed class AddLoginItemCtrl : DataListItemCtrl<AddLoginItemOptions>
{
    [Part] readonly PathIcon _icon = null!;
    [Part] readonly TextBlock _info = null!;
    [Part] readonly Button _addButton = null!;
    [Part] readonly DataListCtrl _removeLoginWidgetList = null!;

    /// <summary>
    /// Empty as long as the row has no item.
    /// </summary>
    public string LoginType => Item?.loginType ?? "";

    ILoginHandler? _Handler => Login.instance.GetHandler(LoginType);

    public void OnClickAddButton()
    {
        if (_Handler is not { } handler) return;
        _addButton.IsEnabled = false;
        LinkAccount(handler, isLinked =>
        {
            // Sign-in and server reply come later, when the row may be gone; its controls must not
            // be touched then.
            if (IsDestroyed) return;
            // Runs on failure as well as success, and can run twice for one click: false when the
            // account belongs to someone else, then true after the player has agreed to move it.
            _addButton.IsEnabled = true;
            if (isLinked) _RenderItem();
        });
    }

    /// <summary>
    /// RemoveLoginItemCtrl calls this after an account was unlinked, so that the nested list and
    /// the add button are worked out anew.
    /// </summary>
    public void OnUnlinkAccountCallBack() => _RenderItem();

    /// <summary>What the player calls a service; a guest's is the device itself.</summary>
    public static string NameOf(ILoginHandler? handler) =>
        handler?.GetAuthType() == "uu" ? Term("login/this_device") : handler?.GetAuthName() ?? "";

    /// <summary>Signs in with a service, and lets the account there open the player's own from now on.</summary>
    /// <param name="loginHandler">The service.</param>
    /// <param name="callback">
    /// Gets whether it worked; a second time when the player has agreed to move the account of another player.
    /// </param>
    public static void LinkAccount(ILoginHandler loginHandler, Action<bool> callback)
    {
        var name = NameOf(loginHandler);
        UIController.Flier(Term("flier/connecting_to") + name);
        loginHandler.Authorize(isSignedIn =>
        {
            if (!isSignedIn)
            {
                UIController.Flier(Term("flier/unable_to_connect_to") + name);
                callback(false);
                return;
            }
            // The key is what stands before the first "::": "gg:123::abc" gives "gg:123". An empty
            // key, or one such as "gg:" with no id after the colon, is reported as a failure
            // without asking the server.
            var uidKey = loginHandler.GetSessionData().Split("::")[0];
            if (uidKey is "" || uidKey.EndsWith(':')) callback(false);
            else _LinkAccountAPI(loginHandler, uidKey, callback, "");
        });
    }

    protected override void OnCreated() => _addButton.Click += (_, _) => OnClickAddButton();

    protected override void _SetOptions(AddLoginItemOptions item) => _RenderItem();

    /// <summary>
    /// Reads the linked accounts afresh each time, so it can be repeated after linking or
    /// unlinking.
    /// </summary>
    void _RenderItem()
    {
        var linked = User.instance.accounts.GetUidKeys(LoginType);
        _icon.Data = Icon.Draw(LoginType switch
        {
            "fb" => MaterialIconKind.Facebook,
            "gg" => MaterialIconKind.Google,
            "gpg" => MaterialIconKind.GooglePlay,
            "ap" => MaterialIconKind.Apple,
            "st" => MaterialIconKind.Steam,
            "gc" => MaterialIconKind.GamepadVariant,
            _ => MaterialIconKind.Monitor,
        });
        _icon.Classes.Set("good", linked.Count > 0);
        _info.Text = $"{Term("settings/connect_to")} {NameOf(_Handler)}";
        _removeLoginWidgetList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.settings.RemoveLoginItem,
            itemsList = [.. linked.Select(key => new RemoveLoginItemOptions(key, LoginType))],
        });
        var hasRoom = LoginType != "uu" || linked.Count == 0; // this computer is there once
        // Types other than "uu" keep the button even with accounts linked, so several can be
        // added. The IS_FB_INSTANT flag hides it only on the web.
        _addButton.IsVisible = (__Config.platform != "web" || !__Config.IS_FB_INSTANT) && hasRoom;
    }

    /// <summary>
    /// The choice is empty on the first try; after the player's consent it is the id of the other
    /// account's owner. The uidKey serves the local update, while the server gets the whole session
    /// data.
    /// </summary>
    static void _LinkAccountAPI(ILoginHandler handler, string uidKey, Action<bool> callback, string choice)
    {
        var name = NameOf(handler);
        UIController.Flier(Term("flier/linking") + name);
        IO.Api("accounts/link", new() { ["otherUIDKey"] = handler.GetSessionData(), ["ch"] = choice }, reply =>
        {
            if (reply.IsDone)
            {
                // Success is reported only once the local account data has been updated, because
                // the row is then drawn from it.
                User.instance.UpdateAccountUserInfo(uidKey, handler.GetUserInfo(), () => callback(true));
                _TellLinked(handler, wasLinked: reply.json!.Text("state", "") == "already_linked");
                return;
            }
            // Comes before the question for "exists" too, so the caller is free again while the
            // player decides.
            callback(false);
            switch (reply.Error)
            {
                case "exists": MainSteps.Run(_ => _AskToMove(handler, uidKey, callback, reply.json.Text("oauid", ""))); break;
                case "insig": UIController.Alert(Term("alert/link_account_fail"), Term("alert/invalid_signature")); break;
                case "nouid": UIController.Alert(Term("alert/link_account_fail"), Term("alert/inavlid_user")); break;
                default: UIController.Alert(Term("alert/link_account_fail"), Term("alert/unknown_error")); break;
            }
        }, User.Signed);
    }

    static void _TellLinked(ILoginHandler handler, bool wasLinked)
    {
        var (name, account) = (NameOf(handler), handler.GetUserName() is { Length: > 0 } user ? $" ({RichText.Escape(user)})" : "");
        // Only a "gpg" account that was linked already gets an alert that must be read; other
        // outcomes get a passing message.
        if (!wasLinked || handler.GetAuthType() != "gpg")
        {
            UIController.Flier(Term(wasLinked ? "flier/account_already_linked" : "flier/sucessfully_linked_account") + name + account);
            return;
        }
        var message = Term("alert/account_linked_switch_gpg_account", ("0", name), ("1", account));
        UIController.Alert(Term("alert/already_linked"), message);
    }

    /// <summary>The account elsewhere opens another player's account today.</summary>
    static async Task _AskToMove(ILoginHandler handler, string uidKey, Action<bool> callback, string owner)
    {
        // If the owner isn't found in the store, the question shows level 1 and an empty name.
        var other = UserStore.instance.GetUser(owner);
        var question = Term("confirm/exists_confirm",
            ("0", other?.stats.level ?? 1),
            ("1", RichText.Escape(other?.info.GetName() ?? "")),
            ("2", NameOf(handler)),
            ("3", RichText.Escape(handler.GetUserName() ?? "")),
            ("4", RichText.Escape(User.instance.info.name)));
        var (title, yes) = (Term("confirm/user_exists_text"), Term("confirm/yes_continue_text"));
        // A refusal needs no callback, since false was reported before the question was asked.
        if (await UIController.Confirm(title, question, yes, isLoss: true)) _LinkAccountAPI(handler, uidKey, callback, owner);
        else UIController.Flier(Term("flier/linking_cancelled"));
    }
}
