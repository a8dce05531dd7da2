using Avalonia.Controls;

namespace Quillmoor.Profile;

/// <summary>Who a player is and how he plays. It has its place in the history of the side panels, but stands in the middle.</summary>
public sealed class ProfileWindowCtrl : MetroWindowCtrl
{
    [Part] readonly Control _mask = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _mask.Tapped += (_, _) => Close();
    }
}
