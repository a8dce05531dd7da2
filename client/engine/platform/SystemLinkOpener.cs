/*
 * Hands a link to the program that the system's shell has for it, and turns a refusal into the one
 * exception that ILinkOpener promises.
 */
using System.ComponentModel;
using System.Diagnostics;

namespace Quillmoor.Engine.Platform;

/// <summary>Leaves links to the programs that the system has for them.</summary>
sealed class SystemLinkOpener : ILinkOpener
{
    public void Open(Uri address)
    {
        try
        {
            // Without the shell, the address would be taken for the name of a program file.
            using var program = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
        }
        catch (Exception e) when (e is Win32Exception or PlatformNotSupportedException)
        {
            throw new NotSupportedException($"The system opens no {address.Scheme} links: {e.Message}", e);
        }
    }
}
