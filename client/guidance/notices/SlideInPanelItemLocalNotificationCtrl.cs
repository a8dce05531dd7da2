/*
 * Shows a kept reminder as a slide-in panel, taking "title" and "message" from its JSON and using
 * an empty text for a key that is missing.
 */
using Avalonia.Controls;

namespace Quillmoor.Guidance.Notices;

/// <param name="notificationData">What <see cref="LocalPushNotificationHandler"/> has kept.</param>
public sealed record SlideInPanelItemLocalNotificationOptions(JsonObject notificationData) : SlideInPanelItemOptions;

/// <summary>A reminder that has come due.</summary>
public sealed class SlideInPanelItemLocalNotificationCtrl : SlideInPanelItemCtrl<SlideInPanelItemLocalNotificationOptions>
{
    [Part] readonly TextBlock _title = null!;

    protected override void _SetOptions(SlideInPanelItemLocalNotificationOptions options)
    {
        _title.Text = options.notificationData.Text("title", "");
        // Markup takes effect here, while the title above is set as plain text.
        RichText.Show(Message!, options.notificationData.Text("message", ""));
    }
}
