using System.Net;
using System.Net.Sockets;

namespace Fenwaith.Tests;

internal static class Ports
{
    /// <summary>
    /// Part of the error message that appears if no server listens at a port of this machine. The rest is in the system's language.
    /// </summary>
    public const string ConnectionRefusedText = " (127.0.0.1:";

    /// <summary>Returns the address of a server on this machine, in the format that the game expects.</summary>
    public static string GetAddress(int port) => string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{port}");

    /// <summary>
    /// Finds a free port for a server that starts later. The port is outside the range that the system uses for outgoing connections.
    /// </summary>
    public static int FindFreePort()
    {
        while (true)
        {
            using var listener = new TcpListener(IPAddress.Loopback, Random.Shared.Next(20_000, 30_000));
            try
            {
                listener.Start();
                return ((IPEndPoint)listener.LocalEndpoint).Port;
            }
            catch (SocketException) { } // the port is in use
        }
    }
}
