namespace Fenwaith.Content;

/// <summary>
/// Moves the two legs of a walking robot. A foot on the ground goes back exactly as far as the robot goes on; the other one
/// swings forward meanwhile.
/// </summary>
internal sealed class Legs
{
    private const float Reach = 1.1f, Lift = 0.5f, Bob = 0.07f, ToeDown = 0.5f;

    /// <summary>From standing to full strides, and back, each second.</summary>
    private const float Readiness = 4, Settling = 2.5f;

    /// <summary>Share of a cycle at which the feet pass each other, one of them on the ground.</summary>
    private const float FeetTogether = 0.25f;

    /// <summary>Metres a second at which it makes no steps.</summary>
    private const float Slowest = 0.5f;

    private readonly Node _body;
    private readonly Leg[] _legs;
    private readonly float _scale;
    private float _phase, _stride;
    private Vector3 _place;

    public Legs(Node body, float scale)
    {
        _body = body;
        _scale = scale;
        _legs = [new(body, 1), new(body, 2)];
        // Whatever its drive is about: a copy comes to a stand later than its owner, and a wall holds who walks.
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

    /// <summary>Metres that the robot walks in two steps.</summary>
    private float Cycle => 4 * Reach * _scale;

    /// <summary>Pace for each km/h: at pace 1 it walks one cycle a second.</summary>
    public float PaceForSpeed => 1 / (3.6f * Cycle);

    private void Go()
    {
        var way = Vector3.Dot(_body.Position - _place, _body.Forward);
        _place = _body.Position;
        if (MathF.Abs(way) > Cycle) way = 0; // it has jumped
        var isWalking = MathF.Abs(way) > Slowest * Clock.Delta;
        if (!isWalking && _stride == 0) return;
        if (_stride == 0) _phase = FeetTogether;
        var before = MathF.Floor(2 * _phase);
        _phase += way / Cycle;
        var hasStepped = MathF.Floor(2 * _phase) != before;
        _phase -= MathF.Floor(_phase);
        Pose(Math.Clamp(_stride + Clock.Delta * (isWalking ? Readiness : -Settling), 0, 1));
        if (hasStepped) Stepped?.Invoke(_phase < 0.5f ? 0 : 1);
    }

    private void Pose(float stride)
    {
        _stride = stride;
        var bob = -Bob * _scale * stride * (1 + MathF.Cos(4 * MathF.PI * _phase)) / 2;
        _body.LocalPosition = _body.LocalPosition with { Y = bob };
        for (var i = 0; i < _legs.Length; i++)
        {
            var at = (_phase + i * 0.5f) % 1;
            var swing = Math.Max(at - 0.5f, 0) * 2;
            var ahead = swing == 0 ? 1 - 4 * at : -MathF.Cos(MathF.PI * swing);
            // It comes to rest one foot after the other, first the one in the air. Neither slides there.
            var share = Math.Clamp(swing == 0 ? 2 * stride : 2 * stride - 1, 0, 1);
            var lift = Math.Max(stride * MathF.Sin(MathF.PI * swing), MathF.Abs(ahead) * MathF.Sin(MathF.PI * share) / 2);
            _legs[i].PutFoot(lift * Lift * _scale - bob, share * ahead * Reach * _scale, lift * ToeDown);
        }
    }

    /// <summary>Thigh, shin and foot, each turning about its x axis; the knee points back.</summary>
    private sealed class Leg(Node body, int number)
    {
        private readonly Node _thigh = body.Find($"Thigh{number}")!;
        private readonly Node _shin = body.Find($"Shin{number}")!;
        private readonly Node _foot = body.Find($"Foot{number}")!;

        /// <param name="up">Metres from where the foot stands at rest, as is the next one.</param>
        public void PutFoot(float up, float ahead, float toeDown)
        {
            var (upper, lower) = (Flat(_shin.LocalPosition), Flat(_foot.LocalPosition));
            var (a, b) = (upper.Length(), lower.Length());
            var ankle = upper + lower + new Vector2(up, ahead);
            var distance = Math.Clamp(ankle.Length(), MathF.Abs(a - b) + 0.01f, a + b - 0.01f);
            var thigh = Angle(ankle) + MathF.Acos((a * a + distance * distance - b * b) / (2 * a * distance));
            var thighTurn = thigh - Angle(upper);
            var shinTurn = Angle(ankle - a * new Vector2(MathF.Cos(thigh), MathF.Sin(thigh))) - Angle(lower);
            Turn(_thigh, thighTurn);
            Turn(_shin, shinTurn - thighTurn);
            Turn(_foot, toeDown - shinTurn);
        }

        private static Vector2 Flat(Vector3 offset) => new(offset.Y, offset.Z);
        private static float Angle(Vector2 way) => MathF.Atan2(way.Y, way.X);
        private static void Turn(Node joint, float angle) => joint.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);
    }
}
