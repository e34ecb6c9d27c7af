using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The building of the hangar: walls, roof, gate and floor.</summary>
internal static partial class Hall
{
    private const float HalfWidth = 24, BackZ = 34, FrontZ = -14, CeilingHeight = 13;

    private static readonly Color _wallColor = 0x47536B, _ribColor = 0x343E53;
    private static readonly Lazy<Mesh[]> _hallMeshes = new(BuildHallMeshes);
    private static readonly Lazy<Mesh> _floorMesh = new(BuildFloorMesh);

    public static Node Build() => new("Hall")
    {
        new Node("Walls").WithChildren([.. _hallMeshes.Value.Select(static mesh =>
            new Node("Part") { new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) } } })]),
        // The floor is translucent, so that the mirrored models below it look like reflections.
        new Node("Floor")
        {
            new Model { Mesh = _floorMesh.Value, Materials = { new Material(MaterialKind.Blended, Color.White.Fade(0.82f)) } },
        },
        // In scenes without terrain, the renderer casts a ray to find the ground that shadows fall on. Here, the ray hits this collider.
        new Node("Ground", position: new(0, Stands.Height - 0.5f, 0)) { new Collider { Shape = ColliderShape.Box(80, 1, 80) } },
    };

    [Preparation(AppConstant.SceneMenu), Preparation(AppConstant.SceneLobby)]
    internal static void Prepare(string scene) => _ = (_hallMeshes.Value, _floorMesh.Value);

    private static Mesh BuildFloorMesh()
    {
        Color nearColor = 0x3A4560, farColor = 0x222B40;
        var floor = new MeshBuilder();
        for (var i = 0; i < 8; i++)
            for (var k = 0; k < 8; k++)
            {
                var centreDistance = new Vector2(i - 3.5f, k - 2.5f).Length();
                floor.UseGlow(nearColor.Mix(farColor, Math.Clamp((centreDistance - 0.5f) / 4, 0, 1)), 1);
                float x = i * 7 - 28, z = k * 7 - 18;
                floor.AddQuad(new(x, 0, z), new(x + 7, 0, z), new(x + 7, 0, z + 7), new(x, 0, z + 7));
            }
        floor.WithMirroredCopy(() => // the lines on both sides of the path to the gate
        {
            floor.UseGlow(0x9C7A34, 1);
            floor.AddQuad(new(6.2f, 0.01f, -14), new(6.4f, 0.01f, -14), new(6.4f, 0.01f, 33), new(6.2f, 0.01f, 33));
        });
        return floor.ToMesh();
    }

    /// <summary>Builds the hall in several parts, so that parts outside the camera's view aren't drawn.</summary>
    private static Mesh[] BuildHallMeshes()
    {
        var hall = new MeshBuilder();
        List<int> partEnds = [0];
        foreach (var addPart in (Action<MeshBuilder>[])[AddFarEnd, AddFront, AddRoof, .. GetSideWallBuilders()])
        {
            addPart(hall);
            partEnds.Add(hall.Vertices.Count);
        }
        AmbientOcclusion.Bake(hall.Vertices, 3, hasGround: true, 0.8f);
        var vertices = CollectionsMarshal.AsSpan(hall.Vertices);
        AddLamplight(vertices);
        var meshes = new Mesh[partEnds.Count - 1];
        for (var i = 0; i < meshes.Length; i++) meshes[i] = MeshBuilder.ToMesh(vertices[partEnds[i]..partEnds[i + 1]]);
        return meshes;
    }

    private static void AddFarEnd(MeshBuilder hall)
    {
        hall.UsePaint(_wallColor);
        hall.AddQuad(new(-HalfWidth, 0, BackZ), new(HalfWidth, 0, BackZ), new(HalfWidth, CeilingHeight, BackZ),
            new(-HalfWidth, CeilingHeight, BackZ));
        AddEveningSky(hall);
        AddGate(hall);
        hall.UsePaint(_ribColor);
        // pillars that hide the ends of the crane's rails and of the pipes
        hall.WithMirroredCopy(() => hall.AddBox(new(HalfWidth - 1.1f, CeilingHeight / 2, BackZ), new(2.2f, CeilingHeight, 0.8f)));
        AddCrane(hall);
        hall.AddToWall(180, -BackZ, () =>
        {
            hall.UsePaint(_wallColor.Shade(0.74f));
            foreach (var x in new[] { -19.9f, 19.9f }) hall.AddRectangle(x, DadoHeight / 2, 8.2f, DadoHeight);
            AddDoor(hall, 19.5f);
            hall.AddVent(-19.8f, 3.7f, 2.4f, 1.6f, _steelColor);
        });
    }

    /// <summary>
    /// The front wall, which is visible only in the showroom. It is flat, because the camera of the lobby looks through it from behind.
    /// </summary>
    private static void AddFront(MeshBuilder hall) => hall.AddToWall(0, FrontZ, () =>
    {
        const float halfWidth = 5.2f, height = 6.2f;
        foreach (var x in new[] { -18, -6, 6, 18 })
        {
            hall.UsePaint(_wallColor.Shade(0.74f)).AddRectangle(x, DadoHeight / 2, 12, DadoHeight, 0);
            hall.UsePaint(_wallColor).AddRectangle(x, (CeilingHeight + DadoHeight) / 2, 12, CeilingHeight - DadoHeight, 0);
        }
        hall.UsePaint(_ribColor).AddRectangle(0, height / 2 + 0.2f, 2 * halfWidth + 0.8f, height + 0.4f);
        for (var i = 0; i < 4; i++)
            for (var k = 0; k < 3; k++)
            {
                var (x, y) = ((i - 1.5f) * halfWidth / 2, (k + 0.5f) * height / 3);
                hall.UsePaint(_steelColor).AddRectangle(x, y, halfWidth / 2 - 0.12f, height / 3 - 0.12f, 0.1f);
                hall.UsePaint(_steelColor.Shade(0.9f)).AddRectangle(x, y - 0.04f, halfWidth / 2 - 0.24f, height / 3 - 0.2f, 0.14f);
            }
        foreach (var x in new[] { -15, -7.5f, 7.5f, 15 })
        {
            hall.UsePaint(_ribColor).AddRectangle(x, CeilingHeight / 2, 1.1f, CeilingHeight);
            hall.UseGlow(_coldLight, 0.85f).AddRectangle(x, 4.4f, 0.24f, 5.2f, 0.1f);
        }
        foreach (var x in new[] { -11.25f, 0, 11.25f }) hall.WithTransform(Matrix4x4.CreateTranslation(x, 0, 0), () => AddWindow(hall));
        hall.WithTransform(Matrix4x4.CreateTranslation(-11.25f, 0, 0), () => AddEntrance(hall));
        hall.WithTransform(Matrix4x4.CreateTranslation(18.5f, 0, 0), () => AddCupboards(hall));
        hall.WithTransform(Matrix4x4.CreateTranslation(-18.5f, 0, 0), () => AddCrates(hall, 5));
    });

    /// <summary>The view through the half-open gate at the far end: evening sky and hills.</summary>
    private static void AddEveningSky(MeshBuilder hall)
    {
        const int bandCount = 16;
        Color bottomColor = 0xFFE0B0, centreColor = 0xF6B48C, topColor = 0x8E8DB8;
        for (var i = 0; i < bandCount; i++)
        {
            var fraction = (i + 0.5f) / bandCount;
            var color = fraction < 0.45f
                ? bottomColor.Mix(centreColor, fraction / 0.45f)
                : centreColor.Mix(topColor, (fraction - 0.45f) / 0.55f);
            hall.UseGlow(color, 0.85f);
            var (bottomY, topY, z) = (5.6f + 3.8f * i / bandCount, 5.6f + 3.8f * (i + 1) / bandCount, BackZ - 0.05f);
            hall.AddQuad(new(-15, bottomY, z), new(15, bottomY, z), new(15, topY, z), new(-15, topY, z));
        }
        hall.UseGlow(0xC98A78, 0.7f);
        for (var i = 0; i < 7; i++)
        {
            var (x, hillTop, z) = (-13 + i * 4.2f, 5.6f + (0.5f + 0.9f * Noise.GetValue(i, 3)), BackZ - 0.08f);
            hall.AddQuad(new(x - 2.6f, 5.5f, z), new(x + 2.4f, 5.5f, z), new(x + 1.3f, hillTop, z), new(x - 1.5f, hillTop, z));
        }
    }

    private static void AddGate(MeshBuilder hall)
    {
        hall.UsePaint(0x55627D);
        for (var i = 0; i < 6; i++) hall.AddBox(new(-12.5f + i * 5, 2.8f, BackZ - 0.3f), new(4.7f, 5.6f, 0.5f), 0.12f);
        hall.AddToWall(180, -BackZ + 0.55f, () =>
        {
            for (var i = 0; i < 6; i++)
                foreach (var y in new[] { 1.9f, 3.9f }) hall.AddPanel(-12.5f + i * 5, y, 3.9f, 1.5f);
            hall.UsePaint(0xFFB938, 1);
            for (var i = 0; i < 12; i++) hall.AddRectangle(-13.8f + i * 2.5f, 0.35f, 1.2f, 0.5f);
        });
        hall.UsePaint(0x39445C);
        hall.AddBox(new(0, 9.7f, BackZ - 0.4f), new(31, 0.7f, 0.8f), 0.1f);
        hall.WithMirroredCopy(() => hall.AddBox(new(15.4f, 5, BackZ - 0.4f), new(0.8f, 10, 0.8f), 0.1f));
    }
}
