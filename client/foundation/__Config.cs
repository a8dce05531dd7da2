/*
 * Holds the process-wide settings as plain static fields that other code reads directly, for
 * instance to compare the platform name or to build a server address. Init fills them in a fixed
 * order: deployment settings first, then the platform, then the switches that live mode forces,
 * and last the server addresses. Until it has run, readers see only the initial values below.
 * SetServer may be called again later with another address; it remembers the media base it
 * replaces, and FindMedia uses that memory to move older links to the current base.
 */
namespace Quillmoor.Foundation;

/// <summary>
/// The "mode" setting is parsed into this by name, whatever its case, or by number, so "local" and
/// "1" both give Local. Renaming a member therefore changes which settings are understood.
/// </summary>
public enum ConfigModes
{
    None = 0,
    Local = 1,
    Live = 2,
}

/// <summary>
/// What a build and its deployment fix. Links, ids and keys come from <see cref="DeploymentSettings"/>; an empty one turns its
/// service off.
/// </summary>
public static class __Config
{
    public const string iOSMinVersionForATT = "14.5";

    /// <summary>
    /// Live is both the initial value and the fallback for a setting that can't be parsed.
    /// </summary>
    public static ConfigModes MODE = ConfigModes.Live;
    public static bool IS_DEV_BUILD = false;
    public static bool IS_PRELOADER_DISABLED = false;
    public static bool IS_CLIENT_SIDE_CHECKS_DISABLED = false;
    public static bool IS_TEXTURE_ASSET_BUNDLE_DISABLED = false;
    public static bool IS_LOAD_ONLY_ASSET_BUNDLE = false;
    public static bool IS_STEAM_BUILD = true;
    public static bool IS_MACOS_BUILD = false;
    public static bool IS_FB_INSTANT = false;
    public static bool IS_GPG_DESKTOP = false;

    public static int versionCode = 1202;
    public static string versionName = "0.12.02";
    /// <summary>
    /// Compared elsewhere as an exact lower-case text such as "web", "ios" or "android", so another
    /// spelling matches no branch. "default" stays only if neither the desktop check nor a
    /// developer's setting replaces it.
    /// </summary>
    public static string platform = "default";
    /// <summary>
    /// Empty until _SetPlatform has run; the leading underscore is part of the value.
    /// </summary>
    public static string buildTargetPostFix = "";

    /// <summary>The server's base address; "/api/" and the path of a call follow it.</summary>
    public static string apiPath = "";

    /// <summary>Base address of pictures, sounds and other content files.</summary>
    public static string mediaPath = "";

    /// <summary>Base address of the content storage with the bootloader file.</summary>
    public static string bootloaderPath = "";

    public static string packageName = "";
    public static string TermsOfServiceUrl = "";
    public static string PrivacyPolicyUrl = "";
    public static string androidPageUrl = "";
    public static string iOSPageUrl = "";
    public static string steamPageUrl = "";
    public static string iOSAppStoreId = "";
    public static string fbPageUrl = "";
    public static string discordServerUrl = "";
    public static string instaPageUrl = "";
    public static string fbPageReviewUrl = "";
    public static string fbAppUrl = "";
    public static string helpdeskUrl = "";
    public static string devEmail = "";
    public static string faqUrl = "";
    public static string googlePlayGameOffer = "";
    public static string gcmSenderId = "";
    public static string mixPanelToken = "";
    public static string mixPanelDebugToken = "";
    public static string appsFlyerApiKey = "";
    public static uint STEAM_APP_ID = 0;
    public static string GOOGLE_WEB_CLIENT_ID = "";
    public static string FACEBOOK_CLIENT_ID = "";
    public static string FACEBOOK_CLIENT_TOKEN = "";
    public static string FACEBOOK_INSTANT_CLIENT_ID = "";
    public static string FACEBOOK_INSTANT_CLIENT_TOKEN = "";
    public static string AdMediationAppKey_Android = "";
    public static string AdMediationAppKey_IOS = "";
    public static string AdMediationRewardedAdUnitID_Android = "";
    public static string AdMediationRewardedAdUnitID_IOS = "";
    public static string grhAndroidPageUrl = "";
    public static string grhIOSPageUrl = "";
    public static string grhFacebookAppUrl = "";
    public static string ivlAndroidPageUrl = "";
    public static string ivlIOSPageUrl = "";
    public static string ivlFacebookAppUrl = "";
    public static string deepLinkPath = "/deeplink";
    public static bool useDesktopScaling = false;

    /// <summary>
    /// Media bases that SetServer has replaced, without a slash at the end. As a set it doesn't
    /// grow when the same server is announced repeatedly.
    /// </summary>
    static readonly HashSet<string> _formerMediaPaths = [];

    /// <summary>The very first step of a start.</summary>
    public static void Init()
    {
        // Has to come first: _SetPlatform depends on IS_DEV_BUILD and the check below on MODE, and
        // both are read here.
        _ReadSettings();
        _SetPlatform();
        if (MODE == ConfigModes.Live)
        {
            // In live mode these three switches are off, whatever was assigned to them before; the
            // other modes keep their values.
            IS_PRELOADER_DISABLED = false;
            IS_TEXTURE_ASSET_BUNDLE_DISABLED = false;
            IS_LOAD_ONLY_ASSET_BUNDLE = false;
        }
        SetServer(DeploymentSettings.Get("server"));
    }

    /// <summary>Tells where the server is: the deployment's own, or the local one once it runs.</summary>
    public static void SetServer(string address)
    {
        // Without this, an address ending in a slash would give a double one in "/content" and in
        // front of "/api/".
        address = address.TrimEnd('/');
        // Must happen before mediaPath is overwritten below. On the first call mediaPath is
        // normally still empty, and nothing is remembered.
        if (mediaPath.Length > 0) _formerMediaPaths.Add(mediaPath);
        // An empty address gives an empty base, not a bare "/content". The result is only the
        // fallback: a "mediaServer" or "contentStorage" setting takes precedence, and that base
        // then stays the same when the server moves.
        var content = address.Length > 0 ? $"{address}/content" : "";
        apiPath = address;
        mediaPath = DeploymentSettings.Get("mediaServer", content).TrimEnd('/');
        bootloaderPath = DeploymentSettings.Get("contentStorage", content).TrimEnd('/');
    }

    /// <summary>Where a content file is now: a server that comes back at another address takes its files along.</summary>
    public static string FindMedia(string url)
    {
        // With no current base there is nothing to move the link to, so it stays as it is.
        if (mediaPath.Length == 0) return url;
        // The added slash makes only whole path segments match: the former base "a/content" fits
        // "a/content/x.png" but not "a/content2/x.png".
        var old = _formerMediaPaths.FirstOrDefault(former => url.StartsWith(former + "/", StringComparison.Ordinal));
        // Cuts off the old base and keeps the slash after it: with "b/content" as the current
        // base, "a/content/x.png" becomes "b/content/x.png". Links that match no former base come
        // back unchanged.
        return old is null ? url : mediaPath + url[old.Length..];
    }

    /// <summary>
    /// Chooses the platform name, then the postfix that goes with it. It relies on _ReadSettings
    /// having set IS_DEV_BUILD.
    /// </summary>
    static void _SetPlatform()
    {
        // The Steam switch is looked at before the macOS one, so a Mac with both set counts as
        // "steam". On other systems the name assigned before Init is kept.
        if (OperatingSystem.IsWindows() || OperatingSystem.IsMacOS())
            platform = IS_STEAM_BUILD ? "steam" : IS_MACOS_BUILD ? "macos" : platform;
        // lets developers walk the paths of phones and of the web against stand-ins
        if (IS_DEV_BUILD) platform = DeploymentSettings.Get("platform", platform);
        // Comes after the name has its final value, a developer's override included.
        buildTargetPostFix = "_" + Util.GetCurrentBuildTargetKey();
    }

    /// <summary>
    /// Overwrites the fields listed here, so values assigned to them before Init are lost. Fields
    /// it doesn't list, such as deepLinkPath, the version and the build switches for Steam and
    /// macOS, keep what they had.
    /// </summary>
    static void _ReadSettings()
    {
        // Only exactly "1" or "true" counts; "True" leaves the developer paths closed.
        IS_DEV_BUILD = DeploymentSettings.Get("devBuild") is "1" or "true";
        MODE = Enum.TryParse(DeploymentSettings.Get("mode"), ignoreCase: true, out ConfigModes mode) ? mode : ConfigModes.Live;
        // Text that is no number, is negative or exceeds the range of uint gives 0, the same as no
        // setting.
        STEAM_APP_ID = uint.TryParse(DeploymentSettings.Get("steamAppId"), out var id) ? id : 0;
        packageName = DeploymentSettings.Get("packageName");
        TermsOfServiceUrl = DeploymentSettings.Get("termsOfServiceUrl");
        PrivacyPolicyUrl = DeploymentSettings.Get("privacyPolicyUrl");
        androidPageUrl = DeploymentSettings.Get("androidPageUrl");
        iOSPageUrl = DeploymentSettings.Get("iosPageUrl");
        steamPageUrl = DeploymentSettings.Get("steamPageUrl");
        iOSAppStoreId = DeploymentSettings.Get("iosAppStoreId");
        fbPageUrl = DeploymentSettings.Get("fbPageUrl");
        discordServerUrl = DeploymentSettings.Get("discordServerUrl");
        instaPageUrl = DeploymentSettings.Get("instaPageUrl");
        fbPageReviewUrl = DeploymentSettings.Get("fbPageReviewUrl");
        fbAppUrl = DeploymentSettings.Get("fbAppUrl");
        helpdeskUrl = DeploymentSettings.Get("helpdeskUrl");
        devEmail = DeploymentSettings.Get("devEmail");
        faqUrl = DeploymentSettings.Get("faqUrl");
        googlePlayGameOffer = DeploymentSettings.Get("googlePlayGameOffer");
        gcmSenderId = DeploymentSettings.Get("gcmSenderId");
        mixPanelToken = DeploymentSettings.Get("mixPanelToken");
        mixPanelDebugToken = DeploymentSettings.Get("mixPanelDebugToken");
        appsFlyerApiKey = DeploymentSettings.Get("appsFlyerApiKey");
        GOOGLE_WEB_CLIENT_ID = DeploymentSettings.Get("googleWebClientId");
        FACEBOOK_CLIENT_ID = DeploymentSettings.Get("facebookClientId");
        FACEBOOK_CLIENT_TOKEN = DeploymentSettings.Get("facebookClientToken");
        FACEBOOK_INSTANT_CLIENT_ID = DeploymentSettings.Get("facebookInstantClientId");
        FACEBOOK_INSTANT_CLIENT_TOKEN = DeploymentSettings.Get("facebookInstantClientToken");
        AdMediationAppKey_Android = DeploymentSettings.Get("adMediationAppKeyAndroid");
        AdMediationAppKey_IOS = DeploymentSettings.Get("adMediationAppKeyIos");
        AdMediationRewardedAdUnitID_Android = DeploymentSettings.Get("adMediationRewardedAdUnitIdAndroid");
        AdMediationRewardedAdUnitID_IOS = DeploymentSettings.Get("adMediationRewardedAdUnitIdIos");
        grhAndroidPageUrl = DeploymentSettings.Get("grhAndroidPageUrl");
        grhIOSPageUrl = DeploymentSettings.Get("grhIosPageUrl");
        grhFacebookAppUrl = DeploymentSettings.Get("grhFacebookAppUrl");
        ivlAndroidPageUrl = DeploymentSettings.Get("ivlAndroidPageUrl");
        ivlIOSPageUrl = DeploymentSettings.Get("ivlIosPageUrl");
        ivlFacebookAppUrl = DeploymentSettings.Get("ivlFacebookAppUrl");
    }
}
