namespace Quillmoor;

// Addresses of catalogue pictures, sounds and bundles.
public static partial class Util
{
    /// <summary>The letters that mark content made for the running platform.</summary>
    public static string GetCurrentBuildTargetKey() =>
        OperatingSystem.IsMacOS() ? "o"
        : OperatingSystem.IsWindows() ? "wn"
        : OperatingSystem.IsIOS() ? "i"
        : OperatingSystem.IsAndroid() ? "a"
        : OperatingSystem.IsBrowser() ? "wg"
        : "";
}
