namespace Quillmoor.Scene;

/// <summary>Short hints for moments in which the player has to wait.</summary>
static class LoadingTips
{
    const string Tips = "DynaConf/TRANSITION_TIPS/TIPS_LOADING/v";

    /// <summary>One of them, by chance.</summary>
    public static string Pick()
    {
        var tips = Split(Term(Tips));
        return tips[Random.Shared.Next(tips.Length)];
    }

    internal static string[] Split(string text) =>
        [.. text.Split("<br/>").Select(tip => tip.Replace("\n", "").Replace("\r", "").Trim())];
}
