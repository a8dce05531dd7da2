using System.Globalization;
using Quillmoor.Server.Poker;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>
/// One knock-out event, from its sign-up to its prizes. Times and ranks are decided here; how the players are spread over
/// the tables is in Showdown.Tables.cs.
/// </summary>
sealed partial class Showdown : IContest
{
    public const string SigningUp = "", Seating = "a", Running = "r", Ended = "e", Cancelled = "c";

    /// <summary>An empty house fills itself bit by bit, so often in seconds.</summary>
    const double HouseComesEvery = 2;

    readonly GameServer _server;
    readonly TableChips _bank;
    readonly long _number;
    readonly double _created;
    readonly Dictionary<string, ShowdownMember> _members = [];
    double _running = -1;
    JsonArray _winners = [];

    /// <param name="server">The server.</param>
    /// <param name="rules">How it is played.</param>
    /// <param name="number">Its running number.</param>
    /// <param name="start">When sign-up ends and the tables open.</param>
    /// <param name="house">The house's players who take part.</param>
    public Showdown(GameServer server, ShowdownRules rules, long number, double start, int[] house)
    {
        _server = server;
        _number = number;
        _created = server.Now;
        House = house;
        Rules = rules;
        Start = start;
        Id = string.Create(CultureInfo.InvariantCulture, $"{Showdowns.Prefix}{(long)_created}:{number}");
        _bank = new TableChips(server, Id);
        _Note("shdw_c");
        _Fill();
        server.After(TimeSpan.FromSeconds(start - _created), _Open);
    }

    /// <summary>An event that the server's last run has left. While the server was off, its time stood still.</summary>
    /// <param name="server">The server.</param>
    /// <param name="rules">How it is played.</param>
    /// <param name="record">What was kept of it.</param>
    public Showdown(GameServer server, ShowdownRules rules, ShowdownRecord record)
    {
        var pause = server.Now - record.At;
        (_server, Rules, _number, _created, House) = (server, rules, record.Number, record.Created, record.House);
        (Id, Status, Pool, ChipsGiven) = (record.Id, record.Status, record.Pool, record.ChipsGiven);
        (_opened, EndedAt) = (record.Opened, record.Ended);
        (Prizes, _winners) = (record.Prizes, record.Winners);
        Start = Status == Seating ? record.Start + pause : record.Start;
        _running = Status == Running ? record.Running + pause : record.Running;
        _bank = new TableChips(server, Id);
        foreach (var member in record.Members) _members.Add(member.User, member);
        if (Status == SigningUp)
        {
            Start = Start - server.Now is > 0 and <= Showdowns.StartsEvery ? Start : Math.Ceiling(server.Now + Showdowns.FirstStart);
            server.After(TimeSpan.FromSeconds(Start - server.Now), _Open);
            _Fill();
        }
        else if (!IsOver)
        {
            _SeatAgain();
        }
        if (Status == Seating)
        {
            server.After(TimeSpan.FromSeconds(Start + Rules.JoinSeconds - server.Now), _Begin);
            _Fill();
        }
    }

    /// <summary>Raised when the sign-up is over.</summary>
    public event Action? Opened;

    public string Id { get; }

    public ShowdownRules Rules { get; }

    /// <summary>The numbers of the house's players who take part.</summary>
    public IReadOnlyCollection<int> House { get; }

    /// <summary>When sign-up ends and the tables open: later than planned if the computer has slept then.</summary>
    public double Start { get; private set; }

    /// <summary>How far it is: players sign up, take their seats, play; or it has ended or was cancelled.</summary>
    public string Status { get; private set; } = SigningUp;

    public bool IsOver => Status is Ended or Cancelled;

    /// <summary>Its chips are never anything but points.</summary>
    public bool IsOn => true;

    public double EndedAt { get; private set; } = -1;

    public long BlindFactor => Math.Max(1, Rules.Table.Item.Number("C", "mblm")) * Level;

    public long Ante => Rules.AnteOf(Level, Rules.Table.BigBlind * BlindFactor);

    /// <summary>The blinds rise with it. The first one begins with the first hand.</summary>
    public long Level => _running < 0 ? 1 : Math.Max(1, (long)Math.Ceiling((_server.Now - _running) / Rules.LevelSeconds));

    /// <summary>Chips that left the game with players who gave up.</summary>
    public long Forfeited { get; private set; }

    /// <summary>All chips that were handed out.</summary>
    public long ChipsGiven { get; private set; }

    public long Pool { get; private set; }

    public IReadOnlyCollection<ShowdownMember> Members => _members.Values;

    public IReadOnlyDictionary<string, long> Prizes { get; private set; } = new Dictionary<string, long>();

    /// <summary>How long somebody who is out may come back.</summary>
    double RejoinLeft => Status == Running ? _running + Rules.RejoinSeconds - _server.Now : Status == Seating ? Rules.RejoinSeconds : 0;

    public ShowdownMember? Member(string user) => _members.GetValueOrDefault(user);

    /// <returns>False when it is too late or he has signed up already.</returns>
    public bool TrySignUp(string user, bool isHouse = false)
    {
        if (Status != SigningUp || _members.ContainsKey(user)) return false;
        _members.Add(user, new ShowdownMember(user) { SignedUp = _server.Now, IsHouse = isHouse });
        _TellMember("shdw_su", _members[user]);
        return true;
    }

    /// <summary>Seats a player who pays, for the first time or again.</summary>
    /// <returns>His table, or why he can't play.</returns>
    public (Room? Room, string Error) TryJoin(string user, bool isHouse = false)
    {
        var member = Member(user);
        var isBack = member?.Joined >= 0;
        var error = Status is not (Seating or Running) || Status == Running && RejoinLeft <= 0 ? "shdw_na"
            : member?.IsIn == true ? "shdw_jc"
            : isBack && member!.Rejoins >= Rules.Rejoins ? "shdw_rt"
            : !isBack && _members.Values.Count(m => m.Joined >= 0) >= Rules.MostPlayers ? "shdw_mp"
            : !isHouse && !_bank.TryBuy(user, Rules.BuyIn) ? "rmjn_dbue"
            : "";
        if (error != "") return (null, error);
        if (member is null) _members.Add(user, member = new ShowdownMember(user) { IsHouse = isHouse });
        member.Rejoins += isBack ? 1 : 0;
        member.Joined = isBack ? member.Joined : _server.Now;
        (member.Out, member.State, member.Chips) = (-1, "", Rules.StartChips);
        member.TellAll();
        Pool += Rules.BuyIn;
        ChipsGiven += Rules.StartChips;
        var room = _SeatAnywhere(member, Rules.StartChips);
        _TellMember("shdw_j", member);
        _Note("shdw_j", user);
        return (room, "");
    }

    /// <summary>The event as the games know it.</summary>
    /// <param name="members">Those whose figures go along.</param>
    public JsonObject ToJson(IEnumerable<ShowdownMember> members) => new()
    {
        ["shdwid"] = Id, ["info"] = _InfoJson(), ["stats"] = _StatsJson(), ["members"] = _MembersJson(members),
    };

    public void GiveUp(Room room, Seat seat)
    {
        var member = _members[seat.User];
        member.TellAll();
        var chips = room.Release(seat);
        if (!member.IsIn)
        {
            _PutOut(member); // he had lost everything, and doesn't wait until the table has shown it
            return;
        }
        (member.Chips, member.Room, member.Foreseen) = (0, "", null);
        if (Status == Seating)
        {
            // Nothing was played yet: he gets back what he paid.
            _members.Remove(seat.User);
            Pool -= Rules.BuyIn;
            ChipsGiven -= chips;
            _PayBack(member);
        }
        else
        {
            Forfeit(chips);
            (member.Out, member.State) = (_NextOut(), "ulv");
            _PayWhoIsOut();
        }
        _TellLeave(member, room.Id);
        _Note("shdw_ko", seat.User, "ulv");
    }

    /// <summary>A player who is gone waits neither for the start nor for what his rank wins. The others keep theirs.</summary>
    public void Forget(string user)
    {
        if (Member(user) is { Joined: >= 0 } member)
        {
            member.IsPaid = true;
            _Save();
        }
        else if (_members.Remove(user))
        {
            _Save();
        }
    }

    public void Forfeit(long chips) => Forfeited += chips;

    public void EndHand(Room room, double called)
    {
        foreach (var seat in room.Seats)
        {
            var member = _members[seat.User];
            member.KeepSecret();
            member.Wins += room.HasWon(seat) ? 1 : 0;
            (member.Chips, member.Foreseen) = (seat.Chips, null);
        }
        foreach (var seat in room.Seats.Where(s => s.Chips == 0 && _members[s.User].IsIn).OrderBy(room.ChipsBefore))
        {
            var lost = _members[seat.User];
            (lost.Out, lost.State) = (_NextOut(), "ko_zc");
            _server.AfterOrAtEnd(TimeSpan.FromSeconds(called), () => _Note("shdw_ko", seat.User, "ko_zc"));
        }
        _Save();

        // The ranking would tell who has won before the table does.
        ShowdownMember[] players = [.. room.Seats.Select(s => _members[s.User])];
        _server.After(TimeSpan.FromSeconds(called), () =>
        {
            Array.ForEach(players, member => member.TellAll());
            _Tell("shdw_eoh", new JsonObject { ["stats"] = _StatsJson(), ["members"] = _MembersJson(players) });
        });
    }

    public void Foresee(Room room, Hand? end)
    {
        foreach (var seat in room.Seats) _members[seat.User].Foreseen = seat.InHand is null ? null : end?.Player(seat.Id)?.Chips;
        _Save();
    }

    /// <summary>Nobody is out at the same moment as another: so each has a rank and a prize of his own.</summary>
    double _NextOut() => Math.Max(Math.Round(_server.Now, 3), Math.Round(_members.Values.Max(m => m.Out) + 0.001, 3));

    /// <summary>The house's players sign up one after another, and take their seats in the same way.</summary>
    void _Fill()
    {
        var (begin, end) = (Status == SigningUp ? _created : Start, Status == SigningUp ? Start : Start + Rules.JoinSeconds);
        var part = Math.Min(1, (_server.Now - begin + HouseComesEvery) / Math.Max(1, (end - begin) * 0.8));
        foreach (var number in House.Take((int)Math.Ceiling(House.Count * part)))
        {
            var user = _server.HousePlayers.Visitor(number);
            if (Status == SigningUp) TrySignUp(user, isHouse: true);
            else if (Member(user) is not { Joined: >= 0 }) TryJoin(user, isHouse: true);
        }
        if (Status is SigningUp or Seating) _server.After(TimeSpan.FromSeconds(HouseComesEvery), _Fill);
    }

    void _Open()
    {
        Start = Math.Max(Start, _server.Now);
        _Change(Seating);
        _server.After(TimeSpan.FromSeconds(Rules.JoinSeconds), _Begin);
        Opened?.Invoke();
    }

    void _Begin()
    {
        if (_members.Values.Count(m => m.IsIn) < Rules.LeastPlayers)
        {
            _Cancel();
            return;
        }
        _running = _server.Now;
        _Change(Running);
        _tables.ToList().ForEach(table => table.PlaySoon());
    }

    void _Cancel()
    {
        foreach (var member in _members.Values.Where(m => m.IsIn)) _PayBack(member);
        _CloseTables();
        EndedAt = _server.Now;
        _Change(Cancelled);
    }

    void _PayBack(ShowdownMember member)
    {
        if (!member.IsHouse) _bank.GiveBack(member.User, Rules.BuyIn);
    }

    /// <summary>One has all the chips: he is the first, and the others follow as they lasted.</summary>
    void _End()
    {
        ShowdownMember[] ranks = [.. _members.Values.Where(m => m.Joined >= 0).OrderByDescending(m => m.IsIn).ThenByDescending(m => m.Out)];
        var prizes = Rules.Share(Pool, ranks.Length);
        Prizes = ranks.Index().ToDictionary(entry => entry.Item.User, entry => prizes[entry.Index]);
        _winners = new JsonArray([.. ranks.Index()
            .Where(entry => prizes[entry.Index] > 0)
            .Select(entry => new JsonObject { ["uid"] = entry.Item.User, ["c"] = prizes[entry.Index], ["r"] = entry.Index + 1 })]);
        foreach (var member in ranks) _Pay(member);
        _CloseTables();
        EndedAt = _server.Now;
        _Change(Ended);
    }

    /// <summary>Once nobody can join any more, he who has left the tables learns his rank. The others play on for theirs.</summary>
    void _PayWhoIsOut()
    {
        if (RejoinLeft <= 0) _members.Values.Where(m => m is { IsIn: false, Joined: >= 0, Room: "" }).ToList().ForEach(_Pay);
    }

    /// <summary>Lays what his rank wins ready for a player, once. His rank is sure as soon as nobody can join any more.</summary>
    void _Pay(ShowdownMember member)
    {
        if (member.IsHouse || member.IsPaid) return;
        member.IsPaid = true;
        _bank.Close(member.User);
        ShowdownMember[] players = [.. _members.Values.Where(m => m.Joined >= 0)];
        var better = member.IsIn ? 0 : players.Count(m => m.IsIn || m.Out > member.Out);
        var isBest = better < 3
            && Enumerable.Range(1, better + 1).All(rank => _server.Players.Stat(member.User, "shdw_rnk_" + Json.Key(rank)) == 0);
        var end = new JsonObject { ["rnk"] = better + 1, ["isbr"] = isBest, ["shdw_iid"] = Json.Key(Rules.ItemId) };
        if (Rules.Share(Pool, players.Length)[better] is > 0 and var prize) // which tells him how it has ended, too
        {
            (end["t"], end["dbup"], end["tr"]) = ("shdw_rw", new JsonObject { ["c"] = prize }, (long)_running);
            end["md"] = new JsonObject { ["tj"] = (long)member.Joined, ["tko"] = (long)(member.IsIn ? _server.Now : member.Out) };
            _server.Feeds.Rewards.Add(member.User, FeedRules.ShowdownRewards, from: "", end);
        }
        else
        {
            end["t"] = "shdwend_wl";
            _server.Feeds.Notices.Add(member.User, member.User, end);
        }
        _server.Players.Add(member.User, "shdw_c", 1);
        if (better < 3) _server.Players.Add(member.User, "shdw_rnk_" + Json.Key(better + 1), 1);
        _Save();
    }

    void _Change(string status)
    {
        Status = status;
        var code = "shdw_" + (status == Cancelled ? "cncl" : status);
        _Tell(code, new JsonObject { ["info"] = _InfoJson(), ["stats"] = _StatsJson() });
        _Note(code);
    }

    /// <summary>Writes into the event's own story.</summary>
    void _Note(string code, string? user = null, string? how = null)
    {
        var facts = new JsonObject { ["t"] = code };
        if (user is not null) facts["u"] = user;
        if (how is not null) facts["s"] = how;
        _server.Feeds.Note(FeedRules.ShowdownEvents, Id, "", facts);
    }

    void _TellMember(string action, ShowdownMember member)
    {
        // The games know a player's name before they hear what he does.
        _Tell(action, new JsonObject
        {
            ["uid"] = member.User, ["md"] = member.ToJson(), ["info"] = _InfoJson(), ["stats"] = _StatsJson(),
            ["_lsui"] = new JsonArray(_server.Players.Public(member.User)),
        });
    }

    void _TellLeave(ShowdownMember member, string room)
    {
        var told = member.ToJson();
        told["rmid"] = "";
        _Tell("shdw_l", new JsonObject
        {
            ["uid"] = member.User, ["rmid"] = room, ["md"] = told, ["info"] = _InfoJson(), ["stats"] = _StatsJson(),
        });
    }

    void _Tell(string action, JsonObject told)
    {
        told["__emit_id"] = Id;
        told["a"] = action;
        _server.Events.ToChannel(Id, "showdown_update", told);
        _Save();
    }

    /// <summary>Keeps the event as it is now, so that the server's next run plays on.</summary>
    void _Save()
    {
        var record = new ShowdownRecord(
            Id, Rules.ItemId, _number, _created, Start, [.. House], Status, _server.Now, _running, EndedAt,
            Pool, ChipsGiven, _opened, [.. _members.Values], Prizes, _winners);
        _server.Database.Execute(
            "INSERT INTO showdowns (id, record) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET record = ?2", Id, record.ToText());
    }

    static JsonObject _MembersJson(IEnumerable<ShowdownMember> members) =>
        Json.Map(members, member => member.User, member => member.ToJson());

    JsonObject _StatsJson() => new() { ["c"] = Pool };

    JsonObject _InfoJson()
    {
        var joined = _members.Values.Count(m => m.Joined >= 0);
        var info = new JsonObject
        {
            ["ta"] = (long)Start, ["tc"] = (long)_created, ["s"] = Status, ["shdwc"] = _number,
            ["item_id"] = Json.Key(Rules.ItemId), ["rc"] = _tables.Count, ["rc_c"] = _opened,
            ["mc_r"] = _members.Values.Count(m => m.SignedUp >= 0), ["mc_j"] = joined, ["mc_p"] = joined,
        };
        if (_running >= 0) info["tr"] = (long)_running;
        if (IsOver)
        {
            info["te"] = (long)EndedAt;
            info["winners"] = _winners.DeepClone();
        }
        return info;
    }
}
