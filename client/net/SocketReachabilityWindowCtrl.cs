/*
 * Reads SocketController.Status once a second, rather than listening for its changes, and shows or
 * hides the banner by it.
 */
namespace Quillmoor.Net;

/// <summary>Tells at the table that the line to the game server is down.</summary>
public sealed class SocketReachabilityWindowCtrl : ConnectivityBannerCtrl
{
    const double SecondsBetweenLooks = 1;
    const double QuietSecondsAtStart = 10;

    protected override int Importance => 4;

    protected override void OnCreated()
    {
        base.OnCreated();
        Run(_Watch);
    }

    async Task _Watch()
    {
        var start = Timeline.Now.TotalSeconds;
        while (true)
        {
            // Counted from the start of the watch: a look at exactly 10 seconds is still quiet,
            // one at 10.1 may show the banner.
            _Look(isStarting: Timeline.Now.TotalSeconds - start <= QuietSecondsAtStart);
            await Wait(SecondsBetweenLooks);
        }
    }

    void _Look(bool isStarting)
    {
        var status = SocketController.Status;
        Message.Text = status switch
        {
            "connecting" => Term("common/net_connecting"),
            "getting_host" => Term("common/net_getting_host"),
            "disconnected" => Term("common/net_lost"),
            "connected" => Term("common/net_connected"),
            var other => other,
        };
        Plate.Classes.Set("lost", status == "disconnected");
        Plate.Classes.Set("connected", status == "connected");

        // Hiding works even during the quiet start, showing only at a table after it. Without a
        // table this leaves a visible banner up until the status is "connected".
        if (status == "connected") HideBanner();
        else if (OpenTable.instance != null && !isStarting) ShowBanner();
    }
}
