namespace Fenwaith.Game;

/// <summary>
/// The steps of a walking robot. The animation decides when a step ends: the robot takes a last step before it stops, and can't reverse in
/// the middle of a step. Speeds are in km/h.
/// </summary>
public sealed class Gait
{
    /// <summary>The animator's parameter that holds the <see cref="Direction"/>.</summary>
    public const string DirectionParameter = "walking";

    private const float MinRemoteCyclesPerSecond = 0.5f; // slowest animation of remote robots, in cycles per second

    private int _lastDirection; // the direction of the last complete step

    public Animator Animator { get; set; } = new();

    /// <summary>Speed of the walking animation, in cycles per second for each km/h. One cycle is two steps.</summary>
    public float CyclesPerSecondPerKmh { get; set; } = 0.05f;

    /// <summary>Speed below which the robot stops. It takes its last step at this speed.</summary>
    public float FirstStepSpeed { get; set; } = 10;
    public bool IsInStep => Animator.IsChanging;

    public WalkingMotion CurrentMotion => new(Animator.Speed, Direction);

    /// <summary>1 if the robot walks forwards, -1 if it walks backwards, 0 if it stands.</summary>
    private int Direction { get => Animator.GetParameter(DirectionParameter); set => Animator.Set(DirectionParameter, value); }

    /// <summary>Starts, continues or ends a step.</summary>
    public float Update(float speed, float throttle, float acceleration, float minSpeed, float maxSpeed)
    {
        if (!IsInStep) _lastDirection = Direction;
        var isStarting = !IsInStep && Direction == 0;
        if (isStarting) speed = 0;

        if (throttle == 0)
        {
            if (MathF.Abs(speed) < FirstStepSpeed) speed = Stop();
        }
        else if (Direction != 0)
        {
            speed = Math.Clamp(speed + acceleration * Clock.Delta * throttle, minSpeed, maxSpeed);
            if (speed != 0) Direction = MathF.Sign(speed);
        }
        else if (throttle * speed >= 0) Direction = MathF.Sign(throttle);
        Animator.Speed = MathF.Abs(speed) * CyclesPerSecondPerKmh;
        return speed;
    }

    /// <summary>Shows the steps of a robot that another machine simulates.</summary>
    public void Show(WalkingMotion motion)
    {
        Direction = motion.Direction;
        Animator.Speed = Math.Max(motion.CyclesPerSecond, MinRemoteCyclesPerSecond);
    }

    public float GetSpeed(WalkingMotion motion) => motion.Direction * motion.CyclesPerSecond / CyclesPerSecondPerKmh;

    /// <returns>The speed of the last step, or 0 once it has ended.</returns>
    private float Stop()
    {
        Direction = 0;
        if (!IsInStep) return 0;
        return _lastDirection < 0 ? -FirstStepSpeed : FirstStepSpeed;
    }
}
