namespace Fenwaith.Content;

/// <summary>
/// Animates the two legs of a walking robot according to how its body moves. A foot on the ground stays where it is, while the other one
/// swings to where it will land.
/// </summary>
internal sealed class WalkAnimator
{
    private const float HalfStepLength = 1.1f, FootLift = 0.5f, BodyBob = 0.07f, ToeAngle = 0.5f;

    /// <summary>Minimum number of steps per second. Slow robots make shorter steps instead of fewer.</summary>
    private const float MinStepsPerSecond = 3;

    /// <summary>A standing robot takes another step if one of its feet is at least this far from its resting position, in metres.</summary>
    private const float StandingTolerance = 0.1f;

    /// <summary>
    /// How quickly the animation adapts to the robot's speed. Smoothing hides the jitter of remote robots and of robots that push against a
    /// wall.
    /// </summary>
    private const float SpeedSmoothing = 10;

    /// <summary>A robot counts as standing if it moves and turns by less than this per frame, in metres and radians.</summary>
    private const float MinMovement = 1e-4f;

    private readonly Node _body;
    private readonly Leg[] _legs;
    private readonly float _scale;
    private Vector3 _lastPosition, _lastForward;

    /// <summary>Velocity of the body in metres per second, to the right and forwards.</summary>
    private Vector2 _velocity;

    /// <summary>Radians per second by which the body turns; positive is to the right.</summary>
    private float _yawRate;

    /// <summary>Index of the leg that is making a step.</summary>
    private int _swingingLeg;

    /// <summary>Progress of the current step, from 0 to 1. At 0, both feet are on the ground.</summary>
    private float _swingProgress;

    public WalkAnimator(Node body, float scale)
    {
        _body = body;
        _scale = scale;
        _legs = [new(body, 1), new(body, 2)];
        // All animation states share one animation, which follows the robot's actual movement. The state isn't reliable: for example, a
        // robot that walks against a wall doesn't move.
        var walkAnimation = new Animation(1, (_, _) => UpdateLegs(), Loops: true);
        Animator = new()
        {
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_IDLE, walkAnimation },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_FORWARD, walkAnimation },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_BACKWARD, walkAnimation },
        };
        Animator.SwitchDelay = 0.2f;
    }

    public Animator Animator { get; }

    /// <summary>Called with the leg's index whenever a foot touches the ground.</summary>
    public Action<int>? FootLanded { get; set; }

    /// <summary>Length of a full step in metres.</summary>
    private float StepLength => 2 * HalfStepLength * _scale;

    /// <summary>Speed of the walking animation at 1 km/h. At an animation speed of 1, the robot takes two full steps per second.</summary>
    public float AnimationSpeedPerKmh => 1 / (3.6f * 2 * StepLength);

    private bool IsAtRest => _legs[0].Offset.Length() < StandingTolerance && _legs[1].Offset.Length() < StandingTolerance;

    private void UpdateLegs()
    {
        if (!_body.IsLive) return;
        var worldMovement = _body.Position - _lastPosition;
        var movement = new Vector2(Vector3.Dot(worldMovement, _body.Right), Vector3.Dot(worldMovement, _body.Forward));
        // the sine of such a small angle is close enough to the angle in radians
        var yawChange = -Vector3.Dot(_lastForward, _body.Right);
        (_lastPosition, _lastForward) = (_body.Position, _body.Forward);
        // a robot that has moved this far in one frame has teleported, together with its feet
        if (movement.Length() > StepLength) return;
        _velocity += SpeedSmoothing * (movement - _velocity * Clock.Delta);
        _yawRate += SpeedSmoothing * (yawChange - _yawRate * Clock.Delta);
        if (_swingProgress == 0)
        {
            if (movement.Length() + MathF.Abs(yawChange) < MinMovement && IsAtRest) return;
            _legs[_swingingLeg].KeepOnGround(movement, yawChange);
        }
        _legs[1 - _swingingLeg].KeepOnGround(movement, yawChange);
        var hasLanded = (_swingProgress > 0 || !IsAtRest) && SwingLeg();
        ApplyPose();
        if (!hasLanded) return;
        FootLanded?.Invoke(_swingingLeg);
        _swingingLeg = 1 - _swingingLeg;
    }

    /// <returns>Whether the foot has landed.</returns>
    private bool SwingLeg()
    {
        var stepsPerSecond = Math.Max(_velocity.Length() / StepLength, MinStepsPerSecond);
        var progress = stepsPerSecond * Clock.Delta;
        // the foot lands in the frame that is closest to the end of its step
        var hasLanded = _swingProgress + 1.5f * progress > 1;
        var nextProgress = hasLanded ? 1 : _swingProgress + progress;
        _legs[_swingingLeg].SwingFoot(_swingProgress, nextProgress, _velocity / stepsPerSecond / 2, _yawRate / stepsPerSecond / 2);
        _swingProgress = hasLanded ? 0 : nextProgress;
        return hasLanded;
    }

    private void ApplyPose()
    {
        var bob = -BodyBob * _scale * Math.Min(Vector2.Distance(_legs[0].Offset, _legs[1].Offset) / StepLength, 1);
        _body.LocalPosition = _body.LocalPosition with { Y = bob };
        var lift = MathF.Sin(MathF.PI * _swingProgress);
        _legs[_swingingLeg].PlaceFoot(lift * FootLift * _scale - bob, lift * ToeAngle);
        _legs[1 - _swingingLeg].PlaceFoot(-bob, toeAngle: 0);
    }

    /// <summary>
    /// A leg with thigh, shin and foot, each of which turns about its x axis. The knee points backwards. To reach sideways, the whole leg
    /// tilts.
    /// </summary>
    private sealed class Leg(Node body, int legNumber)
    {
        private readonly Node _thigh = body.Find($"Thigh{legNumber}")!;
        private readonly Node _shin = body.Find($"Shin{legNumber}")!;
        private readonly Node _foot = body.Find($"Foot{legNumber}")!;

        /// <summary>Yaw of the foot relative to the body, in radians; positive is to the right.</summary>
        private float _footYaw;

        /// <summary>Offset of the foot from its resting position, in metres to the right and forwards.</summary>
        public Vector2 Offset { get; private set; }

        /// <summary>Metres from the centre of the body to the foot's resting position, measured to the right.</summary>
        private float SideOffset => _thigh.LocalPosition.X + _shin.LocalPosition.X + _foot.LocalPosition.X;

        /// <summary>Keeps the foot in place on the ground while the body moves and turns above it.</summary>
        public void KeepOnGround(Vector2 movement, float yawChange)
        {
            Offset += yawChange * new Vector2(-Offset.Y, SideOffset + Offset.X) - movement;
            _footYaw -= yawChange;
        }

        /// <summary>Moves the foot through the air, towards the point ahead of the body where it will land.</summary>
        /// <param name="movement">Distance in metres that the body moves during half of the foot's time on the ground.</param>
        /// <param name="yawChange">Radians that the body turns in the same time.</param>
        public void SwingFoot(float startProgress, float endProgress, Vector2 movement, float yawChange)
        {
            var progress = 1 - GetRemainingFraction(endProgress) / GetRemainingFraction(startProgress);
            Offset = Vector2.Lerp(Offset, movement - new Vector2(0, yawChange * SideOffset), progress);
            _footYaw = float.Lerp(_footYaw, yawChange, progress);

            // the movement starts and ends smoothly
            static float GetRemainingFraction(float stepProgress) => (1 - stepProgress) * (1 - stepProgress) * (1 + 2 * stepProgress);
        }

        /// <param name="height">Metres by which the foot is above its resting position.</param>
        public void PlaceFoot(float height, float toeAngle)
        {
            var (thighVector, shinVector) = (ToSideView(_shin.LocalPosition), ToSideView(_foot.LocalPosition));
            var (thighLength, shinLength) = (thighVector.Length(), shinVector.Length());
            var ankle = thighVector + shinVector + new Vector2(height, Offset.Y);
            var tilt = MathF.Atan2(Offset.X, -ankle.X);
            ankle.X /= MathF.Cos(tilt);
            var distance = Math.Clamp(ankle.Length(), MathF.Abs(thighLength - shinLength) + 0.01f, thighLength + shinLength - 0.01f);
            var thighAngle = GetAngle(ankle)
                + MathF.Acos((thighLength * thighLength + distance * distance - shinLength * shinLength) / (2 * thighLength * distance));
            var thighRotation = thighAngle - GetAngle(thighVector);
            var shinRotation = GetAngle(ankle - thighLength * new Vector2(MathF.Cos(thighAngle), MathF.Sin(thighAngle)))
                - GetAngle(shinVector);
            _thigh.LocalRotation = RotateAbout(Vector3.UnitZ, tilt) * RotateAbout(Vector3.UnitX, thighRotation);
            _shin.LocalRotation = RotateAbout(Vector3.UnitX, shinRotation - thighRotation);
            _foot.LocalRotation = RotateAbout(Vector3.UnitX, -shinRotation) * RotateAbout(Vector3.UnitZ, -tilt)
                * RotateAbout(Vector3.UnitY, _footYaw) * RotateAbout(Vector3.UnitX, toeAngle);
        }

        private static Vector2 ToSideView(Vector3 offset) => new(offset.Y, offset.Z);
        private static float GetAngle(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);
        private static Quaternion RotateAbout(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);
    }
}
