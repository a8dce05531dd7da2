using Quillmoor.Server.Competitions;
using Quillmoor.Server.Poker;
using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Makes the records of the house's players: a name, a face that goes with it, and a past.</summary>
sealed class HouseRecords
{
    const int MostHandsDrawn = 1000, LongestSurname = 8;

    static readonly string[] _firstNames =
    [
        "Alma", "Benno", "Carla", "Dario", "Elif", "Felix", "Gwen", "Hugo", "Ida", "Jonas", "Kaya", "Leon", "Maren", "Nils",
        "Olga", "Pablo", "Ronja", "Samir", "Tilda", "Umar", "Vera", "Wim", "Xenia", "Yann", "Zoe", "Anouk", "Boris", "Chiara",
        "Dina", "Emil", "Farah", "Goran", "Hedda", "Ivo", "Jule", "Kofi", "Lotte", "Mateo", "Nora", "Oskar", "Petra",
    ];

    static readonly HashSet<string> _men =
    [
        "Benno", "Dario", "Felix", "Hugo", "Jonas", "Leon", "Nils", "Pablo", "Samir", "Umar", "Wim", "Yann", "Boris", "Emil",
        "Goran", "Ivo", "Kofi", "Mateo", "Oskar",
    ];

    // the numbers of the pictures that go with them
    static readonly int[] _mensFaces = [2, 7, 11, 12, 16, 21, 23, 26, 28, 31, 33, 36, 38, 43, 47, 48];

    // together they make more surnames than there are visitors of one first name
    static readonly string[] _places =
    [
        "Ash", "Black", "Brad", "Car", "Clay", "Dun", "East", "Fair", "Green", "Hart", "Hazel", "Kirk", "Lang", "Mar", "Mill",
        "North", "Oak", "Pem", "Red", "Rock", "Shel", "Stan", "Thorn", "Wake", "West", "Whit",
    ];

    static readonly string[] _endings =
    [
        "berry", "bridge", "brook", "burn", "by", "field", "ford", "ham", "ley", "lock", "man", "more", "stone", "ton", "well",
        "wick", "wood", "worth",
    ];

    /// <summary>Those that have room at a seat beside any first name.</summary>
    static readonly string[] _surnames = [.. _endings
        .SelectMany(ending => _places.Select(place => place + ending))
        .Where(name => name.Length <= LongestSurname)];

    static readonly string[] _countries =
        ["DE", "FR", "SE", "BR", "IT", "ES", "NL", "FI", "GB", "CA", "MX", "PL", "JP", "PT", "DK", "IE", "AT"];

    readonly GameServer _server;

    public HouseRecords(GameServer server)
    {
        _server = server;

        // their pasts contradicted themselves, their faces their names and each other
        server.Database.Renew(
            "house players", () => _Renew(_Stored()), _RenewFaces, _RenewBadges, _RenewFaces, _RenewVisitors, _RenewVisitors);
    }

    /// <summary>The country of a visitor.</summary>
    public static string CountryOf(int number) => _countries[number * 5 % _countries.Length];

    /// <summary>The face of a visitor. All faces have had their turn before one comes again.</summary>
    public static CatalogueItem FaceOf(Catalogue catalogue, int number)
    {
        var name = _firstNames[number % _firstNames.Length];
        var isMan = _men.Contains(name);
        string[] names = [.. _firstNames.Where(other => _men.Contains(other) == isMan)];
        CatalogueItem[] faces = [.. catalogue.Group("USER_AVATAR")
            .Where(face => face.Number("C", "o") > 0)
            .Where((_, index) => _mensFaces.Contains(index + 1) == isMan)];
        return faces[(number / _firstNames.Length * names.Length + Array.IndexOf(names, name)) % faces.Length];
    }

    /// <summary>Writes the record of one who has none yet, or lacks a part of it.</summary>
    public void Make(string id)
    {
        if (_server.Catalogue.HousePlayers.FirstOrDefault(player => player.Id == id) is { } known)
        {
            _Make(id, known.Name, known.Face.Key, known.Item.Text("C", "cc"), known.Item.Text("LEN", "d"), (int)known.Item.Id);
            return;
        }
        var number = HousePlayer.NumberOf(id);
        var first = number % _firstNames.Length;
        var last = (number / _firstNames.Length * 101 + first * 37) % _surnames.Length;
        _Make(id, $"{_firstNames[first]} {_surnames[last]}", FaceOf(_server.Catalogue, number).Key, CountryOf(number), "", number);
        _server.Players.Set(id, Part.Info, "trnmlg", Crowd.LeagueOf(number));
    }

    /// <summary>The best of some hands, as the profile shows it.</summary>
    static JsonObject _DrawHand(Random chance, int hands, long chips)
    {
        int[] deck = [.. Enumerable.Range(1, Cards.Count)], best = deck[..5];
        HandValue value = default;
        for (var i = 0; i < hands; i++)
        {
            for (var card = 0; card < best.Length; card++)
            {
                var other = chance.Next(card, deck.Length);
                (deck[card], deck[other]) = (deck[other], deck[card]);
            }
            if (HandValue.Of(deck.AsSpan(0, best.Length)) is var drawn && drawn.CompareTo(value) > 0)
                (value, best) = (drawn, deck[..best.Length]);
        }
        return new JsonObject { ["h"] = Json.Key(value.ItemId), ["c"] = chips, ["crds"] = Json.Numbers(best) };
    }

    /// <summary>
    /// Gives those whom an older server has made another past. What others have with them stays: their clubs, codes, buddies,
    /// likes and words.
    /// </summary>
    void _Renew(IEnumerable<string> players)
    {
        foreach (var id in players)
        {
            _server.Database.Execute("""
                DELETE FROM records WHERE player = ?1
                AND (part IN ('Stats', 'Inventory') OR part = 'Info' AND key NOT IN ('clid', 'mcd', 'trnmdv', 'trnmlg'))
                """, id);
            _server.Database.Execute("DELETE FROM feeds WHERE type = ?1 AND id = ?2", FeedRules.Careers, id);
            Make(id);
        }
        _server.Players.ForgetChanges();
    }

    void _RenewVisitors() => _Renew(_StoredVisitors());

    void _RenewFaces()
    {
        foreach (var id in _StoredVisitors())
            _server.Players.Set(id, Part.Info, "avh", FaceOf(_server.Catalogue, HousePlayer.NumberOf(id)).Key);
        _server.Players.ForgetChanges();
    }

    void _RenewBadges()
    {
        foreach (var id in _Stored()) _GiveBadges(id);
        _server.Players.ForgetChanges();
    }

    /// <summary>Who has played long has earned some.</summary>
    void _GiveBadges(string id)
    {
        foreach (var badge in Achievements.ReachedBy(_server, id))
            _server.Players.Set(id, Part.Achievements, badge.IdText, (long)_server.Now);
    }

    IEnumerable<string> _Stored() =>
        _server.Database.List("SELECT id FROM players WHERE id LIKE '987%'", row => row.GetString(0)).Where(HousePlayer.IsOne);

    IEnumerable<string> _StoredVisitors() => _Stored().Where(id => _server.Catalogue.HousePlayers.All(player => player.Id != id));

    void _Make(string id, string name, string face, string country, string tagLine, int seed)
    {
        var (past, level, hands, won, biggest) = HousePast.Of(seed);
        var now = (long)_server.Now;

        // a hand is won, given up, or lost with open cards
        var folded = (hands - won) * past.Next(60, 90) / 100;
        long[] late = [folded * past.Next(12, 22) / 100, folded * past.Next(6, 12) / 100, folded * past.Next(2, 7) / 100];
        var contests = hands / 60;
        var first = contests * past.Next(10, 30) / 100;
        var second = contests * past.Next(10, 30) / 100;
        if (!_server.Players.Exists(id)) _server.Players.Create(id);
        _server.Players.TryName(id, name);
        SetAll(Part.Info, new JsonObject
        {
            ["bh"] = _DrawHand(past, MostHandsDrawn, biggest * past.Next(20, 90) / 100), ["bw"] = _DrawHand(past, 20, biggest),
            ["avh"] = face, ["avf"] = "", ["tg"] = tagLine, ["cc"] = country, ["rmid"] = "", ["clid"] = "",
            ["trnmdv"] = "", ["trnmlg"] = Math.Min(4, level / 12), ["tj"] = now - past.Next(30, 900) * 86_400L, ["tla"] = now,
        });
        SetAll(Part.Stats, new JsonObject
        {
            ["l"] = level, ["xp"] = 25 * level * (level - 1), ["c"] = level * level * past.Next(20, 200) * 100, ["sc"] = past.Next(5, 200),
            ["hpc"] = hands, ["wc"] = won, ["bw"] = biggest, ["wstr"] = past.Next(0, 4),
            ["pdc"] = past.Next(20, 300), ["lc"] = past.Next(0, 120) + LikesApi.CountOf(_server, id),
            ["sng_c"] = contests, ["sng_wc"] = first, ["sng_wc_r1"] = first, ["sng_wc_r2"] = second,
            ["mv_ch"] = hands, ["mv_cl"] = hands * past.Next(40, 90) / 100, ["mv_rs"] = hands * past.Next(10, 45) / 100,
            ["mv_ali"] = hands * past.Next(1, 6) / 100,
            ["mv_fld_0"] = folded - late.Sum(), ["mv_fld_1"] = late[0], ["mv_fld_2"] = late[1], ["mv_fld_3"] = late[2],
        });

        // who has played long has won something
        var shown = new JsonObject();
        var tournaments = _server.Catalogue.Group("TOURNAMENT_TYPES");
        long[] ranks = [.. Enumerable.Range(0, (int)level / 8).Select(_ => past.NextInt64(1, 11))];
        foreach (var rank in ranks)
        {
            Show(_server.Inventory.Award(id, tournaments[past.Next(tournaments.Count)], "dbiu", (int)rank));
            foreach (var counter in TournamentPrizes.CountersOf(rank)) _server.Players.Add(id, counter, 1);
        }
        if (ranks.Length > 0)
        {
            long mostPoints = past.Next(400, 600) * Score.FewestPoints;
            SetAll(Part.Stats, new JsonObject { ["trnmbr"] = ranks.Min(), ["trnmdvbr"] = 1, ["trnmpb"] = mostPoints });
        }
        if (level > 25)
        {
            var (isForBiggest, rank) = (past.Next(2) == 0, past.Next(1, 11));
            var season = _server.Catalogue.Get("LEADERBOARD_REWARD", "GLOBAL_SEASON");
            Show(_server.Inventory.Award(id, season, isForBiggest ? "bw_dbiu" : "hw_dbiu", rank));
            _server.Players.Set(id, Part.Info, "lbi", new JsonObject { [isForBiggest ? "bw_m_br" : "wc_m_br"] = rank });
        }
        _server.Players.Set(id, Part.Info, "inv_sh", shown);
        _GiveBadges(id);

        void Show(CatalogueItem? prize)
        {
            if (prize is not null) shown[prize.Text("C", "ign")] = prize.IdText;
        }

        void SetAll(Part part, JsonObject values)
        {
            // what he has already stays
            foreach (var (key, value) in values.Where(value => _server.Players.Get(id, part, value.Key) is null))
                _server.Players.Set(id, part, key, value);
        }
    }
}

/// <summary>What a house player had done before anybody met him.</summary>
/// <param name="Rest">Decides what else there is to know.</param>
/// <param name="Level">His level.</param>
/// <param name="Hands">Hands played.</param>
/// <param name="Won">Hands won.</param>
/// <param name="Biggest">The biggest win.</param>
sealed record HousePast(Random Rest, long Level, long Hands, long Won, long Biggest)
{
    /// <summary>All of them can be in a club.</summary>
    const int LeastLevel = 5;

    /// <summary>Each has a past of his own, the same on every machine. The best few are far ahead.</summary>
    public static HousePast Of(int seed)
    {
        // neighbours in number would have much the same past, and so would people of one first name, who are evenly spaced
        var mixed = unchecked((uint)seed * 0x85EBCA6B);
        mixed = unchecked((mixed ^ (mixed >> 13)) * 0xC2B2AE35);
        var past = new Random((int)((mixed ^ (mixed >> 16)) & int.MaxValue));
        var zeal = past.NextDouble();
        var level = Math.Max(LeastLevel, 3 + (long)(Math.Pow(zeal, 2) * 57 + Math.Pow(zeal, 200) * 30));
        var hands = level * level * past.Next(20, 40);
        var won = (long)(hands * (0.14 + 0.12 * past.NextDouble()));
        var biggest = (long)(level * level * (500 + 4500 * past.NextDouble()));
        return new HousePast(past, level, hands, won, biggest);
    }

    public long Value(string stat) => stat switch
    {
        "l" => Level,
        "wc" => Won,
        "slrw" => Hands * 300 + Biggest / 7 % 1000 * 1000, // a spin after every few hands
        "sprw" => Hands * 120 + Biggest / 9 % 1000 * 500,
        _ => Biggest,
    };
}
