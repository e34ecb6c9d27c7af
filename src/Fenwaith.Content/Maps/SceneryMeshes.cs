using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The mesh of all props of one draw distance in one square of the map.</summary>
/// <param name="SimpleMesh">Mesh for long distances, or null if the detailed mesh serves for all of them.</param>
/// <param name="DrawDistance">Metres from the camera up to which the mesh is drawn.</param>
internal sealed record SceneryMesh(Mesh Mesh, Mesh? SimpleMesh, float DrawDistance);

/// <summary>
/// The finished meshes, shadows and colliders of all static props of a map. Each prop is built and shaded once, then copied into one mesh
/// for each square of the map, so that a few dozen draw calls are enough for any number of props. Small props have squares of their own,
/// which are only drawn near the camera.
/// </summary>
internal sealed class SceneryMeshes
{
    /// <summary>The props of one draw distance in one square of the map.</summary>
    private sealed record Square(float DrawDistance, PlacedProp[] Props, List<Vertex> Vertices)
    {
        /// <summary>The same for all props of a square, because it follows from the draw distance.</summary>
        public bool HasLargeProps => Props[0].Prop.IsLarge;
    }

    private readonly Ground _ground;
    private readonly Dictionary<string, PropModel> _models;
    private readonly Square[] _squares;

    public SceneryMeshes(Scenery scenery, Vector3 sunDirection)
    {
        _ground = scenery.Ground;
        _models = PropModel.BuildModels(scenery.PlacedProps);
        _squares = FillSquares(scenery.PlacedProps);
        Obstacles = Obstacle.CreateObstacles(scenery.PlacedProps.Where(static placed => placed.Prop.IsLarge), _models);
        Shadows = new ShadowMap(_ground, [.. _squares.Select(static square => square.Vertices), .. scenery.Ruts.Vertices], sunDirection);
        // the meshes need the finished shadows, which make them darker near the ground
        var meshes = new SceneryMesh[_squares.Length];
        Workers.RunParallel(_squares.Length, i => meshes[i] = BuildMesh(_squares[i]));
        Meshes = [.. meshes];
    }

    /// <summary>The meshes of all squares. Those with large props also have a simpler mesh for long distances.</summary>
    public ImmutableArray<SceneryMesh> Meshes { get; }

    public ShadowMap Shadows { get; }

    public ImmutableArray<Obstacle> Obstacles { get; }

    /// <summary>The vertices of all large props, with one list for each square.</summary>
    public IEnumerable<List<Vertex>> LargeProps =>
        _squares.Where(static square => square.HasLargeProps).Select(static square => square.Vertices);

    private Square[] FillSquares(IEnumerable<PlacedProp> placedProps)
    {
        var groups = placedProps.GroupBy(GetSquareKey).ToArray();
        var squares = new Square[groups.Length];
        Workers.RunParallel(groups.Length, i =>
        {
            PlacedProp[] props = [.. groups[i]];
            squares[i] = new(groups[i].Key.DrawDistance, props, CopyProps(props, static model => model.Detailed));
        });
        return squares;
    }

    private static (float DrawDistance, int X, int Z) GetSquareKey(PlacedProp placedProp)
    {
        var drawDistance = placedProp.Prop.DrawDistance;
        var squareSize = drawDistance switch // metres
        {
            Scenery.NearDistance => 32,
            Scenery.MediumDistance => 128,
            _ => 64,
        };
        return (drawDistance, (int)(placedProp.Position.X / squareSize), (int)(placedProp.Position.Z / squareSize));
    }

    private List<Vertex> CopyProps(PlacedProp[] placedProps, Func<PropModel, List<Vertex>> getVertices)
    {
        var vertices = new List<Vertex>();
        foreach (var (prop, transform) in placedProps)
            foreach (var source in getVertices(_models[prop.Name]))
            {
                var vertex = source;
                vertex.Position = Vector3.Transform(source.Position, transform);
                vertex.Normal = Vector3.Normalize(Vector3.TransformNormal(source.Normal, transform));
                vertices.Add(vertex);
            }
        return vertices;
    }

    private SceneryMesh BuildMesh(Square square)
    {
        var hasSimpleMesh = square.Props.Any(placedProp => _models[placedProp.Prop.Name].HasSimpleVersion);
        var simpleMesh = hasSimpleMesh ? FinishMesh(CopyProps(square.Props, static model => model.Simple)) : null;
        return new(FinishMesh(square.Vertices), simpleMesh, square.DrawDistance);
    }

    private Mesh FinishMesh(List<Vertex> vertices)
    {
        var vertexSpan = CollectionsMarshal.AsSpan(vertices);
        DimNearGround(vertexSpan);
        return Mesh.FromTriangles(vertexSpan);
    }

    /// <summary>Darkens the lower ends of props that stand in the shadow of others.</summary>
    private void DimNearGround(Span<Vertex> vertices)
    {
        const float maxHeight = 1.2f, minSunlight = 0.35f;
        foreach (ref var vertex in vertices)
        {
            var (x, z) = (vertex.Position.X, vertex.Position.Z);
            var heightAboveGround = vertex.Position.Y - _ground.GetHeight(x, z);
            if (heightAboveGround >= maxHeight) continue;
            var groundSunlight = MathF.Max(Shadows.GetSunlight(x, z), minSunlight);
            vertex.SunLight = (byte)(255 * float.Lerp(groundSunlight, 1, Math.Clamp(heightAboveGround / maxHeight, 0, 1)));
        }
    }
}
