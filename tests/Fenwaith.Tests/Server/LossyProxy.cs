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
public enum Loss { None, Request, Answer, Time }

/// <summary>A proxy between a game and its server that can lose or delay chosen requests.</summary>
internal sealed class LossyProxy : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly int _serverPort;
    private readonly ConcurrentBag<TcpClient> _clients = [];
    private readonly ManualResetEventSlim _resumed = new();
    private Script _script;
    private Loss _loss;
    private int _requestsToSkip;
    private bool _isPermanent;

    /// <param name="script">The script whose first request is lost or delayed.</param>
    public LossyProxy(int server, Script script, Loss loss)
    {
        _serverPort = server;
        _script = script;
        _loss = loss;
        _listener.Start();
        _ = AcceptClients();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Loses or delays the next request to a script, or the reply to it.</summary>
    /// <param name="spared">How many requests to the script get through first.</param>
    /// <param name="isForGood">Whether all later requests to the script are affected too, until this method is called again.</param>
    public void LoseNext(Script script, Loss loss, int spared = 0, bool isForGood = false)
    {
        _script = script;
        _loss = loss;
        _requestsToSkip = spared;
        _isPermanent = isForGood;
    }

    /// <summary>How many requests the proxy has received so far.</summary>
    public int Requests { get; private set; }

    private async Task AcceptClients()
    {
        try
        {
            while (true) _ = Forward(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the test has ended
    }

    private async Task Forward(TcpClient game)
    {
        _clients.Add(game);
        using var server = new TcpClient();
        using (game)
        {
            await server.ConnectAsync(IPAddress.Loopback, _serverPort);
            var loss = Loss.None;
            await Task.WhenAny(
                Copy(game.GetStream(), server.GetStream(), bytes =>
                {
                    var text = Encoding.ASCII.GetString(bytes);
                    if (text.Contains(" HTTP/1.1\r\n", StringComparison.Ordinal)) Requests++;
                    if (text.Contains($"/{_script.File}", StringComparison.Ordinal) && _requestsToSkip-- <= 0)
                    {
                        loss = _loss;
                        if (!_isPermanent) _loss = Loss.None;
                    }
                    return loss != Loss.Request;
                }),
                Copy(server.GetStream(), game.GetStream(), _ =>
                {
                    if (loss == Loss.Time) WaitForResume();
                    return loss != Loss.Answer;
                }));
        }
    }

    /// <summary>Whether a reply has arrived from the server and is being held back.</summary>
    public bool IsDelaying { get; private set; }

    public void Resume() => _resumed.Set();

    private void WaitForResume()
    {
        IsDelaying = true;
        _resumed.Wait();
    }

    private static async Task Copy(NetworkStream from, NetworkStream to, Func<byte[], bool> isCarried)
    {
        var bytes = new byte[64 * 1024];
        try
        {
            while (true)
            {
                var count = await from.ReadAsync(bytes);
                if (count == 0 || !isCarried(bytes[..count])) return;
                await to.WriteAsync(bytes.AsMemory(0, count));
            }
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException) { } // the connection was closed
    }

    public void Dispose()
    {
        Resume();
        _listener.Dispose();
        foreach (var game in _clients) game.Dispose();
    }
}
