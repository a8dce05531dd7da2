using Tmds.DBus.Protocol;

namespace Quillmoor.Engine.Platform;

/// <summary>Shows notes on the desktop, outside the game.</summary>
public interface INotificationService
{
    /// <param name="title">What it is about.</param>
    /// <param name="text">What the player reads.</param>
    /// <param name="onPressed">Called when he has pressed this one.</param>
    /// <returns>False when nobody there shows them.</returns>
    Task<bool> Show(string title, string text, Action? onPressed = null);

    /// <summary>Called when the player has pressed any of them.</summary>
    Action? OnPressed { get; set; }
}

/// <summary>The desktop's own notes, on systems that have a notification bus.</summary>
/// <param name="address">Where the bus is; none for the one of the session.</param>
sealed class BusNotifications(string? address = null) : INotificationService
{
    const string Service = "org.freedesktop.Notifications", Place = "/org/freedesktop/Notifications";

    static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(3);

    readonly Dictionary<uint, Action?> _shown = [];
    Task<DBusConnection>? _bus;

    public Action? OnPressed { get; set; }

    public async Task<bool> Show(string title, string text, Action? onPressed = null)
    {
        if ((address ?? DBusAddress.Session) is not { } place) return false;
        try
        {
            var bus = await (_bus ??= _Open(place)).WaitAsync(_longestWait);
            var number = bus.CallMethodAsync(_Write(bus, title, text), (reply, _) => reply.GetBodyReader().ReadUInt32());
            _shown[await number.WaitAsync(_longestWait)] = onPressed;
            return true;
        }
        catch (Exception e) when (e is DBusExceptionBase or TimeoutException or IOException)
        {
            _bus = null; // the next note tries it anew
            Util.LogWarning($"The desktop shows no notes: {e.Message}");
            return false;
        }
    }

    /// <summary>The line stays open, for the presses.</summary>
    async Task<DBusConnection> _Open(string place)
    {
        var bus = new DBusConnection(place);
        await bus.ConnectAsync();
        await bus.WatchSignalAsync(Service, Place, Service, "ActionInvoked", (signal, _) => signal.GetBodyReader().ReadUInt32(), pressed =>
        {
            if (!pressed.HasValue || !_shown.Remove(pressed.Value, out var act)) return;
            OnPressed?.Invoke();
            act?.Invoke();
        }, ObserverFlags.None);
        return bus;
    }

    static MessageBuffer _Write(DBusConnection bus, string title, string text)
    {
        using var call = bus.GetMessageWriter();
        call.WriteMethodCallHeader(Service, Place, Service, "Notify", "susssasa{sv}i");
        call.WriteString("Quillmoor");
        call.WriteUInt32(0); // takes the place of no other
        call.WriteString("");
        call.WriteString(title);
        call.WriteString(text.Replace("&", "&amp;").Replace("<", "&lt;")); // it may hold markup there
        call.WriteArray(new[] { "default", "Quillmoor" }); // a press on the note itself
        call.WriteDictionary(new Dictionary<string, VariantValue>());
        call.WriteInt32(-1);
        return call.CreateMessage();
    }
}
