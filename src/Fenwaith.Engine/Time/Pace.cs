namespace Fenwaith.Engine;

/// <summary>
/// When a window's frames are due. Where it can, the display sets the time: pictures that don't change together with its own tear, and some
/// stay twice as long as others. A look at each second's frames tells whether that goes well.
/// </summary>
/// <param name="canKeepStep">There is a graphics card, and the player sees the window.</param>
internal sealed class Pace(bool canKeepStep)
{
    private double _due, _lookedAt;
    private int _rate, _frames, _early, _late;

    /// <summary>Looks in a row that found time to spare, and how many of them it takes to let the display set the time.</summary>
    private int _calm, _enough = 1;

    /// <summary>Whether the driver shall hold each picture back until the display changes.</summary>
    public bool IsInStep { get; private set; }

    /// <summary>A single frame tells nothing: it may have loaded a scene.</summary>
    public bool MustLook(double now) => _rate == 0 || (now > _lookedAt + 1 && _frames > 1);

    /// <param name="rate">Pictures a second of the display on which the window is now.</param>
    public void Look(double now, int rate)
    {
        if (rate == _rate) Judge(); // on another display than before, the last second tells nothing
        (_rate, _lookedAt, _frames, _early, _late) = (rate, now, 0, 0, 0);
    }

    private void Judge()
    {
        const int patience = 60;
        var hasTime = _early > _frames * 0.8;
        if (!IsInStep)
        {
            _calm = hasTime ? _calm + 1 : 0; // a machine a little too slow for the display would be held to every second picture
            IsInStep = canKeepStep && _calm >= _enough;
        }
        else if (hasTime || _late > _frames * 0.5)
        {
            // This driver holds nothing back, or too much: the window is hidden, a slower display sets the time, or there is more to draw.
            // Each try can cost a bad second, so the next one needs a calm minute first, and the one after it an hour.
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
        _due = now + left + (IsInStep ? 0.9 : 1) / _rate; // in step, the display is the one to wait for
        return left;
    }
}
