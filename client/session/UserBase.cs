namespace Quillmoor.Session;

/// <summary>A player, as far as this client has heard of him.</summary>
public class UserBase : IShared
{
    public string userId = "";

    /// <summary>The server has told something new about the player.</summary>
    public Change Changed { get; } = new();

    public User.Stats stats { get; } = new();

    public User.Info info { get; } = new();

    public User.Inventory inventory { get; } = new();

    public User.AchievementsList achievements { get; } = new();

    /// <summary>Takes over what a full player object holds.</summary>
    public virtual void InitData(JsonObject response)
    {
        userId = response.Text("uid", userId);
        info.UpdateData(response["info"] as JsonObject);
        stats.UpdateData(response["stats"] as JsonObject, userId);
        if (response["achievements"] is JsonArray earned)
        {
            achievements.list.Clear(); // the object names all of them; later news only adds
            achievements.UpdateData(earned);
        }
        inventory.UpdateData(response["inventory"] as JsonObject);
    }

    /// <summary>How far the player is within his level; from 1 on the next level is due.</summary>
    public float GetLevelProgress()
    {
        var from = Items.instance.levelXPMap.GetValueOrDefault(stats.level - 1);
        var to = Items.instance.levelXPMap.GetValueOrDefault(stats.level);
        return to + 1 == from ? 0 : (float)((stats.xp - from) / (double)(to - from + 1));
    }

    /// <summary>Whether this is a character of the game and no person.</summary>
    public bool IsNPC() => userId.StartsWith("npc:", StringComparison.Ordinal);

    public bool IsAPC() => userId.Length > 12 && userId.StartsWith("987", StringComparison.Ordinal);
}
