/*
 * Collects a player's name, typed or picked from random suggestions, and sends it to the server.
 * _SetOptions fills the box and builds the suggestions; when the text changes, _ShowPicked lights
 * the suggestion that equals it. The button and the Enter key both lead to _Submit, which starts
 * _Rename if there is something to send. Once the server has accepted the name, the panel closes,
 * the policy setting is stored and the queued analytics go out.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Guidance.Tutorial;

public record PlayerNamePanelOptions : WidgetItemOptions;

/// <summary>Lets the player choose a name. The server alone decides whether it can be used.</summary>
public sealed class PlayerNamePanelCtrl : WidgetItemCtrl<PlayerNamePanelOptions>
{
    const int SuggestedNamesCount = 6;
    /// <summary>
    /// The upper bound of Random.Next is exclusive, so the numbers run from 111111 to 999998 and
    /// have six digits each.
    /// </summary>
    const int FirstNumber = 111_111, EndOfNumbers = 999_999;

    [Part] readonly ImageItemCtrl _face = null!;
    [Part] readonly TextBox _inputBox = null!;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly Panel _suggestedNamesContainer = null!;
    [Part] readonly Panel _policies = null!;
    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;

    /// <summary>
    /// Lives as long as the panel, so that the words of one round of suggestions aren't repeated in
    /// the next while fresh ones remain.
    /// </summary>
    readonly HashSet<string> _usedPrefixes = [];

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) => _Submit();
        _inputBox.KeyDown += (_, e) =>
        {
            if (e.Key == Avalonia.Input.Key.Enter) _Submit();
        };
        _inputBox.TextChanged += (_, _) => _ShowPicked();
        _policies.IsVisible = __Config.TermsOfServiceUrl is not "" && __Config.PrivacyPolicyUrl is not "";
        _termsOfServiceButton.Click += (_, _) => Util.OpenTerms();
        _privacyPolicyButton.Click += (_, _) => Util.OpenPrivacyPolicy();
    }

    protected override void _SetOptions(PlayerNamePanelOptions options)
    {
        _face.SetUrl(User.instance.info.thumbUrl);
        var hasName = User.instance.HasName();
        // A player without a name starts with the one his sign-in handler knows, or with an empty
        // box if there is none.
        _inputBox.Text = hasName ? User.instance.info.nameOrg : Login.instance.loginHandler?.GetUserName() ?? "";
        if (hasName) _inputBox.Loaded += (_, _) => _FocusTextBox(); // before, it can't take the keyboard
        _ShowSuggestedNamePanels();
    }

    void _FocusTextBox()
    {
        _inputBox.Focus();
        _inputBox.SelectAll();
    }

    void _ShowSuggestedNamePanels()
    {
        // The old suggestions go first, or a repeated call would add six more to them.
        Util.DestroyChildren(_suggestedNamesContainer);
        for (var i = 0; i < SuggestedNamesCount; i++)
        {
            var panel = Util.CreateInstance(R.data.coreUtil.SuggestedNamePanel, _suggestedNamesContainer);
            panel.SetOptions(new SuggestedNamePanelOptions { name = _GetSuggestedName(), buttonClickCallback = _Pick });
        }
        _ShowPicked();
    }

    /// <summary>
    /// A press flips a ToggleButton, so pressing the name that is already lit would put it out. The
    /// text doesn't change then, and only the direct call lights it again.
    /// </summary>
    void _Pick(string name)
    {
        _inputBox.Text = name;
        _ShowPicked(); // it may be the one that is there already
    }

    void _ShowPicked()
    {
        foreach (var panel in _suggestedNamesContainer.Children.OfType<SuggestedNamePanelCtrl>()) panel.ShowPicked(_inputBox.Text);
    }

    /// <summary>A word of the catalogue and a number. The words come again only when all have had their turn.</summary>
    string _GetSuggestedName()
    {
        string[] prefixes = [.. (Items.instance.GetGameConfig("UNPRFX", "") ?? "").Split(',').Select(prefix => prefix.Trim())];
        string[] fresh = [.. prefixes.Where(prefix => !_usedPrefixes.Contains(prefix))];
        // With two words in the catalogue, the third suggestion finds none fresh, clears the set
        // and draws from both again. Split returns at least one entry, so the draw below has
        // something to choose from even if the setting is missing; the name is then just a number.
        if (fresh.Length == 0)
        {
            _usedPrefixes.Clear();
            fresh = prefixes;
        }
        var chosen = fresh[Random.Shared.Next(fresh.Length)];
        _usedPrefixes.Add(chosen);
        return $"{chosen.Replace(" ", "")}{Random.Shared.Next(FirstNumber, EndOfNumbers)}";
    }

    void _Submit()
    {
        // The Enter key gets here even while the button is disabled, so this keeps a second
        // request from starting during the first.
        if (!_submitButton.IsEnabled) return;
        if (_inputBox.Text is not { Length: > 0 } name)
        {
            _FocusTextBox();
            return;
        }
        if (Items.instance.GetGroupItem("USER_ACTIONS", "RENAME_PLAYER") is not { } action)
        {
            Util.LogError("The catalogue lacks RENAME_PLAYER");
            Close(); // to play without a name is better than not to play
            return;
        }
        Run(() => _Rename(action, name));
    }

    async Task _Rename(Items.ItemConf action, string name)
    {
        TutorialManager.instance.Track("Choose_Player_Name", 2);
        // Disabled before the call and enabled after it whatever the reply, so that a player whose
        // name is refused can try another in the open panel.
        _submitButton.IsEnabled = false;
        var reply = await this.Call("edit_profile/edit_profile", new() { ["iid"] = $"{action.itemId}", ["t"] = name });
        _submitButton.IsEnabled = true;
        if (!reply.IsDone)
        {
            IOErrors.ShowError(reply);
            return;
        }
        Close();
        LocalStore.instance.SetLocalSetting("_accept_policy", "1", false);
        Analytics.FlushQueuedAnalyticsEvents();
    }
}
