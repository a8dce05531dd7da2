/*
 * Fills a text box with the player's present name or the one from his login, offers six
 * suggestions and sends the choice to the server. _SetOptions and the dice button both draw
 * suggestions through _ShowSuggestedNamePanels, which also remembers them in _suggestedNames.
 * _Submit checks the input and starts _Rename, which looks into that list to decide whether a
 * taken name may be tried again with a number.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Session;

public record PlayerNamePanelOptions : WidgetItemOptions;

/// <summary>Lets the player choose a name. The server alone decides whether it can be used.</summary>
public sealed class PlayerNamePanelCtrl : WidgetItemCtrl<PlayerNamePanelOptions>
{
    const int SuggestedNamesCount = 6;
    /// <summary>
    /// Random.Next leaves out its upper bound: the numbers run from 111111 to 999998, thus always
    /// six digits, and the additions from 0 to 999.
    /// </summary>
    const int FirstNumber = 111_111, EndOfNumbers = 999_999, EndOfAdditions = 1000;

    [Part] readonly ImageItemCtrl _face = null!;
    [Part] readonly TextBox _inputBox = null!;
    [Part] readonly Button _backButton = null!;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly Button _otherNamesButton = null!;
    [Part] readonly Control _dice = null!;
    [Part] readonly Panel _suggestedNamesContainer = null!;
    [Part] readonly Panel _policies = null!;
    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;

    readonly List<SuggestedNamePanelCtrl> _suggestedNamePanels = [];
    readonly HashSet<string> _usedPrefixes = [];
    string[] _suggestedNames = [];

    protected override void OnCreated()
    {
        _backButton.Click += (_, _) => Login.instance.LogOut(); // who has come as the wrong player chooses again
        _submitButton.Click += (_, _) => _Submit();
        _inputBox.KeyDown += (_, e) =>
        {
            if (e.Key == Avalonia.Input.Key.Enter) _Submit();
        };
        _inputBox.TextChanged += (_, _) => _ShowPicked();
        _otherNamesButton.Click += (_, _) =>
        {
            Run(() => Rotate(_dice, Pose.Of(_dice).Degrees + 360, 0.5, new CubicEaseOut()));
            _inputBox.Text = _ShowSuggestedNamePanels();
        };
        _policies.IsVisible = __Config.TermsOfServiceUrl is not "" && __Config.PrivacyPolicyUrl is not "";
        _termsOfServiceButton.Click += (_, _) => Util.OpenTerms();
        _privacyPolicyButton.Click += (_, _) => Util.OpenPrivacyPolicy();
    }

    protected override void _SetOptions(PlayerNamePanelOptions options)
    {
        _face.SetUrl(User.instance.info.thumbUrl);
        var hasName = User.instance.HasName();
        _backButton.IsVisible = !hasName;
        _inputBox.Text = hasName ? User.instance.info.nameOrg : Login.instance.loginHandler?.GetUserName() ?? "";
        if (hasName) _inputBox.Loaded += (_, _) => _FocusTextBox(); // before, it can't take the keyboard
        // The returned name is dropped here, so the box keeps the player's own; the dice button
        // does put it in.
        _ShowSuggestedNamePanels();
    }

    void _FocusTextBox()
    {
        _inputBox.Focus();
        _inputBox.SelectAll();
    }

    /// <returns>The first of the new names.</returns>
    string _ShowSuggestedNamePanels()
    {
        var names = _suggestedNames = [.. Enumerable.Range(0, SuggestedNamesCount).Select(_ => _GetSuggestedName())];
        Util.DestroyChildren(_suggestedNamesContainer);
        _suggestedNamePanels.Clear();
        foreach (var suggested in names)
        {
            var panel = Util.CreateInstance(R.data.coreUtil.SuggestedNamePanel, _suggestedNamesContainer);
            panel.SetOptions(new SuggestedNamePanelOptions { name = suggested, buttonClickCallback = _Pick });
            _suggestedNamePanels.Add(panel);
        }
        // The new panels haven't been compared with the text yet, and no TextChanged comes if it
        // stays as it is.
        _ShowPicked();
        return names[0];
    }

    void _Pick(string name)
    {
        _inputBox.Text = name;
        _ShowPicked(); // it may be the one that is there already
    }

    void _ShowPicked()
    {
        foreach (var panel in _suggestedNamePanels) panel.ShowPicked(_inputBox.Text);
    }

    /// <summary>A name of the catalogue, such as "Lucky Wren", or a single word of it and a number. They come again only when all have had their turn.</summary>
    string _GetSuggestedName()
    {
        // Splitting an empty text yields one empty entry, so prefixes is never empty and Next
        // below has something to draw from.
        string[] prefixes = [.. (Items.instance.GetGameConfig("UNPRFX", "") ?? "").Split(',').Select(prefix => prefix.Trim())];
        string[] fresh = [.. prefixes.Where(prefix => !_usedPrefixes.Contains(prefix))];
        // With four different prefixes, the fifth draw finds nothing fresh, forgets the used ones
        // and chooses from all four again.
        if (fresh.Length == 0)
        {
            _usedPrefixes.Clear();
            fresh = prefixes;
        }
        var chosen = fresh[Random.Shared.Next(fresh.Length)];
        _usedPrefixes.Add(chosen);
        // "Lucky Wren" stays as it is; "Wren" becomes something like "Wren482913".
        return chosen.Contains(' ') ? chosen : $"{chosen}{Random.Shared.Next(FirstNumber, EndOfNumbers)}";
    }

    void _Submit()
    {
        // The Enter key comes here too, past the button; this check stops a second request while
        // one is running.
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
        _submitButton.IsEnabled = false;
        Task<IOResponse> Take(string wanted) => this.Call("edit_profile/edit_profile", new() { ["iid"] = $"{action.itemId}", ["t"] = wanted });
        var reply = await Take(name);
        var isTaken = JsonFields.ToText(reply.json?["err"]) == "usne";
        // A proposed "Lucky Wren" that is taken is tried once more, for instance as "Lucky Wren
        // 417". A taken name that is neither a current suggestion nor the login's is not altered;
        // the player gets the error instead.
        if (isTaken && _suggestedNames.Append(Login.instance.loginHandler?.GetUserName()).Contains(name)) reply = await Take($"{name} {Random.Shared.Next(EndOfAdditions)}"); // we have proposed it
        _submitButton.IsEnabled = true;
        // Judges the last reply, be it the first or the second. On failure the panel stays open
        // with its button enabled again, and a cancelled request shows no message.
        if (!reply.IsDone)
        {
            if (!reply.isCancelled) IOErrors.ShowError(reply);
            return;
        }
        Guidance.TutorialManager.instance.Track("Choose_Player_Name", 2);
        Close();
        LocalStore.instance.SetLocalSetting("_accept_policy", "1", false);
        Analytics.FlushQueuedAnalyticsEvents();
    }
}
