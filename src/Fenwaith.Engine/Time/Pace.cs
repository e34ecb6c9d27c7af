namespace Fenwaith.Engine;

/// <summary>
/// Decides when the next frame is due. It uses vsync where possible: without it, frames tear, and some stay on screen twice as long as
/// others. Once a second it checks the last frames to see whether vsync works well on this machine.
/// </summary>
/// <param name="canKeepStep">Whether vsync may be used: there is a graphics card, and the player sees the window.</param>
internal sealed class Pace(bool canKeepStep)
{
    private double _due, _lookedAt;
    private int _rate, _frames, _early, _late;

    /// <summary>The number of checks in a row that found time to spare, and how many of them turn on vsync.</summary>
    private int _calm, _enough = 1;

    /// <summary>Whether vsync is on: the driver holds each frame back until the display refreshes.</summary>
    public bool IsInStep { get; private set; }

    /// <summary>Whether a check is due. It needs more than one frame, because a single one may have loaded a scene.</summary>
    public bool MustLook(double now) => _rate == 0 || (now > _lookedAt + 1 && _frames > 1);

    /// <param name="rate">Refresh rate of the window's display in hertz.</param>
    public void Look(double now, int rate)
    {
        if (rate == _rate) Judge(); // after a change of display, the last second says nothing
        (_rate, _lookedAt, _frames, _early, _late) = (rate, now, 0, 0, 0);
    }

    private void Judge()
    {
        const int patience = 60;
        var hasTime = _early > _frames * 0.8;
        if (!IsInStep)
        {
            _calm = hasTime ? _calm + 1 : 0; // with vsync, a machine that is slightly too slow would drop to half the frame rate
            IsInStep = canKeepStep && _calm >= _enough;
        }
        else if (hasTime || _late > _frames * 0.5)
        {
            // The driver doesn't hold frames back, or does so for too long: the window is hidden, a slower display sets the pace, or there
            // is more to draw. Each attempt can cost a bad second, so the next one needs a minute of spare time first, and the one after
            // that an hour.
            (IsInStep, _calm, _enough) = (false, 0, _enough * patience);
        }
    }

    /// <returns>Seconds until the next frame.</returns>
    public double Next(double now)
    {
        var left = Math.Max(_due - now, 0);
        _frames++;
        if (left > 0) _early++;
        else if (now > _due + 0.5 / _rate) _late++;
        _due = now + left + (IsInStep ? 0.9 : 1) / _rate; // with vsync the driver does the waiting, so be a little early
        return left;
    }
}
