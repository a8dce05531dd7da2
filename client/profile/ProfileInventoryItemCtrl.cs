using Quillmoor.Economy.Inventory;

namespace Quillmoor.Profile;

/// <summary>A ring or trophy that a player shows beside his face.</summary>
public sealed class ProfileInventoryItemCtrl : InventoryItemBaseCtrl
{
    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        base._SetOptions(item);
        Pose.Of(InventoryIcon).Scale = item.scaleFactor;
        Avalonia.Controls.ToolTip.SetTip(this, InventoryName.Text);
    }
}
