using System.Net;
using System.Net.Sockets;

namespace Fenwaith.Tests;

internal static class Ports
{
    /// <summary>Stands in an error's line when nobody listens at a port here. All else is in the system's own words and language.</summary>
    public const string Refused = " (127.0.0.1:";

    /// <summary>What a game is told of a server on this machine.</summary>
    public static string Address(int port) => string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{port}");

    /// <summary>
    /// For a server that will be away for a while: not one that the system gives to whoever connects somewhere meanwhile.
    /// </summary>
    public static int Free()
    {
        while (true)
        {
            using var door = new TcpListener(IPAddress.Loopback, Random.Shared.Next(20_000, 30_000));
            try
            {
                door.Start();
                return ((IPEndPoint)door.LocalEndpoint).Port;
            }
            catch (SocketException) { } // another server is there
        }
    }
}
