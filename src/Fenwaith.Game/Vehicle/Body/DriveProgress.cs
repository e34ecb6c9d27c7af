namespace Fenwaith.Game;

/// <summary>Measures for how long a vehicle has tried to drive without making progress.</summary>
public sealed class DriveProgress
{
    /// <summary>A vehicle that stays within this radius makes no progress, even if it jitters. In metres.</summary>
    private const float StuckRadius = 1;

    /// <summary>A vehicle is wedged in if it has tried to drive both forwards and backwards for longer than this, in vain.</summary>
    private const float WedgedSeconds = 1.5f;

    private Vector3 _lastProgressPosition;
    private float _secondsStuckForwards, _secondsStuckBackwards;

    /// <summary>
    /// Side to which the vehicle last steered while driving forwards: -1 for left, 1 for right. 0 if it hasn't steered since it last made
    /// progress.
    /// </summary>
    public int LastForwardSteer { get; private set; }
    public bool IsWedged => Math.Min(_secondsStuckForwards, _secondsStuckBackwards) > WedgedSeconds;

    public void Update(Vector3 position, DriveInput input, float seconds)
    {
        if (Vector3.Distance(position, _lastProgressPosition) > StuckRadius)
        {
            _lastProgressPosition = position;
            LastForwardSteer = 0;
            _secondsStuckForwards = 0;
            _secondsStuckBackwards = 0;
        }
        if (input is { Throttle: > 0, Steering: not 0 }) LastForwardSteer = MathF.Sign(input.Steering);
        _secondsStuckForwards = GetStuckTime(_secondsStuckForwards, input.Throttle > 0, seconds);
        _secondsStuckBackwards = GetStuckTime(_secondsStuckBackwards, input.Throttle < 0, seconds);
    }

    /// <summary>
    /// Continues to measure how long the vehicle has tried to drive in one direction. Short moves back and forth don't count: the time
    /// restarts when the vehicle stops trying, unless it's already long enough.
    /// </summary>
    private static float GetStuckTime(float stuckTime, bool isTrying, float seconds)
    {
        if (isTrying) return stuckTime + seconds;
        return stuckTime > WedgedSeconds ? stuckTime : 0;
    }
}
