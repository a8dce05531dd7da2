namespace Quillmoor.Net;

// How long the server takes to answer, measured while the debug mode is on.
partial class SocketController
{
    const int MeasurementsKept = 5;
    const double LobbyPingPause = 30;
    const double TablePingPause = 5;

    /// <summary>The last measurements, in milliseconds.</summary>
    readonly Queue<double> _latencyQueue = [];
    TimeSpan? _lastPingTime;
    int _pingLoop;

    /// <summary>Milliseconds; -1 when it isn't measured.</summary>
    public static double LatencyMs => _Latencies.LastOrDefault(-1);

    /// <summary>The mean of the last five measurements.</summary>
    public static double AverageLatency => _Latencies.DefaultIfEmpty(-1).Average();

    static IEnumerable<double> _Latencies => instance?._latencyQueue ?? [];

    public void StartSocketPing()
    {
        if (!User.instance.settings.enableDebugMode) return;
        var loop = ++_pingLoop;
        Run(() => _Ping(loop));
    }

    public void StopSocketPing()
    {
        _pingLoop++;
        _lastPingTime = null;
        _latencyQueue.Clear();
        Util.LogError("Socket ping stopped");
    }

    /// <summary>Asks the server for a sign of life. The answer raises <see cref="OnSocketPingCallBack"/>.</summary>
    public void SendSocketPingOnce() => _socket?.SendSocketPing();

    async Task _Ping(int loop)
    {
        while (loop == _pingLoop)
        {
            if (_socket != null)
            {
                _lastPingTime = GameClock.Main.Real.Now;
                _socket.SendSocketPing();
            }

            await Wait(OpenTable.instance == null ? LobbyPingPause : TablePingPause);
        }
    }

    void _UpdateLatency()
    {
        if (_lastPingTime is not { } sent) return; // the answer to a single ping, which nobody has timed

        _lastPingTime = null;
        _latencyQueue.Enqueue((GameClock.Main.Real.Now - sent).TotalMilliseconds);
        if (_latencyQueue.Count > MeasurementsKept) _latencyQueue.Dequeue();
        Util.LogError(FormattableString.Invariant($"Latency = {LatencyMs:F2} ms | Average Latency = {AverageLatency:F2} ms"));
    }
}
