namespace Fenwaith.Content;

/// <summary>
/// The side view of a track: a belt around a large wheel at each end and the smaller road wheels between them.
/// Its points are vectors of z and y, in metres.
/// </summary>
internal sealed class TrackShape(float frontZ)
{
    public const float RearZ = -2.95f;
    public const float EndWheelRadius = 0.4f, RoadWheelRadius = 0.34f;
    public const int RoadWheelCount = 5;

    private const float Height = 1.12f, EndWheelHeight = Height - EndWheelRadius;
    private const float RoadWheelInset = 0.95f; // from the end of the track to the nearest hub

    private readonly Vector2 _frontRoadHub = new(frontZ - RoadWheelInset, RoadWheelRadius);
    private readonly Vector2 _rearRoadHub = new(RearZ + RoadWheelInset, RoadWheelRadius);

    public float Length { get; } = frontZ - RearZ;
    public Vector2 Centre { get; } = new((frontZ + RearZ) / 2, Height / 2);

    // the hubs of the large wheels
    public Vector2 FrontHub { get; } = new(frontZ - EndWheelRadius, EndWheelHeight);
    public Vector2 RearHub { get; } = new(RearZ + EndWheelRadius, EndWheelHeight);

    /// <param name="i">Index of the road wheel, from front to back.</param>
    public Vector2 GetRoadHub(int i) => Vector2.Lerp(_frontRoadHub, _rearRoadHub, i / (RoadWheelCount - 1f));

    /// <summary>Returns evenly spaced, counter-clockwise points along the belt.</summary>
    public Vector2[] GetOutline(int pointCount) => Geometry2D.ResampleOutline(GetBeltOutline(), pointCount);

    private ReadOnlySpan<Vector2> GetBeltOutline()
    {
        const int pointsPerWheel = 24;
        const float thickness = 0.05f;
        (Vector2 Hub, float Radius)[] wheels =
        [
            (FrontHub, EndWheelRadius), (RearHub, EndWheelRadius),
            (_frontRoadHub, RoadWheelRadius), (_rearRoadHub, RoadWheelRadius),
        ];
        Vector2[] wheelPoints = [.. wheels.SelectMany(static wheel =>
            Enumerable.Range(0, pointsPerWheel).Select(i => GetPoint(wheel.Hub, wheel.Radius + thickness, i)))];
        var hull = new Vector2[wheelPoints.Length * 2]; // FindConvexHull needs twice the space
        return hull.AsSpan(0, Geometry2D.FindConvexHull(wheelPoints, hull));

        static Vector2 GetPoint(Vector2 hub, float radius, int i)
        {
            var angle = i * MathF.Tau / pointsPerWheel;
            return hub + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
        }
    }

    /// <summary>Moves a point towards the centre of the track, or away from it if the distance is negative.</summary>
    public Vector2 MoveInwards(Vector2 point, float distance) => point + Vector2.Normalize(Centre - point) * distance;
}
