using Avalonia.Controls;
using Material.Icons;

namespace Quillmoor.Table.Seats;

/// <param name="CanSit">Whether the viewer can sit down there now, or move there.</param>
/// <param name="CanInvite">Whether he sits already, and may invite others.</param>
/// <param name="HasButton">Who had the dealer's button in this hand has left: it lies there until the next one.</param>
public sealed record PokerFreeSeatOptions(bool CanSit, bool CanInvite, bool HasButton) : BaseComponentOptions;

public sealed class PokerFreeSeatCtrl : BaseComponent<PokerFreeSeatOptions>
{
    [Part] readonly Button _sitButton = null!;
    [Part] readonly Button _moveButton = null!;
    [Part] readonly Border _mark = null!;

    public event Action? OnSit;

    public event Action? OnInvite;

    protected override void OnCreated()
    {
        _sitButton.Click += (_, _) => (Options!.CanInvite ? OnInvite : OnSit)?.Invoke();
        _moveButton.Click += (_, _) => OnSit?.Invoke();
    }

    protected override void _SetOptions(PokerFreeSeatOptions options)
    {
        _sitButton.Content = Term(options.CanInvite ? "privatetable/invite_text" : "room/sit_here");
        Icon.SetData(_sitButton, Icon.Draw(options.CanInvite ? MaterialIconKind.AccountPlus : MaterialIconKind.Plus));
        _mark.IsVisible = options.HasButton;
        _sitButton.IsVisible = options.CanSit || options.CanInvite;
        _moveButton.IsVisible = options is { CanSit: true, CanInvite: true };
        IsVisible = _sitButton.IsVisible || options.HasButton;
    }
}
