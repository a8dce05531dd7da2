/*
 * Answers from a remembered value whether there is a network; a change of address or availability
 * clears it, and the next read asks the system again.
 */
using System.Net.NetworkInformation;

namespace Quillmoor.Net;

/// <summary>Whether this computer has a network at all.</summary>
public static class Reachability
{
    /// <summary>
    /// Null means that the system has to be asked.
    /// </summary>
    static string? _current;

    static Reachability()
    {
        NetworkChange.NetworkAddressChanged += (_, _) => _current = null;
        NetworkChange.NetworkAvailabilityChanged += (_, _) => _current = null;
    }

    /// <summary>"NotReachable" or "ReachableViaLocalAreaNetwork".</summary>
    public static string Current =>
        _current ??= NetworkInterface.GetIsNetworkAvailable() ? "ReachableViaLocalAreaNetwork" : "NotReachable";

    public static bool IsReachable => Current != "NotReachable";
}
