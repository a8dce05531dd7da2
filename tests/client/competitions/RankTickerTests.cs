using Avalonia.Controls;
using Quillmoor.Competitions;

namespace Quillmoor.Tests.Competitions;

public sealed class RankTickerTests
{
    /// <summary>The rankings name the players in their order, "X" is the own one. A way is "who from-between-to".</summary>
    [Theory]
    [InlineData("abcXef", "abXcef+", RankState.RankUp, "c", "b -1--1-0 X 1-0-1 c 0-1-2")] // past his neighbour, then the list follows
    [InlineData("aXb", "Xab+", RankState.RankUp, "a", "X 1-0-0 a 0-1-1 b 2-2-2")] // to the top, where the list ends
    [InlineData("abcdefX", "Xabcdef+", RankState.RankUp, "a", "X 2-0-0")] // far: to the edge of the window, which then follows
    // no two rows at one place
    [InlineData("abcdefghX", "abXcdefgh+", RankState.RankUp, "c", "b -3--3-0 X 2-0-1 c -3--1-2 f -1-0-3 g 0-1-4 h 1-2-5")]
    [InlineData("abcXef", "abXcef", RankState.RankUp, "c", "X 1-0-1 c 0-1-2")] // he has only lost less than another
    [InlineData("Xabcdef", "abcdXef", RankState.RankDown, null, "X 0-2-1")]
    [InlineData("aXb", "aXb", RankState.NoChange, null, "a 0-0-0 X 1-1-1 b 2-2-2")]
    [InlineData("aXb", "aXb+", RankState.PointsUp, null, "X 1-1-1")]
    [InlineData("ab", "ab", RankState.NoChange, null, "a 0-0-0 b 1-1-1")] // somebody who looks on
    [InlineData("aXb", "", RankState.NoChange, null, "")]
    public void Three_rows_show_what_has_changed(string before, string now, RankState state, string? passed, string ways)
    {
        var ticker = RankTicker.Of(_Ranking(before), _Ranking(now), "X");

        Assert.Equal((state, passed), (ticker.State, ticker.Passed));
        var seen = ticker.Rows.Select(way => $"{way.Now.UserId} {way.From}-{way.Between}-{way.To}").ToArray();
        foreach (var way in ways.Split(' ', StringSplitOptions.RemoveEmptyEntries).Chunk(2)) Assert.Contains(string.Join(' ', way), seen);
        Assert.All(Enumerable.Range(0, Math.Min(3, now.TrimEnd('+').Length)), row => Assert.Single(ticker.Rows, way => way.To == row));
    }

    [AvaloniaFact]
    public void Who_stands_in_a_ranking_changes_there_with_his_profile()
    {
        using var stage = new Stage();
        var (mina, name) = (new UserBase { userId = "7" }, new TextBlock());
        UserStore.instance.AddUser(mina);
        var row = Util.CreateInstance(R.data.competitions.RankTickerRow, stage.Root);
        var place = new RowPlayer(row, new Avatar(), name);
        place.Show("7");

        Assert.Equal("Mina", Renamed("Mina"));
        place.Forget();
        Assert.Equal("Mina", Renamed("Nobody"));
        place.Show("7");
        row.Destroy();
        Assert.Equal("Nobody", Renamed("Mina"));

        string? Renamed(string to)
        {
            mina.info.name = to;
            mina.Changed.Tell();
            return name.Text;
        }
    }

    static Standing[] _Ranking(string players)
    {
        var points = players.EndsWith('+') ? 200 : 100;
        return [.. players.TrimEnd('+').Index().Select(entry => new Standing($"{entry.Item}", entry.Index + 1, points))];
    }
}
