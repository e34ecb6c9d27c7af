namespace Fenwaith.Engine;

/// <summary>The game's time. All of it comes from here, so that tests can set it.</summary>
public static class Clock
{
    private const double LongestFrame = 0.1;
    private static float _frameDelta;
    private static DateTime _localStart;
    private static double _localSince;

    /// <summary>Game seconds since the process started; one value during a frame, never reset by scenes.</summary>
    public static double Now { get; private set; }

    /// <summary>Seconds of this frame or, inside a physics step, of that step.</summary>
    public static float Delta => IsInStep ? StepLength : _frameDelta;

    /// <summary>Seconds of a physics step.</summary>
    public static float StepLength => 0.02f;

    /// <summary>How fast game time runs: 1 as a rule, 0 stands still.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Real seconds since the process started; they run on at scale 0.</summary>
    public static double SinceStart { get; private set; }

    /// <summary>Local wall time. It goes on from whatever it is set to.</summary>
    public static DateTime Local
    {
        get => _localStart.AddSeconds(SinceStart - _localSince);
        set => (_localStart, _localSince) = (value, SinceStart);
    }

    internal static long FrameNumber { get; private set; }
    internal static long StepNumber { get; private set; }
    internal static bool IsInStep { get; private set; }

    internal static void BeginFrame(double seconds)
    {
        FrameNumber++;
        SinceStart += seconds;
        var delta = Math.Min(seconds, LongestFrame) * Scale;
        _frameDelta = (float)delta;
        Now += delta;
    }

    internal static void BeginStep()
    {
        IsInStep = true;
        StepNumber++;
    }

    internal static void EndStep() => IsInStep = false;

    internal static void Reset()
    {
        (Now, SinceStart, FrameNumber, StepNumber, _frameDelta, Scale, IsInStep) = (0, 0, 0, 0, 0, 1, false);
        Local = DateTime.Now;
    }
}
