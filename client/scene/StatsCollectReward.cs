using Avalonia.Media;

namespace Quillmoor.Scene;

/// <summary>What the player has been given.</summary>
/// <param name="title">The heading.</param>
/// <param name="subTitle">Stands before the list of amounts.</param>
/// <param name="rewards">Amounts by their keys: "c", "sc", "slc" or "spc".</param>
public readonly record struct StatsCollectReward(string title, string? subTitle, JsonObject rewards)
{
    /// <summary>All of it in one line.</summary>
    public string Line => $"{RichText.Escape(title)}{Colon}<b>{Util.SerializeRewards(rewards, formatNumber: true)}</b>";

    /// <summary>Several rewards as one.</summary>
    public static StatsCollectReward SumOf(string title, IEnumerable<StatsCollectReward> all) => new(title, null, new JsonObject(
        all.SelectMany(one => one.rewards).GroupBy(amount => amount.Key, amount => JsonFields.ToLong(amount.Value) ?? 0).Select(amounts => KeyValuePair.Create(amounts.Key, (JsonNode?)amounts.Sum()))));
}

public sealed record StatsCollectWindowEffectOptions : BaseComponentOptions
{
    public string? title { get; init; }
    public string? message { get; init; }
    public string? bonusTitle { get; init; }
    public string? bonusMessage { get; init; }
    public string? iconUrl { get; init; }
    public IImage? iconSprite { get; init; }
    public bool useRoundTexture { get; init; }
    /// <summary>The key of what is given above all; a pile of it is shown where there is no icon.</summary>
    public string currency { get; init; } = "c";
    /// <summary>A view to be shown as the icon.</summary>
    public IViewTemplate<BaseComponent>? iconTemplate { get; init; }
}

public record StatsCollectWindowOptions : ClosableWindowOptions
{
    const long LeastToCelebrate = 1000;

    public IReadOnlyList<StatsCollectReward> rewards { get; init; } = [];
    /// <summary>The look of the panel in the middle; none for the plain one.</summary>
    public IViewTemplate<BaseComponent>? effectTemplate { get; init; }
    public StatsCollectWindowEffectOptions effectTemplateOptions { get; init; } = new();
    /// <summary>Runs when the window is done.</summary>
    public Action? callback { get; init; }
    /// <summary>False tells it in one line at a table.</summary>
    public bool showWhileInPokerRoom { get; init; }
    /// <summary>What the player had with the gift, by currency. Until he sees it he may have won and lost.</summary>
    public IReadOnlyDictionary<string, long> balances { get; init; } = new Dictionary<string, long>();
    /// <summary>The player has seen his balance grow by it before the window opens.</summary>
    public bool isCounted { get; init; }
    /// <summary>The player gets it while he is being shown around.</summary>
    public bool isPartOfTour { get; init; }

    /// <summary>A few chips are told in passing.</summary>
    internal bool IsHandful => effectTemplate is null && !isPartOfTour && rewards.Count > 0 && rewards.All(reward => reward.rewards.All(amount => amount.Key == "c"))
        && rewards.Sum(reward => JsonFields.ToLong(reward.rewards["c"]) ?? 0) is > 0 and < LeastToCelebrate;
}
