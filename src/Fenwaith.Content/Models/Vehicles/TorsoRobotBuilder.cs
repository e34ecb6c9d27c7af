namespace Fenwaith.Content;

/// <summary>
/// The base class of builders for robots with a gun on each side. The torso turns like the turret of a tank, and both
/// arms are raised and lowered like its gun, so they use the joints of turret and gun.
/// </summary>
internal abstract class TorsoRobotBuilder(VehicleDesign design, bool isLowDetail, Vector3 torsoCentre, Vector3 torsoSize)
    : VehicleBuilder(design, isLowDetail)
{
    private const float ShoulderRadius = 0.3f;
    private static readonly Vector3 _armSize = new(0.58f, 0.6f, 1.35f);

    /// <summary>The point about which the right arm is raised and lowered with the gun.</summary>
    private readonly Vector3 _shoulder = new(torsoSize.X / 2 + 0.34f, torsoCentre.Y - torsoSize.Y * 0.14f, torsoCentre.Z);

    protected void AddTorso(float sharpness)
    {
        SetPivot(GunJoint, _shoulder with { X = 0 }); // both arms turn about the same axis
        SetMount(new(0, _shoulder.Y, torsoCentre.Z + 0.78f), length: 1.15f + 0.5f * Design.TierFraction,
            barrelRadius: 0.085f + 0.02f * Design.TierFraction, armOffset: _shoulder.X);
        Mesh.WithJoint(TurretJoint, () =>
        {
            AddMainBody(torsoCentre, torsoSize, sharpness);
            AddEye(GetPoint(0, 0.06f, 0.5f) - Vector3.UnitZ * (torsoSize.Z * 0.03f), width: torsoSize.X * 0.42f, height: 0.13f);
            AddRoofAndBack();
            Mesh.WithMirroredCopy(AddSide);
        });
    }

    protected override void AddDetails(VehicleSurface surface, SurfaceDetails details)
    {
        Mesh.WithJoint(TurretJoint, () =>
        {
            // one piece below the lamp, and one above it
            surface.AttachToBack(x: 0, torsoCentre.Y - torsoSize.Y * 0.27f, () => Design.Style.AddBackLuggage(details, width: 0.9f));
            surface.AttachToBack(x: 0, torsoCentre.Y + torsoSize.Y * 0.25f, () => Design.Style.AddSideLuggage(details, length: 0.8f));
        });
        if (Design.IsLarge) return; // large robots have their emblems on the rocket boxes
        foreach (var side in SurfaceDetails.SideSigns)
            Mesh.WithJoint(GunJoint,
                () => surface.AttachToBack(side * _shoulder.X, _shoulder.Y, () => details.AddEmblem(size: 0.4f)));
    }

    /// <summary>Returns a point of the torso. The coordinates are fractions of its size, measured from its centre.</summary>
    private Vector3 GetPoint(float x, float y, float z) => torsoCentre + new Vector3(torsoSize.X * x, torsoSize.Y * y, torsoSize.Z * z);

    private void AddRoofAndBack()
    {
        Mesh.UsePaint(Paints.Accent);
        for (var i = 0; i < StripeCount; i++)
            Mesh.AddBox(GetPoint(0, 0.48f, -(0.12f + i * 0.075f)),
                new(torsoSize.X * 0.6f, 0.05f + torsoSize.Y * 0.04f, torsoSize.Z * 0.04f));
        var lampPosition = torsoCentre + new Vector3(0, torsoSize.Y * 0.02f, -torsoSize.Z / 2 - 0.02f);
        this.AddSideLamp(lampPosition, new(torsoSize.X * 0.46f, 0.13f, 0.06f), bracketOffset: new(0, 0, 0.3f));
        this.AddGrille(GetPoint(0, 0.46f - Design.Style.CabinRoofDrop, -0.36f),
            new(torsoSize.X * 0.5f, 0.05f + torsoSize.Y * 0.06f, torsoSize.Z * 0.12f), slatCount: 3);
        if (Design.Tier >= 3) this.AddAntenna(GetPoint(-0.3f, 0.42f, -0.4f), height: 0.7f + 0.4f * Design.TierFraction);
    }

    private void AddSide()
    {
        UseSecondaryPaint().AddLathe(_shoulder with { X = torsoSize.X / 2 - 0.12f }, Vector3.UnitX, GetSideCount(10),
            new Ring(Distance: 0, Radius: ShoulderRadius), new(0.3f, ShoulderRadius));
        Mesh.WithJoint(GunJoint, AddArm);
        RocketBoxes.AddBox(this, GetPoint(0.34f, 0.5f, -0.1f) + new Vector3(0, 0.3f, 0), size: 0.5f + 0.16f * Design.TierFraction,
            bracketOffset: new(0, -0.45f, 0));
    }

    private void AddArm()
    {
        if (Design.Tier >= 7) AddShoulderPlate();
        UseMainPaint().AddBox(_shoulder + new Vector3(0, 0, 0.12f), _armSize, bevel: 0.1f);
        this.AddSideLamp(_shoulder + new Vector3(0.3f, 0.04f, 0.05f), new(0.04f, 0.1f, 0.7f), bracketOffset: new(-0.1f, 0, 0));
    }

    private void AddShoulderPlate() => UseTrimmedPaint(Paints.Light)
        .AddBox(_shoulder + new Vector3(0.04f, 0.33f, -0.05f), new(0.66f, 0.16f, 1.0f), bevel: 0.06f, taper: 0.8f);
}
