namespace Fenwaith.Game;

// Older names. New code doesn't use them.
public sealed partial class CarAxle
{
    public Node? leftWheelJoint => LeftWheel;
    public Node? rightWheelJoint => RightWheel;
    public Node? leftBone => LeftBone;
    public Node? rightBone => RightBone;
    public bool IsMotor => IsDriven;
    public bool IsRotateX => IsRolling;
    public bool IsRotateY => IsSteered;
    public bool IsReverseRotateY => IsSteeredOpposite;
    public bool IsUpper => IsReturnRoller;
    public float SuspensionDistance => SuspensionTravel;
    public float WhellRadius => WheelRadius;
}
