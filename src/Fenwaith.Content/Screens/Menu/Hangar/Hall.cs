using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The building of the hangar: walls, roof, gate and floor.</summary>
internal static class Hall
{
    private static readonly Lazy<Mesh[]> _hallMeshes = new(BuildHallMeshes);
    private static readonly Lazy<Mesh> _floorMesh = new(HallFloor.BuildMesh);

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
    internal static void Prepare(string scene)
    {
        _ = _hallMeshes.Value;
        _ = _floorMesh.Value;
    }

    /// <summary>Builds the hall in several parts, so that parts outside the camera's view aren't drawn.</summary>
    private static Mesh[] BuildHallMeshes()
    {
        var hall = new MeshBuilder();
        Action<MeshBuilder>[] partBuilders = [HallBackWall.Add, HallFrontWall.Add, HallRoof.Add, .. HallSideWalls.GetBuilders()];
        var firstVertices = new int[partBuilders.Length + 1]; // of each part, and the end of the last one
        for (var i = 0; i < partBuilders.Length; i++)
        {
            partBuilders[i](hall);
            firstVertices[i + 1] = hall.Vertices.Count;
        }
        AmbientOcclusion.Bake(hall.Vertices, maxDistance: 3, hasGround: true, strength: 0.8f);
        var vertices = CollectionsMarshal.AsSpan(hall.Vertices);
        AddLamplight(vertices);
        var meshes = new Mesh[partBuilders.Length];
        for (var i = 0; i < meshes.Length; i++) meshes[i] = Mesh.FromTriangles(vertices[firstVertices[i]..firstVertices[i + 1]]);
        return meshes;
    }

    /// <summary>Brightens the vertices near the light strips on the pillars.</summary>
    private static void AddLamplight(Span<Vertex> vertices)
    {
        const float lightX = HallPlan.HalfWidth - 1.2f, lightBottomY = 1.8f, lightTopY = 7, reach = 4, maxGlow = 150;
        foreach (ref var vertex in vertices)
        {
            if (vertex.Glow > 0) continue; // a lamp or a window
            var (x, y, z) = (vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            var nearestLight = new Vector3(MathF.CopySign(lightX, x), Math.Clamp(y, lightBottomY, lightTopY), GetNearestPillarZ(z));
            var lightOffset = nearestLight - vertex.Position;
            var distance = lightOffset.Length();
            var brightness = 0.6f + 0.4f * Vector3.Dot(vertex.Normal, lightOffset / MathF.Max(distance, 0.01f));
            vertex.Glow = (byte)(maxGlow * brightness * MathF.Max(1 - distance / reach, 0));
        }
    }

    private static float GetNearestPillarZ(float z)
    {
        var nearestIndex = MathF.Round((HallPlan.LastPillarZ - z) / HallPlan.PillarSpacing);
        return HallPlan.LastPillarZ - HallPlan.PillarSpacing * Math.Clamp(nearestIndex, 0, HallPlan.PillarsPerSide - 1);
    }
}
