/*
 * Offers buttons that open the game's dialogs with sample texts, so each can be tried without
 * playing. The base class turns every name and action into a button. Answers to the questions come
 * back through _Tell, and the dealer's panels go through _ShowDealer.
 */
namespace Quillmoor.Qa;

/// <summary>Questions, messages and what the dealer says.</summary>
[GalleryPage("Windows", "Dialogs", Order = 2)]
public sealed class DialogsPage : OpenersPage
{
    const string Message = "Your 48,200 chips come with you. The hand you are playing is folded.";

    public DialogsPage()
    {
        // The dialogs stand in lambdas, so nothing opens until its button is pressed.
        _AddPart("Messages",
            ("Question", () => UIController.Confirm("Leave the table?", Message, ["Keep playing", "Leave"], _Tell, closableOnExitButton: true)),
            ("Message", () => UIController.Alert("Table closed", "Nobody else sat down. Your chips are back in your purse.")),
            ("Toast", () => UIController.Flier("Copied")),
            ("Coming soon", () => UIController.NotBuilt("ShowSample")));
        _AddPart("The dealer",
            ("Message", () => _ShowDealer(new(R.data.coreUtil.DealerMessagePanel, new DealerMessagePanelOptions { message = "Take a seat whenever you like.", buttonText = "Ok" }))),
            ("Question", () => _ShowDealer(new(R.data.coreUtil.DealerConfirmPanel, new DealerConfirmPanelOptions
            {
                message = "Shall I show you how a hand is played?",
                buttons = [new() { text = "Later" }, new() { text = "Yes" }],
                buttonClickCallback = _Tell,
            }))));
    }

    /// <summary>
    /// Both kinds of question use this callback, which shows the number they pass for the chosen
    /// button.
    /// </summary>
    static void _Tell(int button) => UIController.Flier($"Button {button}");

    /// <summary>
    /// Puts a single panel into the dealer's window, so both samples share the same title and close
    /// button.
    /// </summary>
    static void _ShowDealer(ClosableWindowOptionsWidget widget) => WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.DealerMessageWindow,
        new DealerMessageWindowOptions { title = "Welcome to the moor", showCloseButton = true, widgets = [widget] });
}
