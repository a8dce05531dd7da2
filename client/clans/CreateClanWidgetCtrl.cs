/*
 * Lets the player found a club from a name and shows what it costs. The button and the Enter key
 * both lead to OnClickUpdateButton, which checks the name and asks for confirmation before
 * _SendApiUpdate calls the server.
 */
using Avalonia.Controls;
using Quillmoor.Profile.Edit;

namespace Quillmoor.Clans;

public sealed record CreateClanWidgetOptions : WidgetItemOptions;

/// <summary>Founds a club: a name, a price, and it is there.</summary>
public sealed class CreateClanWidgetCtrl : MetroWidgetItemCtrl<CreateClanWidgetOptions>
{
    const int LongestName = 30;

    [Part] readonly Button _createButton = null!;
    [Part] readonly TextBox _textBox = null!;
    [Part] readonly TextBlock _cost = null!;
    [Part] readonly Control _token = null!;
    [Part] readonly Button _clubsButton = null!;
    [Part] readonly Button _infoButton = null!;

    /// <summary>
    /// Looked up at each use, so the label keeps the price from when the options were set, while
    /// the question shows the one of that moment.
    /// </summary>
    static long _Price => EditProfileItemCtrl.PriceOf(Items.instance.GetGroupItem("USER_ACTIONS", "CREATE_CLAN"));

    public void OnClickUpdateButton()
    {
        // Trimmed first, so a name of mere spaces counts as empty and is turned down before any
        // question.
        var name = (_textBox.Text ?? "").Trim();
        if (name == "")
        {
            UIController.Flier(Term("flier/enter_new_club_name"));
            _textBox.Focus();
            return;
        }
        var question = Term("confirm/create_club_confirm", ("0", RichText.Escape(name)), ("1", $"{_Price:N0}"));
        Run(async () =>
        {
            // Nothing is sent unless the player agrees.
            if (await this.Confirm(question, "", Term("clubs/start"))) await _SendApiUpdate(name);
        });
    }

    protected override void OnCreated()
    {
        _createButton.Click += (_, _) => OnClickUpdateButton();
        _clubsButton.Click += (_, _) => UIController.ShowClanListWindow("respect");
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("CLAN_INFO");
        _textBox.MaxLength = LongestName;
        _textBox.KeyDown += (_, key) =>
        {
            if (key.Key == Avalonia.Input.Key.Enter) OnClickUpdateButton();
        };
    }

    protected override void _SetOptions(CreateClanWidgetOptions options)
    {
        // A price of 0 or less hides the token and shows the text for free instead of a number.
        _token.IsVisible = _Price > 0;
        _cost.Text = _Price > 0 ? $"{_Price:N0}" : Term("common/free_text");
    }

    /// <summary>The page around shows the new club by itself.</summary>
    async Task _SendApiUpdate(string name)
    {
        // The button is off while the request runs; the finally block turns it on again even if
        // the call throws, so the player can try once more.
        _createButton.IsEnabled = false;
        try
        {
            await this.Ask("clans/create", new() { ["n"] = name });
        }
        finally
        {
            _createButton.IsEnabled = true;
        }
    }
}
