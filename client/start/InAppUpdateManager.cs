/*
 * Asks the store for an update and takes one of three ways: it finishes one that has begun,
 * installs an urgent one at once, or downloads it and then asks the player. The last two pass the
 * result of the install to _ShowUpdateFailError, which offers a visit to the store, and report
 * their steps through _UpdateAnalytics.
 */
namespace Quillmoor;

/// <summary>Looks once a start for a newer version in the store: an urgent one comes at once, any other while the game goes on.</summary>
public static class InAppUpdateManager
{
    const int UrgentPriority = 4;

    public static void Init()
    {
        if (PlatformServices.AppUpdates is { } store) MainSteps.Run(_ => _CheckForUpdate(store));
    }

    static async Task _CheckForUpdate(IAppUpdateService store)
    {
        if (await store.Find() is not { } update) return;
        // The order decides: an update that has begun is installed whatever its priority.
        // Otherwise priority 4 with CanBlock is installed at once, while priority 5 without
        // CanBlock is downloaded if CanDownload is true, and else left alone.
        if (update.HasBegun) await store.InstallDownloaded();
        else if (update.Priority >= UrgentPriority && update.CanBlock)
        {
            _UpdateAnalytics("show_immediate_update");
            await _ShowUpdateFailError("immediate", await store.InstallNow());
        }
        else if (update.CanDownload) await _StartFlexibleUpdate(store, update);
    }

    static async Task _StartFlexibleUpdate(IAppUpdateService store, AppUpdate update)
    {
        _UpdateAnalytics("show_flexible_update");
        UIController.Flier(Term("flier/downloading_update"));
        // False ends the attempt with a report only; the question below needs a finished download.
        if (!await store.Download())
        {
            _UpdateAnalytics("show_flexible_update_canceled");
            return;
        }
        _UpdateAnalytics("show_install");
        var question = Term("confirm/update_ready_version", ("version", update.VersionCode));
        if (await UIController.Confirm(Term("confirm/update_ready"), question, Term("confirm/install_update")))
            await _ShowUpdateFailError("flexible", await store.InstallDownloaded());
        else
            _UpdateAnalytics("show_install_cancel");
    }

    static async Task _ShowUpdateFailError(string updateType, string error)
    {
        _UpdateAnalytics($"install_failed_{updateType}", error);
        // The reason is text from the store, so it is escaped lest its characters be read as
        // markup.
        var question = Term("confirm/update_failed_reason", ("reason", RichText.Escape(error)));
        if (!await UIController.Confirm(Term("confirm/update_failed"), question, Term("confirm/check_store"))) return;
        _UpdateAnalytics($"install_failed_check_store_{updateType}");
        Util.GotoAppStore();
    }

    static void _UpdateAnalytics(string action, string? error = null)
    {
        var texts = new Dictionary<string, string?> { ["action"] = action };
        // Without an error the key is left out rather than sent as null.
        if (error is not null) texts["error"] = error;
        Analytics.TrackCustom("inapp_update", texts, includeUserdata: true);
    }
}
