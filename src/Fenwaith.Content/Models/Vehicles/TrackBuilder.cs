namespace Fenwaith.Content;

/// <summary>Builds the links and wheels of the track on the right side. Points of its side view consist of z and y.</summary>
internal sealed class TrackBuilder(VehicleBuilder vehicle, float frontZ)
{
    /// <summary>Steps of the track's animation. Each has its own copy of all links, and one is visible.</summary>
    private const int AnimationStepCount = 3;

    private const float InnerX = 0.98f, OuterX = 1.56f;
    private const int LinkKindCount = 2; // raised and flat links alternate

    private readonly TrackShape _shape = new(frontZ);

    private MeshBuilder Mesh => vehicle.Mesh;

    public void AddTrack()
    {
        var outline = GetLinkOutline();
        for (var step = 0; step < AnimationStepCount; step++)
        {
            var pivot = ToVector3(_shape.Centre, (InnerX + OuterX) / 2);
            vehicle.AddMovingPart(JointKind.Track, pivot, () => AddLinks(outline, step), isHidden: step > 0);
        }
        Vector2[] restingLinkPoints = [.. outline.Where(static (_, i) => i % AnimationStepCount == 0)];
        AddFilling(restingLinkPoints);
        foreach (var hub in new[] { _shape.FrontHub, _shape.RearHub }) AddWheel(hub, TrackShape.EndWheelRadius - 0.08f);
        for (var i = 0; i < TrackShape.RoadWheelCount; i++) AddRoadWheel(_shape.GetRoadHub(i));
    }

    /// <summary>Returns points along the track: one per link and animation step.</summary>
    private Vector2[] GetLinkOutline()
    {
        var pairsPerMetre = vehicle.IsLowDetail ? 0.85f : 2.05f; // a pair is one link of each kind
        var linkCount = LinkKindCount * (int)MathF.Round(_shape.Length * pairsPerMetre);
        return _shape.GetOutline(AnimationStepCount * linkCount);
    }

    /// <summary>
    /// Adds all links, as they look at one step of the animation. In all steps together, each link moves to the place of
    /// the next link of its own kind, so that the animation repeats seamlessly. That is two links in three steps.
    /// </summary>
    private void AddLinks(Vector2[] outline, int step)
    {
        const int pointsPerLink = AnimationStepCount;
        const int pointsPerStep = LinkKindCount * pointsPerLink / AnimationStepCount;
        // decreases from step to step, because links move against the outline's direction
        var movedPoints = pointsPerStep * (AnimationStepCount - step);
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
        Mesh.AddQuad(ToVector3(start, outerX), ToVector3(end, outerX), ToVector3(_shape.MoveInwards(end, depth), outerX),
            ToVector3(_shape.MoveInwards(start, depth), outerX));
    }

    /// <summary>Adds dark surfaces behind the wheels. Outlines of vehicles would show through the gap.</summary>
    private void AddFilling(Vector2[] outline)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        // The outer surface is slightly smaller than the track and the inner one slightly larger, so that no light shines through.
        Vector3[] outerPoints = [.. outline.Select(point => ToVector3(_shape.MoveInwards(point, 0.05f), OuterX - 0.05f))];
        Vector3[] innerPoints = [.. outline.Select(point => ToVector3(_shape.MoveInwards(point, -0.04f), InnerX))];
        for (var i = 1; i + 1 < outline.Length; i++)
        {
            Mesh.AddTriangle(outerPoints[0], outerPoints[i], outerPoints[i + 1]);
            Mesh.AddTriangle(innerPoints[0], innerPoints[i + 1], innerPoints[i]);
        }
    }

    /// <summary>Adds a wheel that turns while the vehicle drives. The larger ones at the ends don't.</summary>
    private void AddRoadWheel(Vector2 hub) => vehicle.AddMovingPart(JointKind.Wheel, ToVector3(hub, OuterX - 0.05f), () =>
    {
        AddWheel(hub, TrackShape.RoadWheelRadius - 0.03f);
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
}
