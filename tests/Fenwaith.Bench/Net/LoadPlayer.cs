using System.Diagnostics;
using System.Threading;

namespace Fenwaith.Tests;

/// <summary>A simulated player who sends as much as in a real battle, and measures the delay of the other players' messages.</summary>
internal abstract class LoadPlayer : IDisposable
{
    public const string Method = nameof(RoomPlayer.RPC_ShellIsFiredFromGunBarrel);
    public const int StateBytes = 42;
    protected const double SecondsBetweenStates = 0.2;
    private const double GoldenRatio = 0.618034;

    private static int _playerCount;

    /// <summary>
    /// Each player starts at a different moment. If all of them sent their messages at once, the server could handle these in one batch.
    /// </summary>
    private readonly double _startsAt = Now + SecondsBetweenStates * (Interlocked.Increment(ref _playerCount) * GoldenRatio % 1);
    private bool _isMeasured;

    public List<double> StateDelays { get; } = [];
    public List<double> CallDelays { get; } = [];
    public abstract bool IsReady { get; }

    public static double Now => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public void Step(bool isMeasured)
    {
        _isMeasured = isMeasured;
        if (Now >= _startsAt) Step(Now);
    }

    public abstract void Dispose();

    protected abstract void Step(double now);

    protected static byte[] State()
    {
        var state = new byte[StateBytes];
        BitConverter.TryWriteBytes(state, Now);
        return state;
    }

    /// <summary>Whether it is time for a periodic action. If one is late, the following ones are still on time.</summary>
    protected static bool IsDue(ref double next, double interval, double now)
    {
        if (now < next) return false;
        next = next == 0 ? now + interval : next + interval;
        return true;
    }

    protected void AddDelay(List<double> delays, double sent)
    {
        if (_isMeasured) delays.Add((Now - sent) * 1000);
    }
}
