using System.Globalization;

namespace Quillmoor.Server.Poker;

/// <summary>What the games at the table hear.</summary>
sealed partial class Room
{
    readonly ToldHand _told = new();
    long _eventCount;
    long _handCount;

    /// <summary>The replay of the last hand.</summary>
    public string LastReplay { get; private set; } = "";

    /// <summary>The whole room as one player may see it.</summary>
    public JsonObject ToJson(string user)
    {
        var game = _GameJson();
        var hand = _hand ?? _lastHand;
        if (SeatOf(user) is { } seat && _WasDealt(seat) && hand?.Player(seat.Id) is { } player)
        {
            game["crds"] = Json.Numbers(player.Cards);
            game["hstri"] = _StrengthJson(player, hand.Board);
        }
        return new JsonObject
        {
            ["id"] = Id,
            ["stats"] = _StatsJson(),
            ["info"] = _InfoJson(),
            ["settings"] = _SettingsJson(),
            ["data"] = _WithSeats(game),
        };
    }

    /// <summary>The players whose names the room's object needs.</summary>
    public JsonArray PeopleJson() => new([.. _seats.Values.Select(s => s.User).Append(Host)
        .Where(user => user != "").Distinct().Select(user => (JsonNode)_server.Players.Public(user))]);

    public JsonObject OnlineJson() => new() { [Id] = People };

    /// <summary>Tells everybody in the room. These events are counted, so that nobody misses one unnoticed.</summary>
    public void Tell(JsonObject told)
    {
        told["evc"] = ++_eventCount;
        _Send(told, data => _server.Events.ToChannel(Id, "room_update", data));
    }

    static JsonObject _Event(string action, Seat seat) => new() { ["a"] = action, ["sid"] = Json.Key(seat.Id), ["uid"] = seat.User };

    /// <summary>
    /// How many hands each has won without a break. All see who is lucky, and none before the last winner was called out.
    /// </summary>
    JsonObject _StreaksJson() => Json.Map(_dealt.Values, seat => seat.User, seat =>
        new JsonObject { ["_ls"] = new JsonObject { ["wstr"] = _server.Players.Stat(seat.User, "wstr") } });

    string[] _FellowsOf(string user) => _server.Clans.FellowsOf(user, _seats.Values.Select(s => s.User));

    /// <summary>Those at the table from whom a player wins no tournament points.</summary>
    public JsonObject RelationsOf(string user) => Json.Map(_FellowsOf(user), fellow => fellow, _ => new JsonObject { ["scln"] = 1 });

    /// <summary>A player here is in another club than before, or in none: what was told of him isn't true any more.</summary>
    public void TellRelations() => _TellRelations(_seats.Values.Select(s => s.User));

    void _TellRelations(IEnumerable<string> users)
    {
        foreach (var user in users.Where(_server.Events.IsOnline))
            _server.Events.ToPlayer(user, "user_update", new JsonObject { ["a"] = "pl_rel", ["data"] = RelationsOf(user) });
    }

    void _TellPlayer(Seat seat, JsonObject told) => _Send(told, data => _server.Events.ToPlayer(seat.User, "room_update", data));

    void _Send(JsonObject told, Action<JsonObject> send)
    {
        told["__emit_id"] = Id;
        told["_srvt"] = _server.Now.ToString("0.000", CultureInfo.InvariantCulture);
        send(told);
    }

    void _TellWithCounts(JsonObject told)
    {
        told["_lrupdates"] = _ChangeJson("_lrs", _StatsJson(isInEvent: true));
        told["_ronline"] = OnlineJson();
        Tell(told);
    }

    void _TellSitting(string action, Seat seat)
    {
        var told = _Event(action, seat);
        var seats = new JsonObject { [Json.Key(seat.Id)] = new JsonObject { ["so"] = (long)seat.SatOutAt } };
        told["data"] = new JsonObject { ["seats"] = seats };
        Tell(told);
    }

    void _TellHand()
    {
        var hand = _hand!;
        _told.Begin(_server.Now, _dealt.Keys, new JsonObject
        {
            ["sbl"] = Json.Key(hand.Blinds.Small),
            ["bbl"] = Json.Key(hand.Blinds.Big),
            ["jbl"] = Json.Keys(hand.Blinds.Join),
            ["npc_c"] = _dealt.Values.Count(s => s.House is not null),
            ["ru_c"] = _dealt.Values.Count(s => s.House is null),
            ["sip_c"] = 0,
            ["scln_c"] = _server.Clans.CountFellows(_dealt.Values.Select(s => s.User)),
        });
        Tell(new JsonObject
        {
            ["a"] = "nh",
            ["data"] = _WithSeats(_GameJson()),
            ["_lrupdates"] = _ChangeJson("_lrs", new JsonObject { ["hc"] = _handCount }),
            ["_lupdates"] = _StreaksJson(),
        });

        foreach (var seat in _dealt.Values.Where(s => s.House is null))
        {
            var player = hand.Player(seat.Id)!;
            _TellPlayer(seat, new JsonObject
            {
                ["a"] = "nhcrd",
                ["sid"] = Json.Key(seat.Id),
                ["data"] = new JsonObject
                {
                    ["game"] = new JsonObject { ["crds"] = Json.Numbers(player.Cards), ["hstri"] = _StrengthJson(player, hand.Board) },
                },
            });
        }
    }

    void _TellMove(HandMove move, string? source)
    {
        var told = HandJson.Move(move, _server.Now);
        if (source is not null) told["_src"] = source;
        var status = _told.Add(move, told);
        Tell(new JsonObject
        {
            ["a"] = "nm",
            ["sid"] = Json.Key(move.Seat),
            ["md"] = told.DeepClone(),
            ["sd"] = new JsonObject { ["c"] = move.Left },
            ["pd"] = new JsonObject { ["s"] = status },
        });
    }

    void _TellTurn(Seat seat)
    {
        var options = _hand!.Options;
        var player = _told.Ask(seat.Id, new JsonObject
        {
            ["a"] = options.Choice switch
            {
                Choice.CheckOrRaise => "ch",
                Choice.CheckOrAllIn => "chali",
                Choice.CallOrRaise => "cl",
                _ => "ali",
            },
            ["ts"] = (long)_askedAt,
            ["mra"] = options.Most,
            ["c"] = options.ToCall,
            ["brd"] = options.RaiseStep,
        });
        Tell(new JsonObject { ["a"] = "p", ["sid"] = Json.Key(seat.Id), ["pd"] = player });
    }

    void _TellRound()
    {
        var hand = _hand!;
        _told.EndRound(hand);
        var told = new JsonObject { ["a"] = "nr", ["data"] = new JsonObject { ["game"] = _told.TableJson() } };
        _AddReturn(told, hand);
        Tell(told);
        foreach (var seat in _dealt.Values.Where(s => s.House is null && SeatOf(s.User) == s))
        {
            if (seat.InHand is { } player) // who has folded may want to see what he would have
            {
                _TellPlayer(seat, new JsonObject
                {
                    ["a"] = "nrhstr",
                    ["sid"] = Json.Key(seat.Id),
                    ["data"] = new JsonObject { ["game"] = new JsonObject { ["hstri"] = _StrengthJson(player, hand.Board) } },
                });
            }
        }
    }

    /// <summary>Nobody can bet any more: all see the cards before the rest of the board comes.</summary>
    /// <returns>False when they have been shown already.</returns>
    bool _ShowCards()
    {
        if (_told.AreCardsShown) return false;
        _told.AreCardsShown = true;
        Tell(new JsonObject { ["a"] = "shcrds", ["opcrds"] = _OpenCardsJson() });
        return true;
    }

    JsonObject _OpenCardsJson() => HandJson.BySeat(_hand!.Players.Where(p => !p.IsFolded), p => p.Seat, p => Json.Numbers(p.Cards));

    /// <summary>Tells once of a bet that nobody called and that is back.</summary>
    void _AddReturn(JsonObject told, Hand hand)
    {
        if (hand.Returned is not { } returned || _told.IsReturnTold) return;
        _told.IsReturnTold = true;
        var seat = _dealt[returned.Seat];
        if (SeatOf(seat.User) != seat) return; // he has left, and took it along
        var behind = hand.Player(seat.Id)!.Chips - (hand.Result?.WonBy(seat.Id) ?? 0);
        told["rtns"] = new JsonArray(new JsonObject { ["sid"] = Json.Key(seat.Id), ["c"] = returned.Chips, ["car"] = behind });
    }

    void _TellEnd(Hand hand, JsonObject earned)
    {
        _told.ShowTable(hand);
        var (result, game) = (hand.Result!, _told.TableJson());
        game["te"] = (long)_told.End;
        var told = new JsonObject
        {
            ["a"] = "eoh",
            ["wins"] = HandJson.Wins(result),
            ["rpid"] = LastReplay,
            ["data"] = _WithSeats(game),
            ["_lupdates"] = earned,
        };
        _AddReturn(told, hand);
        if (result.Shown.Count > 0)
        {
            told["opcrds"] = HandJson.BySeat(result.Shown.Keys, seat => seat, seat => Json.Numbers(hand.Player(seat)!.Cards));
            told["ophstri"] = HandJson.Strengths(result);
        }
        Tell(told);
    }

    void _TellCards(Seat seat, Hand hand, HandPlayer player)
    {
        var told = _Event("shw", seat);
        told["h"] = Json.Key(HandValue.Of([.. player.Cards, .. hand.Board]).ItemId);
        told["crds"] = Json.Numbers(player.Cards);
        Tell(told);
    }

    JsonObject _GameJson()
    {
        var game = _told.ToJson();
        if (_told.AreCardsShown && _hand is not null) game["opcrds"] = _OpenCardsJson(); // for who comes back in the midst of an all-in
        return game;
    }

    /// <summary>What a player's cards are worth now, for himself: what lies on the table helps the others as well.</summary>
    static JsonObject _StrengthJson(HandPlayer player, IReadOnlyCollection<int> board)
    {
        int[] cards = [.. player.Cards, .. board];
        var told = HandJson.Value(HandValue.Of(cards), HandValue.BestFive(cards));
        told["hstr"] = Math.Max(0.01, HandValue.Beaten(player.Cards, board)); // 0 would mean that nothing is known
        return told;
    }

    /// <summary>A hand, and who sits at the table now.</summary>
    JsonObject _WithSeats(JsonObject game) => new() { ["game"] = game, ["seats"] = _SeatsJson(), ["kouids"] = _LeavingJson() };

    JsonObject _SeatsJson() => HandJson.BySeat(_seats.Values, seat => seat.Id, _SeatJson);

    static JsonObject _SeatJson(Seat seat) => new()
    {
        ["u"] = seat.User, ["c"] = seat.Chips, ["tj"] = (long)seat.Joined, ["hc"] = seat.Hands, ["so"] = (long)seat.SatOutAt,
    };

    JsonArray _LeavingJson() => new([.. Humans.Where(s => s.IsToGo).Select(s => (JsonNode)s.User)]);

    /// <summary>Other values for a part of the room.</summary>
    JsonObject _ChangeJson(string part, JsonObject values) => new() { [Id] = new JsonObject { [part] = values } };

    /// <summary>The counters; in an event they count the event itself.</summary>
    JsonObject _StatsJson(bool isInEvent = false) => new()
    {
        ["pc"] = _seats.Count,
        ["rpc"] = Humans.Count(),
        ["evc"] = _eventCount + (isInEvent ? 1 : 0),
        ["hc"] = _handCount,
        ["sitngo_hc"] = SitNGo?.Hands ?? 0,
        ["blf"] = _blindFactor,
    };

    JsonObject _InfoJson() => new()
    {
        ["rmtk"] = "",
        ["tbid"] = Table.Item.IdText,
        ["rpid"] = LastReplay,
        ["invcd"] = InviteCode,
        ["hstuid"] = Host,
        ["sitngo_ts"] = (long)(SitNGo?.Start ?? 0),
        ["sitngo_status"] = SitNGo is { IsOn: true } ? "active" : "",
        ["pvt_ts"] = Table.IsPrivate ? (long)_opened : 0,
        ["shdwid"] = Contest?.Id ?? "",
    };

    JsonObject _SettingsJson() => new() { ["clneoh"] = IsClosing ? "1" : "0", ["invall"] = MayAllInvite ? "1" : "0" };
}
