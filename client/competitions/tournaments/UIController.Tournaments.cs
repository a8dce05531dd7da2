using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The page of the weekly tournament. One that is open already turns to that tab.</summary>
    /// <param name="mainTab">"division", "world", "clan" or "rewards".</param>
    /// <param name="subTab">"ranks", "own", "events" or "chat".</param>
    public static void ShowTournamentWindow(string mainTab = "division", string subTab = "ranks")
    {
        MetroOverlayManager.instance.CloseActiveWindow();
        HallOfFameWindowCtrl.instance?.Close();
        if (TournamentWindowCtrl.instance is { } open)
        {
            open.ShowTab(mainTab, subTab);
            return;
        }
        WindowOverlayBackManager.instance.CloseAllActiveWindows(); // it would wait behind them
        WindowOverlayBackManager.instance.ShowWindow(R.data.tournament.TournamentWindow, new TournamentWindowOptions
        {
            mainTab = mainTab, subTab = subTab, windowId = "TournamentWindow", closableOnExitButton = true,
        });
    }

    /// <summary>The winners of past tournaments. Their pages open above it.</summary>
    /// <param name="tournamentId">The running number of one, -1 for the last.</param>
    /// <param name="selectedTab">"world" for the players, "clan" for the clubs.</param>
    public static void ShowHallOfFame(int tournamentId = -1, string selectedTab = "world")
    {
        MetroOverlayManager.instance.CloseActiveWindow();
        HallOfFameWindowCtrl.instance?.Close();
        WindowOverlayBackManager.instance.ShowWindow(R.data.tournament.HallOfFameWindow, new HallOfFameWindowOptions
        {
            tournamentId = tournamentId, selectedTab = selectedTab,
            windowId = "ClanTournamentHallOfFame", noQueue = true, closableOnExitButton = true,
        });
    }

    /// <summary>The leagues, and what each gives.</summary>
    public static void ShowTournamentInfoWindow() =>
        WindowOverlayManager.instance.ShowWindow(R.data.tournament.TournamentInfoWindow, new TournamentInfoWindowOptions
        {
            windowId = "ShowTournamentInfo", noQueue = true, closableOnExitButton = true,
        });

    /// <summary>A prize of a tournament that waits to be collected.</summary>
    public static void ShowTournamentRewardWindow(JsonObject feedData, bool noQueue = false, Action<IOResponse>? callback = null) =>
        _ShowFeedReward(R.data.tournament.TournamentRewardWindow, feedData, noQueue, callback);

    /// <summary>A notice of the tournament, at a table as well.</summary>
    /// <param name="message">What it says.</param>
    /// <param name="delay">The seconds until it comes.</param>
    /// <param name="league">Whose emblem stands beside it.</param>
    public static void ShowSideInPanelTournament(string message, double delay, Items.ItemConf? league)
    {
        var notice = new SlideInPanelItemTournamentDivisionOptions(message, league);
        ShowNotice(R.data.coreUtil.SlideInPanelItemTournamentDivision, notice, delay);
    }
}
