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
            game["crds"] = Numbers(player.Cards);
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

    static JsonObject _Event(string action, Seat seat) => new() { ["a"] = action, ["sid"] = Key(seat.Id), ["uid"] = seat.User };

    public static string Key(long number) => number.ToString(CultureInfo.InvariantCulture);

    public static JsonArray Numbers(IEnumerable<int> numbers) => new([.. numbers.Select(n => (JsonNode)n)]);

    public static JsonArray Keys(IEnumerable<int> numbers) => new([.. numbers.Select(n => (JsonNode)Key(n))]);

    public static JsonObject BySeat<T>(IEnumerable<T> entries, Func<T, int> seat, Func<T, JsonNode?> value) =>
        Json.Map(entries, entry => Key(seat(entry)), value);

    public static string Code(MoveKind move) => move switch
    {
        MoveKind.Fold => "fld",
        MoveKind.Check => "ch",
        MoveKind.Call => "cl",
        MoveKind.Raise => "rs",
        _ => "ali",
    };

    public static JsonObject MoveJson(HandMove move, double time)
    {
        var told = new JsonObject { ["sid"] = Key(move.Seat), ["a"] = Code(move.Kind), ["c"] = move.Chips, ["tm"] = time };
        if (move.Blind != BlindKind.None)
            told["bl"] = move.Blind switch { BlindKind.Small => "sb", BlindKind.Big => "bb", BlindKind.Ante => "an", _ => "jb" };
        return told;
    }

    /// <summary>
    /// How many hands each has won without a break. All see who is lucky, and none before the last winner was called out.
    /// </summary>
    JsonObject _StreaksJson() => Json.Map(_dealt.Values, seat => seat.User, seat =>
        new JsonObject { ["_ls"] = new JsonObject { ["wstr"] = _server.Players.Stat(seat.User, "wstr") } });

    public static JsonObject ValueJson(HandValue value, int[] cards) => new()
    {
        ["h"] = Key(value.ItemId), ["hstr"] = value.Strength, ["scr"] = value.Score, ["crds"] = Numbers(cards),
    };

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
        told["data"] = new JsonObject { ["seats"] = new JsonObject { [Key(seat.Id)] = new JsonObject { ["so"] = (long)seat.SatOutAt } } };
        Tell(told);
    }

    void _TellHand()
    {
        var hand = _hand!;
        _told.Begin(_server.Now, _dealt.Keys, new JsonObject
        {
            ["sbl"] = Key(hand.Blinds.Small),
            ["bbl"] = Key(hand.Blinds.Big),
            ["jbl"] = Keys(hand.Blinds.Join),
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
                ["sid"] = Key(seat.Id),
                ["data"] = new JsonObject
                {
                    ["game"] = new JsonObject { ["crds"] = Numbers(player.Cards), ["hstri"] = _StrengthJson(player, hand.Board) },
                },
            });
        }
    }

    void _TellMove(HandMove move, string? source)
    {
        var told = MoveJson(move, _server.Now);
        if (source is not null) told["_src"] = source;
        var status = _told.Add(move, told);
        Tell(new JsonObject
        {
            ["a"] = "nm",
            ["sid"] = Key(move.Seat),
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
        Tell(new JsonObject { ["a"] = "p", ["sid"] = Key(seat.Id), ["pd"] = player });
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
                    ["sid"] = Key(seat.Id),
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

    JsonObject _OpenCardsJson() => BySeat(_hand!.Players.Where(p => !p.IsFolded), p => p.Seat, p => Numbers(p.Cards));

    /// <summary>Tells once of a bet that nobody called and that is back.</summary>
    void _AddReturn(JsonObject told, Hand hand)
    {
        if (hand.Returned is not { } returned || _told.IsReturnTold) return;
        _told.IsReturnTold = true;
        var seat = _dealt[returned.Seat];
        if (SeatOf(seat.User) != seat) return; // he has left, and took it along
        var behind = hand.Player(seat.Id)!.Chips - (hand.Result?.WonBy(seat.Id) ?? 0);
        told["rtns"] = new JsonArray(new JsonObject { ["sid"] = Key(seat.Id), ["c"] = returned.Chips, ["car"] = behind });
    }

    void _TellEnd(Hand hand, JsonObject earned)
    {
        _told.ShowTable(hand);
        var (result, game) = (hand.Result!, _told.TableJson());
        game["te"] = (long)_told.End;
        var told = new JsonObject
        {
            ["a"] = "eoh",
            ["wins"] = WinsJson(result),
            ["rpid"] = LastReplay,
            ["data"] = _WithSeats(game),
            ["_lupdates"] = earned,
        };
        _AddReturn(told, hand);
        if (result.Shown.Count > 0)
        {
            told["opcrds"] = BySeat(result.Shown.Keys, seat => seat, seat => Numbers(hand.Player(seat)!.Cards));
            told["ophstri"] = StrengthsJson(result);
        }
        Tell(told);
    }

    void _TellCards(Seat seat, Hand hand, HandPlayer player)
    {
        var told = _Event("shw", seat);
        told["h"] = Key(HandValue.Of([.. player.Cards, .. hand.Board]).ItemId);
        told["crds"] = Numbers(player.Cards);
        Tell(told);
    }

    /// <summary>Who won what, pot by pot, as events and replays have it.</summary>
    public static JsonArray WinsJson(HandResult result) => new([.. result.Pots.Select(pot => new JsonObject
    {
        ["rk"] = pot.Rake,
        ["p"] = Numbers(pot.Pot.Seats),
        ["wins"] = BySeat(pot.Wins, win => win.Seat, win =>
        {
            var entry = new JsonObject { ["c"] = win.Chips };
            if (result.Shown.GetValueOrDefault(win.Seat) is { } shown)
            {
                entry["crds"] = Numbers(shown.Cards);
                entry["h"] = Key(shown.Value.ItemId);
                entry["hstr"] = shown.Value.Strength;
            }
            return entry;
        }),
    })]);

    /// <summary>The hands of a showdown.</summary>
    public static JsonObject StrengthsJson(HandResult result) =>
        BySeat(result.Shown, entry => entry.Key, entry => ValueJson(entry.Value.Value, entry.Value.Cards));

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
        var told = ValueJson(HandValue.Of(cards), HandValue.BestFive(cards));
        told["hstr"] = Math.Max(0.01, HandValue.Beaten(player.Cards, board)); // 0 would mean that nothing is known
        return told;
    }

    /// <summary>A hand, and who sits at the table now.</summary>
    JsonObject _WithSeats(JsonObject game) => new() { ["game"] = game, ["seats"] = _SeatsJson(), ["kouids"] = _LeavingJson() };

    JsonObject _SeatsJson() => BySeat(_seats.Values, seat => seat.Id, _SeatJson);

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
