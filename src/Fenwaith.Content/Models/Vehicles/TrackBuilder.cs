namespace Fenwaith.Content;

/// <summary>Builds the track of one side around its wheels. Seen from the side, it is a flat loop.</summary>
/// <param name="frontZ">Z coordinate of the front end of the track.</param>
internal sealed class TrackBuilder(VehicleBuilder vehicle, float frontZ)
{
    /// <summary>Number of road wheels on each side.</summary>
    public const int RoadWheelCount = 5;

    /// <summary>Number of copies of a track's links, one for each step of the track's animation. Only one is visible at a time.</summary>
    public const int LinkPositionCount = 3;

    public const float RearZ = -2.95f;
    private const float InnerX = 0.98f, OuterX = 1.56f, Height = 1.12f;
    private const float EndWheelRadius = 0.4f, EndWheelHeight = Height - EndWheelRadius, RoadWheelRadius = 0.34f;

    /// <summary>Distance from the end of a track to the hub of the nearest road wheel.</summary>
    private const float RoadWheelInset = 0.95f;

    // The centres of the wheels as seen from the side: z and y.
    private readonly Vector2 _frontHub = new(frontZ - EndWheelRadius, EndWheelHeight);
    private readonly Vector2 _rearHub = new(RearZ + EndWheelRadius, EndWheelHeight);
    private readonly Vector2 _firstRoadHub = new(frontZ - RoadWheelInset, RoadWheelRadius);
    private readonly Vector2 _lastRoadHub = new(RearZ + RoadWheelInset, RoadWheelRadius);
    private readonly Vector2 _centre = new((frontZ + RearZ) / 2, Height / 2);
    private readonly float _length = frontZ - RearZ;

    private MeshBuilder Mesh => vehicle.Mesh;

    public void AddTrack()
    {
        // an even number, because two kinds of links alternate
        var linkCount = 2 * (int)MathF.Round(_length * (vehicle.IsLowDetail ? 0.85f : 2.05f));
        var outline = Geometry2D.ResampleOutline(GetBeltOutline(), LinkPositionCount * linkCount);
        for (var position = 0; position < LinkPositionCount; position++)
            vehicle.WithJoint(JointKind.Track, new((InnerX + OuterX) / 2, _centre.Y, _centre.X), () => AddLinks(outline, position),
                isHidden: position > 0);
        AddFilling([.. outline.Where(static (_, i) => i % LinkPositionCount == 0)]);
        foreach (var hub in new[] { _frontHub, _rearHub }) AddWheel(hub, EndWheelRadius - 0.08f);
        for (var i = 0; i < RoadWheelCount; i++)
            AddRoadWheel(new(float.Lerp(_firstRoadHub.X, _lastRoadHub.X, i / (RoadWheelCount - 1f)), RoadWheelRadius));
    }

    /// <summary>Returns the outline of a belt that is stretched around the wheels.</summary>
    private ReadOnlySpan<Vector2> GetBeltOutline()
    {
        const int pointsPerWheel = 24;
        const float thickness = 0.05f;
        (Vector2 Hub, float Radius)[] wheels =
        [
            (_frontHub, EndWheelRadius), (_rearHub, EndWheelRadius),
            (_firstRoadHub, RoadWheelRadius), (_lastRoadHub, RoadWheelRadius),
        ];
        Vector2[] wheelPoints = [.. wheels.SelectMany(static wheel =>
            Enumerable.Range(0, pointsPerWheel).Select(i => GetPoint(wheel.Hub, wheel.Radius + thickness, i)))];
        var hull = new Vector2[wheelPoints.Length * 2];
        return hull.AsSpan(0, Geometry2D.FindConvexHull(wheelPoints, hull));

        static Vector2 GetPoint(Vector2 hub, float radius, int i)
        {
            var angle = i * MathF.Tau / pointsPerWheel;
            return hub + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
        }
    }

    /// <summary>Adds all links, as they look at one step of the track's animation.</summary>
    /// <param name="outline">Points along the track, <see cref="LinkPositionCount"/> for each link, counter-clockwise in the (z, y)
    /// plane.</param>
    private void AddLinks(Vector2[] outline, int linkPosition)
    {
        for (var i = 0; i < outline.Length / LinkPositionCount; i++)
        {
            // Each step moves the links by a fraction of the distance to the next link of the same kind, so that the animation repeats
            // seamlessly.
            var startIndex = i * LinkPositionCount + 2 * (LinkPositionCount - linkPosition);
            var endIndex = startIndex + LinkPositionCount;
            AddLink(outline[startIndex % outline.Length], outline[endIndex % outline.Length], isRaised: i % 2 == 0);
        }
    }

    private void AddLink(Vector2 start, Vector2 end, bool isRaised)
    {
        const float depth = 0.13f, raisedHeight = 0.025f;
        var outerX = OuterX + (isRaised ? raisedHeight : 0);
        Mesh.UsePaint(isRaised ? VehiclePaints.Gunmetal : VehiclePaints.Rubber);
        Mesh.AddQuad(ToVector3(start, InnerX), ToVector3(end, InnerX), ToVector3(end, outerX), ToVector3(start, outerX));
        Mesh.AddQuad(ToVector3(start, outerX), ToVector3(end, outerX), ToVector3(MoveInwards(end, depth), outerX),
            ToVector3(MoveInwards(start, depth), outerX));
    }

    /// <summary>
    /// Adds dark surfaces that close the gap behind the wheels. Otherwise, the outline that highlights the vehicle would show through it.
    /// </summary>
    private void AddFilling(Vector2[] outline)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        // The outer surface is slightly smaller than the track and the inner one slightly larger, so that no light shines through.
        Vector3[] outerPoints = [.. outline.Select(point => ToVector3(MoveInwards(point, 0.05f), OuterX - 0.05f))];
        Vector3[] innerPoints = [.. outline.Select(point => ToVector3(MoveInwards(point, -0.04f), InnerX))];
        for (var i = 1; i + 1 < outline.Length; i++)
        {
            Mesh.AddTriangle(outerPoints[0], outerPoints[i], outerPoints[i + 1]);
            Mesh.AddTriangle(innerPoints[0], innerPoints[i + 1], innerPoints[i]);
        }
    }

    private void AddRoadWheel(Vector2 hub) => vehicle.WithJoint(JointKind.Wheel, ToVector3(hub, OuterX - 0.05f), () =>
    {
        AddWheel(hub, RoadWheelRadius - 0.03f);
        if (!vehicle.IsLowDetail) AddHubHoles(ToVector3(hub, OuterX + 0.015f));
    });

    private void AddWheel(Vector2 hub, float radius)
    {
        Mesh.UsePaint(vehicle.Paints.Secondary);
        if (vehicle.IsLowDetail) Mesh.AddDisc(ToVector3(hub, OuterX - 0.03f), Vector3.UnitX, radius, 6);
        else
            Mesh.AddLathe(ToVector3(hub, OuterX - 0.05f), Vector3.UnitX, 7, ring => ring == 0 ? null : vehicle.Paints.Light.Shade(0.85f),
                new(0, radius), new(0.03f, radius * 0.66f), new(0.1f, radius * 0.4f));
    }

    /// <summary>Adds holes to a wheel, which show that it is turning.</summary>
    private void AddHubHoles(Vector3 hub)
    {
        const int count = 5;
        const float distance = 0.19f, radius = 0.05f;
        Mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < count; i++)
        {
            var angle = i * MathF.Tau / count;
            Mesh.AddDisc(hub + distance * new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), Vector3.UnitX, radius, 4);
        }
    }

    private static Vector3 ToVector3(Vector2 point, float x) => new(x, point.Y, point.X);

    /// <summary>Moves a point towards the centre of the track.</summary>
    private Vector2 MoveInwards(Vector2 point, float distance) => point + Vector2.Normalize(_centre - point) * distance;
}
