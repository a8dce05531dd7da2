namespace Quillmoor.Tests;

/// <summary>A screen on which nothing happens costs nothing: it asks for no frames. Once a second countdowns may change.</summary>
public class RestTests
{
    [AvaloniaFact]
    public void The_lobby_rests()
    {
        using var stage = new Stage();
        using var server = new ApiStub();
        var layers = new WindowLayers();
        stage.Root.Children.Add(layers);
        UIController.Init();
        SampleCatalogue.Load();
        LocalStore.instance.LoadUserLocalData("1");
        var main = new Main();
        main.Run(main.Tick);
        foreach (var mode in new[] { PokerLobbyModes.GameTypeSelector, PokerLobbyModes.TableSelector })
        {
            UIController.ShowPokerLobby(mode, forceQuitRoom: false);
            _CountFrames(stage, 5);

            Assert.InRange(_CountFrames(stage, 10), 0, 10);
        }

        main.Destroy();
        layers.Renew();
        UIController.Init();
        _ = new Items();
    }

    [AvaloniaFact]
    public void A_table_between_two_hands_rests()
    {
        using var stage = new Stage(() => new MainWindow());
        var table = stage.ShowSampleTable();
        var wasWon = false;
        while (table.winners.IsRunning || !wasWon)
        {
            stage.Pass(0.1);
            wasWon |= table.winners.IsRunning;
        }
        _CountFrames(stage, 2.5); // the line of the last event goes meanwhile

        Assert.InRange(_CountFrames(stage, 1), 0, 2);
    }

    /// <summary>Does what the window does: 60 frames a second while the clock says that something moves, and sleep otherwise.</summary>
    static int _CountFrames(Stage stage, double seconds)
    {
        var (frames, end) = (0, GameClock.Main.Real.Now.TotalSeconds + seconds);
        for (var left = seconds; left > 0.001; left = end - GameClock.Main.Real.Now.TotalSeconds)
        {
            if (GameClock.Main.IsMoving) frames++;
            stage.Pass(Math.Min(left, GameClock.Main.IsMoving ? 1 / 60.0 : GameClock.Main.UntilNextWait?.TotalSeconds ?? left));
        }
        return frames;
    }
}
