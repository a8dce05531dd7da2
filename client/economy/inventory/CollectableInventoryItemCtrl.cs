/*
 * Fills the view of one collectable from its options, after the base class has done its part. The
 * icon's size is read once in OnCreated, and _SetOptions scales from it each time.
 * UserInventoryGroupItemCtrl inherits all of this unchanged.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

/// <summary>A ring or trophy: how often it was won, for which ranks, and whether it is shown on the profile.</summary>
public class CollectableInventoryItemCtrl : InventoryItemBaseCtrl
{
    /// <summary>
    /// A view may lack these parts, hence the null checks wherever they are used.
    /// </summary>
    [Part] readonly Control? _earnedCountPanel = null;
    [Part] readonly TextBlock? _earnedCount = null;
    [Part] readonly Control? _showcasedIndicator = null;
    [Part] readonly Control? _notWon = null;
    [Part] readonly Button? _showcasedButton = null;
    [Part] readonly TextBlock? _rank = null;

    double _fullSize;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Kept unscaled: scaling the current width instead would turn 0.8 into 0.64 when options
        // are set a second time.
        _fullSize = InventoryIcon.Width;
        _showcasedButton?.Click += (_, _) => OnClickInventoryShowcaseButton();
    }

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        base._SetOptions(item);
        var isWon = item.earnedCount != 0;
        // Avalonia gives NaN for a width that isn't set, and then there is nothing to scale.
        if (!double.IsNaN(_fullSize)) InventoryIcon.Width = InventoryIcon.Height = _fullSize * item.scaleFactor;
        if (!isWon && Util.GetThumbUrl(InventoryItem, "th_g") is { Length: > 0 } shadow) InventoryIcon.SetUrl(shadow);
        InventoryName.Classes.Set("faint", !isWon);
        // A single win shows no count; two show "2×".
        _earnedCountPanel?.IsVisible = item.earnedCount > 1;
        _earnedCount?.Text = $"{item.earnedCount:N0}×";
        _showcasedIndicator?.IsVisible = item.selected;
        _notWon?.IsVisible = !isWon;
        _showcasedButton?.IsVisible = IsOwn && item.earnedCount > 0 && !item.selected;
        _rank?.Text = InventoryController.instance.GetInventoryRank(item.groupId, $"{item.inventoryItemId}");
        if (item.isNew) Run(ShowNew);
    }
}

/// <summary>The same on the profile's shelf.</summary>
public sealed class UserInventoryGroupItemCtrl : CollectableInventoryItemCtrl;
