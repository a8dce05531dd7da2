using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;
using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>Keeps all showdowns that the server has told of, follows them, and leads the player into their tables.</summary>
public sealed class ShowdownManager
{
    const double JoinNoticeDelay = 1.5, TableDelay = 0.6;

    /// <summary>Its reply brings all members of a showdown; others bring only some.</summary>
    const string Whole = "showdown/get";

    /// <summary>Its reply names all that are open.</summary>
    const string List = "showdown/list";

    readonly Store<Showdown> _showdowns = new(id => new Showdown(id));
    readonly HashSet<string> _joinedRoomList = [];

    public ShowdownManager()
    {
        instance?.CleanUpEventListeners(); // the former player's
        instance = this;
        Analytics.FindShowdown = id => GetShowdown(id) is { } showdown
            ? (showdown.viewer?.rejoinCount ?? showdown.ShowdownInfo.rejoinCount, showdown.GetShowdownTableItemConf())
            : null;
    }

    public static ShowdownManager instance { get; private set; } = new();

    /// <summary>Any of them has changed, or there is a new one.</summary>
    public Change Changed => _showdowns.Changed;

    /// <summary>Those whose events are heard.</summary>
    internal IReadOnlyCollection<string> JoinedRooms => _joinedRoomList;

    /// <summary>The one that the lobby's card and the table follow.</summary>
    public Showdown? CurrentShowdown { get; private set; }

    /// <summary>The one that the player takes part in: where he sits before where he has only signed up.</summary>
    public Showdown? OwnShowdown => _showdowns.All
        .Where(showdown => showdown.IsOpen() && showdown.viewer is { IsOut: false })
        .MaxBy(showdown => showdown.viewer!.roomId.Length > 0);

    public void Init()
    {
        SharedState.On("_showdowns", _Take);
        SocketController.OnShowdownUpdate.Listen(_OnShowdownSocketUpdate);
        SharedState.AskAgain.Listen(_AskAgain);
        if (Main.instance is { } main) main.OnTimerTick += _OnTimerTick;
    }

    public void CleanUpEventListeners()
    {
        SocketController.OnShowdownUpdate.Leave(_OnShowdownSocketUpdate);
        SharedState.AskAgain.Leave(_AskAgain);
        if (Main.instance is { } main) main.OnTimerTick -= _OnTimerTick;
    }

    public Showdown? GetShowdown(string? showdownId) => _showdowns.Get(showdownId);

    /// <summary>Those that can be joined first, then the next ones, the running ones and the ended ones.</summary>
    public IReadOnlyList<Showdown> GetShowdownList() => [.. _showdowns.All.OrderBy(_OrderOf)];

    /// <summary>Follows the latest that runs or takes its players in, else the next to start, else the one that ended last.</summary>
    public Showdown? GetCurrentShowdown()
    {
        var oldest = (long)User.Now - Items.instance.GetGameConfig("ESST", 3600);
        var running = _showdowns.All.Where(showdown => showdown.ShowdownInfo.IsLive);
        var coming = _showdowns.All.Where(showdown => showdown.ShowdownInfo.status == SigningUp);
        var over = _showdowns.All.Where(showdown => showdown.ShowdownInfo is { IsOver: true } info && info.timeEnd >= oldest);
        SetCurrentShowdown(running.MaxBy(showdown => showdown.ShowdownInfo.timeStart)
            ?? coming.MinBy(showdown => showdown.ShowdownInfo.timeStart)
            ?? over.MaxBy(showdown => showdown.ShowdownInfo.timeEnd));
        return CurrentShowdown;
    }

    public void SetCurrentShowdown(Showdown? showdown)
    {
        if (showdown != CurrentShowdown) AddShowdownRoom(showdown);
        CurrentShowdown = showdown;
    }

    /// <summary>Listens to what happens in it, as long as it is open.</summary>
    public void AddShowdownRoom(Showdown? showdown)
    {
        if (showdown?.IsOpen() != true || !_joinedRoomList.Add(showdown.showdownId)) return;
        SocketController.instance?.JoinRoom(showdown.showdownId);
        var hasBegunUnheard = showdown.ShowdownInfo is { status: SigningUp } info && info.GetTimeTillStart() < 0;
        if (hasBegunUnheard) FetchShowdownData(showdown.showdownId, null);
    }

    /// <param name="showdown">Nobody looks at it any more.</param>
    /// <param name="force">Also the one that the lobby follows, and those that the player takes part in.</param>
    public void LeaveShowdownRoom(Showdown? showdown, bool force)
    {
        if (showdown is null) return;
        var isFollowed = showdown == CurrentShowdown || showdown.viewer is { IsOut: false };
        if (isFollowed && !force || !_joinedRoomList.Remove(showdown.showdownId)) return;
        SocketController.instance?.LeaveRoom(showdown.showdownId);
    }

    public void FetchShowdownDataList(Action<bool>? callback) => _Ask(List, null, isErrorShown: false, callback);

    public void FetchShowdownData(string showdownId, Action<bool>? callback) => _Ask(Whole, showdownId, isErrorShown: false, callback);

    public void SignUpShowdown(string showdownId, Action<bool>? callback) =>
        _Ask("showdown/signup", showdownId, isErrorShown: true, callback);

    public void GetHallOfFame(Action<bool>? callback) => _Ask("showdown/get_hall_of_fame", null, isErrorShown: true, callback);

    /// <summary>Buys the player in, for the first time or again, and leads him to his table.</summary>
    public void JoinShowdown(string showdownId)
    {
        if (GetShowdown(showdownId)?.GetShowdownTableItemConf() is not { pokerTableInfo: { } rules } table) return;
        MetroOverlayManager.instance.CloseActiveWindow();
        if (User.instance.stats.cash < rules.maxBuyIn)
        {
            PokerRejoinWindowCtrl.ShowBuyChipOption(rules.maxBuyIn, isBought =>
            {
                if (isBought) JoinShowdown(showdownId);
            });
            return;
        }
        var seat = new PokerRoomOptions
        {
            buyInAmount = rules.maxBuyIn, tableId = table.itemId, showdownId = showdownId, src = "showdown",
        };
        PokerRoomManager.instance.Join(seat, (room, _) =>
        {
            if (room is null || instance != this) return;
            MainSteps.Run(async life =>
            {
                await GameClock.Main.Real.Wait(TableDelay, life); // the chips fly first
                await PokerRoomManager.OpenTable(room, "showdown");
            });
        });
    }

    static (int, long) _OrderOf(Showdown showdown)
    {
        var info = showdown.ShowdownInfo;
        return info.status switch
        {
            Running when info.GetReJoinTimeLimit() > 0 => (0, info.GetReJoinTimeLimit()),
            Seating => (1, info.GetJoinTimeLimit()),
            SigningUp => (2, info.GetTimeTillStart()),
            Running => (3, info.GetRunningTime()),
            Ended => (4, info.timeEnd),
            Cancelled => (5, info.timeEnd),
            _ => (6, info.timeEnd),
        };
    }

    static void _Ask(string path, string? showdownId, bool isErrorShown, Action<bool>? callback) =>
        IO.Api(path, showdownId is null ? null : new() { ["shdwid"] = showdownId }, response =>
        {
            var isDone = response.IsDone;
            callback?.Invoke(isDone);
            if (!isDone && isErrorShown) IOErrors.ShowError(response);
        }, User.Signed);

    void _Take(JsonNode showdowns, News news)
    {
        if (User.instance.userId.Length == 0) return;
        _showdowns.Fill(showdowns, "shdwid", (showdown, data) =>
        {
            var isNew = showdown.ShowdownInfo.status is null;
            showdown.UpdateData(showdown.showdownId, data);
            var isOver = showdown.ShowdownInfo.status == Ended;
            if (isNew) showdown.TriggeredStartNotification = showdown.ShowdownInfo.status is Seating or Running or Ended or Cancelled;
            if (showdown.viewer is { IsOut: false }) AddShowdownRoom(showdown); // it will call him, wherever he is
            if (isOver) _UpdateLevel(showdown); // its end may have been missed
            if (isNew && isOver || news.Path == Whole) showdown.ProcessRanks();
        });
        if (news.Path == List) _ForgetMissed(showdowns as JsonArray ?? []);
    }

    /// <summary>What should have begun and isn't listed any more has come and gone while there was no line to the server.</summary>
    void _ForgetMissed(JsonArray listed)
    {
        var open = listed.Select(entry => entry.Text("shdwid")).ToHashSet();
        var missed = _showdowns.All.Where(showdown =>
            showdown.IsOpen() && showdown.ShowdownInfo.GetTimeTillStart() < 0 && !open.Contains(showdown.showdownId));
        foreach (var showdown in missed)
        {
            showdown.ShowdownInfo.status = null;
            _showdowns.Note(showdown);
        }
    }

    void _AskAgain()
    {
        if (User.instance.userId.Length == 0) return;
        FetchShowdownDataList(null);
        foreach (var followed in new[] { CurrentShowdown, OwnShowdown }.OfType<Showdown>().Distinct())
            FetchShowdownData(followed.showdownId, null);
    }

    void _OnShowdownSocketUpdate(SocketResponse response)
    {
        if (response.json is not { } json || GetShowdown(json.Text("__emit_id")) is not { } showdown) return;
        switch (json.Text("a"))
        {
            case "shdw_cncl" or "shdw_e":
                showdown.UpdateStatus(json);
                LeaveShowdownRoom(showdown, force: true);
                break;
            case "shdw_a":
                showdown.UpdateStatus(json);
                _TrigerSlideINotificationForStart(showdown);
                break;
            case "shdw_r": showdown.UpdateStatus(json); break;
            case "shdw_eoh": showdown.EndOfHand(json); break;
            case ("shdw_su" or "shdw_j" or "shdw_u" or "shdw_l") and var action: showdown.UpdateUserData(action, json); break;
        }
        _showdowns.Note(showdown);
    }

    /// <summary>
    /// Tells once that the tables are open, but nobody who is shown around. Who has signed up and doesn't come is asked to.
    /// </summary>
    static void _TrigerSlideINotificationForStart(Showdown showdown)
    {
        if (showdown.TriggeredStartNotification || Tour.IsOn || User.instance.userId.Length == 0) return;
        showdown.TriggeredStartNotification = true;
        UIController.ShowSlideInPanelShowdownStart(showdown.showdownId);
        if (showdown.viewer is not { HasSignedUp: true }) return;
        Util.LazyExec($"TrigerSlideINotificationForJoin:{showdown.showdownId}", JoinNoticeDelay, () =>
        {
            if (showdown.IsOpen() && showdown.viewer is { HasSignedUp: true, HasJoined: false, IsOut: false })
                UIController.ShowSlideInPanelShowdownJoin(showdown.showdownId, 0);
        });
    }

    void _OnTimerTick()
    {
        foreach (var showdown in _showdowns.All.ToArray())
        {
            var info = showdown.ShowdownInfo;
            if (info.status == SigningUp && info.GetTimeTillStart() <= 0) _TrigerSlideINotificationForStart(showdown);
            if (info.status == Running) _UpdateLevel(showdown);
        }
    }

    static void _UpdateLevel(Showdown showdown)
    {
        if (showdown.LevelNow() is var level && level != showdown.ShowdownStats.level) showdown.UpdateLevel(level);
    }
}
