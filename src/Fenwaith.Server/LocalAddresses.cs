using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Fenwaith.Server;

/// <summary>Finds the addresses by which other machines can reach this one.</summary>
internal static class LocalAddresses
{
    /// <param name="listened">The address that the server listens on. 0.0.0.0 and :: stand for all addresses of this machine.</param>
    /// <returns>At least one address. IPv4 addresses come first, and among them those in networks with a gateway.</returns>
    public static ImmutableArray<string> Find(string listened)
    {
        var place = IPAddress.Parse(listened);
        var isEverywhere = IPAddress.Any.Equals(place) || IPAddress.IPv6Any.Equals(place);
        if (!isEverywhere) return [Format(place)];
        var connected = NetworkInterface.GetAllNetworkInterfaces()
            .Where(static net => net.OperationalStatus == OperationalStatus.Up)
            .Where(static net => net.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .Select(static net => net.GetIPProperties())
            .OrderByDescending(static net => net.GatewayAddresses.Count > 0);
        ImmutableArray<string> all =
        [
            .. connected.SelectMany(static net => net.UnicastAddresses)
                .Select(static own => own.Address)
                .Where(address => !IsIPv6(address) || (IsIPv6(place) && !address.IsIPv6LinkLocal))
                .OrderBy(IsIPv6)
                .Select(Format),
        ];
        return all.IsEmpty ? [IPAddress.Loopback.ToString()] : all;
    }

    /// <summary>
    /// Whether an address only works in the local network. From elsewhere, players need the address of the router or the cloud provider.
    /// </summary>
    public static bool IsPrivate(string address) => IPAddress.TryParse(address, out var place)
        && !IPAddress.IsLoopback(place)
        && HttpsEndpoint.ProxyOptions.KnownIPNetworks.Any(near => near.Contains(place));

    /// <summary>Formats an address so that a port can follow it. IPv6 addresses get brackets.</summary>
    public static string Format(IPAddress address) => IsIPv6(address) ? $"[{address}]" : address.ToString();

    private static bool IsIPv6(IPAddress address) => address.AddressFamily == AddressFamily.InterNetworkV6;
}
