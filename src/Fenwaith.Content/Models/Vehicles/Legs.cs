namespace Fenwaith.Content;

/// <summary>
/// Moves the two legs of a walking robot, whatever moves the robot itself. A foot on the ground stays where it is; the other one
/// swings to where it has to come down.
/// </summary>
internal sealed class Legs
{
    private const float Reach = 1.1f, Lift = 0.5f, Bob = 0.07f, ToeDown = 0.5f;

    /// <summary>Steps a second at least. Who is slow makes short ones.</summary>
    private const float SlowestSteps = 3;

    /// <summary>Metres from its place below the body at which a foot may rest.</summary>
    private const float NearEnough = 0.1f;

    /// <summary>How quickly the steps follow the robot's speed: a copy trembles a little, and so does who leans against a wall.</summary>
    private const float Eagerness = 10;

    /// <summary>Metres and radians by which a robot that stands seems to move in a frame.</summary>
    private const float Rounding = 1e-4f;

    private readonly Node _body;
    private readonly Leg[] _legs;
    private readonly float _scale;
    private Vector3 _place, _heading;

    /// <summary>Metres a second to the right and ahead, and radians to the right.</summary>
    private Vector2 _velocity;
    private float _turning;

    /// <summary>The leg that makes the step, and its share that is done; at 0 both stand.</summary>
    private int _swinging;
    private float _swing;

    public Legs(Node body, float scale)
    {
        _body = body;
        _scale = scale;
        _legs = [new(body, 1), new(body, 2)];
        // The same for all: a copy comes to a stand later than its owner, and a wall holds whoever walks.
        var go = new Motion(1, (_, _) => Go(), Loops: true);
        Motions = new()
        {
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_IDLE, go },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_FORWARD, go },
            { Game.WalkParameters.ANIMATOR_WALKING_PROPERTY, Game.WalkParameters.WALK_BACKWARD, go },
        };
        Motions.Blend = 0.2f;
    }

    public Motions Motions { get; }

    /// <summary>Runs whenever a foot comes down, with the leg's index.</summary>
    public Action<int>? Stepped { get; set; }

    /// <summary>Metres that the robot walks in one step.</summary>
    private float Step => 2 * Reach * _scale;

    /// <summary>Pace for each km/h: 1 stands for two full steps a second.</summary>
    public float PaceForSpeed => 1 / (3.6f * 2 * Step);

    private bool IsAtRest => _legs[0].Offset.Length() < NearEnough && _legs[1].Offset.Length() < NearEnough;

    private void Go()
    {
        if (!_body.IsLive) return;
        var moved = _body.Position - _place;
        var way = new Vector2(Vector3.Dot(moved, _body.Right), Vector3.Dot(moved, _body.Forward));
        var turn = -Vector3.Dot(_heading, _body.Right); // as good as radians, in a frame
        (_place, _heading) = (_body.Position, _body.Forward);
        if (way.Length() > Step) return; // it has jumped, and its feet with it
        _velocity += Eagerness * (way - _velocity * Clock.Delta);
        _turning += Eagerness * (turn - _turning * Clock.Delta);
        if (_swing == 0)
        {
            if (way.Length() + MathF.Abs(turn) < Rounding && IsAtRest) return;
            _legs[_swinging].Stay(way, turn);
        }
        _legs[1 - _swinging].Stay(way, turn);
        var isDown = (_swing > 0 || !IsAtRest) && Swing();
        Pose();
        if (!isDown) return;
        Stepped?.Invoke(_swinging);
        _swinging = 1 - _swinging;
    }

    /// <returns>Whether the foot has come down.</returns>
    private bool Swing()
    {
        var steps = Math.Max(_velocity.Length() / Step, SlowestSteps);
        var share = steps * Clock.Delta;
        var isDown = _swing + 1.5f * share > 1; // in the nearest frame
        var next = isDown ? 1 : _swing + share;
        _legs[_swinging].Swing(_swing, next, _velocity / steps / 2, _turning / steps / 2);
        _swing = isDown ? 0 : next;
        return isDown;
    }

    private void Pose()
    {
        var bob = -Bob * _scale * Math.Min(Vector2.Distance(_legs[0].Offset, _legs[1].Offset) / Step, 1);
        _body.LocalPosition = _body.LocalPosition with { Y = bob };
        var lift = MathF.Sin(MathF.PI * _swing);
        _legs[_swinging].Put(lift * Lift * _scale - bob, lift * ToeDown);
        _legs[1 - _swinging].Put(-bob, toeDown: 0);
    }

    /// <summary>Thigh, shin and foot, each turning about its x axis; the knee points back. To reach aside the whole leg tilts.</summary>
    private sealed class Leg(Node body, int number)
    {
        private readonly Node _thigh = body.Find($"Thigh{number}")!;
        private readonly Node _shin = body.Find($"Shin{number}")!;
        private readonly Node _foot = body.Find($"Foot{number}")!;

        /// <summary>Radians to the right, seen from the body.</summary>
        private float _turn;

        /// <summary>Metres to the right and ahead of where the foot stands at rest.</summary>
        public Vector2 Offset { get; private set; }

        /// <summary>Metres to the right of the body's middle.</summary>
        private float Side => _thigh.LocalPosition.X + _shin.LocalPosition.X + _foot.LocalPosition.X;

        /// <summary>On the ground, while the body moves on and turns above it.</summary>
        public void Stay(Vector2 way, float turn)
        {
            Offset += turn * new Vector2(-Offset.Y, Side + Offset.X) - way;
            _turn -= turn;
        }

        /// <summary>Through the air, to where it stands below the body when half of its time on the ground is over.</summary>
        /// <param name="way">Of the body until then, as is the turn.</param>
        public void Swing(float from, float to, Vector2 way, float turn)
        {
            var share = 1 - Left(to) / Left(from);
            Offset = Vector2.Lerp(Offset, way - new Vector2(0, turn * Side), share);
            _turn = float.Lerp(_turn, turn, share);

            static float Left(float done) => (1 - done) * (1 - done) * (1 + 2 * done); // it sets off and arrives softly
        }

        /// <param name="up">Metres from where it stands at rest.</param>
        public void Put(float up, float toeDown)
        {
            var (upper, lower) = (Flat(_shin.LocalPosition), Flat(_foot.LocalPosition));
            var (a, b) = (upper.Length(), lower.Length());
            var ankle = upper + lower + new Vector2(up, Offset.Y);
            var tilt = MathF.Atan2(Offset.X, -ankle.X);
            ankle.X /= MathF.Cos(tilt);
            var distance = Math.Clamp(ankle.Length(), MathF.Abs(a - b) + 0.01f, a + b - 0.01f);
            var thigh = Angle(ankle) + MathF.Acos((a * a + distance * distance - b * b) / (2 * a * distance));
            var thighTurn = thigh - Angle(upper);
            var shinTurn = Angle(ankle - a * new Vector2(MathF.Cos(thigh), MathF.Sin(thigh))) - Angle(lower);
            _thigh.LocalRotation = About(Vector3.UnitZ, tilt) * About(Vector3.UnitX, thighTurn);
            _shin.LocalRotation = About(Vector3.UnitX, shinTurn - thighTurn);
            _foot.LocalRotation = About(Vector3.UnitX, -shinTurn) * About(Vector3.UnitZ, -tilt)
                * About(Vector3.UnitY, _turn) * About(Vector3.UnitX, toeDown);
        }

        private static Vector2 Flat(Vector3 offset) => new(offset.Y, offset.Z);
        private static float Angle(Vector2 way) => MathF.Atan2(way.Y, way.X);
        private static Quaternion About(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);
    }
}
