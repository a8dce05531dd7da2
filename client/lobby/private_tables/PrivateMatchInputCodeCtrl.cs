using Avalonia.Controls;
using Avalonia.Controls.Shapes;
using Avalonia.Input;
using Avalonia.Threading;

namespace Quillmoor.Lobby.PrivateTables;

/// <summary>
/// Six boxes for a code. Beneath them lies one text field, so that a code can be typed, corrected and pasted like any text.
/// </summary>
public sealed class PrivateMatchInputCodeCtrl : BaseComponent
{
    [Part] readonly StackPanel _inviteCodeSplit = null!;
    [Part] readonly TextBox _privateCode = null!;

    string _code = "";

    /// <summary>The player has changed the code.</summary>
    public event Action<string>? OnCodeChange;

    /// <summary>The player has pressed Enter.</summary>
    public event Action? OnSubmit;

    /// <summary>Lets the player type.</summary>
    public void Select() => _privateCode.Focus();

    public void SetCode(string code)
    {
        _code = code;
        _privateCode.Text = code;
        _Draw();
    }

    protected override void OnCreated()
    {
        // in Chinese, Japanese or Korean the letters would be a half-written word, and stay out of the boxes. A Mac may give none without it
        if (!OperatingSystem.IsMacOS()) InputMethod.SetIsInputMethodEnabled(_privateCode, false);
        _privateCode.TextChanged += (_, _) => _OnJoinCodeValueChange();
        _privateCode.GotFocus += (_, _) => _Draw();
        _privateCode.LostFocus += (_, _) => Dispatcher.UIThread.Post(_Draw);
        _privateCode.PointerReleased += (_, _) => _MoveCaretToEnd();
        _privateCode.KeyDown += (_, e) =>
        {
            if (e.Key == Key.Enter) OnSubmit?.Invoke();
        };
    }

    void _OnJoinCodeValueChange()
    {
        var code = InviteCode.Read(_privateCode.Text);
        var isFull = _code.Length == InviteCode.Length;
        if (isFull && code.Length == _code.Length + 1 && code.StartsWith(_code)) code = _code;
        if (code != _privateCode.Text) _privateCode.Text = code; // comes back here at once
        _MoveCaretToEnd();
        if (code == _code) return;
        _code = code;
        _Draw();
        OnCodeChange?.Invoke(code);
    }

    void _MoveCaretToEnd()
    {
        var end = _privateCode.Text?.Length ?? 0;
        _privateCode.CaretIndex = _privateCode.SelectionStart = _privateCode.SelectionEnd = end;
    }

    void _Draw()
    {
        foreach (var (place, box) in _inviteCodeSplit.Children.OfType<Border>().Index())
        {
            var isNext = place == _code.Length && _privateCode.IsFocused;
            box.Classes.Set("now", isNext);
            box.Child = place < _code.Length ? new TextBlock { Text = $"{_code[place]}" } : isNext ? new Rectangle() : null;
        }
    }
}
