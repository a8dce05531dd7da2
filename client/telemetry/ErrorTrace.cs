using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Avalonia.Threading;

namespace Quillmoor.Telemetry;

/// <summary>
/// Tells the server of each failure of the client. The game goes on after it: a step or a handler that fails ends alone.
/// </summary>
public sealed partial class ErrorTrace
{
    const int MostReportsUnderway = 10;

    bool _isReporting;
    int _underway;

    public ErrorTrace()
    {
        instance?.CleanUpEventListeners();
        instance = this;
        Dispatcher.UIThread.UnhandledException += _OnUnhandledException;
    }

    public static ErrorTrace? instance { get; private set; }

    /// <summary>For those who catch an exception so that the next one in the line isn't lost.</summary>
    /// <param name="place">What failed, for the log.</param>
    /// <param name="exception">Why.</param>
    public static void Report(string place, Exception exception)
    {
        Util.LogError($"{place} failed{_PlaceOf(exception)}: {exception.Message}");
        instance?.HandleException($"{exception.GetType().Name}: {exception.Message}", exception.StackTrace, LogType.Exception);
    }

    /// <summary>Tells something to all who listen. One that fails is reported, and keeps it from nobody else.</summary>
    public static void TellAll<T>(string news, T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                tell(listener);
            }
            catch (Exception e)
            {
                Report(news, e);
            }
        }
    }

    public void CleanUpEventListeners() => Dispatcher.UIThread.UnhandledException -= _OnUnhandledException;

    /// <summary>Reports exceptions and failed assertions; all other lines of the log are nobody's business.</summary>
    public void HandleException(string? message, string? stackTrace, LogType logType)
    {
        if (logType is not (LogType.Exception or LogType.Assert)) return;
        Util.Log("HandleException");
        LogError(message, stackTrace, null, null, true);
    }

    public void LogError(string? message, string? stackTrace, JsonObject? data, Action? callback, bool includeLogs)
    {
        // a report that fails itself must not report that in turn, and a failure on each frame must not drown the server
        if (_isReporting || _underway >= MostReportsUnderway) return;
        _isReporting = true;
        _underway++;
        try
        {
            var report = new Dictionary<string, string?>
            {
                ["msg"] = message,
                ["stack"] = stackTrace,
                ["extra"] = _Describe(data, includeLogs).ToJsonString(),
            };

            // the game goes on: nobody is asked about a report
            IO.Api("developer/log_err", report, _ =>
            {
                _underway--;
                callback?.Invoke();
            }, new IORequestOptions { signMode = IORequestOptions.SignMode.NotSigned, showErr = 0 });
        }
        catch (Exception e)
        {
            _underway--;
            Util.LogError($"An error can't be reported: {e.Message}");
        }
        finally
        {
            _isReporting = false;
        }
    }

    /// <summary>
    /// " in LikeListWidgetItemCtrl._SetOptions (LikeListWidgetCtrl.cs:line 87)": the first place in the game's own code. Machine
    /// code knows no lines.
    /// </summary>
    static string _PlaceOf(Exception exception) => _Place().Match(exception.StackTrace ?? "") is { Success: true } place
        ? $" in {place.Groups["method"]}{(place.Groups["line"] is { Success: true } line ? $" ({line})" : "")}"
        : "";

    [GeneratedRegex(@" Quillmoor\.(\w+\.)*?(?<method>[^.\s(]+\.[^.\s(]+)\([^\r\n]*?([/\\](?<line>[^/\\\r\n]+:line \d+))?\r?$", RegexOptions.Multiline)]
    private static partial Regex _Place();

    static JsonObject _Describe(JsonObject? data, bool includeLogs)
    {
        var extra = new JsonObject
        {
            ["device"] = _DescribeDevice(),
            ["build"] = new JsonObject
            {
                ["version_code"] = __Config.versionCode,
                ["version_str"] = __Config.versionName,
                ["platform"] = __Config.platform,
            },
        };
        if (includeLogs) extra["logs"] = Util.GetLogsJSON();
        if (User.instance is { userId.Length: > 0 } user)
        {
            extra["user"] = new JsonObject
            {
                ["uid"] = user.userId,
                ["stats"] = new JsonObject { ["l"] = user.stats.level, ["xp"] = user.stats.xp },
            };
        }

        if (OpenTable.instance is { } table)
        {
            extra["room"] = table.RoomId is { } id ? new JsonObject { ["rmid"] = id, ["rpid"] = table.ReplayId } : [];
        }

        if (data != null) extra["data"] = data.DeepClone();
        if (IO.GetLastApiUrl() is { Length: > 0 } path) extra["lastApiUrl"] = path;
        return extra;
    }

    static JsonObject _DescribeDevice() => new()
    {
        ["deviceModel"] = RuntimeInformation.RuntimeIdentifier,
        ["deviceName"] = Environment.MachineName,
        ["deviceType"] = "Desktop",
        ["operatingSystem"] = RuntimeInformation.OSDescription,
        ["processorCount"] = Environment.ProcessorCount,
        ["processorType"] = $"{RuntimeInformation.ProcessArchitecture}",
    };

    void _OnUnhandledException(object? sender, DispatcherUnhandledExceptionEventArgs e)
    {
        Report("A step", e.Exception);
        e.Handled = true;
    }
}
