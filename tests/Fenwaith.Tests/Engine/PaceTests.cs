namespace Fenwaith.Tests;

public sealed class PaceTests
{
    private readonly Pace _pace = new(canKeepStep: true);
    private double _now;

    /// <param name="tells">The display's pictures a second, as the system has them.</param>
    /// <param name="holds">Whether the driver holds pictures back until the display changes.</param>
    /// <param name="drawing">Seconds for each picture.</param>
    [Theory]
    [InlineData(60, 60, true, 0.004, 60, true)]
    [InlineData(59.94, 59, true, 0.004, 59.94, true)]
    [InlineData(143.98, 144, true, 0.004, 143.98, true)]
    [InlineData(60, 60, false, 0.004, 60, false)] // the driver doesn't do what it is asked for
    [InlineData(60, 60, true, 0.02, 50, false)] // in step there would be 30
    [InlineData(60, 144, true, 0.004, 144, false)] // it waits for another display than that on which the window is
    [InlineData(1, 60, true, 0.004, 60, false)] // so some drivers treat a window that is hidden though it has the focus
    public void The_display_sets_the_time_where_it_can(double display, int tells, bool holds, double drawing, double frames, bool isInStep)
    {
        Play(until: 5, holds ? display : null, tells, _ => drawing);
        var shown = Play(until: 15, holds ? display : null, tells, _ => drawing);
        Assert.Equal(frames, shown / 10.0, tolerance: 0.2);
        Assert.Equal(isInStep, _pace.IsInStep);
    }

    [Theory]
    [InlineData(10, 2, 0.02, 2)] // explosions, too much for the display: each would cost a bad second more
    [InlineData(60, 1.5, 1.5, 1)] // a scene that loads says nothing about the frames after it
    public void What_comes_and_goes_hardly_changes_the_pace(double every, double lasts, double drawing, int mostChanges)
    {
        var (changes, wasInStep) = (0, false);
        for (var second = 1; second <= 3600; second++)
        {
            Play(until: second, display: 60, tells: 60, now => (now + every / 2) % every < lasts ? drawing : 0.004);
            if (_pace.IsInStep != wasInStep) changes++;
            wasInStep = _pace.IsInStep;
        }
        Assert.InRange(changes, 1, mostChanges);
    }

    /// <param name="display">Pictures a second for which the driver waits, if it does.</param>
    /// <returns>Pictures that were shown.</returns>
    private int Play(double until, double? display, int tells, Func<double, double> drawing)
    {
        var shown = 0;
        for (; _now < until; shown++)
        {
            _now += drawing(_now);
            if (display is { } rate && _pace.IsInStep) _now = Math.Ceiling(_now * rate) / rate;
            if (_pace.MustLook(_now)) _pace.Look(_now, tells);
            _now += _pace.Next(_now);
        }
        return shown;
    }
}
