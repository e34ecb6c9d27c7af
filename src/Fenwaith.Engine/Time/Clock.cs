using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>The game's time. All of it comes from here, so that tests can set it.</summary>
public static class Clock
{
    private const double LongestFrame = 0.1;
    private static float _frameDelta;
    private static DateTime _localStart, _utcStart;
    private static double _startedAt;

    /// <summary>Up to when real time has been counted; 0 while a test moves the clock.</summary>
    private static long _counted;

    /// <summary>Game seconds since the game started; one value during a frame, never reset by scenes.</summary>
    public static double Now { get; private set; }

    /// <summary>Seconds of this frame or, inside a physics step, of that step.</summary>
    public static float Delta => IsInStep ? StepLength : _frameDelta;

    /// <summary>Seconds of a physics step.</summary>
    public static float StepLength => 0.02f;

    /// <summary>How fast game time runs: 1 as a rule, 0 stands still.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Real seconds since the game started; they run on at scale 0.</summary>
    public static double SinceStart { get; private set; }

    /// <summary>Real seconds of this frame, without those in which a scene was loading.</summary>
    public static double RealDelta { get; private set; }

    /// <summary>
    /// Local wall time. It goes on from whatever it is set to, and while the game runs by itself it catches up with the calendar: the computer
    /// may have slept. It never goes back, or a player would wait again for what was nearly done.
    /// </summary>
    public static DateTime Local
    {
        get => _localStart.AddSeconds(SinceStart - _startedAt);
        set => (_localStart, _utcStart, _startedAt) = (value, value.ToUniversalTime(), SinceStart);
    }

    /// <summary>
    /// The same moment as everywhere and in every season: for what must not wait an hour longer because clocks are changed.
    /// </summary>
    public static DateTime Utc => _utcStart.AddSeconds(SinceStart - _startedAt);

    /// <summary>What <see cref="Delta"/> is at scale 1, for screens that move on while the game stands still.</summary>
    internal static float SteadyDelta { get; private set; }

    internal static long FrameNumber { get; private set; }
    internal static long StepNumber { get; private set; }
    internal static bool IsInStep { get; private set; }

    /// <param name="game">Seconds of game time; none: as many as have passed. A test moves real time by them too.</param>
    internal static void BeginFrame(double? game)
    {
        FrameNumber++;
        RealDelta = IsReal ? Lap() : game ?? 0;
        SinceStart += RealDelta;
        var seconds = game ?? RealDelta;
        SteadyDelta = (float)Math.Min(seconds, LongestFrame);
        var delta = Math.Min(seconds, LongestFrame) * Scale;
        _frameDelta = (float)delta;
        Now += delta;
        if (IsReal) CatchUp();
    }

    private static void CatchUp()
    {
        var (local, utc) = (DateTime.Now, DateTime.UtcNow);
        (_localStart, _utcStart, _startedAt) = (local > Local ? local : Local, utc > Utc ? utc : Utc, SinceStart);
    }

    /// <summary>From now on real time counts, whether frames come or not.</summary>
    internal static void FollowRealTime() => _counted = Stopwatch.GetTimestamp();

    /// <summary>Whether real time counts, so that nobody may wait within a frame.</summary>
    internal static bool IsReal => _counted != 0;

    /// <summary>Real seconds that have not been counted yet.</summary>
    private static double Lap()
    {
        if (_counted == 0) return 0;
        var (since, now) = (_counted, Stopwatch.GetTimestamp());
        _counted = now;
        return Stopwatch.GetElapsedTime(since, now).TotalSeconds;
    }

    /// <summary>When something comes again that comes every so many seconds, in long frames as often as in short ones.</summary>
    /// <param name="due">When it should have come this time.</param>
    public static double Next(double due, double seconds) => due + seconds > Now ? due + seconds : Now + seconds;

    /// <summary>Loading a scene takes no game time, but local time and the clock that players share go on.</summary>
    internal static void CountLoading() => SinceStart += Lap();

    internal static void BeginStep()
    {
        IsInStep = true;
        StepNumber++;
    }

    internal static void EndStep() => IsInStep = false;

    internal static void Reset()
    {
        (Now, SinceStart, FrameNumber, StepNumber, _counted, _frameDelta, Scale, IsInStep) = (0, 0, 0, 0, 0, 0, 1, false);
        Local = DateTime.Now;
    }
}
