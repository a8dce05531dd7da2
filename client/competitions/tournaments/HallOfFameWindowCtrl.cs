using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Competitions.Boards;
using Quillmoor.Table;

namespace Quillmoor.Competitions.Tournaments;

public sealed record HallOfFameWindowOptions : ClosableWindowOptions
{
    /// <summary>The running number of a tournament, -1 for the last one that is over.</summary>
    public int tournamentId { get; init; } = -1;
}

/// <summary>The winners of past tournaments, week by week.</summary>
public sealed class HallOfFameWindowCtrl : ClosableWindowCtrl<HallOfFameWindowOptions>
{
    const int Podium = 3;

    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly Button _previousButton = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly TextBlock _tournamentName = null!;
    [Part] readonly TextBlock _endedAgo = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _first = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _second = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _third = null!;
    [Part] readonly TextBlock _divisionCount = null!;
    [Part] readonly TextBlock _prizePool = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _message = null!;

    // what came once never changes; a failure is not kept
    readonly Dictionary<int, JsonObject> _records = [];
    int _shown;

    public static HallOfFameWindowCtrl? instance => Shown<HallOfFameWindowCtrl>();

    static int _Last => TournamentManager.instance.currentTournament is { } tournament ? tournament.tournamentCount - (tournament.status == "e" ? 0 : 1) : 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        _previousButton.Click += (_, _) => _Show(_shown - 1);
        _nextButton.Click += (_, _) => _Show(_shown + 1);
        _tabs.SelectionChanged += (_, _) =>
        {
            if (_tabs.SelectedIndex <= 0) return;
            UIController.NotBuilt("ClanTournamentHallOfFame");
            _tabs.SelectedIndex = 0;
        };
    }

    protected override void _SetOptions(HallOfFameWindowOptions options)
    {
        Follow(PokerRoomCtrl.OnViewerAsked, Close);
        _Show(options.tournamentId > 0 ? Math.Min(options.tournamentId, _Last) : _Last);
    }

    void _Show(int number)
    {
        _shown = number;
        _previousButton.IsEnabled = number > 1;
        _nextButton.IsEnabled = number < _Last;
        _tournamentName.Text = $"{Term("tournament/trnmt_txt")} {number:N0}";
        if (_records.TryGetValue(number, out var known))
        {
            _Render(known);
            return;
        }
        _Render(null);
        IO.Api("tournament/get_hall_of_fame", new() { ["trnmc"] = $"{number}" }, reply =>
        {
            if (reply.json?["data"] is JsonObject record) _records[number] = record;
            if (IsDestroyed || _shown != number) return; // by now he looks at another one
            _Render(_records.GetValueOrDefault(number));
            _message.Text = _records.ContainsKey(number) ? "" : Term("tournament/trnmt_hall_of_fame_nodata");
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
    }

    void _Render(JsonObject? record)
    {
        _message.Text = "";
        _endedAgo.Text = record is null ? "" : Term("tournament/ended_ago", ("time", Util.TimeAgo(record.Long("te", 0))));
        var figures = record?["atomic"] as JsonObject;
        _divisionCount.Text = figures is null ? "–" : figures.Long("dvc", 0).ToString("N0");
        _prizePool.Text = figures is null ? "–" : figures.Long("c", 0).ToString("N0");
        HallOfFameItemOptions[] winners = [.. (record?["winners"] as JsonArray ?? []).OfType<JsonObject>().Select(winner => new HallOfFameItemOptions(
            new BoardRow(winner.Text("uid", ""), winner.Int("r", 0), winner.Long("c", 0)),
            (winner["stats"] as JsonObject)?.Long("p", 0) ?? 0, (winner["stats"] as JsonObject)?.Long("trnmwc", 0) ?? 0))];
        foreach (var (step, index) in new[] { (_first, 0), (_second, 1), (_third, 2) }) step.Show(winners.ElementAtOrDefault(index)?.Row);
        _list.RenderItems(new DataListOptions { items = [.. winners.Skip(Podium)], componentTemplate = R.data.tournament.HallOfFameItem });
    }
}
