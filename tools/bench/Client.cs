using System.Diagnostics;
using System.Globalization;

namespace Quillmoor.Tools.Bench;

/// <summary>A build of the client in a folder. It runs as players run it; the bench only looks on from inside.</summary>
/// <param name="Name">How the table calls it.</param>
/// <param name="Folder">Where its program lies.</param>
sealed partial record Client(string Name, string Folder)
{
    static readonly TimeSpan _limit = TimeSpan.FromMinutes(30);

    /// <summary>What a scene could not do, if there was such a thing.</summary>
    public string? Fault { get; private set; }

    /// <summary>Starts the client, lets it play a scene and returns what was measured.</summary>
    public Dictionary<string, double> Play(string scene, Screen screen, string data, params string[] options)
    {
        var info = new ProcessStartInfo(Path.Combine(Folder, "Quillmoor"), options) { RedirectStandardOutput = true };
        screen.Apply(info.Environment);
        info.Environment["QUILLMOOR_DATA"] = Path.Combine(data, "player");
        info.Environment["QUILLMOOR_SERVER_DATA"] = Path.Combine(data, "server");
        info.Environment["QUILLMOOR_DEPLOYMENT"] = Path.Combine(data, "deployment.json");
        info.Environment[SceneVariable] = scene;
        info.Environment[StartVariable] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture);

        using var process = Process.Start(info)!;
        using var limit = new Timer(_ => process.Kill(entireProcessTree: true), null, _limit, Timeout.InfiniteTimeSpan);
        var told = new Dictionary<string, double>();
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(FaultSign, StringComparison.Ordinal)) Fault ??= line[FaultSign.Length..];
            if (line.StartsWith(Sign, StringComparison.Ordinal) && line[Sign.Length..].Split('=') is [var name, var value])
                told[name] = double.Parse(value, CultureInfo.InvariantCulture);
        }
        process.WaitForExit();
        return told;
    }
}
