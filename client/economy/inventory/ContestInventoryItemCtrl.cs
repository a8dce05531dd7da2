using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

/// <summary>A prize beside the ranks of a contest, with those that earn it. A press shows it in its case.</summary>
public abstract class ContestInventoryItemCtrl : InventoryItemBaseCtrl
{
    [Part] readonly TextBlock _rankInfo = null!;

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        base._SetOptions(item);
        _rankInfo.Text = InventoryController.instance.GetInventoryRank(item.groupId, $"{item.inventoryItemId}");
    }
}

/// <summary>A ring of the running tournament.</summary>
public sealed class TournamentInventoryItemCtrl : ContestInventoryItemCtrl
{
    public override void OnClickInventoryViewButton() =>
        UIController.ShowInventoryWindow(Shown.inventoryItemId, "Tournament", User.instance.userId);
}

/// <summary>A trophy of a leaderboard.</summary>
public sealed class LeaderboardInventoryItemCtrl : ContestInventoryItemCtrl
{
    public override void OnClickInventoryViewButton() =>
        UIController.ShowInventoryWindow(Shown.inventoryItemId, "Leaderboard", User.instance.userId, Shown.groupId);
}
