using System.Globalization;
namespace Quillmoor.Social;

/// <summary>Something that was spoken.</summary>
/// <param name="Wav">The file as it is sent.</param>
/// <param name="Clip">The same, to be heard.</param>
public sealed record VoiceRecording(byte[] Wav, AudioClip Clip);

/// <summary>Voice messages: records what the player says, fetches what others said, and keeps the last ones.</summary>
public sealed class VoiceChatManager
{
    const int MaxCacheSize = 10, HeaderSize = 44, BytesPerSecond = Microphone.SampleRate * sizeof(short), SecondsOfGrace = 1;

    /// <summary>What was used last stands at the end.</summary>
    readonly List<(string VoiceId, AudioClip Clip)> _cache = [];

    IRecording? _recording;
    int _longest;
    string? _queuedVoiceId;
    CommentItemVoiceCtrl? _queuedCommentItem;

    public VoiceChatManager() => instance = this;

    public static VoiceChatManager instance { get; private set; } = new();

    /// <summary>A recording is over, whatever has become of it.</summary>
    public Change OnStopRecording { get; } = new();

    /// <summary>The message that a row of a feed is fetching.</summary>
    public string? IsDownloadingClipVid { get; set; }

    /// <summary>Where a recording comes from.</summary>
    internal static Func<Task<IRecording?>> OpenMicrophone { get; set; } = () => SoundController.instance.OpenMicrophone();

    public bool IsRecording() => SoundController.instance.IsRecording;

    /// <summary>How loud the player speaks now, from 0 to 1.</summary>
    public double ReadLevel() => _recording?.ReadLevel() ?? 0;

    /// <summary>Listens to the player; all else is silent meanwhile.</summary>
    /// <param name="maxRecordingLength">The seconds of which no more is kept.</param>
    /// <returns>False without a microphone.</returns>
    public async Task<bool> StartRecording(int maxRecordingLength)
    {
        if (IsRecording() || await OpenMicrophone() is not { } recording) return false;
        (_recording, _longest) = (recording, maxRecordingLength);
        SoundController.instance.IsRecording = true;
        SoundController.instance.StopBackgroundSounds(0);
        return true;
    }

    /// <summary>Ends the recording. One that is too short is none, and the player is told so.</summary>
    /// <param name="isWanted">False to forget it without a word.</param>
    public async Task<VoiceRecording?> StopRecording(bool isWanted = true)
    {
        if (_recording is not { } recording) return null;
        _recording = null;
        byte[] wav;
        try
        {
            wav = await recording.StopAsync();
        }
        finally
        {
            SoundController.instance.IsRecording = false;
            SoundController.instance.ResumeBackgroundSounds();
            OnStopRecording.Tell();
        }
        if (!isWanted) return null;
        var size = Math.Min(wav.Length - HeaderSize, _longest * BytesPerSecond);
        if (size < Items.instance.GetGameConfig("VCMIND", 2) * BytesPerSecond)
        {
            UIController.Flier(Term(size <= 0 ? "flier/voice_chat_record_zero" : "flier/voic_chat_rec_short"));
            return null;
        }
        if (size < wav.Length - HeaderSize) wav = WavFile.FromSamples(wav.AsSpan(HeaderSize, size), channels: 1, Microphone.SampleRate);
        return new VoiceRecording(wav, await Task.Run(() => AudioClip.Decode(wav)));
    }

    /// <summary>Posts a recording to all who look on at a feed.</summary>
    /// <returns>False when the server hasn't taken it; the player was told.</returns>
    /// <param name="view">The view that waits for the answer.</param>
    /// <param name="type">The kind of feed.</param>
    /// <param name="id">Whose it is.</param>
    /// <param name="recording">What he has said.</param>
    /// <param name="progress">Hears how much has left, from 0 to 1.</param>
    public async Task<bool> Post(BaseComponent view, string type, string id, VoiceRecording recording, Action<double> progress)
    {
        var post = FeedPost.Of(type, id, "", isCustom: false, isPushed: true);
        post["vdl"] = recording.Clip.Duration.ToString("F2", CultureInfo.InvariantCulture);
        var reply = await view.Call("feed/add_feed", post, new Upload(recording.Wav, progress));
        if (reply.IsDone && reply.json?["nfo"].Text("vid") is { Length: > 0 } voiceId)
            AddVoiceClipToCache(voiceId, recording.Clip);
        if (!reply.IsDone && !reply.isCancelled) UIController.Flier(Term("flier/not_sent"));
        return reply.IsDone;
    }

    /// <summary>Fetches a message, unless it is still known.</summary>
    /// <param name="voiceId">Which one.</param>
    /// <param name="downloadProgress">Hears how much has come, from 0 to 1.</param>
    /// <returns>The message; or none, and "vddel" if it was deleted.</returns>
    public async Task<(AudioClip? Clip, string? Error)> GetAudioClip(string voiceId, Action<double>? downloadProgress = null)
    {
        if (TryGetVoiceClipFromCache(voiceId) is { } known) return (known, null);
        var reply = await IO.Call("voicechat/get_voice_info", new() { ["vid"] = voiceId });
        if (!reply.IsDone || reply.json.Text("voice_url") is not { Length: > 0 } url)
            return (null, reply.Error);
        var answer = new TaskCompletionSource<IOResponse>();
        IO.Request(url, null, answer.SetResult, new IORequestOptions
        {
            type = IORequestOptions.Type.Audio,
            httpRequestProgressCallback = transfer => downloadProgress?.Invoke(transfer.DownloadProgress),
        });
        var longest = Items.instance.GetGameConfig("VCMD", 15) + SecondsOfGrace;
        if ((await answer.Task).audio is not { Duration: > 0 } clip || clip.Duration > longest) return (null, null);
        AddVoiceClipToCache(voiceId, clip);
        return (clip, null);
    }

    public AudioClip? TryGetVoiceClipFromCache(string voiceId)
    {
        var at = _cache.FindIndex(entry => entry.VoiceId == voiceId);
        if (at < 0) return null;
        var found = _cache[at];
        _cache.RemoveAt(at);
        _cache.Add(found);
        return found.Clip;
    }

    public void AddVoiceClipToCache(string voiceId, AudioClip clip)
    {
        _cache.RemoveAll(entry => entry.VoiceId == voiceId);
        if (_cache.Count >= MaxCacheSize) _cache.RemoveAt(0);
        _cache.Add((voiceId, clip));
    }

    /// <summary>Lets a row of a feed play its message when the table's has been heard. Only one waits: the last.</summary>
    public void SetQueuedCommentItem(CommentItemVoiceCtrl item, string voiceId)
    {
        var former = _queuedCommentItem;
        (_queuedCommentItem, _queuedVoiceId) = (item, voiceId);
        if (former != item) former?.OnVoiceQueueCancelled();
    }

    public void ClearQueuedCommentItem(CommentItemVoiceCtrl item)
    {
        if (_queuedCommentItem == item) _queuedCommentItem = null;
    }

    public void ResetQueuedCommentItemVid(string voiceId)
    {
        if (_queuedVoiceId == voiceId) _queuedVoiceId = null;
    }

    public bool IsSameVoiceQueued(string voiceId) => IsCommentItemQueued() && _queuedVoiceId == voiceId;

    public bool IsCommentItemQueued() => _queuedCommentItem is not null && !string.IsNullOrEmpty(_queuedVoiceId);

    /// <summary>Reports what is done with voices.</summary>
    internal static void Track(string action, string source, AudioClip? clip = null) => Analytics.TrackCustom("voice_chat",
        new() { ["action"] = action, ["trigger_source"] = source },
        clip is null ? null : new() { ["duration_sec"] = clip.Duration },
        includeABTests: true, includeUserdata: true);
}
