namespace Fenwaith.Content;

/// <summary>Builds robots that walk on two legs, ride on a trike, or roll on a ball.</summary>
public sealed partial class VehicleBuilder
{
    private void Walking()
    {
        _mesh.BothSides(() =>
        {
            Vector3 hip = new(0.72f, 2.35f, 0), knee = new(0.86f, 1.62f, -0.72f), ankle = new(0.86f, 0.36f, 0.02f);
            _mesh.Joint = AddJoint("Thigh", Body, hip);
            Second();
            Limb(hip + new Vector3(0.1f, 0.1f, 0.08f), knee, 0.5f, 0.62f);
            Knuckle(hip + new Vector3(0.05f, 0, 0), 0.34f, 0.5f);
            _mesh.Joint = AddJoint("Shin", _mesh.Joint, knee);
            Main();
            Limb(knee + new Vector3(0, 0.06f, 0), ankle, 0.42f, 0.56f, 0.6f);
            Knuckle(knee, 0.27f, 0.56f, _paints.Accent);
            if (_design.Tier >= 4)
            {
                UsePaint(_paints.Light);
                _mesh.Box((knee + ankle) / 2 + new Vector3(0, 0.12f, 0.22f), new(0.4f, 0.7f, 0.12f), 0.05f);
            }
            _mesh.Joint = AddJoint("Foot", _mesh.Joint, ankle);
            RobotFoot(ankle);
            _mesh.Joint = Body;
        });
        Engine(new(0, 2.05f, -0.85f), new(0.8f, 0.5f, 1.1f), 1);
        _mesh.Use(Paints.Gunmetal);
        _mesh.Box(new(0, 2.34f, 0), new(1.1f, 0.42f, 0.6f), 0.08f);

        _mesh.Joint = Turret;
        SetPivot(Turret, new(0, 2.5f, 0));
        _mesh.Lathe(new(0, 2.5f, 0), Vector3.UnitY, Sides(10), new Vector2(0, 0.42f), new(0.16f, 0.42f));
        Torso(new(0, 3.2f, 0.12f), new Vector3(1.9f, 1.2f, 2.5f), 0.95f);
    }

    /// <summary>
    /// Adds a robot's foot. All kinds of feet have the same length and width, so that one size of footprint fits them all.
    /// </summary>
    private void RobotFoot(Vector3 ankle)
    {
        Second();
        Knuckle(ankle, 0.2f, 0.44f);
        _mesh.Box(ankle + new Vector3(0, -0.2f, 0.06f), new(0.62f, 0.24f, 0.6f), 0.06f, 0.8f);
        Main();
        if (_design.FootprintKind == FootPrintEnum.ZeroFingers)
        {
            _mesh.Slab(ankle.X - 0.31f, ankle.X + 0.31f, 0.05f,
                new(-0.5f, 0), new(-0.5f, 0.1f), new(-0.28f, 0.24f), new(0.5f, 0.24f), new(0.86f, 0.1f), new(0.86f, 0));
            return;
        }
        var (toes, half) = _design.FootprintKind == FootPrintEnum.ThreeFingers
            ? (new[] { -0.17f, 0.17f }, 0.13f)
            : ([-0.22f, 0, 0.22f], 0.09f);
        _mesh.At(_design.HasReverseFeet ? Matrix4x4.CreateRotationY(MathF.PI, ankle) : Matrix4x4.Identity, () =>
        {
            foreach (var x in toes)
                _mesh.Slab(ankle.X + x - half, ankle.X + x + half, 0.03f,
                    new(0.3f, 0), new(0.3f, 0.26f), new(0.5f, 0.24f), new(0.86f, 0.06f), new(0.86f, 0));
            _mesh.Slab(ankle.X - 0.14f, ankle.X + 0.14f, 0.03f,
                new(-0.22f, 0), new(-0.22f, 0.24f), new(-0.5f, 0.05f), new(-0.5f, 0));
        });
    }

    /// <summary>Adds the upper body of a robot: a cabin with an eye, a gun on each side, and rocket boxes on the shoulders.</summary>
    private void Torso(Vector3 centre, Vector3 size, float nose)
    {
        _mesh.Joint = Turret;
        Main();
        Mass(centre, size, nose);
        float grade = _design.TierShare, front = centre.Z + size.Z / 2;
        Eye(new(0, centre.Y + size.Y * 0.06f, front - size.Z * 0.03f), size.X * 0.42f, 0.13f);
        _mesh.Use(_paints.Accent);
        for (var i = 0; i < Stripes; i++)
            _mesh.Box(On(0, 0.48f, -(0.12f + i * 0.075f)), new(size.X * 0.6f, 0.05f + size.Y * 0.04f, size.Z * 0.04f));
        SideLamp(centre + new Vector3(0, size.Y * 0.02f, -size.Z / 2 - 0.02f), new(size.X * 0.46f, 0.13f, 0.06f), new(0, 0, 0.3f));
        var lower = _design.Nation == 1 ? 0.06f : 0; // the round backs of nation 1 are lower there
        Grille(On(0, 0.46f - lower, -0.36f), new(size.X * 0.5f, 0.05f + size.Y * 0.06f, size.Z * 0.12f), 3);
        if (_design.Tier >= 3) Antenna(On(-0.3f, 0.42f, -0.4f), 0.7f + 0.4f * grade);

        float arm = size.X / 2 + 0.34f, low = centre.Y - size.Y * 0.14f;
        SetPivot(Gun, new(0, low, centre.Z));
        Mount(new(0, low, centre.Z + 0.78f), 1.15f + 0.5f * grade, calibre: 0.085f + 0.02f * grade, arm);
        _mesh.BothSides(() =>
        {
            _mesh.Joint = Turret;
            UsePaint(_paints.Second);
            _mesh.Lathe(new(size.X / 2 - 0.12f, low, centre.Z), Vector3.UnitX, Sides(10),
                new Vector2(0, 0.3f), new(0.3f, 0.3f));

            _mesh.Joint = Gun;
            if (_design.Tier >= 7)
            {
                UsePaint(_paints.Light); // shoulder plate
                _mesh.Box(new(arm + 0.04f, low + 0.33f, centre.Z - 0.05f), new(0.66f, 0.16f, 1.0f), 0.06f, 0.8f);
            }
            UsePaint(_paints.Main);
            _mesh.Box(new(arm, low, centre.Z + 0.12f), new(0.58f, 0.6f, 1.35f), 0.1f);
            SideLamp(new(arm + 0.3f, low + 0.04f, centre.Z + 0.05f), new(0.04f, 0.1f, 0.7f), new(-0.1f, 0, 0));
            _mesh.Joint = Turret;
            RocketBox(On(0.34f, 0.5f, -0.1f) + new Vector3(0, 0.3f, 0), 0.5f + 0.16f * grade, new(0, -0.45f, 0));
        });

        // The coordinates are fractions of the torso's size.
        Vector3 On(float x, float y, float z) => centre + new Vector3(size.X * x, size.Y * y, size.Z * z);
    }

    private void Riding()
    {
        _mesh.BothSides(() =>
        {
            Wheel(new(1.22f, 0.95f, 0.42f), 0.95f, 0.46f);
            Wheel(new(0.62f, 0.46f, -1.75f), 0.46f, 0.34f);
            _mesh.Joint = Body;
            Second();
            Limb(new(0.5f, 1.15f, -0.2f), new(0.62f, 0.5f, -1.75f), 0.26f, 0.3f);
            UsePaint(_paints.Main); // mudguard
            _mesh.Slab(0.98f, 1.48f, 0.05f,
                new(1.1f, 1.78f), new(0.72f, 2.04f), new(0.1f, 2.04f), new(-0.42f, 1.74f),
                new(-0.3f, 1.7f), new(0.14f, 1.95f), new(0.68f, 1.95f), new(1.02f, 1.72f));
            _mesh.UseTintedGlow();
            _mesh.Lathe(new(1.44f, 0.95f, 0.42f), Vector3.UnitX, 6, new Vector2(0, 0.14f), new(0.04f, 0.14f));
        });
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(new(-1, 0.95f, 0.42f), Vector3.UnitX, Sides(8), new Vector2(0, 0.2f), new(2, 0.2f));
        Second();
        _mesh.Hull(
            new(1.05f, 0.42f, 0.85f, 1.15f, 0.08f),
            new(0.6f, 0.72f, 0.62f, 1.5f, 0.16f),
            new(-0.6f, 0.72f, 0.75f, 1.55f, 0.16f),
            new(-1.15f, 0.45f, 0.95f, 1.4f, 0.12f));
        Limb(new(0, 1.2f, -0.9f), new(0, 1.6f, -1.9f), 0.5f, 0.4f, 1);
        Engine(new(0, 1.7f, -2.05f), new(0.9f, 0.64f, 0.8f), 2);
        Main();
        Limb(new(0, 1.3f, 0.1f), new(0, 2.1f, 0.02f), 0.9f, 0.8f, 0.9f);

        _mesh.Joint = Turret;
        SetPivot(Turret, new(0, 2.06f, 0));
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(new(0, 2.06f, 0), Vector3.UnitY, Sides(10), new Vector2(0, 0.46f), new(0.12f, 0.46f));
        Torso(new(0, 2.72f, 0.04f), new Vector3(1.62f, 1.12f, 1.5f), 0.5f);
        _mesh.Joint = Turret; // a small head makes the robot look like a rider
        Main();
        Mass(new(0, 3.46f, 0.16f), new(0.62f, 0.42f, 0.72f), 0.6f);
        Eye(new(0, 3.47f, 0.5f), 0.34f, 0.1f);
    }

    private void Rolling()
    {
        const float r = 1.42f;
        _mesh.Joint = AddJoint("Ball", Body, new(0, r, 0));
        // the ball, with a ribbed tread in the middle and painted caps
        var ribs = _isFar ? 12 : 22;
        for (var i = 0; i < ribs; i++)
        {
            var isHigh = i % 2 == 0;
            var height = isHigh ? 1 : 0.955f;
            _mesh.Use(isHigh ? Paints.Gunmetal : Paints.Rubber);
            _mesh.Loft([Across(i * MathF.Tau / ribs, height), Across((i + 1) * MathF.Tau / ribs, height)]);
        }
        _mesh.BothSides(() =>
        {
            Main();
            _mesh.Lathe(new(0.5f, r, 0), Vector3.UnitX, Sides(16),
                i => i switch { 1 => _paints.Light, 3 => _paints.Second, _ => null },
                new(-0.1f, 1.2f), new(0.05f, 1.24f), new(0.16f, 1.12f), new(0.42f, 0.86f), new(0.6f, 0.5f));
        });

        // the fork that holds the ball and doesn't roll with it
        _mesh.Joint = Body;
        SetPivot(Turret, new(0, r + 1.82f, 0.14f));
        _mesh.BothSides(() =>
        {
            Second();
            _mesh.Lathe(new(1.02f, r, 0), Vector3.UnitX, Sides(12),
                new Vector2(0, 0.5f), new(0.3f, 0.5f), new(0.4f, 0.38f));
            _mesh.UseTintedGlow();
            _mesh.Lathe(new(1.4f, r, 0), Vector3.UnitX, 8, new Vector2(0, 0.22f), new(0.05f, 0.2f));
            UsePaint(_paints.Main);
            _mesh.Slab(1.12f, 1.36f, 0.05f,
                new(-0.36f, r - 0.1f), new(-0.3f, r + 1.2f), new(-0.1f, r + 1.66f),
                new(0.5f, r + 1.66f), new(0.6f, r + 1.3f), new(0.36f, r - 0.1f));
        });
        UsePaint(_paints.Main);
        _mesh.Box(new(0, r + 1.62f, 0.14f), new(2.6f, 0.24f, 1.0f), 0.07f);
        _mesh.BothSides(() => Limb(new(0.3f, r + 1.62f, -0.2f), new(0.3f, r + 1.05f, -1.5f), 0.22f, 0.22f, 1));
        Engine(new(0, r + 1.05f, -1.5f), new(0.9f, 0.5f, 0.6f), 2);

        _mesh.Joint = Turret;
        _mesh.Use(Paints.Gap);
        _mesh.Lathe(new(0, r + 1.72f, 0.14f), Vector3.UnitY, Sides(10), new Vector2(0, 0.5f), new(0.12f, 0.5f));
        var grade = _design.TierShare;
        var size = new Vector3(1.5f, 0.62f, 1.75f) * (0.92f + 0.12f * grade);
        TurretTop(new(0, r + 1.82f, 0.1f), size, calibre: 0.085f + 0.015f * grade, gunLength: 1.5f + 0.4f * grade);

        // Returns the outline of a strip across the tread, which is closed inside the ball.
        static Vector3[] Across(float angle, float height) =>
        [
            On(angle, -0.5f, r * height * 0.96f),
            On(angle, 0, r * height),
            On(angle, 0.5f, r * height * 0.96f),
            On(angle, 0.5f, 0.9f),
            On(angle, -0.5f, 0.9f),
        ];

        static Vector3 On(float angle, float x, float radius) =>
            new(x, r + MathF.Cos(angle) * radius, MathF.Sin(angle) * radius);
    }
}
