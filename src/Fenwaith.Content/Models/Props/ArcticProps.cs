namespace Fenwaith.Content;

/// <summary>Builds props for maps in the ice, such as ships and stations. Each is centred on the origin and stands at y = 0.</summary>
public static class ArcticProps
{
    private static readonly Color _white = 0xF3F1EC, _orange = 0xF0763A, _steel = 0x5B6472, _rust = 0xD0603A;
    private static readonly Color _dark = 0x28303C, _glass = 0x2F4254, _snow = 0xF1F5FA;

    /// <summary>Angle in radians by which the ship leans to one side.</summary>
    private const float HeelAngle = 0.11f;

    /// <summary>Height in metres of an antenna dish above the foot of its post.</summary>
    private const float DishHeight = 4.8f;

    /// <summary>
    /// Adds the hull of a supply ship that is stuck in the ice and lifted by it. It is 46 m long, and its bow points along z.
    /// </summary>
    public static void AddShipHull(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(HeelAngle), () =>
    {
        AddHullBand(0x3E4A5C, 0.86f, -2.4f, 1.4f, 0.6f);
        AddHullBand(_rust, 1, 1.4f, 5.2f, 1.2f);
        AddHullBand(_white, 1.05f, 5.2f, 6.3f, 2);
        mesh.UsePaint(_snow, 1).AddBox(new(0, 6, -1), new(9.6f, 0.9f, 20), 0.2f);
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(_white);
            mesh.AddToWall(90, 5.6f, AddStripes, isLarge: true);
            mesh.AddToWall(90, 5.6f, AddPortholes);
            mesh.AddToWall(78, 7.14f, () => AddAnchor(-10.7f));
        });

        void AddStripes()
        {
            foreach (var (left, right) in new[] { (-6.4f, -4f), (-7.5f, -7f) })
                mesh.AddQuad(new(right, 1.6f, 0.1f), new(left, 1.6f, 0.1f), new(left - 1.2f, 5.1f, 0.1f), new(right - 1.2f, 5.1f, 0.1f));
        }

        void AddPortholes()
        {
            mesh.UsePaint(_rust.Shade(0.8f));
            foreach (var seam in new[] { -1.6f, 3.6f, 8.8f }) mesh.AddRectangle(seam, 3.3f, 0.1f, 3.7f);
            for (var x = -0.3f; x < 11; x += 2.6f)
            {
                mesh.UsePaint(_white).AddDisc(new(x, 4.2f, 0.06f), Vector3.UnitZ, 0.46f, 8);
                mesh.UsePaint(_glass).AddDisc(new(x, 4.2f, 0.1f), Vector3.UnitZ, 0.32f, 8);
            }
            mesh.AddLadder(6.2f, 0.2f, 3.4f, _steel);
        }

        void AddAnchor(float x)
        {
            mesh.UsePaint(_dark).AddRectangle(x, 4, 1.4f, 1.2f);
            mesh.UsePaint(_steel).AddRectangle(x, 3.4f, 0.24f, 1.8f, 0.1f);
            mesh.AddRectangle(x, 2.55f, 1.3f, 0.26f, 0.13f);
            foreach (var armX in new[] { -0.62f, 0.62f }) mesh.AddRectangle(x + armX, 2.85f, 0.2f, 0.5f, 0.1f);
        }

        // adds one band of the hull, which is higher at the bow than at the stern
        void AddHullBand(Color color, float width, float bottom, float top, float bowRise)
        {
            (float Z, float HalfWidth, float RiseFraction)[] sections =
                [(-22, 4.2f, 0), (-11, 5.6f, 0), (8, 5.6f, 0.1f), (16, 3.9f, 0.5f), (23, 0.3f, 1)];
            var bottomRise = MathF.Max(0, bowRise - 0.8f);
            mesh.UsePaint(color).AddHull([.. sections.Select(section => new HullSection(
                section.Z * (0.9f + 0.1f * width), section.HalfWidth * width, bottom + section.RiseFraction * bottomRise,
                top + section.RiseFraction * bowRise, 0.04f))]);
        }
    });

    /// <summary>Adds the ship's bridge, funnel and crane.</summary>
    public static void AddShipSuperstructure(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(HeelAngle), () =>
    {
        mesh.UsePaint(_white).AddBox(new(0, 8, -12), new(8.6f, 5, 10), 0.25f);
        mesh.UsePaint(_white).AddBox(new(0, 12, -10.6f), new(10.4f, 3, 6), 0.25f);
        mesh.UsePaint(_glass);
        mesh.AddBox(new(0, 12.3f, -7.6f), new(9, 1.1f, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 5.2f, 12.3f, -10.4f), new(0.2f, 1.1f, 4.6f));
        foreach (var side in new[] { -1, 1 })
            for (var i = 0; i < 3; i++) mesh.AddBox(new(side * 4.3f, 8.4f, -9 - i * 3), new(0.12f, 0.9f, 0.9f));
        mesh.AddToWall(0, -7, () => mesh.AddDoor(2.4f, 6.5f, _steel, _orange));
        mesh.WithMirroredCopy(() => mesh.AddToWall(90, 4.3f, () => // lifebelts
        {
            mesh.UsePaint(_orange).AddDisc(new(10.5f, 8.4f, 0.06f), Vector3.UnitZ, 0.5f, 8);
            mesh.UsePaint(_white).AddDisc(new(10.5f, 8.4f, 0.1f), Vector3.UnitZ, 0.27f, 8);
        }));
        mesh.UsePaint(_snow, 1).AddBox(new(0, 13.7f, -10.6f), new(10.6f, 0.5f, 6.2f), 0.2f);
        mesh.AddLathe(new(0, 10, -15.5f), new(0, 1, -0.12f), 8, ring => ring == 1 ? _white : _orange,
            new(0, 1.7f), new(3.2f, 1.6f), new(4.2f, 1.6f), new(5.6f, 1.5f));
        mesh.UsePaint(_steel);
        mesh.AddLathe(new(0, 13, -9.5f), Vector3.UnitY, 4, new Vector2(0, 0.3f), new(7, 0.1f));
        mesh.AddBox(new(0, 17, -9.5f), new(3.4f, 0.18f, 0.18f));
        mesh.UsePaint(0xF2B134);
        mesh.AddLathe(new(0, 6, 7), Vector3.UnitY, 4, new Vector2(0, 0.7f), new(6, 0.5f));
        mesh.AddLathe(new(0, 11.6f, 7), new(0.5f, 0.5f, 1), 4, new Vector2(0, 0.5f), new(13, 0.2f));
    });

    /// <summary>Adds the remains of a station whose ground broke away towards -z: decks, a cracked dome and a leaning mast.</summary>
    public static void AddStation(MeshBuilder mesh)
    {
        mesh.UsePaint(_steel);
        // the deck juts out over a cliff, so its underside is visible
        mesh.WithUndersides(() => mesh.AddBox(new(0, 1.6f, 3), new(34, 1, 15), 0.1f));
        foreach (var x in new[] { -15f, -5, 5, 15 })
            foreach (var z in new[] { -3f, 9 }) mesh.AddBox(new(x, 0, z), new(0.9f, 4, 0.9f));
        AddModule(mesh, new(-11, 5, 1), new(0, 0.04f, 0));
        AddModule(mesh, new(2, 5, 1), new(0, -0.03f, 0.02f));
        AddModule(mesh, new(13.4f, 2.4f, -6.4f), new(0.1f, 0.9f, -0.42f)); // this module has broken off and hangs over the edge
        mesh.AddLathe(new(-6, 2, 8), Vector3.UnitY, 11, i => i switch { 1 => _orange, 3 => _white.Shade(0.94f), _ => _white },
            new(0, 6.4f), new(4, 6.4f), new(5, 6.3f), new(8.4f, 5), new(11, 2.8f), new(11.8f, 0));
        mesh.UsePaint(_dark, 1).AddBall(new(-8.6f, 9.6f, 4.6f), new(2.6f, 2.2f, 2.2f), 0);
        mesh.UsePaint(_steel).AddLathe(new(8, 2, 8), new(0.16f, 1, -0.1f), 4, i => i % 2 == 0 ? _orange : _white,
            new(0, 0.95f), new(5, 0.85f), new(10, 0.7f), new(15, 0.55f), new(20, 0.4f), new(25, 0.2f));
        mesh.UseGlow(_orange, 0.8f).AddBall(new(12.1f, 27, 5.5f), new(0.7f), 0);
        mesh.WithTransform(Matrix4x4.CreateScale(1.5f) * Matrix4x4.CreateTranslation(15, 2, 7), () =>
        {
            AddDishPost(mesh);
            AddDish(mesh);
        });
    }

    /// <summary>
    /// Adds an upright block of ice, about 2 metres wide and 3 metres high. It extends below the ground, so that it can be tilted against a
    /// wall without showing its base.
    /// </summary>
    public static void AddIceSpire(MeshBuilder mesh, int seed, Color[] iceColors, Color topColor)
    {
        const int sideCount = 6;
        Vector3[][] rings = [CreateRing(-1.3f, 1.1f), CreateRing(0, 1), CreateRing(0.9f, 0.82f), CreateRing(2.2f, 0.42f)];
        for (var i = 0; i < sideCount; i++)
        {
            var nextIndex = (i + 1) % sideCount;
            for (var k = 0; k < 3; k++)
            {
                var colorStep = Math.Max(k, 1);
                mesh.UsePaint(iceColors[(i + colorStep + seed) % iceColors.Length].Shade(0.84f + 0.1f * colorStep), 1);
                mesh.AddQuad(rings[k][i], rings[k][nextIndex], rings[k + 1][nextIndex], rings[k + 1][i]);
            }
            if (i > 0 && i + 1 < sideCount) mesh.UsePaint(topColor, 1).AddTriangle(rings[^1][0], rings[^1][i], rings[^1][nextIndex]);
        }

        Vector3[] CreateRing(float y, float radius) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            float angle = -i * MathF.Tau / sideCount, pointRadius = radius * (0.75f + 0.5f * Noise.GetValue(i, seed));
            var pointHeight = y + 0.5f * Noise.GetValue(i, seed, (int)(y + 3)) * MathF.Max(0, y);
            return new Vector3(MathF.Sin(angle) * pointRadius + 0.12f * y, pointHeight, MathF.Cos(angle) * pointRadius);
        })];
    }

    /// <summary>Adds tilted plates of ice that were pushed up from below.</summary>
    public static void AddIceFloes(MeshBuilder mesh, int seed, Color iceColor, Color topColor)
    {
        for (var i = 0; i < 5; i++)
        {
            var tilt = Matrix4x4.CreateRotationX(0.25f + 0.4f * Noise.GetValue(i, 1, seed));
            var rotation = Matrix4x4.CreateRotationY(0.5f * (i - 2));
            var translation = Matrix4x4.CreateTranslation((i - 2) * 2.3f, 0.3f, 1.4f * Noise.GetValue(i, 3, seed));
            mesh.UsePaint(iceColor.Shade(0.9f + 0.07f * i));
            mesh.EdgeColor = topColor;
            mesh.WithTransform(tilt * rotation * translation,
                () => mesh.AddBox(default, new(2.6f + Noise.GetValue(i, 2, seed), 0.9f, 3.4f), 0.12f));
        }
    }

    /// <summary>Adds a tube-shaped part of a station, 12 m long along x.</summary>
    private static void AddModule(MeshBuilder mesh, Vector3 position, Vector3 angles) =>
        mesh.WithTransform(Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z) * Matrix4x4.CreateTranslation(position),
            () => AddTube(mesh));

    private static void AddTube(MeshBuilder mesh)
    {
        mesh.UsePaint(_white).AddLathe(new(-6, 0, 0), Vector3.UnitX, 10, i => i switch { 0 => _dark, 2 or 6 => _orange, _ => null },
            new(0, 0), new(0, 2.4f), new(0.6f, 3.1f), new(1.8f, 3.1f), new(6, 3.1f),
            new(10.2f, 3.1f), new(10.8f, 3.1f), new(12, 3.1f), new(12.05f, 2.6f));
        mesh.UsePaint(_dark).AddDisc(new(6.08f, 0, 0), Vector3.UnitX, 2.5f, 8);
        for (var i = 0; i < 3; i++) mesh.UsePaint(_glass).AddBox(new(-2.8f + i * 2.6f, 0.5f, -2.95f), new(1.3f, 1.1f, 0.3f));
        mesh.AddToWall(0, 2.95f, () =>
        {
            mesh.UsePaint(_orange).AddDisc(new(0, 0, 0.06f), Vector3.UnitZ, 0.85f, 8);
            foreach (var x in new[] { -2.6f, 2.6f }) mesh.UsePaint(_glass).AddRectangle(x, 0.2f, 1.2f, 0.9f);
        }, isLarge: true);
        mesh.AddToWall(0, 2.95f, () => mesh.UsePaint(_steel).AddDisc(new(0, 0, 0.1f), Vector3.UnitZ, 0.4f, 8));
    }

    /// <summary>Adds a module that fell from the cliff and is half covered by snow.</summary>
    public static void AddFallenModule(MeshBuilder mesh)
    {
        mesh.WithTransform(Matrix4x4.CreateRotationZ(0.1f) * Matrix4x4.CreateTranslation(0, 1.5f, 0), () => AddTube(mesh));
        mesh.UsePaint(_snow, 1).AddBall(new(-4, 0, -1.5f), new(4.4f, 1.8f, 4), 1);
    }

    public static void AddDish(MeshBuilder mesh)
    {
        var axis = Vector3.Normalize(new(-0.3f, 0.7f, -0.7f));
        var dishPosition = new Vector3(0, DishHeight, 0);
        mesh.UsePaint(_white).AddLathe(dishPosition, axis, 10, i => i == 3 ? _white.Shade(0.8f) : null,
            new(0, 0), new(0, 0.5f), new(0.5f, 2.2f), new(1.4f, 3.4f), new(0.7f, 2), new(0.35f, 0));
        mesh.UsePaint(_orange).AddLathe(dishPosition, axis, 4, new Vector2(0, 0.12f), new(2.6f, 0.12f));
    }

    /// <summary>Adds the post of an antenna dish. The dish is a separate prop, so that vehicles can drive below it.</summary>
    public static void AddDishPost(MeshBuilder mesh) =>
        mesh.UsePaint(_steel).AddLathe(default, Vector3.UnitY, 6, new Vector2(-0.6f, 0.9f), new(DishHeight, 0.4f));

    /// <summary>Adds a hall for vehicles with a round roof and closed gates, 20 m long along x.</summary>
    public static void AddHall(MeshBuilder mesh)
    {
        const float halfLength = 10, radius = 7;
        const int segmentCount = 8;
        for (var i = 0; i < segmentCount; i++)
        {
            var color = i switch
            {
                0 or segmentCount - 1 => _steel.Shade(1.2f),
                3 or 4 => _snow,
                _ => _white.Shade(0.93f + 0.02f * (i % 3)),
            };
            mesh.UsePaint(color, 1);
            mesh.AddQuad(GetRoofPoint(-halfLength, i), GetRoofPoint(halfLength, i), GetRoofPoint(halfLength, i + 1),
                GetRoofPoint(-halfLength, i + 1));
        }
        foreach (var side in new[] { -1, 1 })
        {
            mesh.UsePaint(_orange, 1);
            for (var i = 0; i < segmentCount; i++) // the end wall, which reaches the outer edge of the roof's ribs
            {
                var (backPoint, frontPoint) = side < 0 ? (i, i + 1) : (i + 1, i);
                mesh.AddTriangle(new(side * halfLength, -0.8f, 0), GetOuterPoint(side * halfLength, backPoint),
                    GetOuterPoint(side * halfLength, frontPoint));
            }
            mesh.UsePaint(_dark).AddBox(new(side * halfLength, 1.7f, 0), new(0.3f, 5, 6.6f));
            mesh.UsePaint(_white).AddBox(new(side * halfLength, 5.1f, 0), new(0.3f, 0.7f, 5));
            mesh.AddToWall(side * 90, halfLength + 0.15f, AddGate, isLarge: true);
            mesh.AddToWall(90 - side * 90, radius + 0.12f, AddWindows, footHeight: -0.8f, lean: 0.2f, isLarge: true);
        }
        // only this end has a door, because the snow at the other end is too high
        mesh.AddToWall(270, halfLength, () => mesh.AddDoor(-4.7f, 0, _steel, _white), isLarge: true);
        // the ribs of the roof: one at each end and one in the middle
        foreach (var x in new[] { -halfLength + 0.36f, 0, halfLength - 0.36f })
            mesh.UsePaint(_orange, 1).AddLoft([.. Enumerable.Range(0, segmentCount + 1).Select(i => GetRibSection(x, i))]);

        void AddGate()
        {
            mesh.AddStripes(0, 4.45f, 6.4f, 0.45f, _orange);
            mesh.UsePaint(_steel);
            foreach (var x in new[] { -1.65f, 0, 1.65f }) mesh.AddRectangle(x, 1.7f, 0.1f, 4.8f);
            foreach (var x in new[] { -2.45f, -0.82f, 0.82f, 2.45f }) mesh.AddRectangle(x, 2.9f, 0.9f, 0.5f);
        }

        void AddWindows()
        {
            foreach (var x in new[] { -7, -2.6f, 2.6f, 7 }) mesh.AddWindow(x, 2.7f, 1.4f, 0.7f, _white);
        }

        static Vector3 GetRoofPoint(float x, int i)
        {
            // both ends of the arch are below the ground
            if (i is 0 or segmentCount) return new(x, -0.8f, (i == 0 ? -1 : 1) * (radius + 0.12f));
            var angle = i * MathF.PI / segmentCount;
            return new(x, MathF.Sin(angle) * radius - 0.2f, -MathF.Cos(angle) * radius);
        }
        static Vector3 GetOuterPoint(float x, int i) => GetRoofPoint(x, i) * new Vector3(1, 1.025f, 1.025f);
        static Vector3[] GetRibSection(float x, int i) =>
            [GetRoofPoint(x - 0.35f, i), GetOuterPoint(x - 0.35f, i), GetOuterPoint(x + 0.35f, i), GetRoofPoint(x + 0.35f, i)];
    }

    /// <summary>Adds a landing pad that is level with the snow.</summary>
    public static void AddLandingPad(MeshBuilder mesh)
    {
        const int sideCount = 16;
        AddDisc(_steel.Shade(1.1f), 13, 0.14f);
        AddDisc(_orange, 10.6f, 0.16f);
        AddDisc(_steel.Shade(1.16f), 9.6f, 0.18f);
        mesh.UsePaint(_white, 1);
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 2.4f, 0.1f, 0), new(1.2f, 0.2f, 7.6f));
        mesh.AddBox(new(0, 0.1f, 0), new(3.8f, 0.2f, 1.2f));

        void AddDisc(Color color, float radius, float height) =>
            mesh.UsePaint(color, 1).AddLathe(default, Vector3.UnitY, sideCount, new Vector2(-0.6f, radius), new(height, radius));
    }

    /// <summary>Adds an abandoned tracked truck of the station, 9 m long along z.</summary>
    public static void AddCrawler(MeshBuilder mesh)
    {
        foreach (var side in new[] { -1, 1 })
            mesh.UsePaint(0x2F3138).AddPlate(side * 1.9f - 0.6f, side * 1.9f + 0.6f, 0.1f,
                new(-3.42f, -0.7f), new(-4.4f, 0.6f), new(-3.6f, 1.3f), new(3.6f, 1.3f), new(4.4f, 0.7f), new(3.46f, -0.7f));
        mesh.UsePaint(_steel).AddBox(new(0, 1.5f, 0), new(4, 0.6f, 8.4f), 0.1f);
        mesh.UsePaint(_orange).AddBox(new(0, 3.2f, -1.6f), new(4.4f, 3, 5.2f), 0.25f);
        mesh.UsePaint(_white).AddBox(new(0, 2.9f, 2.6f), new(4.2f, 2.4f, 2.9f), 0.3f, 0.9f);
        mesh.UsePaint(_glass).AddBox(new(0, 3.3f, 3.98f), new(3.3f, 0.9f, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.UsePaint(_glass).AddBox(new(side * 1.98f, 3.3f, 2.7f), new(0.2f, 0.9f, 1.6f));
        mesh.UsePaint(_snow, 1).AddBox(new(0, 4.85f, -1.6f), new(4.2f, 0.4f, 5), 0.2f);
        mesh.UsePaint(_steel).AddLathe(new(1.6f, 4.6f, 0.4f), Vector3.UnitY, 4, new Vector2(0, 0.14f), new(2.6f, 0.05f));
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddToWall(90, 2.5f, () =>
            {
                mesh.UsePaint(_steel.Shade(0.85f));
                for (var x = -2.7f; x < 3; x += 1.8f) mesh.AddDisc(new(x, 0.3f, 0.05f), Vector3.UnitZ, 0.6f, 6);
            });
            mesh.AddToWall(90, 2.2f, () =>
            {
                mesh.UsePaint(_white).AddRectangle(1.6f, 4.1f, 5, 0.35f);
                mesh.AddVent(3, 2.8f, 1.4f, 1, _steel);
            }, isLarge: true);
        });
        mesh.AddToWall(180, 4.2f, () => mesh.AddDoor(0, 1.85f, _steel, _white), isLarge: true);
    }

    /// <summary>Adds a lamp on a post, which marks a spot in the snow.</summary>
    public static void AddBeacon(MeshBuilder mesh)
    {
        mesh.UsePaint(_steel).AddLathe(Vector3.Zero, Vector3.UnitY, 5, new Vector2(-0.4f, 0.3f), new(2.2f, 0.2f));
        mesh.UseGlow(0xFFB04A, 0.9f).AddLathe(new(0, 2.2f, 0), Vector3.UnitY, 5,
            new Vector2(0, 0.34f), new(0.7f, 0.34f), new(0.9f, 0));
    }

    /// <summary>Adds a wall of snow blocks that gives shelter from the wind.</summary>
    public static void AddSnowWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.4f;
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.5f + 1.3f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - 0.4f,
                0.2f * (Noise.GetValue(i, 2, seed) - 0.5f));
            mesh.UsePaint(((Color)0xCFE0EE).Shade(0.96f + 0.06f * (i % 2)))
                .AddBox(position, new(blockLength - 0.05f, height + 0.8f, 1.6f), 0.18f);
        }
    }
}
