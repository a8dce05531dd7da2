namespace Quillmoor.Net;

/// <summary>Finds the server to play on: the deployment's own, or one that the game starts for itself.</summary>
public static class ServerFinder
{
    static readonly Lock _starting = new();
    static Task<LocalServer>? _local;

    /// <summary>Starts the local server if no other is set. Any thread may call it: it gets ready while the window is built.</summary>
    public static void Prepare()
    {
        lock (_starting)
            if (DeploymentSettings.Get("server").Length == 0) _local ??= _StartLocal();
    }

    /// <summary>The first exchange takes both sides a tenth of a second: it happens before anybody waits for one.</summary>
    static async Task<LocalServer> _StartLocal()
    {
        var server = await LocalServer.StartAsync();
        _ = new HttpTransfer($"{server.Address}/content/bootloader.json", null, null, isLong: false).RunAsync();
        return server;
    }

    /// <summary>Returns when requests can be sent.</summary>
    /// <exception cref="InvalidOperationException">The local server can't be started; the next call tries again.</exception>
    public static async Task ConnectAsync()
    {
        Prepare();
        if (_local is not { } local) return;
        try
        {
            __Config.SetServer((await local).Address);
        }
        catch (InvalidOperationException)
        {
            _local = null;
            throw;
        }
    }

    /// <summary>Ends the local server with the game.</summary>
    public static void Stop()
    {
        if (_local is { IsCompletedSuccessfully: true } local) local.Result.Dispose();
        _local = null;
    }
}
