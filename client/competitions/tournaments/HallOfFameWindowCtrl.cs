/*
 * Pages through finished tournaments by running number, with one tab for players and one for
 * clubs. Arrows, tabs and the options all lead to _Show, which draws a stored record at once or
 * clears the page and asks the server. The pair of number and tab is the key of _records and also
 * tells whether a late reply still belongs to the page in view. _Render fills the figures, the
 * podium and the list from one record, and copes with none.
 */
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
    /// <summary>
    /// Clubs is the index of the clubs tab; PlayersInDivision turns a count of divisions into a
    /// count of players.
    /// </summary>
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
    /// <summary>
    /// The running number of the page in view. _Share and the arrows read it, and replies are
    /// checked against it.
    /// </summary>
    int _shown;

    public static HallOfFameWindowCtrl? instance => Shown<HallOfFameWindowCtrl>();

    /// <summary>
    /// The highest number that can be shown. With a tournamentCount of 12 it is 12 once that
    /// tournament has ended and 11 before; with no current tournament it is 0.
    /// </summary>
    static int _Last
    {
        get
        {
            if (TournamentManager.instance.currentTournament is not { } tournament) return 0;
            return tournament.status == TournamentBase.Ended ? tournament.tournamentCount : tournament.tournamentCount - 1;
        }
    }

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
        // A number beyond the last finished tournament is cut down: 15 becomes 11 when _Last is
        // 11. Zero and -1 mean the last one.
        _shown = options.tournamentId > 0 ? Math.Min(options.tournamentId, _Last) : _Last;
        // Choosing the clubs tab reaches _Show through SelectionChanged, so only the other branch
        // calls it directly; otherwise the page would be asked for twice.
        if (options.selectedTab == "clan") _tabs.SelectedIndex = Clubs;
        else _Show(_shown);
        // When a tournament ends _Last grows, so the next arrow may have to come alive. The page
        // in view stays.
        Follow(TournamentManager.instance.OnTournamentStatusUpdate, _ShowArrows);
    }

    /// <summary>Tells others who has won.</summary>
    void _Share()
    {
        var (page, text) = _tabs.SelectedIndex == Clubs
            ? ("ClanHallOfFame", "DYNAMIC_LINK_CLAN_HOF")
            : ("TournamentHallOfFame", "DYNAMIC_LINK_TRNM_HOF");
        // The link carries the page name and the number in view, so it leads to this same
        // tournament and not to the latest.
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/{page}/{_shown}";
        ShareMessage.Read(LocalizationHandler.GetLanguage(text), link).Send("flier/link_copied", isInvitation: false);
        Analytics.TrackViralityEvent(page, "ShareButtonPress", "request");
    }

    void _Show(int number)
    {
        _shown = number;
        _ShowArrows();
        // Fixed here for the reply below: number 7 on the clubs tab is (7, true), a different
        // record from (7, false).
        var shown = (number, IsOfClubs: _tabs.SelectedIndex == Clubs);
        if (_records.TryGetValue(shown, out var known))
        {
            _Render(known, shown.IsOfClubs);
            return;
        }
        // Clears the former page while the request is under way, so its winners do not stand under
        // the new number.
        _Render(null, shown.IsOfClubs);
        var path = shown.IsOfClubs ? "tournament_clan/get_hall_of_fame" : "tournament/get_hall_of_fame";
        IO.Api(path, new() { ["trnmc"] = $"{number}" }, reply =>
        {
            // Stored before the check below, so a reply that comes too late for its page still
            // spares a request when he returns. A reply without data stores nothing and the page
            // is asked for again next time.
            if (reply.json?["data"] is JsonObject record) _records[shown] = record;
            if (IsDestroyed || shown != (_shown, _tabs.SelectedIndex == Clubs)) return; // by now he looks at another one
            // Read from the store and not from the reply: paging away and back can send two
            // requests, and if the second fails the record of the first is still found.
            var found = _records.GetValueOrDefault(shown);
            _Render(found, shown.IsOfClubs);
            // Must come after _Render, which empties the message.
            _message.Text = found?["winners"] is JsonArray { Count: > 0 } ? "" : Term("tournament/trnmt_hall_of_fame_nodata");
        }, User.Signed);
    }

    /// <summary>
    /// Number 1 is the first page and _Last the final one, so _Show needs no range check of its own
    /// for the arrows.
    /// </summary>
    void _ShowArrows() => (_previousButton.IsEnabled, _nextButton.IsEnabled) = (_shown > 1, _shown < _Last);

    void _Render(JsonObject? record, bool isOfClubs)
    {
        _message.Text = "";
        // A missing record or item id gives no type, and the prizes below are then null too.
        var type = record?.Int("item_id", 0) is > 0 and var id ? Items.instance.GetItem(id) : null;
        _tournamentName.Text = TournamentTexts.NumberedName(type, $"{_shown:N0}");
        _endedAgo.Text = record is null ? "" : Term("tournament/ended_ago", ("time", Util.TimeAgo(record.Long("te", 0))));
        var figures = record?["atomic"] as JsonObject;
        var divisions = figures?.Long("dvc", 0);
        _participationLabel.Text = Term(isOfClubs ? "common/clubs_label" : "common/players_label");
        // Players are not counted but reckoned from full divisions: 4 divisions read as 120. A
        // null count stays null through the product and is written as a dash.
        _participationCount.Text = _Written(isOfClubs ? figures?.Long("clc", 0) : divisions * PlayersInDivision);
        _divisionPlace.IsVisible = !isOfClubs;
        _divisionCount.Text = _Written(divisions);
        // the tournament itself gives chips besides what was earned
        var (given, currency) = isOfClubs ? (type?.Prizes["dbcup"], "cc") : (type?.Prizes["dbup"], "c");
        // If the record has no figures the sum is null and shows a dash, not the given part alone.
        // With 5,000 earned and 1,000 given it shows 6,000.
        _prizePool.Text = _Written(figures?.Long(currency, 0) + given.Long(currency, 0));

        // Keeps the order of the reply, and that order, not the rank field, decides who stands on
        // which step. Entries that are not objects are dropped.
        var winners = (record?["winners"] as JsonArray ?? []).OfType<JsonObject>().Select(_ReadWinner).ToArray();
        LeaderboardWinnerItemCtrl[] steps = [_first, _second, _third];
        foreach (var (index, step) in steps.Index())
        {
            // With fewer than three winners the remaining steps get null, which must still be
            // passed on so that they do not keep winners of the former page.
            var winner = winners.ElementAtOrDefault(index);
            // For clubs Row.UserId holds the club's id, as _ReadWinner put it there.
            if (isOfClubs && winner is not null) step.Show(_PlaceOf(winner), ClanStore.instance.GetClan(winner.Row.UserId));
            else step.Show(winner is null ? null : _PlaceOf(winner));
        }
        // The two templates take different options: club rows need the leaderboard form from
        // _PlaceOf, player rows take the HallOfFameItemOptions as they are.
        _list.RenderItems(isOfClubs
            ? new DataListOptions { items = [.. winners.Select(_PlaceOf)], componentTemplate = R.data.clan.ClanLeaderboardItem }
            : new DataListOptions { items = winners, componentTemplate = R.data.tournament.HallOfFameItem });
    }

    static string _Written(long? figure) => figure?.ToString("N0") ?? "–";

    static HallOfFameItemOptions _ReadWinner(JsonObject winner)
    {
        // Players come with "uid" and clubs with "clid"; whichever is there becomes the row's id.
        // The row's value is the prize, and _PlaceOf later swaps it with the points.
        var place = new BoardRow(winner.Text("uid", winner.Text("clid", "")), winner.Int("r", 0), winner.Long("c", 0));
        var stats = winner["stats"] as JsonObject ?? [];
        return new(place, stats.Long("p", 0), stats.Long("trnmwc", 0))
        {
            WinsByKind = TournamentTexts.WinsByKind(
                stats.Long("trnmwc_clc", 0), stats.Long("trnmwc_sng", 0), stats.Long("trnmwc_shdw", 0)),
            Extra = RankExtra.Of(winner["dbiu"] as JsonObject),
        };
    }

    /// <summary>The points are the figure that counts, and the chips the prize.</summary>
    static EnhancedLeaderboardItemOptions _PlaceOf(HallOfFameItemOptions winner) =>
        new(winner.Row with { Value = winner.Points, Wins = winner.Wins }, winner.Row.Value) { Extra = winner.Extra };
}
