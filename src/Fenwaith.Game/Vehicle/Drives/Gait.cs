namespace Fenwaith.Game;

/// <summary>
/// Matches the speed of a walking robot to its steps. It can't stop or reverse in the middle of a step: without
/// throttle, it slows down, takes a last step at a fixed speed, and then stands. The animation decides when a step
/// ends. Speeds are in km/h, negative backwards.
/// </summary>
public sealed class Gait
{
    /// <summary>The animator's parameter that holds the <see cref="Direction"/>.</summary>
    public const string DirectionParameter = "walking";

    private const float MinRemoteCyclesPerSecond = 0.5f; // slowest animation of remote robots, in cycles per second

    private int _stepDirection; // direction of the current step. Follows Direction once the step is complete

    public Animator Animator { get; set; } = new();

    /// <summary>Speed of the walking animation, in cycles per second for each km/h. One cycle is two steps.</summary>
    public float CyclesPerSecondPerKmh { get; set; } = 0.05f;

    /// <summary>Fixed speed of the last step. The robot only stops once it is slower than this.</summary>
    public float LastStepSpeed { get; set; } = 10;

    /// <summary>Whether the robot still has to complete a step before it can start, stop or reverse.</summary>
    public bool IsInStep => Animator.IsChanging;

    public WalkingMotion CurrentMotion => new(Animator.Speed, Direction);

    /// <summary>Where the robot should walk: 1 is forwards, -1 backwards. The animation follows once the current step is over.</summary>
    private int Direction { get => Animator.GetParameter(DirectionParameter); set => Animator.Set(DirectionParameter, value); }

    /// <summary>Starts, continues or ends a step, according to the throttle.</summary>
    /// <param name="acceleration">In km/h per second.</param>
    /// <returns>The robot's new speed.</returns>
    public float Update(float speed, float throttle, float acceleration, float minSpeed, float maxSpeed)
    {
        if (!IsInStep) _stepDirection = Direction;
        var isStanding = !IsInStep && Direction == 0;
        if (isStanding) speed = 0;

        if (throttle == 0) speed = TakeLastStep(speed);
        else if (Direction == 0) StartWalking(speed, throttle);
        else
        {
            speed = Math.Clamp(speed + acceleration * Clock.Delta * throttle, minSpeed, maxSpeed);
            if (speed != 0) Direction = MathF.Sign(speed);
        }

        Animator.Speed = MathF.Abs(speed) * CyclesPerSecondPerKmh;
        return speed;
    }

    /// <summary>Shows the steps of a robot that another machine simulates.</summary>
    public void Show(WalkingMotion motion)
    {
        Direction = motion.Direction;
        Animator.Speed = Math.Max(motion.CyclesPerSecond, MinRemoteCyclesPerSecond);
    }

    /// <summary>Calculates the speed of a remote robot from its animation.</summary>
    public float GetSpeed(WalkingMotion motion) => motion.Direction * motion.CyclesPerSecond / CyclesPerSecondPerKmh;

    /// <summary>Starts the animation once the last step the other way is over. The speed increases from the next call on.</summary>
    private void StartWalking(float speed, float throttle)
    {
        var isStillMovingTheOtherWay = throttle * speed < 0;
        if (!isStillMovingTheOtherWay) Direction = MathF.Sign(throttle);
    }

    /// <summary>Lets the robot take its last step once it is slow enough. Until then, the drive slows it down.</summary>
    /// <returns>The speed of the last step, or 0 once it has ended.</returns>
    private float TakeLastStep(float speed)
    {
        if (MathF.Abs(speed) >= LastStepSpeed) return speed;
        Direction = 0;
        if (!IsInStep) return 0;
        return _stepDirection < 0 ? -LastStepSpeed : LastStepSpeed;
    }
}
