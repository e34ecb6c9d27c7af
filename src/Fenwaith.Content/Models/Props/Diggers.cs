namespace Fenwaith.Content;

/// <summary>
/// Builds the machines of an open-pit mine. They stand at y = 0 and face along z. The giant digger consists of several props, each with its
/// own collider, so that vehicles can drive between them.
/// </summary>
public static class Diggers
{
    private static readonly Color _rubber = 0x2B2C31, _steel = 0x5B6472, _cable = 0x3A3E47, _glass = 0x2F4254, _cabin = 0xE9E4DA;
    private static readonly Vector3 _mastHead = new(0, 41, -7), _wheelHub = new(0, 10, 50), _counterweight = new(0, 16, -41);

    /// <summary>Adds the giant digger's four crawlers, which are as high as a vehicle, and the ring on which the digger turns.</summary>
    public static void Undercarriage(MeshBuilder m, Color paint)
    {
        foreach (var x in new[] { -8f, 8 })
            foreach (var z in new[] { -7.5f, 7.5f })
            {
                m.Use(_rubber);
                m.Slab(x - 1.9f, x + 1.9f, 0.25f,
                    new(z - 5.2f, -0.5f), new(z - 6.4f, 1.4f), new(z - 5.2f, 3.3f),
                    new(z + 5.2f, 3.3f), new(z + 6.4f, 1.4f), new(z + 5.2f, -0.5f));
            }
        m.Use(_steel);
        m.Box(new(0, 1.6f, 0), new(12.4f, 4.2f, 25.6f), 0.3f); // closes the space between the crawlers, so that no vehicle drives in
        m.Box(new(0, 4.9f, 0), new(20, 3, 17), 0.4f);
        m.Lathe(new(0, 6.2f, 0), Vector3.UnitY, 14, new Vector2(0, 7.4f), new(2, 7.4f));
        foreach (var side in new[] { 90, 270 })
        {
            m.OnWall(side, 9.9f, Rollers, isLarge: true);
            m.OnWall(side, 10, () => m.Stripes(0, 3.95f, 8, 0.5f, paint), isLarge: true);
            m.OnWall(side, 10, () =>
            {
                foreach (var x in new[] { -5.2f, 5.2f }) m.Use(_steel.Shade(1.1f)).Panel(x, 5.1f, 4.4f, 1.2f);
                m.Ladder(0, 0.6f, 6.2f, paint);
            });
        }
        foreach (var end in new[] { 0, 180 })
        {
            m.OnWall(end, 13.9f, () => Shoes(0.5f), foot: 1.4f, lean: 0.63f);
            m.OnWall(end, 13.9f, () => Shoes(-1.6f), foot: 1.4f, lean: -0.63f);
            m.OnWall(end, 12.8f, () => m.Vent(0, 1.9f, 7, 1.6f, _steel), isLarge: true);
            m.OnWall(end, 8.5f, () => m.Stripes(0, 4.6f, 10, 0.7f, paint), isLarge: true);
        }

        void Rollers()
        {
            m.Use(_steel);
            foreach (var crawler in new[] { -7.5f, 7.5f })
            {
                m.Plate(crawler, 2.5f, 9, 0.5f);
                for (var x = -3.6f; x < 4; x += 2.4f) m.Dot(new(crawler + x, 1, 0.06f), Vector3.UnitZ, 0.95f, 8);
            }
        }

        // adds the track plates at the ends of the crawlers, where the tracks rise
        void Shoes(float low)
        {
            m.Use(_steel.Shade(0.75f));
            foreach (var crawler in new[] { -8, 8 })
                for (var i = 0; i < 2; i++) m.Plate(crawler, low + i, 3.3f, 0.3f);
        }
    }

    /// <summary>Adds the giant digger's house, mast and both arms, which are at least eight metres above the ground.</summary>
    public static void Superstructure(MeshBuilder m, Color paint)
    {
        m.Use(paint);
        m.Box(new(0, 11.8f, -4), new(13, 7.2f, 15), 0.5f);
        m.Use(_glass);
        m.Box(new(0, 13, -4), new(13.1f, 1.7f, 11));
        m.BothSides(() => m.OnWall(90, 6.5f, () =>
        {
            m.Vent(2.4f, 10.2f, 5, 1.5f, _steel);
            m.Door(8.6f, 8.4f, _steel, _cabin);
        }, isLarge: true));
        m.OnWall(180, 11.5f, () => m.Vent(0, 11, 8, 1.8f, _steel), isLarge: true);
        m.Use(_cabin);
        m.Box(new(5.6f, 12, 7.5f), new(3.6f, 3.6f, 4.4f), 0.3f);
        m.Use(_glass);
        m.Box(new(5.6f, 12.4f, 9.75f), new(3, 1.8f, 0.1f));

        Arm(new(2.6f, 10, 2), new(1.8f, 9.6f, 46), 3.6f, 1.8f); // the arm of the bucket wheel
        Arm(new(3, 14, -10), new(2.8f, 15.5f, -40), 2.6f, 2.2f); // the arm of the counterweight
        m.Use(_steel);
        m.Box(_counterweight, new(10, 8, 8), 0.5f);
        m.Use(paint);
        m.Box(_counterweight - Vector3.UnitY, new(10.2f, 1.4f, 8.2f));
        m.BothSides(() =>
        {
            m.Use(paint);
            Industry.Beam(m, new(4.8f, 15, -2), _mastHead + Vector3.UnitX * 1.4f, 0.9f);
            Industry.Beam(m, new(4.8f, 15, -10), _mastHead + Vector3.UnitX * 1.4f, 0.6f);
            m.Use(_cable);
            Industry.Beam(m, _mastHead + Vector3.UnitX, new(1.8f, 12, 44), 0.24f);
            Industry.Beam(m, _mastHead + Vector3.UnitX, new(2.3f, 13.6f, 22), 0.24f);
            Industry.Beam(m, _mastHead + Vector3.UnitX, new(3, 18, -39), 0.24f);
        });
        m.Use(paint);
        foreach (var (y, half) in new[] { (22f, 3.8f), (30f, 2.7f) })
            m.Box(new(0, y, -4.6f), new(half * 2, 0.7f, 0.7f));
        m.Use(_cabin);
        m.Box(_mastHead, new(4.4f, 1.6f, 2.4f), 0.3f);

        // adds an arm: two bars on each side, with struts between them
        void Arm(Vector3 root, Vector3 tip, float heightAtRoot, float heightAtTip)
        {
            m.BothSides(() =>
            {
                m.Use(paint);
                Industry.Beam(m, root, tip, 0.7f);
                Industry.Beam(m, root + Vector3.UnitY * heightAtRoot, tip + Vector3.UnitY * heightAtTip, 0.5f);
                const int posts = 5;
                for (var i = 1; i <= posts; i++)
                {
                    var (before, low) = (Vector3.Lerp(root, tip, (i - 1f) / posts),
                        Vector3.Lerp(root, tip, i / (float)posts));
                    var height = float.Lerp(heightAtRoot, heightAtTip, i / (float)posts);
                    Industry.Beam(m, before, low + Vector3.UnitY * height, 0.32f);
                }
            });
            m.Use(_rubber); // the conveyor belt along the arm
            m.Slab(-1.4f, 1.4f, 0.05f,
                new(root.Z, root.Y + 0.4f), new(tip.Z, tip.Y + 0.4f), new(tip.Z, tip.Y + 0.9f), new(root.Z, root.Y + 0.9f));
        }
    }

    /// <summary>Adds the part of the giant digger's superstructure that stops shells.</summary>
    public static void SuperstructureCollider(MeshBuilder m) =>
        m.Slab(-3, 3, 0.1f, new(-11, 8.4f), new(46, 9.2f), new(46, 12), new(2, 15.4f), new(-11, 15.4f));

    /// <summary>Adds the giant digger's bucket wheel, which cuts into the rock.</summary>
    public static void Wheel(MeshBuilder m, Color paint)
    {
        const int buckets = 10;
        m.Use(_steel);
        m.Lathe(_wheelHub - Vector3.UnitX * 1.5f, Vector3.UnitX, buckets * 2, ring => ring is 1 or 3 ? paint : null,
            new(0, 0.1f), new(0, 4), new(0, 7.8f), new(3, 7.8f), new(3, 4), new(3, 0.1f));
        for (var i = 0; i < buckets; i++)
            m.At(Matrix4x4.CreateRotationX(i * MathF.Tau / buckets) * Matrix4x4.CreateTranslation(_wheelHub), () =>
            {
                m.Use(i % 2 == 0 ? _steel.Shade(0.8f) : _steel);
                m.Slab(-2, 2, 0.15f, new(-1.4f, 7.2f), new(1.5f, 7.2f), new(1.9f, 9.8f), new(-0.4f, 9.3f));
            });
    }

    /// <summary>Adds a truck as big as a house.</summary>
    public static void Truck(MeshBuilder m, Color paint)
    {
        foreach (var (x, z, width) in new[] { (2.7f, 3.6f, 1.3f), (2.3f, -2.9f, 2.1f) })
            m.BothSides(() =>
            {
                m.Use(_rubber);
                m.Lathe(new(x - width / 2, 1.7f, z), Vector3.UnitX, 10,
                    new Vector2(0, 0.1f), new(0, 1.8f), new(width, 1.8f));
                m.Use(paint);
                m.Dot(new(x + width / 2 + 0.02f, 1.7f, z), Vector3.UnitX, 0.9f, 8);
                m.OnWall(90, x + width / 2, () => m.Use(_steel).Dot(new(-z, 1.7f, 0.08f), Vector3.UnitZ, 0.42f, 6));
            });
        m.Use(_steel);
        // fuel tanks fill the gaps between the wheels
        m.BothSides(() => m.Box(new(2.4f, 1.7f, 0.35f), new(1.7f, 2, 2.6f), 0.15f));
        m.Box(new(0, 2.2f, 0), new(3.2f, 1.2f, 11), 0.1f);
        m.Box(new(0, 2.4f, 5.3f), new(6.4f, 1.5f, 1.2f), 0.15f);
        m.Use(_cabin);
        m.Box(new(1.4f, 4, 4), new(2.6f, 2, 2.2f), 0.15f);
        m.Use(_glass);
        m.Box(new(1.4f, 4.3f, 5.12f), new(2.2f, 1, 0.06f));
        m.Use(paint);
        m.Slab(-3.5f, 3.5f, 0.2f,
            new(-6.4f, 4.2f), new(-5, 2.9f), new(2.2f, 2.9f), new(2.9f, 5.1f),
            new(5.6f, 5.5f), new(5.6f, 6), new(2.2f, 6.2f), new(-6.2f, 6.4f));
        m.BothSides(() => m.OnWall(90, 3.5f, () =>
        {
            m.Use(paint.Shade(0.9f));
            for (var i = 0; i < 4; i++) m.Rib(4.2f - i * 1.85f, 3.15f, 6.1f);
        }, isLarge: true));
        m.OnWall(180, 6.4f, () => m.Stripes(0, 0.75f, 6.2f, 0.7f, _cabin), foot: 4.2f, lean: 0.09f, isLarge: true);
        m.OnWall(0, 5.9f, () =>
        {
            m.Vent(0, 2.35f, 2.6f, 1, _steel);
            foreach (var x in new[] { -2.4f, 2.4f }) m.Use(0xFFF0C8).Plate(x, 2.4f, 0.8f, 0.5f);
        }, isLarge: true);
        m.Use(_glass);
        m.OnWall(90, 2.7f, () => m.Plate(-4, 4.3f, 1.5f, 0.9f), isLarge: true);
        m.OnWall(270, -0.1f, () => m.Plate(4, 4.3f, 1.5f, 0.9f), isLarge: true);
    }

    private const float BeltHeight = 9.4f;

    /// <summary>Height in metres of the surface on which a conveyor carries its load.</summary>
    public const float BeltTop = BeltHeight + 0.3f;

    /// <summary>Length in metres of one piece of conveyor.</summary>
    public const float BeltLength = 24;

    /// <summary>Adds one piece of a conveyor, which is high enough to drive below.</summary>
    public static void Belt(MeshBuilder m, Color paint)
    {
        m.Use(paint);
        foreach (var x in new[] { -1.5f, 1.5f }) m.Box(new(x, BeltHeight, 0), new(0.4f, 1.3f, BeltLength));
        m.Use(_rubber);
        m.Box(new(0, BeltHeight, 0), new(2.7f, 0.6f, BeltLength));
        BeltCollider(m);
        foreach (var side in new[] { 0, 180 })
            m.OnWall(side, 0.2f, () =>
            {
                m.Use(paint).Plate(0, 0.9f, 4.4f, 0.3f);
                m.Use(_steel.Shade(1.1f));
                foreach (var turn in new[] { -0.85f, 0.85f })
                    m.At(Matrix4x4.CreateRotationZ(turn) * Matrix4x4.CreateTranslation(0, 2.7f, 0),
                        () => m.Plate(0, 0, 0.3f, 4.4f));
            }, isLarge: true);
    }

    /// <summary>Adds the part of a conveyor that stops vehicles and shells.</summary>
    public static void BeltCollider(MeshBuilder m)
    {
        m.Use(_steel);
        m.BothSides(() => Industry.Beam(m, new(3, -0.6f, 0), new(1.3f, BeltHeight, 0), 0.6f));
        m.Box(new(0, 4.6f, 0), new(4.2f, 0.4f, 0.5f));
        m.Use(_steel.Shade(0.85f)).Box(new(0, 2, 0), new(5.8f, 5.2f, 0.4f), taper: 0.72f); // closes the gap between the legs
    }

    /// <summary>Adds the hopper that catches the rock at the end of a conveyor.</summary>
    public static void Hopper(MeshBuilder m, Color paint)
    {
        m.Use(paint);
        m.Box(new(0, BeltHeight + 1.2f, 0), new(5, 5, 7.4f), 0.2f, 0.9f);
        m.Use(_steel);
        m.Box(new(0, 3, 0), new(4.4f, 11, 6.6f), 0.2f); // reaches down to the ground, so that no vehicle gets stuck below the hopper
        m.Use(_rubber);
        m.Box(new(0, BeltTop + 0.9f, 3.7f), new(2.8f, 2.2f, 0.1f));
        foreach (var side in new[] { 90, 270 })
            m.OnWall(side, 2.2f, () =>
            {
                m.Use(_steel.Shade(1.1f));
                foreach (var x in new[] { -2.4f, 2.4f }) m.Rib(x, -1, 8.1f);
                m.Stripes(0, 7.4f, 4, 0.6f, paint);
                m.Vent(0, 4.6f, 2.2f, 1.6f, _steel);
            });
    }

    /// <summary>Adds the building at the end of a conveyor, where the rock is crushed.</summary>
    public static void Crusher(MeshBuilder m, Color paint)
    {
        const float gate = -1.6f, beside = 3.6f;
        m.Use(_cabin);
        m.Box(new(0, 4, 0), new(11, 13, 12), 0.3f); // reaches deep into the ground, because the building stands on a slope
        m.Use(paint);
        m.Box(new(0, 11.2f, 0), new(12, 1.6f, 13), 0.5f);
        m.Box(new(0, 15, -1), new(5, 6.2f, 6), 0.3f, 1.25f);
        m.Use(_glass);
        m.Box(new(0, 7.4f, 0), new(11.1f, 1.3f, 9));
        m.Use(_rubber);
        m.Box(new(0, 1.4f, 6.02f), new(5, 6.8f, 0.1f));
        m.OnWall(180, 6, () =>
        {
            m.Use(paint).Panel(gate, 1.6f, 5.4f, 6.4f);
            m.Use(_steel).Plate(gate, 1.4f, 4.6f, 5.8f, 0.13f);
        }, isLarge: true);
        m.OnWall(180, 6, () =>
        {
            m.Use(_steel.Shade(0.8f));
            for (var i = 0; i < 4; i++) m.Plate(gate, 0.5f + i, 4.6f, 0.1f, 0.15f);
            m.Stripes(gate, 5.4f, 5.4f, 0.5f, paint);
            m.Door(beside, 0, _steel, paint);
            m.Vent(beside, 8.4f, 2.4f, 1.3f, _steel);
            Hammers(new(beside, 4.9f, 0));
        });
        foreach (var side in new[] { -1, 1 })
            m.OnWall(side * 90, 5.5f, () =>
            {
                m.Use(_cabin.Shade(0.86f));
                foreach (var x in new[] { -3.9f, -1.8f, 1.8f, 3.9f }) m.Rib(x, -1, 6.4f);
                m.Ladder(side * 5.2f, 0, 10.2f, _steel);
                m.Vent(0, 3.6f, 2.3f, 1.6f, _steel);
            });

        // adds a sign with crossed hammers
        void Hammers(Vector3 at)
        {
            m.Use(_steel).Dot(at + 0.06f * Vector3.UnitZ, Vector3.UnitZ, 1.05f, 8);
            m.Use(paint);
            foreach (var turn in new[] { -0.8f, 0.8f })
                m.At(Matrix4x4.CreateRotationZ(turn) * Matrix4x4.CreateTranslation(at), () =>
                {
                    m.Plate(0, -0.1f, 0.14f, 1.4f, 0.09f);
                    m.Plate(0, 0.5f, 0.6f, 0.28f, 0.12f);
                });
        }
    }
}
