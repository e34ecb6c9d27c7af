namespace Fenwaith.Content;

/// <summary>Builds the halls, vehicles and antennas of a station in the ice. Each is centred on the origin and stands at y = 0.</summary>
public static class ArcticStation
{
    private static readonly Color _white = 0xF3F1EC, _orange = 0xF0763A, _dark = 0x28303C, _snow = 0xF1F5FA;

    /// <summary>Height in metres of an antenna dish above the foot of its post.</summary>
    private const float DishHeight = 4.8f;

    /// <summary>Adds the remains of a station whose ground broke away towards -z: decks, a cracked dome and a leaning mast.</summary>
    public static void AddRemains(MeshBuilder mesh)
    {
        const float deckHeight = 2, moduleHeight = deckHeight + 3;
        AddDeck();
        AddModule(mesh, new(-11, moduleHeight, 1), new(0, 0.04f, 0));
        AddModule(mesh, new(2, moduleHeight, 1), new(0, -0.03f, 0.02f));
        AddModule(mesh, new(13.4f, 2.4f, -6.4f), new(0.1f, 0.9f, -0.42f)); // this module has broken off and hangs over the edge
        AddDome();
        AddMast();
        mesh.WithTransform(Matrix4x4.CreateScale(1.5f) * Matrix4x4.CreateTranslation(15, deckHeight, 7), () =>
        {
            AddDishPost(mesh);
            AddDish(mesh);
        });

        void AddDeck()
        {
            mesh.UsePaint(PropColors.Steel);
            // the deck juts out over a cliff, so its underside is visible
            mesh.WithUndersides(() => mesh.AddBox(new(0, deckHeight - 0.4f, 3), new(34, 1, 15), 0.1f));
            foreach (var x in new[] { -15f, -5, 5, 15 })
                foreach (var z in new[] { -3f, 9 }) mesh.AddBox(new(x, 0, z), new(0.9f, 4, 0.9f));
        }

        void AddDome()
        {
            mesh.AddLathe(new(-6, deckHeight, 8), Vector3.UnitY, 11, i => i switch { 1 => _orange, 3 => _white.Shade(0.94f), _ => _white },
                new(0, 6.4f), new(4, 6.4f), new(5, 6.3f), new(8.4f, 5), new(11, 2.8f), new(11.8f, 0));
            mesh.UsePaint(_dark, 1).AddBall(new(-8.6f, 9.6f, 4.6f), new(2.6f, 2.2f, 2.2f), 0); // the hole in the dome
        }

        void AddMast()
        {
            mesh.UsePaint(PropColors.Steel).AddLathe(new(8, deckHeight, 8), new(0.16f, 1, -0.1f), 4, i => i % 2 == 0 ? _orange : _white,
                new(0, 0.95f), new(5, 0.85f), new(10, 0.7f), new(15, 0.55f), new(20, 0.4f), new(25, 0.2f));
            mesh.UseGlow(_orange, 0.8f).AddBall(new(12.1f, 27, 5.5f), new(0.7f), 0);
        }
    }

    /// <summary>Adds a tube-shaped part of a station, see <see cref="AddTube"/>.</summary>
    private static void AddModule(MeshBuilder mesh, Vector3 position, Vector3 angles) =>
        mesh.WithTransform(Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z) * Matrix4x4.CreateTranslation(position),
            () => AddTube(mesh));

    /// <summary>Adds a tube with windows and a hatch, 12 m long along x.</summary>
    private static void AddTube(MeshBuilder mesh)
    {
        const float halfLength = 6, radius = 3.1f, windowZ = 2.95f;
        mesh.UsePaint(_white).AddLathe(new(-halfLength, 0, 0), Vector3.UnitX, 10,
            i => i switch { 0 => _dark, 2 or 6 => _orange, _ => null },
            new(0, 0), new(0, 2.4f), new(0.6f, radius), new(1.8f, radius), new(6, radius),
            new(10.2f, radius), new(10.8f, radius), new(12, radius), new(12.05f, 2.6f));
        mesh.UsePaint(_dark).AddDisc(new(halfLength + 0.08f, 0, 0), Vector3.UnitX, 2.5f, 8);
        mesh.UsePaint(PropColors.Glass);
        for (var i = 0; i < 3; i++) mesh.AddBox(new(-2.8f + i * 2.6f, 0.5f, -windowZ), new(1.3f, 1.1f, 0.3f));
        mesh.AddToWall(0, windowZ, AddHatch, isLarge: true);
        mesh.AddToWall(0, windowZ, () => mesh.UsePaint(PropColors.Steel).AddDisc(new(0, 0, 0.1f), Vector3.UnitZ, 0.4f, 8));

        void AddHatch()
        {
            mesh.UsePaint(_orange).AddDisc(new(0, 0, 0.06f), Vector3.UnitZ, 0.85f, 8);
            mesh.UsePaint(PropColors.Glass);
            foreach (var x in new[] { -2.6f, 2.6f }) mesh.AddRectangle(x, 0.2f, 1.2f, 0.9f);
        }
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
        var position = new Vector3(0, DishHeight, 0);
        mesh.UsePaint(_white).AddLathe(position, axis, 10, i => i == 3 ? _white.Shade(0.8f) : null,
            new(0, 0), new(0, 0.5f), new(0.5f, 2.2f), new(1.4f, 3.4f), new(0.7f, 2), new(0.35f, 0));
        mesh.UsePaint(_orange).AddLathe(position, axis, 4, new Vector2(0, 0.12f), new(2.6f, 0.12f));
    }

    /// <summary>Adds the post of an antenna dish. The dish is a separate prop, so that vehicles can drive below it.</summary>
    public static void AddDishPost(MeshBuilder mesh) =>
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, 6, new Vector2(-0.6f, 0.9f), new(DishHeight, 0.4f));

    /// <summary>Adds a hall for vehicles with a round roof and closed gates, 20 m long along x.</summary>
    public static void AddHall(MeshBuilder mesh)
    {
        const float halfLength = 10, radius = 7, footHeight = -0.8f;
        const float footDistance = radius + 0.12f; // from the middle of the hall to the foot of the roof
        const int segmentCount = 8;
        AddRoof();
        foreach (var side in new[] { -1, 1 })
        {
            AddEndWall(side);
            mesh.UsePaint(_dark).AddBox(new(side * halfLength, 1.7f, 0), new(0.3f, 5, 6.6f)); // gate
            mesh.UsePaint(_white).AddBox(new(side * halfLength, 5.1f, 0), new(0.3f, 0.7f, 5)); // sign above it
            mesh.AddToWall(side * 90, halfLength + 0.15f, AddGateDetails, isLarge: true);
            mesh.AddToWall(90 - side * 90, footDistance, AddWindows, footHeight, lean: 0.2f, isLarge: true);
        }
        // only this end has a door, because the snow at the other end is too high
        mesh.AddToWall(270, halfLength, () => mesh.AddDoor(-4.7f, 0, PropColors.Steel, _white), isLarge: true);
        // the ribs of the roof: one at each end and one in the middle
        foreach (var x in new[] { -halfLength + 0.36f, 0, halfLength - 0.36f })
            mesh.UsePaint(_orange, 1).AddLoft([.. Enumerable.Range(0, segmentCount + 1).Select(i => GetRibSection(x, i))]);

        void AddRoof()
        {
            for (var i = 0; i < segmentCount; i++)
            {
                var color = i switch
                {
                    0 or segmentCount - 1 => PropColors.Steel.Shade(1.2f),
                    3 or 4 => _snow,
                    _ => _white.Shade(0.93f + 0.02f * (i % 3)),
                };
                mesh.UsePaint(color, 1).AddQuad(GetRoofPoint(-halfLength, i), GetRoofPoint(halfLength, i), GetRoofPoint(halfLength, i + 1),
                    GetRoofPoint(-halfLength, i + 1));
            }
        }

        // adds an end wall, which reaches the outer edge of the roof's ribs
        void AddEndWall(int side)
        {
            mesh.UsePaint(_orange, 1);
            for (var i = 0; i < segmentCount; i++)
            {
                var (backPoint, frontPoint) = side < 0 ? (i, i + 1) : (i + 1, i);
                mesh.AddTriangle(new(side * halfLength, footHeight, 0), GetOuterPoint(side * halfLength, backPoint),
                    GetOuterPoint(side * halfLength, frontPoint));
            }
        }

        void AddGateDetails()
        {
            mesh.AddStripes(0, 4.45f, 6.4f, 0.45f, _orange);
            mesh.UsePaint(PropColors.Steel);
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
            if (i is 0 or segmentCount) return new(x, footHeight, (i == 0 ? -1 : 1) * footDistance);
            var angle = i * MathF.PI / segmentCount;
            return new(x, MathF.Sin(angle) * radius - 0.2f, -MathF.Cos(angle) * radius);
        }

        static Vector3 GetOuterPoint(float x, int i) => GetRoofPoint(x, i) * new Vector3(1, 1.025f, 1.025f);

        static Vector3[] GetRibSection(float x, int i)
        {
            const float halfWidth = 0.35f;
            return [GetRoofPoint(x - halfWidth, i), GetOuterPoint(x - halfWidth, i), GetOuterPoint(x + halfWidth, i),
                GetRoofPoint(x + halfWidth, i)];
        }
    }

    /// <summary>Adds a landing pad that is level with the snow.</summary>
    public static void AddLandingPad(MeshBuilder mesh)
    {
        AddDisc(PropColors.Steel.Shade(1.1f), 13, 0.14f);
        AddDisc(_orange, 10.6f, 0.16f);
        AddDisc(PropColors.Steel.Shade(1.16f), 9.6f, 0.18f);
        mesh.UsePaint(_white, 1); // the letter H
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 2.4f, 0.1f, 0), new(1.2f, 0.2f, 7.6f));
        mesh.AddBox(new(0, 0.1f, 0), new(3.8f, 0.2f, 1.2f));

        void AddDisc(Color color, float radius, float height) =>
            mesh.UsePaint(color, 1).AddLathe(default, Vector3.UnitY, 16, new Vector2(-0.6f, radius), new(height, radius));
    }

    /// <summary>Adds an abandoned tracked truck of the station, 9 m long along z.</summary>
    public static void AddCrawler(MeshBuilder mesh)
    {
        const float trackX = 1.9f, trackHalfWidth = 0.6f, windowHeight = 3.3f;
        mesh.UsePaint(0x2F3138);
        foreach (var side in new[] { -1, 1 })
            mesh.AddPlate(side * trackX - trackHalfWidth, side * trackX + trackHalfWidth, 0.1f,
                new(-3.42f, -0.7f), new(-4.4f, 0.6f), new(-3.6f, 1.3f), new(3.6f, 1.3f), new(4.4f, 0.7f), new(3.46f, -0.7f));
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 1.5f, 0), new(4, 0.6f, 8.4f), 0.1f);
        mesh.UsePaint(_orange).AddBox(new(0, 3.2f, -1.6f), new(4.4f, 3, 5.2f), 0.25f); // load
        mesh.UsePaint(_white).AddBox(new(0, 2.9f, 2.6f), new(4.2f, 2.4f, 2.9f), 0.3f, 0.9f); // cabin
        mesh.UsePaint(PropColors.Glass).AddBox(new(0, windowHeight, 3.98f), new(3.3f, 0.9f, 0.2f));
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 1.98f, windowHeight, 2.7f), new(0.2f, 0.9f, 1.6f));
        mesh.UsePaint(_snow, 1).AddBox(new(0, 4.85f, -1.6f), new(4.2f, 0.4f, 5), 0.2f);
        mesh.UsePaint(PropColors.Steel).AddLathe(new(1.6f, 4.6f, 0.4f), Vector3.UnitY, 4, new Vector2(0, 0.14f), new(2.6f, 0.05f));
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddToWall(90, trackX + trackHalfWidth, AddRollers);
            mesh.AddToWall(90, 2.2f, AddSideDetails, isLarge: true);
        });
        mesh.AddToWall(180, 4.2f, () => mesh.AddDoor(0, 1.85f, PropColors.Steel, _white), isLarge: true);

        void AddRollers()
        {
            mesh.UsePaint(PropColors.Steel.Shade(0.85f));
            for (var x = -2.7f; x < 3; x += 1.8f) mesh.AddDisc(new(x, 0.3f, 0.05f), Vector3.UnitZ, 0.6f, 6);
        }

        void AddSideDetails()
        {
            mesh.UsePaint(_white).AddRectangle(1.6f, 4.1f, 5, 0.35f);
            mesh.AddVent(3, 2.8f, 1.4f, 1, PropColors.Steel);
        }
    }

    /// <summary>Adds a lamp on a post, which marks a spot in the snow.</summary>
    public static void AddBeacon(MeshBuilder mesh)
    {
        const float postHeight = 2.2f;
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, 5, new Vector2(-0.4f, 0.3f), new(postHeight, 0.2f));
        mesh.UseGlow(0xFFB04A, 0.9f).AddLathe(new(0, postHeight, 0), Vector3.UnitY, 5,
            new Vector2(0, 0.34f), new(0.7f, 0.34f), new(0.9f, 0));
    }
}
