using Avalonia.Controls;

namespace Quillmoor.Lobby;

public sealed record PokerLobbyOptions : ClosableWindowOptions
{
    public PokerLobbyModes lobbyMode { get; init; }
}

/// <summary>
/// The player's place between tables. He chooses what to play, then a table and the chips that he takes along.
/// </summary>
public sealed partial class PokerLobbyCtrl : ClosableWindowCtrl<PokerLobbyOptions>
{
    const string ControlsKey = "PokerLobbyControls";

    [Part] readonly Panel _modeContainer = null!;
    [Part] readonly Panel _tableContainer = null!;

    PokerLobbyModes _currentLobbyMode;

    /// <summary>The open lobby, or null.</summary>
    public static PokerLobbyCtrl? instance => Shown<PokerLobbyCtrl>();

    /// <summary>What was chosen last, here or by sitting down at a table. It outlives the lobby.</summary>
    public static PokerLobbyGameTypes selectedGameType { get; set; }

    /// <summary>Shows the ways to play, or the tables of the chosen one.</summary>
    public void SetLobbyMode(PokerLobbyModes lobbyMode)
    {
        var isChange = _currentLobbyMode != PokerLobbyModes.Default && _currentLobbyMode != lobbyMode;
        _currentLobbyMode = lobbyMode;
        SoundController.instance.Play("woosh_large");
        if (lobbyMode == PokerLobbyModes.TableSelector)
        {
            if (selectedGameType == PokerLobbyGameTypes.Default) selectedGameType = PokerLobbyGameTypes.TexasHoldem;
            _OpenTableSelector();
        }
        else
        {
            _InitShowDownCard();
        }
        _SwitchTo(_Page, isChange);
        PokerLobbyControlsCtrl.instance?.OnSetLobbyMode(lobbyMode);
    }

    /// <summary>The server has told all that a stored start didn't know.</summary>
    public void InitUserDataComplete()
    {
        _InitShowDownCard();
        if (_currentLobbyMode == PokerLobbyModes.TableSelector) _RenderTables();
    }

    public override void Close()
    {
        PokerLobbyControlsCtrl.instance?.Close();
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _AttachModes();
        _AttachTables();
        _AttachBuyIn();
    }

    protected override void _SetOptions(PokerLobbyOptions options)
    {
        Follow(User.instance.StatsChanged, _OnUserStatsUpdate);
        Follow(User.instance.InfoChanged, _UpdateBuyInAmount);
        Follow(User.instance.AtomicChanged, _ShowRewardCount);
        Follow(User.instance.SettingsChanged, _ShowBuyInSettings);
        Follow(Main.instance?.Second, _InitShowDownCard);
        Follow(Main.instance?.Second, _ShowSale);
        SoundController.instance.PlayBackgroundMusic("background_music");
        _ShowPokerLobbyControls();
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);

        var mode = options.lobbyMode == PokerLobbyModes.Default ? PokerLobbyModes.GameTypeSelector : options.lobbyMode;
        SetLobbyMode(mode);
        if (mode == PokerLobbyModes.TableSelector) _RenderTables(showCurrentShowdown: true);
        _ShowMachineChips();
        _ShowRewardCount();
        User.instance.WaitForFullUserDataInit(() =>
        {
            if (!IsDestroyed) _CheckTableUnlock();
        });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (instance != this) return;
        SceneOverlayManager.instance.DestroySingleton(ControlsKey);
    }

    /// <summary>What lies over the lobby: the player, his purse and the ways to all other places.</summary>
    void _ShowPokerLobbyControls() => SceneOverlayManager.instance.ShowWindow(R.data.poker.PokerLobbyControls, new PokerLobbyControlsOptions
    {
        noQueue = true,
        hasMask = false,
        soundEffect = false,
        singleton = ControlsKey,
        enableAnalyticsButtonClick = true,
        siblingIndex = SceneOverlayManager.instance.Overlay.Children.IndexOf(this) + 1,
    });

    Panel _Page => _currentLobbyMode == PokerLobbyModes.TableSelector ? _tableContainer : _modeContainer;

    void _SwitchTo(Panel shown, bool isAnimated)
    {
        var hidden = shown == _modeContainer ? _tableContainer : _modeContainer;
        (shown.IsVisible, shown.IsHitTestVisible, hidden.IsHitTestVisible) = (true, !isAnimated, false);
        if (!isAnimated)
        {
            (shown.Opacity, hidden.Opacity, hidden.IsVisible) = (1, 0, false);
            Pose.Of(shown).Position = default;
            return;
        }
        var side = shown == _tableContainer ? 1 : -1;
        Pose.Of(shown).Position = new(90 * side, 0);
        Run(() => Fade(shown, 1, 0.25));
        Run(() => Move(hidden, new(-90 * side, 0), 0.25));
        Run(async () =>
        {
            await Fade(hidden, 0, 0.15);
            hidden.IsVisible = hidden == _Page; // the player may have come back meanwhile
        });
        Run(async () =>
        {
            await Move(shown, default, 0.35);
            shown.IsHitTestVisible = shown == _Page; // it takes no press while it comes
        });
    }

    void _OnUserStatsUpdate()
    {
        _UpdateBuyInAmount();
        _ShowMachineChips();
        if (User.instance.stats.level != _checkedLevel) _CheckTableUnlock();
    }
}
