namespace Fenwaith.Content;

/// <summary>A robot's leg, whose knee points backwards. Its parts turn about their x axes.</summary>
internal sealed class WalkingLeg(Node body, int legNumber)
{
    private readonly Node _thigh = body.Find($"Thigh{legNumber}")!;
    private readonly Node _shin = body.Find($"Shin{legNumber}")!;
    private readonly Node _foot = body.Find($"Foot{legNumber}")!;
    private float _footYaw; // relative to the body, in radians; positive is to the right

    /// <summary>Offset of the foot from its resting position, in metres to the right and forwards.</summary>
    public Vector2 Offset { get; private set; }

    /// <summary>Metres from the centre of the body to the foot's resting position, measured to the right.</summary>
    private float SideOffset => _thigh.LocalPosition.X + _shin.LocalPosition.X + _foot.LocalPosition.X;

    /// <summary>Keeps the foot in place on the ground while the body moves and turns above it.</summary>
    public void KeepOnGround(Vector2 movement, float yawChange)
    {
        // the body turns by so little in one frame that the foot moves in a straight line, perpendicular to the line from the body
        var movementByTurn = yawChange * new Vector2(-Offset.Y, SideOffset + Offset.X);
        Offset += movementByTurn - movement;
        _footYaw -= yawChange;
    }

    /// <summary>Moves the foot through the air, towards the point ahead of the body where it will land.</summary>
    /// <param name="startProgress">Progress of the step before this frame: 0 at its beginning, and less than 1.</param>
    /// <param name="endProgress">Progress of the step after this frame, up to 1.</param>
    /// <param name="movement">Distance in metres that the body moves during half of the foot's time on the ground.</param>
    /// <param name="yawChange">Radians that the body turns in the same time.</param>
    public void SwingFoot(float startProgress, float endProgress, Vector2 movement, float yawChange)
    {
        // the part of the remaining way that the foot covers in this frame
        var fraction = 1 - GetRemainingFraction(endProgress) / GetRemainingFraction(startProgress);
        Offset = Vector2.Lerp(Offset, movement - new Vector2(0, yawChange * SideOffset), fraction);
        _footYaw = float.Lerp(_footYaw, yawChange, fraction);

        // the movement starts and ends smoothly
        static float GetRemainingFraction(float stepProgress) => (1 - stepProgress) * (1 - stepProgress) * (1 + 2 * stepProgress);
    }

    /// <summary>Turns all parts of the leg so that the foot is at its offset.</summary>
    /// <param name="height">Metres by which the foot is above its resting position.</param>
    /// <param name="toeAngle">Radians by which the toes point down.</param>
    public void PlaceFoot(float height, float toeAngle)
    {
        SideVector restingThigh = new(_shin.LocalPosition), restingShin = new(_foot.LocalPosition);
        var ankleHeight = restingThigh.Up + restingShin.Up + height; // relative to the hip, so negative
        var tilt = MathF.Atan2(Offset.X, -ankleHeight);
        var ankle = new SideVector(ankleHeight / MathF.Cos(tilt), restingThigh.Forward + restingShin.Forward + Offset.Y);
        var (thighAngle, shinAngle) = FindAngles(restingThigh.Length, restingShin.Length, ankle);
        var (thighRotation, shinRotation) = (thighAngle - restingThigh.Angle, shinAngle - restingShin.Angle);
        _thigh.LocalRotation = RotateAbout(Vector3.UnitZ, tilt) * RotateAbout(Vector3.UnitX, thighRotation);
        _shin.LocalRotation = RotateAbout(Vector3.UnitX, shinRotation - thighRotation);
        // undoes the rotations of the leg above it, so that the foot is level, and adds its own
        _foot.LocalRotation = RotateAbout(Vector3.UnitX, -shinRotation) * RotateAbout(Vector3.UnitZ, -tilt)
            * RotateAbout(Vector3.UnitY, _footYaw) * RotateAbout(Vector3.UnitX, toeAngle);
    }

    /// <summary>Returns the directions, in radians, in which the thigh and the shin lead from the hip to the ankle.</summary>
    internal static (float ThighAngle, float ShinAngle) FindAngles(float thighLength, float shinLength, SideVector ankle)
    {
        // a leg that can't reach the ankle is stretched or folded towards it, but never quite straight, or it would jerk
        const float margin = 0.01f;
        var distance = Math.Clamp(ankle.Length, MathF.Abs(thighLength - shinLength) + margin, thighLength + shinLength - margin);
        // the law of cosines gives the angle at the hip between the thigh and the line to the ankle
        var hipAngle =
            MathF.Acos((thighLength * thighLength + distance * distance - shinLength * shinLength) / (2 * thighLength * distance));
        var thighAngle = ankle.Angle + hipAngle;
        var knee = new SideVector(thighLength * MathF.Cos(thighAngle), thighLength * MathF.Sin(thighAngle));
        return (thighAngle, new SideVector(ankle.Up - knee.Up, ankle.Forward - knee.Forward).Angle);
    }

    private static Quaternion RotateAbout(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);

    internal readonly record struct SideVector(float Up, float Forward)
    {
        public SideVector(Vector3 offset) : this(offset.Y, offset.Z) { }
        public float Length => new Vector2(Up, Forward).Length();

        /// <summary>Angle in radians: 0 is straight up, and positive angles lean forwards.</summary>
        public float Angle => MathF.Atan2(Forward, Up);
    }
}
