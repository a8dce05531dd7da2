/*
 * Shows the end of a sit-n-go: the place, the prize and the buttons that lead on from it. The
 * options carry the result, and _SetOptions turns them into texts, visible parts, confetti and
 * sound, then reports the reward to the server. The buttons are wired once in OnCreated, where the
 * window also follows whether a table is active; when that ends, ShowInLobby takes away what needs
 * a table. The table is looked up anew at each use, so a press acts on what is open then.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Replays;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table;

public sealed record PokerGameResultWindowOptions : ClosableWindowOptions
{
    /// <summary>The place reached, 1 for the winner.</summary>
    public long Rank { get; init; }

    /// <summary>
    /// Shown only when BuddyChipsReward is not above zero, because RewardOf prefers buddy chips.
    /// </summary>
    public long ChipsReward { get; init; }

    public long BuddyChipsReward { get; init; }

    public bool BackToLobbyButton { get; init; }

    /// <summary>
    /// Also decides which button stands out: without this one, the continue button gets the main
    /// look.
    /// </summary>
    public bool JoinAnotherButton { get; init; }

    /// <summary>What follows at the table once the player has seen his result.</summary>
    public Action? OnClickCloseButton { get; init; }
}

/// <summary>How a sit-n-go has ended for the player: his place, his prize, and the next game one press away.</summary>
public sealed class PokerGameResultWindowCtrl : ClosableWindowCtrl<PokerGameResultWindowOptions>
{
    /// <summary>
    /// LastCup is the lowest place that is handed to the trophy as it is.
    /// </summary>
    const int Confetti = 60, LastCup = 3;

    [Part] readonly Control _burst = null!;
    [Part] readonly TrophyArt _trophy = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Amount _reward = null!;
    [Part] readonly TextBlock _kickOutPosition = null!;
    [Part] readonly ParticleEffect _confettiEffect = null!;
    [Part] readonly Button _playAgainBtn = null!;
    [Part] readonly Button _backToLobbyBtn = null!;
    [Part] readonly Button _continueBtn = null!;
    [Part] readonly Button _shareButton = null!;

    /// <summary>The result on screen, or null.</summary>
    public static PokerGameResultWindowCtrl? instance => StillOpen<PokerGameResultWindowCtrl>();

    /// <summary>
    /// A replay counts as no table, so nothing here offers to stay at one or watch on.
    /// </summary>
    static PokerRoomCtrl? _Table => PokerRoomCtrl.instance is { IsReplay: false } table ? table : null;

    /// <summary>"2nd place".</summary>
    public static string NameOfPlace(long place) => place switch
    {
        1 => Term("profile_panel/rank_one"),
        2 => Term("profile_panel/rank_two"),
        3 => Term("profile_panel/rank_three"),
        _ => Term("room/place_number", ("number", $"{place}")),
    };

    /// <summary>The prize that is shown: at a private table buddy chips are won.</summary>
    public static (long Amount, bool IsBuddyChips) RewardOf(long chips, long buddyChips) =>
        buddyChips > 0 ? (buddyChips, true) : (chips, false);

    /// <summary>Leaves only the way on, when the table is gone behind the window.</summary>
    public void ShowInLobby()
    {
        _playAgainBtn.IsVisible = _backToLobbyBtn.IsVisible = _shareButton.IsVisible = false;
        _continueBtn.Content = Term("common/continue_text"); // nothing to watch any more
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _playAgainBtn.Click += (_, _) => PokerTableLeaveOptionsCtrl.TriggerJoinAnotherTable("sitngo_join_next", Close);
        _continueBtn.Click += (_, _) => _OnContinueButtonClick();
        // The ! rests on _SetOptions, which shows this button only when there is a replay id.
        _shareButton.Click += (_, _) => ReplayLink.Share(HandHistory.LastReplayId!, "DYNAMIC_LINK_GAME_RESULT", "PokerGameResultWindow");
        _backToLobbyBtn.Click += (_, _) =>
        {
            Close();
            UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
        };
        Follow(PokerRoomCtrl.OnComponentActive, _OnTableActive);
    }

    protected override void _SetOptions(PokerGameResultWindowOptions options)
    {
        var (amount, isBuddyChips) = RewardOf(options.ChipsReward, options.BuddyChipsReward);
        _rank.Text = NameOfPlace(options.Rank);
        // Places 1 to 3 pass through; fourth place and below become 0.
        _trophy.Place = options.Rank <= LastCup ? (int)options.Rank : 0;
        _reward.Text = $"{amount:N0}";
        _reward.Classes.Set("buddy", isBuddyChips);
        _reward.IsVisible = _burst.IsVisible = amount > 0;
        // The line under the prize names the currency or says there is none: 500 buddy chips show
        // both amount and name, 500 plain chips hide it, and 0 leaves only "no prize".
        _kickOutPosition.IsVisible = amount <= 0 || isBuddyChips;
        _kickOutPosition.Text = isBuddyChips ? Items.instance.GetPropertyName("ptc") : Term("room/no_prize");
        _playAgainBtn.IsVisible = options.JoinAnotherButton;
        if (_Table?.tableConf?.pokerTableInfo is { } table)
            _playAgainBtn.Tag = Term("show_down/table_info", ("maxBuyIn", Util.FormatNumber(table.maxBuyIn)));
        _backToLobbyBtn.IsVisible = options.BackToLobbyButton;
        // Whoever comes second leaves only the winner, so there is play left to watch from third
        // place down, and only while the game is active.
        var canWatchOn = _Table?.room?.info.IsSitNGoActive() == true && options.Rank > 2;
        _continueBtn.Content = Term(_Table is null ? "common/continue_text" : canWatchOn ? "room/watch_on" : "room/stay_here");
        _continueBtn.Classes.Set("main", !options.JoinAnotherButton);
        _continueBtn.Classes.Set("quiet", options.JoinAnotherButton);
        _shareButton.IsVisible = amount > 0 && _Table is not null && HandHistory.LastReplayId is not null;
        if (amount > 0)
        {
            _confettiEffect.Count = Confetti;
            _confettiEffect.Play();
            SoundController.instance.Play("sitngo_reward");
        }
        // Sent whether or not there was a prize, each time options are set, and repeated until it
        // succeeds.
        IO.Api("sitngo/mark_reward_collected", null, null,
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, waitTillSuccess = true });
    }

    void _OnTableActive(bool isActive)
    {
        // Becoming active changes nothing; the hidden buttons come back only through new options.
        if (!isActive) ShowInLobby();
    }

    void _OnContinueButtonClick()
    {
        Close();
        // The callback continues play at the table, so it is skipped when the table has gone in
        // the meantime.
        if (_Table is not null) Options?.OnClickCloseButton?.Invoke();
    }
}
