/*
 * Maps the id of a pressed button to the window or action behind it; an id without a case does
 * nothing. Plain windows are opened straight through UIController. The tutorial runs as a task
 * because it waits for the player's answer, and full screen is switched through AutoScale, after
 * which the row's label is renewed.
 */
namespace Quillmoor.Lobby;

// Where the buttons lead.
partial class MetroButtonsPanelCtrl
{
    public void OnClickMetroButton(string buttonId)
    {
        switch (buttonId)
        {
            case "unit_test": UIController.ShowUnitTestWindow(); break;
            case "tutorial": Run(_AskForTutorial); break;
            case "world": UIController.ShowWorldChatWindow("chat"); break;
            case "tournament_hall_of_fame": UIController.ShowHallOfFame(); break;
            case "profile": UIController.ShowProfile(User.instance, "wall"); break;
            case "pokerclubs": UIController.ShowClans(); break;
            case "fullscreen": _ToggleFullScreen(); break;
            case "settings": UIController.ShowSettingsWindow(); break;
            case "achievements": UIController.ShowAchievementWindowNew(); break;
            // Both ids lead to the player's own replays; the list of hand strengths has its own
            // id, poker_hand_ranks.
            case "replays" or "hand_ranks": UIController.ShowGameReplays(User.instance.userId, "myreplays"); break;
            case "poker_hand_ranks": UIController.ShowPokerHandStrengthWindow(showHandStrengthMeter: true); break;
            case "leaderboard":
                CloseMetroWindow();
                UIController.ShowLeaderboardWindowNew("global", "wc", "today");
                break;
            case "devs": UIController.ShowDevsWindow("posts"); break;
            case "faq": UIController.ShowFAQWindow(); break;
            case "buddies": UIController.ShowBuddiesWindow(); break;
            case "fair_play": UIController.ShowFairPlayHandWindow(0); break;
        }
    }

    async Task _AskForTutorial()
    {
        CloseMetroWindow();
        // With a table open the player gets only a notice, and the question is never asked.
        if (UIController.IsTableOpen)
        {
            UIController.Alert(Term("menu/tutorial"), Term("alert/udel_rmid"));
            return;
        }
        if (await UIController.Confirm(Term("confirm/play_tutorial_again"), "", Term("confirm/do_play")))
            UIController.ShowTutorialAgain();
    }

    void _ToggleFullScreen()
    {
        AutoScale.instance.ToggleFullScreen();
        // Has to follow the switch, since the label is chosen from the new IsFullScreen.
        _UpdateFullScreenRow();
        CloseMetroWindow();
    }

    void _UpdateFullScreenRow()
    {
        // Hidden only when both hold: the platform is "web" and IS_FB_INSTANT is set.
        _fullScreenRow.IsVisible = __Config.platform != "web" || !__Config.IS_FB_INSTANT;
        // The label names what the next press does, so in full screen it offers the way out.
        _fullScreenRow.Content = Term(AutoScale.instance.IsFullScreen ? "room/exit_full_screen" : "room/enter_full_screen");
    }
}
