namespace Fenwaith.Game;

// Older names for the wheels and their settings. New code doesn't use them.
public sealed partial class PlayerFirstWheelController
{
    public Node firstLeftWheel => LeftWheel.Model;
    public Node firstRightWheel => RightWheel.Model;
    public Wheel leftCollider => LeftWheel.Physics;
    public Wheel rightCollider => RightWheel.Physics;
    public float wheelOffset => MaxWheelOffset;
    public float CarSteerSpeed => SteerSpeed;
    public float CarSteerMaxAngle => MaxSteerDegrees;
    public float wheelReturn => StraighteningRate;
    public float motor_max => MotorTorque;
    public float brake_max => BrakeTorque;
    public void RotateCarFrontWheels(float accel, float steer) => Drive(new(accel, steer));
}
