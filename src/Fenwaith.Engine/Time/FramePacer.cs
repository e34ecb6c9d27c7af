namespace Fenwaith.Engine;

/// <summary>
/// Decides when the next frame is due. Uses vsync where possible, because without it frames tear, and some stay on screen twice as long as
/// others. Checks once a second whether vsync works well on this machine.
/// </summary>
/// <param name="canUseVsync">Whether vsync may be used, which requires a graphics card and a window that the player can see.</param>
internal sealed class FramePacer(bool canUseVsync)
{
    private double _nextFrameTime, _lastCheckTime;
    private int _refreshRate, _frameCount, _earlyFrameCount, _lateFrameCount;

    /// <summary>Number of consecutive checks in which the computer had time to spare.</summary>
    private int _goodCheckCount;

    /// <summary>Number of such checks that are needed to enable vsync.</summary>
    private int _requiredGoodChecks = 1;

    /// <summary>Whether vsync is on: the driver delays each frame until the display refreshes.</summary>
    public bool UsesVsync { get; private set; }

    /// <summary>Whether a check is due. It needs more than one frame, because a single frame may have been slow to load a scene.</summary>
    public bool IsCheckDue(double now) => _refreshRate == 0 || (now > _lastCheckTime + 1 && _frameCount > 1);

    /// <param name="refreshRate">Refresh rate of the window's display in hertz.</param>
    public void CheckVsync(double now, int refreshRate)
    {
        // If the window has moved to another display, the frames of the last second say nothing about it.
        if (refreshRate == _refreshRate) UpdateVsync();
        (_refreshRate, _lastCheckTime, _frameCount, _earlyFrameCount, _lateFrameCount) = (refreshRate, now, 0, 0, 0);
    }

    private void UpdateVsync()
    {
        const int retryFactor = 60;
        var hasSpareTime = _earlyFrameCount > _frameCount * 0.8;
        if (!UsesVsync)
        {
            // With vsync, a machine that is slightly too slow would drop to half the frame rate.
            _goodCheckCount = hasSpareTime ? _goodCheckCount + 1 : 0;
            UsesVsync = canUseVsync && _goodCheckCount >= _requiredGoodChecks;
        }
        else if (hasSpareTime || _lateFrameCount > _frameCount * 0.5)
        {
            // The driver doesn't delay frames, or delays them too long, because the window is hidden, a slower display sets the pace, or
            // there is more to draw. Each attempt can make the game stutter for a second, so the next attempt requires a minute with time
            // to spare, and the one after that an hour.
            (UsesVsync, _goodCheckCount, _requiredGoodChecks) = (false, 0, _requiredGoodChecks * retryFactor);
        }
    }

    /// <returns>Seconds until the next frame.</returns>
    public double ScheduleNextFrame(double now)
    {
        var delay = Math.Max(_nextFrameTime - now, 0);
        _frameCount++;
        if (delay > 0) _earlyFrameCount++;
        else if (now > _nextFrameTime + 0.5 / _refreshRate) _lateFrameCount++;
        // With vsync, the driver does the waiting, so aim slightly early.
        _nextFrameTime = now + delay + (UsesVsync ? 0.9 : 1) / _refreshRate;
        return delay;
    }
}
