namespace Quillmoor.Net;

/// <summary>A sound that goes along with a call.</summary>
/// <param name="Wav">The whole file.</param>
/// <param name="Progress">Hears how much has left, from 0 to 1.</param>
public sealed record Upload(byte[] Wav, Action<double>? Progress = null);

// Calls in the player's name that can be awaited. Views write this.Ask(…) and this.Call(…), which end with the view.
partial class IO
{
    /// <summary>Asks and comes back with the reply. A refusal is told to the player here, and none comes back.</summary>
    public static Task<JsonObject?> Ask(string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        _Ask(path, parameters, upload, MainSteps.Life);

    /// <summary>
    /// The same, but the caller tells the player himself what it means when the server refuses: see <see cref="IOResponse.IsDone"/>.
    /// </summary>
    public static Task<IOResponse> Call(string path, Dictionary<string, string?>? parameters = null, Upload? upload = null) =>
        _Call(path, parameters, upload, MainSteps.Life);

    internal static async Task<JsonObject?> _Ask(
        string path, Dictionary<string, string?>? parameters, Upload? upload, CancellationToken life)
    {
        var reply = await _Call(path, parameters, upload, life);
        if (reply.IsDone) return reply.json;
        IOErrors.ShowError(reply);
        return null;
    }

    internal static Task<IOResponse> _Call(string path, Dictionary<string, string?>? parameters, Upload? upload, CancellationToken life)
    {
        var answer = new TaskCompletionSource<IOResponse>();
        Api(path, parameters, answer.SetResult, new IORequestOptions
        {
            signMode = IORequestOptions.SignMode.Signed,
            callbackOnCancel = true,
            uploadFileData = upload?.Wav,
            uploadFileType = upload is null ? null : Recording,
            httpRequestProgressCallback = upload?.Progress is { } tell ? transfer => tell(transfer.UploadProgress) : null,
        });
        return answer.Task.WaitAsync(life);
    }
}
