namespace Quillmoor.Economy.Videos;

/// <summary>Videos of an instant game. Its page shows them, and tells only when one was seen to its end.</summary>
public sealed class InstantVideos : IVideoService
{
    /// <summary>What they have brought in is the network's own affair.</summary>
    public event Action<VideoImpression>? Shown
    {
        add { }
        remove { }
    }

    public bool TellsWhenClosed => false;

    public void SetConsent(bool hasConsent) { }

    public Task<bool> Start(string userId, bool isTest) => Task.FromResult(true);

    public Task<bool> Load(string placement) => Task.FromResult(true);

    public Task<bool> Show(string placement, string token)
    {
        var end = new TaskCompletionSource<bool>();
        FBInstant.ShowRewardedVideo(placement, isSeen => end.TrySetResult(isSeen));
        return end.Task;
    }

    public void ShowTests() { }
}
