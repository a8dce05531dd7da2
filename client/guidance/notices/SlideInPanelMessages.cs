using Avalonia.Controls;
using Quillmoor.Social;

namespace Quillmoor.Guidance.Notices;

/// <param name="user">Who writes.</param>
/// <param name="message">What he has written.</param>
/// <param name="showdownId">The showdown to which he writes; none for the player's division.</param>
public sealed record SlideInPanelItemDivisionChatOptions(UserBase? user, string message, string? showdownId = null)
    : SlideInPanelItemOptions;

/// <summary>Somebody has written to the group that the player competes with.</summary>
public sealed class SlideInPanelItemDivisionChatCtrl : SlideInPanelItemCtrl<SlideInPanelItemDivisionChatOptions>
{
    const int LongestText = 128;

    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly Button _goToButton = null!;

    public void OnClickGoToButton()
    {
        if (Options is { showdownId: { } showdown })
            UIController.ShowShowdownWindow(showdown, "chat");
        else
            UIController.ShowTournamentWindow("division", "chat");
        Close();
    }

    protected override void _SetOptions(SlideInPanelItemDivisionChatOptions options)
    {
        var name = $"<b>{RichText.Escape(options.user?.info.GetName())}</b>";
        var text = RichText.Escape(CommentItemCtrl.ReadableText(options.message, LongestText));
        RichText.Show(Message!, Term("notifications/division_chat_message", ("0", name), ("1", text)));
        if (options.user is { } writer) _playerThumb.ShowPlayer(writer);
    }

    protected override void OnCreated() => _goToButton.Click += (_, _) => OnClickGoToButton();
}

/// <param name="message">What is told, without markup.</param>
/// <param name="notificationCount">How much the player hasn't read yet.</param>
public sealed record SlideInPanelItemPushMessageOptions(string message, long notificationCount) : SlideInPanelItemOptions;

/// <summary>What the server has to say.</summary>
public sealed class SlideInPanelItemPushMessageCtrl : SlideInPanelItemCtrl<SlideInPanelItemPushMessageOptions>
{
    const int LongestText = 100;

    [Part] readonly TextBlock _notificationCount = null!;
    [Part] readonly Control _notificationCountBox = null!;

    protected override void _SetOptions(SlideInPanelItemPushMessageOptions options)
    {
        SoundController.instance.Play("message_pop");
        RichText.Show(Message!, RichText.Escape(CommentItemCtrl.ReadableText(options.message, LongestText)));
        _notificationCountBox.IsVisible = options.notificationCount > 0;
        _notificationCount.Text = $"{options.notificationCount:N0}";
    }
}

public sealed record SlideInPanelItemMaintenanceOptions : SlideInPanelItemOptions;

/// <summary>Counts down to a repair of the server, and then starts the game anew.</summary>
public sealed class SlideInPanelItemMaintenanceCtrl : SlideInPanelItemCtrl<SlideInPanelItemMaintenanceOptions>
{
    double _countDown = 10;

    protected override void _SetOptions(SlideInPanelItemMaintenanceOptions options)
    {
        _Write();
        Follow(Main.instance?.Second, _OnTimerTick);
    }

    void _OnTimerTick()
    {
        if (_countDown > 0)
        {
            _Write();
            return;
        }
        Destroy();
        Util.ReloadApplication();
    }

    void _Write() => Message!.Text = Term("notifications/scheduled_maintenance_start", ("0", Util.FormatTimeRemaining((long)_countDown--)));
}
