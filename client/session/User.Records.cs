using System.Globalization;

namespace Quillmoor.Session;

// The small records of a player. Each takes over what a message holds and keeps the rest.
public sealed partial class User
{
    /// <summary>What the signed-in player's requests need.</summary>
    public sealed class Config
    {
        /// <summary>Secret: it opens the player's account and is never written to a log.</summary>
        public string token = "";
        public string tokenUID1 = "";

        /// <summary>How many seconds this computer's clock is ahead of the server's.</summary>
        public double serverTimeOffset;

        /// <param name="response">The reply of a login.</param>
        /// <param name="isFresh">False for a stored reply, whose time has long passed.</param>
        public void UpdateData(JsonObject response, bool isFresh = true)
        {
            if (isFresh && response.Double("server_time") is { } serverTime) UpdateServerTimeOffset(Math.Floor(serverTime));
            if (response["_auth"] is not JsonObject auth) return;
            token = auth.Text("t", token);
            tokenUID1 = auth.Text("u1", tokenUID1);
        }

        public void UpdateServerTimeOffset(double serverTimestamp) => serverTimeOffset = _DeviceTime - serverTimestamp;
    }

    /// <summary>The counters on badges: what is unread and what waits to be collected.</summary>
    public sealed class Atomic
    {
        public long notificationCount, mobGiftCount, tournamentRewardCount, leaderboardRewardCount, clanRewardCount, showdownRewardCount;

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            notificationCount = data.Long("n", notificationCount);
            mobGiftCount = data.Long("mg", mobGiftCount);
            tournamentRewardCount = data.Long("trnm", tournamentRewardCount);
            leaderboardRewardCount = data.Long("lbrwc", leaderboardRewardCount);
            clanRewardCount = data.Long("clrwc", clanRewardCount);
            showdownRewardCount = data.Long("shdwrwc", showdownRewardCount);
        }
    }

    /// <summary>How many of each catalogue item a player owns.</summary>
    public sealed class Inventory
    {
        public Dictionary<int, int> inventoryList { get; } = [];

        public void UpdateData(JsonObject? data)
        {
            foreach (var (id, count) in _Numbered(data)) inventoryList[id] = unchecked((int)count);
        }

        /// <summary>The player has got one more of an item.</summary>
        public event Action<int>? OnMore;

        /// <summary>Takes over what has changed while he plays.</summary>
        public void AddInventory(JsonObject? data)
        {
            int[] more = [.. _Numbered(data).Where(entry => entry.Value > GetValue(entry.Id, 0)).Select(entry => entry.Id)];
            UpdateData(data);
            foreach (var id in more) OnMore?.Invoke(id);
        }

        public int GetValue(int itemId, int defaultVal) => inventoryList.GetValueOrDefault(itemId, defaultVal);
    }

    /// <summary>Offers and the time that belongs to each.</summary>
    public sealed class OffersList
    {
        public Dictionary<int, long> list { get; } = [];

        public void UpdateData(JsonObject? data)
        {
            foreach (var (id, value) in _Numbered(data)) list[id] = value;
        }

        public long GetValue(int offerId, long defaultVal) => list.GetValueOrDefault(offerId, defaultVal);
    }

    /// <summary>The item ids of earned achievements.</summary>
    public sealed class AchievementsList
    {
        public List<string> list { get; } = [];

        public void UpdateData(JsonArray? data) => list.AddRange(_Texts(data));
    }

    /// <summary>The player's buddies.</summary>
    public sealed class MobsList
    {
        public List<string> list { get; } = [];

        public void UpdateData(JsonArray? data) => list.AddRange(_Texts(data));

        public void AddToMobs(string userId) => list.Add(userId);

        public void RemoveMob(string userId) => list.Remove(userId);

        public bool IsMobMember(string userId) => list.Contains(userId);
    }

    /// <summary>What connects the player with others: one flag for each kind, such as the same club.</summary>
    public sealed class PlayerRelation
    {
        public Dictionary<string, JsonObject> playerRelation { get; } = [];

        public void UpdateData(JsonObject? data)
        {
            playerRelation.Clear();
            foreach (var (userId, flags) in data ?? [])
            {
                if (userId is not "" && flags is JsonObject relation) playerRelation[userId] = relation;
            }
        }

        public string GetRelation(string userId)
        {
            if (!playerRelation.TryGetValue(userId, out var flags)) return "";
            var set = flags.FirstOrDefault(flag => JsonFields.ToLong(flag.Value) == 1);
            return set.Key ?? flags.Select(flag => flag.Value?.ToString()).FirstOrDefault() ?? "";
        }

        public bool GetRelation(string userId, string relationKey) =>
            playerRelation.TryGetValue(userId, out var flags) && flags.Long(relationKey) == 1;

        public int GetRelationCount(string relationKey) => playerRelation.Keys.Count(userId => GetRelation(userId, relationKey));
    }

    /// <summary>How far the player is with the tasks of the day.</summary>
    public sealed class DailyTask
    {
        public Dictionary<int, long> list { get; } = [];

        public long dayIndex { get; private set; }

        /// <param name="data">The tasks; an array when there are none.</param>
        /// <param name="resetData">
        /// True for the full set, false for progress. What names its day is a full set, too: a new day has begun meanwhile.
        /// </param>
        public void UpdateData(JsonNode? data, bool resetData)
        {
            if (data is not JsonObject tasks) return;
            if (resetData || tasks.ContainsKey("info"))
            {
                dayIndex = tasks["info"].Long("di", 0);
                list.Clear();
            }
            foreach (var (id, count) in _Numbered(tasks["stats"] as JsonObject)) list[id] = unchecked((int)count);
        }

        public long GetCurrentTaskCount(int taskId) => list.GetValueOrDefault(taskId);

        public long GetDailyTaskTimeRemaining()
        {
            var day = Items.instance.GetGameConfig("DTRI", 0);
            return Math.Min(day, (dayIndex + 1) * day - (long)Now);
        }
    }

    /// <summary>The members whose name is a whole number, which are those of catalogue items.</summary>
    static IEnumerable<(int Id, long Value)> _Numbered(JsonObject? data)
    {
        foreach (var (key, node) in data ?? [])
        {
            if (!int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id)) continue;
            if (JsonFields.ToLong(node) is { } value) yield return (id, value);
        }
    }

    static IEnumerable<string> _Texts(JsonArray? data) => (data ?? []).OfType<JsonValue>().Select(value => value.ToString());
}
