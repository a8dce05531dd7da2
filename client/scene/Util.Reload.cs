namespace Quillmoor;

public static partial class Util
{
    static bool _hasReloaded;

    /// <summary>What starts the game again from its first step. The game's main component sets it.</summary>
    public static Action? Reload { get; set; }

    /// <summary>Ends what belongs to the whole game and starts it again. Whatever was waiting to be stored is stored first.</summary>
    public static void ReloadApplication()
    {
        _hasReloaded = true;
        LocalStore.instance.Flush();
        MainSteps.StopAll();
        SocketController.instance?.ClearConnections();
        if (__Config.platform == "web" && PlatformServices.Page is not null) BrowserBridge.instance.CallBrowser("ReloadPage");
        else if (Reload is { } reload) reload();
        else LogWarning("Nothing can reload the game yet");
    }

    /// <summary>Whether the game has begun anew by itself since this was asked last, and not because the player has started it.</summary>
    public static bool TakeReload()
    {
        var has = _hasReloaded;
        _hasReloaded = false;
        return has;
    }

    /// <summary>False while the game is being torn down or has not begun.</summary>
    public static bool IsMainSceneLoaded() => Main.instance != null;
}
