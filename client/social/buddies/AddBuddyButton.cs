using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Social.Buddies;

/// <summary>Asks a player to become a buddy. It goes when he is one, and comes back when he is one no longer.</summary>
public sealed class AddBuddyButton : Button
{
    UserBase? _player;

    /// <summary>What he says may take two lines: there is little room beside the likes.</summary>
    public AddBuddyButton()
    {
        Padding = new(8, 0);
        TextBlock.SetTextWrapping(this, TextWrapping.Wrap);
        TextBlock.SetTextAlignment(this, TextAlignment.Center);
        TextBlock.SetLineHeight(this, 17);
        Click += (_, _) => MainSteps.Run(_ => _Ask());
    }

    protected override Type StyleKeyOverride => typeof(Button);

    /// <param name="player">Whom to ask; null for somebody who can't be a buddy.</param>
    public void Show(UserBase? player)
    {
        _player = player;
        _ShowAsked(player is not null && BuddyList.IsAsked(player));
        _ShowWhetherBuddy();
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        BuddyList.Changed.Listen(_ShowWhetherBuddy);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        BuddyList.Changed.Leave(_ShowWhetherBuddy);
        base.OnDetachedFromVisualTree(e);
    }

    async Task _Ask()
    {
        if (_player is not { } asked) return;
        IsEnabled = false;
        var isAsked = await BuddyList.AskAsync(asked);
        if (_player == asked) _ShowAsked(isAsked && !User.instance.mobs.IsMobMember(asked.userId));
    }

    void _ShowAsked(bool isAsked) => (Content, IsEnabled) =
        (Term(isAsked ? "common/sent" : _player is not null && BuddyList.HasAsked(_player) ? "profile_panel/accept_buddy_text" : "profile_panel/add_buddy_text"), !isAsked);

    void _ShowWhetherBuddy()
    {
        var isBuddy = _player is not null && User.instance.mobs.IsMobMember(_player.userId);
        IsVisible = _player is not null && !isBuddy;
        if (isBuddy || IsEnabled) _ShowAsked(false); // who was one can be asked again, and who has just asked himself can be answered
    }
}
