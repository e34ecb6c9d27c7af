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
public enum ConnectionFault { None, Request, Reply, Delay }

/// <summary>A proxy between a game and its server that can lose or delay chosen requests.</summary>
internal sealed class LossyProxy : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly int _serverPort;
    private readonly ConcurrentBag<TcpClient> _clients = [];
    private readonly ManualResetEventSlim _resumeEvent = new();
    private Endpoint _affectedScript;
    private ConnectionFault _loss;
    private int _requestsToSkip;
    private bool _isPermanent;

    /// <param name="endpoint">The endpoint whose first request is lost or delayed.</param>
    public LossyProxy(int serverPort, Endpoint endpoint, ConnectionFault loss)
    {
        _serverPort = serverPort;
        _affectedScript = endpoint;
        _loss = loss;
        _listener.Start();
        _ = AcceptClients();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Loses or delays the next request to an endpoint, or the reply to it.</summary>
    /// <param name="requestsToSkip">How many requests to the endpoint get through first.</param>
    /// <param name="isPermanent">Whether all later requests to the endpoint are affected too, until this method is called again.</param>
    public void LoseNext(Endpoint endpoint, ConnectionFault loss, int requestsToSkip = 0, bool isPermanent = false)
    {
        _affectedScript = endpoint;
        _loss = loss;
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
            var loss = ConnectionFault.None;
            await Task.WhenAny(
                CopyData(gameClient.GetStream(), serverClient.GetStream(), bytes =>
                {
                    var text = Encoding.ASCII.GetString(bytes);
                    if (text.Contains(" HTTP/1.1\r\n", StringComparison.Ordinal)) RequestCount++;
                    if (text.Contains($"/{_affectedScript.FileName}", StringComparison.Ordinal) && _requestsToSkip-- <= 0)
                    {
                        loss = _loss;
                        if (!_isPermanent) _loss = ConnectionFault.None;
                    }
                    return loss != ConnectionFault.Request;
                }),
                CopyData(serverClient.GetStream(), gameClient.GetStream(), _ =>
                {
                    if (loss == ConnectionFault.Delay) WaitForResume();
                    return loss != ConnectionFault.Reply;
                }));
        }
    }

    /// <summary>Whether a reply has arrived from the server and is being held back.</summary>
    public bool IsDelaying { get; private set; }

    public void Resume() => _resumeEvent.Set();

    private void WaitForResume()
    {
        IsDelaying = true;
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
