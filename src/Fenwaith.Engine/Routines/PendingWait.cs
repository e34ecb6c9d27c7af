namespace Fenwaith.Engine;

/// <summary>A <see cref="Wait"/> that has begun.</summary>
internal readonly struct PendingWait
{
    // Tolerance in seconds. Without it, rounding errors could make a wait last a frame too long.
    private const double Tolerance = 1e-6;

    private readonly Wait _wait;
    private readonly long _startFrame;

    /// <summary>When the wait ends: in seconds, frames or physics steps, depending on its kind.</summary>
    private readonly double _end;

    public PendingWait(Wait wait)
    {
        _wait = wait;
        _startFrame = Clock.FrameNumber;
        _end = wait.Amount + wait.Condition switch
        {
            Wait.WaitKind.Seconds => Clock.Now,
            Wait.WaitKind.Frames => Clock.FrameNumber,
            Wait.WaitKind.Steps => Clock.StepNumber,
            _ => 0,
        };
    }

    /// <summary>Whether the wait ends now. This is checked twice per frame: after the updates, and after drawing.</summary>
    public bool IsOver(bool isAfterDrawing) => _wait.Condition switch
    {
        Wait.WaitKind.Drawn => isAfterDrawing,
        _ when isAfterDrawing => false,
        Wait.WaitKind.Seconds => _startFrame < Clock.FrameNumber && _end <= Clock.Now + Tolerance,
        Wait.WaitKind.Frames => _startFrame < Clock.FrameNumber && _end <= Clock.FrameNumber,
        Wait.WaitKind.Steps => _end <= Clock.StepNumber,
        _ => _wait.Operation!.IsFinished,
    };
}
