namespace Quillmoor.Net;

/// <summary>The outcome of a request.</summary>
public sealed partial class IOResponse
{
    /// <summary>The reply of a text download.</summary>
    public string? text;

    /// <summary>The picture of a picture download.</summary>
    public TextureAsset? texture;

    /// <summary>The sound of a sound download.</summary>
    public AudioClip? audio;

    /// <summary>The package of a package's download.</summary>
    public AssetBundle? assetBundle;

    /// <summary>The parsed reply; none after a failure.</summary>
    public JsonObject? json;

    public bool success;

    /// <summary>The server has done what it was asked for.</summary>
    public bool IsDone => json.Text("status") == ApiStatus.Success;

    /// <summary>Why the server has refused; null where it names no reason.</summary>
    public string? Error => json.Text("err");

    /// <summary>The player gave up in the retry dialog.</summary>
    public bool isCancelled;

    /// <summary>The options of the request; they tell listeners which call this was.</summary>
    public IORequestOptions orgOptions = new();

    /// <summary>Seconds from sending the request to the end of the transfer.</summary>
    public double timeLapsed;

    /// <summary>The transfer with the bytes that arrived; only there during the callback.</summary>
    public HttpTransfer? httpRequest;

    /// <summary>Forgets what was received. Views that still show it keep it.</summary>
    public void ClearData()
    {
        httpRequest = null;
        json = null;
        text = null;
        texture = null;
        audio = null;
        assetBundle = null;
    }

    /// <summary>Values of a reply's "status".</summary>
    public static class ApiStatus
    {
        public const string Success = "s";
        public const string Failure = "f";
        public const string Default = "f";
    }
}
