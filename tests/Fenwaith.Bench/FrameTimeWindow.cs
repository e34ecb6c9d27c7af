using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>A window that records the time between frames.</summary>
/// <param name="isHurried">Whether to draw as fast as possible, without waiting for the display.</param>
internal sealed class FrameTimeWindow(bool isHurried = false)
    : WatchedWindow(new() { WindowSize = (1280, 720), UsesAntiAliasing = false, HasNoFrameLimit = isHurried })
{
    private List<double> _times = [];
    private long _last;

    /// <summary>The longest time between two frames in milliseconds, since the recorded times were last taken.</summary>
    public double Longest { get; private set; }

    /// <summary>Returns the times of all frames since the last call, in milliseconds, and starts a new recording.</summary>
    public List<double> Take()
    {
        var times = _times;
        _times = [];
        Longest = 0;
        return times;
    }

    public override void ReadInput(GameHost game)
    {
        base.ReadInput(game);
        var now = Stopwatch.GetTimestamp();
        if (_last != 0)
        {
            var time = Stopwatch.GetElapsedTime(_last, now).TotalMilliseconds;
            _times.Add(time);
            Longest = Math.Max(Longest, time);
        }
        _last = now;
    }
}
