using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>A window that records the time between frames.</summary>
/// <param name="hasNoFrameLimit">Whether to draw as fast as possible, without waiting for the display.</param>
internal sealed class FrameTimeWindow(bool hasNoFrameLimit = false)
    : WindowWrapper(new() { WindowSize = (1280, 720), UsesAntiAliasing = false, IsUnattended = hasNoFrameLimit })
{
    private List<double> _frameTimes = [];
    private long _lastFrameTime;

    /// <summary>The longest time between two frames in milliseconds, since the recorded times were last taken.</summary>
    public double LongestFrameTime { get; private set; }

    /// <summary>Returns the times of all frames since the last call, in milliseconds, and starts a new recording.</summary>
    public List<double> TakeFrameTimes()
    {
        var frameTimes = _frameTimes;
        _frameTimes = [];
        LongestFrameTime = 0;
        return frameTimes;
    }

    public override void FinishFrame(GameHost game)
    {
        base.FinishFrame(game);
        var now = Stopwatch.GetTimestamp();
        if (_lastFrameTime != 0)
        {
            var frameTime = Stopwatch.GetElapsedTime(_lastFrameTime, now).TotalMilliseconds;
            _frameTimes.Add(frameTime);
            LongestFrameTime = Math.Max(LongestFrameTime, frameTime);
        }
        _lastFrameTime = now;
    }
}
