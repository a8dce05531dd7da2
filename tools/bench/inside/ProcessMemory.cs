using System.Diagnostics;

namespace Quillmoor.Tools.Bench.Inside;

static class ProcessMemory
{
    /// <summary>What is still needed: garbage doesn't count.</summary>
    public static double MegabytesInUse()
    {
        for (var i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        using var process = Process.GetCurrentProcess();
        return process.WorkingSet64 >> 20;
    }

    public static string Describe()
    {
        using var process = Process.GetCurrentProcess();
        var info = GC.GetGCMemoryInfo();
        return $"rss {process.WorkingSet64 >> 20} heap {GC.GetTotalMemory(false) >> 20} committed {info.TotalCommittedBytes >> 20} gcs {GC.CollectionCount(0)}/{GC.CollectionCount(1)}/{GC.CollectionCount(2)}";
    }
}
