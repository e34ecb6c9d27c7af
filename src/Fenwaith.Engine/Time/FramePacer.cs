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

    /// <summary>Number of consecutive checks with time to spare, and how many of them are needed to enable vsync.</summary>
    private int _streak, _neededStreak = 1;

    /// <summary>Whether vsync is on: the driver delays each frame until the display refreshes.</summary>
    public bool UsesVsync { get; private set; }

    /// <summary>Whether a check is due. It needs more than one frame, because a single frame may have been slow to load a scene.</summary>
    public bool IsCheckDue(double now) => _rate == 0 || (now > _lastCheckAt + 1 && _frames > 1);

    /// <param name="rate">Refresh rate of the window's display in hertz.</param>
    public void Check(double now, int rate)
    {
        if (rate == _rate) UpdateVsync(); // after a change of display, the last second doesn't count
        (_rate, _lastCheckAt, _frames, _earlyFrames, _lateFrames) = (rate, now, 0, 0, 0);
    }

    private void UpdateVsync()
    {
        const int patience = 60;
        var hasTime = _earlyFrames > _frames * 0.8;
        if (!UsesVsync)
        {
            _streak = hasTime ? _streak + 1 : 0; // with vsync, a machine that is slightly too slow would drop to half the frame rate
            UsesVsync = canKeepStep && _streak >= _neededStreak;
        }
        else if (hasTime || _lateFrames > _frames * 0.5)
        {
            // The driver doesn't delay frames, or delays them too long, because the window is hidden, a slower display sets the pace, or
            // there is more to draw. Each attempt can cost a bad second, so the next one requires a minute with time to spare, and the one
            // after that an hour.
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
        _due = now + left + (UsesVsync ? 0.9 : 1) / _rate; // with vsync, the driver does the waiting, so aim slightly early
        return left;
    }
}
