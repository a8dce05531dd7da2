using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Avalonia;

namespace Quillmoor;

public static partial class Util
{
    /// <summary>True when the game stands in the canvas of the social network.</summary>
    public static bool IsFBCanvasView()
    {
        var host = DeploymentSettings.Get("facebookCanvasHost");
        return host.Length > 0
            && (PlatformServices.Page?.Address.Contains(host) == true || webglDocumentReferrer.Contains(host));
    }

    /// <summary>Whether anything can be bought for real money here.</summary>
    public static bool IsPlatformStorePurchasable() =>
        PlatformServices.Store is not null || (__Config.platform == "web" && PlatformServices.Payments is not null);

    public static bool CanDownloadExteranlLink() => !_IsInstantGame;

    public static bool CanShareLink() =>
        __Config.platform == "ios" || (__Config.platform == "android" && !__Config.IS_GPG_DESKTOP) || _IsInstantGame;

    /// <summary>Name and version of the operating system.</summary>
    public static string GetOperatingSystem() => _SystemName().Match(RuntimeInformation.OSDescription).Value;

    public static void CopyToSystemClipboard(string message)
    {
        if (__Config.platform != "web")
        {
            PlatformServices.Clipboard.Copy(message);
            return;
        }
        var data = new JsonObject { ["value"] = message };
        PlatformServices.Page?.Send(new() { ["action"] = "CopyToClipboard", ["data"] = data });
    }

    /// <summary>Hands the text that was copied inside the game to the system.</summary>
    public static void CopyToSystemClipboard() => GameClock.Main.Run(async () => CopyToSystemClipboard(await CopyFromClipboard()));

    public static Task<string> CopyFromClipboard() => PlatformServices.Clipboard.Read();

    public static void OpenShareSheet(string messageSubject, string messageBody) =>
        PlatformServices.ShareSheet?.Share(messageSubject, messageBody);

    /// <summary>True while the main button is held outside a panel.</summary>
    public static bool CheckIfClickedOutsideRect(Visual panel) => PointerWatch.IsHeld && !PointerWatch.IsOver(panel);

    public static bool CheckIfRectOverlapsScreen(Visual panel) => true;

    static bool _IsInstantGame => __Config.platform == "web" && __Config.IS_FB_INSTANT;

    [GeneratedRegex(@"^\D+\w+[\.\d+]*")]
    private static partial Regex _SystemName();
}
