namespace Fenwaith.Game;

/// <summary>
/// Two steered wheels in front of a tracked drive, whose tracks then only push, and turn it where it stands. It backs up in a mode of
/// its own, which changes while the vehicle stands.
/// </summary>
public sealed class PlayerFirstWheelController : Component
{
    private const float Standing = 0.1f, SnapDegrees = 0.1f, MostDegreesPerSecond = 46;

    private Body? _body;
    private float _steerAngle, _roll, _leftStart, _rightStart, _wheelBase = 1;
    private bool _isReverse;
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
        _body = Node.Get<Body>();
        (_leftStart, _rightStart) = (firstLeftWheel.LocalPosition.Y, firstRightWheel.LocalPosition.Y);
        _wheelBase = Math.Max(1, 2 * Node.ToLocal(leftCollider.Node.Position).Z); // the tracks push in the middle
    }

    /// <summary>One step of the drive, whoever steers it.</summary>
    public void RotateCarFrontWheels(float accel, float steer)
    {
        var speed = _body?.Velocity.Length() ?? 0;
        if (speed < Standing && accel != 0) _isReverse = accel < 0;
        var (forward, back) = (Math.Max(accel, 0), Math.Max(-accel, 0));
        var (motor, brake) = _isReverse ? (-back, forward) : (forward, back);
        if (steer != 0) _steerAngle = Math.Clamp(_steerAngle + Clock.Delta * steer * CarSteerSpeed, -CarSteerMaxAngle, CarSteerMaxAngle);
        else if (accel != 0) _steerAngle = MathUtils.Lerp(_steerAngle, 0, Clock.Delta * wheelReturn, SnapDegrees); // they straighten only under way
        Turn(leftCollider);
        Turn(rightCollider);
        if (accel != 0) HelpHull();

        void Turn(Wheel wheel) => (wheel.Motor, wheel.Brake, wheel.Steer) = (motor * motor_max, brake * brake_max, _steerAngle);
    }

    public override void PhysicsStep()
    {
        var way = Vector3.Dot(Node.Position - _place, Node.Forward); // copies are moved without a speed
        _place = Node.Position;
        _roll = (_roll + way / (MathF.Tau * leftCollider.Radius) * 360) % 360;
        Show(firstLeftWheel, leftCollider, _leftStart);
        Show(firstRightWheel, rightCollider, _rightStart);
    }

    private void Show(Node wheel, Wheel collider, float start)
    {
        wheel.LocalAngles = new(_roll, _steerAngle, 0);
        var rise = collider.OnGround(out var ground) ? collider.Radius - Vector3.Dot(collider.Node.Position - ground, Node.Up) : -wheelOffset;
        wheel.LocalPosition = wheel.LocalPosition with { Y = start + Math.Clamp(rise, -wheelOffset, wheelOffset) };
    }

    private void HelpHull()
    {
        if (_body == null || !(leftCollider.OnGround(out _) || rightCollider.OnGround(out _))) return;
        var (way, angle) = (Vector3.Dot(_body.Velocity, Node.Forward), _steerAngle * (MathF.PI / 180));
        if (MathF.Abs(way) > Standing) HullTurn.Towards(_body, Math.Clamp(way * MathF.Tan(angle) / _wheelBase * (180 / MathF.PI), -MostDegreesPerSecond, MostDegreesPerSecond));
    }
}
