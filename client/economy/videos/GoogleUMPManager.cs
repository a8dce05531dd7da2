namespace Quillmoor.Economy.Videos;

/// <summary>Asks the player, where the law wants it, whether videos may be chosen by what he likes.</summary>
public sealed class GoogleUMPManager
{
    GoogleUMPManager() { }

    public static GoogleUMPManager instance { get; } = new();

    public bool CanRequestAds => PlatformServices.Consent?.CanRequestAds ?? true;

    /// <summary>Asks him if he has to be asked. Ends with what went wrong, or null.</summary>
    public async Task<string?> GatherConsent()
    {
        if (PlatformServices.Consent is not { } consent) return null;
        Util.Log("UMP - Gathering consent.");
        var testDevices = __Config.MODE == ConfigModes.Local
            ? (Items.instance.GetGameConfig("DEVADIDS", "") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries)
            : null;
        var error = await consent.Update(testDevices);
        if (error is null && !consent.CanRequestAds) error = await consent.Ask();
        if (error is not null) Util.LogError($"UMP error: {error}");
        return error;
    }

    /// <summary>Whether he has agreed, or needs not. Nobody has agreed who was never asked.</summary>
    public bool GetConsentStatus() => PlatformServices.Consent is { Status: ConsentStatus.Obtained or ConsentStatus.NotRequired };

    /// <summary>Lets him change his mind. Ends with what went wrong, or null.</summary>
    public Task<string?> ShowPrivacyOptionsForm() => PlatformServices.Consent?.Ask() ?? Task.FromResult<string?>(null);

    public void ResetConsentInformation() => PlatformServices.Consent?.Reset();
}
