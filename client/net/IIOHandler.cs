/*
 * Keeps callers apart from the socket transport: they steer it by calls and hear its responses
 * through a callback.
 */
namespace Quillmoor.Net;

/// <summary>One connection to a socket server.</summary>
public interface IIOHandler
{
    void Init(string address);

    void JoinUser(Dictionary<string, string?> joinParams);

    void LeaveUser();

    void SetCallback(Action<SocketResponse>? callback);

    void OnDestroy();

    bool IsConnected();
}
