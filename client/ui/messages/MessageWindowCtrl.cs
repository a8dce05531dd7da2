using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

public sealed record MessageWindowButtonOptions : IDialogButton
{
    public string? text { get; init; }
    public bool selected { get; init; }
    public bool isLoss { get; init; }
    public bool interactable { get; init; } = true;
    public bool usePointerDown { get; init; }
}

public record MessageWindowOptions : ClosableWindowOptions
{
    /// <summary>May hold markup; what players wrote in it must be escaped with <see cref="RichText.Escape"/>.</summary>
    public string? message { get; init; }
    public IReadOnlyList<MessageWindowButtonOptions> buttons { get; init; } = [];
    public IViewTemplate<MessageWindowButtonCtrl>? buttonTemplate { get; init; }
    /// <summary>Gets the index of the button used, or -1 when the window closed in another way. Called once.</summary>
    public Action<int>? buttonClickCallback { get; init; }
    /// <summary>The message as the open table is now, and whether the player loses something by the last button.</summary>
    public Func<(string Message, bool IsLoss)>? readAnew { get; init; }
}

/// <summary>A title, a message and a row of buttons. The first answer counts.</summary>
public class MessageWindowCtrl : ClosableWindowCtrl<MessageWindowOptions>
{
    [Part] readonly TextBlock _message = null!;
    [Part] readonly DataListCtrl _buttonList = null!;

    int _buttonIndexSelected = -1;

    protected override Control? FirstFocus => MainButton;

    public void OnClickButton(int index)
    {
        if (IsDestroyed || IsWindowCloseCalled()) return;
        _buttonIndexSelected = index;
        Close();
    }

    public override void Close()
    {
        if (IsDestroyed || IsWindowCloseCalled()) return;
        base.Close();
        Options?.buttonClickCallback?.Invoke(_buttonIndexSelected);
    }

    /// <summary>It may hold markup, as the message may.</summary>
    public override void SetTitle(string? title)
    {
        if (Title is null) return;
        RichText.Show(Title, title);
        Title.IsVisible = !string.IsNullOrEmpty(title);
    }

    public override void OnClickWindowMask()
    {
        if (Options is { closeOnMaskClick: true }) OnClickButton(-1);
    }

    protected override void _SetOptions(MessageWindowOptions options)
    {
        _buttonIndexSelected = -1;
        RichText.Show(_message, options.message);
        _message.IsVisible = !string.IsNullOrEmpty(options.message);
        _buttonList.ClearAllItems(); // who is just pressing one means what it said before
        _buttonList.RenderItems(new DataListOptions
        {
            items = options.buttons,
            componentTemplate = options.buttonTemplate ?? _DefaultButton,
        });
        if (options.readAnew is not null) Follow(OpenTable.Changed, _ReadAnew);
    }

    void _ReadAnew()
    {
        var (message, isLoss) = Options!.readAnew!();
        if (message == Options.message || IsWindowCloseCalled()) return;
        var last = Options.buttons[^1] with { isLoss = isLoss };
        SetOptions(Options with { message = message, buttons = [.. Options.buttons.SkipLast(1), last] });
    }

    protected virtual IViewTemplate<MessageWindowButtonCtrl> _DefaultButton => R.data.coreUtil.MessageWindowButton_Metro;
}

public class MessageWindowButtonCtrl : DialogButtonCtrl<MessageWindowButtonOptions>
{
    protected override void _Answer(int index) => Up<MessageWindowCtrl>()?.OnClickButton(index);

    protected override void _OnClick()
    {
        Util.Log($"MessageWindowButtonCtrl, OnClickButton: {Options?.usePointerDown}");
        base._OnClick();
    }
}
