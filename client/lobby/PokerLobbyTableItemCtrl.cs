/*
 * Shows one table as a card in the lobby's list, with either blinds or prizes, and a lock when
 * something is missing. The list fills a card through _SetOptions and may use it again for another
 * table, so stakes, lock, button and size are all set anew there. Clicks go to PokerLobbyCtrl,
 * which decides whether to pick or to join. The lobby also calls OnScrollFocusDeltaUpdate on its
 * cards when the focus moves.
 */
using Avalonia.Controls;
using Quillmoor.Table.Seats;

namespace Quillmoor.Lobby;

/// <summary>A kind of table in the lobby: its picture, its stakes and what it takes to sit down there.</summary>
public sealed class PokerLobbyTableItemCtrl : DataListItemCtrl<Items.ItemConf>
{
    const double SecondsBeforeNextJoin = 5;

    [Part] readonly Panel _container = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Border _shade = null!;
    [Part] readonly Border _picture = null!;
    [Part] readonly ImageItemCtrl _tableImage = null!;
    [Part] readonly Border _tableImageDisabled = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _blindsInfo = null!;
    [Part] readonly Panel _prizePanel = null!;
    [Part] readonly TextBlock _firstPrize = null!;
    [Part] readonly TextBlock _secondPrize = null!;
    [Part] readonly Panel _buyInPanel = null!;
    [Part] readonly TextBlock _buyInInfo = null!;
    [Part] readonly TextBlock _seats = null!;
    [Part] readonly Panel _lockedPanel = null!;
    [Part] readonly TextBlock _lockedText = null!;

    public Items.ItemConf? TableConf { get; private set; }

    /// <summary>The first click picks the table, the next one joins it.</summary>
    public void OnClickJoinButton()
    {
        // A false answer from the lobby leaves the button enabled, so that the next click can
        // join. After true it is blocked for SecondsBeforeNextJoin, which keeps quick presses from
        // asking to join again.
        if (TableConf is null || PokerLobbyCtrl.instance is not { } lobby || !lobby.OnClickJoinButton(TableConf, this)) return;
        _joinButton.IsEnabled = false;
        Run(ResetJoinButton);
    }

    public async Task ResetJoinButton()
    {
        await Wait(SecondsBeforeNextJoin);
        _joinButton.IsEnabled = true;
    }

    /// <summary>The picked card is larger than its neighbours and stands in the light.</summary>
    /// <param name="delta">How many places it is away from the picked one.</param>
    /// <param name="tweenDuration">Seconds in which it changes.</param>
    public void OnScrollFocusDeltaUpdate(int delta, double tweenDuration)
    {
        // With place 2 picked, the cards at 1, 2 and 3 get -1, 0 and 1; the sign doesn't matter,
        // so both neighbours shrink to 0.75 under a full shade.
        var (scale, shade) = delta == 0 ? (1, 0) : (0.75, 1);
        if (tweenDuration > 0)
        {
            // The scale stands for the whole look. When the focus goes from 2 to 3, a card resting
            // at 0.75 in place 0 returns here and just those two change; the sound comes from the
            // one that grows.
            if (Pose.Of(_container).Scale == scale) return;
            Run(() => Scale(_container, scale, tweenDuration));
            Run(() => Fade(_shade, shade, tweenDuration));
            if (delta == 0) SoundController.instance.PlayWithTimeCheck("woosh_quick", 0.2);
            return;
        }
        // Without a duration the look is set at once, whatever it was before, as a freshly filled
        // card needs it.
        Pose.Of(_container).Scale = scale;
        _shade.Opacity = shade;
    }

    protected override void OnCreated() => _joinButton.Click += (_, _) => OnClickJoinButton();

    protected override void _SetOptions(Items.ItemConf item)
    {
        TableConf = item;
        _name.Text = LocalizationHandler.GetLocaleDynaConf(item, "n");
        _tableImage.SetUrl(Util.GetThumbUrl(item));
        if (item.pokerTableInfo is { } table) _ShowStakes(table);
        // The card may have been blocked by a join at the table it showed before.
        _joinButton.IsEnabled = true;
        _ShowLock(TableLock.Of(item));
        // The card's own index serves as its distance, as if the first were picked: index 0 is
        // large, index 3 small and shaded. The lobby corrects this after rendering with the place
        // that is really picked.
        OnScrollFocusDeltaUpdate(GetOptions()?.index ?? 0, 0);
    }

    void _ShowStakes(Items.PokerTableInfo table)
    {
        // Blinds and prizes exclude each other. A SitNGO card names the first two prizes, at
        // indexes 0 and 1, and a single buy-in; other tables name both blinds and the range from
        // minBuyIn to maxBuyIn.
        var isSitNGo = table.GetGameMode() == PokerLobbyGameTypes.SitNGO;
        _picture.Background = new Avalonia.Media.Immutable.ImmutableSolidColorBrush(table.tableColorOuter);
        _blindsInfo.IsVisible = !isSitNGo;
        _prizePanel.IsVisible = isSitNGo;
        _seats.Text = Term("lobby/seats", ("0", $"{table.maxPlayerCount}"));
        if (isSitNGo)
        {
            _firstPrize.Text = Term("lobby/sitgo_table_prize_1", ("firstPrize", Util.FormatChips(table.GetPrize(0))));
            _secondPrize.Text = Term("lobby/sitgo_table_prize_2", ("secondPrize", Util.FormatChips(table.GetPrize(1))));
            _buyInInfo.Text = Term("lobby/sitgo_table_info", ("maxBuyIn", Util.FormatChips(table.maxBuyIn)));
        }
        else
        {
            RichText.Show(_blindsInfo, Term("lobby/table_blinds",
                ("smallBlind", Util.FormatChips(table.smallBlind)), ("bigBlind", Util.FormatChips(table.bigBlind))));
            _buyInInfo.Text = Term("lobby/table_buyin",
                ("minBuyIn", Util.FormatChips(table.minBuyIn)), ("maxBuyIn", Util.FormatChips(table.maxBuyIn)));
        }
    }

    /// <summary>
    /// Null means that the table is open. The buy-in and the lock are never shown together, and a
    /// null name empties the text of a card used again.
    /// </summary>
    void _ShowLock(TableLock? missing)
    {
        _buyInPanel.IsVisible = missing is null;
        _lockedPanel.IsVisible = _tableImageDisabled.IsVisible = missing is not null;
        _lockedText.Text = missing?.Name;
    }
}
