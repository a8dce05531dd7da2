using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Immutable;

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

    IShowdown? _showdown;
    bool _isListening;

    static bool _IsLocked(Items.ItemConf table) => User.instance.stats.level < table.info.levelRequired;

    public void OnClickShowdown()
    {
        if (_showdown?.GetShowdownTableItemConf() is not { } table) return;
        if (_IsLocked(table))
        {
            var level = $"LEVEL {table.info.levelRequired}";
            UIController.Alert(level, Term("alert/table_min_level", ("requirement", level)));
            return;
        }
        Showdowns.Manager?.SetCurrentShowdown(_showdown);
        UIController.ShowShowdownWindow(_showdown.showdownId, "dashboard", "players");
    }

    protected override void OnCreated() => _joinButton.Click += (_, _) => OnClickShowdown();

    protected override void OnDestroyed() => _Release();

    protected override void _SetOptions(PokerLobbyShowdownItemOptions item)
    {
        // the list uses its cards again for other showdowns
        _Release();
        _showdown = Showdowns.Manager?.GetShowdown(item.ShowdownId);
        if (_showdown is null) return;
        if (_showdown.IsOpen()) _Listen(_showdown);
        _ShowTable(_showdown.GetShowdownTableItemConf());
        _RenderShowdownStats();
    }

    void _Listen(IShowdown showdown)
    {
        _isListening = true;
        Showdowns.Manager?.AddShowdownRoom(showdown);
        showdown.OnShowdownInfoUpdate += _RenderShowdownStats;
        showdown.OnShowdownStatusUpdate += _RenderShowdownStats;
        showdown.OnShowdownStatsUpdate += _RenderShowdownStats;
        if (Main.instance is { } main) main.OnTimerTick += _RenderShowdownStats;
    }

    void _Release()
    {
        if (!_isListening || _showdown is not { } showdown) return;
        _isListening = false;
        Showdowns.Manager?.LeaveShowdownRoom(showdown);
        showdown.OnShowdownInfoUpdate -= _RenderShowdownStats;
        showdown.OnShowdownStatusUpdate -= _RenderShowdownStats;
        showdown.OnShowdownStatsUpdate -= _RenderShowdownStats;
        if (Main.instance is { } main) main.OnTimerTick -= _RenderShowdownStats;
    }

    void _ShowTable(Items.ItemConf? table)
    {
        if (table?.pokerTableInfo is not { } rules) return;
        var isLocked = _IsLocked(table);
        _name.Text = LocalizationHandler.GetLocaleDynaConf(table, "n");
        _tableImage.SetUrl(Util.GetThumbUrl(table, "tht"));
        _tableBG.Background = isLocked ? _locked : new ImmutableSolidColorBrush(rules.tableColorCenter);
        _buyInInfo.Text = Term("show_down/table_info", ("maxBuyIn", Util.FormatChips(rules.maxBuyIn)));
        _buyInInfo.IsVisible = !isLocked;
        _lockedPanel.IsVisible = _tableImageDisabled.IsVisible = isLocked;
        _lockedText.Text = $"LEVEL {table.info.levelRequired}";
    }

    void _RenderShowdownStats()
    {
        if (IsDestroyed || _showdown is not { } showdown) return;
        _timeStats.Text = showdown.GetTimeStats(User.instance.userId);
        _prizePool.Text = showdown.status == "c" ? "_" : showdown.GetPrizePoolStats();
        _liveTag.IsVisible = showdown.status is "a" or "r";
    }
}
