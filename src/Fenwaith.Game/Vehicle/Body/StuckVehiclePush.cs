namespace Fenwaith.Game;

/// <summary>Pushes a vehicle that tries to drive but is stuck on or between objects.</summary>
public sealed class StuckVehiclePush(VehicleController vehicle)
{
    /// <summary>A vehicle that is higher above the ground than this may be stuck on an object. In metres.</summary>
    private const float StuckHeight = 1;

    /// <summary>
    /// A vehicle that tries to drive but stays slower than this may be stuck. In metres per second, and in radians per second for turning.
    /// </summary>
    private const float StuckSpeed = 0.15f;

    /// <summary>A vehicle that tries to drive but stays within this radius counts as stuck, even if it jitters. In metres.</summary>
    private const float StuckRadius = 1;

    /// <summary>
    /// A bot that leans so far that the Y component of its up axis is below this may be stuck, and gets a push. Players don't get this
    /// help, because it would let them hop up slopes.
    /// </summary>
    private const float MinUprightness = 0.9f;

    /// <summary>A vehicle is wedged in if it has tried to drive both forwards and backwards for longer than this, in vain.</summary>
    private const float WedgedSeconds = 1.5f;

    /// <summary>
    /// A vehicle that makes no progress isn't pushed if its hull has touched nothing for this many seconds, because the slope is simply too
    /// steep for it.
    /// </summary>
    private const float FreeHullSeconds = 0.5f;
    private const float SecondsBeforePush = 3, SecondsBetweenPushes = 1;

    /// <summary>Speed of the push in the direction of the vehicle's controls, in metres per second.</summary>
    private const float PushSpeed = 3;

    /// <summary>Upward speed of the push, in metres per second.</summary>
    private const float PushUpSpeed = 2;

    private float _secondsStuck;

    /// <summary>Position at which the vehicle last made progress.</summary>
    private Vector3 _lastProgressPosition;

    /// <summary>
    /// Side to which the vehicle last steered while driving forwards: -1 for left, 1 for right. 0 if it hasn't steered since it last made
    /// progress.
    /// </summary>
    private int _lastForwardSteer;

    /// <summary>Seconds for which the vehicle has tried to drive forwards without making progress.</summary>
    private float _secondsStuckForwards;

    /// <summary>Seconds for which the vehicle has tried to drive backwards without making progress.</summary>
    private float _secondsStuckBackwards;

    /// <summary>Seconds since the hull last touched something.</summary>
    private float _secondsSinceContact;

    private bool IsWedged => Math.Min(_secondsStuckForwards, _secondsStuckBackwards) > WedgedSeconds;

    public void OnHullTouched() => _secondsSinceContact = 0;

    public void Update(Body body, float seconds)
    {
        if (!body.HasGravity) return;
        var (accel, steer) = vehicle.ParametersController?.Input ?? default;
        TrackProgress(accel, steer, seconds);
        _secondsSinceContact += seconds;
        _secondsStuck = IsStuck(body, accel, steer) ? _secondsStuck + seconds : 0;
        if (_secondsStuck < (IsWedged ? SecondsBetweenPushes : SecondsBeforePush)) return;
        _secondsStuck = 0;
        Push(body, accel, steer);
    }

    private void TrackProgress(float accel, float steer, float seconds)
    {
        if (Vector3.Distance(vehicle.Node.Position, _lastProgressPosition) > StuckRadius)
        {
            _lastProgressPosition = vehicle.Node.Position;
            _lastForwardSteer = 0;
            _secondsStuckForwards = 0;
            _secondsStuckBackwards = 0;
        }
        if (accel > 0 && steer != 0) _lastForwardSteer = MathF.Sign(steer);
        _secondsStuckForwards = GetStuckTime(_secondsStuckForwards, accel > 0, seconds);
        _secondsStuckBackwards = GetStuckTime(_secondsStuckBackwards, accel < 0, seconds);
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

    private bool IsStuck(Body body, float accel, float steer)
    {
        if (IsWedged) return accel != 0 && _secondsSinceContact < FreeHullSeconds;
        var isTrying = accel != 0 || steer != 0;
        return isTrying && body.Velocity.Length() < StuckSpeed && body.AngularVelocity.Length() < StuckSpeed && IsOnObstacle();
    }

    /// <summary>Whether the vehicle's position suggests that it is stuck on something.</summary>
    private bool IsOnObstacle()
    {
        if (vehicle.IsAI && vehicle.Node.Up.Y < MinUprightness) return true;
        return Terrain.Active is { } terrain && vehicle.Node.Position.Y - terrain.HeightAt(vehicle.Node.Position) > StuckHeight;
    }

    /// <summary>
    /// Pushes the vehicle in the direction of its controls. This includes the side, because a vehicle between a rock and a wreck can move
    /// neither forwards nor backwards.
    /// </summary>
    private void Push(Body body, float accel, float steer)
    {
        // A tank's steering is inverted in reverse. If the vehicle has also tried to drive forwards, it is pushed to the same side as then,
        // so that the pushes don't cancel each other out.
        var side = MathF.Sign(accel < 0 && vehicle.ParametersController is { MirrorsSteeringInReverse: true } ? -steer : steer);
        if (accel < 0 && side != 0 && _lastForwardSteer != 0) side = _lastForwardSteer;
        var direction = vehicle.Node.Forward * MathF.Sign(accel) + vehicle.Node.Right * side;
        body.Velocity += direction * PushSpeed + Vector3.UnitY * PushUpSpeed;
    }
}
