namespace Fenwaith.Content;

/// <summary>Builds flying vehicles with two to six rotors.</summary>
internal sealed class FlyingVehicleBuilder(VehicleDesign design, bool isLowDetail) : VehicleBuilder(design, isLowDetail)
{
    private static readonly Vector3 _gunPivot = new(0, 0.3f, 1.2f);

    protected override void AddParts()
    {
        AddFuselage();
        Mesh.WithMirroredCopy(() =>
        {
            AddRotors();
            RocketBoxes.AddBox(this, new(0.72f, 0.42f, 0.25f), 0.46f + 0.14f * Design.TierFraction);
            AddTailFin();
        });
        AddEngine(new(0, 0.68f, -2.2f), new(0.66f, 0.56f, 0.8f), jetCount: 1);
        AddGun();
    }

    protected override void AddDetails(VehicleSurface surface, SurfaceDetails details)
    {
        surface.AttachFromAbove(x: 0, z: -1.7f, () => Design.Style.AddBackLuggage(details, width: 0.7f));
        surface.AttachToBack(x: 0, y: 1.09f, () => details.AddEmblem(size: 0.26f));
        // emblems on the tail fins
        foreach (var side in SurfaceDetails.SideSigns)
            surface.AttachPart(new(side * 0.7f, 1.5f, -2), direction: new(-side, 0, 0), () => details.AddEmblem(size: 0.38f));
    }

    private void AddFuselage()
    {
        AddMainBody(new(0, 0.9f, 0), new(1.3f, 0.86f, 4.1f), sharpness: 0.9f);
        UseSecondaryPaint().AddHull( // the part below the fuselage
        [
            //  z      half width  bottom  top    corner cut
            new(0.9f,  0.34f,      0.3f,   0.6f,  0.06f),
            new(0.5f,  0.5f,       0.2f,   0.6f,  0.08f),
            new(-0.9f, 0.5f,       0.22f,  0.6f,  0.08f),
            new(-1.3f, 0.34f,      0.36f,  0.6f,  0.06f),
        ]);
        Mesh.UsePaint(VehiclePaints.Glass, edgeBrightness: 1.5f).AddHull( // canopy
        [
            //  z      half width  bottom  top    corner cut
            new(1.52f, 0.16f,      1.04f,  1.12f, 0.02f),
            new(0.95f, 0.36f,      1.1f,   1.42f, 0.12f),
            new(0.2f,  0.34f,      1.2f,   1.46f, 0.12f),
            new(-0.2f, 0.2f,       1.2f,   1.36f, 0.06f),
        ]);
        Mesh.UsePaint(Paints.Accent);
        for (var i = 0; i < StripeCount; i++) Mesh.AddBox(new(0, 1.33f, -0.62f - i * 0.2f), new(0.8f, 0.05f, 0.11f));
    }

    /// <summary>Adds the rotors of one side: one, two or three. The more there are, the smaller they are.</summary>
    private void AddRotors()
    {
        var (radius, positionsZ) = Design.Tier switch
        {
            <= 3 => (1.02f, new[] { -0.05f }),
            <= 8 => (0.86f, new[] { 1.1f, -1.2f }),
            _ => (0.74f, new[] { 1.7f, 0, -1.7f }),
        };
        foreach (var z in positionsZ) new RotorShape(new(0.95f + radius, 1.0f, z), radius).AddTo(this);
    }

    private void AddTailFin()
    {
        UseMainPaint().AddPlate(startX: 0.4f, endX: 0.5f, chamfer: 0.02f,
            new SidePoint(Z: -1.5f, Y: 1.0f), new(-1.9f, 1.9f), new(-2.35f, 1.95f), new(-2.2f, 1.0f));
        this.AddSideLamp(new(0.45f, 1.5f, -2.33f), new(0.07f, 0.5f, 0.05f), bracketOffset: new(0, 0, 0.1f));
    }

    private void AddGun()
    {
        // the turret is only the ring from which the gun hangs, so both turn about the same point
        SetPivot(TurretJoint, _gunPivot);
        SetPivot(GunJoint, _gunPivot);
        Mesh.WithJoint(TurretJoint, () => Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(
            _gunPivot with { Y = 0.2f }, Vector3.UnitY, GetSideCount(10),
            new Ring(Distance: 0, Radius: 0.24f), new(0.16f, 0.34f), new(0.34f, 0.34f)));
        Mesh.WithJoint(GunJoint, () => UseSecondaryPaint().AddBox(new(0, 0.18f, 1.32f), new(0.46f, 0.34f, 0.66f), bevel: 0.06f));
        SetMount(new(0, 0.18f, 1.55f), length: 1.2f + 0.4f * Design.TierFraction, barrelRadius: 0.07f + 0.02f * Design.TierFraction);
    }
}
