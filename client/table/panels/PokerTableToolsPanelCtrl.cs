/*
 * Connects each button of the tools panel to the UIController call that opens its window. The
 * panel keeps no state and reads nothing from the table.
 */
using Avalonia.Controls;

namespace Quillmoor.Table.Panels;

public sealed record PokerTableToolsPanelOptions : WidgetItemOptions;

/// <summary>All that can be looked up at a table.</summary>
public sealed class PokerTableToolsPanelCtrl : WidgetItemCtrl<PokerTableToolsPanelOptions>
{
    [Part] readonly Button _eventsButton = null!;
    [Part] readonly Button _chatButton = null!;
    [Part] readonly Button _potsButton = null!;
    [Part] readonly Button _ranksButton = null!;
    [Part] readonly Button _historyButton = null!;
    [Part] readonly Button _replaysButton = null!;
    [Part] readonly Button _menuButton = null!;

    /// <summary>
    /// The handlers are added here and not in _SetOptions, where each new set of options would add
    /// them again and one click would open a window twice.
    /// </summary>
    protected override void OnCreated()
    {
        // Events and chat share one window; the word passed tells which of them is wanted.
        _eventsButton.Click += (_, _) => UIController.ShowPokerRoomEventsWindow("events");
        _chatButton.Click += (_, _) => UIController.ShowPokerRoomEventsWindow("chat");
        _potsButton.Click += (_, _) => UIController.ShowPokerRoomSidePotsWindow(autoClose: false);
        _ranksButton.Click += (_, _) => UIController.ShowPokerHandStrengthWindow(true);
        _historyButton.Click += (_, _) => UIController.ShowPokerHandsHistory();
        _replaysButton.Click += (_, _) => UIController.ShowRoomReplayFeedWindow();
        _menuButton.Click += (_, _) => UIController.ShowMetroButtonsWindow();
    }

    /// <summary>
    /// Empty because nothing shown here depends on the options.
    /// </summary>
    protected override void _SetOptions(PokerTableToolsPanelOptions options) { }
}
