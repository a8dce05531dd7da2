/*
 * Leads the lobby's buttons to their windows, keeps the counts on their badges and builds the
 * choice between 5 and 9 seats. OnCreated attaches the handlers and makes the selector; the badges
 * are written again whenever the followed changes of the user are told. The chosen seat count
 * lives in PokerLobbyCtrl: a click on the selector sends it there, and OnSetLobbyMode sets the
 * selector from it when the tables are shown.
 */
using Avalonia.Controls;
using Quillmoor.Rewards.Tasks;

namespace Quillmoor.Lobby;

// Where the buttons lead, and how much waits there.
partial class PokerLobbyControlsCtrl
{
    [Part] readonly Button _profileButton = null!;
    [Part] readonly Button _chipsButton = null!;
    [Part] readonly Button _marketButton = null!;
    [Part] readonly Button _notificationButton = null!;
    [Part] readonly Button _metroButton = null!;
    [Part] readonly Button _chatButton = null!;
    [Part] readonly Button _piggyBankButton = null!;
    [Part] readonly Button _dailyTaskButton = null!;
    [Part] readonly Button _gameInviteButton = null!;
    [Part] readonly Button _buddiesButton = null!;
    [Part] readonly Button _pokerClubsButton = null!;
    [Part] readonly Button _leaderBoardButton = null!;
    [Part] readonly Button _questsButton = null!;

    /// <summary>
    /// Each call adds the handlers once more, so a second call would open every window twice for
    /// one click.
    /// </summary>
    void _AttachButtons()
    {
        _metroButton.Click += (_, _) => UIController.ShowMetroButtonsWindow();
        _chatButton.Click += (_, _) => UIController.ShowWorldChatWindow("chat");
        _profileButton.Click += (_, _) => UIController.ShowProfile(User.instance, "wall");
        _anyTimeBonusButton.Click += (_, _) => OnClickAnyTimeBonus();
        _chipsButton.Click += (_, _) => UIController.ShowMarketWindow("deals");
        _marketButton.Click += (_, _) => UIController.ShowMarketWindow("purchase");
        // The count is read at the click, not when the handler is attached, so the window opens on
        // the gifts if one has come in meanwhile.
        _buddiesButton.Click += (_, _) => UIController.ShowBuddiesWindow(User.instance.atomic.mobGiftCount > 0 ? "gifts" : "invite");
        _gameInviteButton.Click += (_, _) => UIController.ShowFriendInviteOfferWindow();
        _dailyTaskButton.Click += (_, _) => UIController.ShowDailyTaskMetroWindow();
        _questsButton.Click += (_, _) => UIController.ShowAchievementWindowNew();
        _leaderBoardButton.Click += (_, _) => UIController.ShowLeaderboardWindowNew("global", "wc", "today");
        _pokerClubsButton.Click += (_, _) => UIController.ShowClans();
        _notificationButton.Click += (_, _) => UIController.ShowNotificationWindow();
    }

    /// <summary>
    /// Index 0 means 5 seats and index 1 means 9. The order of the array, the click handler below
    /// and OnSetLobbyMode all rest on this, so another table size has to be added in all three.
    /// </summary>
    void _MakePlayerCountSelector()
    {
        _playerCountSelector = Util.CreateInstance(R.data.coreComponents.ButtonSet, _playerCountPanel);
        _playerCountSelector.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.ButtonSetButton_Slide,
            defferedInit = false,
            defferedRefresh = false,
            buttons =
            [
                .. new[] { 5, 9 }.Select(seats => new ButtonSetButtonOptions
                {
                    text = Term("lobby/seats", ("0", $"{seats}")), selected = seats == 5,
                }),
            ],
        });
        _playerCountSelector.OnButtonClick += (_, _) =>
            PokerLobbyCtrl.instance?.SetSelectedPlayerCount(_playerCountSelector.GetSelectedIndex() == 0 ? 5 : 9);
    }

    /// <summary>
    /// Asks the task list for the whole count each time, so a new set of tasks and a change in the
    /// old one are handled alike.
    /// </summary>
    void _OnDailyTaskUpdate(bool isNewSet) => Badge.SetCount(_dailyTaskButton, DailyTaskListWidgetCtrl.GetDailyTaskCollectAvailableCount());

    /// <summary>
    /// Replaces the counts instead of adding to them, so it can run as often as needed: at opening,
    /// on each change, and from InitUserDataComplete.
    /// </summary>
    void _OnUserAtomicUpdate()
    {
        var waiting = User.instance.atomic;
        Badge.SetCount(_notificationButton, waiting.notificationCount);
        Badge.SetCount(_buddiesButton, waiting.mobGiftCount);
        Badge.SetCount(_pokerClubsButton, waiting.clanRewardCount);
        Badge.SetCount(_leaderBoardButton, waiting.leaderboardRewardCount);
    }
}
