/*
 * Shows the version and the buttons that leave the game or open the legal texts. The clicks are
 * wired once in OnCreated, while _SetOptions fills in what depends on __Config; the options record
 * adds no data of its own.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Settings;

public sealed record PrivacyPolicyWidgetOptions : WidgetItemOptions;

/// <summary>The end of the settings: the way out, and the terms of service and the privacy policy, where there are any.</summary>
public sealed class PrivacyPolicyWidgetCtrl : WidgetItemCtrl<PrivacyPolicyWidgetOptions>
{
    [Part] readonly Button _closeAppButton = null!;
    [Part] readonly TextBlock _version = null!;
    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;

    protected override void OnCreated()
    {
        _closeAppButton.Click += (_, _) => Login.instance.ExitApp();
        _termsOfServiceButton.Click += (_, _) => Util.OpenTerms();
        _privacyPolicyButton.Click += (_, _) => Util.OpenPrivacyPolicy();
    }

    protected override void _SetOptions(PrivacyPolicyWidgetOptions options)
    {
        _version.Text = $"{Term("confirm/version")}{__Config.versionName}";
        // An empty address in __Config hides its button, so a build with terms but no privacy
        // policy shows just the first of the two.
        _termsOfServiceButton.IsVisible = __Config.TermsOfServiceUrl is not "";
        _privacyPolicyButton.IsVisible = __Config.PrivacyPolicyUrl is not "";
    }
}
