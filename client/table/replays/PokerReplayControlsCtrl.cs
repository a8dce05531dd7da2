/*
 * Drives the replay of one hand at the open table. _SetOptions finds the table,
 * GetGameReplayDataResponse reads the record, and from there the start, a restart and a jump to a
 * round all go through _Play, which ends the run before and starts the moves and the countdown
 * together. Speed and pause are both the TimeScale of the main game clock, which is shared, so
 * OnDestroyed has to set it back to 1. When the table reports the hand as shown, the summary
 * follows after a delay, and _isShown turns the play button into a restart.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Quillmoor.Table.Replays;

public sealed record PokerReplayControlsOptions : PokerReplayOptions;

/// <summary>Plays a recorded hand at the open table: pause, four speeds, and a jump to each betting round.</summary>
public sealed class PokerReplayControlsCtrl : PokerReplayControlsCtrlBase<PokerReplayControlsOptions>
{
    const double SecondsBeforeSummary = 3;
    /// <summary>
    /// Names the delayed summary, so that _Play can call it off when the hand starts again.
    /// </summary>
    const string SummaryKey = "ReplayEnd";

    static readonly double[] _speeds = [0.5, 1, 2, 4];

    [Part] readonly TabStrip _roundListContainer = null!;
    [Part] readonly Button _restartButton = null!;
    [Part] readonly Button _statsButton = null!;
    [Part] readonly Button _playPauseButton = null!;
    [Part] readonly PathIcon _playPauseButtonIcon = null!;
    [Part] readonly TextBlock _timeRemaining = null!;
    [Part] readonly Button _speedControlButton = null!;

    HandReplay? _replay;
    PokerRoomCtrl? _table;
    /// <summary>
    /// Belongs to the latest run; cancelling it stops both the moves and the countdown.
    /// </summary>
    CancellationTokenSource? _playing;
    /// <summary>
    /// An index into _speeds, not a factor: 1 stands for 1×.
    /// </summary>
    int _speed = 1;
    bool _isMarking;

    /// <summary>The summary was to be seen: from then on the replay can only begin anew.</summary>
    bool _isShown;

    public static PokerReplayControlsCtrl? instance => Shown<PokerReplayControlsCtrl>();

    static GameClock _Clock => GameClock.Main;

    /// <summary>
    /// A pause has no flag of its own. The clock stands at 0 while _speed keeps the choice, so
    /// going on at 2× after a pause needs nothing else remembered.
    /// </summary>
    bool _IsPaused => _Clock.TimeScale == 0;

    /// <summary>The second of the recorded hand. It runs at the chosen speed, and not at all in a pause.</summary>
    public double GetTimeNow() => _table?.GetTimeNow() ?? User.Now;

    public double GetCurrentTimeScale() => _speeds[_speed];

    /// <summary>Back to the speed of life.</summary>
    public void ResetTimeScale() => _SetSpeed(1);

    /// <summary>All has been shown: what the hand came to.</summary>
    public void ShowPokerReplayEndWindow()
    {
        if (_replay is null || PokerReplayEndWindowCtrl.instance is { IsDestroyed: false }) return;
        // Must be set before the reset below, which redraws the buttons from it.
        _isShown = true;
        ResetTimeScale();
        SceneOverlayManager.instance.ShowWindow(R.data.poker.PokerReplayEndWindow, new PokerReplayEndWindowOptions
        {
            replayId = _replay.ShownId, Hand = _replay.Hand,
            noQueue = true, hasMask = false, closableOnExitButton = true, siblingIndex = _Place,
        });
    }

    /// <summary>Stops, goes on, or begins again after the end.</summary>
    public void OnClickPlayPauseButton()
    {
        if (_isShown)
        {
            OnClickRestartButton();
            return;
        }
        _Clock.TimeScale = _IsPaused ? GetCurrentTimeScale() : 0;
        _ShowState();
    }

    /// <summary>
    /// Goes round: 1×, 2×, 4×, 0.5×, and 1× again. A change of speed also ends a pause, since it
    /// sets the clock running.
    /// </summary>
    public void OnClickSpeedControlButton() => _SetSpeed((_speed + 1) % _speeds.Length);

    public void OnClickRestartButton() => _Play(0);

    /// <summary>Jumps to a betting round.</summary>
    public void OnClickHandsBreakDown(int buttonIndex)
    {
        // The strip reports -1 when no tab is selected; that is no round to play.
        if (buttonIndex >= 0) _Play(buttonIndex);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _restartButton.Click += (_, _) => OnClickRestartButton();
        _statsButton.Click += (_, _) => UIController.ShowPokerRoomStats(Options!.replayId, -1, Options.replayType);
        _playPauseButton.Click += (_, _) => OnClickPlayPauseButton();
        _speedControlButton.Click += (_, _) => OnClickSpeedControlButton();
        _roundListContainer.SelectionChanged += (_, _) =>
        {
            // _Mark changes the selection too, and that must not start the round again.
            if (!_isMarking) OnClickHandsBreakDown(_roundListContainer.SelectedIndex);
        };
        foreach (var tab in _roundListContainer.Items.OfType<TabStripItem>())
        {
            // once more to the round that is shown
            tab.AddHandler(PointerPressedEvent, (_, _) =>
            {
                // Pressing the selected tab changes no selection, so it is caught here. The tunnel
                // phase comes before the strip selects anything: a press on another tab still
                // finds it unselected and isn't played twice.
                if (tab.IsSelected) OnClickHandsBreakDown(_roundListContainer.IndexFromContainer(tab));
            }, RoutingStrategies.Tunnel);
        }
    }

    protected override void _SetOptions(PokerReplayControlsOptions options)
    {
        _table = PokerRoomCtrl.instance;
        // Without an open table nothing is asked for, and the controls stay idle.
        if (_table is null) return;
        // in a pause it waits, too
        Follow(_table.OnHandShown, () => Util.LazyExec(SummaryKey, SecondsBeforeSummary, ShowPokerReplayEndWindow, _table));
        ResetTimeScale();
        base._SetOptions(options);
    }

    protected override void GetGameReplayDataResponse(JsonObject record)
    {
        _replay = HandReplay.Read(Options!.replayId, record, User.instance.userId);
        if (_replay is null)
        {
            ReplayRecords.ShowNotFound(_OnNotFound);
            return;
        }
        // The tabs lie in the order of the rounds. With two rounds played, tabs 0 and 1 can be
        // chosen and the later ones before End cannot; a tab at End itself isn't touched.
        for (var round = 0; round < RecordedHand.End; round++)
            ((TabStripItem)_roundListContainer.Items[round]!).IsEnabled = round < _replay.Rounds;
        _Play(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _playing?.Cancel();
        // Closing in a pause would otherwise leave the main clock standing for everything else
        // that runs on it.
        _Clock.TimeScale = 1;
        PokerPauseOverlayCtrl.instance?.Close();
        PokerReplayEndWindowCtrl.instance?.Close();
    }

    int _Place => SceneOverlayManager.instance.Overlay.Children.IndexOf(this);

    /// <summary>
    /// Starts the hand from a round, out of a pause as well, at the speed last chosen. Does nothing
    /// until the record is read or once the table is gone.
    /// </summary>
    void _Play(int round)
    {
        if (_replay is not { } replay || _table is not { IsDestroyed: false } table) return;
        _playing?.Cancel();
        // Linked to Life, so the run also ends with these controls. The local keeps this run's
        // token for the two tasks, even after a later run has replaced the field.
        var playing = _playing = CancellationTokenSource.CreateLinkedTokenSource(Life);
        _isShown = false;
        // A summary still waiting from the run before would otherwise open in the middle of this
        // one.
        Util.LazyExecCancel(SummaryKey);
        PokerReplayEndWindowCtrl.instance?.Close();

        // The table has to stand as the round found it before the moves begin.
        replay.TakeSeats(table, round);
        _Mark(round);
        _Clock.TimeScale = GetCurrentTimeScale();
        _ShowState();
        Run(() => replay.Play(table, round, _Accompany, playing.Token));
        Run(() => _CountDown(replay.Finish, playing.Token));
    }

    /// <summary>
    /// Follows the replay's moments to keep tabs and speed in step. It acts when isShown is false
    /// and returns a finished task, so it doesn't hold up the moves.
    /// </summary>
    Task _Accompany(ReplayMoment moment, bool isShown)
    {
        if (isShown) return Task.CompletedTask;
        // Of the four speeds this slows down just 4×; 2× stays as it is.
        if (moment.Round == RecordedHand.End && GetCurrentTimeScale() > 2) ResetTimeScale(); // the winners are worth a look
        if (moment.Event.Text("a") is "nr" or "eoh") _Mark(moment.Round);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Counts down in whole seconds to the finish, reading the table's time anew in each turn so
    /// that late wake-ups don't add up.
    /// </summary>
    async Task _CountDown(double finish, CancellationToken end)
    {
        for (var left = finish - GetTimeNow(); left > 0; left = finish - GetTimeNow())
        {
            _timeRemaining.Text = Util.FormatSecondsToTime((int)Math.Ceiling(left));
            // The first wait takes the odd part: with 12.4 left it shows 13, waits 0.4, then goes
            // on from 12 in steps of 1. A rest up to 0.001 counts as none, or rounding would cause
            // a tiny extra wait.
            await _Clock.Game.Wait(left % 1 is > 0.001 and var part ? part : 1, end);
        }
        _timeRemaining.Text = Util.FormatSecondsToTime(0);
    }

    void _Mark(int round)
    {
        _isMarking = true;
        _roundListContainer.SelectedIndex = round;
        _isMarking = false;
    }

    /// <summary>
    /// Takes an index from 0 to 3. The clock is set before the buttons are drawn, because they read
    /// the pause from it.
    /// </summary>
    void _SetSpeed(int speed)
    {
        _speed = speed;
        _speedControlButton.Content = $"{GetCurrentTimeScale()}×";
        _Clock.TimeScale = GetCurrentTimeScale();
        _ShowState();
    }

    /// <summary>
    /// Draws the buttons from _isShown and the clock, so it has to be called after either changes.
    /// The end outranks a pause in icon and tip.
    /// </summary>
    void _ShowState()
    {
        _restartButton.IsVisible = !_isShown;
        _playPauseButtonIcon.Data = IconNames.Find(_isShown ? "Restart" : _IsPaused ? "replay_icon_play" : "replay_icon_pause");
        ToolTip.SetTip(_playPauseButton, Term(_isShown ? "room/replay_restart" : _IsPaused ? "room/replay_play" : "room/replay_pause"));
        // Before a record is read there is nothing to resume, so no overlay comes up. A click on
        // the overlay runs the play button's method, which starts the clock and comes back here to
        // close it.
        if (_IsPaused && _replay is not null)
        {
            SceneOverlayManager.instance.ShowWindow(R.data.poker.PokerPauseOverlay, new PokerPauseOverlayOptions
            {
                animate = false, hasMask = false, noQueue = true, soundEffect = false, siblingIndex = _Place,
                OnResume = OnClickPlayPauseButton,
            });
        }
        else
        {
            PokerPauseOverlayCtrl.instance?.Close();
        }
    }
}
