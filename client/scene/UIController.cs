namespace Quillmoor.Scene;

/// <summary>Opens every window of the game. Each area adds a file with its own.</summary>
public static partial class UIController
{
    const string MessageSound = "window_message";

    /// <summary>Begins anew: no screen is open, nothing waits.</summary>
    public static void Init()
    {
        _scenes.Clear();
        IsChangingScene = _multiLoginAlertShown = false;
        _pendingslideInPanel.Clear();
        _pendingStatsCollectWindows.Clear();
    }

    public static void ShowSplashScreen()
    {
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.SplashScreen, new ClosableWindowOptions
        {
            title = "",
            noQueue = true,
            hasMask = false,
            soundEffect = false,
        });
        SplashScreenCtrl.instance!.SetProgress(0.1);
    }

    /// <summary>A short message. It may hold markup.</summary>
    public static void Flier(string message) => SystemOverlayManager.instance.ShowWindow(R.data.coreComponents.Flier, new FlierOptions
    {
        message = message, hasMask = false, soundEffect = false, noQueue = true, singleton = "Flier",
    });

    /// <summary>Tells the player what he should read, mostly why something can't be done.</summary>
    public static void Alert(string title, string message) =>
        ShowMessageWindow(title, message, [new() { text = Term("common/ok_text") }], closableOnExitButton: true);

    /// <summary>Asks whether to do something; closing the question means no. A view writes this.Confirm(…).</summary>
    /// <param name="title">What happens, as a question.</param>
    /// <param name="message">What it means to the player; may be empty.</param>
    /// <param name="yes">What he does by it, such as "Leave the table".</param>
    /// <param name="isLoss">He loses something by it: the button is red, and Enter doesn't press it.</param>
    /// <param name="no">The way back; "Cancel" when nothing is said.</param>
    /// <param name="life">When it ends, nobody wants to know any more: the question goes.</param>
    public static Task<bool> Confirm(
        string title, string message, string yes, bool isLoss = false, string? no = null, CancellationToken life = default) =>
        _Confirm(title, () => (message, isLoss), yes, no, life);

    /// <summary>
    /// Asks whether to give up the seat at the open table, and tells what he loses with it now: a hand may begin while he reads.
    /// </summary>
    /// <param name="title">What happens, as a question.</param>
    /// <param name="yes">What he does by it, such as "Leave the table".</param>
    /// <param name="more">What he should know besides.</param>
    /// <param name="life">When it ends, the question goes, and means no.</param>
    public static Task<bool> ConfirmLeave(string title, string yes, string more = "", CancellationToken life = default) =>
        _Confirm(title, () =>
        {
            string[] losses = [.. OpenTable.instance is { IsSeated: true } table ? table.LeaveWarnings : []];
            return (string.Join('\n', losses.Append(more)).Trim(), losses.Length > 0);
        }, yes, no: null, life);

    static Task<bool> _Confirm(string title, Func<(string Message, bool IsLoss)> read, string yes, string? no, CancellationToken life)
    {
        var answer = new TaskCompletionSource<bool>();
        var (message, isLoss) = read();
        ShowMessageWindow(title, message, [new() { text = no ?? Term("common/cancel") }, new() { text = yes, isLoss = isLoss }],
            button => answer.SetResult(button == 1), closableOnExitButton: true, life, read);
        return answer.Task;
    }

    /// <summary>Asks a question with answers of its own. One answer alone is for what has to be read before the game goes on.</summary>
    /// <param name="title">What it is about.</param>
    /// <param name="message">What the player should know; may be empty.</param>
    /// <param name="answers">From left to right; the last one is golden.</param>
    /// <param name="loss">The number of the answer by which he loses something: that one is red.</param>
    /// <param name="canClose">False where there is nothing to go back to.</param>
    /// <param name="life">When it ends, nobody wants to know any more: the question goes, and counts as closed.</param>
    /// <returns>The number of his answer; -1 when he closed it without one.</returns>
    public static Task<int> Choose(
        string title, string message, string[] answers, int loss = -1, bool canClose = true, CancellationToken life = default)
    {
        var answer = new TaskCompletionSource<int>();
        var buttons = answers.Select((text, index) => new MessageWindowButtonOptions { text = text, isLoss = index == loss });
        ShowMessageWindow(title, message, [.. buttons], answer.SetResult, canClose, life);
        return answer.Task;
    }

    /// <summary>
    /// A message with answers. One that the player has before him already isn't shown again, as after a press too many: the second
    /// one counts as closed.
    /// </summary>
    public static void ShowMessageWindow(string title, string message, IReadOnlyList<MessageWindowButtonOptions> buttons,
        Action<int>? callback = null, bool closableOnExitButton = false, CancellationToken life = default,
        Func<(string Message, bool IsLoss)>? readAnew = null)
    {
        if (closableOnExitButton && SystemOverlayManager.instance.OpenWindows.Any(open =>
            open.GetOptions() is MessageWindowOptions shown && (shown.title, shown.message) == (title, message)))
        {
            callback?.Invoke(-1);
            return;
        }
        SoundController.instance.Play(MessageSound);
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Metro, new MessageWindowOptions
        {
            title = title,
            message = message,
            buttons = buttons,
            buttonTemplate = R.data.coreUtil.MessageWindowButton_Metro,
            buttonClickCallback = callback,
            noQueue = true,
            closableOnExitButton = closableOnExitButton,
            readAnew = readAnew,
            initCallback = window => life.Register(window.Close),
        });
    }

    /// <summary>A message with text that can be copied, such as a link.</summary>
    public static void ShowLinkMessageWindow(string title, string message, Action<int>? callback = null, bool closableOnExitButton = false)
    {
        SoundController.instance.Play(MessageSound);
        EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Link, new LinkMessageWindowOptions
        {
            title = title,
            message = message,
            buttons = [new() { text = Term("common/ok_text") }],
            buttonTemplate = R.data.coreUtil.MessageWindowButton_Link,
            buttonClickCallback = callback,
            noQueue = true,
            closableOnExitButton = closableOnExitButton,
        });
    }
}
