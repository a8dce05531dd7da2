/*
 * Asks for consent in a window that only the accept button closes: it stores a local setting,
 * closes the window and reports true through the options' callback. The close button merely raises
 * an alert, so false is not reported here. OnCreated wires the buttons, while _SetOptions decides
 * which links are visible.
 */
using Avalonia.Controls;

namespace Quillmoor.Guidance;

public sealed record PrivacyPolicyPopupWindowOptions : ClosableWindowOptions
{
    /// <summary>Gets true when the player has accepted.</summary>
    public Action<bool>? callBack { get; init; }
}

/// <summary>Asks the player to accept the terms and the privacy policy. Only his yes closes it.</summary>
public sealed class PrivacyPolicyPopupWindowCtrl : ClosableWindowCtrl<PrivacyPolicyPopupWindowOptions>
{
    public const string AcceptedSetting = "_pps";

    [Part] readonly Button _termsOfServiceButton = null!;
    [Part] readonly Button _privacyPolicyButton = null!;
    [Part] readonly Button _acceptButton = null!;

    protected override Control FirstFocus => _acceptButton;

    public void OnTapAcceptButton()
    {
        // Once closing has begun, a further tap ends here and can't run the callback twice.
        if (IsWindowCloseCalled()) return;
        // Stored before the callback runs, so that code called back already finds the consent
        // recorded.
        LocalStore.instance.SetLocalSetting(AcceptedSetting, "1", true);
        Close();
        Options?.callBack?.Invoke(true);
    }

    public override void OnClickCloseButton() =>
        UIController.Alert(Term("settings/privacy_policy"), Term("alert/tap_accept_privacy_policy"));

    protected override void OnCreated()
    {
        base.OnCreated();
        _termsOfServiceButton.Click += (_, _) => Util.OpenTerms();
        _privacyPolicyButton.Click += (_, _) => Util.OpenPrivacyPolicy();
        _acceptButton.Click += (_, _) => OnTapAcceptButton();
    }

    protected override void _SetOptions(PrivacyPolicyPopupWindowOptions options)
    {
        // Only an empty address hides a link.
        _termsOfServiceButton.IsVisible = __Config.TermsOfServiceUrl is not "";
        _privacyPolicyButton.IsVisible = __Config.PrivacyPolicyUrl is not "";
    }
}
