using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// All static props of a map. Each prop is built and shaded once, then copied into one mesh for each square of the map, so that a few dozen
/// draw calls are enough for any number of props. Small props have squares of their own, which are only drawn near the camera.
/// </summary>
/// <param name="teleportPads">Positions of the teleport pads. No props are scattered over them.</param>
public sealed partial class Scenery(Ground ground, MapSymmetry symmetry, ImmutableArray<Vector2> teleportPads)
{
    /// <summary>Grass and pebbles are drawn up to this distance, in metres.</summary>
    public const float NearDistance = 45;

    /// <summary>Bushes and boulders are drawn up to this distance, in metres.</summary>
    public const float MediumDistance = 115;

    /// <summary>Large props are drawn at any distance.</summary>
    public const float UnlimitedDistance = float.PositiveInfinity;

    private readonly record struct PlacedProp(string Name, Matrix4x4 Transform, float DrawDistance);
    private readonly record struct PropTemplate(Action<MeshBuilder> Build, float ShadeRange, Action<MeshBuilder>? BuildCollider);

    private readonly Dictionary<string, PropTemplate> _templates = [];
    private readonly List<PlacedProp> _placedProps = [];
    private readonly List<Vector2> _scatteredPositions = [];
    private readonly List<MeshBuilder> _rutMeshes = [];
    private readonly List<Obstacle> _obstacles = [];
    private readonly Dictionary<string, ColliderShape> _colliderShapes = [];
    private Dictionary<(float DrawDistance, int X, int Z), List<Vertex>> _verticesBySquare = [];

    public Ground Ground { get; } = ground;
    internal IReadOnlyList<Obstacle> Obstacles => _obstacles;

    /// <summary>Places a prop on the ground. Its build function runs only once for each name.</summary>
    /// <param name="sinkDepth">Metres by which the prop is sunk into the ground, so that no edge hangs in the air on slopes.</param>
    /// <param name="shadeRange">Metres up to which the prop's surfaces shade each other.</param>
    /// <param name="buildCollider">Builds the part that stops vehicles, for example the trunk of a tree. By default, it is the convex hull
    /// of all parts that aren't thin.</param>
    /// <param name="followsSlope">Whether the prop follows the slope of the ground instead of standing upright.</param>
    public void PlaceProp(
        string name, Action<MeshBuilder> build, float x, float z, float heading = 0, float scale = 1, float sinkDepth = 0, float tilt = 0,
        float shadeRange = 1.6f, float drawDistance = UnlimitedDistance, Action<MeshBuilder>? buildCollider = null,
        bool followsSlope = false)
    {
        _templates.TryAdd(name, new(build, shadeRange, buildCollider));
        var shape = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationX(tilt) * Matrix4x4.CreateRotationY(heading);
        if (followsSlope) shape = Matrix4x4.Transform(shape, Rotations.FromTo(Vector3.UnitY, Ground.GetNormal(x, z)));
        var transform = shape * Matrix4x4.CreateTranslation(Ground.GetPoint(x, z, -sinkDepth));
        _placedProps.Add(new(name, transform, drawDistance));
    }

    /// <summary>
    /// Places a prop at a position and at the corresponding position in the other half, so that no team has an advantage.
    /// </summary>
    public void PlaceInBothHalves(
        string name, Action<MeshBuilder> build, float x, float z, float heading = 0, float scale = 1, float sinkDepth = 0, float tilt = 0,
        float shadeRange = 1.6f, float drawDistance = UnlimitedDistance, Action<MeshBuilder>? buildCollider = null)
    {
        var counterpart = symmetry.GetCounterpart(x, z);
        PlaceProp(name, build, x, z, heading, scale, sinkDepth, tilt, shadeRange, drawDistance, buildCollider);
        var counterpartHeading = symmetry.GetCounterpart(heading);
        PlaceProp(
            name, build, counterpart.X, counterpart.Y, counterpartHeading, scale, sinkDepth, tilt, shadeRange, drawDistance, buildCollider);
    }

    /// <summary>
    /// Places a prop near each starting point, where players see it when the battle begins. The offsets are explained at <see
    /// cref="BattlePositions.GetPositionsAtStarts"/>.
    /// </summary>
    public void PlaceAtStarts(
        BattlePositions positions, string name, Action<MeshBuilder> build, float rightOffset, float forwardOffset,
        float relativeHeading = 0, float scale = 1, float shadeRange = 1.6f, float drawDistance = UnlimitedDistance,
        Action<MeshBuilder>? buildCollider = null)
    {
        foreach (var (position, heading) in positions.GetPositionsAtStarts(rightOffset, forwardOffset, relativeHeading))
            PlaceProp(name, build, position.X, position.Y, heading, scale, shadeRange: shadeRange, drawDistance: drawDistance,
                buildCollider: buildCollider);
    }

    /// <summary>
    /// Adds the ruts of wheels or tracks along a path, in both halves of the map. They are too shallow to affect vehicles.
    /// </summary>
    /// <param name="spacing">Metres between the centres of the two ruts.</param>
    public void AddRuts(float spacing, float width, params Vector2[] path)
    {
        const float heightAboveGround = 0.08f, taperPointCount = 9, maxStepLength = 2;
        for (var pass = 0; pass < 3; pass++) path = CutCorners(path);
        path = [.. path.Zip(path.Skip(1), SplitSegment).SelectMany(static steps => steps), path[^1]];
        foreach (var points in new[] { path, [.. path.Select(point => symmetry.GetCounterpart(point.X, point.Y))] })
        {
            var ruts = new MeshBuilder();
            for (var i = 1; i + 2 < points.Length; i++)
                foreach (var rutOffset in new[] { -spacing / 2, spacing / 2 })
                    ruts.AddQuad(GetEdgePoint(i, rutOffset, -1), GetEdgePoint(i, rutOffset, 1), GetEdgePoint(i + 1, rutOffset, 1),
                        GetEdgePoint(i + 1, rutOffset, -1));
            _rutMeshes.Add(ruts);

            Vector3 GetEdgePoint(int i, float rutOffset, int side)
            {
                var direction = Vector2.Normalize(points[i + 1] - points[i - 1]);
                var pointsToEnd = Math.Min(i, points.Length - 1 - i); // ruts get narrower towards their ends, until nothing is left
                var offset = rutOffset + side * width / 2 * MathF.Min(pointsToEnd / taperPointCount, 1);
                var position = points[i] + new Vector2(direction.Y, -direction.X) * offset;
                return Ground.GetPoint(position.X, position.Y, heightAboveGround);
            }
        }

        // Splits the path into pieces short enough to follow the ground, which would hide longer ones.
        static IEnumerable<Vector2> SplitSegment(Vector2 start, Vector2 end)
        {
            var count = (int)MathF.Ceiling(Vector2.Distance(start, end) / maxStepLength);
            return Enumerable.Range(0, count).Select(i => Vector2.Lerp(start, end, (float)i / count));
        }

        static Vector2[] CutCorners(Vector2[] path) => [.. path.Zip(path.Skip(1), GetQuarterPoints).SelectMany(static pair => pair)];
        static Vector2[] GetQuarterPoints(Vector2 start, Vector2 end) => [Vector2.Lerp(start, end, 0.25f), Vector2.Lerp(start, end, 0.75f)];
    }

    /// <summary>Builds the meshes of the ruts, a little darker than the ground around them.</summary>
    internal IEnumerable<Mesh> BuildRuts(Func<Vector3, Vector3, Color> getGroundColor, Color shadowColor)
    {
        const float shadowFraction = 0.12f;
        foreach (var ruts in _rutMeshes)
        {
            ruts.Repaint(0, vertex => getGroundColor(vertex.Position, vertex.Normal).Mix(shadowColor, shadowFraction));
            yield return ruts.ToMesh();
        }
    }

    /// <summary>Calls a function for points all around the map, at equal distances from each other.</summary>
    /// <param name="distance">Metres from the centre of the map to each side.</param>
    public static void PlaceAllAround(int countPerSide, float distance, Action<float, float, int> placeProp)
    {
        for (var i = 0; i < 4 * countPerSide; i++)
        {
            var offset = distance * (i % countPerSide * 2f / countPerSide - 1);
            var (x, z) = (i / countPerSide) switch
            {
                0 => (offset, -distance),
                1 => (distance, offset),
                2 => (-offset, distance),
                _ => (-distance, -offset),
            };
            placeProp(MapDesign.Centre.X + x, MapDesign.Centre.Y + z, i);
        }
    }

    /// <summary>Scatters a prop at random.</summary>
    /// <param name="getProbability">Returns how likely the prop is at a position, from 0 to 1.</param>
    /// <param name="minSpacing">Minimum distance in metres between all props scattered with this parameter, so that vehicles fit through.
    /// These props are never placed inside others.</param>
    public void Scatter(
        int seed, int attempts, Func<float, float, float> getProbability, Action<float, float, int> placeProp, float minSpacing = 0)
    {
        const float padDistance = TeleportPad.Radius + 2.4f, propDistance = 3;
        Vector2[] propPositions = minSpacing > 0
            ? [.. _placedProps.Select(static prop => new Vector2(prop.Transform.M41, prop.Transform.M43))]
            : [];
        for (var i = 0; i < attempts; i++)
        {
            var position = new Vector2(Noise.GetValue(i, 1, seed), Noise.GetValue(i, 2, seed)) * Ground.Size;
            if (Noise.GetValue(i, 3, seed) >= getProbability(position.X, position.Y)) continue;
            if (IsNear(teleportPads, padDistance) || minSpacing > 0 && IsNear(_scatteredPositions, minSpacing)) continue;
            if (!IsNear(propPositions, propDistance)) placeProp(position.X, position.Y, i);
            // Remember the position even if another prop blocks it. Otherwise, moving that prop would also move all props that are
            // scattered later.
            if (minSpacing > 0) _scatteredPositions.Add(position);

            bool IsNear(IEnumerable<Vector2> others, float distance) =>
                others.Any(other => Vector2.DistanceSquared(other, position) < distance * distance);
        }
    }

    /// <summary>
    /// Scatters a small prop over the ground right in front of each starting point, so that it doesn't look bare when the battle begins.
    /// </summary>
    public void ScatterAtStarts(
        BattlePositions positions, int seed, int attempts, Func<float, float, float> getProbability, Action<float, float, int> placeProp)
    {
        const float forwardOffset = 10, maxOffset = 34;
        var index = 0;
        foreach (var (start, enemyDirection, _) in positions.StartingPoints)
            for (var end = index + attempts; index < end; index++)
            {
                var offset = new Vector2(2 * Noise.GetValue(index, 1, seed) - 1, 2 * Noise.GetValue(index, 2, seed) - 1);
                var position = start + enemyDirection * forwardOffset + maxOffset * offset;
                if (Noise.GetValue(index, 3, seed) < getProbability(position.X, position.Y)) placeProp(position.X, position.Y, index);
            }
    }

    /// <summary>The vertices of large props, for the minimap.</summary>
    internal IEnumerable<List<Vertex>> LargeMeshes =>
        _verticesBySquare.Where(static square => square.Key.DrawDistance == UnlimitedDistance).Select(static square => square.Value);

    /// <summary>
    /// Builds all props, copies them into the squares of the map and computes their shadows. Large props also get a simpler mesh for long
    /// distances.
    /// </summary>
    internal ImmutableArray<(Mesh Mesh, Mesh? SimpleMesh, float DrawDistance)> BuildMeshes(Vector3 sunDirection, out ShadowMap shadows)
    {
        var props = BuildProps(_templates);
        var largePropNames = _placedProps.Where(static prop => prop.DrawDistance == UnlimitedDistance).Select(static prop => prop.Name)
            .ToHashSet();
        var simpleProps = BuildProps(_templates.Where(template => largePropNames.Contains(template.Key)), props);
        foreach (var prop in _placedProps.Where(static prop => prop.DrawDistance == UnlimitedDistance)) AddObstacle(prop, props[prop.Name]);
        var groups = _placedProps.GroupBy(GetSquareKey).ToArray();
        var squareVertices = new List<Vertex>[groups.Length];
        Workers.RunParallel(groups.Length, i => squareVertices[i] = CopyProps(groups[i], props));
        _verticesBySquare = groups.Select(static (group, i) => (group.Key, i))
            .ToDictionary(static pair => pair.Key, pair => squareVertices[pair.i]);

        var shadowMap = shadows = new ShadowMap(Ground, [.. squareVertices, .. _rutMeshes.Select(static ruts => ruts.Vertices)],
            sunDirection);
        var meshes = new (Mesh, Mesh?, float)[groups.Length];
        Workers.RunParallel(groups.Length, i =>
        {
            var hasSimpleMesh = groups[i].Key.DrawDistance == UnlimitedDistance
                && groups[i].Any(prop => simpleProps[prop.Name] != props[prop.Name]);
            meshes[i] = (FinishMesh(squareVertices[i]), hasSimpleMesh ? FinishMesh(CopyProps(groups[i], simpleProps)) : null,
                groups[i].Key.DrawDistance);
        });
        return [.. meshes];

        Mesh FinishMesh(List<Vertex> vertices)
        {
            var vertexSpan = CollectionsMarshal.AsSpan(vertices);
            DimNearGround(vertexSpan, shadowMap);
            return MeshBuilder.ToMesh(vertexSpan);
        }
    }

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

    private static (float DrawDistance, int X, int Z) GetSquareKey(PlacedProp prop)
    {
        var squareSize = prop.DrawDistance == NearDistance ? 32 : prop.DrawDistance == MediumDistance ? 128 : 64;
        return (prop.DrawDistance, (int)(prop.Transform.M41 / squareSize), (int)(prop.Transform.M43 / squareSize));
    }

    private static List<Vertex> CopyProps(IEnumerable<PlacedProp> placedProps, Dictionary<string, List<Vertex>> propVertices)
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

    /// <summary>Darkens the lower ends of props that stand in the shadow of others.</summary>
    private void DimNearGround(Span<Vertex> vertices, ShadowMap shadows)
    {
        const float maxHeight = 1.2f;
        foreach (ref var vertex in vertices)
        {
            var (x, y, z) = (vertex.Position.X, vertex.Position.Y, vertex.Position.Z);
            var heightAboveGround = y - Ground.GetHeight(x, z);
            if (heightAboveGround >= maxHeight) continue;
            var sunlight = float.Lerp(MathF.Max(shadows.GetSunlight(x, z), 0.35f), 1, Math.Clamp(heightAboveGround / maxHeight, 0, 1));
            vertex.SunLight = (byte)(255 * sunlight);
        }
    }

    /// <summary>Adds the collider of a large prop, which stops vehicles and shells.</summary>
    private void AddObstacle(PlacedProp placedProp, List<Vertex> propVertices)
    {
        Matrix4x4.Decompose(placedProp.Transform, out var scale, out var rotation, out var position);
        if (!_colliderShapes.TryGetValue(placedProp.Name, out var shape))
        {
            var colliderMesh = BuildColliderMesh(placedProp.Name);
            var visibleMesh = colliderMesh ?? MeshBuilder.ToMesh([.. propVertices.Where(static vertex => vertex.ThinFlag == 0)]);
            shape = ColliderShape.Hull(colliderMesh ?? ExtendToGround(visibleMesh)) with { DrawnMesh = visibleMesh };
            _colliderShapes[placedProp.Name] = shape;
        }
        _obstacles.Add(new(placedProp.Name, shape, position, rotation, scale.X));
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

    private Mesh? BuildColliderMesh(string propName)
    {
        if (_templates[propName].BuildCollider is not { } build) return null;
        var mesh = new MeshBuilder();
        build(mesh);
        return mesh.ToMesh();
    }
}
