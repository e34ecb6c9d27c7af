namespace Fenwaith.Game;

/// <summary>
/// Pushes a vehicle that tries to drive but is stuck. Either it lies on an object and doesn't move at all, or it is wedged between objects
/// and only moves back and forth, see <see cref="DriveProgress"/>.
/// </summary>
public sealed class StuckVehiclePush
{
    private const float MinObjectHeight = 1; // metres above the ground from which a vehicle may lie on an object
    private const float MinTiltedUpY = 0.9f; // Y of the up axis below which a bot may lie on an object
    private const float MaxStandingSpeed = 0.15f; // in metres per second, and in radians per second
    private const float MaxSecondsSinceContact = 0.5f;
    private const float SecondsBeforePush = 3, SecondsBeforeWedgedPush = 1; // a wedged vehicle has already tried
    private const float PushSpeed = 3, PushUpSpeed = 2; // in metres per second

    private readonly DriveProgress _progress = new();
    private float _secondsStuck, _secondsSinceContact;

    public void OnHullTouched() => _secondsSinceContact = 0;

    public void Update(Body body, TrackController drive, bool isBot, float seconds)
    {
        var input = drive.Input;
        _progress.Update(body.Node.Position, input, seconds);
        _secondsSinceContact += seconds;
        _secondsStuck = IsStuck(body, input, isBot) ? _secondsStuck + seconds : 0;
        var secondsBeforePush = _progress.IsWedged ? SecondsBeforeWedgedPush : SecondsBeforePush;
        if (_secondsStuck < secondsBeforePush) return;

        _secondsStuck = 0;
        // A tank's steering is mirrored in reverse.
        var isMirrored = input.Throttle < 0 && drive.IsInputMirroredInReverse;
        Push(body, isMirrored ? input with { Steering = -input.Steering } : input);
    }

    private bool IsStuck(Body body, DriveInput input, bool isBot)
    {
        if (!_progress.IsWedged) return input != default && IsLyingOnObject(body, isBot);
        var isHeldByObject = _secondsSinceContact < MaxSecondsSinceContact; // if not, the slope is simply too steep
        return isHeldByObject && input.Throttle != 0;
    }

    /// <summary>Whether the vehicle doesn't move, and its position suggests that it lies on something.</summary>
    private static bool IsLyingOnObject(Body body, bool isBot)
    {
        var isStanding = body.Velocity.Length() < MaxStandingSpeed && body.AngularVelocity.Length() < MaxStandingSpeed;
        if (!isStanding) return false;
        var vehicle = body.Node;
        var isTiltedBot = isBot && vehicle.Up.Y < MinTiltedUpY; // players would hop up slopes
        if (isTiltedBot) return true;
        return Terrain.Active is { } terrain && vehicle.Position.Y - terrain.HeightAt(vehicle.Position) > MinObjectHeight;
    }

    /// <summary>Pushes the vehicle where its controls point, also to the side: a rock and a wreck may block the other ways.</summary>
    private void Push(Body body, DriveInput input)
    {
        var side = MathF.Sign(input.Steering);
        // A vehicle that has also tried to drive forwards is pushed to the same side as then, or the pushes would cancel out.
        if (input.Throttle < 0 && side != 0 && _progress.LastForwardSide != 0) side = _progress.LastForwardSide;
        var direction = body.Node.Forward * MathF.Sign(input.Throttle) + body.Node.Right * side;
        body.Velocity += direction * PushSpeed + Vector3.UnitY * PushUpSpeed;
    }
}

/// <summary>Measures for how long a vehicle has tried to drive without making progress.</summary>
public sealed class DriveProgress
{
    private const float MinProgressMetres = 1; // a vehicle that only jitters makes no progress
    private const float WedgedSeconds = 1.5f; // a wedged vehicle has tried to drive in both directions for longer than this

    private Vector3 _lastProgressPosition;
    private float _secondsTryingForwards, _secondsTryingBackwards;

    /// <summary>Side to which the vehicle steered last while driving forwards: -1 for left, 1 for right, 0 for neither.</summary>
    public int LastForwardSide { get; private set; }
    public bool IsWedged => Math.Min(_secondsTryingForwards, _secondsTryingBackwards) > WedgedSeconds;

    public void Update(Vector3 position, DriveInput input, float seconds)
    {
        if (Vector3.Distance(position, _lastProgressPosition) > MinProgressMetres)
        {
            _lastProgressPosition = position;
            LastForwardSide = 0;
            _secondsTryingForwards = 0;
            _secondsTryingBackwards = 0;
        }
        if (input is { Throttle: > 0, Steering: not 0 }) LastForwardSide = MathF.Sign(input.Steering);
        _secondsTryingForwards = ContinueTimer(_secondsTryingForwards, input.Throttle > 0, seconds);
        _secondsTryingBackwards = ContinueTimer(_secondsTryingBackwards, input.Throttle < 0, seconds);
    }

    /// <summary>
    /// Continues to measure how long the vehicle has tried to drive in one direction. Short moves back and forth don't count: the time
    /// restarts when the vehicle stops trying, unless it's already long enough.
    /// </summary>
    private static float ContinueTimer(float secondsTrying, bool isTrying, float seconds)
    {
        if (isTrying) return secondsTrying + seconds;
        return secondsTrying > WedgedSeconds ? secondsTrying : 0;
    }
}
