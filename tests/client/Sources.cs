namespace Quillmoor.Tests;

/// <summary>The client's own source files, for tests that read them.</summary>
static class Sources
{
    /// <summary>The folder of the client.</summary>
    public static string Client { get; } = Path.Combine(_FindRoot().FullName, "client");

    static DirectoryInfo _FindRoot()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, "Quillmoor.slnx"))) root = root.Parent!;
        return root;
    }
}
