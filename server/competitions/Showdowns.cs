using Quillmoor.Server.Poker;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>The plan of the knock-out events: one is always open for sign-up. And what players ask of them.</summary>
sealed class Showdowns
{
    public const string Prefix = "showdown:";

    /// <summary>Seconds from one start to the next. The first comes sooner, so that nobody waits at his first visit.</summary>
    public const double StartsEvery = 900, FirstStart = 90;

    const int LeastHouse = 23, MostHouse = 44;

    /// <summary>So many of the last ones stay in the hall of fame, however long ago they were.</summary>
    const int Remembered = 10;

    readonly GameServer _server;
    readonly List<Showdown> _events = [];
    readonly ShowdownRules[] _rules;
    string _lastPlayer = "";
    bool _isAsleep;
    long _number;

    public Showdowns(GameServer server)
    {
        _server = server;
        _rules = [.. server.Catalogue.Group("SHOWDOWNS").Select(item => new ShowdownRules(server.Catalogue, item))];
        server.Events.OpenChannels(Prefix, (user, channel) => user != "" && Find(channel) is not null);
        server.Api.Add("showdown/list", _List);
        server.Api.Add("showdown/get", _Get);
        server.Api.Add("showdown/signup", _SignUp);
        server.Api.Add("showdown/get_hall_of_fame", _ShowWinners);
        server.SigningIn += (user, _) =>
        {
            _lastPlayer = user;
            WakeUp();
        };
        server.On<PlayerErased>(erased => _events.ForEach(showdown => showdown.Forget(erased.User)));
        server.Database.Update("showdowns", "CREATE TABLE showdowns (id TEXT PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID");
        server.Run(_GoOn);
    }

    public IReadOnlyList<Showdown> Events => _events;

    /// <summary>A player's way into a table of an event: to play, to come back to his seat, or to look on.</summary>
    public Reply Join(Call call, Room? room)
    {
        var own = _server.Rooms.OfPlayer(call.User);
        if (call.Number("buyin") is null or <= 0)
        {
            if (room is null) return Reply.Error("rmcl");
            if (own is not null && own != room) return Reply.Error("rmide").With("errrmid", own.Id);
            room.SeatOf(call.User)?.Greet();
            room.Watch(call.User);
            return RoomsApi.Show(room, call.User);
        }
        if (Find(call.Text("shdwid")) is not { } showdown) return Reply.Error("noormf");
        if (showdown.Member(call.User) is { IsIn: true } member) return RoomsApi.Show(_server.Rooms.Find(member.Room)!, call.User);
        if (_server.Players.LevelOf(call.User) < showdown.Rules.Table.Level) return Reply.Error("rmjn_lrq");
        if (own is not null && own.Contest != showdown) return Reply.Error("rmide").With("errrmid", own.Id);
        var (joined, error) = showdown.TryJoin(call.User);
        return joined is null ? Reply.Error(error) : RoomsApi.Show(joined, call.User);
    }

    static IEnumerable<ShowdownMember> _Own(Showdown showdown, string user) => showdown.Member(user) is { } member ? [member] : [];

    /// <summary>An event that is listed, or null.</summary>
    public Showdown? Find(string id) => _events.Find(e => e.Id == id);

    bool _IsLongOver(Showdown showdown) => showdown.IsOver && _server.Now - showdown.EndedAt > _server.Catalogue.Number("ESST");

    Reply _List(Call call)
    {
        WakeUp();
        var listed = _events.Where(e => !_IsLongOver(e));
        return Reply.Ok().With("_showdowns", new JsonArray([.. listed.Select(e => e.ToJson(_Own(e, call.User)))]));
    }

    Reply _Get(Call call) => Find(call.Text("shdwid")) is { } showdown
        ? Reply.Ok()
            .With("_lsui", _server.Players.Public(showdown.Members.Select(m => m.User)))
            .With("_showdowns", new JsonArray(showdown.ToJson(showdown.Members)))
        : Reply.Error("shdw_na");

    Reply _SignUp(Call call)
    {
        if (Find(call.Text("shdwid")) is not { } showdown || !(showdown.TrySignUp(call.User) || showdown.Member(call.User) is not null))
            return Reply.Error("shdw_na");
        return Reply.Ok().With("_showdowns", new JsonArray(showdown.ToJson(_Own(showdown, call.User))));
    }

    Reply _ShowWinners(Call call)
    {
        Showdown[] ended = [.. _events.Where(e => e.Status == Showdown.Ended)];
        var winners = ended.SelectMany(e => e.Prizes.Where(p => p.Value > 0).Select(p => p.Key));
        return Reply.Ok()
            .With("_lsui", _server.Players.Public(winners))
            .With("_showdowns", new JsonArray([.. ended.Select(e => e.ToJson([]))]));
    }

    /// <summary>
    /// Takes up the events where the server's last run has left them. Who had paid for one that is no longer held gets his chips
    /// back.
    /// </summary>
    void _GoOn()
    {
        var records = _server.Database.List("SELECT record FROM showdowns", row => ShowdownRecord.Of(row.GetString(0)));
        foreach (var record in records.OrderBy(record => record.Number))
        {
            _number = Math.Max(_number, record.Number);
            if (Array.Find(_rules, rules => rules.ItemId == record.Item) is { } rules) _events.Add(new Showdown(_server, rules, record));
            else _server.Database.Execute("DELETE FROM showdowns WHERE id = ?1", record.Id);
        }
        TableChips.GiveAllBack(_server, room => room.StartsWith(Prefix, StringComparison.Ordinal) && Find(room)?.IsOver != false);
        if (_events.Find(e => e.Status == Showdown.SigningUp) is { } next) next.Opened += _AnnounceNext;
        else _Announce(FirstStart);
    }

    /// <summary>Opens the next event for sign-up.</summary>
    void _Announce(double seconds)
    {
        Showdown[] forgotten =
            [.. _events.Where(_IsLongOver).OrderByDescending(e => e.Status == Showdown.Ended ? e.EndedAt : 0).Skip(Remembered)];
        foreach (var old in forgotten)
        {
            _events.Remove(old);
            _server.Database.Execute("DELETE FROM showdowns WHERE id = ?1", old.Id);
            _server.Feeds.Clear(FeedRules.ShowdownEvents, old.Id);
            _server.Feeds.Clear(FeedRules.ShowdownTalk, old.Id);
        }
        int[] busy = [.. _events.Where(e => !e.IsOver).SelectMany(e => e.House)];
        int[] free = [.. Enumerable.Range(0, busy.Length + MostHouse).Except(busy)];
        Random.Shared.Shuffle(free);

        // nobody tells two with the same face apart: they come last
        var faces = free.DistinctBy(number => HouseRecords.FaceOf(_server.Catalogue, number));
        int[] house = [.. faces.Union(free).Take(Random.Shared.Next(LeastHouse, MostHouse + 1))];
        Add(_Choose(), seconds, house).Opened += _AnnounceNext;
    }

    void _AnnounceNext()
    {
        _isAsleep = !_server.Events.IsAnybodyOnline;
        if (!_isAsleep) _Announce(StartsEvery);
    }

    /// <summary>While nobody is there, no more events are held.</summary>
    internal void WakeUp()
    {
        if (_isAsleep)
        {
            _isAsleep = false;
            _Announce(FirstStart);
        }
    }

    /// <summary>Opens an event for sign-up, and tells everybody.</summary>
    internal Showdown Add(ShowdownRules rules, double seconds, int[] house)
    {
        var next = new Showdown(_server, rules, ++_number, Math.Ceiling(_server.Now + seconds), house);
        _events.Add(next);
        _server.Events.ToEveryone("user_update", new JsonObject { ["a"] = "changes", ["_showdowns"] = new JsonArray(next.ToJson([])) });
        return next;
    }

    /// <summary>The dearest one that the last player who signed in may enter and can well pay.</summary>
    ShowdownRules _Choose() => _rules.LastOrDefault(rules => _lastPlayer != ""
        && rules.Table.Level <= _server.Players.LevelOf(_lastPlayer)
        && rules.BuyIn * 10 <= _server.Players.Stat(_lastPlayer, "c")) ?? _rules[0];
}
