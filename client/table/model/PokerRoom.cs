namespace Quillmoor.Table.Model;

/// <summary>
/// The client's picture of one table as the server describes it. It is filled from whole room objects
/// and from the events of the room; the client never deals, evaluates or settles.
/// </summary>
public sealed partial class PokerRoom
{
    public string roomId = "";

    public readonly Stats stats = new();
    public readonly Info info = new();
    public readonly Data data = new();
    public readonly Settings settings = new();

    /// <summary>Takes over a room object. One that lacks its id, stats or info is refused and changes nothing.</summary>
    public bool InitData(JsonObject response)
    {
        if (response.Text("id") is not { Length: > 0 } id
            || response["stats"] is not JsonObject newStats || response["info"] is not JsonObject newInfo)
        {
            return false;
        }
        roomId = id;
        stats.UpdateData(newStats);
        info.UpdateData(newInfo);
        data.UpdateData(response["data"] as JsonObject);
        if (response["settings"] is JsonObject newSettings) settings.UpdateData(newSettings);
        return true;
    }

    /// <summary>The table type that a room id names in its second field, 0 when it names none.</summary>
    public static int TableIdOf(string? roomId) =>
        roomId?.Split(':') is [_, var table, ..] && int.TryParse(table, out var tableId) ? tableId : 0;

    public sealed class Stats
    {
        public int playerCount;
        public int realPlayerCount;

        /// <summary>The number of the last event that the whole room got.</summary>
        public long eventCount;
        public int handCount;
        public int sitngoHandCount;

        /// <summary>How many times the table's blinds are paid at an event.</summary>
        public long blindFactor = 1;

        public void UpdateData(JsonObject data)
        {
            playerCount = data.Int("pc", playerCount);
            realPlayerCount = data.Int("rpc", realPlayerCount);
            if (data.ContainsKey("evc")) eventCount = data.Int("evc", unchecked((int)eventCount));
            handCount = data.Int("hc", handCount);
            sitngoHandCount = data.Int("sitngo_hc", sitngoHandCount);
            blindFactor = data.Long("blf", blindFactor);
        }
    }

    public sealed class Info
    {
        public string? roomToken;
        public int tableId;

        /// <summary>The table type, or null when the catalogue has none of this id.</summary>
        public Items.ItemConf? tableInfo;
        public string? replayId;
        public long sitngo_timeStart;
        public string sitngoStatus = "";
        public string inviteCode = "";
        public string hostUserId = "";
        public UserBase? hostUser;
        public long onlineCount;
        public long privateTableTimeStart;
        public string showdownId = "";

        public bool IsSitNGoActive() => sitngoStatus == "active";

        public void UpdateData(JsonObject data)
        {
            roomToken = data.Text("rmtk", roomToken!);
            if (data.Long("tbid") is { } id)
            {
                tableId = unchecked((int)id);
                tableInfo = Items.instance.GetItem(tableId);
            }
            replayId = data.Text("rpid", replayId!);
            sitngo_timeStart = data.Long("sitngo_ts", sitngo_timeStart);
            sitngoStatus = data.Text("sitngo_status", sitngoStatus);
            inviteCode = data.Text("invcd", inviteCode);
            if (data.ContainsKey("hstuid"))
            {
                hostUserId = data.Text("hstuid", hostUserId);
                hostUser = UserStore.instance.GetUser(hostUserId);
            }
            privateTableTimeStart = data.Long("pvt_ts", privateTableTimeStart);
            showdownId = data.Text("shdwid", showdownId);
        }
    }

    public sealed class Settings
    {
        public bool isCloseNextEndOfHand;
        public bool isAllCanInvite = true;

        public void UpdateData(JsonObject data)
        {
            isCloseNextEndOfHand = data.Flag("clneoh", isCloseNextEndOfHand);
            isAllCanInvite = data.Flag("invall", isAllCanInvite);
        }
    }
}
