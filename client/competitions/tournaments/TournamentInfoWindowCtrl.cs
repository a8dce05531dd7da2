/*
 * Shows the leagues in the order of their emblems, with the totals of the tournament and the
 * details of one chosen league. It is drawn twice: at once from what the client knows, and again
 * when the server's reply brings the sizes of the leagues. Until then _sizes is null, and the
 * counts and the prize stay hidden. A click on a step comes back through Choose, which redraws
 * only the details.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Tournaments;

public sealed record TournamentInfoWindowOptions : ClosableWindowOptions;

/// <summary>The leagues as a staircase. The one that is chosen tells in the corner what it gives.</summary>
public sealed class TournamentInfoWindowCtrl : ClosableWindowCtrl<TournamentInfoWindowOptions>
{
    [Part] readonly TextBlock _timerLabel = null!;
    [Part] readonly Control _heatModeFire = null!;
    [Part] readonly TextBlock _playerCount = null!;
    [Part] readonly Control _prizePlace = null!;
    [Part] readonly TextBlock _prize = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _leagueName = null!;
    [Part] readonly TextBlock _leagueSize = null!;
    [Part] readonly TextBlock _anyTimeBonus = null!;
    [Part] readonly TextBlock _dailyStreak = null!;
    [Part] readonly TextBlock _dailyChallenge = null!;
    [Part] readonly TextBlock _mobGift = null!;
    [Part] readonly TextBlock _inAppPurchase = null!;

    JsonObject? _sizes;
    Items.ItemConf? _chosen;

    public static TournamentInfoWindowCtrl? instance => Shown<TournamentInfoWindowCtrl>();

    (TextBlock Label, string Field)[] _Gains =>
    [
        (_anyTimeBonus, "bp_ab"), (_dailyStreak, "bp_ds"), (_dailyChallenge, "bp_dt"),
        (_mobGift, "bp_mg"), (_inAppPurchase, "bp_iap"),
    ];

    /// <summary>Shows what a league gives.</summary>
    public void Choose(Items.ItemConf league)
    {
        _chosen = league;
        _RenderChosen();
    }

    protected override void _SetOptions(TournamentInfoWindowOptions options)
    {
        Follow(Main.instance?.Second, _OnTimerTick);
        // Fills the timer now, so that it isn't blank until the first tick.
        _OnTimerTick();
        // Set before the first drawing, so the player's own league is the one described. The reply
        // doesn't touch it, so a choice made while waiting stays.
        _chosen = User.instance.info.tournamentLeagueItemConf;
        _Render();
        if (TournamentManager.instance.currentTournament is not { } tournament) return;
        IO.Api("tournament/get_tournament_data", new() { ["trnmid"] = tournament.tournamentId }, reply =>
        {
            // The window may have been closed while the request was under way. After a failed
            // request the first drawing stays, without sizes.
            if (IsDestroyed || !reply.IsDone) return;
            _sizes = reply.json?["data"] as JsonObject;
            _Render();
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });
    }

    void _OnTimerTick()
    {
        _timerLabel.Text = TournamentTexts.TimeOf(TournamentManager.instance.currentTournament);
        _heatModeFire.IsVisible = TournamentManager.instance.currentTournament?.IsHeatMode() == true;
    }

    void _Render()
    {
        var group = Items.instance.GetGroup("TOURNAMENT_LEAGUES");
        Items.ItemConf[] leagues = group is null ? [] : [.. group.itemNameIndex.Values.OrderBy(TournamentTexts.EmblemOf)];
        // Sum passes over nulls and gives 0 when there is nothing else, so it is _TextOf that
        // keeps a total of 0 from showing before the sizes are there.
        _playerCount.Text = _TextOf(leagues.Sum(league => _SizeOf(league, "p")), leagues.Sum(league => _SizeOf(league, "dv")));
        // Counts as 0 until the sizes have come, which hides the prize along with the other
        // figures.
        var pool = _sizes is null ? 0 : TournamentManager.instance.currentTournament?.GetTotalPoolCash() ?? 0;
        (_prizePlace.IsVisible, _prize.Text) = (pool > 0, $"{pool:N0}");
        _list.RenderItems(new DataListOptions
        {
            items = [.. leagues.Select(league => new TournamentInfoItemOptions(league, _SizeOf(league, "p")))],
            componentTemplate = R.data.tournament.TournamentInfoItem,
        });
        _RenderChosen();
    }

    void _RenderChosen()
    {
        // A player without a league has nothing chosen, and the corner stays as it is until he
        // clicks a step.
        if (_chosen is not { } league) return;
        _leagueName.Text = TournamentTexts.LeagueName(league);
        _leagueSize.Text = _TextOf(_SizeOf(league, "p"), _SizeOf(league, "dv"));
        foreach (var (label, field) in _Gains) label.Text = TournamentInfoItemCtrl.Percent(league, field);
    }

    string _TextOf(long? players, long? divisions) => _sizes is null
        ? ""
        : Term("tournament/league_size", ("players", $"{players:N0}"), ("divisions", $"{divisions:N0}"));

    /// <summary>
    /// The reply is keyed by the league's name; "p" holds its players and "dv" its divisions.
    /// </summary>
    long? _SizeOf(Items.ItemConf league, string what) => _sizes?[league.name].Long(what);
}
