namespace Quillmoor;

public static partial class Util
{
    /// <summary>What starts the game again from its first step. The game's main component sets it.</summary>
    public static Action? Reload { get; set; }

    /// <summary>Ends what belongs to the whole game and starts it again. Whatever was waiting to be stored is stored first.</summary>
    public static void ReloadApplication()
    {
        LocalStore.instance.Flush();
        MainSteps.StopAll();
        SocketController.instance?.ClearConnections();
        if (__Config.platform == "web" && PlatformServices.Page is not null) BrowserBridge.instance.CallBrowser("ReloadPage");
        else if (Reload is { } reload) reload();
        else LogWarning("Nothing can reload the game yet");
    }

    /// <summary>False while the game is being torn down or has not begun.</summary>
    public static bool IsMainSceneLoaded() => Main.instance != null;
}
