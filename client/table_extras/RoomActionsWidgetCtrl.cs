/*
 * Shows what has happened at the table in front as a list with one row per action. The widget
 * draws the list when it gets its options and again on each update that the table reports. Each
 * row fills its text, age, cards and voice button from one RoomActionData.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Social;
using Quillmoor.Table;

namespace Quillmoor.TableExtras;

public sealed record PokerRoomActionsWidgetOptions : WidgetItemOptions;

/// <summary>The story of the open table, the newest first.</summary>
public sealed class RoomActionsWidgetCtrl : WidgetItemCtrl<PokerRoomActionsWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.Front?.OnUpdateRoomActions, _RenderRoomActions);

    protected override void _SetOptions(PokerRoomActionsWidgetOptions options) => _RenderRoomActions();

    void _RenderRoomActions()
    {
        // Reads the front table anew on each call. Without a table the list stays as it is.
        if (PokerRoomCtrl.Front is { } table) _list.RenderItems(new DataListOptions { itemsList = [.. table.GetRoomActions()], componentTemplate = R.data.poker.RoomActionsWidgetItem });
    }
}

/// <summary>A line of the story.</summary>
public sealed class RoomActionsWidgetItemCtrl : DataListItemCtrl<RoomActionData>
{
    [Part] readonly TextBlock _action = null!;
    [Part] readonly CardRowArt _cards = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly CommentItemVoiceCtrl _voice = null!;

    protected override void _SetOptions(RoomActionData line)
    {
        RichText.Show(_action, line.GetEventString());
        _time.Text = Util.TimeAgo(line.time, extraShort: true);
        _cards.Cards = line.GetCardsString() ?? "";
        _cards.IsVisible = _cards.Cards.Length > 0;
        var spoken = line.Happened as ChatSaid;
        // For anything but a chat line spoken is null and the test is false, so the next line may
        // use spoken without a check.
        _voice.IsVisible = spoken?.VoiceId is { Length: > 0 };
        if (_voice.IsVisible) _voice.SetOptions(new CommentItemVoiceOptions(spoken!.VoiceId, spoken.VoiceSeconds, FeedTypes.PlayerChat));
        Classes.Set("began", line.Happened is HandBegan);
    }
}
