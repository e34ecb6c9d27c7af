namespace Fenwaith.Engine;

/// <summary>
/// When a window's frames are due. Where it can, the display sets the time: pictures that don't change together with its own tear, and some
/// stay twice as long as others. A look at each second's frames tells whether that goes well.
/// </summary>
/// <param name="canKeepStep">There is a graphics card, and the player sees the window.</param>
internal sealed class Pace(bool canKeepStep)
{
    private bool _canKeepStep = canKeepStep, _hadTime;
    private double _due, _lookedAt;
    private int _rate, _frames, _early, _late;

    /// <summary>Whether the driver shall hold each picture back until the display changes.</summary>
    public bool IsInStep { get; private set; }

    public bool MustLook(double now) => _rate == 0 || now > _lookedAt + 1;

    /// <param name="rate">Pictures a second of the display on which the window is now.</param>
    public void Look(double now, int rate)
    {
        if (rate == _rate) // on another display than before, the last second tells nothing
        {
            var shown = rate * (now - _lookedAt);
            var hasTime = _early > shown * 0.8;
            // A second ago there was time. The window is hidden now, while others fight with its player, or a slower display sets the time.
            var isHeldBack = _hadTime && (_frames < 3 || _late > _frames * 0.6);
            if (IsInStep && (hasTime || isHeldBack)) _canKeepStep = false; // this driver holds nothing back, or too much
            // A machine a little too slow for the display would be held to every second picture.
            IsInStep = _canKeepStep && (IsInStep ? _frames > shown * 0.6 : hasTime);
            _hadTime = hasTime;
        }
        (_rate, _lookedAt, _frames, _early, _late) = (rate, now, 0, 0, 0);
    }

    /// <returns>Seconds until the next frame.</returns>
    public double Next(double now)
    {
        var left = Math.Max(_due - now, 0);
        _frames++;
        if (left > 0) _early++;
        else if (now > _due + 0.5 / _rate) _late++;
        _due = now + left + (IsInStep ? 0.9 : 1) / _rate; // in step, the display is the one to wait for
        return left;
    }
}
