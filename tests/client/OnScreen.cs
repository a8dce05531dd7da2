using Avalonia;
using Avalonia.Controls;
using Avalonia.Interactivity;
using Quillmoor.Table;

namespace Quillmoor.Tests;

/// <summary>What tests do with a view on the screen.</summary>
static class OnScreen
{
    public static void Press(this Button button) => button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    public static Rect PlaceIn(this Visual part, Visual view) =>
        new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(view)!.Value);

    /// <summary>Opens a table that plays by itself in the window of the game.</summary>
    public static PokerRoomCtrl ShowSampleTable(this Stage stage) => ((MainWindow)stage.Window).ShowSampleTable();

    /// <summary>Tells a table what has happened there, as the server does.</summary>
    public static void Tell(this PokerRoomCtrl table, string happened) =>
        table.OnReplayRoomUpdate((JsonObject)JsonNode.Parse(happened)!);
}
