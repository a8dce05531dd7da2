namespace Quillmoor.Economy.Videos;

/// <summary>Videos to try the game with: a quiet evening on the moor that pays as a real one would, or what its setting says.</summary>
public sealed class TrialVideos(TrialVideos.Mood mood) : IVideoService, IConsentService
{
    const string StoredKey = "trial_consent", AnswerKey = "answer";

    public event Action<VideoImpression>? Shown;

    public enum Mood
    {
        /// <summary>Shows one whenever it is asked.</summary>
        Plays,

        /// <summary>Has none.</summary>
        None,

        /// <summary>Stops in the middle.</summary>
        Breaks,
    }

    /// <summary>The videos that the setting "videos" asks for, or null.</summary>
    public static TrialVideos? FromSettings() =>
        Enum.TryParse(DeploymentSettings.Get("videos"), ignoreCase: true, out Mood mood) && Enum.IsDefined(mood) ? new(mood) : null;

    public ConsentStatus Status =>
        Enum.TryParse(LocalStore.instance.GetValue(StoredKey)?.Text(AnswerKey, ""), out ConsentStatus status)
            ? status
            : ConsentStatus.Unknown;

    public bool CanRequestAds => Status != ConsentStatus.Unknown;

    public Task<string?> Update(IReadOnlyList<string>? testDevices) => Task.FromResult<string?>(null);

    public async Task<string?> Ask()
    {
        var (title, note) = (Term("market/ad_consent"), Term("market/ad_consent_note"));
        var isAllowed = await UIController.Confirm(title, note, Term("market/ad_consent_yes"), no: Term("common/no_text"));
        // who says no sees videos, too: they just don't know him
        var answer = isAllowed ? ConsentStatus.Obtained : ConsentStatus.Required;
        LocalStore.instance.TryKeep(StoredKey, new JsonObject { [AnswerKey] = $"{answer}" });
        return null;
    }

    public void Reset() => LocalStore.instance.TryKeep(StoredKey, []);

    public void SetConsent(bool hasConsent) => Util.Log($"Videos {(hasConsent ? "may" : "may not")} know the player");

    public Task<bool> Start(string userId, bool isTest) => Task.FromResult(true);

    public Task<bool> Load(string placement) => Task.FromResult(mood != Mood.None);

    public Task<bool> Show(string placement, string token)
    {
        var end = new TaskCompletionSource<bool>();
        EffectsOverlayManager.instance.ShowWindow(R.data.popups.TrialVideoWindow, new TrialVideoWindowOptions
        {
            noQueue = true, breaksOff = mood == Mood.Breaks, callback = end.SetResult,
        });
        Shown?.Invoke(new(placement, "rewarded", "trial", "moor", User.instance.info.countryCodeReal, null));
        return end.Task;
    }

    public void ShowTests() => Show(VideoRound.Placement, "");
}
