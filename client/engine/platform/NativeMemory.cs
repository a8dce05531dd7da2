using System.Runtime.InteropServices;

namespace Quillmoor.Engine.Platform;

/// <summary>How memory outside the managed heap is kept.</summary>
public static partial class NativeMemory
{
    const int MmapThreshold = -3, LargePicture = 256 * 1024;

    /// <summary>
    /// Linux gives the memory of a large picture back once it is freed. After the first one it would begin to keep it,
    /// in ever more pieces, and each change of the screen would cost some more.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = _SetOption(MmapThreshold, LargePicture);
        }
        catch (TypeLoadException)
        {
            // another C library than glibc, which has no such habit
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int _SetOption(int option, int value);
}
