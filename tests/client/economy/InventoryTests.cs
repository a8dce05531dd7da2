using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Economy.Inventory;

namespace Quillmoor.Tests;

public sealed class InventoryTests : IDisposable
{
    readonly Stage _stage = new();
    readonly FreshClient _client = new();
    readonly InventoryController _inventory = new();

    public InventoryTests()
    {
        SampleCatalogue.Load("""
            {"structure": {}, "groups": [
              {"group_id": "1", "group_name": "TOURNAMENT_TYPES", "sub_groups": [], "items": [
                {"item_id": "10", "name": "TYPE_0",
                 "OW": {"dbiu": {"item:21": "r1", "item:22": "r3", "item:23": "r10", "item:24": "r100"}}},
                {"item_id": "11", "name": "TYPE_1", "OW": {"dbiu": {"item:25": "r1"}}}, {"item_id": "12", "name": "TYPE_2"}]},
              {"group_id": "2", "group_name": "RINGS", "sub_groups": [], "items": [
                {"item_id": "21", "name": "R1", "C": {"ign": "r"}}, {"item_id": "22", "name": "R2", "C": {"ign": "r"}},
                {"item_id": "23", "name": "R3", "C": {"ign": "r"}}, {"item_id": "24", "name": "R4", "C": {"ign": "r"}},
                {"item_id": "25", "name": "R5", "C": {"ign": "r"}}]},
              {"group_id": "3", "group_name": "INVENTORY_LIST", "sub_groups": [], "items": [
                {"item_id": "30", "name": "DEALER_INVENTORY", "C": {"il": {"item:32": "1", "item:31": "2"}}},
                {"item_id": "31", "name": "DEALER_1", "C": {"il": {"item:41": "2", "item:99": "9", "item:42": "1"}}},
                {"item_id": "32", "name": "DEALER_2", "LEN": {"n": "Rosalind"},
                 "C": {"il": {"item:43": "1", "item:44": "0", "group:5": "-1"}}},
                {"item_id": "33", "name": "TABLE_INVENTORY", "C": {"il": {"item:51": "2", "item:52": "1"}}}]},
              {"group_id": "4", "group_name": "OUTFITS", "sub_groups": [], "items": [
                {"item_id": "41", "name": "EVERYDAY", "C": {"ign": "dc", "lrq": "1"}},
                {"item_id": "42", "name": "FESTIVE", "C": {"ign": "dc", "buy": "1", "mic": "1", "new": "1"}},
                {"item_id": "43", "name": "VELVET", "C": {"ign": "dc", "lrq": "12", "new": "1"}},
                {"item_id": "44", "name": "TWEED", "C": {"ign": "dc", "buy": "1", "mic": "1", "vt": "1000"}},
                {"item_id": "51", "name": "MOSS", "C": {"ign": "pt", "lrq": "1"}}, {"item_id": "52", "name": "GIFT", "C": {"ign": "pt"}}]},
              {"group_id": "5", "group_name": "GIFTS", "sub_groups": [], "items": [
                {"item_id": "60", "name": "G0", "C": {"ign": "dc"}}, {"item_id": "61", "name": "G1", "C": {"ign": "dc"}},
                {"item_id": "62", "name": "G2", "C": {"ign": "dc"}}, {"item_id": "63", "name": "G3", "C": {"ign": "dc"}},
                {"item_id": "64", "name": "G4", "C": {"ign": "dc"}}, {"item_id": "65", "name": "G5", "C": {"ign": "dc"}},
                {"item_id": "66", "name": "G6", "C": {"ign": "dc"}}]}]}
            """);
        _inventory.Init();
        User.instance.userId = "1";
        UserStore.instance.AddUser(User.instance);
    }

    public void Dispose()
    {
        _ = new Items();
        _client.Dispose();
        _stage.Dispose();
    }

    [AvaloniaTheory]
    [InlineData("10", 1, "21")]
    [InlineData("10", 2, "22")]
    [InlineData("10", 10, "23")]
    [InlineData("10", 57, "24")]
    [InlineData("10", 101, null)]
    [InlineData("12", 1, null)] // a type without rings
    [InlineData("99", 1, null)]
    public void A_rank_earns_the_first_ring_that_reaches_it(string type, int rank, string? ring) =>
        Assert.Equal(ring, _inventory.GetTournamentInventoryReward(type, rank).Select(won => won.Key).SingleOrDefault());

    [AvaloniaTheory]
    [InlineData("10", "21", "Rank 1")]
    [InlineData("10", "22", "Ranks 2\u2060–\u20603")]
    [InlineData("10", "23", "Ranks 4\u2060–\u206010")]
    [InlineData("10", "24", "Top 100")]
    [InlineData("11", "21", "")] // a ring of another type
    [InlineData("10", "41", "")]
    [InlineData("10", "99", "")]
    [InlineData(null, "21", "")]
    public void Ranks_are_told_in_words(string? type, string item, string words) =>
        Assert.Equal(words, _inventory.GetInventoryRank(type, item));

    [AvaloniaFact]
    public void Rings_are_counted_by_type()
    {
        User.instance.inventory.UpdateData(new JsonObject { ["22"] = 2, ["41"] = 1 });

        string Tell(bool fullList) => string.Join(' ', _inventory.GetTournamentInventoryGroupListForUser("1", fullList)
            .Select(type => $"{type.Key}: {string.Join(' ', type.Value.Select(ring => $"{ring.Key}x{ring.Value}"))}"));

        Assert.Equal(("10: 22x2", "10: 21x0 22x2 23x0 24x0"), (Tell(false), Tell(true)));
        Assert.Empty(_inventory.GetTournamentInventoryGroupListForUser("nobody", fullList: true));
    }

    [AvaloniaTheory]
    //          item level owned  way
    [InlineData(41, 1,  0, InventoryWay.Open)]
    [InlineData(43, 11, 0, InventoryWay.Level)]
    [InlineData(43, 12, 0, InventoryWay.Open)]
    [InlineData(43, 1,  1, InventoryWay.Open)]
    [InlineData(42, 1,  0, InventoryWay.Sale)]
    [InlineData(42, 99, 0, InventoryWay.Sale)] // no level opens it
    [InlineData(42, 1,  1, InventoryWay.Open)]
    [InlineData(44, 1,  0, InventoryWay.SaleOver)]
    [InlineData(52, 99, 0, InventoryWay.None)]
    public void Each_thing_has_its_way_to_the_player(int item, long level, int owned, InventoryWay way)
    {
        User.instance.stats.level = level;
        User.instance.inventory.UpdateData(new JsonObject { [$"{item}"] = owned });

        Assert.Equal(way, _inventory.GetWay(Items.instance.GetItem(item)!, User.instance));
        Assert.Equal(way == InventoryWay.Open, _inventory.GetInventoryListForUser(item > 50 ? "pt" : "dc", "1").Contains(item));
    }

    [AvaloniaTheory]
    [InlineData("{}", 41, 31, 51)]
    [InlineData("""{"dc": "43", "pt": "52"}""", 43, 32, 52)]
    [InlineData("""{"dc": "99", "pt": "98"}""", 41, 31, 51)] // what has left the catalogue
    public void The_dealer_wears_what_was_chosen(string shown, int outfit, int dealer, int table)
    {
        User.instance.info.UpdateData(new JsonObject { ["inv_sh"] = JsonNode.Parse(shown) });

        Assert.Equal(
            (outfit, dealer, table),
            (_inventory.GetSelectedDealerCostume(), _inventory.GetSelecteDealerVarient(-1), _inventory.GetSelectedPokerTable()));
    }

    [AvaloniaFact]
    public void Each_contest_has_a_page_of_its_own_however_many_rings_it_has()
    {
        _stage.Root.Children.Add(new WindowLayers());
        UIController.ShowInventoryWindow(25, "ProfileStats", "1");
        string Ranks()
        {
            _stage.Watch(1);
            _stage.Root.UpdateLayout();
            return string.Join(", ", _Read(_stage.Root, "Rank"));
        }

        Assert.Equal("Rank 1", Ranks());
        var window = _stage.Root.GetVisualDescendants().OfType<InventoryWindowCtrl>().Single();
        window.ReRenderGroup(1); // there is none behind it
        Assert.Equal("Rank 1", Ranks());
        window.ReRenderGroup(-1);
        Assert.Equal("Top 100, Ranks 2\u2060–\u20603, Rank 1, Ranks 4\u2060–\u206010", Ranks());
    }

    [AvaloniaFact]
    public void A_case_stands_before_the_window_from_which_it_was_opened()
    {
        _stage.Root.Children.Add(new WindowLayers());
        WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow, new ScrollWindowOptions { windowId = "Shop" });

        UIController.ShowInventoryWindow(25, "ProfileStats", "1");

        Assert.Equal("InventoryWindow", WindowOverlayManager.instance.GetActiveWindowName());
    }

    [AvaloniaTheory]
    [InlineData(6, "")]
    [InlineData(7, "+2")]
    public void A_shelf_keeps_back_what_finds_no_place(int outfits, string more)
    {
        var user = new UserBase { userId = "7" };
        user.inventory.UpdateData(new JsonObject(Enumerable.Range(0, outfits).Select(i => KeyValuePair.Create($"{60 + i}", (JsonNode?)1))));
        UserStore.instance.AddUser(user);
        var shelf = Util.CreateInstance(R.data.inventory.InventoryGroupWidget, _stage.Root);

        shelf.SetOptions(new InventoryGroupWidgetOptions { groupName = "dc", user = user });
        _stage.Pass(1);

        string[] Shown(string name) => [.. _Read(shelf, name).Where(text => text != "")];
        Assert.Equal(more, string.Concat(Shown("ShowMoreText")));
        if (more == "") return;
        shelf.RenderInventoryFullList();
        _stage.Pass(1);
        Assert.Equal((0, outfits), (Shown("ShowMoreText").Length, Shown("InventoryName").Length));
    }

    [AvaloniaFact]
    public void A_shelf_counts_what_stands_there_and_not_what_can_be_had_no_more()
    {
        User.instance.stats.level = 1;
        var shelf = Util.CreateInstance(R.data.inventory.InventoryGroupWidget, _stage.Root);

        shelf.SetOptions(new InventoryGroupWidgetOptions { groupName = "dc" });
        _stage.Pass(1);

        Assert.Equal(3, _inventory.GetObtainable("dc").Count);
        var count = shelf.GetVisualDescendants().OfType<TextBlock>().Single(text => text.Name == "Count");
        Assert.Equal(Term("common/count_of", ("count", 1), ("total", 3)), count.Text);
    }

    [AvaloniaFact]
    public void A_new_level_tells_what_it_opens()
    {
        _stage.Root.Children.Add(new WindowLayers());
        string[] Told(long level)
        {
            _inventory.OnLevelUpdate(level);
            _stage.Watch(2.6);
            _stage.Root.UpdateLayout();
            return _Read(_stage.Root, "Message");
        }

        Assert.Empty(Told(11));
        Assert.Equal(["New dealer: Rosalind"], Told(12));
    }

    [AvaloniaFact]
    public void New_things_are_counted_until_somebody_looks()
    {
        int Count(string dealer, long level)
        {
            User.instance.stats.level = level;
            return _inventory.GetNewInventoryCount(Items.instance.GetItemByName(dealer));
        }

        var looks = 0;
        _inventory.OnNewInventoryViewed += () => looks++;

        Assert.Equal((1, 1, 0, 1), (Count("DEALER_2", 5), Count("DEALER_2", 12), Count("DEALER_2", 13), Count("DEALER_1", 13)));
        _inventory.ViewInventory("42");
        _inventory.ViewInventory("42");
        Assert.Equal((0, 1), (Count("DEALER_1", 13), looks));
    }

    /// <summary>What the visible texts of that name say.</summary>
    static string[] _Read(Control view, string name) => [.. view.GetVisualDescendants().OfType<TextBlock>()
        .Where(text => text.Name == name && text.IsEffectivelyVisible)
        .Select(text => text.Text ?? "")];
}
