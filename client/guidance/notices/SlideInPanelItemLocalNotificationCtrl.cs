using Avalonia.Controls;

namespace Quillmoor.Guidance.Notices;

/// <param name="notificationData">What <see cref="LocalPushNotificationHandler"/> has kept.</param>
public sealed record SlideInPanelItemLocalNotificationOptions(JsonObject notificationData) : SlideInPanelItemOptions;

/// <summary>A reminder that has come due.</summary>
public sealed class SlideInPanelItemLocalNotificationCtrl : SlideInPanelItemCtrl
{
    [Part] readonly TextBlock _title = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemLocalNotificationOptions { notificationData: var due }) return;
        _title.Text = due.Text("title", "");
        RichText.Show(Message!, due.Text("message", ""));
    }
}
