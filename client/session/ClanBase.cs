namespace Quillmoor.Session;

/// <summary>A club of players. There is one of it for the whole game; news are filled into it, so that every view stays right.</summary>
public sealed partial class ClanBase : IShared
{
    public string clanId
    {
        get;
        set
        {
            field = value;
            blocked.SetOptions(FeedTypes.ClanComments, value);
        }
    } = "";

    /// <summary>The server has told something new about the club.</summary>
    public Change Changed { get; } = new();

    public Stats stats { get; } = new();

    public Info info { get; } = new();

    public Members members { get; } = new();

    /// <summary>Who may not write on the club's wall.</summary>
    public User.FeedBlockList blocked { get; } = new();

    /// <summary>How many players wait for an answer; only those who may give one know it.</summary>
    public int requestCount;

    /// <summary>The player has asked to join and waits for an answer.</summary>
    public bool isAsked;

    /// <summary>Takes over the keys that are there.</summary>
    public void InitData(JsonObject data)
    {
        if (data.Text("clid") is { } id) clanId = id;
        info.UpdateData(data["info"] as JsonObject);
        stats.UpdateData(data["stats"] as JsonObject);
        if (data["members"] is JsonArray all) members.UpdateData(all);
        if (data["blocked"] is JsonArray barred) blocked.SetAll(barred);
        requestCount = data.Int("rqc", requestCount);
        isAsked = data.Int("ask", isAsked ? 1 : 0) == 1;
    }

    /// <summary>What the club has earned since its last level, and what that level takes in all.</summary>
    public Dictionary<string, long> GetCurrentXPStatus()
    {
        var bounds = Items.instance.clanLevelXPMap;
        var level = stats.level >= bounds.Count ? bounds.Count - 1 : stats.level;
        var (from, to) = (bounds.GetValueOrDefault(level - 1), bounds.GetValueOrDefault(level));
        var needed = to - from + 1;

        // the next level comes a little after its points
        return new() { ["xpPassedInCurrentLevel"] = Math.Min(stats.xp - from, needed), ["xpNeededInCurrentLevel"] = needed };
    }

    public float GetLevelProgress()
    {
        var status = GetCurrentXPStatus();
        return (float)status["xpPassedInCurrentLevel"] / status["xpNeededInCurrentLevel"];
    }
}
