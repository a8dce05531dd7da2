namespace Quillmoor.Tests;

public sealed class StorageTests : ServerTests
{
    [Fact]
    public async Task House_players_of_an_older_database_keep_their_past()
    {
        HousePlayer bram = _server.Catalogue.HousePlayers.Single(player => player.Name == "Bram");
        _server.Run(() =>
        {
            _server.Players.Set(bram.Id, Part.Stats, "wc", 4242);
            _server.Database.Execute("UPDATE players SET id = 'npc:' || CAST(substr(id, 4) AS INTEGER) WHERE length(id) = 13");
            _server.Database.Execute("UPDATE records SET player = 'npc:' || CAST(substr(player, 4) AS INTEGER) WHERE length(player) = 13");
            string[] first = ["players", "logins", "tokens", "records", "answers", "table_chips", "hands", "dealt_cards", "versions"];
            foreach (string table in _server.Database.List("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'", row => row.GetString(0)).Except(first))
            {
                _server.Database.Execute("DROP TABLE " + table);
            }

            _server.Database.Execute("DROP INDEX buddy_codes");
        });
        _server.Database.Execute("DROP TABLE versions");
        _server.Database.Execute("PRAGMA user_version = 3");

        await _RestartAsync();

        Assert.Equal((4242, "Bram"), (_server.Players.Stat(bram.Id, "wc"), _server.Players.Info(bram.Id, "n")));
        Assert.Equal(0, _server.Database.Get<long>("SELECT count(*) FROM players WHERE id LIKE 'npc:%'"));
    }

    [Fact]
    public async Task Who_reads_while_a_step_writes_sees_it_whole_or_not_at_all()
    {
        string user = _server.Catalogue.HousePlayers[0].Id;
        _server.Run(() => _server.Players.Set(user, Part.Stats, "wc", 0));
        bool hasEnded = false;
        Task writing = Task.Run(() =>
        {
            for (int i = 1; i <= 2000; i++)
            {
                _server.Run(() =>
                {
                    _server.Players.Set(user, Part.Stats, "wc", -i);
                    _server.Players.Set(user, Part.Stats, "wc", i);
                });
            }

            Volatile.Write(ref hasEnded, true);
        }, TestContext.Current.CancellationToken);
        long last = 0;
        while (!Volatile.Read(ref hasEnded))
        {
            long seen = _server.Players.Stat(user, "wc");
            Assert.True(seen >= last, $"{seen} after {last}");
            last = seen;
        }

        await writing;
    }
}
