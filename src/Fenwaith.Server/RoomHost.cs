using System.Collections.Frozen;
using System.Diagnostics;

namespace Fenwaith.Server;

/// <summary>
/// Runs a <see cref="RoomServer"/> on its own thread. It keeps the rooms in which players meet for battles, and passes
/// on what their games send each other.
/// </summary>
public sealed class RoomHost : IDisposable
{
    private const int StepMilliseconds = 5;

    private readonly UdpServerLink _udpLink;
    private readonly RoomServer _server; // also disposes _udpLink
    private readonly Thread _thread;
    private readonly Action<string> _log;
    private volatile bool _isStopping;
    private long _lastMessageCount;

    /// <param name="guessLimiter">Limits how often a client can guess a secret. The rest of the server uses the same
    /// limiter.</param>
    /// <param name="address">The IP address to listen on. By default, only this machine can connect.</param>
    /// <param name="port">The UDP port; 0 picks a free one.</param>
    /// <exception cref="InvalidOperationException">Thrown if the port can't be opened.</exception>
    public RoomHost(
        Action<string> log, IAccounts accounts, string address = "127.0.0.1", int port = 0, string hostKey = "",
        GuessLimiter? guessLimiter = null)
    {
        _log = log;
        _udpLink = new UdpNet { Address = address }.Listen(port);
        if (guessLimiter != null) _udpLink.GuessLimiter = guessLimiter;
        _server = new(_udpLink, new() { Accounts = accounts, HostKey = hostKey, Log = log });
        _thread = new(RunSteps) { Name = "Room server", IsBackground = true };
        _thread.Start();
    }

    public int Port => _udpLink.Port;

    public string StatusText { get; private set; } = "No clients yet."; // updated every second

    /// <summary>The names of the players who are in a battle or waiting for one, updated every second.</summary>
    public IReadOnlySet<string> FightingUsers { get; private set; } = FrozenSet<string>.Empty;

    public void Dispose()
    {
        _isStopping = true;
        _thread.Join();
        _server.Dispose();
    }

    private void RunSteps()
    {
        var battleClock = new BattleClock();
        var sinceLastStatus = Stopwatch.StartNew();
        while (!_isStopping)
        {
            try { _server.Step(battleClock.Advance()); }
            // An error that is caused by one client must not end everybody's battle.
            catch (Exception error) { _log($"Room server: {error}"); }

            if (sinceLastStatus.Elapsed.TotalSeconds >= 1)
            {
                sinceLastStatus.Restart();
                UpdateStatus();
            }

            Thread.Sleep(StepMilliseconds);
        }
    }

    private void UpdateStatus()
    {
        var newMessages = _server.MessageCount - _lastMessageCount;
        _lastMessageCount = _server.MessageCount;
        StatusText = $"Clients: {_server.ClientCount}, rooms: {_server.RoomCount}, messages/s: {newMessages}";
        FightingUsers = _server.FightingUsers.ToFrozenSet();
    }

    /// <summary>
    /// The time that all clients share, in seconds. Clients keep it when the server restarts, so it begins with the
    /// system clock. After that, it only uses a stopwatch, because the system clock may jump.
    /// </summary>
    private sealed class BattleClock
    {
        /// <summary>If more time than this passes between two steps, the computer was asleep.</summary>
        private const int SleepGapSeconds = 30;

        private readonly Stopwatch _stopwatch = Stopwatch.StartNew();
        private double _startTime = (DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds;
        private double _lastStepSeconds;

        /// <summary>Returns the time of the next step.</summary>
        public double Advance()
        {
            // On Windows, the stopwatch keeps running while the computer sleeps. Subtract that time, so that battles
            // continue where they stopped.
            var stepSeconds = _stopwatch.Elapsed.TotalSeconds;
            var gapSeconds = stepSeconds - _lastStepSeconds;
            if (gapSeconds > SleepGapSeconds) _startTime -= gapSeconds;
            _lastStepSeconds = stepSeconds;
            return _startTime + stepSeconds;
        }
    }
}
