namespace Fenwaith.Content;

/// <summary>
/// Animates the two legs of a walking robot according to how its body moves. A foot on the ground stays where it is, while the other one
/// swings to where it will land.
/// </summary>
internal sealed class Legs
{
    private const float Reach = 1.1f, Lift = 0.5f, Bob = 0.07f, ToeDown = 0.5f;

    /// <summary>Minimum number of steps per second. Slow robots make shorter steps instead of fewer.</summary>
    private const float MinStepsPerSecond = 3;

    /// <summary>Metres by which a foot may be off its resting position while the robot stands.</summary>
    private const float StandingTolerance = 0.1f;

    /// <summary>
    /// How quickly the animation follows the robot's speed. The speed is smoothed, because remote robots and robots that push against a
    /// wall jitter a little.
    /// </summary>
    private const float SpeedSmoothing = 10;

    /// <summary>A robot counts as standing if it moves and turns by less than this per frame, in metres and radians.</summary>
    private const float Rounding = 1e-4f;

    private readonly Node _body;
    private readonly Leg[] _legs;
    private readonly float _scale;
    private Vector3 _lastPosition, _lastForward;

    /// <summary>Velocity of the body in metres per second, to the right and forwards.</summary>
    private Vector2 _velocity;

    /// <summary>Radians per second by which the body turns; positive is to the right.</summary>
    private float _turnRate;

    /// <summary>Index of the leg that is making a step.</summary>
    private int _swingingLeg;

    /// <summary>Progress of the current step, from 0 to 1. At 0, both feet are on the ground.</summary>
    private float _swingProgress;

    public Legs(Node body, float scale)
    {
        _body = body;
        _scale = scale;
        _legs = [new(body, 1), new(body, 2)];
        // All animation states share one motion, which follows the robot's actual movement. The state can be wrong: a remote robot stops
        // later than the original, and a robot that walks against a wall doesn't move.
        var go = new Animation(1, (_, _) => UpdateLegs(), Loops: true);
        Animator = new()
        {
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_IDLE, go },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_FORWARD, go },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_BACKWARD, go },
        };
        Animator.SwitchDelay = 0.2f;
    }

    public Animator Animator { get; }

    /// <summary>Called with the leg's index whenever a foot touches the ground.</summary>
    public Action<int>? Stepped { get; set; }

    /// <summary>Length of a full step in metres.</summary>
    private float Step => 2 * Reach * _scale;

    /// <summary>Speed of the animation for each km/h. 1 means two full steps per second.</summary>
    public float AnimationSpeedPerKmh => 1 / (3.6f * 2 * Step);

    private bool IsAtRest => _legs[0].Offset.Length() < StandingTolerance && _legs[1].Offset.Length() < StandingTolerance;

    private void UpdateLegs()
    {
        if (!_body.IsLive) return;
        var moved = _body.Position - _lastPosition;
        var way = new Vector2(Vector3.Dot(moved, _body.Right), Vector3.Dot(moved, _body.Forward));
        var turn = -Vector3.Dot(_lastForward, _body.Right); // close enough to radians for one frame
        (_lastPosition, _lastForward) = (_body.Position, _body.Forward);
        if (way.Length() > Step) return; // the robot has teleported, and its feet with it
        _velocity += SpeedSmoothing * (way - _velocity * Clock.Delta);
        _turnRate += SpeedSmoothing * (turn - _turnRate * Clock.Delta);
        if (_swingProgress == 0)
        {
            if (way.Length() + MathF.Abs(turn) < Rounding && IsAtRest) return;
            _legs[_swingingLeg].KeepOnGround(way, turn);
        }
        _legs[1 - _swingingLeg].KeepOnGround(way, turn);
        var isDown = (_swingProgress > 0 || !IsAtRest) && Swing();
        ApplyPose();
        if (!isDown) return;
        Stepped?.Invoke(_swingingLeg);
        _swingingLeg = 1 - _swingingLeg;
    }

    /// <returns>Whether the foot has landed.</returns>
    private bool Swing()
    {
        var steps = Math.Max(_velocity.Length() / Step, MinStepsPerSecond);
        var share = steps * Clock.Delta;
        var isDown = _swingProgress + 1.5f * share > 1; // the foot lands in the frame that is nearest to the end of its step
        var next = isDown ? 1 : _swingProgress + share;
        _legs[_swingingLeg].Swing(_swingProgress, next, _velocity / steps / 2, _turnRate / steps / 2);
        _swingProgress = isDown ? 0 : next;
        return isDown;
    }

    private void ApplyPose()
    {
        var bob = -Bob * _scale * Math.Min(Vector2.Distance(_legs[0].Offset, _legs[1].Offset) / Step, 1);
        _body.LocalPosition = _body.LocalPosition with { Y = bob };
        var lift = MathF.Sin(MathF.PI * _swingProgress);
        _legs[_swingingLeg].PlaceFoot(lift * Lift * _scale - bob, lift * ToeDown);
        _legs[1 - _swingingLeg].PlaceFoot(-bob, toeDown: 0);
    }

    /// <summary>
    /// A leg with thigh, shin and foot, each of which turns about its x axis. The knee points backwards. To reach sideways, the whole leg
    /// tilts.
    /// </summary>
    private sealed class Leg(Node body, int number)
    {
        private readonly Node _thigh = body.Find($"Thigh{number}")!;
        private readonly Node _shin = body.Find($"Shin{number}")!;
        private readonly Node _foot = body.Find($"Foot{number}")!;

        /// <summary>Yaw of the foot relative to the body, in radians; positive is to the right.</summary>
        private float _footTurn;

        /// <summary>Offset of the foot from its resting position, in metres to the right and forwards.</summary>
        public Vector2 Offset { get; private set; }

        /// <summary>Metres from the centre of the body to the foot's resting position, measured to the right.</summary>
        private float Side => _thigh.LocalPosition.X + _shin.LocalPosition.X + _foot.LocalPosition.X;

        /// <summary>Keeps the foot in place on the ground while the body moves and turns above it.</summary>
        public void KeepOnGround(Vector2 way, float turn)
        {
            Offset += turn * new Vector2(-Offset.Y, Side + Offset.X) - way;
            _footTurn -= turn;
        }

        /// <summary>
        /// Moves the foot through the air. It lands ahead of the body, which is right above it after half of the foot's time on the ground.
        /// </summary>
        /// <param name="way">Distance in metres that the body moves during half of the foot's time on the ground.</param>
        /// <param name="turn">Radians that the body turns in the same time.</param>
        public void Swing(float from, float to, Vector2 way, float turn)
        {
            var share = 1 - Left(to) / Left(from);
            Offset = Vector2.Lerp(Offset, way - new Vector2(0, turn * Side), share);
            _footTurn = float.Lerp(_footTurn, turn, share);

            // the movement starts and ends smoothly
            static float Left(float done) => (1 - done) * (1 - done) * (1 + 2 * done);
        }

        /// <param name="up">Metres by which the foot is above its resting position.</param>
        public void PlaceFoot(float up, float toeDown)
        {
            var (upper, lower) = (Flat(_shin.LocalPosition), Flat(_foot.LocalPosition));
            var (a, b) = (upper.Length(), lower.Length());
            var ankle = upper + lower + new Vector2(up, Offset.Y);
            var tilt = MathF.Atan2(Offset.X, -ankle.X);
            ankle.X /= MathF.Cos(tilt);
            var distance = Math.Clamp(ankle.Length(), MathF.Abs(a - b) + 0.01f, a + b - 0.01f);
            var thigh = Angle(ankle)
                + MathF.Acos((a * a + distance * distance - b * b) / (2 * a * distance));
            var thighTurn = thigh - Angle(upper);
            var shinTurn = Angle(ankle - a * new Vector2(MathF.Cos(thigh), MathF.Sin(thigh))) - Angle(lower);
            _thigh.LocalRotation = RotateAbout(Vector3.UnitZ, tilt) * RotateAbout(Vector3.UnitX, thighTurn);
            _shin.LocalRotation = RotateAbout(Vector3.UnitX, shinTurn - thighTurn);
            _foot.LocalRotation = RotateAbout(Vector3.UnitX, -shinTurn) * RotateAbout(Vector3.UnitZ, -tilt)
                * RotateAbout(Vector3.UnitY, _footTurn) * RotateAbout(Vector3.UnitX, toeDown);
        }

        private static Vector2 Flat(Vector3 offset) => new(offset.Y, offset.Z);
        private static float Angle(Vector2 way) => MathF.Atan2(way.Y, way.X);
        private static Quaternion RotateAbout(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);
    }
}
