namespace Fenwaith.Content;

/// <summary>Builds tanks, and half-tracks, which have two steered wheels in front of their tracks.</summary>
internal sealed class TrackedVehicleBuilder(VehicleDesign design, bool isLowDetail) : TurretVehicleBuilder(design, isLowDetail)
{
    /// <summary>Number of road wheels on each side.</summary>
    public const int RoadWheelCount = 5;

    /// <summary>Number of copies of a track's links, one for each step of the track's animation. Only one is visible at a time.</summary>
    public const int LinkPositionCount = 3;

    private const float TrackInnerX = 0.98f, TrackOuterX = 1.56f, TrackHeight = 1.12f, TrackRearZ = -2.95f;
    private const float EndWheelRadius = 0.4f, RoadWheelRadius = 0.34f;

    /// <summary>Distance from the end of a track to the hub of the nearest road wheel.</summary>
    private const float RoadWheelInset = 0.95f;

    /// <summary>Height of the deck on which the turret turns.</summary>
    private const float DeckHeight = 1.74f;

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(AddRunningGear);
        AddHull();
        AddGrille(new(0, 1.62f, -2.1f), new(1.7f, 0.16f, 0.9f), 5);
        AddEngine(new(0, 1.12f, -2.9f), new(1.1f, 0.46f, 0.7f), jetCount: 2);
        if (Design.Tier >= 5)
            Mesh.WithMirroredCopy(() => UseSecondaryPaint().AddBox(new(1.14f, 1.62f, -2.15f), new(0.4f, 0.34f, 0.95f), 0.05f));
        AddTurretRing(new(0, DeckHeight, -0.2f), bottom: 1.6f, radius: 0.86f, height: 0.14f, sideCount: 12);
        AddTurret(new(0, DeckHeight, -0.3f), size: new Vector3(2.06f, 0.7f, 2.7f) * (0.86f + 0.14f * Design.TierFraction),
            calibre: 0.11f + 0.02f * Design.TierFraction, gunLength: 3.0f + 0.5f * Design.TierFraction);
    }

    protected override void AddLuggage(LuggageBuilder luggage)
    {
        luggage.AttachToBack(0, 1.5f, () => luggage.AddBackLuggage(1.4f));
        // on large tanks, luggage hangs on the armour skirts
        var sideHeight = Design.IsLarge ? 1 : Design.Nation switch { 1 => 1.28f, 2 => 1.43f, _ => 1.4f };
        foreach (var side in LuggageBuilder.SideSigns)
        {
            luggage.AttachToSide(side, sideHeight, Design.IsLarge ? -0.55f : -0.15f, () => luggage.AddSideLuggage(1.6f));
            luggage.AttachToBack(side * 1.3f, 0.98f, () => luggage.AddMark(0.44f)); // marks on the mudguards
            if (Design.IsLarge) luggage.AttachFromAbove(side * 1.14f, -2.15f, () => luggage.AddStrap(0.95f));
        }
    }

    /// <summary>Adds the track of one side with its mudguard, and the front wheel of a half-track.</summary>
    private void AddRunningGear()
    {
        AddTrack(frontZ: Design.IsHalfTrack ? 1.7f : -TrackRearZ);
        if (Design.IsHalfTrack) AddFrontWheel();
        UseSecondaryPaint();
        if (IsLowDetail) Mesh.AddBox(new(1.3f, 0.98f, 0), new(0.7f, 0.5f, 5.9f), taper: 0.96f);
        else
            Mesh.AddPlate(0.96f, 1.64f, 0.03f,
                new(3.1f, 0.86f), new(3.12f, 0.92f), new(2.72f, 1.22f), new(-2.72f, 1.22f),
                new(-3.16f, 0.8f), new(-3.12f, 0.74f), new(-2.7f, 1.14f), new(2.7f, 1.14f));
    }

    private void AddFrontWheel()
    {
        const float radius = 0.54f, z = 2.4f;
        Mesh.WithUndersides(() => AddWheel(new(1.27f, radius, z), radius, 0.46f, "Front"));
        AddHalfAxle(new(0.8f, radius, z), 0.7f);
    }

    private void AddHull()
    {
        UseSecondaryPaint().AddHull(
            new(2.7f, 0.98f, 0.62f, 1.1f, 0.1f),
            new(2.1f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.4f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.85f, 0.98f, 0.7f, 1.1f, 0.1f));
        AddMainBody(new(0, 1.38f, -0.1f), new(3.24f, 0.56f, 5.7f), sharpness: 0.9f);
        Mesh.WithMirroredCopy(() =>
        {
            if (Design.Tier >= 4 && !Design.IsHalfTrack) AddSkirt();
            if (Design.Tier >= 8) Mesh.UsePaint(Paints.Accent).AddBox(new(1.74f, 1.12f, 1.75f), new(0.05f, 0.12f, 0.9f));
            // this lamp sticks out a little in front of nation 3's blunt hull
            Mesh.UseGlow(VehiclePaints.Headlight, 0.85f).AddBox(new(1.16f, 1.26f, 2.72f), new(0.26f, 0.12f, 0.14f));
            AddSideLamp(new(1.24f, 1.34f, -2.98f), new(0.4f, 0.1f, 0.06f), new(0, 0, 0.3f));
        });
    }

    /// <summary>Adds armour plates that cover the outer side of a track. Seen from far away, they are a single plate.</summary>
    private void AddSkirt()
    {
        const float x = 1.68f, y = 0.98f, thickness = 0.1f, height = 0.56f;
        if (IsLowDetail)
        {
            UsePaint(Paints.Main.Shade(0.95f)).AddBox(new(x, y, 0.02f), new(thickness, height, 4.5f));
            return;
        }
        for (var i = 0; i < 4; i++)
            UsePaint(i % 2 == 0 ? Paints.Main : Paints.Main.Shade(0.9f))
                .AddBox(new(x, y, 1.75f - i * 1.15f), new(thickness, height, 1.09f), 0.05f);
    }

    /// <summary>Adds a track around a row of road wheels. Seen from the side, it is a flat loop.</summary>
    private void AddTrack(float frontZ)
    {
        const float endWheelHeight = TrackHeight - EndWheelRadius;
        Vector2 frontHub = new(frontZ - EndWheelRadius, endWheelHeight), rearHub = new(TrackRearZ + EndWheelRadius, endWheelHeight);
        Vector2 firstRoadHub = new(frontZ - RoadWheelInset, RoadWheelRadius);
        Vector2 lastRoadHub = new(TrackRearZ + RoadWheelInset, RoadWheelRadius);
        // an even number, because two kinds of links alternate
        var linkCount = 2 * (int)MathF.Round((frontZ - TrackRearZ) * (IsLowDetail ? 0.85f : 2.05f));
        var outline = GetBeltOutline(
            [(frontHub, EndWheelRadius), (rearHub, EndWheelRadius), (firstRoadHub, RoadWheelRadius), (lastRoadHub, RoadWheelRadius)],
            LinkPositionCount * linkCount);
        var centre = new Vector2((frontZ + TrackRearZ) / 2, TrackHeight / 2);
        AddLinks(outline, centre);
        AddTrackFilling([.. outline.Where(static (_, i) => i % LinkPositionCount == 0)], centre);
        foreach (var hub in new[] { frontHub, rearHub }) AddTrackWheel(ToVector3(hub, TrackOuterX), EndWheelRadius - 0.08f);
        for (var i = 0; i < RoadWheelCount; i++)
        {
            var z = float.Lerp(firstRoadHub.X, lastRoadHub.X, i / (RoadWheelCount - 1f));
            AddRoadWheel(new(TrackOuterX, RoadWheelRadius, z));
        }
    }

    /// <summary>Adds the links of a track, with one copy for each step of the track's animation.</summary>
    /// <param name="outline">Points along the track, <see cref="LinkPositionCount"/> for each link, counter-clockwise in the (z, y)
    /// plane.</param>
    private void AddLinks(Vector2[] outline, Vector2 centre)
    {
        const float depth = 0.13f;
        var previousJoint = Mesh.Joint;
        for (var linkPosition = 0; linkPosition < LinkPositionCount; linkPosition++)
        {
            Mesh.Joint = AddJoint("Track", BodyJoint, new((TrackInnerX + TrackOuterX) / 2, centre.Y, centre.X));
            for (var i = 0; i < outline.Length / LinkPositionCount; i++)
            {
                // Each step moves the links by a fraction of the distance to the next link of the same kind, so that the animation repeats
                // seamlessly.
                var startIndex = i * LinkPositionCount + 2 * (LinkPositionCount - linkPosition);
                var endIndex = startIndex + LinkPositionCount;
                AddLink(outline[startIndex % outline.Length], outline[endIndex % outline.Length], isRaised: i % 2 == 0);
            }
        }
        Mesh.Joint = previousJoint;

        void AddLink(Vector2 start, Vector2 end, bool isRaised)
        {
            var outerX = TrackOuterX + (isRaised ? 0.025f : 0);
            Mesh.UsePaint(isRaised ? VehiclePaints.Gunmetal : VehiclePaints.Rubber);
            Mesh.AddQuad(ToVector3(start, TrackInnerX), ToVector3(end, TrackInnerX), ToVector3(end, outerX), ToVector3(start, outerX));
            Mesh.AddQuad(ToVector3(start, outerX), ToVector3(end, outerX), ToVector3(MoveTowards(centre, end, depth), outerX),
                ToVector3(MoveTowards(centre, start, depth), outerX));
        }
    }

    /// <summary>
    /// Adds dark surfaces that close the gap behind the wheels. Otherwise, the outline that highlights the vehicle would show through it.
    /// </summary>
    private void AddTrackFilling(Vector2[] outline, Vector2 centre)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        // The outer surface is slightly smaller than the track and the inner one slightly larger, so that no light shines through.
        Vector3[] outerPoints = [.. outline.Select(point => ToVector3(MoveTowards(centre, point, 0.05f), TrackOuterX - 0.05f))];
        Vector3[] innerPoints = [.. outline.Select(point => ToVector3(MoveTowards(centre, point, -0.04f), TrackInnerX))];
        for (var i = 1; i + 1 < outline.Length; i++)
        {
            Mesh.AddTriangle(outerPoints[0], outerPoints[i], outerPoints[i + 1]);
            Mesh.AddTriangle(innerPoints[0], innerPoints[i + 1], innerPoints[i]);
        }
    }

    /// <param name="hub">Centre of the wheel, on the outer side of the track.</param>
    private void AddRoadWheel(Vector3 hub)
    {
        var previousJoint = Mesh.Joint;
        Mesh.Joint = AddJoint("Wheel", BodyJoint, hub with { X = TrackOuterX - 0.05f });
        AddTrackWheel(hub, RoadWheelRadius - 0.03f);
        if (!IsLowDetail) AddHubHoles(hub with { X = TrackOuterX + 0.015f });
        Mesh.Joint = previousJoint;
    }

    /// <param name="hub">Centre of the wheel, on the outer side of the track.</param>
    private void AddTrackWheel(Vector3 hub, float radius)
    {
        Mesh.UsePaint(Paints.Secondary);
        if (IsLowDetail) Mesh.AddDisc(hub with { X = hub.X - 0.03f }, Vector3.UnitX, radius, 6);
        else
            Mesh.AddLathe(hub with { X = hub.X - 0.05f }, Vector3.UnitX, 7, i => i == 0 ? null : Paints.Light.Shade(0.85f),
                new(0, radius), new(0.03f, radius * 0.66f), new(0.1f, radius * 0.4f));
    }

    /// <summary>Adds holes to a wheel, which show that it is turning.</summary>
    private void AddHubHoles(Vector3 hub)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < 5; i++)
        {
            var angle = i * MathF.Tau / 5;
            Mesh.AddDisc(hub + 0.19f * new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), Vector3.UnitX, 0.05f, 4);
        }
    }

    /// <summary>Returns the outline of a belt around some wheels, divided into equal steps.</summary>
    private static Vector2[] GetBeltOutline(List<(Vector2 Centre, float Radius)> wheels, int stepCount)
    {
        const int pointsPerWheel = 24;
        Vector2[] wheelPoints = [.. wheels.SelectMany(static wheel =>
            Enumerable.Range(0, pointsPerWheel).Select(i => GetPoint(wheel.Centre, wheel.Radius + 0.05f, i)))];
        var hull = new Vector2[wheelPoints.Length * 2];
        return Geometry2D.ResampleOutline(hull.AsSpan(0, Geometry2D.FindConvexHull(wheelPoints, hull)), stepCount);

        static Vector2 GetPoint(Vector2 centre, float radius, int pointIndex)
        {
            var angle = pointIndex * MathF.Tau / pointsPerWheel;
            return centre + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
        }
    }

    private static Vector3 ToVector3(Vector2 point, float x) => new(x, point.Y, point.X);

    private static Vector2 MoveTowards(Vector2 target, Vector2 point, float distance) =>
        point + Vector2.Normalize(target - point) * distance;
}
