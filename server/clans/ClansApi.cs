/*
 * Answers the players' requests about clubs: searching, founding, joining, leaving and running
 * them. The constructor binds each route to a handler, and the handlers keep no state of their own
 * but read and change clubs through the shared ClanRegister. Requests that need the same checks
 * pass through a common method first: _List filters, sorts and pages, _Answer checks who may
 * settle a join request, and _Change checks that both players are in one club. Only then does the
 * delegate given at registration run. Refusals go back as short error codes, and most successful
 * changes end in AddOwn, which fills the reply for the caller's own club.
 */
namespace Quillmoor.Server.Clans;

/// <summary>What players do with clubs: find them, found them, come and go, and run them.</summary>
sealed class ClansApi
{
    const int MostAtOnce = 50;

    readonly GameServer _server;
    readonly ClanRegister _clans;

    public ClansApi(GameServer server, ClanRegister clans)
    {
        (_server, _clans) = (server, clans);
        server.Api.Add("clans/get", _Get);
        server.Api.Add("clans/get_clans", call => _List(call, _ => true));
        server.Api.Add("clans/search", _Search);
        server.Api.Add("clans/get_by_clan_code", _GetByCode);
        server.Api.Add("clans/create", _Create);
        server.Api.Add("claninvite/request_join", _RequestJoin);
        server.Api.Add("claninvite/get_invites", _GetRequests);
        server.Api.Add("claninvite/accept_invite", call => _Answer(call, _Accept));
        server.Api.Add("claninvite/reject_invite", call => _Answer(call, _Reject));
        server.Api.Add("clanaction/leave_clan", _Leave);
        server.Api.Add("clanaction/update_member_rank", call => _Change(call, _ChangeRank));
        server.Api.Add("clanaction/update_member_tag", call => _Change(call, _ChangeTag));
        server.Api.Add("clanaction/remove_member", call => _Change(call, _RemoveMember));
    }

    Reply _Get(Call call)
    {
        if (_clans.Find(call.Text("clid")) is not { } clan) return Reply.Error("clnf");
        // Members get the reply that AddOwn builds for their own club; for outsiders it is put
        // together below from the public data, the club's place this week and its people.
        if (_clans.Of(call.User)?.Clan == clan.Id) return _clans.AddOwn(Reply.Ok(), call.User, clan);
        var reply = Reply.Ok()
            .With("_cldata", new JsonArray(_Seen(call, clan, hasMembers: true)))
            .With("clanPosition", _clans.Weeks.PlaceOf(clan.Id));
        foreach (var (key, value) in _clans.People(clan.Id)) reply.With(key, value);
        return reply;
    }

    /// <summary>A club as the caller sees it: he knows whether he waits for its answer.</summary>
    JsonObject _Seen(Call call, Clan clan, bool hasMembers = false)
    {
        var told = _clans.Public(clan, hasMembers);
        told["ask"] = _clans.Requests(clan.Id).Exists(request => request.User == call.User) ? 1 : 0;
        return told;
    }

    Reply _Search(Call call)
    {
        var wanted = Names.Key(call.Text("n").Trim());
        // Both names go through Names.Key, so they are compared in the same form and a part of the
        // name is enough.
        return _List(call, clan => Names.Key(clan.Name).Contains(wanted, StringComparison.Ordinal));
    }

    Reply _List(Call call, Func<Clan, bool> isWanted)
    {
        // Still a lazy query: it runs once, in whichever branch of the switch below turns it into
        // an array.
        var clans = _clans.All().Where(isWanted);
        bool HasRoom(Clan clan) => clan.Door == ClanDoor.Open && _clans.CountMembers(clan.Id) < _clans.MostMembers;
        // "info.rm" filters as well as sorts: closed, request-only and full clubs drop out. An
        // unknown or missing value falls to the last branch, which sorts by "tc".
        Clan[] found = call.Text("stat") switch
        {
            "info.rm" => [.. clans.Where(HasRoom).OrderByDescending(_clans.Experience)],
            "stats.clxp" => [.. clans.OrderByDescending(_clans.Experience)],
            _ => [.. clans.OrderByDescending(clan => clan.Number("tc"))],
        };
        var page = call.PageOf(found, usual: 10, MostAtOnce).Select(clan => _Seen(call, clan));
        // The total counts what was found before paging: with 37 matches and a page of 10, the
        // reply holds 10 clubs and says 37.
        return Reply.Ok().With("_cldata", new JsonArray([.. page])).With("total", found.Length);
    }

    /// <summary>
    /// A missing code, an unknown one and that of a club that is over all give the same "clnf".
    /// </summary>
    Reply _GetByCode(Call call) => call.Number("clcd") is { } code && _clans.FindByCode(code) is { IsOver: false } clan
        ? Reply.Ok().With("clid", clan.Id).With("_cldata", new JsonArray(_Seen(call, clan, hasMembers: true)))
        : Reply.Error("clnf");

    Reply _Create(Call call)
    {
        if (_clans.Of(call.User) is not null) return Reply.Error("clalm");
        if (_IsTooEarly(call)) return Reply.Error("cljll");
        if (Names.Clean(call.Text("n")) is not { } name) return Reply.Error("clinvn");
        var price = _server.Catalogue.Get("USER_ACTIONS", "CREATE_CLAN").Amounts("OB", "dbue");
        if (_server.Players.Missing(call.User, price) is { } currency) return Reply.NotEnough(currency);
        // Create can still refuse after the checks above, so the price is booked only once there
        // is a club; a failed founding costs nothing.
        if (_clans.Create(name, call.User) is not { } clan) return Reply.Error("clnex");
        _server.Players.Give(call.User, price);
        return _clans.AddOwn(Reply.Ok().With("_clcr", new JsonObject { ["dbue"] = Amounts.ToJson(price) }), call.User, clan);
    }

    Reply _RequestJoin(Call call)
    {
        if (_clans.Find(call.Text("clid")) is not { } clan) return Reply.Error("clnf");
        // The first reason that fits is the one the player hears, so the order matters: who is
        // already in a club and asks at a closed one gets "clalm", not "clnoaf". A full club
        // refuses requests too, not only direct joins.
        var refusal = clan.IsOver ? "cldb"
            : _clans.Of(call.User) is not null ? "clalm"
            : _IsTooEarly(call) ? "cljll"
            : clan.Door == ClanDoor.Closed ? "clnoaf"
            : _server.Players.Stat(call.User, "c") < clan.Number("c_rq") ? "c_rq"
            : _server.Players.LeagueOf(call.User) < clan.Number("lg_rq") ? "lg_rq"
            : _clans.CountMembers(clan.Id) >= _clans.MostMembers ? "clmaxmc"
            : null;
        if (refusal is not null) return Reply.Error(refusal);
        if (clan.Door == ClanDoor.Open)
        {
            _clans.Add(clan, call.User);
            _clans.Note(clan.Id, call.User, new JsonObject { ["t"] = "cljn_auto", ["ou"] = call.User });
            return _clans.AddOwn(Reply.Ok().With("join_type", "open"), call.User, clan);
        }
        // Behind any other door that isn't closed the player only leaves a request, which waits
        // for _Answer.
        return _clans.TryAsk(clan, call.User) ? Reply.Ok().With("join_type", "request") : Reply.Error("clinve");
    }

    bool _IsTooEarly(Call call) => !_clans.IsOpenTo(call.User);

    Reply _GetRequests(Call call)
    {
        // The club is taken from the caller's membership, not from the request, so admins see only
        // the requests of their own club.
        if (_clans.Of(call.User) is not { } admin || !ClanRanks.IsAdmin(admin.Rank)) return Reply.Error("clyrnk");
        var requests = _clans.Requests(admin.Clan);
        string[] users = [.. requests.Select(request => request.User)];
        return Reply.Ok()
            .With("invites", Json.Map(requests, request => request.User, request => new JsonObject { ["t"] = request.At }))
            .With("_lsui", _server.Players.Public(users))
            .With("_uonline", _server.Players.Online(users));
    }

    /// <summary>Only who may answer does, and only a request that waits: two may answer at once.</summary>
    Reply _Answer(Call call, Func<Call, Clan, string, Reply> answer)
    {
        var user = call.Text("ouid");
        if (_clans.Of(call.User) is not { } admin || !ClanRanks.IsAdmin(admin.Rank)) return Reply.Error("clyrnk");
        // The player may have joined a club since asking. The code tells whether it was this one
        // or another, and that holds for rejecting as well as accepting.
        if (_clans.Of(user) is { } member) return Reply.Error(member.Clan == admin.Clan ? "mbexists" : "cloucle");
        return _clans.Requests(admin.Clan).Exists(request => request.User == user)
            ? answer(call, _clans.Find(admin.Clan)!, user)
            : Reply.Error("clinnf");
    }

    Reply _Accept(Call call, Clan clan, string user)
    {
        // Checked again because the club may have filled up while the request waited.
        if (_clans.CountMembers(clan.Id) >= _clans.MostMembers) return Reply.Error("clmaxmc");
        // An admin may take somebody below the club's chip minimum, but must say so: with "c_rq"
        // at 1000 and a player holding 800, the first try returns "c_rqa" with 800, and a repeat
        // with "frqa" set to "1" skips this check.
        if (call.Text("frqa") != "1" && _server.Players.Stat(user, "c") is var chips && chips < clan.Number("c_rq"))
            return Reply.Error("c_rqa").With("ou_c", chips);
        _clans.Accept(clan, user, call.User);
        return _clans.AddOwn(Reply.Ok(), call.User, clan);
    }

    Reply _Reject(Call call, Clan clan, string user)
    {
        _clans.Reject(clan, user);
        return _clans.AddOwn(Reply.Ok(), call.User, clan);
    }

    /// <summary>A leader hands the club over first; who is alone in it ends it.</summary>
    Reply _Leave(Call call)
    {
        if (_clans.Of(call.User) is not { } member) return Reply.Error("clnf");
        if (member.Rank == ClanRanks.Leader && _clans.CountMembers(member.Clan) > 1) return Reply.Error("clshm");
        // The membership was read beforehand, so its club id still serves for the note and the
        // reply once the player is out.
        _clans.Remove(member);
        _clans.Note(member.Clan, call.User, new JsonObject { ["t"] = "cllv" });
        return Reply.Ok().With("_cldata_full", new JsonArray(_clans.Public(_clans.Find(member.Clan)!, hasMembers: true)));
    }

    /// <summary>What is done with another member, or with oneself.</summary>
    Reply _Change(Call call, Func<Call, ClanMember, ClanMember, string?> change)
    {
        if (_clans.Of(call.User) is not { } own || _clans.Of(call.Text("ouid")) is not { } member || member.Clan != own.Clan)
            return Reply.Error("clury");
        // The delegate returns null when the change is done, or the error code that refuses it.
        return change(call, own, member) is { } refusal
            ? Reply.Error(refusal)
            : _clans.AddOwn(Reply.Ok(), call.User, _clans.Find(own.Clan)!);
    }

    string? _ChangeRank(Call call, ClanMember own, ClanMember member)
    {
        // A missing rank counts as 0 and is judged by WhyNotGive like any other.
        var rank = (int)(call.Number("r") ?? 0);
        if (ClanRanks.WhyNotGive(own.Rank, member.Rank, rank) is { } refusal) return refusal;

        // there is one leader: who makes another member the leader takes a step back
        if (rank != ClanRanks.Leader && _clans.Members(own.Clan).Count(other => other.Rank == rank) >= _MostOf(rank)) return "clurml";
        // The new leader is written before the old one steps back, so the club isn't without a
        // leader in between. Both writes use copies, so the note below still finds the old rank in
        // member.
        _clans.Change(member with { Rank = rank });
        if (rank == ClanRanks.Leader) _clans.Change(own with { Rank = ClanRanks.Manager });
        _clans.Note(own.Clan, own.User, new JsonObject { ["t"] = "clrnk", ["ou"] = member.User, ["r_o"] = member.Rank, ["r"] = rank });
        return null;
    }

    long _MostOf(int rank) => _server.Catalogue.Get("CLAN_RANKS", $"{rank}").Number("C", "clrml");

    string? _ChangeTag(Call call, ClanMember own, ClanMember member)
    {
        // Larger numbers stand higher. An admin may change his own tag or that of somebody ranked
        // below him, but not that of an equal.
        if (!ClanRanks.IsAdmin(own.Rank) || own.User != member.User && own.Rank <= member.Rank) return "clury";
        // The tag arrives percent-encoded; it is decoded so that the cleaning sees the real
        // characters, and encoded again for storing.
        if (Names.CleanTagLine(Uri.UnescapeDataString(call.Text("tg"))) is not { } tag) return "clinvtg";
        _clans.Change(member with { Tag = Uri.EscapeDataString(tag) });
        return null;
    }

    string? _RemoveMember(Call call, ClanMember own, ClanMember member)
    {
        // Equal ranks are refused, which also keeps admins from removing themselves here; they go
        // through _Leave, where a leader must hand over first.
        if (!ClanRanks.IsAdmin(own.Rank) || own.Rank <= member.Rank) return "clury";
        _clans.Remove(member);
        _clans.Note(own.Clan, own.User, new JsonObject { ["t"] = "clko", ["ou"] = member.User });
        return null;
    }
}
