namespace Fenwaith.Engine;

/// <summary>A coroutine: a method that runs in parts, with waits in between, while its node is live.</summary>
public sealed class Routine : IOperation
{
    private readonly Component _owner;
    private readonly IEnumerator<Wait>? _steps; // null if there is only an action, which runs after the first wait
    private readonly Action? _action;
    private readonly int _deactivationCount; // the node's, when the routine began
    private PendingWait _wait;
    private bool _hasEnded;

    internal Routine(Component owner, IEnumerator<Wait>? steps, Action? action)
    {
        (_owner, _steps, _action) = (owner, steps, action);
        var canStart = owner.HasNode && owner.Node.IsLive && !owner.IsGone;
        if (canStart) _deactivationCount = owner.Node.DeactivationCount;
        else _hasEnded = true;
    }

    public bool IsFinished => _hasEnded || _owner.IsGone || _owner.Node.DeactivationCount != _deactivationCount;

    public void Stop() => _hasEnded = true;

    internal void StartWait(Wait wait) => _wait = new(wait);
    internal bool IsDue(bool isAfterDrawing) => _wait.IsOver(isAfterDrawing);

    internal void Continue()
    {
        var previousComponent = Controls.RunningComponent; // another component's callback may start the routine
        Controls.RunningComponent = _owner;
        try
        {
            if (_steps != null && _steps.MoveNext())
            {
                StartWait(_steps.Current);
                return;
            }
            _hasEnded = true;
            _action?.Invoke();
        }
        catch (Exception error)
        {
            _hasEnded = true;
            Log.Exception(error, _owner);
        }
        finally { Controls.RunningComponent = previousComponent; }
    }
}

/// <summary>A <see cref="Wait"/> that has begun.</summary>
internal readonly struct PendingWait
{
    // Tolerance in seconds. Without it, rounding errors could make a wait last a frame too long.
    private const double Tolerance = 1e-6;

    private readonly Wait _wait;
    private readonly long _startFrame;
    private readonly double _end; // when the wait ends: in seconds, frames or physics steps, depending on its kind

    public PendingWait(Wait wait)
    {
        _wait = wait;
        _startFrame = Clock.FrameNumber;
        _end = wait.Amount + wait.Kind switch
        {
            Wait.WaitKind.Seconds => Clock.Now,
            Wait.WaitKind.Frames => Clock.FrameNumber,
            Wait.WaitKind.Steps => Clock.StepNumber,
            _ => 0,
        };
    }

    /// <summary>Whether the wait ends now. Checked after the updates, and again after drawing.</summary>
    public bool IsOver(bool isAfterDrawing)
    {
        if (_wait.Kind == Wait.WaitKind.Drawn) return isAfterDrawing;
        if (isAfterDrawing) return false;
        return _wait.Kind switch
        {
            Wait.WaitKind.Seconds => _startFrame < Clock.FrameNumber && _end <= Clock.Now + Tolerance,
            Wait.WaitKind.Frames => _startFrame < Clock.FrameNumber && _end <= Clock.FrameNumber,
            Wait.WaitKind.Steps => _end <= Clock.StepNumber,
            _ => _wait.Operation!.IsFinished,
        };
    }
}
