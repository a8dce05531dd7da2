/*
 * Shows the maintenance notice, with text from the configuration if there is one, and a button
 * that reloads the application.
 */
using Avalonia.Controls;

namespace Quillmoor.Net;

public sealed record MaintenanceWindowOptions : ClosableWindowOptions;

/// <summary>The way on is closed while the server is being worked on.</summary>
public sealed class MaintenanceWindowCtrl : ClosableWindowCtrl
{
    [Part] readonly TextBlock _maintenanceInfo = null!;
    [Part] readonly Button _retryButton = null!;

    public static MaintenanceWindowCtrl? instance => Shown<MaintenanceWindowCtrl>();

    protected override bool TakesKeyboard => true;

    protected override Control? FirstFocus => MainButton;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // A missing item and an empty translation both lead to the built-in text.
        var message = Items.instance.GetLanguageItem("UNDER_MAINTENANCE");
        var text = message is null ? "" : LocalizationHandler.GetLocaleDynaConf(message, "v");
        // The configured text may carry a line break as the two characters backslash and n; they
        // become a real one here.
        _maintenanceInfo.Text = string.IsNullOrEmpty(text)
            ? Term("flier/server_under_maintenance")
            : text.Replace("\\n", "\n");
    }

    public void OnClickRetryButton() => Util.ReloadApplication();

    protected override void OnCreated()
    {
        base.OnCreated();
        // Wired once at creation, so that setting options again adds no second handler.
        _retryButton.Click += (_, _) => OnClickRetryButton();
    }
}
