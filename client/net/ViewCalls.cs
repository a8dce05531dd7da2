namespace Quillmoor.Net;

/// <summary>Calls of the server that can be awaited.</summary>
public static class ViewCalls
{
    /// <summary>
    /// Asks in the player's name, for somebody who has words of his own for a refusal. The reply comes also when the player
    /// gives up, and whatever becomes of the view that asked.
    /// </summary>
    public static Task<IOResponse> Call(string path, Dictionary<string, string?>? parameters = null)
    {
        var answer = new TaskCompletionSource<IOResponse>();
        IO.Api(path, parameters, answer.SetResult, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
        return answer.Task;
    }

    /// <summary>
    /// Asks in the player's name and comes back with the reply. A refusal is told to the player here, and none comes back;
    /// nothing at all comes back to a view that is gone.
    /// </summary>
    public static async Task<JsonObject?> Ask(this BaseComponent view, string path, Dictionary<string, string?>? parameters = null)
    {
        var reply = await view.Call(path, parameters);
        if (reply.IsDone) return reply.json;
        if (!reply.isCancelled) IOErrors.ShowError(reply);
        return null;
    }

    /// <summary>The same, but the view tells the player itself what it means to him when the server refuses.</summary>
    public static Task<IOResponse> Call(this BaseComponent view, string path, Dictionary<string, string?>? parameters = null) =>
        Call(path, parameters).WaitAsync(view.Life);
}
