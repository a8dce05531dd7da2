using Avalonia.Controls;
using Quillmoor.Economy;

namespace Quillmoor.Lobby;

// Offers that come, count down and go.
partial class PokerLobbyControlsCtrl
{
    [Part] readonly Button _limitedOffer = null!;
    [Part] readonly TextBlock _limitedOfferTitle = null!;
    [Part] readonly TextBlock _limitedOfferTimer = null!;
    [Part] readonly Button _levelUpOffer = null!;
    [Part] readonly TextBlock _levelUpOfferTitle = null!;
    [Part] readonly TextBlock _levelUpOfferTimer = null!;

    void _AttachOffers()
    {
        _limitedOffer.Click += (_, _) => UIController.ShowOfferWindow(OfferKind.Limited);
        _levelUpOffer.Click += (_, _) => UIController.ShowOfferWindow(OfferKind.LevelUp);
    }

    void _UpdateOffers()
    {
        _ShowOffer(OfferKind.Limited, _limitedOffer, _limitedOfferTitle, _limitedOfferTimer);
        _ShowOffer(OfferKind.LevelUp, _levelUpOffer, _levelUpOfferTitle, _levelUpOfferTimer);
    }

    static void _ShowOffer(OfferKind kind, Button button, TextBlock title, TextBlock timer)
    {
        var offer = RunningOffer.Find(kind);
        button.IsVisible = offer is not null;
        if (offer is null) return;
        title.Text = offer.Title;
        timer.Text = offer.TimeLeft;
    }
}
