using System.Net;
using System.Net.Sockets;

namespace Fenwaith.Tests;

internal static class Ports
{
    /// <summary>For a server that will be away for a while: not one that the system gives to whoever connects somewhere meanwhile.</summary>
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
