namespace Fenwaith.Content;

/// <summary>Builds robots that walk on two legs.</summary>
internal sealed class WalkingRobotBuilder(VehicleDesign design, bool isLowDetail)
    : TorsoRobotBuilder(design, isLowDetail, torsoCentre: new(0, 3.2f, 0.12f), torsoSize: new(1.9f, 1.2f, 2.5f))
{
    // the joints of the right leg
    private static readonly Vector3 _hip = new(0.72f, 2.35f, 0), _knee = new(0.86f, 1.62f, -0.72f), _ankle = new(0.86f, 0.36f, 0.02f);

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(AddLeg);
        AddEngine(new(0, 2.05f, -0.85f), new(0.8f, 0.5f, 1.1f), jetCount: 1);
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(new(0, 2.34f, 0), new(1.1f, 0.42f, 0.6f), 0.08f); // pelvis

        var waist = new Vector3(0, 2.5f, 0);
        Mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, waist);
        Mesh.AddLathe(waist, Vector3.UnitY, GetSideCount(10), new Ring(0, 0.42f), new(0.16f, 0.42f));
        AddTorso(sharpness: 0.95f);
    }

    private void AddLeg()
    {
        Mesh.Joint = AddJoint(JointKind.Thigh, BodyJoint, _hip);
        UseSecondaryPaint();
        AddLimb(_hip + new Vector3(0.1f, 0.1f, 0.08f), _knee, 0.5f, 0.62f);
        AddKnuckle(_hip + new Vector3(0.05f, 0, 0), 0.34f, 0.5f);

        Mesh.Joint = AddJoint(JointKind.Shin, Mesh.Joint, _knee);
        UseMainPaint();
        AddLimb(_knee + new Vector3(0, 0.06f, 0), _ankle, 0.42f, 0.56f, 0.6f);
        AddKnuckle(_knee, 0.27f, 0.56f, Paints.Accent);
        if (Design.Tier >= 4) // shin guard
            UsePaint(Paints.Light).AddBox((_knee + _ankle) / 2 + new Vector3(0, 0.12f, 0.22f), new(0.4f, 0.7f, 0.12f), 0.05f);

        Mesh.Joint = AddJoint(JointKind.Foot, Mesh.Joint, _ankle);
        AddFoot();
        Mesh.Joint = BodyJoint;
    }

    /// <summary>Adds a foot. All kinds of feet have the same length and width, so that one size of footprint fits them all.</summary>
    private void AddFoot()
    {
        const float halfLength = 0.86f;
        AddKnuckle(_ankle, 0.2f, 0.44f);
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(_ankle + new Vector3(0, -0.2f, 0.06f), new(0.62f, 0.24f, 0.6f), 0.06f, 0.8f);
        UseMainPaint();
        if (Design.Style.FootprintKind == FootPrintEnum.ZeroFingers)
        {
            AddPlate(x: 0, halfWidth: 0.31f, 0.05f,
                new(-0.5f, 0), new(-0.5f, 0.1f), new(-0.28f, 0.24f), new(0.5f, 0.24f), new(halfLength, 0.1f), new(halfLength, 0));
            return;
        }
        var (toeOffsets, halfToeWidth) = Design.Style.FootprintKind == FootPrintEnum.ThreeFingers
            ? (new[] { -0.17f, 0.17f }, 0.13f)
            : ([-0.22f, 0, 0.22f], 0.09f);
        Mesh.WithTransform(Design.Style.HasReverseFeet ? Matrix4x4.CreateRotationY(MathF.PI, _ankle) : Matrix4x4.Identity, () =>
        {
            foreach (var x in toeOffsets)
                AddPlate(x, halfToeWidth, 0.03f,
                    new(0.3f, 0), new(0.3f, 0.26f), new(0.5f, 0.24f), new(halfLength, 0.06f), new(halfLength, 0));
            AddPlate(x: 0, halfWidth: 0.14f, 0.03f, new(-0.22f, 0), new(-0.22f, 0.24f), new(-0.5f, 0.05f), new(-0.5f, 0)); // heel
        });

        void AddPlate(float x, float halfWidth, float chamfer, params Vector2[] sideView) =>
            Mesh.AddPlate(_ankle.X + x - halfWidth, _ankle.X + x + halfWidth, chamfer, sideView);
    }
}
