using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Fenwaith.Server;

/// <summary>Finds the addresses by which other machines can reach this one.</summary>
internal static class LocalAddresses
{
    /// <param name="listenAddress">The address that the server listens on. 0.0.0.0 and :: stand for all addresses of this machine.</param>
    /// <returns>At least one address. IPv4 addresses come first, and among them those in networks with a gateway.</returns>
    public static ImmutableArray<string> FindAddresses(string listenAddress)
    {
        var parsedAddress = IPAddress.Parse(listenAddress);
        var isAnyAddress = IPAddress.Any.Equals(parsedAddress) || IPAddress.IPv6Any.Equals(parsedAddress);
        if (!isAnyAddress) return [FormatForUrl(parsedAddress)];
        var activeNetworks = NetworkInterface.GetAllNetworkInterfaces()
            .Where(static network => network.OperationalStatus == OperationalStatus.Up)
            .Where(static network => network.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .Select(static network => network.GetIPProperties())
            .OrderByDescending(static network => network.GatewayAddresses.Count > 0);
        ImmutableArray<string> addresses =
        [
            .. activeNetworks.SelectMany(static network => network.UnicastAddresses)
                .Select(static unicastAddress => unicastAddress.Address)
                .Where(address => !IsIPv6(address) || (IsIPv6(parsedAddress) && !address.IsIPv6LinkLocal))
                .OrderBy(IsIPv6)
                .Select(FormatForUrl),
        ];
        return addresses.IsEmpty ? [IPAddress.Loopback.ToString()] : addresses;
    }

    /// <summary>Whether an address only works in the local network. Elsewhere, players need the address of the router.</summary>
    public static bool IsPrivate(string address) => IPAddress.TryParse(address, out var parsedAddress)
        && !IPAddress.IsLoopback(parsedAddress)
        && HttpsEndpoint.ProxyOptions.KnownIPNetworks.Any(network => network.Contains(parsedAddress));

    /// <summary>Formats an address so that a port can follow it. IPv6 addresses get brackets.</summary>
    public static string FormatForUrl(IPAddress address) => IsIPv6(address) ? $"[{address}]" : address.ToString();

    private static bool IsIPv6(IPAddress address) => address.AddressFamily == AddressFamily.InterNetworkV6;
}
