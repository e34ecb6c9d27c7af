namespace Fenwaith.Tests;

public sealed class FramePacerTests
{
    private readonly FramePacer _framePacer = new(canUseVsync: true);
    private double _time;

    /// <param name="reportedRate">The refresh rate that the operating system reports, which may be wrong.</param>
    /// <param name="waitsForDisplay">Whether the graphics driver waits for the display when V-sync is on.</param>
    /// <param name="drawSeconds">The time it takes to draw a frame.</param>
    [Theory]
    [InlineData(60, 60, true, 0.004, 60, true)]
    [InlineData(59.94, 59, true, 0.004, 59.94, true)]
    [InlineData(143.98, 144, true, 0.004, 143.98, true)]
    [InlineData(60, 60, false, 0.004, 60, false)] // the driver ignores the request for V-sync
    [InlineData(60, 60, true, 0.02, 50, false)] // a frame takes 20 ms, so V-sync would limit this game to 30 frames per second
    [InlineData(60, 144, true, 0.004, 144, false)] // the driver synchronises with a different display from the one that shows the window
    [InlineData(1, 60, true, 0.004, 60, false)] // some drivers only show one frame per second if a hidden window still has the focus
    public void Frame_rate_matches_the_display(
        double displayRate, int reportedRate, bool waitsForDisplay, double drawSeconds, double expectedRate, bool usesVsync)
    {
        RunFrames(endTime: 5, waitsForDisplay ? displayRate : null, reportedRate, _ => drawSeconds);
        var frameCount = RunFrames(endTime: 15, waitsForDisplay ? displayRate : null, reportedRate, _ => drawSeconds);
        Assert.Equal(expectedRate, frameCount / 10.0, tolerance: 0.2);
        Assert.Equal(usesVsync, _framePacer.UsesVsync);
    }

    [Theory]
    [InlineData(10, 2, 0.02, 2)] // explosions slow the game down every ten seconds; switching V-sync each time would make it worse
    [InlineData(60, 1.5, 1.5, 1)] // slow frames while a scene loads say nothing about the usual frame rate
    public void Short_slowdowns_rarely_switch_vsync_on_or_off(
        double slowdownInterval, double slowdownSeconds, double slowDrawSeconds, int maxChanges)
    {
        var (changeCount, hasUsedVsync) = (0, false);
        for (var second = 1; second <= 3600; second++)
        {
            RunFrames(endTime: second, displayRate: 60, reportedRate: 60,
                now => (now + slowdownInterval / 2) % slowdownInterval < slowdownSeconds ? slowDrawSeconds : 0.004);
            if (_framePacer.UsesVsync != hasUsedVsync) changeCount++;
            hasUsedVsync = _framePacer.UsesVsync;
        }
        Assert.InRange(changeCount, 1, maxChanges);
    }

    /// <param name="displayRate">The refresh rate for which the driver waits, or null if it doesn't wait.</param>
    /// <returns>The number of frames shown.</returns>
    private int RunFrames(double endTime, double? displayRate, int reportedRate, Func<double, double> getDrawSeconds)
    {
        var frameCount = 0;
        for (; _time < endTime; frameCount++)
        {
            _time += getDrawSeconds(_time);
            if (displayRate is { } rate && _framePacer.UsesVsync) _time = Math.Ceiling(_time * rate) / rate;
            if (_framePacer.IsCheckDue(_time)) _framePacer.CheckVsync(_time, reportedRate);
            _time += _framePacer.ScheduleNextFrame(_time);
        }
        return frameCount;
    }
}
