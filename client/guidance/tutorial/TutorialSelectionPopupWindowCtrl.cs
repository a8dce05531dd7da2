using Avalonia.Controls;

namespace Quillmoor.Guidance.Tutorial;

public sealed record TutorialSelectionPopupWindowOptions : ClosableWindowOptions
{
    /// <summary>Gets 1 for a walk around, 0 for none.</summary>
    public Action<int>? buttonClickCallback { get; init; }
}

/// <summary>The dealer offers a newcomer to show him around.</summary>
public sealed class TutorialSelectionPopupWindowCtrl : ClosableWindowCtrl<TutorialSelectionPopupWindowOptions>
{
    [Part] readonly Panel _character = null!;
    [Part] readonly Button _tutorialSelectionButton = null!;
    [Part] readonly Button _tutorialSkipButton = null!;

    protected override Control FirstFocus => _tutorialSelectionButton;

    public void OnClickTutorialSelectionButton() => _Answer(1);

    public void OnClickTutorialSkipButton() => _Answer(0);

    protected override void OnCreated()
    {
        base.OnCreated();
        Util.CreateInstance(R.data.dealer.Dealer, _character);
        _tutorialSelectionButton.Click += (_, _) => OnClickTutorialSelectionButton();
        _tutorialSkipButton.Click += (_, _) => OnClickTutorialSkipButton();
    }

    protected override void _SetOptions(TutorialSelectionPopupWindowOptions options) => SoundController.instance.Play("dialog_appear");

    void _Answer(int choice)
    {
        if (IsWindowCloseCalled()) return;
        OnClose += _ => Options?.buttonClickCallback?.Invoke(choice); // what opens next shows a picture of all that lies behind it
        Close();
    }
}
