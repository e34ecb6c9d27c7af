using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The building of the hangar: walls, roof, gate and floor.</summary>
internal static partial class Hall
{
    private const float HalfWidth = 24, Back = 34, Front = -14, CeilingHeight = 13;

    private static readonly Color _wall = 0x47536B, _rib = 0x343E53;
    private static readonly Lazy<Mesh[]> _shape = new(MakeHall);
    private static readonly Lazy<Mesh> _floor = new(MakeFloor);

    public static Node Build() => new("Hall")
    {
        new Node("Walls").And([.. _shape.Value.Select(static part =>
            new Node("Part") { new Model { Mesh = part, Materials = { new Material(MaterialKind.Solid, Color.White) } } })]),
        // The floor is translucent, so that the mirrored models below it look like reflections.
        new Node("Floor")
        {
            new Model { Mesh = _floor.Value, Materials = { new Material(MaterialKind.Blended, Color.White.Fade(0.82f)) } },
        },
        // In scenes without terrain, the renderer casts a ray to find the ground that shadows fall on. Here, the ray hits this collider.
        new Node("Ground", at: new(0, Stands.Height - 0.5f, 0)) { new Collider { Shape = ColliderShape.Box(80, 1, 80) } },
    };

    [Prepares(AppConstant.SceneMenu), Prepares(AppConstant.SceneLobby)]
    internal static void Prepare(string scene) => _ = (_shape.Value, _floor.Value);

    private static Mesh MakeFloor()
    {
        Color near = 0x3A4560, far = 0x222B40;
        var floor = new MeshBuilder();
        for (var i = 0; i < 8; i++)
            for (var k = 0; k < 8; k++)
            {
                var fromMiddle = new Vector2(i - 3.5f, k - 2.5f).Length();
                floor.UseGlow(near.Mix(far, Math.Clamp((fromMiddle - 0.5f) / 4, 0, 1)), 1);
                float left = i * 7 - 28, front = k * 7 - 18;
                floor.Quad(new(left, 0, front), new(left + 7, 0, front), new(left + 7, 0, front + 7), new(left, 0, front + 7));
            }
        floor.BothSides(() => // the lines on both sides of the path to the gate
        {
            floor.UseGlow(0x9C7A34, 1);
            floor.Quad(new(6.2f, 0.01f, -14), new(6.4f, 0.01f, -14), new(6.4f, 0.01f, 33), new(6.2f, 0.01f, 33));
        });
        return floor.ToMesh();
    }

    /// <summary>Builds the hall in several parts, so that parts outside the camera's view aren't drawn.</summary>
    private static Mesh[] MakeHall()
    {
        var hall = new MeshBuilder();
        List<int> ends = [0];
        foreach (var build in (Action<MeshBuilder>[])[AddFarEnd, AddFront, AddRoof, .. Sides()])
        {
            build(hall);
            ends.Add(hall.Vertices.Count);
        }
        AmbientOcclusion.Bake(hall.Vertices, 3, hasGround: true, 0.8f);
        var corners = CollectionsMarshal.AsSpan(hall.Vertices);
        AddLamplight(corners);
        var parts = new Mesh[ends.Count - 1];
        for (var i = 0; i < parts.Length; i++) parts[i] = MeshBuilder.ToMesh(corners[ends[i]..ends[i + 1]]);
        return parts;
    }

    private static void AddFarEnd(MeshBuilder hall)
    {
        hall.Use(_wall);
        hall.Quad(new(-HalfWidth, 0, Back), new(HalfWidth, 0, Back), new(HalfWidth, CeilingHeight, Back),
            new(-HalfWidth, CeilingHeight, Back));
        AddEvening(hall);
        AddGate(hall);
        hall.Use(_rib);
        // the crane's rails and the pipes end here
        hall.BothSides(() => hall.Box(new(HalfWidth - 1.1f, CeilingHeight / 2, Back), new(2.2f, CeilingHeight, 0.8f)));
        AddCrane(hall);
        hall.OnWall(180, -Back, () =>
        {
            hall.Use(_wall.Shade(0.74f));
            foreach (var x in new[] { -19.9f, 19.9f }) hall.Plate(x, Dado / 2, 8.2f, Dado);
            AddDoor(hall, 19.5f);
            hall.Vent(-19.8f, 3.7f, 2.4f, 1.6f, _steel);
        });
    }

    /// <summary>
    /// The front wall, which is visible only in the showroom. It is flat, because the camera of the lobby looks through it from behind.
    /// </summary>
    private static void AddFront(MeshBuilder hall) => hall.OnWall(0, Front, () =>
    {
        const float half = 5.2f, high = 6.2f;
        foreach (var x in new[] { -18, -6, 6, 18 })
        {
            hall.Use(_wall.Shade(0.74f)).Plate(x, Dado / 2, 12, Dado, 0);
            hall.Use(_wall).Plate(x, (CeilingHeight + Dado) / 2, 12, CeilingHeight - Dado, 0);
        }
        hall.Use(_rib).Plate(0, high / 2 + 0.2f, 2 * half + 0.8f, high + 0.4f);
        for (var i = 0; i < 4; i++)
            for (var k = 0; k < 3; k++)
            {
                var (x, y) = ((i - 1.5f) * half / 2, (k + 0.5f) * high / 3);
                hall.Use(_steel).Plate(x, y, half / 2 - 0.12f, high / 3 - 0.12f, 0.1f);
                hall.Use(_steel.Shade(0.9f)).Plate(x, y - 0.04f, half / 2 - 0.24f, high / 3 - 0.2f, 0.14f);
            }
        foreach (var x in new[] { -15, -7.5f, 7.5f, 15 })
        {
            hall.Use(_rib).Plate(x, CeilingHeight / 2, 1.1f, CeilingHeight);
            hall.UseGlow(_cold, 0.85f).Plate(x, 4.4f, 0.24f, 5.2f, 0.1f);
        }
        foreach (var x in new[] { -11.25f, 0, 11.25f }) hall.At(Matrix4x4.CreateTranslation(x, 0, 0), () => AddWindow(hall));
        hall.At(Matrix4x4.CreateTranslation(-11.25f, 0, 0), () => AddEntrance(hall));
        hall.At(Matrix4x4.CreateTranslation(18.5f, 0, 0), () => AddCupboards(hall));
        hall.At(Matrix4x4.CreateTranslation(-18.5f, 0, 0), () => AddCrates(hall, 5));
    });

    /// <summary>The view through the half-open gate at the far end: evening sky and hills.</summary>
    private static void AddEvening(MeshBuilder hall)
    {
        const int bands = 16;
        Color low = 0xFFE0B0, middle = 0xF6B48C, high = 0x8E8DB8;
        for (var i = 0; i < bands; i++)
        {
            var share = (i + 0.5f) / bands;
            var color = share < 0.45f
                ? low.Mix(middle, share / 0.45f)
                : middle.Mix(high, (share - 0.45f) / 0.55f);
            hall.UseGlow(color, 0.85f);
            var (from, to, z) = (5.6f + 3.8f * i / bands, 5.6f + 3.8f * (i + 1) / bands, Back - 0.05f);
            hall.Quad(new(-15, from, z), new(15, from, z), new(15, to, z), new(-15, to, z));
        }
        hall.UseGlow(0xC98A78, 0.7f);
        for (var i = 0; i < 7; i++)
        {
            var (x, top, z) = (-13 + i * 4.2f, 5.6f + (0.5f + 0.9f * Noise.At(i, 3)), Back - 0.08f);
            hall.Quad(new(x - 2.6f, 5.5f, z), new(x + 2.4f, 5.5f, z), new(x + 1.3f, top, z), new(x - 1.5f, top, z));
        }
    }

    private static void AddGate(MeshBuilder hall)
    {
        hall.Use(0x55627D);
        for (var i = 0; i < 6; i++) hall.Box(new(-12.5f + i * 5, 2.8f, Back - 0.3f), new(4.7f, 5.6f, 0.5f), 0.12f);
        hall.OnWall(180, -Back + 0.55f, () =>
        {
            for (var i = 0; i < 6; i++)
                foreach (var y in new[] { 1.9f, 3.9f }) hall.Panel(-12.5f + i * 5, y, 3.9f, 1.5f);
            hall.Use(0xFFB938, 1);
            for (var i = 0; i < 12; i++) hall.Plate(-13.8f + i * 2.5f, 0.35f, 1.2f, 0.5f);
        });
        hall.Use(0x39445C);
        hall.Box(new(0, 9.7f, Back - 0.4f), new(31, 0.7f, 0.8f), 0.1f);
        hall.BothSides(() => hall.Box(new(15.4f, 5, Back - 0.4f), new(0.8f, 10, 0.8f), 0.1f));
    }
}
