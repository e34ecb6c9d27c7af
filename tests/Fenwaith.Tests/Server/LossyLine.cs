using System.Collections.Concurrent;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>How a poor connection affects one request.</summary>
public enum Loss { None, Question, Answer, Time }

/// <summary>A proxy between a game and its server that can cut the connection during a chosen request.</summary>
internal sealed class LossyLine : IDisposable
{
    private readonly TcpListener _door = new(IPAddress.Loopback, 0);
    private readonly int _server;
    private readonly ConcurrentBag<TcpClient> _games = [];
    private readonly ManualResetEventSlim _goesOn = new();
    private Script _script;
    private Loss _loss;
    private int _spared;
    private bool _isForGood;

    /// <param name="script">The script whose first request is lost.</param>
    public LossyLine(int server, Script script, Loss loss)
    {
        _server = server;
        _script = script;
        _loss = loss;
        _door.Start();
        _ = Serve();
    }

    public int Port => ((IPEndPoint)_door.LocalEndpoint).Port;

    /// <summary>Loses the next request to this script.</summary>
    /// <param name="spared">The number of requests that get through first.</param>
    /// <param name="isForGood">Whether all later requests are lost too, until the next call.</param>
    public void Lose(Script script, Loss loss, int spared = 0, bool isForGood = false)
    {
        _script = script;
        _loss = loss;
        _spared = spared;
        _isForGood = isForGood;
    }

    /// <summary>The number of requests received so far.</summary>
    public int Requests { get; private set; }

    private async Task Serve()
    {
        try
        {
            while (true) _ = Carry(await _door.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // the test has ended
    }

    private async Task Carry(TcpClient game)
    {
        _games.Add(game);
        using var server = new TcpClient();
        using (game)
        {
            await server.ConnectAsync(IPAddress.Loopback, _server);
            var loss = Loss.None;
            await Task.WhenAny(
                Copy(game.GetStream(), server.GetStream(), bytes =>
                {
                    var text = Encoding.ASCII.GetString(bytes);
                    if (text.Contains(" HTTP/1.1\r\n", StringComparison.Ordinal)) Requests++;
                    if (text.Contains($"/{_script.File}", StringComparison.Ordinal) && _spared-- <= 0)
                    {
                        loss = _loss;
                        if (!_isForGood) _loss = Loss.None;
                    }
                    return loss != Loss.Question;
                }),
                Copy(server.GetStream(), game.GetStream(), _ =>
                {
                    if (loss == Loss.Time) Hold();
                    return loss != Loss.Answer;
                }));
        }
    }

    /// <summary>Whether an answer has arrived and is being delayed.</summary>
    public bool IsHolding { get; private set; }

    public void GoOn() => _goesOn.Set();

    private void Hold()
    {
        IsHolding = true;
        _goesOn.Wait();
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
        catch (Exception error) when (error is IOException or ObjectDisposedException) { } // the other direction has ended
    }

    public void Dispose()
    {
        GoOn();
        _door.Dispose();
        foreach (var game in _games) game.Dispose();
    }
}
