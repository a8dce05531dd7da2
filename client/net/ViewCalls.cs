namespace Quillmoor.Net;

/// <summary>Calls of the server that belong to a view.</summary>
public static class ViewCalls
{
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

    /// <summary>The same for who tells the player himself why the server refused.</summary>
    public static async Task<IOResponse> Call(this BaseComponent view, string path, Dictionary<string, string?>? parameters = null)
    {
        var answer = new TaskCompletionSource<IOResponse>();
        IO.Api(path, parameters, answer.SetResult, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
        return await answer.Task.WaitAsync(view.Life);
    }
}
