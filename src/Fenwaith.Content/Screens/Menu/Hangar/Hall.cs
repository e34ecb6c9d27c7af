using System.Runtime.InteropServices;
using static Fenwaith.Content.HallPlan;

namespace Fenwaith.Content;

/// <summary>The building of the hangar: walls, roof, gate and floor.</summary>
internal static class Hall
{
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
        const int tilesPerSide = 8, tileSize = 7, left = -28, front = -18;
        Color centreColor = 0x3A4560, edgeColor = 0x222B40;
        var floor = new MeshBuilder();
        for (var column = 0; column < tilesPerSide; column++)
            for (var row = 0; row < tilesPerSide; row++)
            {
                var centreDistance = new Vector2(column - 3.5f, row - 2.5f).Length(); // in tiles
                floor.UseGlow(centreColor.Mix(edgeColor, Math.Clamp((centreDistance - 0.5f) / 4, 0, 1)), 1);
                float x = column * tileSize + left, z = row * tileSize + front;
                floor.AddQuad(new(x, 0, z), new(x + tileSize, 0, z), new(x + tileSize, 0, z + tileSize), new(x, 0, z + tileSize));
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
        foreach (var addPart in (Action<MeshBuilder>[])[HallGate.Add, HallWalls.AddFront, HallRoof.Add, .. HallWalls.GetSideBuilders()])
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

    /// <summary>Brightens the vertices near the light strips on the pillars.</summary>
    private static void AddLamplight(Span<Vertex> vertices)
    {
        foreach (ref var vertex in vertices)
        {
            if (vertex.Glow > 0) continue;
            var (x, y, z) = (vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            var pillarZ = LastPillarZ - PillarSpacing * Math.Clamp(MathF.Round((LastPillarZ - z) / PillarSpacing), 0, PillarsPerSide - 1);
            var lightOffset = new Vector3(MathF.CopySign(HalfWidth - 1.2f, x), Math.Clamp(y, 1.8f, 7), pillarZ) - vertex.Position;
            var distance = lightOffset.Length();
            var brightness = 0.6f + 0.4f * Vector3.Dot(vertex.Normal, lightOffset / MathF.Max(distance, 0.01f));
            vertex.Glow = (byte)(150 * brightness * MathF.Max(1 - distance / 4, 0));
        }
    }
}
