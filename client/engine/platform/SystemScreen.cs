using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Tmds.DBus.Protocol;

namespace Quillmoor.Engine.Platform;

/// <summary>The screen that the game is on.</summary>
public interface IScreenPower
{
    /// <summary>The screen doesn't go dark by itself until the result is disposed of.</summary>
    IDisposable KeepOn();
}

/// <summary>Asks the system to leave the screen on. Where nobody hears that, it goes dark as always.</summary>
sealed partial class SystemScreen : IScreenPower
{
    const uint Continuous = 0x80000000, DisplayRequired = 2;

    public IDisposable KeepOn() =>
        OperatingSystem.IsWindows() ? new WindowsRequest()
        : OperatingSystem.IsMacOS() ? new MacRequest()
        : new BusRequest();

    [LibraryImport("kernel32.dll", EntryPoint = "SetThreadExecutionState")]
    private static partial uint _SetThreadExecutionState(uint flags);

    /// <summary>The system knows one wish of the whole game: it holds until nobody has it any more.</summary>
    sealed class WindowsRequest : IDisposable
    {
        static int _open;

        public WindowsRequest()
        {
            if (_open++ == 0) _SetThreadExecutionState(Continuous | DisplayRequired);
        }

        public void Dispose()
        {
            if (--_open == 0) _SetThreadExecutionState(Continuous);
        }
    }

    /// <summary>A small program of the system asks for as long as it runs, and no longer than the game.</summary>
    sealed class MacRequest : IDisposable
    {
        readonly Process? _program;

        public MacRequest()
        {
            try
            {
                _program = Process.Start("/usr/bin/caffeinate", ["-d", "-w", $"{Environment.ProcessId}"]);
            }
            catch (Win32Exception)
            {
                // the screen goes dark as always
            }
        }

        public void Dispose()
        {
            _program?.Kill();
            _program?.Dispose();
        }
    }

    /// <summary>The desktop forgets the request when its connection ends.</summary>
    sealed class BusRequest : IDisposable
    {
        const string Service = "org.freedesktop.ScreenSaver";

        readonly DBusConnection? _bus;

        public BusRequest()
        {
            if (DBusAddress.Session is not { } address) return;
            _bus = new DBusConnection(address);
            _ = _Ask(_bus);
        }

        public void Dispose() => _bus?.Dispose();

        static async Task _Ask(DBusConnection bus)
        {
            try
            {
                await bus.ConnectAsync();
                await bus.CallMethodAsync(_Write(bus));
            }
            catch (Exception e) when (e is DBusExceptionBase or IOException or ObjectDisposedException)
            {
                // the screen goes dark as always
            }
        }

        static MessageBuffer _Write(DBusConnection bus)
        {
            using var call = bus.GetMessageWriter();
            call.WriteMethodCallHeader(Service, "/org/freedesktop/ScreenSaver", Service, "Inhibit", "ss");
            call.WriteString("Quillmoor");
            call.WriteString("A game is played");
            return call.CreateMessage();
        }
    }
}
