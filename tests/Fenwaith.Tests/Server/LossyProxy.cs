using System.Collections.Concurrent;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>What a poor connection does to a request or to its reply.</summary>
public enum ConnectionFault { None, LostRequest, LostReply, DelayedReply }

/// <summary>A proxy between a game and its server that can lose or delay chosen requests.</summary>
internal sealed class LossyProxy : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly int _serverPort;
    private readonly ConcurrentBag<TcpClient> _clients = [];
    private readonly ManualResetEventSlim _resumeEvent = new();
    private Endpoint _affectedEndpoint;
    private ConnectionFault _fault;
    private int _requestsToSkip;
    private bool _isPermanent;

    /// <param name="endpoint">The endpoint whose first request is lost or delayed.</param>
    public LossyProxy(int serverPort, Endpoint endpoint, ConnectionFault fault)
    {
        _serverPort = serverPort;
        _affectedEndpoint = endpoint;
        _fault = fault;
        _listener.Start();
        _ = AcceptClients();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Loses or delays the next request to an endpoint, or the reply to it.</summary>
    /// <param name="requestsToSkip">How many requests to the endpoint get through first.</param>
    /// <param name="isPermanent">Whether all later requests to the endpoint are affected too, until this method is called again.</param>
    public void FailNextRequest(Endpoint endpoint, ConnectionFault fault, int requestsToSkip = 0, bool isPermanent = false)
    {
        _affectedEndpoint = endpoint;
        _fault = fault;
        _requestsToSkip = requestsToSkip;
        _isPermanent = isPermanent;
    }

    /// <summary>How many requests the proxy has received so far.</summary>
    public int RequestCount { get; private set; }

    private async Task AcceptClients()
    {
        try
        {
            while (true) _ = ForwardConnection(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the test has ended
    }

    private async Task ForwardConnection(TcpClient gameClient)
    {
        _clients.Add(gameClient);
        using var serverClient = new TcpClient();
        using (gameClient)
        {
            await serverClient.ConnectAsync(IPAddress.Loopback, _serverPort);
            var fault = ConnectionFault.None;
            await Task.WhenAny(
                CopyData(gameClient.GetStream(), serverClient.GetStream(), bytes =>
                {
                    var text = Encoding.ASCII.GetString(bytes);
                    if (text.Contains(" HTTP/1.1\r\n", StringComparison.Ordinal)) RequestCount++;
                    if (text.Contains($"/{_affectedEndpoint.FileName}", StringComparison.Ordinal) && _requestsToSkip-- <= 0)
                    {
                        fault = _fault;
                        if (!_isPermanent) _fault = ConnectionFault.None;
                    }
                    return fault != ConnectionFault.LostRequest;
                }),
                CopyData(serverClient.GetStream(), gameClient.GetStream(), _ =>
                {
                    if (fault == ConnectionFault.DelayedReply) WaitForResume();
                    return fault != ConnectionFault.LostReply;
                }));
        }
    }

    /// <summary>Whether a reply has arrived from the server and is being held back.</summary>
    public bool IsHoldingReply { get; private set; }

    public void Resume() => _resumeEvent.Set();

    private void WaitForResume()
    {
        IsHoldingReply = true;
        _resumeEvent.Wait();
    }

    private static async Task CopyData(NetworkStream source, NetworkStream destination, Func<byte[], bool> shouldForward)
    {
        var bytes = new byte[64 * 1024];
        try
        {
            while (true)
            {
                var count = await source.ReadAsync(bytes);
                if (count == 0 || !shouldForward(bytes[..count])) return;
                await destination.WriteAsync(bytes.AsMemory(0, count));
            }
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException) { } // the connection was closed
    }

    public void Dispose()
    {
        Resume();
        _listener.Dispose();
        foreach (var client in _clients) client.Dispose();
    }
}
