using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Net;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests.Competitions;

public sealed class ShowdownResultTests : IDisposable
{
    readonly Stage _stage = new();
    readonly ShowdownManager _manager = new();

    public ShowdownResultTests()
    {
        _stage.Root.Children.Add(new WindowLayers());
        _manager.Init();
        User.instance.userId = "1";
    }

    public void Dispose()
    {
        _manager.CleanUpEventListeners();
        _stage.Dispose();
    }

    [AvaloniaTheory]
    [InlineData(2, "r", 5, "BackToLobbyBtn")]
    [InlineData(4, "r", -30, "RejoinBtn")]
    [InlineData(-1, "r", 5, "BackToLobbyBtn")]
    [InlineData(7, "e", -30, "BackToLobbyBtn")] // the showdown is over: nobody joins it any more
    public void There_is_always_one_way_on(long rank, string status, int started, string way)
    {
        SharedState.Take(JsonNode.Parse($$"""{"_showdowns": [{"shdwid": "s1", "info": {"s": "{{status}}", "tr": {{(long)User.Now - started}} } }]}""")!.AsObject());

        UIController.ShowShowdowReward(rank, "s1");
        for (var i = 0; i < 8; i++) _stage.Pass(0.1);

        _stage.Shoot($"showdown-result-{rank}");
        var window = ShowdownGameResultWindowCtrl.instance!;
        Assert.Equal([way], window.GetVisualDescendants().OfType<Button>().Where(button => button.IsVisible).Select(button => button.Name));
        Assert.Equal(rank != -1, window.GetVisualDescendants().Single(part => part.Name == "RankPanel").IsVisible);
    }
}
