/*
 * Takes a buddy code from a text box and sends it through BuddyList.RecruitMobCode. Each change of
 * the text runs _OnCodeChange, which regroups the code and decides whether the button is enabled.
 * The button and Enter both lead to OnClickSubmitButton, and _isSending bars a second request
 * until the callback has come.
 */
using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Social.Buddies;

public sealed record MobAddWidgetOptions : MetroWidgetItemOptions;

/// <summary>Adds a buddy by his code. The field is ready for it: paste, Enter, done.</summary>
public sealed class MobAddWidgetCtrl : MetroWidgetItemCtrl<MobAddWidgetOptions>
{
    [Part] readonly TextBox _mobCode = null!;
    [Part] readonly Button _submitButton = null!;

    bool _isSending;

    public void OnClickSubmitButton()
    {
        var code = BuddyCode.Read(_mobCode.Text);
        if (code == "") _mobCode.Focus();
        // Enter doesn't go through the button, so its being disabled isn't enough: both cases are
        // checked here too.
        if (code == "" || _isSending) return;
        _SetSending(true);
        BuddyList.RecruitMobCode(code, reply =>
        {
            if (IsDestroyed) return;
            // Cleared before _SetSending, whose _OnCodeChange then finds no code and keeps the
            // button disabled.
            if (reply.IsDone) _mobCode.Text = "";
            _SetSending(false);
            if (!reply.IsDone && !reply.isCancelled) UIController.Alert("", BuddyList.DescribeRefusal(reply));
        });
    }

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) => OnClickSubmitButton();
        _mobCode.TextChanged += (_, _) => _OnCodeChange();
        _mobCode.KeyDown += (_, e) =>
        {
            if (e.Key == Key.Enter) OnClickSubmitButton();
        };
    }

    protected override void _SetOptions(MobAddWidgetOptions options)
    {
        _OnCodeChange();
        Run(async () =>
        {
            await NextFrame();
            _mobCode.Focus();
        });
    }

    /// <summary>Whatever was pasted becomes the code in groups of three.</summary>
    void _OnCodeChange()
    {
        var code = BuddyCode.Read(_mobCode.Text);
        var shown = BuddyCode.Show(code);
        // Setting Text raises TextChanged again; the comparison ends that round once the text is
        // in its shown form.
        if (_mobCode.Text is { Length: > 0 } text && text != shown)
        {
            // Digits before the caret are counted, not characters, since grouping shifts the
            // characters. With 1234 and the caret at the end that is four, so the caret lands
            // behind the 4 wherever the groups are split. Math.Min keeps the slice in range if the
            // text holds more digits than the code.
            var digits = text.Take(_mobCode.CaretIndex).Count(char.IsDigit);
            _mobCode.Text = shown;
            _mobCode.CaretIndex = BuddyCode.Show(code[..Math.Min(digits, code.Length)]).Length; // behind the digit that was typed
        }
        _submitButton.IsEnabled = code != "" && !_isSending;
    }

    void _SetSending(bool isSending)
    {
        _isSending = isSending;
        _OnCodeChange();
    }
}
