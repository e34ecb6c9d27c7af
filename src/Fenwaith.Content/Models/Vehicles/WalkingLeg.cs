namespace Fenwaith.Content;

/// <summary>
/// A robot's leg with thigh, shin and foot, each of which turns about its x axis. The knee points backwards. To reach sideways, the whole
/// leg tilts.
/// </summary>
internal sealed class WalkingLeg(Node body, int legNumber)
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
        // The thigh and the shin as seen from the right side, at rest: their height and their length forwards.
        var (restingThigh, restingShin) = (ToSideView(_shin.LocalPosition), ToSideView(_foot.LocalPosition));
        var ankle = restingThigh + restingShin + new Vector2(height, Offset.Y);
        var tilt = MathF.Atan2(Offset.X, -ankle.X);
        ankle.X /= MathF.Cos(tilt);
        var (thighAngle, shinAngle) = FindAngles(restingThigh.Length(), restingShin.Length(), ankle);
        var (thighRotation, shinRotation) = (thighAngle - GetAngle(restingThigh), shinAngle - GetAngle(restingShin));
        _thigh.LocalRotation = RotateAbout(Vector3.UnitZ, tilt) * RotateAbout(Vector3.UnitX, thighRotation);
        _shin.LocalRotation = RotateAbout(Vector3.UnitX, shinRotation - thighRotation);
        _foot.LocalRotation = RotateAbout(Vector3.UnitX, -shinRotation) * RotateAbout(Vector3.UnitZ, -tilt)
            * RotateAbout(Vector3.UnitY, _footYaw) * RotateAbout(Vector3.UnitX, toeAngle);
    }

    /// <summary>
    /// Returns the directions of the thigh and the shin in radians, with which the ankle reaches a point relative to the hip. If the point
    /// is out of reach, the leg is stretched or folded towards it.
    /// </summary>
    internal static (float ThighAngle, float ShinAngle) FindAngles(float thighLength, float shinLength, Vector2 ankle)
    {
        const float margin = 0.01f; // a leg is never quite straight, or it would jerk
        var distance = Math.Clamp(ankle.Length(), MathF.Abs(thighLength - shinLength) + margin, thighLength + shinLength - margin);
        // the law of cosines gives the angle at the hip between the thigh and the line to the ankle
        var hipAngle =
            MathF.Acos((thighLength * thighLength + distance * distance - shinLength * shinLength) / (2 * thighLength * distance));
        var thighAngle = GetAngle(ankle) + hipAngle;
        var knee = thighLength * new Vector2(MathF.Cos(thighAngle), MathF.Sin(thighAngle));
        return (thighAngle, GetAngle(ankle - knee));
    }

    private static Vector2 ToSideView(Vector3 offset) => new(offset.Y, offset.Z);
    private static float GetAngle(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);
    private static Quaternion RotateAbout(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);
}
