namespace Fenwaith.Engine;

/// <summary>
/// Decides when the next frame is due. Uses vsync where possible, because without it frames tear, and some stay on screen twice as long as
/// others. Checks once a second whether vsync works well on this machine.
/// </summary>
/// <param name="canKeepStep">Whether vsync may be used, which requires a graphics card and a window that the player can see.</param>
internal sealed class FramePacer(bool canKeepStep)
{
    private double _due, _lastCheckAt;
    private int _rate, _frames, _earlyFrames, _lateFrames;

    /// <summary>Number of consecutive checks in which the computer had time to spare.</summary>
    private int _streak;

    /// <summary>Number of such checks that are needed to enable vsync.</summary>
    private int _neededStreak = 1;

    /// <summary>Whether vsync is on: the driver delays each frame until the display refreshes.</summary>
    public bool UsesVsync { get; private set; }

    /// <summary>Whether a check is due. It needs more than one frame, because a single frame may have been slow to load a scene.</summary>
    public bool IsCheckDue(double now) => _rate == 0 || (now > _lastCheckAt + 1 && _frames > 1);

    /// <param name="rate">Refresh rate of the window's display in hertz.</param>
    public void Check(double now, int rate)
    {
        // If the window has moved to another display, the frames of the last second say nothing about it.
        if (rate == _rate) UpdateVsync();
        (_rate, _lastCheckAt, _frames, _earlyFrames, _lateFrames) = (rate, now, 0, 0, 0);
    }

    private void UpdateVsync()
    {
        const int patience = 60;
        var hasTime = _earlyFrames > _frames * 0.8;
        if (!UsesVsync)
        {
            // With vsync, a machine that is slightly too slow would drop to half the frame rate.
            _streak = hasTime ? _streak + 1 : 0;
            UsesVsync = canKeepStep && _streak >= _neededStreak;
        }
        else if (hasTime || _lateFrames > _frames * 0.5)
        {
            // The driver doesn't delay frames, or delays them too long, because the window is hidden, a slower display sets the pace, or
            // there is more to draw. Each attempt can make the game stutter for a second, so the next attempt requires a minute with time
            // to spare, and the one after that an hour.
            (UsesVsync, _streak, _neededStreak) = (false, 0, _neededStreak * patience);
        }
    }

    /// <returns>Seconds until the next frame.</returns>
    public double ScheduleNext(double now)
    {
        var left = Math.Max(_due - now, 0);
        _frames++;
        if (left > 0) _earlyFrames++;
        else if (now > _due + 0.5 / _rate) _lateFrames++;
        // With vsync, the driver does the waiting, so aim slightly early.
        _due = now + left + (UsesVsync ? 0.9 : 1) / _rate;
        return left;
    }
}
