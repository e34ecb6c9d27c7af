namespace Fenwaith.Content;

/// <summary>Builds robots that walk on two legs, ride on a trike, or roll on a ball.</summary>
public sealed partial class VehicleBuilder
{
    private void BuildWalkingRobot()
    {
        _mesh.WithMirroredCopy(() =>
        {
            Vector3 hip = new(0.72f, 2.35f, 0), knee = new(0.86f, 1.62f, -0.72f), ankle = new(0.86f, 0.36f, 0.02f);
            _mesh.Joint = AddJoint("Thigh", BodyJoint, hip);
            UseSecondaryPaint();
            AddLimb(hip + new Vector3(0.1f, 0.1f, 0.08f), knee, 0.5f, 0.62f);
            AddKnuckle(hip + new Vector3(0.05f, 0, 0), 0.34f, 0.5f);
            _mesh.Joint = AddJoint("Shin", _mesh.Joint, knee);
            UseMainPaint();
            AddLimb(knee + new Vector3(0, 0.06f, 0), ankle, 0.42f, 0.56f, 0.6f);
            AddKnuckle(knee, 0.27f, 0.56f, _paints.Accent);
            if (_design.Tier >= 4)
            {
                UsePaint(_paints.Light);
                _mesh.AddBox((knee + ankle) / 2 + new Vector3(0, 0.12f, 0.22f), new(0.4f, 0.7f, 0.12f), 0.05f);
            }
            _mesh.Joint = AddJoint("Foot", _mesh.Joint, ankle);
            AddRobotFoot(ankle);
            _mesh.Joint = BodyJoint;
        });
        AddEngine(new(0, 2.05f, -0.85f), new(0.8f, 0.5f, 1.1f), 1);
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddBox(new(0, 2.34f, 0), new(1.1f, 0.42f, 0.6f), 0.08f);

        _mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, new(0, 2.5f, 0));
        _mesh.AddLathe(new(0, 2.5f, 0), Vector3.UnitY, GetSideCount(10), new Vector2(0, 0.42f), new(0.16f, 0.42f));
        AddTorso(new(0, 3.2f, 0.12f), new Vector3(1.9f, 1.2f, 2.5f), 0.95f);
    }

    /// <summary>
    /// Adds a robot's foot. All kinds of feet have the same length and width, so that one size of footprint fits them all.
    /// </summary>
    private void AddRobotFoot(Vector3 ankle)
    {
        UseSecondaryPaint();
        AddKnuckle(ankle, 0.2f, 0.44f);
        _mesh.AddBox(ankle + new Vector3(0, -0.2f, 0.06f), new(0.62f, 0.24f, 0.6f), 0.06f, 0.8f);
        UseMainPaint();
        if (_design.FootprintKind == FootPrintEnum.ZeroFingers)
        {
            _mesh.AddPlate(ankle.X - 0.31f, ankle.X + 0.31f, 0.05f,
                new(-0.5f, 0), new(-0.5f, 0.1f), new(-0.28f, 0.24f), new(0.5f, 0.24f), new(0.86f, 0.1f), new(0.86f, 0));
            return;
        }
        var (toeOffsets, halfToeWidth) = _design.FootprintKind == FootPrintEnum.ThreeFingers
            ? (new[] { -0.17f, 0.17f }, 0.13f)
            : ([-0.22f, 0, 0.22f], 0.09f);
        _mesh.WithTransform(_design.HasReverseFeet ? Matrix4x4.CreateRotationY(MathF.PI, ankle) : Matrix4x4.Identity, () =>
        {
            foreach (var x in toeOffsets)
                _mesh.AddPlate(ankle.X + x - halfToeWidth, ankle.X + x + halfToeWidth, 0.03f,
                    new(0.3f, 0), new(0.3f, 0.26f), new(0.5f, 0.24f), new(0.86f, 0.06f), new(0.86f, 0));
            _mesh.AddPlate(ankle.X - 0.14f, ankle.X + 0.14f, 0.03f,
                new(-0.22f, 0), new(-0.22f, 0.24f), new(-0.5f, 0.05f), new(-0.5f, 0));
        });
    }

    /// <summary>Adds the upper body of a robot: a cabin with an eye, a gun on each side, and rocket boxes on the shoulders.</summary>
    private void AddTorso(Vector3 centre, Vector3 size, float sharpness)
    {
        _mesh.Joint = TurretJoint;
        UseMainPaint();
        AddMainBody(centre, size, sharpness);
        float tierFraction = _design.TierFraction, frontZ = centre.Z + size.Z / 2;
        AddEye(new(0, centre.Y + size.Y * 0.06f, frontZ - size.Z * 0.03f), size.X * 0.42f, 0.13f);
        _mesh.UsePaint(_paints.Accent);
        for (var i = 0; i < StripeCount; i++)
            _mesh.AddBox(GetPoint(0, 0.48f, -(0.12f + i * 0.075f)), new(size.X * 0.6f, 0.05f + size.Y * 0.04f, size.Z * 0.04f));
        AddSideLamp(centre + new Vector3(0, size.Y * 0.02f, -size.Z / 2 - 0.02f), new(size.X * 0.46f, 0.13f, 0.06f), new(0, 0, 0.3f));
        var roofDrop = _design.Nation == 1 ? 0.06f : 0; // the rounded hulls of nation 1 are lower at the back
        AddGrille(GetPoint(0, 0.46f - roofDrop, -0.36f), new(size.X * 0.5f, 0.05f + size.Y * 0.06f, size.Z * 0.12f), 3);
        if (_design.Tier >= 3) AddAntenna(GetPoint(-0.3f, 0.42f, -0.4f), 0.7f + 0.4f * tierFraction);

        float armX = size.X / 2 + 0.34f, armHeight = centre.Y - size.Y * 0.14f;
        SetPivot(GunJoint, new(0, armHeight, centre.Z));
        SetMount(new(0, armHeight, centre.Z + 0.78f), 1.15f + 0.5f * tierFraction, calibre: 0.085f + 0.02f * tierFraction, armX);
        _mesh.WithMirroredCopy(() =>
        {
            _mesh.Joint = TurretJoint;
            UsePaint(_paints.Secondary);
            _mesh.AddLathe(new(size.X / 2 - 0.12f, armHeight, centre.Z), Vector3.UnitX, GetSideCount(10),
                new Vector2(0, 0.3f), new(0.3f, 0.3f));

            _mesh.Joint = GunJoint;
            if (_design.Tier >= 7)
            {
                UsePaint(_paints.Light); // shoulder plate
                _mesh.AddBox(new(armX + 0.04f, armHeight + 0.33f, centre.Z - 0.05f), new(0.66f, 0.16f, 1.0f), 0.06f, 0.8f);
            }
            UsePaint(_paints.Main);
            _mesh.AddBox(new(armX, armHeight, centre.Z + 0.12f), new(0.58f, 0.6f, 1.35f), 0.1f);
            AddSideLamp(new(armX + 0.3f, armHeight + 0.04f, centre.Z + 0.05f), new(0.04f, 0.1f, 0.7f), new(-0.1f, 0, 0));
            _mesh.Joint = TurretJoint;
            AddRocketBox(GetPoint(0.34f, 0.5f, -0.1f) + new Vector3(0, 0.3f, 0), 0.5f + 0.16f * tierFraction, new(0, -0.45f, 0));
        });

        // The coordinates are fractions of the torso's size.
        Vector3 GetPoint(float x, float y, float z) => centre + new Vector3(size.X * x, size.Y * y, size.Z * z);
    }

    private void BuildRidingRobot()
    {
        _mesh.WithMirroredCopy(() =>
        {
            AddWheel(new(1.22f, 0.95f, 0.42f), 0.95f, 0.46f);
            AddWheel(new(0.62f, 0.46f, -1.75f), 0.46f, 0.34f);
            _mesh.Joint = BodyJoint;
            UseSecondaryPaint();
            AddLimb(new(0.5f, 1.15f, -0.2f), new(0.62f, 0.5f, -1.75f), 0.26f, 0.3f);
            UsePaint(_paints.Main); // mudguard
            _mesh.AddPlate(0.98f, 1.48f, 0.05f,
                new(1.1f, 1.78f), new(0.72f, 2.04f), new(0.1f, 2.04f), new(-0.42f, 1.74f),
                new(-0.3f, 1.7f), new(0.14f, 1.95f), new(0.68f, 1.95f), new(1.02f, 1.72f));
            _mesh.UseTintedGlow();
            _mesh.AddLathe(new(1.44f, 0.95f, 0.42f), Vector3.UnitX, 6, new Vector2(0, 0.14f), new(0.04f, 0.14f));
        });
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(new(-1, 0.95f, 0.42f), Vector3.UnitX, GetSideCount(8), new Vector2(0, 0.2f), new(2, 0.2f));
        UseSecondaryPaint();
        _mesh.AddHull(
            new(1.05f, 0.42f, 0.85f, 1.15f, 0.08f),
            new(0.6f, 0.72f, 0.62f, 1.5f, 0.16f),
            new(-0.6f, 0.72f, 0.75f, 1.55f, 0.16f),
            new(-1.15f, 0.45f, 0.95f, 1.4f, 0.12f));
        AddLimb(new(0, 1.2f, -0.9f), new(0, 1.6f, -1.9f), 0.5f, 0.4f, 1);
        AddEngine(new(0, 1.7f, -2.05f), new(0.9f, 0.64f, 0.8f), 2);
        UseMainPaint();
        AddLimb(new(0, 1.3f, 0.1f), new(0, 2.1f, 0.02f), 0.9f, 0.8f, 0.9f);

        _mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, new(0, 2.06f, 0));
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(new(0, 2.06f, 0), Vector3.UnitY, GetSideCount(10), new Vector2(0, 0.46f), new(0.12f, 0.46f));
        AddTorso(new(0, 2.72f, 0.04f), new Vector3(1.62f, 1.12f, 1.5f), 0.5f);
        _mesh.Joint = TurretJoint; // a small head makes the robot look like a rider
        UseMainPaint();
        AddMainBody(new(0, 3.46f, 0.16f), new(0.62f, 0.42f, 0.72f), 0.6f);
        AddEye(new(0, 3.47f, 0.5f), 0.34f, 0.1f);
    }

    private void BuildRollingRobot()
    {
        const float ballRadius = 1.42f;
        _mesh.Joint = AddJoint("Ball", BodyJoint, new(0, ballRadius, 0));
        // the ball, with a ribbed tread in the middle and painted caps
        var ribCount = _isLowDetail ? 12 : 22;
        for (var i = 0; i < ribCount; i++)
        {
            var isHigh = i % 2 == 0;
            var height = isHigh ? 1 : 0.955f;
            _mesh.UsePaint(isHigh ? VehiclePaints.Gunmetal : VehiclePaints.Rubber);
            _mesh.AddLoft([GetTreadOutline(i * MathF.Tau / ribCount, height), GetTreadOutline((i + 1) * MathF.Tau / ribCount, height)]);
        }
        _mesh.WithMirroredCopy(() =>
        {
            UseMainPaint();
            _mesh.AddLathe(new(0.5f, ballRadius, 0), Vector3.UnitX, GetSideCount(16),
                i => i switch { 1 => _paints.Light, 3 => _paints.Secondary, _ => null },
                new(-0.1f, 1.2f), new(0.05f, 1.24f), new(0.16f, 1.12f), new(0.42f, 0.86f), new(0.6f, 0.5f));
        });

        // the fork that holds the ball and doesn't roll with it
        _mesh.Joint = BodyJoint;
        SetPivot(TurretJoint, new(0, ballRadius + 1.82f, 0.14f));
        _mesh.WithMirroredCopy(() =>
        {
            UseSecondaryPaint();
            _mesh.AddLathe(new(1.02f, ballRadius, 0), Vector3.UnitX, GetSideCount(12),
                new Vector2(0, 0.5f), new(0.3f, 0.5f), new(0.4f, 0.38f));
            _mesh.UseTintedGlow();
            _mesh.AddLathe(new(1.4f, ballRadius, 0), Vector3.UnitX, 8, new Vector2(0, 0.22f), new(0.05f, 0.2f));
            UsePaint(_paints.Main);
            _mesh.AddPlate(1.12f, 1.36f, 0.05f,
                new(-0.36f, ballRadius - 0.1f), new(-0.3f, ballRadius + 1.2f), new(-0.1f, ballRadius + 1.66f),
                new(0.5f, ballRadius + 1.66f), new(0.6f, ballRadius + 1.3f), new(0.36f, ballRadius - 0.1f));
        });
        UsePaint(_paints.Main);
        _mesh.AddBox(new(0, ballRadius + 1.62f, 0.14f), new(2.6f, 0.24f, 1.0f), 0.07f);
        _mesh.WithMirroredCopy(() => AddLimb(new(0.3f, ballRadius + 1.62f, -0.2f), new(0.3f, ballRadius + 1.05f, -1.5f), 0.22f, 0.22f, 1));
        AddEngine(new(0, ballRadius + 1.05f, -1.5f), new(0.9f, 0.5f, 0.6f), 2);

        _mesh.Joint = TurretJoint;
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(new(0, ballRadius + 1.72f, 0.14f), Vector3.UnitY, GetSideCount(10), new Vector2(0, 0.5f), new(0.12f, 0.5f));
        var tierFraction = _design.TierFraction;
        var size = new Vector3(1.5f, 0.62f, 1.75f) * (0.92f + 0.12f * tierFraction);
        AddTurret(new(0, ballRadius + 1.82f, 0.1f), size, calibre: 0.085f + 0.015f * tierFraction, gunLength: 1.5f + 0.4f * tierFraction);

        // Returns the outline of a strip across the tread. Its inner edge is hidden inside the ball.
        static Vector3[] GetTreadOutline(float angle, float height) =>
        [
            GetPoint(angle, -0.5f, ballRadius * height * 0.96f),
            GetPoint(angle, 0, ballRadius * height),
            GetPoint(angle, 0.5f, ballRadius * height * 0.96f),
            GetPoint(angle, 0.5f, 0.9f),
            GetPoint(angle, -0.5f, 0.9f),
        ];

        static Vector3 GetPoint(float angle, float x, float radius) =>
            new(x, ballRadius + MathF.Cos(angle) * radius, MathF.Sin(angle) * radius);
    }
}
