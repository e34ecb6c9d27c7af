namespace Fenwaith.Content;

/// <summary>Builds vehicles with a hull: on tracks, on wheels, and in the air.</summary>
public sealed partial class VehicleBuilder
{
    private void Tracked()
    {
        _mesh.BothSides(() =>
        {
            Track(0.98f, 1.56f, _design.IsHalfTrack ? 1.7f : 2.95f, -2.95f, 1.12f, RoadWheels);
            if (_design.IsHalfTrack)
            {
                _mesh.WithUndersides(() => Wheel(new(1.27f, 0.54f, 2.4f), 0.54f, 0.46f, "Front"));
                if (!_isFar) HalfAxle(new(0.8f, 0.54f, 2.4f), 0.7f);
            }
            Second(); // mudguards
            if (_isFar) _mesh.Box(new(1.3f, 0.98f, 0), new(0.7f, 0.5f, 5.9f), taper: 0.96f);
            else
                _mesh.Slab(0.96f, 1.64f, 0.03f,
                    new(3.1f, 0.86f), new(3.12f, 0.92f), new(2.72f, 1.22f), new(-2.72f, 1.22f),
                    new(-3.16f, 0.8f), new(-3.12f, 0.74f), new(-2.7f, 1.14f), new(2.7f, 1.14f));
        });
        Second();
        _mesh.Hull(
            new(2.7f, 0.98f, 0.62f, 1.1f, 0.1f),
            new(2.1f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.4f, 1, 0.42f, 1.2f, 0.1f),
            new(-2.85f, 0.98f, 0.7f, 1.1f, 0.1f));
        Main();
        Mass(new(0, 1.38f, -0.1f), new(3.24f, 0.56f, 5.7f), 0.9f);
        _mesh.BothSides(() =>
        {
            if (_design.Tier >= 4 && !_design.IsHalfTrack) Skirt();
            if (_design.Tier >= 8)
            {
                _mesh.Use(_paints.Accent);
                _mesh.Box(new(1.74f, 1.12f, 1.75f), new(0.05f, 0.12f, 0.9f));
            }
            _mesh.UseGlow(Paints.Headlight, 0.85f);
            _mesh.Box(new(1.16f, 1.26f, 2.72f), new(0.26f, 0.12f, 0.14f)); // the blunt front of nation 3 ends a little behind this lamp
            SideLamp(new(1.24f, 1.34f, -2.98f), new(0.4f, 0.1f, 0.06f), new(0, 0, 0.3f));
        });
        Grille(new(0, 1.62f, -2.1f), new(1.7f, 0.16f, 0.9f), 5);
        Engine(new(0, 1.12f, -2.9f), new(1.1f, 0.46f, 0.7f), 2);
        if (_design.Tier >= 5)
            _mesh.BothSides(() =>
            {
                Second();
                _mesh.Box(new(1.14f, 1.62f, -2.15f), new(0.4f, 0.34f, 0.95f), 0.05f);
            });

        // turret
        _mesh.Joint = Turret;
        SetPivot(Turret, new(0, 1.74f, -0.2f));
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(new(0, 1.6f, -0.2f), Vector3.UnitY, Sides(12), new Vector2(0, 0.86f), new(0.14f, 0.86f));
        var grade = _design.TierShare;
        var size = new Vector3(2.06f, 0.7f, 2.7f) * (0.86f + 0.14f * grade);
        TurretTop(new(0, 1.74f, -0.3f), size, calibre: 0.11f + 0.02f * grade, gunLength: 3.0f + 0.5f * grade);
    }

    /// <summary>Adds armour plates that cover the outer side of a track. Seen from far away, they are a single plate.</summary>
    private void Skirt()
    {
        if (_isFar)
        {
            UsePaint(_paints.Main.Shade(0.95f));
            _mesh.Box(new(1.68f, 0.98f, 0.02f), new(0.1f, 0.56f, 4.5f));
            return;
        }
        for (var i = 0; i < 4; i++)
        {
            UsePaint(i % 2 == 0 ? _paints.Main : _paints.Main.Shade(0.9f));
            _mesh.Box(new(1.68f, 0.98f, 1.75f - i * 1.15f), new(0.1f, 0.56f, 1.09f), 0.05f);
        }
    }

    private void HalfAxle(Vector3 at, float length)
    {
        _mesh.Use(Paints.Gunmetal);
        _mesh.Box(at, new(length, 0.16f, 0.2f));
    }

    /// <summary>Adds a turret with its cannon mount, rocket boxes, hatch and lamps.</summary>
    /// <param name="foot">Centre of the turret's underside.</param>
    private void TurretTop(Vector3 foot, Vector3 size, float calibre, float gunLength)
    {
        _mesh.Joint = Turret;
        Main();
        Mass(foot + new Vector3(0, size.Y / 2, 0), size, 0.7f);
        float front = foot.Z + size.Z / 2, mid = foot.Y + size.Y * 0.46f;
        _mesh.Use(_paints.Accent); // these stripes reach deep enough into the turret to fit on a round roof
        for (var i = 0; i < (_isFar ? 1 : Stripes); i++)
            _mesh.Box(On(0, 0.93f, -(0.30f + i * 0.07f)), new(size.X * 0.62f, 0.05f + size.Y * 0.12f, size.Z * 0.035f));
        SideLamp(foot + new Vector3(0, size.Y * 0.5f, -size.Z / 2 - 0.02f), new(size.X * 0.56f, 0.1f, 0.06f), new(0, 0, 0.3f));
        _mesh.BothSides(() => SideLamp(On(0.505f, 0.24f, -0.1f), new(0.04f, 0.09f, size.Z * 0.3f), new(-0.2f, 0, 0)));
        Hatch(On(0.2f, 1, -0.08f), 0.3f);
        if (_design.Tier >= 3) Antenna(On(-0.36f, 0.8f, -0.42f), 0.8f + 0.4f * _design.TierShare);
        var beside = foot + new Vector3(size.X / 2 + 0.24f, size.Y * 0.66f, -size.Z * 0.06f);
        _mesh.BothSides(() => RocketBox(beside, 0.5f + 0.16f * _design.TierShare, new(-0.5f, 0, 0)));

        _mesh.Joint = Gun;
        SetPivot(Gun, new(0, mid, front - 0.35f));
        Second();
        _mesh.Box(new(0, mid, front - 0.12f), new(calibre * 6, calibre * 4.6f, 0.62f), 0.06f);
        _mesh.Joint = Turret;
        Sight(new(-size.X * 0.2f, foot.Y + size.Y, front - size.Z * 0.44f), 0.26f);
        Mount(new(0, mid, front + 0.1f), gunLength, calibre);

        // The coordinates are fractions of the turret's size.
        Vector3 On(float x, float y, float z) => foot + new Vector3(size.X * x, size.Y * y, size.Z * z);
    }

    private void Wheeled()
    {
        var axles = _design.Tier <= 3 ? 2 : _design.Tier <= 7 ? 3 : 4;
        var radius = axles switch { 2 => 0.78f, 3 => 0.66f, _ => 0.58f };
        _mesh.BothSides(() =>
        {
            for (var i = 0; i < axles; i++) Wheel(new(1.32f, radius, AxleAt(i)), radius, 0.5f);
        });
        Second();
        _mesh.Hull(
            new(2.5f, 0.5f, 0.95f, 1.2f, 0.08f),
            new(1.8f, 0.86f, 0.6f, 1.4f, 0.2f),
            new(-2.2f, 0.86f, 0.6f, 1.4f, 0.2f),
            new(-2.75f, 0.7f, 0.9f, 1.3f, 0.1f));
        Main();
        Mass(new(0, 1.62f, -0.1f), new(2.5f, 0.82f, 6.0f), 1);
        _mesh.BothSides(() =>
        {
            for (var i = 0; i < axles; i++)
            {
                WheelArch(new(1.13f, radius * 2 + 0.08f, AxleAt(i)), radius * 1.7f);
                if (!_isFar) HalfAxle(new(0.85f, radius, AxleAt(i)), 0.6f);
            }
            _mesh.UseGlow(Paints.Headlight, 0.85f);
            var lamp = new Vector3(0.78f, 1.5f, _design.Nation == 3 ? 2.81f : 2.62f); // nation 3 has a blunt nose
            _mesh.Lathe(lamp, Vector3.UnitZ, Sides(8), static i => i == 0 ? Paints.Gap : null,
                new(-0.12f, 0), new(0, 0.13f), new(0.1f, 0.13f));
            SideLamp(new(0.56f, 1.66f, -3.1f), new(0.34f, 0.12f, 0.06f), new(0, 0, 0.5f));
        });
        Grille(new(0, 1.97f, -2.1f), new(1.2f, 0.2f, 0.8f), 4);
        Engine(new(0, 1.24f, -2.9f), new(1.1f, 0.46f, 0.7f), 2);
        BonnetPlate();
        if (_design.Tier >= 6)
        {
            _mesh.Use(Paints.Gunmetal); // ram bar on two arms
            _mesh.BothSides(() => _mesh.Box(new(0.34f, 1.05f, 2.66f), new(0.16f, 0.14f, 0.6f)));
            Second();
            _mesh.Box(new(0, 1.05f, 3.0f), new(1.9f, 0.3f, 0.22f), 0.06f);
        }

        _mesh.Joint = Turret;
        SetPivot(Turret, new(0, 2.13f, 0.1f));
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(new(0, 1.98f, 0.1f), Vector3.UnitY, Sides(10), new Vector2(0, 0.62f), new(0.16f, 0.62f));
        var grade = _design.TierShare;
        var size = new Vector3(1.46f, 0.52f, 1.8f) * (0.9f + 0.14f * grade);
        TurretTop(new(0, 2.13f, 0f), size, calibre: 0.085f + 0.015f * grade, gunLength: 1.9f + 0.5f * grade);

        float AxleAt(int i) => float.Lerp(1.95f, -1.95f, i / (axles - 1f));
    }

    /// <summary>
    /// Adds a wheel arch that is deep enough to reach into the hull even where its nose is narrow. From far away, only the top and the
    /// underside are drawn.
    /// </summary>
    private void WheelArch(Vector3 at, float length)
    {
        _archEnd = at with { Z = at.Z - length / 2 };
        UsePaint(_paints.Second);
        if (_isFar)
            foreach (var up in new[] { 1, -1 })
                _mesh.Quad(On(-up, up, 1), On(-up, up, -1), On(up, up, -1), On(up, up, 1));
        else _mesh.Box(at, new(0.96f, 0.09f, length), 0.03f, 0.86f);

        Vector3 On(int x, int y, int z) => at + new Vector3(0.45f * x, 0.01f * y, 0.45f * length * z);
    }

    /// <summary>Adds a plate in the accent colour. It lies flat on the bonnet, so that the gun can aim down over it.</summary>
    private void BonnetPlate()
    {
        const float middle = 1.7f, roof = 2.03f;
        // z coordinate at which the nation's bonnet begins, and metres by which the bonnet drops per metre
        var (start, slope) = _design.Nation switch { 1 => (0.74f, 0.143f), 2 => (0.02f, 0.194f), _ => (1.34f, 0.286f) };
        var place = Matrix4x4.CreateTranslation(0, roof - slope * (middle - start), middle);
        _mesh.Use(_paints.Accent);
        _mesh.At(Matrix4x4.CreateRotationX(MathF.Atan(slope)) * place, () => _mesh.Box(default, new(0.5f, 0.06f, 0.74f)));
    }

    private void Flying()
    {
        var rotors = _design.Tier <= 3 ? 2 : _design.Tier <= 8 ? 4 : 6;
        var radius = rotors switch { 2 => 1.02f, 4 => 0.86f, _ => 0.74f };
        Main();
        Mass(new(0, 0.9f, 0), new(1.3f, 0.86f, 4.1f), 0.9f);
        Second();
        _mesh.Hull(
            new(0.9f, 0.34f, 0.3f, 0.6f, 0.06f),
            new(0.5f, 0.5f, 0.2f, 0.6f, 0.08f),
            new(-0.9f, 0.5f, 0.22f, 0.6f, 0.08f),
            new(-1.3f, 0.34f, 0.36f, 0.6f, 0.06f));
        _mesh.Use(Paints.Glass, 1.5f); // canopy
        _mesh.Hull(
            new(1.52f, 0.16f, 1.04f, 1.12f, 0.02f),
            new(0.95f, 0.36f, 1.1f, 1.42f, 0.12f),
            new(0.2f, 0.34f, 1.2f, 1.46f, 0.12f),
            new(-0.2f, 0.2f, 1.2f, 1.36f, 0.06f));
        _mesh.Use(_paints.Accent);
        for (var i = 0; i < Stripes; i++) _mesh.Box(new(0, 1.33f, -0.62f - i * 0.2f), new(0.8f, 0.05f, 0.11f));

        float[] rows = rotors switch { 2 => [-0.05f], 4 => [1.1f, -1.2f], _ => [1.7f, 0, -1.7f] };
        _mesh.BothSides(() =>
        {
            foreach (var z in rows) Rotor(new(0.95f + radius, 1.0f, z), radius);
            RocketBox(new(0.72f, 0.42f, 0.25f), 0.46f + 0.14f * _design.TierShare);
            UsePaint(_paints.Main); // tail fins
            _mesh.Slab(0.4f, 0.5f, 0.02f, new(-1.5f, 1.0f), new(-1.9f, 1.9f), new(-2.35f, 1.95f), new(-2.2f, 1.0f));
            SideLamp(new(0.45f, 1.5f, -2.33f), new(0.07f, 0.5f, 0.05f), new(0, 0, 0.1f));
        });

        Engine(new(0, 0.68f, -2.2f), new(0.66f, 0.56f, 0.8f), 1);

        SetPivot(Turret, new(0, 0.3f, 1.2f));
        SetPivot(Gun, new(0, 0.3f, 1.2f));
        _mesh.Joint = Turret;
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(new(0, 0.2f, 1.2f), Vector3.UnitY, Sides(10),
            new Vector2(0, 0.24f), new(0.16f, 0.34f), new(0.34f, 0.34f));
        _mesh.Joint = Gun;
        Second();
        _mesh.Box(new(0, 0.18f, 1.32f), new(0.46f, 0.34f, 0.66f), 0.06f);
        Mount(new(0, 0.18f, 1.55f), 1.2f + 0.4f * _design.TierShare, 0.07f + 0.02f * _design.TierShare);
    }

    /// <summary>Adds a rotor: an arm with a ring around the spinning blades.</summary>
    private void Rotor(Vector3 hub, float radius)
    {
        UsePaint(_paints.Second);
        _mesh.Joint = Body;
        Limb(new(0.4f, 0.95f, hub.Z * 0.8f), hub, 0.5f, 0.2f, 0.7f);
        UsePaint(_paints.Main);
        var below = hub - Vector3.UnitY * 0.16f;
        if (_isFar)
            _mesh.Lathe(below, Vector3.UnitY, 7, i => i switch { 0 => Paints.Gap, 2 => _paints.Accent, _ => null },
                new(0, 0), new(0, radius), new(0.2f, radius * 1.04f), new(0.33f, radius));
        else
            _mesh.Lathe(below, Vector3.UnitY, Sides(14),
                i => i switch { 1 => _paints.Accent, 2 => _paints.Light, 3 => Paints.Gap, _ => null },
                new(0, radius * 0.98f),
                new(0.2f, radius * 1.04f),
                new(0.33f, radius),
                new(0.33f, radius * 0.87f),
                new(0, radius * 0.87f),
                new(0, radius * 0.98f));
        SideLamp(hub + new Vector3(radius * 1.03f, -0.03f, 0), new(0.05f, 0.12f, 0.5f), new(-0.08f, 0, 0));
        _mesh.Joint = AddJoint("Rotor", Body, hub);
        if (_isFar)
        {
            _mesh.Use(Paints.Gap); // from far away, the blades look like a dark disc
            _mesh.Dot(hub + Vector3.UnitY * 0.2f, Vector3.UnitY, radius * 0.88f, 6);
        }
        else RotorBlades(hub, radius);
        _mesh.Joint = Body;
    }

    private void RotorBlades(Vector3 hub, float radius)
    {
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(hub - Vector3.UnitY * 0.14f, Vector3.UnitY, 6, new Vector2(0, 0.14f), new(0.3f, 0.11f));
        var (pitch, place) = (Matrix4x4.CreateRotationZ(0.24f), Matrix4x4.CreateTranslation(hub + Vector3.UnitY * 0.06f));
        for (var i = 0; i < 3; i++)
        {
            var turn = Matrix4x4.CreateRotationY(i * MathF.Tau / 3 + 0.4f);
            _mesh.At(pitch * turn * place, () => _mesh.Box(new(0, 0, radius * 0.44f), new(0.2f, 0.035f, radius * 0.82f)));
        }
    }
}
