namespace Fenwaith.Tests;

public sealed class PaceTests
{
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
        var pace = new Pace(canKeepStep: true);
        double now = 0, shown = 0;
        Play(until: 5);
        shown = 0;
        Play(until: 15);
        Assert.Equal(frames, shown / 10, tolerance: 0.2);
        Assert.Equal(isInStep, pace.IsInStep);

        void Play(double until)
        {
            for (; now < until; shown++)
            {
                now += drawing;
                if (holds && pace.IsInStep) now = Math.Ceiling(now * display) / display;
                if (pace.MustLook(now)) pace.Look(now, tells);
                now += pace.Next(now);
            }
        }
    }
}
