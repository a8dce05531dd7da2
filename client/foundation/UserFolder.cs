using System.Text;

namespace Quillmoor.Foundation;

/// <summary>The folder with the player's data. Only the user of the machine can read what is in it.</summary>
public static class UserFolder
{
    const UnixFileMode OwnFolder = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
    const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    const int MostTries = 20, MillisecondsToNextTry = 50;

    static readonly UTF8Encoding _encoding = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>The game's folder among the platform's application data.</summary>
    public static string PlatformPath { get; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Quillmoor");

    /// <summary>Where the player's data lies: a second player on one machine names another place.</summary>
    public static string DataPath =>
        Environment.GetEnvironmentVariable("QUILLMOOR_DATA") is { Length: > 0 } path ? Path.GetFullPath(path) : PlatformPath;

    /// <summary>Creates a folder, and those above it, if they don't exist yet.</summary>
    public static void Create(string path)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(path);
        else Directory.CreateDirectory(path, OwnFolder);
    }

    public static void WriteFile(string path, string text) => WriteFile(path, _encoding.GetBytes(text));

    /// <summary>Replaces a file as a whole: whatever fails on the way, the old content stays.</summary>
    public static void WriteFile(string path, ReadOnlySpan<byte> content)
    {
        var draft = _WriteDraft(path, content);
        try
        {
            _Replace(path, draft);
        }
        catch
        {
            File.Delete(draft);
            throw;
        }
    }

    // Windows replaces no file that another program reads, as virus scanners do with new ones. They soon let go of it.
    static void _Replace(string path, string draft)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                File.Move(draft, path, overwrite: true);
                return;
            }
            catch (Exception e) when (OperatingSystem.IsWindows() && attempt < MostTries && e is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(MillisecondsToNextTry);
            }
        }
    }

    /// <summary>Why nothing can be stored in a folder; null when it can.</summary>
    public static string? FindRefusal(string folder)
    {
        var place = Path.Combine(folder, "test");
        try
        {
            Create(folder);
            using var file = new FileStream(
                place, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
            file.Write(new byte[64 * 1024]);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e.Message.Replace(place, folder);
        }
    }

    /// <summary>Writes what is to replace a file beside it and returns where it lies.</summary>
    public static string WriteDraft(string path, string text) => _WriteDraft(path, _encoding.GetBytes(text));

    static string _WriteDraft(string path, ReadOnlySpan<byte> content)
    {
        var draft = $"{path}.{Guid.NewGuid():N}.new";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = OwnFile;
        try
        {
            using var file = new FileStream(draft, options);
            file.Write(content);
            file.Flush(flushToDisk: true);
            return draft;
        }
        catch
        {
            File.Delete(draft);
            throw;
        }
    }
}
