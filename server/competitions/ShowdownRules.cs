namespace Quillmoor.Server.Competitions;

/// <summary>How a kind of showdown is played, as its item of the catalogue says.</summary>
sealed class ShowdownRules
{
    readonly CatalogueItem _item;

    public ShowdownRules(Catalogue catalogue, CatalogueItem item)
    {
        _item = item;
        LeastPlayers = (int)item.Number("C", "mnpl");
        RejoinSeconds = item.Number("C", "rtl");
        Table = catalogue.Table(catalogue.Get(item.Text("C", "lt"))!.Id)!;
    }

    public long ItemId => _item.Id;

    public TableItem Table { get; }

    public long BuyIn => Table.MostBuyIn;

    /// <summary>What everyone begins with.</summary>
    public long StartChips => BuyIn * Math.Max(1, Table.Item.Number("C", "tcbim"));

    public double JoinSeconds => _item.Number("C", "jtl");

    public double RejoinSeconds { get; init; }

    public double LevelSeconds => Math.Max(1, _item.Number("C", "ti"));

    /// <summary>A part of the big blind, from some level on.</summary>
    public long AnteOf(long level, long bigBlind) => level < _item.Number("C", "asl") ? 0
        : bigBlind * _item.Number("C", "mam") * _item.Number("C", "ap") / 100;

    public int LeastPlayers { get; init; }

    public int MostPlayers => (int)_item.Number("C", "mpl");

    public int Rejoins => (int)_item.Number("C", "rc");

    /// <summary>
    /// Shares the whole pool among the best, in the order of their ranks. What no percentage covers, because it can't be
    /// divided or because fewer took part than win, goes to the first.
    /// </summary>
    public long[] Share(long pool, int players)
    {
        var percent = new RankTable(_item.Entries("C", "rrp")["c"]);
        long[] prizes = [.. Enumerable.Range(1, players).Select(rank => pool * percent.Of(rank) / 100)];
        prizes[0] += pool - prizes.Sum();
        return prizes;
    }
}
