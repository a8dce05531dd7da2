namespace Quillmoor;

// The newest log lines stay in memory: error reports and the log window show them. Nothing secret may be logged.
public static partial class Util
{
    static readonly Lock _logLock = new(); // socket and disk threads log, too
    static readonly List<string> _logs = [];
    static readonly int _logMsgMaxCharLength = 100;
    static int _logMaxLength = 50;

    public static void Log(object? message)
    {
        _AddToLogs($"INFO: {message}");
        if (__Config.IS_DEV_BUILD) Console.WriteLine($"LOG_LOG: {message}");
    }

    public static void LogWarning(object? message)
    {
        _AddToLogs($"WARNING: {message}");
        if (__Config.IS_DEV_BUILD) Console.Error.WriteLine($"LOG_WARNING: {message}");
    }

    public static void LogError(object? message)
    {
        _AddToLogs($"ERROR: {message}");
        if (__Config.IS_DEV_BUILD) Console.Error.WriteLine($"LOG_ERROR: {message}");
    }

    /// <summary>The newest lines, oldest first, for error reports.</summary>
    public static JsonArray GetLogsJSON()
    {
        return new JsonArray([.. _NewestLogs("").Select(line => (JsonNode)line)]);
    }

    /// <summary>The newest lines that contain the filter, whatever its case, oldest first.</summary>
    public static string GetLogsString(string? filter = null) => string.Join("\n\n", _NewestLogs(filter ?? ""));

    public static void ClearLogs()
    {
        lock (_logLock) _logs.Clear();
    }

    static void _AddToLogs(string line)
    {
        if (line.Length > 2 * _logMsgMaxCharLength)
            line = $"{line[.._logMsgMaxCharLength]}....{line[^_logMsgMaxCharLength..]}";
        lock (_logLock)
        {
            if (__Config.IS_DEV_BUILD) _logMaxLength = 200;
            _logs.Add(line);
            if (_logs.Count > 2 * _logMaxLength) _logs.RemoveRange(0, _logs.Count - _logMaxLength);
        }
    }

    static IEnumerable<string> _NewestLogs(string filter)
    {
        lock (_logLock)
        {
            return _logs.Select(line => line.Replace("\"", ""))
                .Where(line => line.Contains(filter, StringComparison.OrdinalIgnoreCase))
                .TakeLast(_logMaxLength + 1)
                .ToArray();
        }
    }
}
