namespace Fenwaith.Game;

/// <summary>
/// The steps of a walking robot. The animation decides when a step ends: the robot takes a last step before it stops, and can't reverse in
/// the middle of a step. Speeds are in km/h.
/// </summary>
public sealed class Gait
{
    /// <summary>The direction of the last complete step.</summary>
    private int _lastDirection;

    public Animator Animator { get; set; } = new();

    /// <summary>Speed below which the robot stops. It takes its last step at this speed.</summary>
    public float FirstStepSpeed { get; set; } = 10;

    /// <summary>Whether the robot is in the middle of a step.</summary>
    public bool IsInStep => Animator.IsChanging;

    /// <summary>1 if the robot walks forwards, -1 if it walks backwards, 0 if it stands.</summary>
    public int Direction
    {
        get => Animator.GetParameter(WalkParameters.ANIMATOR_WALKING_PROPERTY);
        set => Animator.Set(WalkParameters.ANIMATOR_WALKING_PROPERTY, value);
    }

    /// <summary>Starts, continues or ends a step.</summary>
    /// <param name="acceleration">Acceleration at full throttle, in km/h per second.</param>
    /// <returns>The robot's speed during the step.</returns>
    public float Update(float speed, float throttle, float acceleration, float minSpeed, float maxSpeed)
    {
        if (!IsInStep)
        {
            _lastDirection = Direction;
            if (_lastDirection == WalkParameters.WALK_IDLE) speed = 0;
        }
        if (throttle == 0) return MathF.Abs(speed) < FirstStepSpeed ? Stop() : speed;
        if (Direction != WalkParameters.WALK_IDLE)
        {
            speed = Math.Clamp(speed + acceleration * Clock.Delta * throttle, minSpeed, maxSpeed);
            if (speed != 0) Direction = MathF.Sign(speed);
        }
        else if (throttle * speed >= 0) Direction = MathF.Sign(throttle);
        return speed;
    }

    private float Stop()
    {
        Direction = WalkParameters.WALK_IDLE;
        if (!IsInStep) return 0;
        return _lastDirection == WalkParameters.WALK_BACKWARD ? -FirstStepSpeed : FirstStepSpeed;
    }
}
