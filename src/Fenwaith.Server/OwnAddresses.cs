using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Fenwaith.Server;

/// <summary>What other machines call this one.</summary>
internal static class OwnAddresses
{
    /// <param name="listened">Where the server listens: perhaps at one address only.</param>
    /// <returns>One at least; the one that leads out of the house comes first.</returns>
    public static ImmutableArray<string> Of(string listened)
    {
        var place = IPAddress.Parse(listened);
        var hasBothKinds = IPAddress.IPv6Any.Equals(place);
        if (!hasBothKinds && !IPAddress.Any.Equals(place)) return [Write(place)];
        var connected = NetworkInterface.GetAllNetworkInterfaces()
            .Where(static net => net.OperationalStatus == OperationalStatus.Up)
            .Where(static net => net.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .Select(static net => net.GetIPProperties())
            .OrderByDescending(static net => net.GatewayAddresses.Count > 0);
        ImmutableArray<string> all =
        [
            .. connected.SelectMany(static net => net.UnicastAddresses)
                .Select(static own => own.Address)
                .Where(address => !IsNew(address) || (hasBothKinds && !address.IsIPv6LinkLocal))
                .OrderBy(IsNew)
                .Select(Write),
        ];
        return all.IsEmpty ? [IPAddress.Loopback.ToString()] : all;
    }

    /// <summary>Whether machines in other networks can't call this one so: a router or a cloud has another address for it.</summary>
    public static bool IsInner(string address) =>
        IPAddress.TryParse(address, out var place) && Door.Proxy.KnownIPNetworks.Any(near => near.Contains(place));

    private static bool IsNew(IPAddress address) => address.AddressFamily == AddressFamily.InterNetworkV6;

    /// <summary>As it stands before a port.</summary>
    private static string Write(IPAddress address) => IsNew(address) ? $"[{address}]" : address.ToString();
}
