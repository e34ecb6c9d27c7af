namespace Fenwaith.Game;

/// <summary>
/// Two steered wheels in front of a tracked drive. Its tracks go on steering too: by themselves two wheels lead round wide bends only,
/// and not away from a wall.
/// </summary>
public sealed class PlayerFirstWheelController : Component
{
    private const float SnapDegrees = 0.1f;

    /// <summary>Metres a second at which it still rolls ahead, whatever the throttle.</summary>
    private const float LeastAhead = 1.2f;

    private float _steerAngle, _roll, _ahead, _leftStart, _rightStart;
    private Vector3 _place;

    public required Node firstLeftWheel { get; init; }
    public required Node firstRightWheel { get; init; }
    public required Wheel leftCollider { get; init; }
    public required Wheel rightCollider { get; init; }

    /// <summary>How far a visible wheel goes up and down, in metres.</summary>
    public float wheelOffset { get; set; } = 0.1f;

    /// <summary>Degrees a second, degrees, and the share of the way back to straight in a second.</summary>
    public float CarSteerSpeed { get; set; } = 10;
    public float CarSteerMaxAngle { get; set; } = 20;
    public float wheelReturn { get; set; } = 1;

    /// <summary>Torques of each wheel at full input.</summary>
    public float motor_max { get; set; } = 10;
    public float brake_max { get; set; } = 100;

    public override void Created()
    {
        _leftStart = firstLeftWheel.LocalPosition.Y;
        _rightStart = firstRightWheel.LocalPosition.Y;
    }

    /// <summary>One step of the drive, whoever steers it.</summary>
    /// <param name="steer">Where the hull shall turn.</param>
    public void RotateCarFrontWheels(float accel, float steer)
    {
        if (accel < 0 && _ahead < LeastAhead) steer = -steer;
        if (steer != 0)
        {
            var angle = _steerAngle + Clock.Delta * steer * CarSteerSpeed;
            _steerAngle = Math.Clamp(angle, -CarSteerMaxAngle, CarSteerMaxAngle);
        }
        else if (accel != 0) // they straighten only under way
            _steerAngle = MathUtils.Lerp(_steerAngle, 0, Clock.Delta * wheelReturn, SnapDegrees);
        Turn(leftCollider);
        Turn(rightCollider);

        void Turn(Wheel wheel)
        {
            var brakes = (accel == 0 && steer == 0) || accel * wheel.Rpm < 0;
            wheel.Motor = brakes ? 0 : accel * motor_max;
            wheel.Brake = brakes ? brake_max : 0;
            wheel.Steer = _steerAngle;
        }
    }

    public override void Frame()
    {
        var way = Vector3.Dot(Node.Position - _place, Node.Forward); // copies are moved without a speed
        _place = Node.Position;
        _ahead = way / Clock.Delta;
        _roll = (_roll + way / (MathF.Tau * leftCollider.Radius) * 360) % 360;
        Show(firstLeftWheel, leftCollider, _leftStart);
        Show(firstRightWheel, rightCollider, _rightStart);
    }

    private void Show(Node wheel, Wheel collider, float start)
    {
        wheel.LocalAngles = new(_roll, _steerAngle, 0);
        var rise = -wheelOffset;
        if (collider.OnGround(out var ground))
            rise = collider.Radius - Vector3.Dot(collider.Node.Position - ground, Node.Up);
        wheel.LocalPosition = wheel.LocalPosition with { Y = start + Math.Clamp(rise, -wheelOffset, wheelOffset) };
    }
}
