namespace Quillmoor.Net;

/// <summary>How one request is made. It stays with the request through all its retries.</summary>
public sealed class IORequestOptions
{
    /// <summary>1 asks the player when the retries are used up; any other value reports the failure to the callback.</summary>
    public int showErr = -1;

    public Channel channel = Channel.Default;

    public Type type = Type.Default;

    /// <summary>The format of a sound: 0 lets the address decide.</summary>
    public int audioType;

    public bool audioTypeStreamingMode;

    public Mode mode = Mode.None;

    public SignMode signMode = SignMode.Default;

    /// <summary>The master content file that may answer this call from this computer.</summary>
    public string? apiCacheKey;

    /// <summary>The path of an API call; none for a plain download.</summary>
    public string? ApiPath;

    /// <summary>The address of the server that the call was sent to.</summary>
    internal string? ApiBase;

    /// <summary>Seconds from the start of the game to the call.</summary>
    public float ApiStartTime;

    public string? originalRequestURL;

    public Dictionary<string, string?>? originalRequestParams;

    /// <summary>Failed attempts so far.</summary>
    public int autoReconnectCount;

    /// <summary>Repeats without limit and without a word to the player.</summary>
    public bool waitTillSuccess;

    /// <summary>Offers to log out, reload or retry when the retries are used up, in place of cancel or retry.</summary>
    public bool retryTillSuccess;

    /// <summary>Calls the callback also when the player cancels.</summary>
    public bool callbackOnCancel;

    /// <summary>Does nothing at all on failure: no retry and no callback.</summary>
    public bool skipRetryOnError;

    public byte[]? uploadFileData;

    /// <summary>"audio/wav" sends <see cref="uploadFileData"/> along.</summary>
    public string? uploadFileType;

    /// <summary>Called on every frame while the request runs, and once at its end.</summary>
    public Action<HttpTransfer>? httpRequestProgressCallback;

    /// <summary>What the reply is read as.</summary>
    public enum Type
    {
        Default = 0,
        JSON = 1,
        Texture = 2,
        Audio = 3,
        Text = 4,
        AssetBundle = 5,
    }

    public enum SignMode
    {
        Default = -1,
        NotSigned = 0,
        Signed = 1,
    }

    public enum Mode
    {
        None = 0,
        Api = 1,
    }

    public enum Channel
    {
        Default = 0,
        IO = 1,
        IO2 = 2,
    }
}
