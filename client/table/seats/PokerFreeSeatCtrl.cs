using Avalonia.Controls;
using Material.Icons;

namespace Quillmoor.Table.Seats;

/// <param name="IsInvitation">True when the viewer sits already and may only invite others.</param>
/// <param name="IsOpen">False when nobody can sit down now.</param>
/// <param name="HasButton">Who had the dealer's button in this hand has left: it lies there until the next one.</param>
public sealed record PokerFreeSeatOptions(bool IsInvitation, bool IsOpen, bool HasButton) : BaseComponentOptions;

public sealed class PokerFreeSeatCtrl : BaseComponent<PokerFreeSeatOptions>
{
    [Part] readonly Button _sitButton = null!;
    [Part] readonly Border _mark = null!;

    public event Action? OnSit;

    protected override void OnCreated() => _sitButton.Click += (_, _) => OnSit?.Invoke();

    protected override void _SetOptions(PokerFreeSeatOptions options)
    {
        _sitButton.Content = Term(options.IsInvitation ? "privatetable/invite_text" : "room/sit_here");
        Icon.SetData(_sitButton, Icon.Draw(options.IsInvitation ? MaterialIconKind.AccountPlus : MaterialIconKind.Plus));
        _mark.IsVisible = options.HasButton;
        _sitButton.IsVisible = options.IsOpen;
        IsVisible = options.IsOpen || options.HasButton;
    }
}
