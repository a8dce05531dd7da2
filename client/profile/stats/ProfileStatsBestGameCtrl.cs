using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Profile.Stats;

public sealed record ProfileStatsBestGameOptions : WidgetItemOptions
{
    public UserBase? user { get; init; }
    /// <summary>"bw" for the biggest win, "bh" for the best hand.</summary>
    public string statsType { get; init; } = "";

    /// <summary>The hand; null while there is none.</summary>
    public JsonObject? Hand => statsType == "bh" ? user?.info.bestHand : user?.info.biggestWin;
}

/// <summary>A hand that its player is proud of, and a way to see it again.</summary>
public sealed class ProfileStatsBestGameCtrl : WidgetItemCtrl<ProfileStatsBestGameOptions>
{
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _handName = null!;
    [Part] readonly TextBlock _handSummary = null!;
    [Part] readonly Amount _winCash = null!;
    [Part] readonly CardRowArt _cards = null!;
    [Part] readonly Button _replayButton = null!;

    public void OnClickButtonReplay()
    {
        if (Options?.Hand?.Int("tbid", -1) is { } table and not -1)
            UIController.ShowPokerRoomReplay($"{Options.user!.userId}_{Options.statsType}", table, "best", askedIn: this);
    }

    protected override void OnCreated() => _replayButton.Click += (_, _) => OnClickButtonReplay();

    protected override void _SetOptions(ProfileStatsBestGameOptions options)
    {
        _Show();
        Follow(options.user?.Changed, _Show);
    }

    void _Show()
    {
        IsVisible = Options?.Hand is not null;
        if (Options?.Hand is not { } hand) return;
        _title.Text = Term(Options?.statsType == "bh" ? "profile_panel/best_hand" : "profile_panel/biggest_win");
        _winCash.Text = $"{hand.Long("c", 0):N0}";
        _winCash.IsVisible = hand.Long("c", 0) > 0; // the best hand may have lost
        _replayButton.IsVisible = hand.Long("tbid", -1) > 0;

        // a pot that all others gave up has no cards to show
        var kind = Items.instance.GetItem((int)hand.Long("h", -1));
        var cards = hand["crds"]?.DeepClone() as JsonArray ?? [];
        _cards.IsVisible = cards.Count > 0;
        if (kind is null || cards.Count == 0)
        {
            (_handName.Text, _handSummary.Text) = (Term("room/all_fold"), "");
        }
        else
        {
            _handName.Text = LocalizationHandler.GetLocaleDynaConf(kind, "n");
            _handSummary.Text = Util.GetPokerHandSummary(kind.itemId, 0, null, cards, []).Trim(); // it sorts them, too
        }
        _cards.Cards = string.Join(' ', cards.Select(card => CardArt.NameOf((int)(JsonFields.ToLong(card) ?? 0))));
    }
}
