using Quillmoor.Guidance.Tutorial;
using static Quillmoor.Competitions.Tournaments.TournamentBase;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>Keeps the tournaments that the server has told of, and knows which one runs.</summary>
public sealed class TournamentManager
{
    /// <summary>What the hand has won is told first.</summary>
    const double AfterFirstPoints = 10;

    readonly Store<TournamentBase> _tournaments = new(_ => new TournamentBase());
    readonly Store<TournamentDivisionBase> _divisions = new(_ => new TournamentDivisionBase());
    readonly Store<TournamentMilestone> _milestones = new(_ => new TournamentMilestone());

    /// <summary>What was told of the current tournament last: which one it was, and its status.</summary>
    (string Id, string Status)? _told;

    public TournamentManager()
    {
        instance?.CleanUpEventListeners(); // the former player's
        instance = this;
    }

    public static TournamentManager instance { get; private set; } = new();

    /// <summary>The one that runs, or the last one until the next begins.</summary>
    public TournamentBase? currentTournament { get; private set; }

    /// <summary>The server has told something new of a tournament, a division or the milestones. Told once for each message.</summary>
    public Change Changed { get; } = new();

    /// <summary>It has started or ended.</summary>
    public Change OnTournamentStatusUpdate { get; } = new();

    public void Init()
    {
        _On("_trnm", news => _tournaments.Fill(news, "trnmid",
            (tournament, entry) => tournament.UpdateData(entry.Text("trnmid", ""), entry)));
        _On("_trnmdv", news => _divisions.Fill(news, "trnmdvid", (division, entry) => division.UpdateData(entry)));
        _On("_trnm_state", state =>
        {
            if (state is not JsonObject told) return;
            currentTournament = GetTournament(told.Text("trnmid") ?? told.Text("trnmid_last"));
        });
        _On("viewerPosition", position =>
        {
            if (position is JsonObject own && own.ContainsKey("trnmp")) currentTournament?.viewerPosition = own;
        });
        _On("_trnm_milestones", news => _milestones.Fill(news, "trnm_id",
            (milestone, entry) => milestone.UpdateData(entry.Text("trnm_id", ""), entry)));
        Changed.Listen(_TellStatus);
        SharedState.AskAgain.Listen(_AskAgain);
        SocketController.OnUserUpdate.Listen(_OnUserUpdate);
        Analytics.GetActiveTournament = () => currentTournament is { status: Running } tournament
            ? (tournament.tournamentId, tournament.itemConf?.name ?? "", tournament.timeStart)
            : null;
        if (Main.instance is { } main) main.OnTimerTick += OnTimerTick;
    }

    public void CleanUpEventListeners()
    {
        SharedState.AskAgain.Leave(_AskAgain);
        SocketController.OnUserUpdate.Leave(_OnUserUpdate);
        Analytics.GetActiveTournament = null;
        if (Main.instance is { } main) main.OnTimerTick -= OnTimerTick;
    }

    public TournamentBase? GetTournament(string? tournamentId) => _tournaments.Get(tournamentId);

    public TournamentDivisionBase? GetTournamentDivison(string? tournamentDivisionId) => _divisions.Get(tournamentDivisionId);

    public TournamentMilestone? GetTournamentMilestone(string? tournamentId) => _milestones.Get(tournamentId);

    /// <summary>Asks for a tournament and a division, or with "now" for the player's own. The callback comes in any case.</summary>
    public void FetchLatestTournamentData(string tournamentId, string divisionId, Action? callback) =>
        IO.Api("tournament/get", new() { ["trnmid"] = tournamentId, ["trnmdvid"] = divisionId }, _ => callback?.Invoke(), User.Signed);

    /// <summary>Puts a newcomer into a division before his first hand. It is tried once: his first table waits for it.</summary>
    public void TriggerTournamentAutoJoin(Action<bool> callback) =>
        IO.Api("tournament/auto_join", null, reply => callback(reply.IsDone),
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0, autoReconnectCount = IO.MAX_AUTO_RETRY });

    /// <summary>The ladder of the player's league.</summary>
    public MilestoneStep[] GetMilestones() => MilestoneStep.Of(
        User.instance.GetTournamentLeague(),
        User.instance.stats.tournamentPoints, User.instance.stats.tournamentWinCount,
        GetTournamentMilestone(currentTournament?.tournamentId), currentTournament?.status == Running);

    /// <summary>How many milestones wait to be collected.</summary>
    public int GetMilestoneRewardCollectCount() => GetMilestones().Count(step => step.IsReached && !step.IsCollected);

    void _On(string key, Action<JsonNode> read) => SharedState.On(key, news =>
    {
        read(news);
        SharedState.Tell(Changed);
    });

    void _AskAgain()
    {
        if (currentTournament is not null) FetchLatestTournamentData("now", "now", null);
    }

    void _OnUserUpdate(SocketResponse response)
    {
        if (response.json is not { } json || json.Text("trnmdv") is not { } id) return;
        switch (json.Text("a"))
        {
            case "trnm_dv_eoh" when GetTournamentDivison(id) is { } division: SharedState.WhenSeen(() => _TakeRanks(division, json)); break;
            case "trnm_dv_assigned":
                FetchLatestTournamentData(json.Text("trnmid", "now"), id, () => _Join(id));
                break;
        }
    }

    /// <summary>The server has put the player into a division.</summary>
    void _Join(string divisionId)
    {
        if (instance != this || GetTournamentDivison(divisionId) is not { } joined) return;
        User.instance.info.UpdateData(new JsonObject { ["trnmdv"] = divisionId });
        SharedState.Tell(Changed);
        var message = Term("tournament/toast_joined", ("division", RichText.Escape(joined.GetDivisionNameFull(" - "))));
        UIController.ShowSideInPanelTournament(message, AfterFirstPoints, joined.leagueItemConf);
    }

    void _TakeRanks(TournamentDivisionBase division, JsonObject json)
    {
        division.UpdateData(json);
        _divisions.Note(division);
        SharedState.Tell(Changed);
    }

    /// <summary>Start and end are seen at once; the server says the same a moment later.</summary>
    internal void OnTimerTick()
    {
        if (currentTournament is not { } tournament) return;
        var isStart = tournament.status == Coming && tournament.GetTimeTillStart() < 0;
        if (!isStart && !(tournament.status == Running && tournament.GetTimeTillEnd() < 0)) return;
        tournament.status = isStart ? Running : Ended;
        SharedState.Tell(Changed);
    }

    /// <summary>
    /// Start and end are told once, whoever has noticed them first: the clock or the server. What the player finds when he comes
    /// is no news.
    /// </summary>
    void _TellStatus()
    {
        if (currentTournament is not { } tournament || _told == (tournament.tournamentId, tournament.status)) return;
        var isNews = _told is not null;
        _told = (tournament.tournamentId, tournament.status);
        if (!isNews || !tournament.HasBegun) return;
        OnTournamentStatusUpdate.Tell();
        var isStart = tournament.status == Running;
        if (!isStart && TutorialManager.instance?.IsTutorialActive() == true) return;
        UIController.ShowSideInPanelTournament(Term(isStart ? "tournament/toast_started" : "tournament/toast_finished"), 0, null);
    }
}

public static class TournamentUser
{
    /// <summary>The division that a player is in, as long as there is a tournament that has started.</summary>
    public static TournamentDivisionBase? GetTournamentDivision(this UserBase user)
    {
        var manager = TournamentManager.instance;
        return manager.currentTournament is { HasBegun: true } ? manager.GetTournamentDivison(user.info.tournamentDivisionId) : null;
    }

    /// <summary>The league of his division; without one, the league that he has reached.</summary>
    public static Items.ItemConf? GetTournamentLeague(this UserBase user) =>
        user.GetTournamentDivision()?.leagueItemConf ?? user.info.tournamentLeagueItemConf;
}
