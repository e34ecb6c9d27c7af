namespace Fenwaith.Engine;

/// <summary>Decides when the next frame is due. Uses vsync if that works well, which it keeps checking.</summary>
/// <param name="canUseVsync">Whether there is a graphics card, and a window that the player can see.</param>
internal sealed class FramePacer(bool canUseVsync)
{
    private const double MostFrames = 0.8, ManyFrames = 0.5; // fractions of frames that count as "most" and as "many"

    /// <summary>Factor by which the time to the next attempt with vsync grows: a second, a minute, an hour.</summary>
    private const int RetryFactor = 60;

    private double _nextFrameTime, _lastCheckTime;
    private int _refreshRate; // refresh rate of the display in hertz; 0 before the first check

    // Numbers of frames since the last check. Early ones were ready before they were due, and had to wait.
    private int _frameCount, _earlyFrameCount, _lateFrameCount;

    private int _goodCheckCount; // number of consecutive checks in which the computer was fast enough for vsync
    private int _requiredGoodChecks = 1; // number of consecutive successful checks after which vsync is enabled

    /// <summary>Whether vsync is on: the driver delays each frame until the display refreshes.</summary>
    public bool UsesVsync { get; private set; }

    /// <summary>Called when a frame is ready to begin. Also decides when the one after it is due.</summary>
    /// <returns>Seconds to wait until the frame is due.</returns>
    public double ScheduleNextFrame(double now)
    {
        var delay = Math.Max(_nextFrameTime - now, 0);
        var isLate = now > _nextFrameTime + 0.5 / _refreshRate; // by more than half a frame
        _frameCount++;
        if (delay > 0) _earlyFrameCount++;
        else if (isLate) _lateFrameCount++;
        // With vsync, the driver waits for the display, so finish the frame slightly early.
        var frameFraction = UsesVsync ? 0.9 : 1;
        _nextFrameTime = now + delay + frameFraction / _refreshRate;
        return delay;
    }

    /// <summary>Whether to check vsync now. A single frame isn't enough: it may have loaded a scene.</summary>
    public bool IsCheckDue(double now) => _refreshRate == 0 || (now > _lastCheckTime + 1 && _frameCount > 1);

    /// <param name="refreshRate">Refresh rate of the window's display in hertz.</param>
    public void CheckVsync(double now, int refreshRate)
    {
        // After a move to another display, start measuring again, because the last second was measured on the old one.
        if (refreshRate == _refreshRate) UpdateVsync();
        _refreshRate = refreshRate;
        _lastCheckTime = now;
        _frameCount = _earlyFrameCount = _lateFrameCount = 0;
    }

    private void UpdateVsync()
    {
        var wereMostFramesEarly = _earlyFrameCount > _frameCount * MostFrames;
        var wereManyFramesLate = _lateFrameCount > _frameCount * ManyFrames;
        if (!UsesVsync)
        {
            // Only use vsync on a fast machine. One that is slightly too slow would drop to half the frame rate.
            _goodCheckCount = wereMostFramesEarly ? _goodCheckCount + 1 : 0;
            UsesVsync = canUseVsync && _goodCheckCount >= _requiredGoodChecks;
            return;
        }
        // Vsync fails if the driver doesn't delay the frames, for example of a hidden window, or delays them too much.
        var hasFailed = wereMostFramesEarly || wereManyFramesLate;
        if (!hasFailed) return;
        // Wait longer before the next attempt, because each one can make the game stutter.
        UsesVsync = false;
        _goodCheckCount = 0;
        _requiredGoodChecks *= RetryFactor;
    }
}
