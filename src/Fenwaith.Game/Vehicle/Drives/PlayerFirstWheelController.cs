namespace Fenwaith.Game;

/// <summary>
/// Two steered wheels in front of a tracked drive. The tracks still steer as well: with the two wheels alone, the vehicle would only drive
/// wide bends and couldn't turn away from a wall.
/// </summary>
public sealed partial class PlayerFirstWheelController : Component
{
    private const float SnapDegrees = 0.1f; // wheels that are this close to straight ahead are set straight
    private const float MaxReversingSpeed = 1.2f; // in metres per second. Faster vehicles brake first

    private float _steerDegrees, _rollDegrees;
    private float _forwardSpeed; // in metres per second
    private Vector3 _lastPosition;

    public required SteeredWheel LeftWheel { get; init; }
    public required SteeredWheel RightWheel { get; init; }

    /// <summary>How far a visible wheel can move up and down, in metres.</summary>
    public float MaxWheelOffset { get; init; } = 0.1f;

    public float SteerSpeed { get; init; } = 10; // in degrees per second
    public float MaxSteerDegrees { get; init; } = 20;

    /// <summary>Fraction of their angle by which the wheels straighten in a second.</summary>
    public float StraighteningRate { get; init; } = 1;
    public float MotorTorque { get; init; } = 10;
    public float BrakeTorque { get; init; } = 100;

    /// <summary>Steers and drives the wheels for one step, for local and remote vehicles.</summary>
    /// <param name="input">The steering is the direction in which the hull should turn.</param>
    public void Drive(DriveInput input)
    {
        // in reverse, the wheels have to point to the other side to turn the hull in the same direction
        var isReversing = input.Throttle < 0 && _forwardSpeed < MaxReversingSpeed;
        var wheelInput = isReversing ? input with { Steering = -input.Steering } : input;
        _steerDegrees = GetNextSteerDegrees(wheelInput);
        LeftWheel.Drive(wheelInput, _steerDegrees, MotorTorque, BrakeTorque);
        RightWheel.Drive(wheelInput, _steerDegrees, MotorTorque, BrakeTorque);
    }

    public override void OnFrame()
    {
        // calculated from the position, because remote vehicles have no physics velocity
        var distance = Vector3.Dot(Node.Position - _lastPosition, Node.Forward);
        _lastPosition = Node.Position;
        _forwardSpeed = distance / Clock.Delta;
        var wheelCircumference = MathF.Tau * LeftWheel.Physics.Radius;
        _rollDegrees = (_rollDegrees + distance / wheelCircumference * 360) % 360;
        LeftWheel.Show(_rollDegrees, _steerDegrees, Node.Up, MaxWheelOffset);
        RightWheel.Show(_rollDegrees, _steerDegrees, Node.Up, MaxWheelOffset);
    }

    private float GetNextSteerDegrees(DriveInput wheelInput)
    {
        if (wheelInput.Steering != 0)
            return Math.Clamp(_steerDegrees + Clock.Delta * wheelInput.Steering * SteerSpeed, -MaxSteerDegrees, MaxSteerDegrees);
        if (wheelInput.Throttle == 0) return _steerDegrees; // the wheels only straighten while driving
        return Smoothing.Lerp(_steerDegrees, 0, Clock.Delta * StraighteningRate, SnapDegrees);
    }
}

/// <summary>A steered front wheel: its visible part and its physics wheel.</summary>
public sealed class SteeredWheel(Node model, Wheel physics)
{
    private readonly float _restHeight = model.LocalPosition.Y;

    public Node Model => model;
    public Wheel Physics => physics;

    public void Drive(DriveInput input, float steerDegrees, float motorTorque, float brakeTorque)
    {
        var isRollingAgainstThrottle = input.Throttle * physics.Rpm < 0;
        var isBraking = input == default || isRollingAgainstThrottle;
        physics.MotorTorque = isBraking ? 0 : input.Throttle * motorTorque;
        physics.BrakeTorque = isBraking ? brakeTorque : 0;
        physics.SteeringAngle = steerDegrees;
    }

    /// <summary>Turns the visible wheel, and moves it to the height of the ground.</summary>
    public void Show(float rollDegrees, float steerDegrees, Vector3 up, float maxOffset)
    {
        model.LocalAngles = new(rollDegrees, steerDegrees, 0);
        var offset = -maxOffset; // in the air, the wheel hangs down
        if (physics.IsOnGround(out var ground))
        {
            var heightAboveGround = Vector3.Dot(physics.Node.Position - ground, up);
            offset = physics.Radius - heightAboveGround;
        }
        model.LocalPosition = model.LocalPosition with { Y = _restHeight + Math.Clamp(offset, -maxOffset, maxOffset) };
    }
}
