namespace Quillmoor.Net;

/// <summary>An event from the socket server, or one about the connection.</summary>
public sealed class SocketResponse
{
    public string eventName = "";

    /// <summary>The whole message; none for events about the connection.</summary>
    public string? message;

    /// <summary>The data of the event.</summary>
    public JsonObject? json;
}
