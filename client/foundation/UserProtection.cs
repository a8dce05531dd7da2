using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using System.Text;

namespace Quillmoor.Foundation;

/// <summary>
/// Locks texts with the system's own key of the signed-in user, where the system has such a thing: on Windows.
/// Elsewhere the rights of the folder protect them.
/// </summary>
static partial class UserProtection
{
    const string Mark = "protected:";
    const int NeverAsk = 1;

    public static string Lock(string text)
    {
        if (!OperatingSystem.IsWindows()) return text;
        return _Call(Encoding.UTF8.GetBytes(text), isLocking: true) is { } locked ? Mark + Convert.ToBase64String(locked) : text;
    }

    /// <summary>The text, or null when another user or computer has locked it.</summary>
    public static string? Unlock(string text)
    {
        if (!text.StartsWith(Mark, StringComparison.Ordinal)) return text;
        var locked = new byte[text.Length];
        return OperatingSystem.IsWindows()
            && Convert.TryFromBase64String(text[Mark.Length..], locked, out var length)
            && _Call(locked[..length], isLocking: false) is { } clear
                ? Encoding.UTF8.GetString(clear)
                : null;
    }

    [SupportedOSPlatform("windows")]
    static unsafe byte[]? _Call(byte[] data, bool isLocking)
    {
        fixed (byte* start = data)
        {
            var input = new Blob { Length = data.Length, Start = (nint)start };
            var isDone = isLocking
                ? _CryptProtectData(input, 0, 0, 0, 0, NeverAsk, out var output)
                : _CryptUnprotectData(input, 0, 0, 0, 0, NeverAsk, out output);
            if (!isDone) return null;
            var result = new byte[output.Length];
            Marshal.Copy(output.Start, result, 0, output.Length);
            Marshal.FreeHGlobal(output.Start);
            return result;
        }
    }

    [LibraryImport("crypt32.dll", EntryPoint = "CryptProtectData")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool _CryptProtectData(
        in Blob data, nint description, nint entropy, nint reserved, nint prompt, int flags, out Blob result);

    [LibraryImport("crypt32.dll", EntryPoint = "CryptUnprotectData")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool _CryptUnprotectData(
        in Blob data, nint description, nint entropy, nint reserved, nint prompt, int flags, out Blob result);

    struct Blob
    {
        public int Length;
        public nint Start;
    }
}
