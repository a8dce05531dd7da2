/*
 * Turns the id of a pressed menu button into the screen or action behind it. Plain cases call
 * UIController at once, while the tutorial and full screen go through helpers that look at the
 * current state. The full screen row takes its text from AutoScale, so it is refreshed after the
 * toggle.
 */
namespace Quillmoor.Ui.Windows;

// Where the buttons lead.
partial class MetroButtonsPanelCtrl
{
    public void OnClickMetroButton(string buttonId)
    {
        // Ids are matched exactly, and one without a case does nothing.
        switch (buttonId)
        {
            case "unit_test": UIController.NotBuilt("ShowUnitTestWindow"); break;
            case "tutorial": _AskForTutorial(); break;
            case "world": UIController.ShowWorldChatWindow("chat"); break;
            case "tournament_hall_of_fame": UIController.NotBuilt("ShowHallOfFame"); break;
            case "profile": UIController.ShowProfile(User.instance, "wall"); break;
            case "pokerclubs": UIController.ShowClans(); break;
            case "fullscreen": _ToggleFullScreen(); break;
            case "settings": UIController.ShowSettingsWindow(); break;
            case "achievements": UIController.NotBuilt("ShowAchievementWindowNew"); break;
            case "replays" or "hand_ranks": UIController.NotBuilt("ShowGameReplays"); break;
            case "poker_hand_ranks": UIController.ShowPokerHandStrengthWindow(showHandStrengthMeter: true); break;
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
        // At an open table the box has a single button and no callback, so the tutorial can't be
        // started from it.
        if (UIController.IsTableOpen)
        {
            UIController.Confirm(_Text("common/confirm"), _Text("alert/udel_rmid"), [_Text("common/ok_text")], closableOnExitButton: true);
            return;
        }
        UIController.Confirm(_Text("common/confirm"), _Text("confirm/play_tutorial_again"), [_Text("common/no_text"), _Text("common/yes")], pressed =>
        {
            // The number follows the order of the labels: 0 is no, 1 is yes.
            if (pressed == 1) UIController.NotBuilt("ShowTutorialWindow");
        }, closableOnExitButton: true);
    }

    void _ToggleFullScreen()
    {
        AutoScale.instance.ToggleFullScreen();
        _UpdateFullScreenRow();
        CloseMetroWindow();
    }

    void _UpdateFullScreenRow()
    {
        // Hidden only if both hold: "web" with IS_FB_INSTANT true gives false or false. "web"
        // without it, or another platform, shows the row.
        _fullScreenRow.IsVisible = __Config.platform != "web" || !__Config.IS_FB_INSTANT;
        _fullScreenRow.Content = _Text(AutoScale.instance.IsFullScreen ? "room/exit_full_screen" : "room/enter_full_screen");
    }
}
