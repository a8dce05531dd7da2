using Avalonia.Media;

namespace Quillmoor.Scene;

/// <summary>What the player has been given.</summary>
/// <param name="title">The heading.</param>
/// <param name="subTitle">Stands before the list of amounts.</param>
/// <param name="rewards">Amounts by their keys: "c", "sc", "slc" or "spc".</param>
public readonly record struct StatsCollectReward(string title, string? subTitle, JsonObject rewards);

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
    public IReadOnlyList<StatsCollectReward> rewards { get; init; } = [];
    /// <summary>The look of the panel in the middle; none for the plain one.</summary>
    public IViewTemplate<BaseComponent>? effectTemplate { get; init; }
    public StatsCollectWindowEffectOptions effectTemplateOptions { get; init; } = new();
    /// <summary>Runs when the window is done.</summary>
    public Action? callback { get; init; }
    /// <summary>False holds the window back until the table is left.</summary>
    public bool showWhileInPokerRoom { get; init; } = true;
    /// <summary>The player has seen his balance grow by it before the window opens.</summary>
    public bool isCounted { get; init; }
}
