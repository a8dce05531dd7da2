using Tmds.DBus.Protocol;

namespace Quillmoor.Engine;

/// <summary>Shows notes on the desktop, outside the game.</summary>
public interface INotificationService
{
    /// <returns>False when nobody there shows them.</returns>
    Task<bool> Show(string title, string text);
}

/// <summary>The desktop's own notes, on systems that have a notification bus.</summary>
/// <param name="address">Where the bus is; none for the one of the session.</param>
sealed class BusNotifications(string? address = null) : INotificationService
{
    const string Service = "org.freedesktop.Notifications";

    static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(3);

    public async Task<bool> Show(string title, string text)
    {
        if ((address ?? DBusAddress.Session) is not { } place) return false;
        try
        {
            using var bus = new DBusConnection(place);
            await bus.ConnectAsync().AsTask().WaitAsync(_longestWait);
            await bus.CallMethodAsync(_Write(bus, title, text)).WaitAsync(_longestWait);
            return true;
        }
        catch (Exception e) when (e is DBusExceptionBase or TimeoutException or IOException)
        {
            Util.LogWarning($"The desktop shows no notes: {e.Message}");
            return false;
        }
    }

    static MessageBuffer _Write(DBusConnection bus, string title, string text)
    {
        using var call = bus.GetMessageWriter();
        call.WriteMethodCallHeader(Service, "/org/freedesktop/Notifications", Service, "Notify", "susssasa{sv}i");
        call.WriteString("Quillmoor");
        call.WriteUInt32(0); // takes the place of no other
        call.WriteString("");
        call.WriteString(title);
        call.WriteString(text.Replace("&", "&amp;").Replace("<", "&lt;")); // it may hold markup there
        call.WriteArray(Array.Empty<string>());
        call.WriteDictionary(new Dictionary<string, VariantValue>());
        call.WriteInt32(-1);
        return call.CreateMessage();
    }
}
