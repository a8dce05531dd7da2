/*
 * Lists the open table's story and keeps the age on each line current. The widget hands the full
 * list from GetRoomActions to its data list whenever the table signals a change or options are
 * set. Each row fills itself from its RoomActionData and rewrites its age on the one-second tick.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

public sealed record PokerRoomActionsWidgetOptions : WidgetItemOptions;

/// <summary>The story of the open table, the newest first.</summary>
public sealed class RoomActionsWidgetCtrl : WidgetItemCtrl<PokerRoomActionsWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.instance?.OnUpdateRoomActions, _RenderRoomActions);

    protected override void _SetOptions(PokerRoomActionsWidgetOptions options) => _RenderRoomActions();

    void _RenderRoomActions()
    {
        // Without an open table the list stays as it was last rendered.
        if (PokerRoomCtrl.instance is not { } table) return;
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. table.GetRoomActions()], componentTemplate = R.data.poker.RoomActionsWidgetItem, isLive = true,
        });
    }
}

/// <summary>A line of the story.</summary>
public sealed class RoomActionsWidgetItemCtrl : DataListItemCtrl<RoomActionData>
{
    [Part] readonly TextBlock _action = null!;
    [Part] readonly CardRowArt _cards = null!;
    [Part] readonly TextBlock _time = null!;

    protected override void OnCreated() => Follow(Main.instance?.Second, _ShowAge);

    protected override void _SetOptions(RoomActionData line)
    {
        RichText.Show(_action, line.GetEventString());
        // The age is moved from the table's clock to the player's: a line of time 100, with the
        // table at 130 and User.Now at 1000, is passed on as 970, again 30 seconds back.
        _ShowAge();
        _cards.Cards = line.GetCardsString() ?? "";
        _cards.IsVisible = _cards.Cards.Length > 0;
        Classes.Set("began", line.Happened is HandBegan);
        // Only the row at index 0 fades in; the others get full opacity at once, which also brings
        // back a row that was left transparent.
        var isNewest = GetOptions() is { index: 0 };
        Opacity = isNewest ? 0 : 1;
        if (isNewest) Run(() => Fade(this, 1, 0.3));
    }

    /// <summary>By the clock of the table, which is another one in a replay.</summary>
    void _ShowAge() => _time.Text = Item is { } line
        ? Util.TimeAgo(line.time + User.Now - (PokerRoomCtrl.instance?.GetTimeNow() ?? User.Now), extraShort: true)
        : null;
}
