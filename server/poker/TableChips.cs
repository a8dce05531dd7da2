namespace Quillmoor.Server.Poker;

/// <summary>
/// Moves chips between the accounts and one room. What each player has there is written down with every move, so that
/// he gets it back when the server ends in the middle of a game; of a sit-n-go that is his share of the prizes. From a
/// private table it comes back as buddy chips, but for the price of a sit-n-go that hasn't begun: that comes back as it was paid.
/// </summary>
sealed class TableChips(GameServer server, string room)
{
    readonly Players _players = server.Players;
    readonly TableItem? _table = server.Catalogue.TableOfRoom(room);

    /// <summary>What comes back, or is won: buddy chips at a private table.</summary>
    public string Purse => _table is { IsPrivate: true } ? "ptc" : "c";

    /// <summary>Clears the tables of the server's last run that don't go on.</summary>
    public static void GiveAllBack(GameServer server, Predicate<string> isOver)
    {
        var left = server.Database.List(
            "SELECT player, room, chips FROM table_chips",
            row => (User: row.GetString(0), Room: row.GetString(1), Chips: row.GetInt64(2)));
        foreach (var (user, room, chips) in left.Where(entry => isOver(entry.Room))) new TableChips(server, room).GiveBack(user, chips);
    }

    /// <summary>Buys chips, with buddy chips first where they count.</summary>
    public bool TryBuy(string user, long chips)
    {
        var buddyChips = Purse == "ptc" ? Math.Min(_players.Stat(user, "ptc"), chips) : 0;
        if (!_players.TryTake(user, "c", chips - buddyChips)) return false;
        if (buddyChips > 0) _players.Add(user, "ptc", -buddyChips);
        _Change(user, chips);
        if (_table is { Mode: GameMode.SitNGo })
            server.Database.Execute("UPDATE table_chips SET unplayed = ?3 WHERE player = ?1 AND room = ?2", user, room, chips - buddyChips);
        _players.Set(user, Part.Stats, "bic", chips);
        return true;
    }

    /// <summary>Writes down what a player has now. He has played for it.</summary>
    public void Note(string user, long chips)
    {
        if (chips == 0)
        {
            Close(user);
            return;
        }
        server.Database.Execute("""
            INSERT INTO table_chips (player, room, chips) VALUES (?1, ?2, ?3)
            ON CONFLICT DO UPDATE SET chips = ?3, unplayed = 0 WHERE chips <> ?3 OR unplayed > 0
            """, user, room, chips);
    }

    public void Spend(string user, long chips) => _Change(user, -chips);

    /// <summary>The chips that come back as they were paid, and not as buddy chips.</summary>
    public long Unplayed(string user) =>
        server.Database.Get<long>("SELECT unplayed FROM table_chips WHERE player = ?1 AND room = ?2", user, room);

    /// <summary>Ends a player's stay at the table.</summary>
    public void GiveBack(string user, long chips)
    {
        var asPaid = Math.Min(chips, Unplayed(user));
        Close(user);
        _players.Add(user, Purse, chips - asPaid);
        if (asPaid > 0) _players.Add(user, "c", asPaid);
        _players.Set(user, Part.Info, "rmid", "");
    }

    /// <summary>What a player has paid is played out: nothing goes back any more, also when the server ends.</summary>
    public void Close(string user) => server.Database.Execute("DELETE FROM table_chips WHERE player = ?1 AND room = ?2", user, room);

    /// <summary>Settles the hand that a player had left. He may have come back since, with other chips.</summary>
    public void Settle(string user, long won, long chips)
    {
        Note(user, chips);
        if (won > 0) _players.Add(user, Purse, won);
    }

    void _Change(string user, long chips)
    {
        if (chips != 0)
        {
            server.Database.Execute("""
                INSERT INTO table_chips (player, room, chips) VALUES (?1, ?2, ?3)
                ON CONFLICT DO UPDATE SET chips = chips + ?3
                """, user, room, chips);
            server.Database.Execute("DELETE FROM table_chips WHERE chips = 0");
        }
    }
}
