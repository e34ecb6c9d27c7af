using System.Collections.Frozen;
using System.Diagnostics;
using System.Threading;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Runs a room server on a thread of its own.</summary>
public sealed class RoomHost : IDisposable
{
    private const int StepMilliseconds = 5;

    /// <summary>Nothing but a computer that sleeps holds the rooms up for so long.</summary>
    private const int SecondsOfSleep = 30;

    private readonly UdpLink _link;
    private readonly RoomServer _server;
    private readonly Thread _thread;
    private readonly Action<string> _log;
    private volatile bool _mustEnd;

    /// <param name="tries">Counts wrong guesses, also at other doors.</param>
    /// <param name="address">Where others reach it; the default is this machine alone.</param>
    /// <param name="port">0 takes a free one.</param>
    /// <exception cref="InvalidOperationException">The port can't be opened.</exception>
    public RoomHost(
        Action<string> log, IAccounts accounts, string address = "127.0.0.1", int port = 0, string hostKey = "", Tries? tries = null)
    {
        _log = log;
        _link = new UdpNet { Address = address }.Listen(port);
        if (tries != null) _link.Tries = tries;
        _server = new(_link, new() { Accounts = accounts, HostKey = hostKey, Log = log });
        _thread = new(Run) { Name = "Room server", IsBackground = true };
        _thread.Start();
    }

    public int Port => _link.Port;

    /// <summary>What the server has to do, in a line that is made anew each second.</summary>
    public string Status { get; private set; } = "Nobody is here yet.";

    /// <summary>The names of those who are in a battle or wait for one, made anew each second.</summary>
    public IReadOnlySet<string> Fighting { get; private set; } = FrozenSet<string>.Empty;

    public void Dispose()
    {
        _mustEnd = true;
        _thread.Join();
        _server.Dispose();
    }

    private void Run()
    {
        // Clients remember the time over a restart, so it goes on from the calendar's; from there on it can't jump.
        var start = (DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds;
        var clock = Stopwatch.StartNew();
        var told = 0.0;
        var taken = 0L;
        var last = 0.0;
        while (!_mustEnd)
        {
            // On Windows the clock runs on while the computer sleeps. Battles wait for it.
            var now = clock.Elapsed.TotalSeconds;
            if (now > last + SecondsOfSleep) start -= now - last;
            last = now;
            try
            {
                _server.Step(start + now);
            }
            catch (Exception error)
            {
                // One client's trouble must not end everybody's battle.
                _log($"Room server: {error}");
            }
            if (clock.Elapsed.TotalSeconds >= told + 1)
            {
                Status = $"Clients: {_server.ClientCount}, rooms: {_server.RoomCount}, messages a second: {_server.MessagesTaken - taken}";
                Fighting = _server.Fighting.ToFrozenSet();
                told = clock.Elapsed.TotalSeconds;
                taken = _server.MessagesTaken;
            }
            Thread.Sleep(StepMilliseconds);
        }
    }
}
