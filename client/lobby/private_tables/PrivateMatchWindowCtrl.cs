/*
 * Holds the two pages of the private-table window and the counters for normal and buddy chips.
 * _SetOptions shows the lobby page; that page calls ShowTableWidget with a table, and the back
 * button calls ShowLobbyWidget. Each page is created when first needed and then kept, hidden while
 * the other is shown, so going back finds the chosen mode and table as they were. After a join the
 * table page calls the two BuyIn methods, which bring the counters to the new balances and send
 * chips flying, and then closes the window.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Lobby.PrivateTables;

public sealed record PrivateMatchWindowOptions : ClosableWindowOptions
{
    /// <summary>The code that an invitation has brought.</summary>
    public string? inviteCode { get; init; }
}

/// <summary>Opens a table for friends, or finds one by its code. The first page chooses the table, the second the chips.</summary>
public sealed class PrivateMatchWindowCtrl : ClosableWindowCtrl<PrivateMatchWindowOptions>
{
    const double SecondsToTurn = 0.24, Aside = 60;

    [Part] readonly Panel _widgetPanel = null!;
    [Part] readonly Button _backButton = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly Button _chipsButton = null!;
    [Part] readonly NumberTweenCtrl _normalChips = null!;
    [Part] readonly NumberTweenCtrl _buddyChips = null!;
    [Part] readonly ParticleEffect _flyNormalChipsToSeat = null!;
    [Part] readonly ParticleEffect _flyBuddyChipsToSeat = null!;

    PrivateMatchLobyWidgetCtrl? _lobbyWidget;
    PrivateMatchTableWidgetCtrl? _tableWidget;

    /// <summary>The open window, or null.</summary>
    public static PrivateMatchWindowCtrl? instance => StillOpen<PrivateMatchWindowCtrl>();

    public void ShowLobbyWidget(bool onInit)
    {
        _lobbyWidget ??= Util.CreateInstance(R.data.privateMatch.PrivateMatchWindowLobyWidgetCtrl, _widgetPanel);
        _Turn(from: _tableWidget, to: _lobbyWidget, isBack: true);
        // The invitation's code goes along each time, so going back puts it into the boxes again;
        // with onInit false it is not looked up.
        _lobbyWidget.SetOptions(new PrivateMatchLobyWidgetOptions { inviteCode = Options?.inviteCode ?? "", onInit = onInit });
    }

    public void ShowTableWidget(PrivateMatchTableWidgetOptions options)
    {
        _tableWidget ??= Util.CreateInstance(R.data.privateMatch.PrivateMatchWindowTableWidgetCtrl, _widgetPanel);
        _Turn(from: _lobbyWidget, to: _tableWidget, isBack: false);
        _tableWidget.SetOptions(options);
    }

    /// <summary>Lets chips fly to the table that the player has just paid for.</summary>
    public void OnNormalChipsBuyIn(long amount) => _PayWith(_normalChips, _flyNormalChipsToSeat, amount, User.instance.stats.cash);

    /// <inheritdoc cref="OnNormalChipsBuyIn"/>
    public void OnBuddyChipsBuyIn(long amount) => _PayWith(_buddyChips, _flyBuddyChipsToSeat, amount, User.instance.stats.privateTableCash);

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        // The lobby page asks for the focus a frame after it gets its options; this asks again
        // once the window has finished appearing.
        _lobbyWidget?.BeginToType();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _backButton.Click += (_, _) => ShowLobbyWidget(false);
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("PVT_TABLE_INFO");
        _chipsButton.Click += (_, _) => UIController.ShowMarketWindow("deals");
        Follow(User.instance.StatsChanged, () =>
        {
            _normalChips.AnimateValue(User.instance.stats.cash);
            _buddyChips.AnimateValue(User.instance.stats.privateTableCash);
        });
    }

    protected override void _SetOptions(PrivateMatchWindowOptions options)
    {
        _normalChips.SetValue(User.instance.stats.cash, force: true);
        _buddyChips.SetValue(User.instance.stats.privateTableCash, force: true);
        ShowLobbyWidget(true);
    }

    void _PayWith(NumberTweenCtrl purse, ParticleEffect chips, long amount, long left)
    {
        // A payment of 0 buddy and 500 normal chips moves only the normal counter.
        if (amount <= 0 || _tableWidget is null) return;
        SoundController.instance.Play("number_scroll");
        purse.AnimateValue(left);
        // Puts the effect at the counter's top left corner, in the coordinates of the effect's
        // parent. TranslatePoint gives null if the two share no ancestor, and the start is then 0,
        // 0.
        Pose.Of(chips).Position = purse.TranslatePoint(default, (Visual)chips.Parent!) ?? default;
        var count = PokerLobbyControlsCtrl.CountFlyingChips(_tableWidget.GetPokerTableConfig, amount);
        Util.PlayParticleEffect(chips, count, _tableWidget.Table);
    }

    /// <summary>One page goes aside, the other takes its place.</summary>
    void _Turn(Control? from, Control to, bool isBack)
    {
        _backButton.IsVisible = !isBack;
        Classes.Set("inside", !isBack);
        to.IsVisible = true;
        if (from is null || from == to) return;
        // Hidden at once, which also keeps a reply still on its way to the lobby page from turning
        // the page.
        from.IsVisible = false;
        to.Opacity = 0;
        // The table page comes in from 60 to the right, the lobby page from 60 to the left.
        Pose.Of(to).Position = new Point(isBack ? -Aside : Aside, 0);
        Run(() => Move(to, default, SecondsToTurn));
        Run(() => Fade(to, 1, SecondsToTurn));
    }
}
