namespace Fenwaith.Game;

// Older names for the gait. New code uses it directly.
public sealed partial class WalkParameters
{
    public const int WALK_FORWARD = 1, WALK_BACKWARD = -1, WALK_IDLE = 0;
    public const string ANIMATOR_WALKING_PROPERTY = Gait.DirectionParameter;
    public Animator animator { get => Gait.Animator; set => Gait.Animator = value; }
    public float FirstStepSpeed { get => Gait.FirstStepSpeed; set => Gait.FirstStepSpeed = value; }
    public float FootSlideCompensation { get => Gait.CyclesPerSecondPerKmh; set => Gait.CyclesPerSecondPerKmh = value; }
    public void SetAnimationSpeed(float robotSpeed) => animator.Speed = MathF.Abs(robotSpeed) * FootSlideCompensation;
    public void UpdateWheelsVisualOnlyNet(float animationSpeed, int animationState) =>
        AnimateRemoteVehicle(new(animationSpeed, animationState));
}
