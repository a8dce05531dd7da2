using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Social.Buddies;

/// <summary>Asks a player to become a buddy. It goes when he has been asked.</summary>
public sealed class AddBuddyButton : Button
{
    UserBase? _player, _asking;

    /// <summary>What he says may take two lines: there is little room beside the likes.</summary>
    public AddBuddyButton()
    {
        Padding = new(8, 0);
        TextBlock.SetTextWrapping(this, TextWrapping.Wrap);
        TextBlock.SetTextAlignment(this, TextAlignment.Center);
        TextBlock.SetLineHeight(this, 19);
        Click += (_, _) => MainSteps.Run(_ => _Ask());
    }

    protected override Type StyleKeyOverride => typeof(Button);

    /// <param name="player">Whom to ask; null for somebody who can't be a buddy.</param>
    public void Show(UserBase? player)
    {
        _player = player;
        _ShowState();
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        BuddyList.Changed.Listen(_ShowState);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        BuddyList.Changed.Leave(_ShowState);
        base.OnDetachedFromVisualTree(e);
    }

    async Task _Ask()
    {
        if (_player is not { } asked) return;
        _asking = asked;
        _ShowState();
        await BuddyList.AskAsync(asked);
        if (_asking == asked) _asking = null;
        _ShowState();
    }

    void _ShowState()
    {
        IsVisible = _player is not null && !User.instance.mobs.IsMobMember(_player.userId) && !BuddyList.IsAsked(_player);
        if (_player is null) return;
        IsEnabled = _player != _asking;
        Content = Term(BuddyList.HasAsked(_player) ? "profile_panel/accept_buddy_text" : "profile_panel/add_buddy_text");
    }
}
