namespace Quillmoor.Net;

/// <summary>Tells at the table that the line to the game server is down.</summary>
public sealed class SocketReachabilityWindowCtrl : ConnectivityBannerCtrl
{
    const double SecondsBetweenLooks = 1;
    const double QuietSecondsAtStart = 10;

    string _lastConnectionStatus = "connected";
    double _startTime = -1;

    protected override int Importance => 4;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        SocketController.OnConnectionStatusUpdate += _OnConnectionStatusUpdate;
        if (_startTime >= 0) return;
        _startTime = Timeline.Now.TotalSeconds;
        Run(_Watch);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SocketController.OnConnectionStatusUpdate -= _OnConnectionStatusUpdate;
    }

    void _OnConnectionStatusUpdate(string status) => _lastConnectionStatus = status;

    async Task _Watch()
    {
        while (true)
        {
            _Look();
            await Wait(SecondsBetweenLooks);
        }
    }

    void _Look()
    {
        var isConnected = _lastConnectionStatus == "connected";
        Message.Text = _lastConnectionStatus switch
        {
            "connecting" => Term("common/net_connecting"),
            "getting_host" => Term("common/net_getting_host"),
            "disconnected" => Term("common/net_lost"),
            "connected" => Term("common/net_connected"),
            var other => other,
        };
        Plate.Classes.Set("lost", _lastConnectionStatus == "disconnected");
        Plate.Classes.Set("connected", isConnected);

        if (isConnected) HideBanner();
        else if (OpenTable.instance != null && Timeline.Now.TotalSeconds - _startTime > QuietSecondsAtStart) ShowBanner();
    }
}
