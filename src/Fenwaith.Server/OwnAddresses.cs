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
        if (!IPAddress.Any.Equals(IPAddress.Parse(listened))) return [listened];
        var connected = NetworkInterface.GetAllNetworkInterfaces()
            .Where(static net => net.OperationalStatus == OperationalStatus.Up)
            .Where(static net => net.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .Select(static net => net.GetIPProperties())
            .OrderByDescending(static net => net.GatewayAddresses.Count > 0);
        ImmutableArray<string> all =
        [
            .. connected.SelectMany(static net => net.UnicastAddresses)
                .Select(static own => own.Address)
                .Where(static address => address.AddressFamily == AddressFamily.InterNetwork)
                .Select(static address => address.ToString()),
        ];
        return all.IsEmpty ? [IPAddress.Loopback.ToString()] : all;
    }
}
