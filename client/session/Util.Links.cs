namespace Quillmoor;

// Pages, mails and stores outside the game.
public static partial class Util
{
    const int LongestShownLink = 60;

    static readonly string[] _openSchemes = ["http", "https", "mailto", "itms-apps"];

    /// <summary>Opens a web page or a mail. Any other address could start a program and is refused.</summary>
    /// <returns>False when nothing on this computer opens it; the player has a copy then.</returns>
    public static bool OpenURL(string? url)
    {
        if (_ReadOpenable(url) is not { } address) return false;
        if (_IsInstantGame)
            UIController.ShowLinkMessageWindow("Visit Url", url!, closableOnExitButton: true);
        else if (__Config.platform == "web")
            BrowserBridge.instance.CallBrowser("OpenURL", new Dictionary<string, string> { ["url"] = url! });
        else
            return _TryOpen(address);
        return true;
    }

    /// <summary>Opens an address, in the web after asking the player.</summary>
    /// <param name="url">The address.</param>
    /// <param name="urlName">What the player is told about it.</param>
    /// <param name="callback">Told whether it was opened.</param>
    /// <param name="windowId">Names the browser window, for the page to close it again.</param>
    public static void OpenURLConfirm(string url, string urlName, Action<bool>? callback = null, string? windowId = null)
    {
        if (_ReadOpenable(url) is null)
        {
            callback?.Invoke(false);
            return;
        }
        if (__Config.platform != "web" || _IsInstantGame)
        {
            var isOpen = OpenURL(url);
            if (!_IsInstantGame) callback?.Invoke(isOpen);
            return;
        }
        var question = $"This will open {urlName} in your web browser window. Continue?";
        BrowserBridge.instance.BrowserConfirmCallback(question, "", "Cancel", "Yes, Continue", button =>
        {
            var page = new Dictionary<string, string> { ["url"] = url, ["windowId"] = windowId ?? "" };
            if (button == 1) BrowserBridge.instance.CallBrowser("OpenURL", page);
            callback?.Invoke(button == 1);
        });
    }

    /// <summary>Opens a page that belongs to the game, such as its terms of service.</summary>
    public static void OpenInAppUrl(string url, string? pageTitle = null) => OpenURLConfirm(url, pageTitle ?? "");

    public static void OpenTerms() => OpenInAppUrl(__Config.TermsOfServiceUrl, "Quillmoor: Terms of Service");

    public static void OpenPrivacyPolicy() => OpenInAppUrl(__Config.PrivacyPolicyUrl, "Quillmoor: Privacy Policy");

    /// <summary>The game's page in the store that it came from; empty where there is none.</summary>
    public static string AppStoreUrl => __Config.platform switch
    {
        "android" => __Config.androidPageUrl,
        "web" => __Config.fbAppUrl,
        "ios" when DeploymentSettings.Get("appStoreUrl") is { Length: > 0 } store => $"{store}/us/app/id{__Config.iOSAppStoreId}",
        "steam" when DeploymentSettings.Get("steamStoreUrl") is { Length: > 0 } store => $"{store}/app/{__Config.STEAM_APP_ID}",
        _ => "",
    };

    /// <summary>Opens the game's page in the store that it came from.</summary>
    public static void GotoAppStore()
    {
        if (__Config.platform == "web") OpenURLConfirm(AppStoreUrl, "Facebook App Page");
        else if (AppStoreUrl.Length > 0) OpenURL(AppStoreUrl);
    }

    /// <summary>Whether the store that the game came from takes reviews.</summary>
    public static bool HasStoreReviews => __Config.platform is "android" or "ios" or "web";

    /// <summary>Opens the store where players review the game.</summary>
    public static void GotoAppStoreReview()
    {
        switch (__Config.platform)
        {
            case "android":
                OpenURL(__Config.androidPageUrl);
                break;
            case "web":
                OpenURLConfirm(__Config.fbPageReviewUrl, "Facebook Review Page");
                break;
            case "ios":
                OpenURL($"itms-apps://{DeploymentSettings.Get("appStoreReviewHost")}/WebObjects/MZStore.woa/wa/viewContentsUserReviews"
                    + $"?id={__Config.iOSAppStoreId}&onlyLatestVersion=true&pageNumber=0&sortOrdering=1&type=Purple+Software");
                break;
        }
    }

    /// <summary>Asks for a review inside the game, where the store offers that.</summary>
    public static void TriggerInAppRateAndReview(Action<bool> callback)
    {
        if (__Config.platform == "android") MainSteps.Run(_ => _RequestReviewPopUp(callback));
    }

    /// <summary>The makers of the game have said where to write to.</summary>
    public static bool CanEmailDev => __Config.devEmail is not "";

    /// <summary>Opens a mail to the makers of the game that says who writes and why.</summary>
    public static void EmailDev(string emailType) =>
        ComposeEmail($"Quillmoor_@{emailType}_@{User.instance.userId}_@{__Config.platform}_@{__Config.versionName}");

    public static void ComposeEmail(string messageSubject, string messageBody = "")
    {
        if (_IsInstantGame)
        {
            UIController.ShowLinkMessageWindow("Please contact developer in email", __Config.devEmail, closableOnExitButton: true);
            return;
        }
        var (subject, body) = (FliterEscapeURL(messageSubject), FliterEscapeURL(messageBody));
        OpenURLConfirm($"mailto:{__Config.devEmail}?subject={subject}&body={body}", "Email Window");
    }

    public static string FliterEscapeURL(string text) => Uri.EscapeDataString(text);

    /// <summary>Where the system has no program for a link, the player gets it as a copy to paste.</summary>
    static bool _TryOpen(Uri address)
    {
        try
        {
            PlatformServices.Links.Open(address);
            return true;
        }
        catch (NotSupportedException e)
        {
            LogWarning(e.Message);
            var isMail = address.Scheme == Uri.UriSchemeMailto;
            var copied = isMail ? $"{address.UserInfo}@{address.Host}" : address.AbsoluteUri;
            CopyToSystemClipboard(copied);
            var notice = Term(isMail ? "flier/write_to_copied" : "flier/copied");
            UIController.Flier($"{notice}<br/>{RichText.Escape(ShortString(copied, LongestShownLink))}");
            return false;
        }
    }

    static Uri? _ReadOpenable(string? url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && _openSchemes.Contains(address.Scheme)) return address;
        LogWarning($"OpenURL refuses an address of the kind {address?.Scheme}");
        return null;
    }

    static async Task _RequestReviewPopUp(Action<bool> callback) =>
        callback(PlatformServices.StoreReview is { } review && await review.Ask());
}
