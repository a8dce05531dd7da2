/*
 * Gives testers small panels whose buttons run single actions of the client, such as opening a
 * profile, clearing the cache or showing an error. Four panels share a base that wires one button
 * on creation, reads the text box on a click and passes any non-empty text to the subclass through
 * _Use. The other panels attach their handlers in OnCreated themselves. Panels that open another
 * view close themselves afterwards, while input they can't use leaves them open.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.ApplicationLifetimes;
using Quillmoor.Economy.Videos;
using Quillmoor.Guidance;
using Quillmoor.Session.SigningIn;
using Quillmoor.Table.Model;

namespace Quillmoor.Qa.Testing;

/// <summary>A panel of the testers' window with a line of text and a button that does something with it.</summary>
public abstract class UnitTestTextPanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly TextBox _messageBox = null!;

    /// <summary>
    /// OnCreated reads this once to attach the click handler, so it must return the real button by
    /// then.
    /// </summary>
    protected abstract Button Button { get; }

    /// <summary>Does what the button does with a text.</summary>
    public void Show(string text)
    {
        // Writing the text back changes nothing after a click, but when other code calls Show the
        // box then displays the text that was used.
        _messageBox.Text = text;
        // Only the empty string is held back; a text of spaces still reaches _Use.
        if (text is not "") _Use(text);
    }

    protected override void OnCreated() => Button.Click += (_, _) => Show(_messageBox.Text ?? "");

    protected abstract void _Use(string text);
}

public sealed class UnitTestGameIOErrorPanelCtrl : UnitTestTextPanelCtrl
{
    [Part] readonly Button _replayButton = null!;

    protected override Button Button => _replayButton;

    /// <summary>Shows an error as if the server had sent it: a code, and behind a sign what belongs to it.</summary>
    protected override void _Use(string text)
    {
        // Without any of the signs below, the whole text stays in err and no further field is
        // added.
        var reply = new JsonObject { ["err"] = text, ["status"] = IOResponse.ApiStatus.Failure };
        // The order decides when a text holds several signs: "a.b,c" is cut at the comma, giving
        // err "a.b" and err_reason "c".
        foreach (var (sign, key) in (ReadOnlySpan<(char, string)>)[(',', "err_reason"), ('.', "errtl"), (':', "errp")])
        {
            if (!text.Contains(sign)) continue;
            var parts = text.Split(sign);
            (reply["err"], reply[key]) = (parts[0], parts[1]);
            // Without this stop, a later sign would cut the whole text again and overwrite err.
            break;
        }
        IOErrors.ShowError(new IOResponse { json = reply });
        // Logs the reply as JSON, so a tester can compare the fields with what was shown.
        Util.Log(reply.ToJsonString());
    }
}

public sealed class UnitTestGameReplayPanelCtrl : UnitTestTextPanelCtrl
{
    [Part] readonly Button _replayButton = null!;

    protected override Button Button => _replayButton;

    protected override void _Use(string text)
    {
        // A text without a colon is ignored and the panel stays open for another try.
        if (!text.Contains(':')) return;
        UIController.ShowPokerRoomReplay(text, -1, "");
        Close();
    }
}

public sealed class UnitTestPlayerProfilePanelCtrl : UnitTestTextPanelCtrl
{
    [Part] readonly Button _profileButton = null!;

    protected override Button Button => _profileButton;

    protected override void _Use(string text) => UserStore.instance.GetOrFetchUser(text, user =>
    {
        // The answer may come after the panel has been closed, so it is dropped then, as it is
        // when no user was found.
        if (user is null || IsDestroyed) return;
        UIController.ShowProfile(user, "wall");
        Close();
    });
}

public sealed class UnitTestVisitRoomPanelCtrl : UnitTestTextPanelCtrl
{
    [Part] readonly Button _visitButton = null!;

    protected override Button Button => _visitButton;

    protected override void _Use(string text)
    {
        // As with replays, a room is only opened for a text that holds a colon.
        if (!text.Contains(':')) return;
        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = -1, buyInAmount = 0, roomId = text }, forceQuitRoom: false);
        Close();
    }
}

public sealed class UnitTestClearCachePanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly Button _clearCacheButton = null!;
    [Part] readonly Button _debugLogsButton = null!;
    [Part] readonly Button _pingButton = null!;

    protected override void OnCreated()
    {
        _clearCacheButton.Click += (_, _) => UpdateManager.ClearApplicationCache();
        _debugLogsButton.Click += (_, _) => UIController.ShowDebugLogsWindow();
        // Does nothing while there is no socket controller.
        _pingButton.Click += (_, _) => SocketController.instance?.LogAnswerTime();
        // Measuring the answer time is hidden in the Live mode; the other two buttons stay visible
        // in every mode.
        _pingButton.IsVisible = __Config.MODE != ConfigModes.Live;
    }
}

/// <summary>Videos for a reward: test videos, and the player's consent to them.</summary>
public sealed class UnitTestAdLaunchSuiteCtrl : MetroWidgetItemCtrl
{
    [Part] readonly Button _launchTestSuiteButton = null!;
    [Part] readonly Button _clearConsentButton = null!;

    protected override void OnCreated()
    {
        _launchTestSuiteButton.Click += (_, _) => RewardedAdsCtrl.instance.LaunchTestMode();
        _clearConsentButton.Click += (_, _) =>
        {
            GoogleUMPManager.instance.ResetConsentInformation();
            // Appears as soon as the reset call returns; no result is looked at.
            UIController.Flier("Done");
        };
    }
}

/// <summary>The next start counts as the first one on this computer.</summary>
public sealed class UnitTestClearNewAppInstallCtrl : MetroWidgetItemCtrl
{
    [Part] readonly Button _clearButton = null!;

    protected override void OnCreated() => _clearButton.Click += (_, _) =>
    {
        // The time is set to 0 before the log-out, and the shutdown comes last because nothing
        // after it could be relied on to run. Without a controlled lifetime the shutdown step is
        // skipped.
        LocalStore.instance.SetLocalSetting("_a_app_install_time", 0, false);
        Login.instance.LogOut();
        (Application.Current?.ApplicationLifetime as IControlledApplicationLifetime)?.Shutdown();
    };
}

public sealed class UnitTestTriggerLocalNotificationCtrl : MetroWidgetItemCtrl
{
    [Part] readonly Button _triggerButton = null!;

    protected override void OnCreated() =>
        _triggerButton.Click += (_, _) => LocalPushNotificationHandler.instance.RegisterDummyCallbackNotifications();
}

/// <summary>The newest lines of the log.</summary>
public sealed class UnitTestDebugLogsPanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly TextBox _inputFilter = null!;
    [Part] readonly Button _clearButton = null!;
    [Part] readonly SelectableTextBlock _text = null!;

    protected override void OnCreated()
    {
        _inputFilter.TextChanged += (_, _) => _Show();
        _clearButton.Click += (_, _) =>
        {
            // The log has to be emptied before _Show, or the old lines would be drawn again.
            Util.ClearLogs();
            _Show();
        };
        _Show();
    }

    /// <summary>
    /// Takes a snapshot: lines logged later appear only once the filter changes or the log is
    /// cleared.
    /// </summary>
    void _Show() => _text.Text = Util.GetLogsString(_inputFilter.Text);
}
