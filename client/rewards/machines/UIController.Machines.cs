/*
 * Opens the windows around the casino machines. A machine appears either over the lobby through
 * _ShowMachine or beside the table through _ShowMachineBesideTable; the public methods merely
 * choose the id and the template. The winners and the jackpot have windows of their own, whose
 * titles come from the catalogue items of the machine and of the prize.
 */
using Quillmoor.Competitions.Boards;
using Quillmoor.Rewards.Machines;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The slot machine, over the lobby.</summary>
    public static void ShowSlotMachineWindow(bool closeAllFrontWindow = false) =>
        _ShowMachine("slot_machine", R.data.metaGame.SlotMachineWidget, closeAllFrontWindow);

    /// <summary>The wheel of prizes, over the lobby.</summary>
    public static void ShowSpinWheel(bool closeAllFrontWindow = false) =>
        _ShowMachine("spin_wheel", R.data.metaGame.SpinWheelWidget, closeAllFrontWindow);

    /// <summary>The slot machine beside the table.</summary>
    public static void ShowSlotMachineMetroWindow() => _ShowMachineBesideTable("slot_machine", R.data.metaGame.SlotMachineWidget_Metro);

    /// <summary>The wheel of prizes beside the table.</summary>
    public static void ShowSpinWheelMetroWindow() => _ShowMachineBesideTable("spin_wheel", R.data.metaGame.SpinWheelWidget_Metro);

    /// <summary>Who has won at a machine: what happened lately, and who has won most of all.</summary>
    public static void ShowMachineWinners(CasinoMachine machine)
    {
        // The feed is narrowed to this machine by its item id, as in "casinogame_12" for item 12.
        var events = FeedOf(FeedTypes.MiscEvents, $"casinogame_{machine.Item.itemId}", R.data.feed.EventItemCasinoMachine);
        // The machine's currency decides the ranking: "slc" leads to "slrw", and any other
        // currency falls to "sprw".
        var ranking = new BestPlayersWidgetOptions(machine.Currency == "slc" ? "slrw" : "sprw");
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
        {
            windowId = $"winners_{machine.Item.name}",
            title = LocalizationHandler.GetLocaleDynaConf(machine.Item, "n"),
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons =
                [
                    new TabsWidgetTabOptionsMultiContent
                    {
                        // The events are in front when the window opens; the ranking waits behind
                        // the second tab.
                        selected = true, text = Term("common/events"), widgets = [events],
                    },
                    new TabsWidgetTabOptionsMultiContent
                    {
                        text = Term("spin/ranking_text"), widgets = [new(R.data.leaderboard.BestPlayersWidget, ranking)],
                    },
                ],
            },
        });
    }

    /// <summary>Whether the player's level opens a machine.</summary>
    public static bool IsMachineUnlocked(string machine) => CasinoMachine.Find(machine) is { IsLocked: false };

    /// <summary>
    /// The title is the name of the last prize of the slot machine, whichever template is passed
    /// in. The slot machine must therefore be found and have at least one prize, or this throws
    /// before anything opens.
    /// </summary>
    public static void ShowJackptWinWindow(long jackpotAmount, IViewTemplate<JackpotWinWindowCtrl> jackpotWinWindow) =>
        EffectsOverlayManager.instance.Open(jackpotWinWindow, new JackpotWinWindowOptions
        {
            title = LocalizationHandler.GetLocaleDynaConf(CasinoMachine.Find(CasinoMachine.Slots)!.Prizes[^1].Item, "n"),
            jackpotAmount = jackpotAmount, noQueue = true, hasMask = false, soundEffect = false,
        });

    /// <summary>
    /// The id becomes the window's id, and the template goes into the common frame for machines as
    /// its Game.
    /// </summary>
    static void _ShowMachine(string id, IViewTemplate<CasinoMachineCtrl> game, bool closeAllFrontWindow)
    {
        // The active window beside the table is closed in either case, and before the new one
        // opens; the flag decides about the windows over the scene alone.
        MetroOverlayManager.instance.CloseActiveWindow();
        if (closeAllFrontWindow) CloseWindowsOverScene();
        SceneTopOverlayManager.instance.ShowWindow(R.data.metaGame.MetaGameWindow, new MetaGameWindowOptions
        {
            windowId = id, Game = game, closableOnExitButton = true, hasMask = false,
        });
    }

    /// <summary>
    /// Here the id serves twice, as the window's id and as the end of the title's key: "spin_wheel"
    /// needs a text "notifications/spin_wheel". Unlike _ShowMachine, this closes nothing first.
    /// </summary>
    static void _ShowMachineBesideTable(string id, IViewTemplate<CasinoMachineCtrl> game) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SlotSpin, new MetroWindowOptions
        {
            windowId = id, title = Term("notifications/" + id), widgets = [new(game, new CasinoMachineOptions())],
        });
}
