using Avalonia.Controls;

namespace Quillmoor.Guidance.Tutorial;

/// <summary>Short hints that point at something on the screen: one after the other, each seen once on this computer.</summary>
public sealed class HelpMessageManager
{
    const string Stored = "HelpMessageData";
    const double Pause = 1;

    readonly Queue<(string Name, Control Target, string Alignment)> _waiting = [];
    bool _isShowing;

    HelpMessageManager() { }

    public static HelpMessageManager instance { get; } = new();

    /// <summary>Whether the player has seen a hint before.</summary>
    public static bool WindowAlreadyOpened(string helpTipName) =>
        LocalStore.instance.GetValue(Stored)?.ContainsKey(helpTipName) == true;

    /// <summary>The hints of a list of the catalogue, in the order in which they are shown.</summary>
    public static IReadOnlyList<string> GetHelpTipNames(string itemName)
    {
        var tips = Items.instance.GetGroupItem("HELP_TIP_LIST", itemName)?.Settings["htl"] as JsonObject ?? [];
        return [.. tips.OrderByDescending(tip => JsonFields.ToLong(tip.Value) ?? 0).Select(tip => tip.Key)];
    }

    /// <summary>Shows a hint as soon as those before it have been read. While a side panel is open it is dropped.</summary>
    /// <param name="helpTipName">Its name in the catalogue, which holds the text.</param>
    /// <param name="target">What it points at. When that has gone, the hint goes, too.</param>
    /// <param name="alignment">One of <see cref="TutorialWindowMessageItemAlignment"/>.</param>
    public void ShowMessage(string helpTipName, Control target, string alignment = TutorialWindowMessageItemAlignment.Auto)
    {
        if (MetroOverlayManager.instance.GetActiveWindowName() is not null) return;
        _waiting.Enqueue((helpTipName, target, alignment));
        if (!_isShowing) MainSteps.Run(_ShowAll);
    }

    public void ClearAllHelpMessageQueue() => _waiting.Clear();

    /// <summary>The player wants none of those that wait.</summary>
    public void SkipTutorial()
    {
        TutorialManager.instance.Track("SKIP", 0);
        ClearAllHelpMessageQueue();
        TutorialWindowMessageItemCtrl.instance?.Close();
        IO.Api("user/skip_tutorial", new() { ["val"] = "1" }, null,
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 });
    }

    async Task _ShowAll(CancellationToken life)
    {
        _isShowing = true;
        try
        {
            while (_waiting.TryDequeue(out var tip))
            {
                var text = Items.instance.GetGroupItem("HELP_TIP", tip.Name)?.Settings.Text("d");
                if (string.IsNullOrEmpty(text) || Tour.IsOn || WindowAlreadyOpened(tip.Name)) continue;
                await GameClock.Main.Real.Wait(Pause, life);
                var seen = LocalStore.instance.GetValue(Stored) ?? [];
                seen[tip.Name] = 1;
                LocalStore.instance.SetValue(Stored, seen);
                await TutorialManager.ShowMessage(new TutorialWindowMessageItemOptions
                {
                    target = tip.Target, message = text, alignment = tip.Alignment, triggerButton = false,
                    skip = _waiting.Count > 0 ? SkipTutorial : null,
                }).WaitAsync(life);
            }
        }
        finally
        {
            _isShowing = false;
        }
    }
}
