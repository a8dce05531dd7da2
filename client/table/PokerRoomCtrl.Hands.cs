using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table;

// How strong the hands are, whose cards are shown, what the winners get, and the empty felt after it.
partial class PokerRoomCtrl
{
    const int MostRewardStars = 6;

    /// <summary>The room between the code of a private table, or the ranks of the tournament, and the viewer's cards.</summary>
    const double WidthBesideCode = 206, WidthBesideRanks = 258;

    [Part] readonly ParticleEffect _viewerRewardChips = null!;
    [Part] readonly ParticleEffect _viewerRewardXp = null!;

    bool _isBoardAwaited;

    /// <summary>What the viewer's hand is, once he has seen its cards; 0 for nothing yet.</summary>
    internal int SeenHand { get; private set; }

    /// <summary>Chips that nobody has called go back.</summary>
    internal void ProcessPotReturns(IReadOnlyList<PotReturn> returns)
    {
        if (returns.Count == 0) return;
        foreach (var back in returns)
        {
            chips.Return(back.Seat, back.Chips);
            if (seats.Get(back.Seat) is not { } seat || back.Stack is not { } stack) continue;
            seat.SetCash(stack);
            seat.UpdateStatusLabel();
        }
        chips.RenderTablePot();
    }

    /// <summary>Whose cards nobody had to see, because he folded or all others did, may show them once the hand is over.</summary>
    internal void EnableShowCardsButton(bool isOffered)
    {
        _showCardsButton.Content = Term("room/show_cards");
        _showCardsButton.IsVisible = isOffered && live is not null && seats.Viewer is not null;
    }

    /// <summary>Chips leap from the viewer's face.</summary>
    internal void RewardChips(long chips) =>
        Util.PlayParticleEffect(_viewerRewardChips, TableChips.CountFor(chips, tableConf?.pokerTableInfo));

    internal void RewardXp(long xp) => Util.PlayParticleEffect(_viewerRewardXp, (int)Math.Clamp(xp, 1, MostRewardStars));

    internal void ShowHandName(PokerHandNameOptions options)
    {
        _pots.Opacity = 0;
        cards.SetStripes([], 0); // now the winner's cards count
        var losers = seats.Players.Where(seat => winners.GetWinners().All(winner => winner.seatId != seat.dataIndex));
        foreach (var seat in losers) seat.ShowLost();
        _handName.SetOptions(options);
    }

    internal void HideHandName()
    {
        _pots.Opacity = 1;
        _handName.Hide();
    }

    internal string NameOfHand(int handId) =>
        Items.instance.GetItem(handId) is { } hand ? LocalizationHandler.GetLocaleDynaConf(hand, "n", null) : "";

    /// <summary>"Two pair, Jacks and Nines"; null when no hand was shown.</summary>
    internal string? DescribeHand(PokerRoom.WinnerData winner, JsonObject handEnd)
    {
        if (winner.handId <= 0 || winner.cards is not { Count: > 0 } cards) return null;
        JsonArray shownHands = [.. (handEnd["ophstri"] as JsonObject ?? []).Select(hand => hand.Value?.DeepClone())];
        var board = handEnd["data"]?["game"]?["tblcrds"] as JsonArray ?? [];
        return _Describe(winner.handId, Util.GetPokerHandSummary(winner.handId, 0, shownHands, cards, board));
    }

    internal void CleanUpHand()
    {
        IsHandOnFelt = false;
        dealer.IdleAll();
        cards.CollectAllCardsToDealer();
        chips.Clear();
        foreach (var seat in seats.Players.Where(seat => !cards.IsOffered(seat.dataIndex))) seat.Refresh();
        _FadeHandStrength(isShown: false);
        room?.data.game.ClearEvalBets();
    }

    /// <summary>Shows how strong the viewer's hand is, a moment after the cards have told him.</summary>
    internal void UpdateHandStrength(double delay) => _ShowLater(delay, ShowHandStrength);

    /// <summary>How strong the viewer's hand is and which cards make it, once he has seen them.</summary>
    internal void ShowHandStrength()
    {
        var data = room!.data;
        var isInHand = IsHandOnFelt && data.ViewerInHand is { status: not PokerRoom.PlayerInfo.Folded };
        _isBoardAwaited = IsHandOnFelt && !cards.IsBoardOpen;
        if (_isBoardAwaited) return; // it would tell the card that is just coming, also to who has folded
        var hand = isInHand && !cards.IsDealing(data.seats.viewerSeatId) ? data.game.handStrengthInfo : null;
        int[] handCards = hand?.handId > 0 && hand.cards is { } known ? [.. known.ToInts()] : [];
        if (cards.AreOthersOpen) cards.SetStripes([], 0);
        else cards.SetStripes(WinningCards.Of(handCards, hand?.handId ?? -1), hand?.handStrength ?? 0);

        SeenHand = hand?.handId ?? 0;
        seats.Viewer?.UpdateStatusLabel();

        var isShown = hand?.handId > 0 && live is not null;
        if (isShown)
        {
            var summary = handCards.Length > 0 ? Util.GetPokerHandSummary(hand!.handId, 0, null, hand.cards!, []) : "";
            double? strength = cards.AreOthersOpen ? null : hand!.handStrength;
            _handStrength.MaxWidth = IsPrivate ? WidthBesideCode : WidthBesideRanks;
            _handStrength.SetOptions(new PokerHandStrengthOptions(_Describe(hand!.handId, summary), strength));
        }
        _FadeHandStrength(isShown);
        PokerRoom.HandStrengthInfo.OnUpdateHandStrenth.Tell();
    }

    /// <summary>Others have laid their cards open. A line that calls the viewer's own cards strong goes, too: he may be beaten.</summary>
    internal void ShowCardsOpened()
    {
        if (!cards.AreOthersOpen) return;
        if (!winners.IsRunning) cards.SetStripes([], 0); // then the winner's are marked
        if (_handStrength.GetOptions() is PokerHandStrengthOptions own) _handStrength.SetOptions(own with { Strength = null });
    }

    void _FadeHandStrength(bool isShown) => Run(() => Fade(_handStrength, isShown ? 1 : 0, 0.2));

    string _Describe(int handId, string summary) => HandSummary.Join(NameOfHand(handId), summary);

    void _OnClickShowCardsButton()
    {
        EnableShowCardsButton(false);
        live?.ShowCards();
    }
}
