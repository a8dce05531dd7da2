/*
 * Watches for silence at a live table in two steps. InitNetworkLatencyWindowWithDelay waits for
 * the room; when that time runs out, a ping is sent and a second wait begins, at whose end the
 * banner opens. An answered ping hides the banner, cancels both waits and starts over with the
 * same delay. The start of the lateness outlives the banner until HideWindow is called with
 * permission to report it.
 */
namespace Quillmoor.Net;

/// <summary>Tells when a live table stops answering although the line stands.</summary>
public sealed class NetworkLatencyWindowCtrl : ConnectivityBannerCtrl
{
    const string RoomWait = "WaitForRoomResponse";
    const string SocketWait = "WaitForSocketResponse";
    const int SecondsBeforeShown = 5;

    string _lastReplayId = "";
    double _lastPingWaitTime;
    bool _isLate;

    /// <summary>When the server began to be late; none when nothing is left to report.</summary>
    long? _latencyStartTime;

    public static NetworkLatencyWindowCtrl? instance => Shown<NetworkLatencyWindowCtrl>();

    protected override int Importance => 3;

    static bool _CanContinueNetworkLatency => instance != null && OpenTable.instance is { IsLoaded: true };

    /// <summary>
    /// Checked again when either wait ends, because the table or the connection may be gone by
    /// then. While _isLate is set, no second episode can begin.
    /// </summary>
    bool _CanBeLate => _CanContinueNetworkLatency && !_isLate && SocketController.Status == "connected";

    /// <summary>The next room update is due within that many seconds.</summary>
    public void InitNetworkLatencyWindowWithDelay(double delay)
    {
        if (!_CanContinueNetworkLatency) return;
        _lastPingWaitTime = delay;
        // A ping wait left from the round before would otherwise open the banner although a new
        // round has begun.
        Util.LazyExecCancel(SocketWait);
        Util.LazyExec(RoomWait, delay, _InitNetworkLatencyWindow);
    }

    /// <param name="logAnalytics">Whether a time without answers may be reported now.</param>
    public void HideWindow(bool logAnalytics)
    {
        if (_isLate)
        {
            _isLate = false;
            HideBanner();
        }

        // Filled only when empty: the hand noted when the banner opened must stay the one that is
        // reported.
        if (_lastReplayId == "") _lastReplayId = OpenTable.instance?.ReplayId ?? "";
        if (logAnalytics && _latencyStartTime is { } start) _LogNetworkLatency(start);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Follow(SocketController.OnConnectionStatusUpdate, _OnConnectionStatusUpdate);
        Follow(SocketController.OnSocketPingCallBack, _OnSocketPingCallBack);
    }

    void _InitNetworkLatencyWindow()
    {
        if (!_CanBeLate) return;
        SocketController.instance?.SendSocketPingOnce();
        // The time allowed for the ping's answer comes from the game configuration, with 1 as the
        // default.
        Util.LazyExec(SocketWait, Items.instance.GetGameConfig("MAXPPT", 1), _ShowWindow);
    }

    void _ShowWindow()
    {
        if (!_CanBeLate) return;
        _isLate = true;
        Message.Text = Term("common/net_slow");
        ShowBanner();
        _lastReplayId = OpenTable.instance?.ReplayId ?? "";
        // Dated back by a fixed 5 seconds: a banner opened at 1000 gives a start of 995.
        _latencyStartTime = (long)User.Now - SecondsBeforeShown;
    }

    void _OnSocketPingCallBack()
    {
        HideWindow(false);
        Util.LazyExecCancel(RoomWait);
        Util.LazyExecCancel(SocketWait);
        InitNetworkLatencyWindowWithDelay(_lastPingWaitTime);
    }

    void _OnConnectionStatusUpdate(string status)
    {
        if (_isLate) HideBanner(); // the next answer ends the episode
    }

    void _LogNetworkLatency(long start)
    {
        // Cleared before sending, so that one episode is reported once.
        _latencyStartTime = null;
        var end = (long)User.Now;
        Analytics.TrackNetworkLatencyAnalytics(start, end);
        // Without a hand to attach it to, the lateness goes to analytics only.
        if (_lastReplayId == "") return;
        var data = new JsonArray(new JsonObject { ["st"] = start, ["et"] = end });
        IO.Api("game_replays/log_network_latency", new() { ["replay_id"] = _lastReplayId, ["lat_data"] = data.ToJsonString() }, null,
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });
    }
}
