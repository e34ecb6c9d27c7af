namespace Fenwaith.Content;

/// <summary>Builds robots that walk on two legs. Each part of a leg moves with the part above it.</summary>
internal sealed class WalkingRobotBuilder(VehicleDesign design, bool isLowDetail)
    : TorsoRobotBuilder(design, isLowDetail, torsoCentre: new(0, 3.2f, 0.12f), torsoSize: new(1.9f, 1.2f, 2.5f))
{
    private const float FootHalfLength = 0.86f;

    // the joints of the right leg
    private static readonly Vector3 _hip = new(0.72f, 2.35f, 0), _knee = new(0.86f, 1.62f, -0.72f), _ankle = new(0.86f, 0.36f, 0.02f);

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(() => AddMovingPart(JointKind.Thigh, _hip, AddThigh));
        AddEngine(new(0, 2.05f, -0.85f), new(0.8f, 0.5f, 1.1f), jetCount: 1);
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(new(0, 2.34f, 0), new(1.1f, 0.42f, 0.6f), bevel: 0.08f); // pelvis

        var waist = new Vector3(0, 2.5f, 0);
        SetPivot(TurretJoint, waist);
        Mesh.WithJoint(TurretJoint,
            () => Mesh.AddLathe(waist, Vector3.UnitY, GetSideCount(10), new Ring(Distance: 0, Radius: 0.42f), new(0.16f, 0.42f)));
        AddTorso(sharpness: 0.95f);
    }

    private void AddThigh()
    {
        UseSecondaryPaint();
        AddLimb(_hip + new Vector3(0.1f, 0.1f, 0.08f), _knee, width: 0.5f, depth: 0.62f);
        AddKnuckle(_hip + new Vector3(0.05f, 0, 0), radius: 0.34f, width: 0.5f);
        AddMovingPart(JointKind.Shin, _knee, AddShin);
    }

    private void AddShin()
    {
        UseMainPaint();
        AddLimb(_knee + new Vector3(0, 0.06f, 0), _ankle, width: 0.42f, depth: 0.56f, taper: 0.6f);
        AddKnuckle(_knee, radius: 0.27f, width: 0.56f, Paints.Accent);
        if (Design.Tier >= 4) // shin guard
            UseTrimmedPaint(Paints.Light).AddBox((_knee + _ankle) / 2 + new Vector3(0, 0.12f, 0.22f), new(0.4f, 0.7f, 0.12f), bevel: 0.05f);
        AddMovingPart(JointKind.Foot, _ankle, AddFoot);
    }

    /// <summary>Adds a foot. All kinds of feet have the same size, so that all footprints do too.</summary>
    private void AddFoot()
    {
        AddKnuckle(_ankle, radius: 0.2f, width: 0.44f);
        Mesh.UsePaint(VehiclePaints.Gunmetal)
            .AddBox(_ankle + new Vector3(0, -0.2f, 0.06f), new(0.62f, 0.24f, 0.6f), bevel: 0.06f, taper: 0.8f);
        UseMainPaint();
        if (Design.Style.FootprintKind == FootPrintEnum.ZeroFingers)
        {
            AddPlainSole();
            return;
        }
        var transform = Design.Style.HasReverseFeet ? Matrix4x4.CreateRotationY(MathF.PI, _ankle) : Matrix4x4.Identity;
        Mesh.WithTransform(transform, AddToesAndHeel);
    }

    private void AddPlainSole() => AddSole(x: 0, halfWidth: 0.31f, chamfer: 0.05f,
        new SidePoint(Z: -0.5f, Y: 0), new(-0.5f, 0.1f), new(-0.28f, 0.24f), // the heel
        new(0.5f, 0.24f), new(FootHalfLength, 0.1f), new(FootHalfLength, 0)); // the front

    /// <summary>Adds two or three toes, and a heel. Names of footprints count all of them as fingers.</summary>
    private void AddToesAndHeel()
    {
        var hasTwoToes = Design.Style.FootprintKind == FootPrintEnum.ThreeFingers;
        float[] toeOffsets = hasTwoToes ? [-0.17f, 0.17f] : [-0.22f, 0, 0.22f];
        foreach (var x in toeOffsets)
            AddSole(x, halfWidth: hasTwoToes ? 0.13f : 0.09f, chamfer: 0.03f,
                new SidePoint(Z: 0.3f, Y: 0), new(0.3f, 0.26f), new(0.5f, 0.24f), new(FootHalfLength, 0.06f), new(FootHalfLength, 0));
        AddSole(x: 0, halfWidth: 0.14f, chamfer: 0.03f, // heel
            new SidePoint(Z: -0.22f, Y: 0), new(-0.22f, 0.24f), new(-0.5f, 0.05f), new(-0.5f, 0));
    }

    private void AddSole(float x, float halfWidth, float chamfer, params SidePoint[] sideView) =>
        Mesh.AddPlate(startX: _ankle.X + x - halfWidth, endX: _ankle.X + x + halfWidth, chamfer, sideView);
}
