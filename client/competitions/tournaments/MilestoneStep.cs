namespace Quillmoor.Competitions.Tournaments;

/// <summary>A step of the ladder that a league has: points and wins that pay at once.</summary>
/// <param name="Item">What it asks for and pays.</param>
/// <param name="Number">Its number from the bottom, from 1.</param>
/// <param name="IsReached">The player has the points and the wins.</param>
/// <param name="IsCollected">It was paid.</param>
/// <param name="IsNext">The one that he is on his way to.</param>
public sealed record MilestoneStep(Items.ItemConf Item, int Number, bool IsReached, bool IsCollected, bool IsNext)
{
    public long Points => Item.data["C"].WholeNumber("trnmp", 0);

    public long Wins => Item.data["C"].WholeNumber("trnmwc", 0);

    public JsonObject Reward => Item.data["OC"]?["dbup"] as JsonObject ?? [];

    /// <summary>The steps of a league from the lowest to the highest.</summary>
    public static MilestoneStep[] Of(Items.ItemConf? league, long points, long wins, TournamentMilestone? collected, bool isRunning)
    {
        var list = CatalogueFields.ReferredItem(league?.data["C"].Text("trnm_mr")) is { } id ? Items.instance.GetItem(id) : null;
        MilestoneStep[] steps =
        [
            .. (list?.data["C"]?["trnm_ml"] as JsonObject ?? []).OrderByDescending(entry => CatalogueFields.ToNumber(JsonFields.ToText(entry.Value), 0))
                .Select(entry => CatalogueFields.ReferredItem(entry.Key) is { } step ? Items.instance.GetItem(step) : null).OfType<Items.ItemConf>()
                .Select((item, index) => new MilestoneStep(item, index + 1, false, collected?.IsMilestoneCollected($"{item.itemId}") == true, false)),
        ];
        steps = [.. steps.Select(step => step with { IsReached = points >= step.Points && wins >= step.Wins })];
        var next = Array.FindLastIndex(steps, step => step.IsReached) + 1;
        return [.. steps.Select((step, index) => step with { IsNext = isRunning && index == next })];
    }
}
