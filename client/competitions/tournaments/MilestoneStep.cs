namespace Quillmoor.Competitions.Tournaments;

/// <summary>A step of the ladder that a league has: points and wins that pay at once.</summary>
/// <param name="Item">What it asks for and pays.</param>
/// <param name="Number">Its number from the bottom, from 1.</param>
/// <param name="IsReached">The player has the points and the wins.</param>
/// <param name="IsCollected">It was paid.</param>
/// <param name="IsNext">The one that he is on his way to.</param>
public sealed record MilestoneStep(Items.ItemConf Item, int Number, bool IsReached, bool IsCollected, bool IsNext)
{
    public long Points => Item.Settings.Long("trnmp", 0);

    public long Wins => Item.Settings.Long("trnmwc", 0);

    public JsonObject Reward => Item.Reward;

    /// <summary>The steps of a league from the lowest to the highest.</summary>
    public static MilestoneStep[] Of(Items.ItemConf? league, long points, long wins, TournamentMilestone? collected, bool isRunning)
    {
        var entries = Items.instance.GetItem(league?.Settings.Text("trnm_mr"))?.Settings["trnm_ml"] as JsonObject ?? [];
        var items = entries
            .OrderByDescending(entry => CatalogueFields.ToNumber(JsonFields.ToText(entry.Value), 0))
            .Select(entry => Items.instance.GetItem(entry.Key))
            .OfType<Items.ItemConf>();
        var steps = items.Select((item, index) =>
        {
            var isCollected = collected?.IsMilestoneCollected($"{item.itemId}") == true;
            var step = new MilestoneStep(item, index + 1, IsReached: false, isCollected, IsNext: false);
            return step with { IsReached = points >= step.Points && wins >= step.Wins };
        }).ToArray();
        var next = Array.FindLastIndex(steps, step => step.IsReached) + 1;
        return [.. steps.Select((step, index) => step with { IsNext = isRunning && index == next })];
    }
}
