using System.Net.Sockets;

namespace Fenwaith.Net;

/// <summary>A client's end of a UDP network, with a single connection to a server.</summary>
internal sealed class UdpClientLink : UdpLink
{
    private UdpClientLink(SignIn signIn, bool isUpdatedManually) : base(new ClientEncryptionLayer(signIn), isUpdatedManually)
    {
        Manager.PacketPoolSize = 256;
        // Clients send little, so they can afford to send often.
        Manager.UpdateTime = 5; // milliseconds
        Manager.ReceivePollingTime = 5_000; // microseconds
    }

    public override Func<string, ValueTask<byte[]?>> FindSecret
    {
        set => throw new NotSupportedException("Only a server looks up secrets.");
    }

    /// <param name="isUpdatedManually">Whether the link has no threads, so connecting blocks the caller; see <see cref="UdpNet"/>.</param>
    public static UdpClientLink Connect(string address, int port, SignIn signIn, bool isUpdatedManually)
    {
        var link = new UdpClientLink(signIn, isUpdatedManually);
        if (isUpdatedManually) link.BeginConnecting(address, port);
        else ThreadPool.QueueUserWorkItem(_ => link.BeginConnecting(address, port)); // resolving a host name may take seconds
        return link;
    }

    private void BeginConnecting(string address, int port)
    {
        if (!TryBeginConnecting(address, port)) ReportRefusal();
    }

    /// <summary>Finds the server's address, and starts the library, which then connects on its own thread.</summary>
    private bool TryBeginConnecting(string address, int port)
    {
        IPEndPoint server;
        try
        {
            server = ServerProbe.FindAddress(address, port).GetAwaiter().GetResult();
        }
        catch (Exception error) when (error is ArgumentException or SocketException)
        {
            return false;
        }
        return Socket.TryConnect(GetLocalAddress(server.Address), server);
    }

    private static IPAddress GetLocalAddress(IPAddress serverAddress)
    {
        // Windows Firewall shows a prompt for every program that other machines could reach,
        // so only use the loopback address for a local server.
        if (IPAddress.IsLoopback(serverAddress)) return serverAddress;
        return serverAddress.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
    }
}
