using System.Diagnostics;
using System.Threading;

namespace Fenwaith.Tests;

/// <summary>A simulated player who sends as much as in a real battle, and measures the delay of the other players' messages.</summary>
internal abstract class SimulatedRoomPlayer : IDisposable
{
    public const string RemoteCallName = nameof(RoomPlayer.RPC_ShellIsFiredFromGunBarrel);
    public const int StateByteCount = 42;
    protected const double StateIntervalSeconds = 0.2;
    private const double GoldenRatio = 0.618034;

    private static int _playerCount;

    /// <summary>
    /// Each player starts at a different moment. If all of them sent their messages at once, the server could handle these in one batch.
    /// </summary>
    private readonly double _startTime = CurrentTime + StateIntervalSeconds * (Interlocked.Increment(ref _playerCount) * GoldenRatio % 1);
    private bool _isMeasured;

    public List<double> StateDelays { get; } = [];
    public List<double> CallDelays { get; } = [];
    public abstract bool IsReady { get; }

    public static double CurrentTime => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public void Step(bool isMeasured)
    {
        _isMeasured = isMeasured;
        if (CurrentTime >= _startTime) Step(CurrentTime);
    }

    public abstract void Dispose();

    protected abstract void Step(double now);

    protected static byte[] CreateState()
    {
        var state = new byte[StateByteCount];
        BitConverter.TryWriteBytes(state, CurrentTime);
        return state;
    }

    /// <summary>Whether it is time for a periodic action. A late action doesn't delay the next ones.</summary>
    protected static bool IsDue(ref double nextTime, double interval, double now)
    {
        if (now < nextTime) return false;
        nextTime = nextTime == 0 ? now + interval : nextTime + interval;
        return true;
    }

    protected void AddDelay(List<double> delays, double sentTime)
    {
        if (_isMeasured) delays.Add((CurrentTime - sentTime) * 1000);
    }
}
