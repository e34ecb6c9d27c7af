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
    private readonly UdpClient _serverSocket = OpenSocket();
    private IPEndPoint _serverAddress;
    private IPEndPoint? _clientAddress;

    public Wiretap(int serverPort)
    {
        _serverAddress = new(IPAddress.Loopback, serverPort);
        StartForwarding(_clientSocket, sender => (_clientAddress = sender) != null, ClientDatagrams, datagram =>
        {
            if (!ShouldDrop(datagram)) SendToServer(datagram);
        });
        StartForwarding(_serverSocket, sender => sender.Equals(_serverAddress), ServerDatagrams, SendToClient);
    }

    /// <summary>The port to which the client has to connect instead of the server's.</summary>
    public int Port => GetPort(_clientSocket);

    /// <summary>Sets the server's port. Datagrams from a previous server are then ignored.</summary>
    public int ServerPort { set => _serverAddress = new(IPAddress.Loopback, value); }

    /// <summary>Decides which of the client's datagrams to drop.</summary>
    public Func<byte[], bool> ShouldDrop { get; set; } = static _ => false;
    public ConcurrentQueue<byte[]> ClientDatagrams { get; } = [];
    public ConcurrentQueue<byte[]> ServerDatagrams { get; } = [];

    public void SendToServer(byte[] datagram) => _serverSocket.Send(datagram, _serverAddress);
    public void SendToClient(byte[] datagram) => _clientSocket.Send(datagram, _clientAddress);

    public void Dispose()
    {
        _clientSocket.Dispose();
        _serverSocket.Dispose();
    }

    private static UdpClient OpenSocket() => new(new IPEndPoint(IPAddress.Loopback, 0));
    private static int GetPort(UdpClient socket) => ((IPEndPoint)socket.Client.LocalEndPoint!).Port;

    private static void StartForwarding(
        UdpClient socket, Func<IPEndPoint, bool> isExpectedSender, ConcurrentQueue<byte[]> recordedDatagrams, Action<byte[]> forward)
    {
        new Thread(ReceiveDatagrams) { IsBackground = true }.Start();

        void ReceiveDatagrams()
        {
            try
            {
                while (true)
                {
                    IPEndPoint? sender = null;
                    var datagram = socket.Receive(ref sender);
                    if (!isExpectedSender(sender)) continue;
                    recordedDatagrams.Enqueue(datagram);
                    forward(datagram);
                }
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the test has closed the socket
        }
    }
}
