/*
 * Offers two buttons that open the terms of service and the privacy policy inside the app, taking
 * both addresses from __Config.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile;

public sealed record PrivacyPolicyWidgetOptions : WidgetItemOptions;

/// <summary>Leads to the terms of service and the privacy policy, where there are any.</summary>
public sealed class PrivacyPolicyWidgetCtrl : WidgetItemCtrl<PrivacyPolicyWidgetOptions>
{
    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;

    public void OnTapTermsOfServiceButton() => Util.OpenInAppUrl(__Config.TermsOfServiceUrl, "Quillmoor: Terms of Service");

    public void OnTapPrivacyPolicyButton() => Util.OpenInAppUrl(__Config.PrivacyPolicyUrl, "Quillmoor: Privacy Policy");

    protected override void OnCreated()
    {
        _termsOfServiceButton.Click += (_, _) => OnTapTermsOfServiceButton();
        _privacyPolicyButton.Click += (_, _) => OnTapPrivacyPolicyButton();
    }

    protected override void _SetOptions(PrivacyPolicyWidgetOptions options)
    {
        // Each button depends on its own address alone, so one can show without the other. With an
        // empty address the button is hidden, so a tap can't open nothing.
        _termsOfServiceButton.IsVisible = __Config.TermsOfServiceUrl is not "";
        _privacyPolicyButton.IsVisible = __Config.PrivacyPolicyUrl is not "";
    }
}
