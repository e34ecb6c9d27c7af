namespace Fenwaith.Content;

/// <summary>
/// Builds the track on the right side of a vehicle: a belt of links around a large wheel at each end and the road wheels between them.
/// Points of its side view are vectors of z and y.
/// </summary>
internal sealed class TrackBuilder(VehicleBuilder vehicle, float frontZ)
{
    public const int RoadWheelCount = 5;

    /// <summary>Number of steps of the track's animation. There is a copy of all links for each step, and one copy is visible.</summary>
    public const int AnimationStepCount = 3;

    public const float RearZ = -2.95f;
    private const float InnerX = 0.98f, OuterX = 1.56f, Height = 1.12f;
    private const int LinkKindCount = 2; // raised and flat links alternate

    // the wheels at both ends, which are higher than the road wheels between them
    private const float EndWheelRadius = 0.4f, EndWheelHeight = Height - EndWheelRadius;

    private const float RoadWheelRadius = 0.34f;
    private const float RoadWheelInset = 0.95f; // from the end of the track to the nearest hub

    private readonly Vector2 _frontHub = new(frontZ - EndWheelRadius, EndWheelHeight);
    private readonly Vector2 _rearHub = new(RearZ + EndWheelRadius, EndWheelHeight);
    private readonly Vector2 _frontRoadHub = new(frontZ - RoadWheelInset, RoadWheelRadius);
    private readonly Vector2 _rearRoadHub = new(RearZ + RoadWheelInset, RoadWheelRadius);
    private readonly Vector2 _centre = new((frontZ + RearZ) / 2, Height / 2);

    private MeshBuilder Mesh => vehicle.Mesh;

    public void AddTrack()
    {
        var outline = GetLinkOutline();
        for (var step = 0; step < AnimationStepCount; step++)
            vehicle.AddMovingPart(JointKind.Track, ToVector3(_centre, (InnerX + OuterX) / 2), () => AddLinks(outline, step),
                isHidden: step > 0);
        Vector2[] restingLinkPoints = [.. outline.Where(static (_, i) => i % AnimationStepCount == 0)];
        AddFilling(restingLinkPoints);
        foreach (var hub in new[] { _frontHub, _rearHub }) AddWheel(hub, EndWheelRadius - 0.08f);
        for (var i = 0; i < RoadWheelCount; i++) AddRoadWheel(Vector2.Lerp(_frontRoadHub, _rearRoadHub, i / (RoadWheelCount - 1f)));
    }

    /// <summary>Returns evenly spaced, counter-clockwise points along the track: one per link and animation step.</summary>
    private Vector2[] GetLinkOutline()
    {
        var pairsPerMetre = vehicle.IsLowDetail ? 0.85f : 2.05f; // a pair is one link of each kind
        var linkCount = LinkKindCount * (int)MathF.Round((frontZ - RearZ) * pairsPerMetre);
        return Geometry2D.ResampleOutline(GetBeltOutline(), AnimationStepCount * linkCount);
    }

    private ReadOnlySpan<Vector2> GetBeltOutline()
    {
        const int pointsPerWheel = 24;
        const float thickness = 0.05f;
        (Vector2 Hub, float Radius)[] wheels =
        [
            (_frontHub, EndWheelRadius), (_rearHub, EndWheelRadius),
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

    /// <summary>
    /// Adds all links, as they look at one step of the animation. In all steps together, each link moves to the place of the next link of
    /// its own kind, so that the animation repeats seamlessly.
    /// </summary>
    private void AddLinks(Vector2[] outline, int step)
    {
        const int pointsPerLink = AnimationStepCount;
        const int pointsPerStep = LinkKindCount * pointsPerLink / AnimationStepCount;
        var movedPoints = pointsPerStep * (AnimationStepCount - step); // decreases, because links move against the outline's direction
        for (var i = 0; i < outline.Length / pointsPerLink; i++)
        {
            var startIndex = i * pointsPerLink + movedPoints;
            var endIndex = startIndex + pointsPerLink;
            AddLink(outline[startIndex % outline.Length], outline[endIndex % outline.Length], isRaised: i % LinkKindCount == 0);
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

    /// <summary>Adds dark surfaces behind the wheels. The outline around a highlighted vehicle would show through the gap.</summary>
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

    /// <summary>Adds a wheel that turns while the vehicle drives. The larger ones at the ends don't.</summary>
    private void AddRoadWheel(Vector2 hub) => vehicle.AddMovingPart(JointKind.Wheel, ToVector3(hub, OuterX - 0.05f), () =>
    {
        AddWheel(hub, RoadWheelRadius - 0.03f);
        if (!vehicle.IsLowDetail) AddHubHoles(ToVector3(hub, OuterX + 0.015f));
    });

    private void AddWheel(Vector2 hub, float radius)
    {
        Mesh.UsePaint(vehicle.Paints.Secondary);
        if (vehicle.IsLowDetail)
        {
            Mesh.AddDisc(ToVector3(hub, OuterX - 0.03f), Vector3.UnitX, radius, sideCount: 6);
            return;
        }
        var hubColor = vehicle.Paints.Light.Shade(0.85f);
        Mesh.AddLathe(ToVector3(hub, OuterX - 0.05f), Vector3.UnitX, sideCount: 7,
            new Ring(Distance: 0, Radius: radius), new(0.03f, radius * 0.66f, hubColor), new(0.1f, radius * 0.4f));
    }

    private void AddHubHoles(Vector3 hub)
    {
        const int count = 5;
        const float distance = 0.19f, radius = 0.05f;
        Mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < count; i++)
        {
            var angle = i * MathF.Tau / count;
            Mesh.AddDisc(hub + distance * new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), Vector3.UnitX, radius, sideCount: 4);
        }
    }

    private static Vector3 ToVector3(Vector2 point, float x) => new(x, point.Y, z: point.X);

    /// <summary>Moves a point towards the centre of the track, or away from it if the distance is negative.</summary>
    private Vector2 MoveInwards(Vector2 point, float distance) => point + Vector2.Normalize(_centre - point) * distance;
}
