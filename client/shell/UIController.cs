namespace Quillmoor.Shell;

/// <summary>Opens every window of the game. Each area adds a file with its own.</summary>
public static partial class UIController
{
    /// <summary>True while the player is at a table, live or in a replay.</summary>
    public static bool IsTableOpen => false;

    /// <summary>A short message that goes by itself.</summary>
    public static void Flier(string message) => _ShowPlain(message, [], null);

    /// <summary>Tells the player that a window is still to come.</summary>
    /// <param name="opener">The name of the missing opener, for example "ShowMarketWindow".</param>
    public static void NotBuilt(string opener) => Flier($"This opens soon. ({opener})");

    public static void Alert(string title, string message) => _ShowPlain($"{title}\n{message}", ["Ok"], null);

    /// <summary>
    /// Asks a question. The callback gets the number of the pressed button, or -1 when the dialog is closed without one.
    /// </summary>
    public static void Confirm(string title, string message, string[] buttonTexts, Action<int>? callback = null,
        bool usePointerDown = false, bool closableOnExitButton = false) => _ShowPlain($"{title}\n{message}", buttonTexts, callback);
}
