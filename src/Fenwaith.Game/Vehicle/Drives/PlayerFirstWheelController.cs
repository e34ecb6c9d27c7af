namespace Fenwaith.Game;

/// <summary>
/// Two steered wheels in front of a tracked drive. The tracks still steer as well: with the two wheels alone, the vehicle would only drive
/// wide bends and couldn't turn away from a wall.
/// </summary>
public sealed class PlayerFirstWheelController : Component
{
    private const float SnapDegrees = 0.1f;

    /// <summary>Speed in metres per second above which the vehicle counts as rolling forwards, regardless of the throttle.</summary>
    private const float MinForwardSpeed = 1.2f;

    private SteeredWheel[] _wheels = [];
    private float _steerAngle, _rollAngle, _forwardSpeed;
    private Vector3 _lastPosition;

    public required Node firstLeftWheel { get; init; }
    public required Node firstRightWheel { get; init; }
    public required Wheel leftCollider { get; init; }
    public required Wheel rightCollider { get; init; }

    /// <summary>How far a visible wheel can move up and down, in metres.</summary>
    public float wheelOffset { get; set; } = 0.1f;

    /// <summary>Steering speed in degrees per second.</summary>
    public float CarSteerSpeed { get; set; } = 10;

    /// <summary>Largest steering angle, in degrees.</summary>
    public float CarSteerMaxAngle { get; set; } = 20;

    /// <summary>How quickly the wheels straighten. Higher is faster.</summary>
    public float wheelReturn { get; set; } = 1;

    /// <summary>Motor torque of each wheel at full throttle.</summary>
    public float motor_max { get; set; } = 10;

    /// <summary>Brake torque of each wheel.</summary>
    public float brake_max { get; set; } = 100;

    public override void OnCreated() => _wheels = [new(firstLeftWheel, leftCollider), new(firstRightWheel, rightCollider)];

    /// <summary>Steers and drives the wheels for one step, for local and remote vehicles.</summary>
    /// <param name="steer">Direction in which the hull should turn, from -1 (left) to 1 (right).</param>
    public void RotateCarFrontWheels(float accel, float steer)
    {
        if (accel < 0 && _forwardSpeed < MinForwardSpeed) steer = -steer;
        if (steer != 0)
        {
            var angle = _steerAngle + Clock.Delta * steer * CarSteerSpeed;
            _steerAngle = Math.Clamp(angle, -CarSteerMaxAngle, CarSteerMaxAngle);
        }
        else if (accel != 0) // the wheels only straighten while driving
            _steerAngle = Smoothing.Lerp(_steerAngle, 0, Clock.Delta * wheelReturn, SnapDegrees);
        foreach (var wheel in _wheels) wheel.Drive(new(accel, steer), _steerAngle, motor_max, brake_max);
    }

    public override void OnFrame()
    {
        // calculated from the position, because remote vehicles have no physics velocity
        var distance = Vector3.Dot(Node.Position - _lastPosition, Node.Forward);
        _lastPosition = Node.Position;
        _forwardSpeed = distance / Clock.Delta;
        _rollAngle = (_rollAngle + distance / (MathF.Tau * leftCollider.Radius) * 360) % 360;
        foreach (var wheel in _wheels) wheel.Show(_rollAngle, _steerAngle, Node.Up, wheelOffset);
    }
}
