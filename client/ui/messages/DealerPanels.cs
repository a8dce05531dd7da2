using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Ui.Messages;

public sealed record DealerMessagePanelOptions : WidgetItemOptions
{
    /// <summary>None keeps the label of the template.</summary>
    public string? buttonText { get; init; }
    /// <summary>May hold markup; what players wrote in it must be escaped with <see cref="RichText.Escape"/>.</summary>
    public string? message { get; init; }
}

static class DealerWords
{
    const int Few = 2;
    const double RoomForCross = 34;

    /// <summary>
    /// One or two lines stand in the middle, below him who says them; more begin at the edge, where they are read more easily.
    /// </summary>
    public static void CentreFewLines(this TextBlock words) => words.SizeChanged += (_, _) =>
        words.TextAlignment = words.TextLayout.TextLines.Count <= Few ? TextAlignment.Center : TextAlignment.Start;

    /// <summary>Shows what he says, clear of the cross that may stand beside it.</summary>
    public static void Say(this TextBlock words, string? message, DealerMessageWindowCtrl? window)
    {
        words.Padding = new(window?.HasCross == true ? RoomForCross : 0, 0);
        RichText.Show(words, message);
        window?.Speak(message);
    }
}

/// <summary>What the dealer says, with a button to go on.</summary>
public sealed class DealerMessagePanelCtrl : WidgetItemCtrl<DealerMessagePanelOptions>
{
    const double SecondsBetweenClicks = 5;

    [Part] readonly TextBlock _message = null!;
    [Part] readonly Button _continueButton = null!;

    protected override void OnCreated()
    {
        _message.CentreFewLines();
        _continueButton.Click += (_, _) =>
        {
            _continueButton.IsEnabled = false;
            Run(_EnableLater);
            Up<DealerMessageWindowCtrl>()?.OnClickContinueButton();
        };
    }

    protected override void _SetOptions(DealerMessagePanelOptions options)
    {
        _message.Say(options.message, Up<DealerMessageWindowCtrl>());
        _continueButton.IsEnabled = true;
        if (options.buttonText is not null) _continueButton.Content = options.buttonText.Trim();
    }

    async Task _EnableLater()
    {
        await Wait(SecondsBetweenClicks);
        _continueButton.IsEnabled = true;
    }
}

public sealed record DealerConfirmButtonOptions : DataListItemOptions, IDialogButton
{
    public string? text { get; init; }
    public bool selected { get; init; }
    public bool isLoss { get; init; }
    public bool interactable { get; init; } = true;
    public bool usePointerDown { get; init; }
}

public sealed record DealerConfirmPanelOptions : WidgetItemOptions
{
    public IReadOnlyList<DealerConfirmButtonOptions> buttons { get; init; } = [];
    public IViewTemplate<DealerConfirmButtonCtrl>? buttonTemplate { get; init; }
    /// <summary>May hold markup; what players wrote in it must be escaped with <see cref="RichText.Escape"/>.</summary>
    public string? message { get; init; }
    /// <summary>Gets the index of the button used.</summary>
    public Action<int>? buttonClickCallback { get; init; }
}

/// <summary>What the dealer asks, with the answers.</summary>
public sealed class DealerConfirmPanelCtrl : WidgetItemCtrl<DealerConfirmPanelOptions>
{
    [Part] readonly TextBlock _message = null!;
    [Part] readonly DataListCtrl _buttonList = null!;

    bool _isAnswered;

    public void OnClickButton(int index)
    {
        if (_isAnswered) return;
        _isAnswered = true;
        Options?.buttonClickCallback?.Invoke(index);
        Up<DealerMessageWindowCtrl>()?.OnClickContinueButton();
    }

    protected override void OnCreated() => _message.CentreFewLines();

    protected override void _SetOptions(DealerConfirmPanelOptions options)
    {
        _isAnswered = false;
        _message.Say(options.message, Up<DealerMessageWindowCtrl>());
        _buttonList.RenderItems(new DataListOptions
        {
            items = options.buttons,
            componentTemplate = options.buttonTemplate ?? R.data.coreUtil.DealerConfirmButton,
        });
    }
}

public sealed class DealerConfirmButtonCtrl : DialogButtonCtrl<DealerConfirmButtonOptions>
{
    protected override void _Answer(int index) => Up<DealerConfirmPanelCtrl>()?.OnClickButton(index);
}
