namespace Quillmoor.Ui.Windows;

/// <summary>Who may answer the back key, in this order.</summary>
public enum BackStep { Tutorial, Dialogs, PopUps, SidePanel, WindowsOverScene, SceneScreens, TableControls, FullScreen, Exit }

/// <summary>The chain of the back key: the first that has something to do does it, and the others are not asked.</summary>
public static class BackKey
{
    static readonly SortedDictionary<BackStep, Func<bool>> _answers = [];

    /// <summary>Registers what happens at a step; it says whether it did anything.</summary>
    public static void Answer(BackStep step, Func<bool> tryAnswer) => _answers[step] = tryAnswer;

    public static void Press() => _ = _answers.Values.ToArray().Any(tryAnswer => tryAnswer());
}
