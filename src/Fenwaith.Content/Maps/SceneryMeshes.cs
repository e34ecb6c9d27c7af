using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// The finished meshes, shadows and colliders of all static props of a map. Each prop is built and shaded once, then copied into one mesh
/// for each square of the map, so that a few dozen draw calls are enough for any number of props. Small props have squares of their own,
/// which are only drawn near the camera.
/// </summary>
internal sealed class SceneryMeshes
{
    private readonly Ground _ground;
    private readonly Dictionary<(float DrawDistance, int X, int Z), List<Vertex>> _verticesBySquare;

    /// <summary>Builds all props, copies them into the squares of the map and computes their shadows.</summary>
    public SceneryMeshes(Scenery scenery, Vector3 sunDirection)
    {
        _ground = scenery.Ground;
        var props = BuildProps(scenery.Templates);
        PropPlacement[] largeProps = [.. scenery.PlacedProps.Where(static prop => prop.DrawDistance == Scenery.UnlimitedDistance)];
        var largePropNames = largeProps.Select(static prop => prop.Name).ToHashSet();
        var simpleProps = BuildProps(scenery.Templates.Where(template => largePropNames.Contains(template.Key)), props);
        Obstacles = CreateObstacles(largeProps, scenery.Templates, props);
        var groups = scenery.PlacedProps.GroupBy(GetSquareKey).ToArray();
        var squareVertices = new List<Vertex>[groups.Length];
        Workers.RunParallel(groups.Length, i => squareVertices[i] = CopyProps(groups[i], props));
        _verticesBySquare = groups.Select(static (group, i) => (group.Key, i))
            .ToDictionary(static pair => pair.Key, pair => squareVertices[pair.i]);
        Shadows = new ShadowMap(_ground, [.. squareVertices, .. scenery.Ruts.Vertices], sunDirection);
        var meshes = new (Mesh, Mesh?, float)[groups.Length];
        Workers.RunParallel(groups.Length, i =>
        {
            var hasSimpleMesh = groups[i].Key.DrawDistance == Scenery.UnlimitedDistance
                && groups[i].Any(prop => simpleProps[prop.Name] != props[prop.Name]);
            meshes[i] = (FinishMesh(squareVertices[i]), hasSimpleMesh ? FinishMesh(CopyProps(groups[i], simpleProps)) : null,
                groups[i].Key.DrawDistance);
        });
        Meshes = [.. meshes];
    }

    /// <summary>The meshes of all squares. Those with large props also have a simpler mesh for long distances.</summary>
    public ImmutableArray<(Mesh Mesh, Mesh? SimpleMesh, float DrawDistance)> Meshes { get; }

    public ShadowMap Shadows { get; }

    /// <summary>The colliders of large props, which stop vehicles and shells.</summary>
    public ImmutableArray<Obstacle> Obstacles { get; }

    /// <summary>The vertices of large props, for the minimap.</summary>
    public IEnumerable<List<Vertex>> LargeMeshes =>
        _verticesBySquare.Where(static square => square.Key.DrawDistance == Scenery.UnlimitedDistance)
            .Select(static square => square.Value);

    /// <param name="detailedProps">Null to build the props in full detail. Otherwise, simpler versions of these props are built.</param>
    private static Dictionary<string, List<Vertex>> BuildProps(
        IEnumerable<KeyValuePair<string, PropTemplate>> templates, Dictionary<string, List<Vertex>>? detailedProps = null)
    {
        var chosenTemplates = templates.ToArray();
        var propVertices = new List<Vertex>[chosenTemplates.Length];
        Workers.RunParallel(chosenTemplates.Length, i =>
        {
            var mesh = new MeshBuilder { HasBevels = detailedProps == null };
            chosenTemplates[i].Value.Build(mesh);
            if (detailedProps?[chosenTemplates[i].Key] is { } detailedProp && detailedProp.Count == mesh.Vertices.Count)
            {
                propVertices[i] = detailedProp;
                return;
            }
            AmbientOcclusion.Bake(mesh.Vertices, chosenTemplates[i].Value.ShadeRange, hasGround: true);
            propVertices[i] = mesh.Vertices;
        });
        return chosenTemplates.Select(static (template, i) => (template.Key, i))
            .ToDictionary(static pair => pair.Key, pair => propVertices[pair.i]);
    }

    private static (float DrawDistance, int X, int Z) GetSquareKey(PropPlacement prop)
    {
        var squareSize = prop.DrawDistance == Scenery.NearDistance ? 32 : prop.DrawDistance == Scenery.MediumDistance ? 128 : 64;
        return (prop.DrawDistance, (int)(prop.Transform.M41 / squareSize), (int)(prop.Transform.M43 / squareSize));
    }

    private static List<Vertex> CopyProps(IEnumerable<PropPlacement> placedProps, Dictionary<string, List<Vertex>> propVertices)
    {
        var vertices = new List<Vertex>();
        foreach (var (name, transform, _) in placedProps)
            foreach (var source in propVertices[name])
            {
                var vertex = source;
                vertex.Position = Vector3.Transform(source.Position, transform);
                vertex.Normal = Vector3.Normalize(Vector3.TransformNormal(source.Normal, transform));
                vertices.Add(vertex);
            }
        return vertices;
    }

    private Mesh FinishMesh(List<Vertex> vertices)
    {
        var vertexSpan = CollectionsMarshal.AsSpan(vertices);
        DimNearGround(vertexSpan);
        return MeshBuilder.ToMesh(vertexSpan);
    }

    /// <summary>Darkens the lower ends of props that stand in the shadow of others.</summary>
    private void DimNearGround(Span<Vertex> vertices)
    {
        const float maxHeight = 1.2f;
        foreach (ref var vertex in vertices)
        {
            var (x, y, z) = (vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            var heightAboveGround = y - _ground.GetHeight(x, z);
            if (heightAboveGround >= maxHeight) continue;
            var sunlight = float.Lerp(MathF.Max(Shadows.GetSunlight(x, z), 0.35f), 1, Math.Clamp(heightAboveGround / maxHeight, 0, 1));
            vertex.SunLight = (byte)(255 * sunlight);
        }
    }

    private static ImmutableArray<Obstacle> CreateObstacles(
        PropPlacement[] props, IReadOnlyDictionary<string, PropTemplate> templates, Dictionary<string, List<Vertex>> propVertices)
    {
        var shapes = new Dictionary<string, ColliderShape>();
        return [.. props.Select(prop =>
        {
            Matrix4x4.Decompose(prop.Transform, out var scale, out var rotation, out var position);
            if (!shapes.TryGetValue(prop.Name, out var shape))
                shapes[prop.Name] = shape = CreateColliderShape(templates[prop.Name], propVertices[prop.Name]);
            return new Obstacle(prop.Name, shape, position, rotation, scale.X);
        })];
    }

    private static ColliderShape CreateColliderShape(PropTemplate template, List<Vertex> propVertices)
    {
        var colliderMesh = BuildColliderMesh(template);
        var visibleMesh = colliderMesh ?? MeshBuilder.ToMesh([.. propVertices.Where(static vertex => vertex.ThinFlag == 0)]);
        return ColliderShape.Hull(colliderMesh ?? ExtendToGround(visibleMesh)) with { DrawnMesh = visibleMesh };
    }

    /// <summary>Fills the space under low overhangs, so that vehicles can't get stuck there.</summary>
    private static Mesh ExtendToGround(Mesh propMesh)
    {
        const float maxHeight = 3.2f;
        var lowVertices = propMesh.Vertices.Where(static vertex => vertex.Position.Y is > 0 and < maxHeight);
        var groundVertices = lowVertices.Select(static vertex => vertex with { Position = vertex.Position with { Y = 0 } });
        // no indices are needed, because only the convex hull of the vertices is used
        return new([.. propMesh.Vertices, .. groundVertices], indices: []);
    }

    private static Mesh? BuildColliderMesh(PropTemplate template)
    {
        if (template.BuildCollider is not { } build) return null;
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.ToMesh();
    }
}
