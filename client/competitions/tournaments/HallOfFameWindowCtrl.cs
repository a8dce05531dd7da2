using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Competitions.Tournaments;

public sealed record HallOfFameWindowOptions : ClosableWindowOptions
{
    /// <summary>The running number of a tournament, -1 for the last one that is over.</summary>
    public int tournamentId { get; init; } = -1;

    /// <summary>"world" for the players, "clan" for the clubs.</summary>
    public string selectedTab { get; init; } = "world";
}

/// <summary>The players and the clubs that have won past tournaments, week by week.</summary>
public sealed class HallOfFameWindowCtrl : ClosableWindowCtrl<HallOfFameWindowOptions>
{
    const int Clubs = 1, PlayersInDivision = 30;

    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly Button _previousButton = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly TextBlock _tournamentName = null!;
    [Part] readonly TextBlock _endedAgo = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _first = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _second = null!;
    [Part] readonly LeaderboardWinnerItemCtrl _third = null!;
    [Part] readonly TextBlock _participationLabel = null!;
    [Part] readonly TextBlock _participationCount = null!;
    [Part] readonly Control _divisionPlace = null!;
    [Part] readonly TextBlock _divisionCount = null!;
    [Part] readonly Button _shareButton = null!;
    [Part] readonly TextBlock _prizePool = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _message = null!;

    // what came once never changes; a failure is not kept
    readonly Dictionary<(int Number, bool IsOfClubs), JsonObject> _records = [];
    int _shown;

    public static HallOfFameWindowCtrl? instance => Shown<HallOfFameWindowCtrl>();

    static int _Last => TournamentManager.instance.currentTournament is { } tournament ? tournament.tournamentCount - (tournament.status == "e" ? 0 : 1) : 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        _previousButton.Click += (_, _) => _Show(_shown - 1);
        _nextButton.Click += (_, _) => _Show(_shown + 1);
        _tabs.SelectionChanged += (_, _) => _Show(_shown);
        _shareButton.Click += (_, _) => _Share();
        _shareButton.IsVisible = Util.CanShareLink();
    }

    protected override void _SetOptions(HallOfFameWindowOptions options)
    {
        _shown = options.tournamentId > 0 ? Math.Min(options.tournamentId, _Last) : _Last;
        if (options.selectedTab == "clan") _tabs.SelectedIndex = Clubs;
        else _Show(_shown);
        Follow(TournamentManager.instance.OnTournamentStatusUpdate, _ShowArrows);
    }

    /// <summary>Tells others who has won.</summary>
    void _Share()
    {
        var (page, text) = _tabs.SelectedIndex == Clubs ? ("ClanHallOfFame", "DYNAMIC_LINK_CLAN_HOF") : ("TournamentHallOfFame", "DYNAMIC_LINK_TRNM_HOF");
        ShareMessage.Read(LocalizationHandler.GetLanguage(text), $"{__Config.apiPath}{__Config.deepLinkPath}/{page}/{_shown}").Send("flier/link_copied", isInvitation: false);
        Analytics.TrackViralityEvent(page, "ShareButtonPress", "request");
    }

    void _Show(int number)
    {
        _shown = number;
        _ShowArrows();
        var shown = (number, IsOfClubs: _tabs.SelectedIndex == Clubs);
        if (_records.TryGetValue(shown, out var known))
        {
            _Render(known, shown.IsOfClubs);
            return;
        }
        _Render(null, shown.IsOfClubs);
        IO.Api(shown.IsOfClubs ? "tournament_clan/get_hall_of_fame" : "tournament/get_hall_of_fame", new() { ["trnmc"] = $"{number}" }, reply =>
        {
            if (reply.json?["data"] is JsonObject record) _records[shown] = record;
            if (IsDestroyed || shown != (_shown, _tabs.SelectedIndex == Clubs)) return; // by now he looks at another one
            var found = _records.GetValueOrDefault(shown);
            _Render(found, shown.IsOfClubs);
            _message.Text = found?["winners"] is JsonArray { Count: > 0 } ? "" : Term("tournament/trnmt_hall_of_fame_nodata");
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
    }

    void _ShowArrows() => (_previousButton.IsEnabled, _nextButton.IsEnabled) = (_shown > 1, _shown < _Last);

    void _Render(JsonObject? record, bool isOfClubs)
    {
        _message.Text = "";
        var type = record?.Int("item_id", 0) is > 0 and var id ? Items.instance.GetItem(id) : null;
        _tournamentName.Text = TournamentTexts.NumberedName(type, $"{_shown:N0}");
        _endedAgo.Text = record is null ? "" : Term("tournament/ended_ago", ("time", Util.TimeAgo(record.Long("te", 0))));
        var figures = record?["atomic"] as JsonObject;
        _participationLabel.Text = Term(isOfClubs ? "common/clubs_label" : "common/players_label");
        _participationCount.Text = figures is null ? "–" : (isOfClubs ? figures.Long("clc", 0) : figures.Long("dvc", 0) * PlayersInDivision).ToString("N0");
        _divisionPlace.IsVisible = !isOfClubs;
        _divisionCount.Text = figures is null ? "–" : figures.Long("dvc", 0).ToString("N0");
        // the tournament itself gives chips besides what was earned
        var (given, currency) = isOfClubs ? (type?.data["OW"]?["dbcup"], "cc") : (type?.data["OW"]?["dbup"], "c");
        _prizePool.Text = figures is null ? "–" : (figures.Long(currency, 0) + given.WholeNumber(currency, 0)).ToString("N0");
        HallOfFameItemOptions[] winners = [.. (record?["winners"] as JsonArray ?? []).OfType<JsonObject>().Select(winner => new HallOfFameItemOptions(
            new BoardRow(winner.Text("uid", winner.Text("clid", "")), winner.Int("r", 0), winner.Long("c", 0)),
            (winner["stats"] as JsonObject)?.Long("p", 0) ?? 0, (winner["stats"] as JsonObject)?.Long("trnmwc", 0) ?? 0) { Extra = RankExtra.Of(winner["dbiu"] as JsonObject) })];
        foreach (var (step, index) in new[] { (_first, 0), (_second, 1), (_third, 2) })
        {
            var (winner, extra) = (winners.ElementAtOrDefault(index)?.Row, winners.ElementAtOrDefault(index)?.Extra ?? default);
            if (isOfClubs && winner is not null) step.Show(winner, ClanStore.instance.GetClan(winner.UserId));
            else step.Show(winner, _ => extra);
        }
        _list.RenderItems(isOfClubs
            ? new DataListOptions { items = [.. winners.Select(club => new EnhancedLeaderboardItemOptions(club.Row with { Value = club.Points, Wins = club.Wins }, club.Row.Value))], componentTemplate = R.data.clan.ClanLeaderboardItem }
            : new DataListOptions { items = [.. winners], componentTemplate = R.data.tournament.HallOfFameItem });
    }
}
