using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quillmoor.Tools.Bench;

/// <summary>Builds the client as players get it.</summary>
static class Publisher
{
    public static string Folder { get; } = Path.Combine(AppContext.BaseDirectory, "client");

    public static void Publish([CallerFilePath] string here = "")
    {
        var project = Path.Combine(Path.GetDirectoryName(here)!, "../../client");
        string[] command = ["publish", project, "-c", "Release", "-r", RuntimeInformation.RuntimeIdentifier, "--self-contained", "false", "-o", Folder, "-v", "quiet", "-tl:off"];
        using var process = Process.Start("dotnet", command);
        process.WaitForExit();
        if (process.ExitCode != 0) throw new InvalidOperationException("The client can't be built.");
    }
}
