namespace Quillmoor.Engine.Platform;

/// <summary>A newer version of the game, as the platform's store tells.</summary>
/// <param name="VersionCode">Its number.</param>
/// <param name="Priority">How urgent it is, from 0 to 5.</param>
/// <param name="CanBlock">It may be installed at once, while the game waits.</param>
/// <param name="CanDownload">It may be loaded while the game goes on.</param>
/// <param name="HasBegun">It was begun earlier and not finished.</param>
public sealed record AppUpdate(int VersionCode, int Priority, bool CanBlock, bool CanDownload, bool HasBegun = false);

/// <summary>The store that the game came from can bring it up to date.</summary>
public interface IAppUpdateService
{
    /// <summary>Null when there is nothing newer, or nobody knows.</summary>
    Task<AppUpdate?> Find();

    /// <summary>Installs at once. It comes back only when that didn't work, with the reason.</summary>
    Task<string> InstallNow();

    /// <summary>Loads it while the game goes on. True when it can be installed.</summary>
    Task<bool> Download();

    /// <summary>Installs what was loaded and starts the game again. It comes back only with a reason why not.</summary>
    Task<string> InstallDownloaded();
}
