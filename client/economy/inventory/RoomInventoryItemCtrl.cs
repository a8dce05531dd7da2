using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Economy.Inventory;

public sealed record RoomInventoryItemOptions : InventoryItemBaseOptions
{
    /// <summary>It is the one that is seen now.</summary>
    public bool isSelected { get; init; }
    /// <summary>How many new things are behind it.</summary>
    public int notificationCount { get; init; }
    /// <summary>Lets the player see it.</summary>
    public required Action<int> view { get; init; }
}

/// <summary>A dealer, an outfit or a table to choose from. A press shows it at once, whether he has it or not.</summary>
public sealed class RoomInventoryItemCtrl : InventoryItemExtCtrl
{
    [Part] readonly Control? _notificationPanel = null;
    [Part] readonly TextBlock? _notificationCount = null;

    public override void OnClickInventoryViewButton() => (Shown as RoomInventoryItemOptions)?.view(Shown.inventoryItemId);

    protected override string TellLevel(long level) => $"{level}";

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        base._SetOptions(item);
        if (item is not RoomInventoryItemOptions own) return;
        (ViewButton as ToggleButton)!.IsChecked = own.isSelected;
        _notificationPanel?.IsVisible = own.notificationCount > 0;
        _notificationCount?.Text = $"{own.notificationCount}";
        ToolTip.SetTip(this, InventoryName.Text);
    }
}
