namespace Fenwaith.Tests;

public sealed class FramePacerTests
{
    private readonly FramePacer _framePacer = new(canKeepStep: true);
    private double _now;

    /// <param name="tells">The refresh rate that the operating system reports, which may be wrong.</param>
    /// <param name="holds">Whether the graphics driver waits for the display when V-sync is on.</param>
    /// <param name="drawing">The time it takes to draw a frame.</param>
    [Theory]
    [InlineData(60, 60, true, 0.004, 60, true)]
    [InlineData(59.94, 59, true, 0.004, 59.94, true)]
    [InlineData(143.98, 144, true, 0.004, 143.98, true)]
    [InlineData(60, 60, false, 0.004, 60, false)] // the driver ignores the request for V-sync
    [InlineData(60, 60, true, 0.02, 50, false)] // V-sync would limit this game to 30 frames per second
    [InlineData(60, 144, true, 0.004, 144, false)] // the driver waits for another display than the one with the window
    [InlineData(1, 60, true, 0.004, 60, false)] // some drivers only show one frame per second if a hidden window still has the focus
    public void Frame_rate_matches_the_display(
        double display, int tells, bool holds, double drawing, double frames, bool isInStep)
    {
        RunFrames(until: 5, holds ? display : null, tells, _ => drawing);
        var shown = RunFrames(until: 15, holds ? display : null, tells, _ => drawing);
        Assert.Equal(frames, shown / 10.0, tolerance: 0.2);
        Assert.Equal(isInStep, _framePacer.UsesVsync);
    }

    [Theory]
    [InlineData(10, 2, 0.02, 2)] // explosions slow the game down every ten seconds; switching V-sync each time would make it worse
    [InlineData(60, 1.5, 1.5, 1)] // slow frames while a scene loads say nothing about the usual frame rate
    public void Short_slowdowns_rarely_switch_vsync_on_or_off(
        double every, double lasts, double drawing, int mostChanges)
    {
        var (changes, wasInStep) = (0, false);
        for (var second = 1; second <= 3600; second++)
        {
            RunFrames(until: second, display: 60, tells: 60,
                now => (now + every / 2) % every < lasts ? drawing : 0.004);
            if (_framePacer.UsesVsync != wasInStep) changes++;
            wasInStep = _framePacer.UsesVsync;
        }
        Assert.InRange(changes, 1, mostChanges);
    }

    /// <param name="display">The refresh rate for which the driver waits, or null if it doesn't wait.</param>
    /// <returns>The number of frames shown.</returns>
    private int RunFrames(double until, double? display, int tells, Func<double, double> drawing)
    {
        var shown = 0;
        for (; _now < until; shown++)
        {
            _now += drawing(_now);
            if (display is { } rate && _framePacer.UsesVsync) _now = Math.Ceiling(_now * rate) / rate;
            if (_framePacer.IsCheckDue(_now)) _framePacer.Check(_now, tells);
            _now += _framePacer.ScheduleNext(_now);
        }
        return shown;
    }
}
