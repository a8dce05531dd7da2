using System.Runtime.CompilerServices;

namespace Quillmoor.Tests;

/// <summary>Keeps what the client stores during tests away from the player's own data.</summary>
static class TestFolder
{
    public static string Path { get; } = Directory.CreateTempSubdirectory("quillmoor-tests").FullName;

    [ModuleInitializer]
    internal static void Use()
    {
        Environment.SetEnvironmentVariable("QUILLMOOR_DATA", Path);
        Environment.SetEnvironmentVariable("QUILLMOOR_DEPLOYMENT", System.IO.Path.Combine(Path, "deployment.json"));
        AppDomain.CurrentDomain.ProcessExit += (_, _) => _Delete();
    }

    static void _Delete()
    {
        try
        {
            Directory.Delete(Path, recursive: true);
        }
        catch (IOException)
        {
            // something is still on its way to the disk: that makes no failure of a run whose tests have all passed
        }
    }
}
