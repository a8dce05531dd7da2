/*
 * Sets up a user and a small catalogue in the shared User and Items instances, so that views can
 * be shown without a server.
 */
namespace Quillmoor.Qa;

/// <summary>What a server would have told the gallery: who plays, and the few texts of the catalogue that its windows show.</summary>
static class SampleData
{
    /// <summary>
    /// Also the name of the tip in the catalogue below, so both stay the same.
    /// </summary>
    public const string TipName = "TIP_GALLERY";

    public static void Load()
    {
        // The new user is reached through User.instance from here on, so this must come first.
        _ = new User { userId = "gallery" };
        User.instance.info.UpdateData(new JsonObject { ["n"] = "Isla" });
        var stats = new JsonObject { ["l"] = 24, ["c"] = 2_480_500, ["sc"] = 320, ["slc"] = 5, ["spc"] = 3 };
        User.instance.stats.UpdateData(stats, User.instance.userId);
        // The item names c, sc, slc and spc repeat the keys of the stats above. In this kind of
        // string two closing braces in a row end an inserted value, hence the space in "} }".
        new Items().TakeOver(new Catalogue((JsonObject)JsonNode.Parse($$"""
            {"structure": {}, "groups": [
              {"group_id": "1", "group_name": "HELP_TIP", "sub_groups": [], "items": [
                {"item_id": "1", "name": "{{TipName}}", "LEN": {"d": "Sit down here, and the next hand is yours."} }]},
              {"group_id": "2", "group_name": "DB", "sub_groups": [], "items": [
                {"item_id": "2", "name": "c", "LEN": {"n": "chips"} }, {"item_id": "3", "name": "sc", "LEN": {"n": "VIP tokens"} },
                {"item_id": "4", "name": "slc", "LEN": {"n": "slot chips"} },
                {"item_id": "5", "name": "spc", "LEN": {"n": "spin chips"} }]}]}
            """)!));
    }
}
