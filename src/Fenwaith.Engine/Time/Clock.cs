namespace Fenwaith.Engine;

/// <summary>Game time, which stands still during a pause, and real time, which never does.</summary>
/// <remarks>Most code uses <see cref="Now"/> and <see cref="Delta"/>, which are in game time.</remarks>
public static class Clock
{
    /// <summary>Length of a physics step in seconds.</summary>
    public const float StepLength = 0.02f;

    /// <summary>Game time that passes at most in a frame, so that a long one doesn't make everything jump.</summary>
    private const double MaxFrameSeconds = 0.1;

    private static float _frameDelta;
    private static RealTimeClock _realTime = new();

    /// <summary>Game time in seconds since the game started. It's constant during a frame.</summary>
    public static double Now { get; private set; }

    /// <summary>Game time in seconds since the last frame or, during a physics step, the length of that step.</summary>
    public static float Delta => IsInPhysicsStep ? StepLength : _frameDelta;

    /// <summary>Speed of game time: usually 1, or 0 while the game is paused.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Real time in seconds since the game started. It keeps running at scale 0.</summary>
    public static double RealTime => _realTime.Now;

    /// <summary>Real time in seconds since the last frame, without the time spent loading a scene.</summary>
    public static double RealDelta => _realTime.Delta;

    /// <summary>Local date and time of day. Tests set it.</summary>
    public static DateTime Local { get => _realTime.Local; set => _realTime.Local = value; }

    /// <summary>UTC date and time, for timers that must not jump with daylight saving time.</summary>
    public static DateTime Utc => _realTime.Utc;

    /// <summary>Returns when a repeating event is due again: one interval after it was due the last time.</summary>
    /// <remarks>If that has passed already, one interval from now, so that missed events aren't made up for.</remarks>
    /// <param name="dueTime">Time at which the event was due.</param>
    public static double GetNextDueTime(double dueTime, double interval)
    {
        var nextDueTime = dueTime + interval;
        return nextDueTime > Now ? nextDueTime : Now + interval;
    }

    /// <summary><see cref="Delta"/> at scale 1, for screens that are animated while the game is paused.</summary>
    internal static float UnscaledDelta { get; private set; }

    internal static long FrameNumber { get; private set; }
    internal static long StepNumber { get; private set; }
    internal static bool IsInPhysicsStep { get; private set; }

    /// <summary>Advances both times to the next frame.</summary>
    /// <param name="fixedSeconds">Length of the frame, or null to measure it in real time.</param>
    internal static void BeginFrame(double? fixedSeconds)
    {
        FrameNumber++;
        _realTime.BeginFrame(testSeconds: fixedSeconds ?? 0);
        var seconds = Math.Min(fixedSeconds ?? RealDelta, MaxFrameSeconds);
        var gameSeconds = seconds * Scale;
        UnscaledDelta = (float)seconds;
        _frameDelta = (float)gameSeconds;
        Now += gameSeconds;
    }

    /// <summary>Makes the clock follow real time. Before, only <see cref="GameHost.Advance"/> moves it.</summary>
    internal static void FollowRealTime() => _realTime.FollowSystem();

    /// <summary>Whether the clock follows real time, so that long frames would be noticed.</summary>
    internal static bool IsRealTime => _realTime.FollowsSystem;

    /// <summary>Counts the time spent loading a scene as real time, but not as game time.</summary>
    internal static void SkipLoadingTime() => _realTime.SkipLoadingTime();

    internal static void BeginStep()
    {
        IsInPhysicsStep = true;
        StepNumber++;
    }

    internal static void EndStep() => IsInPhysicsStep = false;

    internal static void Reset()
    {
        _realTime = new();
        Now = 0;
        Scale = 1;
        _frameDelta = 0;
        FrameNumber = StepNumber = 0;
        IsInPhysicsStep = false;
    }
}
