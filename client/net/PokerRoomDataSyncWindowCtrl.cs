/*
 * Shows a banner while the open table reports that it is syncing. The start of a sync is shown at
 * once through OnDataResync; a look every second catches the rest.
 */
namespace Quillmoor.Net;

/// <summary>Tells that the table fetches its whole state anew.</summary>
public sealed class PokerRoomDataSyncWindowCtrl : ConnectivityBannerCtrl
{
    const double SecondsBetweenLooks = 1;

    protected override int Importance => 2;

    protected override void OnCreated()
    {
        base.OnCreated();
        Follow(OpenTable.OnDataResync, _OnDataResync);
        Run(_Watch);
    }

    void _OnDataResync(bool isActive)
    {
        // The end is left to the next look, up to a second later.
        if (isActive) _Look();
    }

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
        Message.Text = Term("common/net_table");
        if (OpenTable.instance is { IsSyncing: true }) ShowBanner();
        else HideBanner();
    }
}
