namespace Fenwaith.Game;

/// <summary>
/// Pushes a vehicle that tries to drive but is stuck. Either it doesn't move at all because it lies on an object, or it is wedged between
/// objects: it only moves back and forth, see <see cref="DriveProgress"/>.
/// </summary>
public sealed class StuckVehiclePush
{
    private const float StuckHeight = 1; // metres above the ground from which a vehicle may lie on an object
    private const float StuckSpeed = 0.15f; // metres per second below which a vehicle doesn't move
    private const float StuckTurnSpeed = 0.15f; // radians per second below which a vehicle doesn't turn
    private const float MinUprightness = 0.9f; // Y of the up axis below which a bot may be stuck; players would hop up slopes
    private const float MaxSecondsSinceContact = 0.5f; // without a contact since then, the slope is simply too steep
    private const float SecondsBeforePush = 3; // seconds until a vehicle that doesn't move gets a push
    private const float SecondsBeforeWedgedPush = 1; // sooner, because the vehicle has already tried to free itself
    private const float PushSpeed = 3; // speed of the push in the direction of the vehicle's controls, in metres per second
    private const float PushUpSpeed = 2; // upward speed of the push, in metres per second

    private readonly DriveProgress _progress = new();
    private float _secondsStuck, _secondsSinceContact;

    public void OnHullTouched() => _secondsSinceContact = 0;

    public void Update(Body body, TrackController drive, bool isBot, float seconds)
    {
        var input = drive.Input;
        _progress.Update(body.Node.Position, input, seconds);
        _secondsSinceContact += seconds;
        var isTryingToFreeItself = input.Throttle != 0 && _secondsSinceContact < MaxSecondsSinceContact;
        var isLyingOnObject = input != default && IsStanding(body) && IsOnObstacle(body.Node, isBot);
        var isStuck = _progress.IsWedged ? isTryingToFreeItself : isLyingOnObject;
        _secondsStuck = isStuck ? _secondsStuck + seconds : 0;
        var secondsBeforePush = _progress.IsWedged ? SecondsBeforeWedgedPush : SecondsBeforePush;
        if (_secondsStuck < secondsBeforePush) return;
        _secondsStuck = 0;
        // A tank's steering is mirrored in reverse.
        var isMirrored = input.Throttle < 0 && drive.IsInputMirroredInReverse;
        Push(body, isMirrored ? input with { Steering = -input.Steering } : input);
    }

    private static bool IsStanding(Body body) =>
        body.Velocity.Length() < StuckSpeed && body.AngularVelocity.Length() < StuckTurnSpeed;

    /// <summary>Whether the vehicle's position suggests that it is stuck on something.</summary>
    private static bool IsOnObstacle(Node vehicle, bool isBot)
    {
        if (isBot && vehicle.Up.Y < MinUprightness) return true;
        return Terrain.Active is { } terrain && vehicle.Position.Y - terrain.HeightAt(vehicle.Position) > StuckHeight;
    }

    /// <summary>
    /// Pushes the vehicle in the direction of its controls. This includes the side, because a vehicle between a rock and a wreck can move
    /// neither forwards nor backwards.
    /// </summary>
    private void Push(Body body, DriveInput input)
    {
        var side = MathF.Sign(input.Steering);
        // If the vehicle has also tried to drive forwards, it is pushed to the same side as then. Otherwise the pushes would cancel out.
        if (input.Throttle < 0 && side != 0 && _progress.LastForwardSide != 0) side = _progress.LastForwardSide;
        var direction = body.Node.Forward * MathF.Sign(input.Throttle) + body.Node.Right * side;
        body.Velocity += direction * PushSpeed + Vector3.UnitY * PushUpSpeed;
    }
}

/// <summary>Measures for how long a vehicle has tried to drive without making progress.</summary>
public sealed class DriveProgress
{
    private const float StuckRadius = 1; // metres within which a vehicle makes no progress, even if it jitters
    private const float WedgedSeconds = 1.5f; // a wedged vehicle has tried to drive in both directions for longer than this

    private Vector3 _lastProgressPosition;
    private float _secondsStuckForwards, _secondsStuckBackwards;

    /// <summary>Side to which the vehicle steered last while driving forwards: -1 for left, 1 for right, 0 for neither.</summary>
    public int LastForwardSide { get; private set; }
    public bool IsWedged => Math.Min(_secondsStuckForwards, _secondsStuckBackwards) > WedgedSeconds;

    public void Update(Vector3 position, DriveInput input, float seconds)
    {
        if (Vector3.Distance(position, _lastProgressPosition) > StuckRadius)
        {
            _lastProgressPosition = position;
            LastForwardSide = 0;
            _secondsStuckForwards = 0;
            _secondsStuckBackwards = 0;
        }
        if (input is { Throttle: > 0, Steering: not 0 }) LastForwardSide = MathF.Sign(input.Steering);
        _secondsStuckForwards = ContinueTimer(_secondsStuckForwards, input.Throttle > 0, seconds);
        _secondsStuckBackwards = ContinueTimer(_secondsStuckBackwards, input.Throttle < 0, seconds);
    }

    /// <summary>
    /// Continues to measure how long the vehicle has tried to drive in one direction. Short moves back and forth don't count: the time
    /// restarts when the vehicle stops trying, unless it's already long enough.
    /// </summary>
    private static float ContinueTimer(float secondsStuck, bool isTrying, float seconds)
    {
        if (isTrying) return secondsStuck + seconds;
        return secondsStuck > WedgedSeconds ? secondsStuck : 0;
    }
}
