namespace Fenwaith.Content;

/// <summary>Animates the legs of a walking robot: one foot stands while the other one swings forwards.</summary>
internal sealed class WalkAnimator
{
    private const float FullStepLength = 2.2f, FootLift = 0.5f, BodyBob = 0.07f; // metres at scale 1
    private const float ToeAngle = 0.5f; // radians by which the toes point down in the middle of a step
    private const float MinStepsPerSecond = 3; // slow robots make shorter steps instead of fewer
    // Metres from its resting position at which a foot needs another step.
    private const float RestingTolerance = 0.1f;
    // How quickly the animation adapts to the robot's speed. This hides the jitter of remote robots.
    private const float SpeedSmoothing = 10;
    // The sum of metres and radians per frame below which a robot stands still.
    private const float MinMovement = 1e-4f;

    private readonly Node _body;
    private readonly WalkingLeg[] _legs;
    private readonly float _scale;
    private Vector3 _lastPosition, _lastForward;
    private Vector2 _velocity; // of the body in metres per second, to the right and forwards
    private float _yawRate; // radians per second by which the body turns; positive is to the right
    // Index of the leg that makes the current step, or the next one while both feet are on the ground.
    private int _steppingIndex;
    private float _stepProgress; // progress of the current step, from 0 to 1; at 0, both feet are on the ground

    public WalkAnimator(Node body, float scale)
    {
        _body = body;
        _scale = scale;
        _legs = [new(body, legNumber: 1), new(body, legNumber: 2)];
        // All animation states share one animation, which follows the robot's actual movement. The state isn't reliable: for example, a
        // robot that walks against a wall doesn't move.
        var walkAnimation = new Animation(Seconds: 1, (_, _) => UpdateLegs(), Loops: true);
        Animator = new()
        {
            { Gait.DirectionParameter, 0, walkAnimation },
            { Gait.DirectionParameter, 1, walkAnimation },
            { Gait.DirectionParameter, -1, walkAnimation },
        };
        Animator.SwitchDelay = 0.2f;
    }

    public Animator Animator { get; }

    /// <summary>Called with the leg's index whenever a foot touches the ground.</summary>
    public Action<int>? FootLanded { get; set; }

    /// <summary>Speed of the walking animation at 1 km/h. In one cycle per second, the robot takes two full steps.</summary>
    public float CyclesPerSecondPerKmh => 1 / (3.6f * 2 * StepLength);

    private float StepLength => FullStepLength * _scale;
    private bool AreFeetAtRest => _legs[0].Offset.Length() < RestingTolerance && _legs[1].Offset.Length() < RestingTolerance;
    private WalkingLeg SteppingLeg => _legs[_steppingIndex];
    private WalkingLeg SupportingLeg => _legs[1 - _steppingIndex];

    /// <summary>Moves the legs by one frame.</summary>
    private void UpdateLegs()
    {
        if (!_body.IsLive) return;
        var (movement, yawChange) = MeasureMovement();
        // a robot that has moved this far in one frame has teleported, together with its feet
        if (movement.Length() > StepLength) return;
        // both speeds approach the change in this frame, divided by its duration
        _velocity += SpeedSmoothing * (movement - _velocity * Clock.Delta);
        _yawRate += SpeedSmoothing * (yawChange - _yawRate * Clock.Delta);

        var isStepping = _stepProgress > 0;
        var isBodyStill = movement.Length() + MathF.Abs(yawChange) < MinMovement;
        if (!isStepping && isBodyStill && AreFeetAtRest) return;

        if (!isStepping) SteppingLeg.KeepOnGround(movement, yawChange);
        SupportingLeg.KeepOnGround(movement, yawChange);
        var needsStep = isStepping || !AreFeetAtRest; // the body may just have moved away from the feet
        var hasLanded = needsStep && ContinueStep();
        ApplyPose();
        if (!hasLanded) return;

        FootLanded?.Invoke(_steppingIndex);
        _steppingIndex = 1 - _steppingIndex; // the other leg is next
    }

    /// <summary>Returns how far the body has moved right and forwards since the last frame, and turned.</summary>
    private (Vector2 Movement, float YawChange) MeasureMovement()
    {
        var worldMovement = _body.Position - _lastPosition;
        var movement = new Vector2(Vector3.Dot(worldMovement, _body.Right), Vector3.Dot(worldMovement, _body.Forward));
        // the sine of such a small angle is close enough to the angle in radians
        var yawChange = -Vector3.Dot(_lastForward, _body.Right);
        (_lastPosition, _lastForward) = (_body.Position, _body.Forward);
        return (movement, yawChange);
    }

    /// <summary>Moves the stepping leg on, or starts a new step.</summary>
    /// <returns>Whether the foot has landed.</returns>
    private bool ContinueStep()
    {
        var stepsPerSecond = Math.Max(_velocity.Length() / StepLength, MinStepsPerSecond);
        var progress = stepsPerSecond * Clock.Delta;
        // the foot lands in the frame that is closest to the end of its step
        var hasLanded = _stepProgress + 1.5f * progress > 1;
        var nextProgress = hasLanded ? 1 : _stepProgress + progress;
        // the foot lands so far ahead of the body that the body passes over it in the middle of the next step
        var movementInHalfStep = _velocity / stepsPerSecond / 2;
        var yawChangeInHalfStep = _yawRate / stepsPerSecond / 2;
        SteppingLeg.SwingFoot(_stepProgress, nextProgress, movementInHalfStep, yawChangeInHalfStep);
        _stepProgress = hasLanded ? 0 : nextProgress;
        return hasLanded;
    }

    private void ApplyPose()
    {
        // the farther apart the feet are, the lower the body is
        var bob = -BodyBob * _scale * Math.Min(Vector2.Distance(_legs[0].Offset, _legs[1].Offset) / StepLength, 1);
        _body.LocalPosition = _body.LocalPosition with { Y = bob };
        var lift = MathF.Sin(MathF.PI * _stepProgress);
        SteppingLeg.PlaceFoot(lift * FootLift * _scale - bob, lift * ToeAngle);
        SupportingLeg.PlaceFoot(-bob, toeAngle: 0);
    }
}
