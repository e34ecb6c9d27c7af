namespace Fenwaith.Content;

/// <summary>Builds vehicles with a hull: on tracks, on wheels, and in the air.</summary>
public sealed partial class VehicleBuilder
{
    private void BuildTrackedVehicle()
    {
        _mesh.WithMirroredCopy(() =>
        {
            AddTrack(0.98f, 1.56f, _design.IsHalfTrack ? 1.7f : 2.95f, -2.95f, 1.12f, RoadWheelCount);
            if (_design.IsHalfTrack)
            {
                _mesh.WithUndersides(() => AddWheel(new(1.27f, 0.54f, 2.4f), 0.54f, 0.46f, "Front"));
                if (!_isLowDetail) AddHalfAxle(new(0.8f, 0.54f, 2.4f), 0.7f);
            }
            UseSecondaryPaint(); // mudguards
            if (_isLowDetail) _mesh.AddBox(new(1.3f, 0.98f, 0), new(0.7f, 0.5f, 5.9f), taper: 0.96f);
            else
                _mesh.AddPlate(0.96f, 1.64f, 0.03f,
                    new(3.1f, 0.86f), new(3.12f, 0.92f), new(2.72f, 1.22f), new(-2.72f, 1.22f),
                    new(-3.16f, 0.8f), new(-3.12f, 0.74f), new(-2.7f, 1.14f), new(2.7f, 1.14f));
        });
        UseSecondaryPaint();
        _mesh.AddHull(
            new(2.7f, 0.98f, 0.62f, 1.1f, 0.1f),
            new(2.1f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.4f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.85f, 0.98f, 0.7f, 1.1f, 0.1f));
        UseMainPaint();
        AddMainBody(new(0, 1.38f, -0.1f), new(3.24f, 0.56f, 5.7f), 0.9f);
        _mesh.WithMirroredCopy(() =>
        {
            if (_design.Tier >= 4 && !_design.IsHalfTrack) AddSkirt();
            if (_design.Tier >= 8)
            {
                _mesh.UsePaint(_paints.Accent);
                _mesh.AddBox(new(1.74f, 1.12f, 1.75f), new(0.05f, 0.12f, 0.9f));
            }
            _mesh.UseGlow(VehiclePaints.Headlight, 0.85f);
            // this lamp sticks out a little in front of nation 3's blunt hull
            _mesh.AddBox(new(1.16f, 1.26f, 2.72f), new(0.26f, 0.12f, 0.14f));
            AddSideLamp(new(1.24f, 1.34f, -2.98f), new(0.4f, 0.1f, 0.06f), new(0, 0, 0.3f));
        });
        AddGrille(new(0, 1.62f, -2.1f), new(1.7f, 0.16f, 0.9f), 5);
        AddEngine(new(0, 1.12f, -2.9f), new(1.1f, 0.46f, 0.7f), 2);
        if (_design.Tier >= 5)
            _mesh.WithMirroredCopy(() =>
            {
                UseSecondaryPaint();
                _mesh.AddBox(new(1.14f, 1.62f, -2.15f), new(0.4f, 0.34f, 0.95f), 0.05f);
            });

        // turret
        _mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, new(0, 1.74f, -0.2f));
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(new(0, 1.6f, -0.2f), Vector3.UnitY, GetSideCount(12), new Vector2(0, 0.86f), new(0.14f, 0.86f));
        var tierFraction = _design.TierFraction;
        var size = new Vector3(2.06f, 0.7f, 2.7f) * (0.86f + 0.14f * tierFraction);
        AddTurret(new(0, 1.74f, -0.3f), size, calibre: 0.11f + 0.02f * tierFraction, gunLength: 3.0f + 0.5f * tierFraction);
    }

    /// <summary>Adds armour plates that cover the outer side of a track. Seen from far away, they are a single plate.</summary>
    private void AddSkirt()
    {
        if (_isLowDetail)
        {
            UsePaint(_paints.Main.Shade(0.95f));
            _mesh.AddBox(new(1.68f, 0.98f, 0.02f), new(0.1f, 0.56f, 4.5f));
            return;
        }
        for (var i = 0; i < 4; i++)
        {
            UsePaint(i % 2 == 0 ? _paints.Main : _paints.Main.Shade(0.9f));
            _mesh.AddBox(new(1.68f, 0.98f, 1.75f - i * 1.15f), new(0.1f, 0.56f, 1.09f), 0.05f);
        }
    }

    private void AddHalfAxle(Vector3 position, float length)
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddBox(position, new(length, 0.16f, 0.2f));
    }

    /// <summary>Adds a turret with its cannon mount, rocket boxes, hatch and lamps.</summary>
    /// <param name="bottomCentre">Centre of the turret's underside.</param>
    private void AddTurret(Vector3 bottomCentre, Vector3 size, float calibre, float gunLength)
    {
        _mesh.Joint = TurretJoint;
        UseMainPaint();
        AddMainBody(bottomCentre + new Vector3(0, size.Y / 2, 0), size, 0.7f);
        float frontZ = bottomCentre.Z + size.Z / 2, gunHeight = bottomCentre.Y + size.Y * 0.46f;
        _mesh.UsePaint(_paints.Accent); // the stripes are sunk into the turret, so that there is no gap below them on a round roof
        for (var i = 0; i < (_isLowDetail ? 1 : StripeCount); i++)
            _mesh.AddBox(GetPoint(0, 0.93f, -(0.30f + i * 0.07f)), new(size.X * 0.62f, 0.05f + size.Y * 0.12f, size.Z * 0.035f));
        AddSideLamp(bottomCentre + new Vector3(0, size.Y * 0.5f, -size.Z / 2 - 0.02f), new(size.X * 0.56f, 0.1f, 0.06f), new(0, 0, 0.3f));
        _mesh.WithMirroredCopy(() => AddSideLamp(GetPoint(0.505f, 0.24f, -0.1f), new(0.04f, 0.09f, size.Z * 0.3f), new(-0.2f, 0, 0)));
        AddHatch(GetPoint(0.2f, 1, -0.08f), 0.3f);
        if (_design.Tier >= 3) AddAntenna(GetPoint(-0.36f, 0.8f, -0.42f), 0.8f + 0.4f * _design.TierFraction);
        var rocketBoxPosition = bottomCentre + new Vector3(size.X / 2 + 0.24f, size.Y * 0.66f, -size.Z * 0.06f);
        _mesh.WithMirroredCopy(() => AddRocketBox(rocketBoxPosition, 0.5f + 0.16f * _design.TierFraction, new(-0.5f, 0, 0)));

        _mesh.Joint = GunJoint;
        SetPivot(GunJoint, new(0, gunHeight, frontZ - 0.35f));
        UseSecondaryPaint();
        _mesh.AddBox(new(0, gunHeight, frontZ - 0.12f), new(calibre * 6, calibre * 4.6f, 0.62f), 0.06f);
        _mesh.Joint = TurretJoint;
        AddRoofSensor(new(-size.X * 0.2f, bottomCentre.Y + size.Y, frontZ - size.Z * 0.44f), 0.26f);
        SetMount(new(0, gunHeight, frontZ + 0.1f), gunLength, calibre);

        // The coordinates are fractions of the turret's size.
        Vector3 GetPoint(float x, float y, float z) => bottomCentre + new Vector3(size.X * x, size.Y * y, size.Z * z);
    }

    private void BuildWheeledVehicle()
    {
        var axleCount = _design.Tier <= 3 ? 2 : _design.Tier <= 7 ? 3 : 4;
        var radius = axleCount switch { 2 => 0.78f, 3 => 0.66f, _ => 0.58f };
        _mesh.WithMirroredCopy(() =>
        {
            for (var i = 0; i < axleCount; i++) AddWheel(new(1.32f, radius, GetAxleZ(i)), radius, 0.5f);
        });
        UseSecondaryPaint();
        _mesh.AddHull(
            new(2.5f, 0.5f, 0.95f, 1.2f, 0.08f),
            new(1.8f, 0.86f, 0.6f, 1.4f, 0.2f),
            new(-2.2f, 0.86f, 0.6f, 1.4f, 0.2f),
            new(-2.75f, 0.7f, 0.9f, 1.3f, 0.1f));
        UseMainPaint();
        AddMainBody(new(0, 1.62f, -0.1f), new(2.5f, 0.82f, 6.0f), 1);
        _mesh.WithMirroredCopy(() =>
        {
            for (var i = 0; i < axleCount; i++)
            {
                AddWheelArch(new(1.13f, radius * 2 + 0.08f, GetAxleZ(i)), radius * 1.7f);
                if (!_isLowDetail) AddHalfAxle(new(0.85f, radius, GetAxleZ(i)), 0.6f);
            }
            _mesh.UseGlow(VehiclePaints.Headlight, 0.85f);
            // nation 3 has blunt noses, so its lamps are further forward
            var lampPosition = new Vector3(0.78f, 1.5f, _design.Nation == 3 ? 2.81f : 2.62f);
            _mesh.AddLathe(lampPosition, Vector3.UnitZ, GetSideCount(8), static i => i == 0 ? VehiclePaints.GapColor : null,
                new(-0.12f, 0), new(0, 0.13f), new(0.1f, 0.13f));
            AddSideLamp(new(0.56f, 1.66f, -3.1f), new(0.34f, 0.12f, 0.06f), new(0, 0, 0.5f));
        });
        AddGrille(new(0, 1.97f, -2.1f), new(1.2f, 0.2f, 0.8f), 4);
        AddEngine(new(0, 1.24f, -2.9f), new(1.1f, 0.46f, 0.7f), 2);
        AddBonnetPlate();
        if (_design.Tier >= 6)
        {
            _mesh.UsePaint(VehiclePaints.Gunmetal); // ram bar on two arms
            _mesh.WithMirroredCopy(() => _mesh.AddBox(new(0.34f, 1.05f, 2.66f), new(0.16f, 0.14f, 0.6f)));
            UseSecondaryPaint();
            _mesh.AddBox(new(0, 1.05f, 3.0f), new(1.9f, 0.3f, 0.22f), 0.06f);
        }

        _mesh.Joint = TurretJoint;
        SetPivot(TurretJoint, new(0, 2.13f, 0.1f));
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(new(0, 1.98f, 0.1f), Vector3.UnitY, GetSideCount(10), new Vector2(0, 0.62f), new(0.16f, 0.62f));
        var tierFraction = _design.TierFraction;
        var size = new Vector3(1.46f, 0.52f, 1.8f) * (0.9f + 0.14f * tierFraction);
        AddTurret(new(0, 2.13f, 0f), size, calibre: 0.085f + 0.015f * tierFraction, gunLength: 1.9f + 0.5f * tierFraction);

        float GetAxleZ(int i) => float.Lerp(1.95f, -1.95f, i / (axleCount - 1f));
    }

    /// <summary>
    /// Adds a wheel arch that is deep enough to reach into the hull even where its nose is narrow. From far away, only the top and the
    /// underside are drawn.
    /// </summary>
    private void AddWheelArch(Vector3 position, float length)
    {
        _wheelArchEnd = position with { Z = position.Z - length / 2 };
        UsePaint(_paints.Secondary);
        if (_isLowDetail)
            foreach (var side in new[] { 1, -1 })
                _mesh.AddQuad(GetPoint(-side, side, 1), GetPoint(-side, side, -1), GetPoint(side, side, -1), GetPoint(side, side, 1));
        else _mesh.AddBox(position, new(0.96f, 0.09f, length), 0.03f, 0.86f);

        Vector3 GetPoint(int x, int y, int z) => position + new Vector3(0.45f * x, 0.01f * y, 0.45f * length * z);
    }

    /// <summary>Adds a plate in the accent colour. It lies flat on the bonnet, so that the gun can aim down over it.</summary>
    private void AddBonnetPlate()
    {
        const float centreZ = 1.7f, roofHeight = 2.03f;
        // z coordinate at which the bonnet begins, and its slope; both depend on the nation
        var (startZ, slope) = _design.Nation switch { 1 => (0.74f, 0.143f), 2 => (0.02f, 0.194f), _ => (1.34f, 0.286f) };
        var translation = Matrix4x4.CreateTranslation(0, roofHeight - slope * (centreZ - startZ), centreZ);
        _mesh.UsePaint(_paints.Accent);
        _mesh.WithTransform(Matrix4x4.CreateRotationX(MathF.Atan(slope)) * translation,
            () => _mesh.AddBox(default, new(0.5f, 0.06f, 0.74f)));
    }

    private void BuildFlyingVehicle()
    {
        var rotorCount = _design.Tier <= 3 ? 2 : _design.Tier <= 8 ? 4 : 6;
        var radius = rotorCount switch { 2 => 1.02f, 4 => 0.86f, _ => 0.74f };
        UseMainPaint();
        AddMainBody(new(0, 0.9f, 0), new(1.3f, 0.86f, 4.1f), 0.9f);
        UseSecondaryPaint();
        _mesh.AddHull(
            new(0.9f, 0.34f, 0.3f, 0.6f, 0.06f),
            new(0.5f, 0.5f, 0.2f, 0.6f, 0.08f),
            new(-0.9f, 0.5f, 0.22f, 0.6f, 0.08f),
            new(-1.3f, 0.34f, 0.36f, 0.6f, 0.06f));
        _mesh.UsePaint(VehiclePaints.Glass, 1.5f); // canopy
        _mesh.AddHull(
            new(1.52f, 0.16f, 1.04f, 1.12f, 0.02f),
            new(0.95f, 0.36f, 1.1f, 1.42f, 0.12f),
            new(0.2f, 0.34f, 1.2f, 1.46f, 0.12f),
            new(-0.2f, 0.2f, 1.2f, 1.36f, 0.06f));
        _mesh.UsePaint(_paints.Accent);
        for (var i = 0; i < StripeCount; i++) _mesh.AddBox(new(0, 1.33f, -0.62f - i * 0.2f), new(0.8f, 0.05f, 0.11f));

        float[] rotorRows = rotorCount switch { 2 => [-0.05f], 4 => [1.1f, -1.2f], _ => [1.7f, 0, -1.7f] };
        _mesh.WithMirroredCopy(() =>
        {
            foreach (var z in rotorRows) AddRotor(new(0.95f + radius, 1.0f, z), radius);
            AddRocketBox(new(0.72f, 0.42f, 0.25f), 0.46f + 0.14f * _design.TierFraction);
            UsePaint(_paints.Main); // tail fins
            _mesh.AddPlate(0.4f, 0.5f, 0.02f, new(-1.5f, 1.0f), new(-1.9f, 1.9f), new(-2.35f, 1.95f), new(-2.2f, 1.0f));
            AddSideLamp(new(0.45f, 1.5f, -2.33f), new(0.07f, 0.5f, 0.05f), new(0, 0, 0.1f));
        });

        AddEngine(new(0, 0.68f, -2.2f), new(0.66f, 0.56f, 0.8f), 1);

        SetPivot(TurretJoint, new(0, 0.3f, 1.2f));
        SetPivot(GunJoint, new(0, 0.3f, 1.2f));
        _mesh.Joint = TurretJoint;
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(new(0, 0.2f, 1.2f), Vector3.UnitY, GetSideCount(10),
            new Vector2(0, 0.24f), new(0.16f, 0.34f), new(0.34f, 0.34f));
        _mesh.Joint = GunJoint;
        UseSecondaryPaint();
        _mesh.AddBox(new(0, 0.18f, 1.32f), new(0.46f, 0.34f, 0.66f), 0.06f);
        SetMount(new(0, 0.18f, 1.55f), 1.2f + 0.4f * _design.TierFraction, 0.07f + 0.02f * _design.TierFraction);
    }

    /// <summary>Adds a rotor: an arm with a ring around the spinning blades.</summary>
    private void AddRotor(Vector3 hub, float radius)
    {
        UsePaint(_paints.Secondary);
        _mesh.Joint = BodyJoint;
        AddLimb(new(0.4f, 0.95f, hub.Z * 0.8f), hub, 0.5f, 0.2f, 0.7f);
        UsePaint(_paints.Main);
        var ringCentre = hub - Vector3.UnitY * 0.16f;
        if (_isLowDetail)
            _mesh.AddLathe(ringCentre, Vector3.UnitY, 7, i => i switch { 0 => VehiclePaints.GapColor, 2 => _paints.Accent, _ => null },
                new(0, 0), new(0, radius), new(0.2f, radius * 1.04f), new(0.33f, radius));
        else
            _mesh.AddLathe(ringCentre, Vector3.UnitY, GetSideCount(14),
                i => i switch { 1 => _paints.Accent, 2 => _paints.Light, 3 => VehiclePaints.GapColor, _ => null },
                new(0, radius * 0.98f),
                new(0.2f, radius * 1.04f),
                new(0.33f, radius),
                new(0.33f, radius * 0.87f),
                new(0, radius * 0.87f),
                new(0, radius * 0.98f));
        AddSideLamp(hub + new Vector3(radius * 1.03f, -0.03f, 0), new(0.05f, 0.12f, 0.5f), new(-0.08f, 0, 0));
        _mesh.Joint = AddJoint("Rotor", BodyJoint, hub);
        if (_isLowDetail)
        {
            _mesh.UsePaint(VehiclePaints.GapColor); // from far away, the blades look like a dark disc
            _mesh.AddDisc(hub + Vector3.UnitY * 0.2f, Vector3.UnitY, radius * 0.88f, 6);
        }
        else AddRotorBlades(hub, radius);
        _mesh.Joint = BodyJoint;
    }

    private void AddRotorBlades(Vector3 hub, float radius)
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(hub - Vector3.UnitY * 0.14f, Vector3.UnitY, 6, new Vector2(0, 0.14f), new(0.3f, 0.11f));
        var (pitch, translation) = (Matrix4x4.CreateRotationZ(0.24f), Matrix4x4.CreateTranslation(hub + Vector3.UnitY * 0.06f));
        for (var i = 0; i < 3; i++)
        {
            var rotation = Matrix4x4.CreateRotationY(i * MathF.Tau / 3 + 0.4f);
            _mesh.WithTransform(pitch * rotation * translation,
                () => _mesh.AddBox(new(0, 0, radius * 0.44f), new(0.2f, 0.035f, radius * 0.82f)));
        }
    }
}
