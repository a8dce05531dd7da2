namespace Quillmoor.Server;

/// <summary>
/// Lets only one server at a time use a data folder. Two games on one machine each start a server: the second one
/// stands by, while its game plays on the first, and takes over when that ends.
/// </summary>
sealed class DataLock : IDisposable
{
    static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(100);

    // how Windows, Linux and macOS say that somebody else has the file; any other failure is the disk's
    static readonly int[] _inUse = [unchecked((int)0x80070020), 11, 35];

    readonly FileStream _lock;
    readonly string _addressFile;

    DataLock(FileStream opened, string folder)
    {
        _lock = opened;
        _addressFile = _AddressFile(folder);
        File.Delete(_addressFile);
    }

    /// <summary>The lock, or null if another server has it.</summary>
    public static DataLock? TryTake(string folder)
    {
        PrivateFiles.CreateFolder(folder);
        try
        {
            var file = Path.Combine(folder, "server.lock");
            return new DataLock(new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), folder);
        }
        catch (IOException e) when (_inUse.Contains(e.HResult))
        {
            return null;
        }
    }

    /// <summary>Waits for the address of the server that has the lock, or for the lock if that server ends meanwhile.</summary>
    public static async Task<(DataLock? Own, string Address)> FindAsync(string folder)
    {
        while (true)
        {
            if (TryTake(folder) is { } own) return (own, "");
            try
            {
                return (null, await File.ReadAllTextAsync(_AddressFile(folder)));
            }
            catch (IOException)
            {
                await Task.Delay(_pause); // the other one is still starting
            }
        }
    }

    /// <summary>Waits until the lock is free; null if the end comes first.</summary>
    public static async Task<DataLock?> TakeAsync(string folder, Task end)
    {
        while (!end.IsCompleted)
        {
            if (TryTake(folder) is { } own) return own;
            await Task.WhenAny(end, Task.Delay(_pause));
        }
        return null;
    }

    /// <summary>Tells the servers that come later where this one is.</summary>
    public void Announce(string address)
    {
        PrivateFiles.Write(_addressFile + ".new", address);
        File.Move(_addressFile + ".new", _addressFile, overwrite: true);
    }

    public void Dispose() => _lock.Dispose();

    static string _AddressFile(string folder) => Path.Combine(folder, "server.address");
}
