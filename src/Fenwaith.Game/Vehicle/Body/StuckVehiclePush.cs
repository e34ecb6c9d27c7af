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

    /// <summary>
    /// A bot that leans so far that the Y component of its up axis is below this may be stuck, and gets a push. Players don't get this
    /// help, because it would let them hop up slopes.
    /// </summary>
    private const float MinUprightness = 0.9f;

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

    private readonly DriveProgress _progress = new();
    private float _secondsStuck;

    /// <summary>Seconds since the hull last touched something.</summary>
    private float _secondsSinceContact;

    public void OnHullTouched() => _secondsSinceContact = 0;

    public void Update(Body body, float seconds)
    {
        if (!body.HasGravity) return;
        var input = vehicle.ParametersController?.Input ?? default;
        _progress.Update(vehicle.Node.Position, input, seconds);
        _secondsSinceContact += seconds;
        _secondsStuck = IsStuck(body, input) ? _secondsStuck + seconds : 0;
        if (_secondsStuck < (_progress.IsWedged ? SecondsBetweenPushes : SecondsBeforePush)) return;
        _secondsStuck = 0;
        Push(body, input);
    }

    private bool IsStuck(Body body, DriveInput input)
    {
        if (_progress.IsWedged) return input.Throttle != 0 && _secondsSinceContact < FreeHullSeconds;
        var isTrying = input != default;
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
    private void Push(Body body, DriveInput input)
    {
        var (accel, steer) = input;
        // A tank's steering is inverted in reverse. If the vehicle has also tried to drive forwards, it is pushed to the same side as then,
        // so that the pushes don't cancel each other out.
        var side = MathF.Sign(accel < 0 && vehicle.ParametersController is { MirrorsSteeringInReverse: true } ? -steer : steer);
        if (accel < 0 && side != 0 && _progress.LastForwardSteer != 0) side = _progress.LastForwardSteer;
        var direction = vehicle.Node.Forward * MathF.Sign(accel) + vehicle.Node.Right * side;
        body.Velocity += direction * PushSpeed + Vector3.UnitY * PushUpSpeed;
    }
}
