/*
 * Plays one scripted poker hand in a loop on a real table control. Open prepares the catalogue and
 * the users, creates the table, wraps the events of _hand in a RecordedHand and starts _Play. The
 * events hold finished amounts that nothing here calculates, so a changed bet must be carried
 * through by hand. Seat 0, for example, starts with 88,200, pays 4,000 and 6,000 to reach 78,200,
 * and wins 15,000 and 22,800 to end with 116,000.
 */
using Avalonia.Controls;
using Quillmoor.Table;
using Quillmoor.Table.Model;
using Quillmoor.Table.Replays;

namespace Quillmoor.Qa;

/// <summary>
/// A table that plays the same hand again and again without a server. It gets the events that a server would send,
/// so it shows, and measures, what players see.
/// </summary>
public static class SampleTable
{
    /// <summary>
    /// The events of _hand name this id in seat 0, so the two must change together.
    /// </summary>
    const string Me = "me";
    /// <summary>
    /// Rest between the last event and the next hand. The pauses in _hand add up to 16.2 seconds,
    /// so a whole round takes 32.2.
    /// </summary>
    const double SecondsAfterHand = 16;

    /// <summary>
    /// The first name is the player's own, and the others belong to u1 to u8 in this order.
    /// </summary>
    static readonly string[] _names = ["Isla", "Mina", "Tomás", "Kenji", "Freya", "Amélie", "Ravi", "Noah", "Zola"];

    // seconds before the event, and the event
    static readonly (double Pause, string Event)[] _hand =
    [
        (0, """
            {"a":"nh","data":{"game":{"sbl":"1","bbl":"2","ts":1,"te":0,"moves":[],"tblcrds":[],"pots":[],
              "p":{"0":{"s":""},"1":{"s":""},"2":{"s":""},"4":{"s":""},"5":{"s":""},"6":{"s":""},"8":{"s":""}}},
             "seats":{"0":{"u":"me","c":88200},"1":{"u":"u1","c":66400},"2":{"u":"u2","c":49900},"4":{"u":"u4","c":135200},
                      "5":{"u":"u5","c":20300},"6":{"u":"u6","c":99000},"7":{"u":"u7","c":74100,"so":1},"8":{"u":"u8","c":2800}}}}
            """),
        (0.3, """{"a":"nm","sid":"1","md":{"a":"rs","c":500,"bl":"sb"},"sd":{"c":65900},"pd":{"s":""}}"""),
        (0.1, """{"a":"nm","sid":"2","md":{"a":"rs","c":1000,"bl":"bb"},"sd":{"c":48900},"pd":{"s":""}}"""),
        (2.2, """{"a":"nhcrd","sid":"0","data":{"game":{"crds":[10,8],"hstri":{"h":"2983","hstr":0.3,"crds":[10,8]}}}}"""),
        (0.6, """{"a":"p","sid":"4","pd":{"s":"p","opt":{"a":"cl","c":1000,"mra":135200}}}"""),
        (0.5, """{"a":"nm","sid":"4","md":{"a":"rs","c":4000},"sd":{"c":131200},"pd":{"s":""}}"""),
        (0.2, """{"a":"nm","sid":"5","md":{"a":"fld"},"pd":{"s":"fld"}}"""),
        (0.3, """{"a":"nm","sid":"6","md":{"a":"cl","c":4000},"sd":{"c":95000},"pd":{"s":""}}"""),
        (0.3, """{"a":"nm","sid":"8","md":{"a":"ali","c":2800},"sd":{"c":0},"pd":{"s":"ali"}}"""),
        (0.3, """{"a":"nm","sid":"0","md":{"a":"cl","c":4000},"sd":{"c":84200},"pd":{"s":""}}"""),
        (0.3, """{"a":"nm","sid":"1","md":{"a":"cl","c":3500},"sd":{"c":62400},"pd":{"s":""}}"""),
        (0.3, """{"a":"nm","sid":"2","md":{"a":"fld"},"pd":{"s":"fld"}}"""),
        (0.4, """
            {"a":"nr","data":{"game":{"tblcrds":[36,47,3],
              "pots":[{"c":15000,"p":["0","1","4","6","8"]},{"c":4800,"p":["0","1","4","6"]}]}}}
            """),
        (0, """{"a":"nrhstr","sid":"0","data":{"game":{"hstri":{"h":"2981","hstr":0.6,"crds":[10,36,8,47,3]}}}}"""),
        (2.4, """{"a":"nm","sid":"1","md":{"a":"ch"},"pd":{"s":""}}"""),
        (0.3, """{"a":"p","sid":"4","pd":{"s":"p","opt":{"a":"ch","mra":131200}}}"""),
        (0.8, """{"a":"nm","sid":"4","md":{"a":"rs","c":6000},"sd":{"c":125200},"pd":{"s":""}}"""),
        (0.4, """{"a":"nm","sid":"6","md":{"a":"cl","c":6000},"sd":{"c":89000},"pd":{"s":""}}"""),
        (0.4, """{"a":"nm","sid":"0","md":{"a":"cl","c":6000},"sd":{"c":78200},"pd":{"s":""}}"""),
        (0.3, """{"a":"nm","sid":"1","md":{"a":"fld"},"pd":{"s":"fld"}}"""),
        (0.4, """
            {"a":"nr","data":{"game":{"tblcrds":[36,47,3,25],
              "pots":[{"c":15000,"p":["0","4","6","8"]},{"c":22800,"p":["0","4","6"]}]}}}
            """),
        (2.2, """
            {"a":"nr","data":{"game":{"tblcrds":[36,47,3,25,34],
              "pots":[{"c":15000,"p":["0","4","6","8"]},{"c":22800,"p":["0","4","6"]}]}}}
            """),
        (0, """{"a":"nrhstr","sid":"0","data":{"game":{"hstri":{"h":"2977","hstr":0.95,"crds":[8,34,47,10,36]}}}}"""),
        (3.2, """
            {"a":"eoh","wins":[{"rk":0,"wins":{"0":{"c":15000,"h":"2977","crds":[10,36,47,34,8]}}},
                               {"rk":0,"wins":{"0":{"c":22800,"h":"2977","crds":[10,36,47,34,8]}}}],
             "opcrds":{"0":[10,8],"4":[13,26],"6":[12,5],"8":[6,45]},
             "ophstri":{"4":{"h":"2981"},"6":{"h":"2981"},"8":{"h":"2981"}},
             "data":{"game":{"te":5},
              "seats":{"0":{"u":"me","c":116000},"1":{"u":"u1","c":62400},"2":{"u":"u2","c":48900},"4":{"u":"u4","c":125200},
                       "5":{"u":"u5","c":20300},"6":{"u":"u6","c":89000},"7":{"u":"u7","c":74100,"so":1},"8":{"u":"u8","c":0}}}}
            """),
    ];

    /// <summary>How long one hand takes, until the next one begins.</summary>
    public static double SecondsPerHand { get; } = _hand.Sum(step => step.Pause) + SecondsAfterHand;

    /// <summary>Puts a table on the screen and plays.</summary>
    public static PokerRoomCtrl Open(Panel parent)
    {
        // Comes before the table is made, because the table and the events refer to catalogue
        // entries by their ids.
        _LoadCatalogue();
        _ = new User { userId = Me };
        User.instance.info.UpdateData(new JsonObject { ["n"] = _names[0] });
        UserStore.instance.AddUser(User.instance);
        // Skip(1) makes i start at 0 with Mina, who becomes u1, and Zola becomes u8. These ids
        // must match those in the seats of _hand. Only i = 3, which is Freya or u4, gets a 4 for
        // "wstr".
        UserStore.instance.ProcessSharedUserData([.. _names.Skip(1).Select((name, i) => (JsonNode)new JsonObject
        {
            ["uid"] = $"u{i + 1}",
            ["info"] = new JsonObject { ["n"] = name },
            ["stats"] = new JsonObject { ["wstr"] = i == 3 ? 4 : 0 },
        })]);

        var table = Util.CreateInstance(R.data.poker.PokerRoom, parent);
        // The replay id is the same as the id of the room below.
        table.SetOptions(new PokerRoomOptions { tableId = 1, replayId = "sample:1" });
        // The room begins with seat 0 alone, and the first event of _hand brings the other seats.
        var room = _Read("""{"id":"sample:1","stats":{},"info":{"tbid":"1"},"data":{"seats":{"0":{"u":"me","c":88200}}}}""");
        var hand = new RecordedHand(room, _hand.Select(step => (step.Pause, _Read(step.Event))));
        // Seats are taken before the loop starts, so the first event finds them ready.
        hand.TakeSeats(table);
        // _Play does not end by itself, so it is handed to the table and not awaited, and Open can
        // return.
        table.Run(() => _Play(table, hand));
        return table;
    }

    /// <summary>
    /// The loop has no exit of its own. It ends only when hand.Play or table.Wait throws.
    /// </summary>
    static async Task _Play(PokerRoomCtrl table, RecordedHand hand)
    {
        while (true)
        {
            await hand.Play(table);
            await table.Wait(SecondsAfterHand);
        }
    }

    /// <summary>
    /// Each call parses into new nodes that have no parent yet, so the result can be put into
    /// another document. Text that is not valid JSON throws.
    /// </summary>
    static JsonObject _Read(string json) => (JsonObject)JsonNode.Parse(json)!;

    /// <summary>
    /// Builds the smallest catalogue for this table: the table itself, one setting and the three
    /// kinds of hand that occur in _hand.
    /// </summary>
    static void _LoadCatalogue()
    {
        (int Id, string Name, string Text, string Summary)[] names =
        [
            (2977, "FULL_HOUSE", "Full house", "Nines and Jacks"),
            (2981, "TWO_PAIR", "Two pair", "Jacks and Nines"),
            (2983, "HIGH_CARD", "High card", "Jack"),
        ];
        // "500/1000" agrees with the blinds of 500 and 1000 that seats 1 and 2 pay in _hand.
        var table = _Read("""
            {"item_id":"1","name":"LANTERN_ROW","LEN":{"n":"Lantern Row"},
             "C":{"mbl":"500/1000","mpc":"9","mvto":"15","mnbi":"20000","mxbi":"200000","gmd":"texasholdem"}}
            """);
        // The ids are those that the events give as "h", such as 2983 before the flop and 2977 at
        // the end. A new kind of hand in the events needs an entry here too.
        var hands = names.Select(hand => _Read($$"""
            {"item_id":"{{hand.Id}}","name":"{{hand.Name}}",
             "LEN":{"n":"{{hand.Text}}","wfs":"{{hand.Summary}}","wf":"{{hand.Summary}}"} }
            """));
        var document = new JsonObject
        {
            ["structure"] = new JsonObject(),
            ["groups"] = new JsonArray(
                _Group(1, "POKER_TABLES", table),
                _Group(3, "GAME_CONFIGS", _Read("""{"item_id":"2","name":"WSIND","C":{"v":"3"}}""")),
                _Group(2, "POKER_HANDS", [.. hands])),
        };
        // Replaces what the shared catalogue held, so opening this table in the gallery also drops
        // the entries of SampleData.
        new Items().TakeOver(new Catalogue(document));
    }

    /// <summary>
    /// Ids are written as strings, as in the rest of the catalogue. The items become children of
    /// the new array, and a JsonNode can have only one parent, so an item cannot be given to two
    /// groups.
    /// </summary>
    static JsonObject _Group(int id, string name, params JsonObject[] items) =>
        new() { ["group_id"] = $"{id}", ["group_name"] = name, ["items"] = new JsonArray([.. items]), ["sub_groups"] = new JsonArray() };
}
