/*
 * Shows one showdown as a card in the lobby's list and opens its window on a click. The list gives
 * a card its showdown through _SetOptions, which leaves the room of the former one, joins the new
 * one's and draws the table. Name, picture and lock are drawn then, while times, prize pool and
 * live tag are drawn again every second and whenever the manager reports a change.
 */
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Immutable;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table.Seats;

namespace Quillmoor.Lobby;

public sealed record PokerLobbyShowdownItemOptions(string ShowdownId) : BaseComponentOptions;

/// <summary>A knock-out event in the lobby: its table, its prize pool and when it starts.</summary>
public sealed class PokerLobbyShowdownItemCtrl : DataListItemCtrl<PokerLobbyShowdownItemOptions>
{
    static readonly IBrush _locked = new ImmutableSolidColorBrush(Color.FromRgb(128, 128, 128));

    [Part] readonly Button _joinButton = null!;
    [Part] readonly Border _tableBG = null!;
    [Part] readonly ImageItemCtrl _tableImage = null!;
    [Part] readonly Control _tableImageDisabled = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _prizePool = null!;
    [Part] readonly TextBlock _timeStats = null!;
    [Part] readonly TextBlock _buyInInfo = null!;
    [Part] readonly Control _liveTag = null!;
    [Part] readonly Control _lockedPanel = null!;
    [Part] readonly TextBlock _lockedText = null!;

    /// <summary>
    /// The showdown whose room this card has joined. It is null before the first options and when
    /// the id is unknown; clicks and ticks then do nothing.
    /// </summary>
    Showdown? _showdown;

    public void OnClickShowdown()
    {
        if (_showdown?.GetShowdownTableItemConf() is not { } table) return;
        // A locked table still takes the click, but answers with what is missing and leaves the
        // current showdown as it was.
        if (TableLock.Of(table) is { } missing)
        {
            UIController.Alert(missing.Name, Term("alert/table_min_level", ("requirement", missing.NameInText)));
            return;
        }
        ShowdownManager.instance.SetCurrentShowdown(_showdown);
        UIController.ShowShowdownWindow(_showdown.showdownId);
    }

    protected override void OnCreated()
    {
        _joinButton.Click += (_, _) => OnClickShowdown();
        // Followed once per card, not once per showdown: the handler reads _showdown afresh, so it
        // suits whichever one the card holds by then.
        Follow(ShowdownManager.instance.Changed, _RenderShowdownStats);
        Follow(Main.instance?.Second, _RenderShowdownStats);
    }

    protected override void OnDestroyed() => ShowdownManager.instance.LeaveShowdownRoom(_showdown, force: false);

    protected override void _SetOptions(PokerLobbyShowdownItemOptions item)
    {
        // the list uses its cards again for other showdowns
        ShowdownManager.instance.LeaveShowdownRoom(_showdown, force: false);
        // The former room has to be left before this line overwrites the field. When a list moves
        // from A, B to B, C, the first card joins B and the second then leaves B; that is why
        // PokerLobbyCtrl adds the rooms of all cards once more after rendering.
        _showdown = ShowdownManager.instance.GetShowdown(item.ShowdownId);
        if (_showdown is null) return;
        ShowdownManager.instance.AddShowdownRoom(_showdown);
        _ShowTable(_showdown.GetShowdownTableItemConf());
        _RenderShowdownStats();
    }

    void _ShowTable(Items.ItemConf? table)
    {
        if (table?.pokerTableInfo is not { } rules) return;
        var missing = TableLock.Of(table);
        _name.Text = LocalizationHandler.GetLocaleDynaConf(table, "n");
        _tableImage.SetUrl(Util.GetThumbUrl(table, "tht"));
        // The same null test decides background, buy-in and lock, so a card shows either its
        // table's colour with the buy-in or grey with the requirement.
        _tableBG.Background = missing is not null ? _locked : new ImmutableSolidColorBrush(rules.tableColorCenter);
        _buyInInfo.IsVisible = missing is null;
        _buyInInfo.Text = Term("show_down/table_info", ("maxBuyIn", Util.FormatChips(rules.maxBuyIn)));
        _lockedPanel.IsVisible = _tableImageDisabled.IsVisible = missing is not null;
        // Null when the table is open, which also clears the text that a former showdown left on
        // the card.
        _lockedText.Text = missing?.Name;
    }

    void _RenderShowdownStats()
    {
        if (_showdown is not { } showdown) return;
        _timeStats.Text = showdown.GetTimeStats(User.instance.userId, showRunningDuration: false);
        _prizePool.Text = showdown.GetPrizePoolStats();
        _liveTag.IsVisible = showdown.ShowdownInfo.IsLive;
    }
}
