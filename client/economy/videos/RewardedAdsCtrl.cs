namespace Quillmoor.Economy.Videos;

/// <summary>Shows one video for a reward at a time, from the question whether it may to its end.</summary>
public sealed class RewardedAdsCtrl
{
    Request? _pending;
    IVideoService? _started;
    bool _testModeEnabled;
    double _revenue;

    RewardedAdsCtrl() { }

    public static RewardedAdsCtrl instance { get; } = new();

    /// <summary>Asks for a video. While another one is on its way nothing happens.</summary>
    /// <param name="adType">For what it is shown.</param>
    /// <param name="base64Encode">What proves it to the game's server.</param>
    /// <param name="callback">
    /// Gets true when the reward is earned, with what the video has brought in; false when there was no video, or not to its end;
    /// where nobody tells that, false at first, and true when it is earned after all. Never called when he has left before it began.
    /// </param>
    /// <param name="scope">Where he has asked.</param>
    public void ShowRewardedAd(string adType, string base64Encode, Action<bool, double> callback, string scope)
    {
        if (_pending is not null) return;
        var request = _pending = new Request(adType, base64Encode, callback, scope);
        MainSteps.Run(async life =>
        {
            try
            {
                await _Show(request).WaitAsync(life);
            }
            finally
            {
                if (_pending == request) _pending = null;
            }
        });
    }

    /// <summary>The player doesn't want it any more: what is loaded by then isn't shown.</summary>
    public void CloseRewardedAd() => _pending = null;

    /// <summary>Lets testers look at the videos of each network. The service has to be started for it.</summary>
    public void LaunchTestMode() => MainSteps.Run(async life =>
    {
        const string note = "The videos start with test data. Restart the game when you are done.";
        if (!await UIController.Confirm("Enter Test Mode?", note, "Yes, Enter Test Mode", life: life)) return;
        if (PlatformServices.Videos is not { } videos)
        {
            UIController.Flier(_Unavailable());
            return;
        }
        if (_started == videos && !_testModeEnabled)
        {
            UIController.Alert("Test Mode Failed!", "A video was already watched. Reload the game, and try again before you watch one.");
            return;
        }
        if (await GoogleUMPManager.instance.GatherConsent().WaitAsync(life) is { } error)
        {
            UIController.Alert("Google UMP Failed", error);
            return;
        }
        _testModeEnabled = true;
        if (await _Start(videos).WaitAsync(life)) videos.ShowTests();
        else _testModeEnabled = false;
    });

    static string _Unavailable() =>
        LocalizationHandler.GetLanguage("ADS_UNAVILABLE") is { Length: > 0 } text ? text : Term("flier/error_loading_vid");

    async Task _Show(Request request)
    {
        if (PlatformServices.Videos is not { } videos || !await _Load(videos, request))
        {
            if (_pending == request) _Fail(request);
            return;
        }
        if (_pending != request) return; // the player has gone meanwhile
        _revenue = 0;
        var showing = videos.Show(request.Placement, request.Token);
        if (!videos.TellsWhenClosed)
        {
            _pending = null;
            request.Callback(false, 0); // he may close it at once, and ask for another one
        }
        if (await showing) request.Callback(true, _revenue);
        else if (_pending == request) request.Callback(false, 0);
    }

    /// <summary>The player is asked first, if he has to be. Once he has gone nothing is loaded.</summary>
    async Task<bool> _Load(IVideoService videos, Request request)
    {
        if (await GoogleUMPManager.instance.GatherConsent() is not null || !await _Start(videos)) return false;
        return _pending != request || await videos.Load(request.Placement);
    }

    /// <summary>At the first video only; what has failed is tried again with the next one.</summary>
    async Task<bool> _Start(IVideoService videos)
    {
        videos.SetConsent(GoogleUMPManager.instance.GetConsentStatus());
        if (_started == videos) return true;
        if (!await videos.Start(User.instance.userId, _testModeEnabled)) return false;
        if (_started == videos) return true;
        _started = videos;
        videos.Shown += _OnShown;
        return true;
    }

    void _Fail(Request request)
    {
        _pending = null;
        request.Callback(false, 0);
        UIController.Flier(_Unavailable());
        Analytics.TrackCustom("watch_video_failed", new() { ["scope"] = request.Scope }, includeUserdata: true);
    }

    void _OnShown(VideoImpression video)
    {
        _revenue = video.Revenue ?? 0;
        _Track("ad_impression_ul", "ul_revenue", new()
        {
            ["ul_placement"] = video.Placement, ["ul_adUnit"] = video.Format, ["ul_adNetwork"] = video.Network,
            ["ul_instanceName"] = video.Instance, ["ul_country"] = video.Country,
        });
        _Track("ad_impression_firebase", "ad_value", Describe("ad_currency"));
        var others = (Items.instance.GetGameConfig("SIMPAD", "") ?? "").Split(',');
        if (!others.Contains(video.Network)) _Track("ad_impression", "value", Describe("currency"));

        Dictionary<string, string?> Describe(string currency) => new()
        {
            ["ad_unit_name"] = video.Instance, ["ad_platform"] = "ironSource", ["ad_source"] = video.Network,
            ["ad_format"] = video.Format, [currency] = "USD",
        };

        void _Track(string name, string key, Dictionary<string, string?> texts) =>
            Analytics.TrackCustom(name, texts, video.Revenue is { } revenue ? new() { [key] = revenue } : null, includeUserdata: true);
    }

    sealed record Request(string Placement, string Token, Action<bool, double> Callback, string Scope);
}
