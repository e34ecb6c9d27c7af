namespace Fenwaith.Content;

/// <summary>Builds robots that roll on a ball. A fork holds the ball, and a bridge above it carries the turret.</summary>
internal sealed class RollingRobotBuilder(VehicleDesign design, bool isLowDetail) : TurretVehicleBuilder(design, isLowDetail)
{
    private const float BallRadius = 1.42f;
    // Half of the width of the tread. The caps of the ball begin at its edges.
    private const float TreadHalfWidth = 0.5f;

    private const float BridgeHeight = BallRadius + 1.62f;
    private const float TurretHeight = BallRadius + 1.82f;
    private const float TurretAxisZ = 0.14f;
    private static readonly Vector3 _ballCentre = new(0, BallRadius, 0), _engineCentre = new(0, BallRadius + 1.05f, -1.5f);

    protected override void AddParts()
    {
        AddMovingPart(JointKind.Ball, _ballCentre, () =>
        {
            AddTread();
            Mesh.WithMirroredCopy(AddBallCap);
        });
        Mesh.WithMirroredCopy(AddForkSide);
        UseMainPaint().AddBox(new(0, BridgeHeight, TurretAxisZ), new(2.6f, 0.24f, 1.0f), bevel: 0.07f); // bridge
        Mesh.WithMirroredCopy(() => // struts from the bridge to the engine behind it
            AddLimb(new(0.3f, BridgeHeight, -0.2f), _engineCentre with { X = 0.3f }, width: 0.22f, depth: 0.22f, taper: 1));
        AddEngine(_engineCentre, new(0.9f, 0.5f, 0.6f), jetCount: 2);
        AddTurretRing(new(0, TurretHeight, TurretAxisZ), bottom: BallRadius + 1.72f, radius: 0.5f, height: 0.12f);
        AddTurret(new(0, TurretHeight, 0.1f), size: new Vector3(1.5f, 0.62f, 1.75f) * (0.92f + 0.12f * Design.TierFraction),
            barrelRadius: 0.085f + 0.015f * Design.TierFraction, gunLength: 1.5f + 0.4f * Design.TierFraction);
    }

    protected override void AddDetails(VehicleSurface surface, SurfaceDetails details)
    {
        foreach (var side in SurfaceDetails.SideSigns)
        {
            // on the back of the fork
            surface.BuildOnSurface(new(side * 0.94f, 2.75f, -0.12f), normal: -Vector3.UnitZ,
                () => Design.Style.AddBackLuggage(details, width: 0.56f));
            surface.AttachToBack(x: side * 0.85f, y: 3, () => details.AddBars(height: 0.15f));
            surface.AttachToSide(side, y: 2.6f, z: 0.1f, () => details.AddEmblem(size: 0.45f));
        }
    }

    private void AddTread()
    {
        const float innerRadius = 0.9f; // the inner edge is hidden inside the ball
        // radius in the grooves and at the edges, relative to the radius of the ball
        const float grooveFactor = 0.955f, edgeFactor = 0.96f;
        var ribCount = IsLowDetail ? 12 : 22;
        for (var i = 0; i < ribCount; i++)
        {
            var isGroove = i % 2 == 1;
            var radius = BallRadius * (isGroove ? grooveFactor : 1);
            Mesh.UsePaint(isGroove ? VehiclePaints.Rubber : VehiclePaints.Gunmetal)
                .AddLoft([GetOutline(i * MathF.Tau / ribCount, radius), GetOutline((i + 1) * MathF.Tau / ribCount, radius)]);
        }

        // returns the outline of a strip across the tread
        static Vector3[] GetOutline(float angle, float radius) =>
        [
            GetPoint(angle, -TreadHalfWidth, radius * edgeFactor),
            GetPoint(angle, 0, radius),
            GetPoint(angle, TreadHalfWidth, radius * edgeFactor),
            GetPoint(angle, TreadHalfWidth, innerRadius),
            GetPoint(angle, -TreadHalfWidth, innerRadius),
        ];

        static Vector3 GetPoint(float angle, float x, float radius) =>
            new(x, BallRadius + MathF.Cos(angle) * radius, MathF.Sin(angle) * radius);
    }

    private void AddBallCap() => UseMainPaint().AddLathe(_ballCentre with { X = TreadHalfWidth }, Vector3.UnitX, GetSideCount(16),
        new Ring(Distance: -0.1f, Radius: 1.2f), new(0.05f, 1.24f, Paints.Light),
        new(0.16f, 1.12f), new(0.42f, 0.86f, Paints.Secondary), new(0.6f, 0.5f));

    /// <summary>Adds the right side of the fork: a bearing with a lamp, and a plate up to the bridge.</summary>
    private void AddForkSide()
    {
        UseSecondaryPaint().AddLathe(_ballCentre with { X = 1.02f }, Vector3.UnitX, GetSideCount(12),
            new Ring(0, 0.5f), new(0.3f, 0.5f), new(0.4f, 0.38f));
        Mesh.UseTintedGlow().AddLathe(_ballCentre with { X = 1.4f }, Vector3.UnitX, sideCount: 8, new Ring(0, 0.22f), new(0.05f, 0.2f));
        UseMainPaint().AddPlate(startX: 1.12f, endX: 1.36f, chamfer: 0.05f,
            new SidePoint(Z: -0.36f, Y: BallRadius - 0.1f), new(-0.3f, BallRadius + 1.2f), new(-0.1f, BallRadius + 1.66f),
            new(0.5f, BallRadius + 1.66f), new(0.6f, BallRadius + 1.3f), new(0.36f, BallRadius - 0.1f));
    }
}
