using System.Net;
using System.Net.Sockets;

namespace Quillmoor.Tests;

/// <summary>Listens on this computer for the web server of a test.</summary>
static class WebListener
{
    /// <summary>
    /// Takes a free port. Other programs look for one at the same time, so it may be gone before it is ours. The path is its own:
    /// clients of a server that is gone still ask at its old port, and theirs are no requests of the test.
    /// </summary>
    public static HttpListener Start(out string address)
    {
        while (true)
        {
            address = $"http://127.0.0.1:{_FindFreePort()}/{Guid.NewGuid():N}";
            var listener = new HttpListener();
            listener.Prefixes.Add(address + "/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (Exception e) when (e is HttpListenerException or SocketException)
            {
                listener.Close();
            }
        }
    }

    static int _FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
