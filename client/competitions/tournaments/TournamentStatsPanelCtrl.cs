/*
 * Shows the player's standing in his division and in the world, with the prizes that go with it.
 * _SetOptions has _Render run on changes of the tournament or of the user's info, and draws once
 * itself. _Render first looks for a reason why there is nothing to show; if it finds one, it shows
 * that message and stops. Otherwise it fills in the division's figures and leaves the world's to
 * _RenderWorld. The panel keeps no data between calls, so each one reads the current state anew.
 */
using Avalonia.Controls;
using Quillmoor.Economy.Inventory;
using static Quillmoor.Competitions.Tournaments.TournamentBase;

namespace Quillmoor.Competitions.Tournaments;

public sealed record TournamentStatsPanelOptions : MetroWidgetItemOptions
{
    /// <summary>None for the current one.</summary>
    public TournamentBase? tournament { get; init; }
}

/// <summary>Where the player stands in his division and in the world, and what that would win.</summary>
public sealed class TournamentStatsPanelCtrl : MetroWidgetItemCtrl<TournamentStatsPanelOptions>
{
    [Part] readonly TextBlock _deActiveInfo = null!;
    [Part] readonly Control _activePanel = null!;
    [Part] readonly Button _divisionButton = null!;
    [Part] readonly Button _worldButton = null!;
    [Part] readonly TextBlock _divisionRank = null!;
    [Part] readonly TextBlock _divisionReward = null!;
    [Part] readonly TextBlock _worldRank = null!;
    [Part] readonly TextBlock _worldReward = null!;
    [Part] readonly TextBlock _points = null!;
    [Part] readonly TextBlock _wins = null!;
    [Part] readonly TextBlock _winInfo = null!;
    [Part] readonly TextBlock _milestoneRewardText = null!;
    [Part] readonly Control _worldExtraRewards = null!;
    [Part] readonly TextBlock _worldExtraRewardsList = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;
    [Part] readonly Control _blockedTournamentPointsPanel = null!;
    [Part] readonly TextBlock _blockedTournamentPointsMsg = null!;
    [Part] readonly Button _fairPlayInfoButton = null!;

    static string _None => "–";

    /// <summary>
    /// Looked up at each use, so a panel without a tournament in its options moves on when the
    /// manager's current one changes.
    /// </summary>
    TournamentBase? _Tournament => Options?.tournament ?? TournamentManager.instance.currentTournament;

    protected override void OnCreated()
    {
        _divisionButton.Click += (_, _) => TournamentWindowCtrl.instance?.ShowTab("division");
        _worldButton.Click += (_, _) => TournamentWindowCtrl.instance?.ShowTab("world");
        _fairPlayInfoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("FAIR_PLAY_TRNM_INFO");
    }

    protected override void _SetOptions(TournamentStatsPanelOptions options)
    {
        Follow(TournamentManager.instance.Changed, _Render);
        Follow(User.instance.InfoChanged, _Render);
        _Render();
    }

    void _Render()
    {
        var (tournament, division) = (_Tournament, User.instance.GetTournamentDivision());
        var own = division?.GetMemberInfo(User.instance.userId);
        // The order of the cases matters: each one relies on those above having ruled out a
        // missing tournament or one that hasn't begun. A null message therefore proves that
        // tournament, division and own are all present, which the "!" marks further down depend
        // on.
        var message = tournament switch
        {
            null => "tournament/wait_for_nxt_trnmt",
            { HasBegun: false } => "tournament/waiting_for_tournament",
            _ when division is null => tournament.status == Running ? "tournament/trnmt_msg_label_1" : "tournament/wait_for_nxt_trnmt",
            _ => own is null ? "tournament/stats_not_available" : null,
        };
        (_deActiveInfo.IsVisible, _deActiveInfo.Text) = (message is not null, message is null ? "" : Term(message));
        _activePanel.IsVisible = _winInfo.IsVisible = _milestoneRewardText.IsVisible = message is null;
        // Called before the early return, because a locked player must see the notice even when
        // there are no figures to show.
        _RenderFairPlayInfo(message is null);
        if (message is not null)
        {
            // _RenderWorld, which otherwise decides on this box, isn't reached from here, so
            // extras of an earlier drawing would stay in view.
            _worldExtraRewards.IsVisible = false;
            return;
        }

        (_divisionRank.Text, _points.Text, _wins.Text) = ($"{own!.rank:N0}", $"{own.points:N0}", $"{own.winCount:N0}");
        _divisionReward.Text = TournamentTexts.DivisionPrize(own.divisonBonus, tournament);
        _winInfo.Text = TournamentTexts.WinsByKind(own.winCount_Classic, own.winCount_SitNGo, own.winCount_Showdown);
        // The last collected step in the manager's order counts. If steps 1 and 2 of five are
        // collected, the reward of step 2 is shown; if none is, the line is hidden again.
        var best = TournamentManager.instance.GetMilestones().LastOrDefault(step => step.IsCollected);
        _milestoneRewardText.IsVisible = best is not null;
        if (best?.Reward is { Count: > 0 } reward)
            RichText.Show(_milestoneRewardText, Term("tournament/milestone_reward_user", ("0", Util.SerializeRewards(reward))));
        _RenderWorld(tournament!);
    }

    /// <summary>While it runs, what the place would win; after its end, what it has won.</summary>
    void _RenderWorld(TournamentBase tournament)
    {
        // Stays null while the tournament runs, and also after its end until the user's info holds
        // the reward for this very tournament.
        var result = tournament.status == Ended ? User.instance.info.GetLatestTournamentWorldReward(tournament.tournamentId) : null;
        // A stored result comes first, then the live position, then 0 for no rank. A running
        // tournament with "pos" 12 gives 12; an ended one without a result gives 0, as the live
        // position is no longer used.
        var rank = (int)(result?.Long("rnk", 0) ?? (tournament.status == Running ? tournament.viewerPosition?.Long("pos", 0) : null) ?? 0);
        // With a result the amount actually won is shown, even if it is 0. Without one it is
        // worked out from the rank, and rank 0 is never looked up.
        var prize = result?.Long("c", 0) ?? (rank > 0 ? tournament.GetWorldBonusCash(rank) : 0);
        // Ended but without a result means that the ranks are still being settled, so both texts
        // say so instead of showing a dash.
        var isCounted = tournament.status == Ended && result is null;
        if (isCounted) _worldRank.Text = _worldReward.Text = Term("common/processing");
        else (_worldRank.Text, _worldReward.Text) = (rank > 0 ? $"{rank:N0}" : _None, prize > 0 ? Util.FormatNumber(prize) : _None);

        var type = $"{tournament.itemConf?.itemId}";
        var won = rank > 0 ? InventoryController.instance.GetTournamentInventoryReward(type, rank) : [];
        // The reward keys carry an "item:" prefix: "item:57" becomes "57". What is left must be a
        // whole number, since int.Parse below throws on anything else.
        var rings = won.Select(ring => ring.Key.Replace("item:", "")).ToArray();
        // As with the chips, extras come from the result once there is one, and are only forecast
        // from the rank before that.
        var extras = Util.SerializeRewards(result is null && rank > 0
            ? tournament.GetExtraRewards(rank)
            : result?["dbupe"] as JsonObject);
        RichText.Show(_worldExtraRewardsList, extras);
        _worldExtraRewardsList.IsVisible = extras.Length > 0;
        _worldExtraRewards.IsVisible = rings.Length > 0 || extras.Length > 0;
        // Called with an empty list too, so that rings of an earlier rank aren't left standing.
        _inventoryList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.tournament.TournamentInventoryItem,
            itemsList = [.. rings.Select(ring => new InventoryItemBaseOptions { inventoryItemId = int.Parse(ring), groupId = type })],
        });
    }

    void _RenderFairPlayInfo(bool isPlaying)
    {
        var isLocked = User.instance.info.tournamentLock == 1;
        // "&&" binds before "||": a lock shows the panel in every case, while missing fair play
        // shows it only when the player has figures to see.
        _blockedTournamentPointsPanel.IsVisible = isLocked || isPlaying && !User.instance.info.IsUserPlayingFairPlay();
        _blockedTournamentPointsMsg.Text = Term(isLocked ? "tournamentstats/not_fair_play_dev" : "tournamentstats/not_fair_play_all_fold");
    }
}
