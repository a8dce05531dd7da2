using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

// Where the buttons lead.
partial class MetroButtonsPanelCtrl
{
    public void OnClickMetroButton(string buttonId)
    {
        switch (buttonId)
        {
            case "unit_test": UIController.NotBuilt("ShowUnitTestWindow"); break;
            case "tutorial": _AskForTutorial(); break;
            case "world": UIController.NotBuilt("ShowWorldChatWindow"); break;
            case "tournament_hall_of_fame": UIController.NotBuilt("ShowHallOfFame"); break;
            case "profile": UIController.NotBuilt("ShowProfile"); break;
            case "pokerclubs": UIController.NotBuilt("ShowClanWindowTabs"); break;
            case "fullscreen": _ToggleFullScreen(); break;
            case "settings": UIController.NotBuilt("ShowSettingsWindow"); break;
            case "achievements": UIController.NotBuilt("ShowAchievementWindowNew"); break;
            case "replays" or "hand_ranks": UIController.NotBuilt("ShowGameReplays"); break;
            case "poker_hand_ranks": UIController.NotBuilt("ShowPokerHandStrengthWindow"); break;
            case "leaderboard":
                UIController.NotBuilt("ShowLeaderboardWindowNew");
                CloseMetroWindow();
                break;
            case "devs": UIController.NotBuilt("ShowDevsWindow"); break;
            case "faq": UIController.NotBuilt("ShowFAQWindow"); break;
            case "buddies": UIController.NotBuilt("ShowBuddiesWindow"); break;
            case "fair_play": UIController.NotBuilt("ShowFairPlayHandWindow"); break;
        }
    }

    void _AskForTutorial()
    {
        CloseMetroWindow();
        UIController.Confirm(_Text("common/confirm"), _Text("confirm/play_tutorial_again"), [_Text("common/no_text"), _Text("common/yes")], pressed =>
        {
            if (pressed == 1) UIController.NotBuilt("ShowTutorialWindow");
        }, closableOnExitButton: true);
    }

    void _ToggleFullScreen()
    {
        if (TopLevel.GetTopLevel(this) is Window window)
            window.WindowState = window.WindowState == WindowState.FullScreen ? WindowState.Normal : WindowState.FullScreen;
        _UpdateFullScreenRow();
        CloseMetroWindow();
    }

    void _UpdateFullScreenRow()
    {
        var isFullScreen = TopLevel.GetTopLevel(this) is Window { WindowState: WindowState.FullScreen };
        _fullScreenRow.Content = _Text(isFullScreen ? "room/exit_full_screen" : "room/enter_full_screen");
    }
}
