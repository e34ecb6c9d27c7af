using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Fenwaith.Tests;

/// <summary>
/// A man in the middle between a client and its server. It records every datagram, and can send datagrams to both of them.
/// </summary>
internal sealed class Wiretap : IDisposable
{
    private readonly UdpClient _clientSocket = OpenSocket();
    private readonly UdpClient _back = OpenSocket();
    private IPEndPoint _server;
    private IPEndPoint? _client;

    public Wiretap(int serverPort)
    {
        _server = new(IPAddress.Loopback, serverPort);
        StartForwarding(_clientSocket, from => (_client = from) != null, FromClient, datagram =>
        {
            if (!ShouldDrop(datagram)) SendToServer(datagram);
        });
        StartForwarding(_back, from => from.Equals(_server), FromServer, SendToClient);
    }

    /// <summary>The port to which the client has to connect instead of the server's.</summary>
    public int Port => PortOf(_clientSocket);

    /// <summary>Sets the server's port. Datagrams from a previous server are then ignored.</summary>
    public int ServerPort { set => _server = new(IPAddress.Loopback, value); }

    /// <summary>Decides which of the client's datagrams to drop.</summary>
    public Func<byte[], bool> ShouldDrop { get; set; } = static _ => false;
    public ConcurrentQueue<byte[]> FromClient { get; } = [];
    public ConcurrentQueue<byte[]> FromServer { get; } = [];

    public void SendToServer(byte[] datagram) => _back.Send(datagram, _server);
    public void SendToClient(byte[] datagram) => _clientSocket.Send(datagram, _client);

    public void Dispose()
    {
        _clientSocket.Dispose();
        _back.Dispose();
    }

    private static UdpClient OpenSocket() => new(new IPEndPoint(IPAddress.Loopback, 0));
    private static int PortOf(UdpClient socket) => ((IPEndPoint)socket.Client.LocalEndPoint!).Port;

    private static void StartForwarding(
        UdpClient socket, Func<IPEndPoint, bool> isHeard, ConcurrentQueue<byte[]> heard, Action<byte[]> passOn)
    {
        new Thread(Run) { IsBackground = true }.Start();

        void Run()
        {
            try
            {
                while (true)
                {
                    IPEndPoint? from = null;
                    var datagram = socket.Receive(ref from);
                    if (!isHeard(from)) continue;
                    heard.Enqueue(datagram);
                    passOn(datagram);
                }
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the test has closed the socket
        }
    }
}
