using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// All static props of a map. Each prop is built and shaded once, then copied into one mesh for each square of the map, so that a few dozen
/// draw calls are enough for any number of props. Small props have squares of their own, which are only drawn near the camera.
/// </summary>
/// <param name="pads">Positions of the teleport pads. No props are scattered over them.</param>
public sealed partial class Scenery(Ground ground, MapSymmetry halves, ImmutableArray<Vector2> pads)
{
    /// <summary>Grass and pebbles are drawn up to this distance, in metres.</summary>
    public const float Tiny = 45;

    /// <summary>Bushes and boulders are drawn up to this distance, in metres.</summary>
    public const float Small = 115;

    /// <summary>Large props are drawn at any distance.</summary>
    public const float Always = float.PositiveInfinity;

    private readonly record struct PlacedProp(string Prop, Matrix4x4 Transform, float Sight);
    private readonly record struct PropTemplate(Action<MeshBuilder> Build, float Reach, Action<MeshBuilder>? Solid);

    private readonly Dictionary<string, PropTemplate> _templates = [];
    private readonly List<PlacedProp> _placedProps = [];
    private readonly List<Vector2> _scattered = [];
    private readonly List<MeshBuilder> _ruts = [];
    private readonly List<Obstacle> _obstacles = [];
    private readonly Dictionary<string, ColliderShape> _colliderShapes = [];
    private Dictionary<(float Sight, int X, int Z), List<Vertex>> _squares = [];

    public Ground Ground { get; } = ground;
    internal IReadOnlyList<Obstacle> Obstacles => _obstacles;

    /// <summary>Places a prop on the ground. Its build function runs only once for each name.</summary>
    /// <param name="sink">Metres by which the prop is sunk into the ground, so that no edge hangs in the air on slopes.</param>
    /// <param name="reach">Metres up to which the prop's surfaces shade each other.</param>
    /// <param name="solid">Builds the part that stops vehicles, for example the trunk of a tree. By default, it is the convex hull
    /// of all parts that aren't thin.</param>
    /// <param name="isLying">Whether the prop follows the slope of the ground instead of standing upright.</param>
    public void Place(
        string name, Action<MeshBuilder> build, float x, float z, float turn = 0, float scale = 1, float sink = 0, float lean = 0,
        float reach = 1.6f, float sight = Always, Action<MeshBuilder>? solid = null,
        bool isLying = false)
    {
        _templates.TryAdd(name, new(build, reach, solid));
        var shape = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationX(lean) * Matrix4x4.CreateRotationY(turn);
        if (isLying) shape = Matrix4x4.Transform(shape, Rotations.Between(Vector3.UnitY, Ground.Normal(x, z)));
        var place = shape * Matrix4x4.CreateTranslation(Ground.GetPoint(x, z, -sink));
        _placedProps.Add(new(name, place, sight));
    }

    /// <summary>
    /// Places a prop at a position and at the corresponding position in the other half, so that no team has an advantage.
    /// </summary>
    public void PlaceInBothHalves(
        string name, Action<MeshBuilder> build, float x, float z, float turn = 0, float scale = 1, float sink = 0, float lean = 0,
        float reach = 1.6f, float sight = Always, Action<MeshBuilder>? solid = null)
    {
        var twin = halves.GetCounterpart(x, z);
        Place(name, build, x, z, turn, scale, sink, lean, reach, sight, solid);
        Place(name, build, twin.X, twin.Y, halves.GetCounterpart(turn), scale, sink, lean, reach, sight,
            solid);
    }

    /// <summary>
    /// Places a prop near each starting point, where players see it when the battle begins. The offsets are explained at <see
    /// cref="BattlePlaces.GetPlacesAtStarts"/>.
    /// </summary>
    public void PlaceAtStarts(
        BattlePlaces places, string name, Action<MeshBuilder> build, float aside, float ahead,
        float turn = 0, float scale = 1, float reach = 1.6f, float sight = Always,
        Action<MeshBuilder>? solid = null)
    {
        foreach (var (at, heading) in places.GetPlacesAtStarts(aside, ahead, turn))
            Place(name, build, at.X, at.Y, heading, scale, reach: reach, sight: sight,
                solid: solid);
    }

    /// <summary>
    /// Adds the ruts of wheels or tracks along a path, in both halves of the map. They are too shallow to affect vehicles.
    /// </summary>
    /// <param name="apart">Metres between the centres of the two ruts.</param>
    public void AddRuts(float apart, float width, params Vector2[] way)
    {
        const float above = 0.08f, runOut = 9, step = 2;
        for (var round = 0; round < 3; round++) way = WithoutCorners(way);
        way = [.. way.Zip(way.Skip(1), Steps).SelectMany(static steps => steps), way[^1]];
        foreach (var points in new[] { way, [.. way.Select(point => halves.GetCounterpart(point.X, point.Y))] })
        {
            var ruts = new MeshBuilder();
            for (var i = 1; i + 2 < points.Length; i++)
                foreach (var rut in new[] { -apart / 2, apart / 2 })
                    ruts.Quad(Edge(i, rut, -1), Edge(i, rut, 1), Edge(i + 1, rut, 1),
                        Edge(i + 1, rut, -1));
            _ruts.Add(ruts);

            Vector3 Edge(int i, float rut, int side)
            {
                var along = Vector2.Normalize(points[i + 1] - points[i - 1]);
                var fromEnd = Math.Min(i, points.Length - 1 - i); // ruts get narrower towards their ends, until nothing is left
                var metres = rut + side * width / 2 * MathF.Min(fromEnd / runOut, 1);
                var place = points[i] + new Vector2(along.Y, -along.X) * metres;
                return Ground.GetPoint(place.X, place.Y, above);
            }
        }

        // Splits the path into pieces short enough to follow the ground, which would hide longer ones.
        static IEnumerable<Vector2> Steps(Vector2 from, Vector2 to)
        {
            var count = (int)MathF.Ceiling(Vector2.Distance(from, to) / step);
            return Enumerable.Range(0, count).Select(i => Vector2.Lerp(from, to, (float)i / count));
        }

        static Vector2[] WithoutCorners(Vector2[] way) => [.. way.Zip(way.Skip(1), Quarters).SelectMany(static two => two)];
        static Vector2[] Quarters(Vector2 from, Vector2 to) => [Vector2.Lerp(from, to, 0.25f), Vector2.Lerp(from, to, 0.75f)];
    }

    /// <summary>Builds the meshes of the ruts, a little darker than the ground around them.</summary>
    internal IEnumerable<Mesh> BuildRuts(Func<Vector3, Vector3, Color> paint, Color shadow)
    {
        const float dark = 0.12f;
        foreach (var ruts in _ruts)
        {
            ruts.Repaint(0, corner => paint(corner.Position, corner.Normal).Mix(shadow, dark));
            yield return ruts.ToMesh();
        }
    }

    /// <summary>Calls a function for points all around the map, at equal distances from each other.</summary>
    /// <param name="away">Metres from the centre of the map to each side.</param>
    public static void PlaceAllAround(int aSide, float away, Action<float, float, int> place)
    {
        for (var i = 0; i < 4 * aSide; i++)
        {
            var along = away * (i % aSide * 2f / aSide - 1);
            var (x, z) = (i / aSide) switch
            {
                0 => (along, -away),
                1 => (away, along),
                2 => (-along, away),
                _ => (-away, -along),
            };
            place(MapDesign.Middle.X + x, MapDesign.Middle.Y + z, i);
        }
    }

    /// <summary>Scatters a prop at random.</summary>
    /// <param name="where">Returns how likely the prop is at a position, from 0 to 1.</param>
    /// <param name="apart">Minimum distance in metres between all props scattered with this parameter, so that vehicles fit through.
    /// These props are never placed inside others.</param>
    public void Scatter(
        int seed, int tries, Func<float, float, float> where, Action<float, float, int> place, float apart = 0)
    {
        const float aroundPad = TeleportPad.Radius + 2.4f, aroundThing = 3;
        Vector2[] things = apart > 0
            ? [.. _placedProps.Select(static stand => new Vector2(stand.Transform.M41, stand.Transform.M43))]
            : [];
        for (var i = 0; i < tries; i++)
        {
            var at = new Vector2(Noise.At(i, 1, seed), Noise.At(i, 2, seed)) * Ground.Size;
            if (Noise.At(i, 3, seed) >= where(at.X, at.Y)) continue;
            if (IsNear(pads, aroundPad) || apart > 0 && IsNear(_scattered, apart)) continue;
            if (!IsNear(things, aroundThing)) place(at.X, at.Y, i);
            // even if another prop stands here; otherwise, moving that prop would move all props that are scattered later
            if (apart > 0) _scattered.Add(at);

            bool IsNear(IEnumerable<Vector2> others, float metres) =>
                others.Any(other => Vector2.DistanceSquared(other, at) < metres * metres);
        }
    }

    /// <summary>
    /// Scatters a small prop over the ground right in front of each starting point, so that it doesn't look bare when the battle begins.
    /// </summary>
    public void ScatterAtStarts(
        BattlePlaces places, int seed, int tries, Func<float, float, float> where, Action<float, float, int> place)
    {
        const float ahead = 10, reach = 34;
        var number = 0;
        foreach (var (middle, towards, _) in places.Starts)
            for (var end = number + tries; number < end; number++)
            {
                var aside = new Vector2(2 * Noise.At(number, 1, seed) - 1, 2 * Noise.At(number, 2, seed) - 1);
                var at = middle + towards * ahead + reach * aside;
                if (Noise.At(number, 3, seed) < where(at.X, at.Y)) place(at.X, at.Y, number);
            }
    }

    /// <summary>The vertices of large props, for the minimap.</summary>
    internal IEnumerable<List<Vertex>> LargeMeshes =>
        _squares.Where(static square => square.Key.Sight == Always).Select(static square => square.Value);

    /// <summary>
    /// Builds all props, copies them into the squares of the map and computes their shadows. Large props also get a simpler mesh for long
    /// distances.
    /// </summary>
    internal ImmutableArray<(Mesh Mesh, Mesh? Plain, float Sight)> BuildMeshes(Vector3 toSun, out ShadowMap shade)
    {
        var props = Build(_templates);
        var large = _placedProps.Where(static stand => stand.Sight == Always).Select(static stand => stand.Prop)
            .ToHashSet();
        var plain = Build(_templates.Where(recipe => large.Contains(recipe.Key)), props);
        foreach (var stand in _placedProps.Where(static stand => stand.Sight == Always)) AddObstacle(stand, props[stand.Prop]);
        var groups = _placedProps.GroupBy(GetSquare).ToArray();
        var squares = new List<Vertex>[groups.Length];
        Workers.Each(groups.Length, i => squares[i] = Copy(groups[i], props));
        _squares = groups.Select(static (group, i) => (group.Key, i))
            .ToDictionary(static pair => pair.Key, pair => squares[pair.i]);

        var light = shade = new ShadowMap(Ground, [.. squares, .. _ruts.Select(static ruts => ruts.Vertices)],
            toSun);
        var meshes = new (Mesh, Mesh?, float)[groups.Length];
        Workers.Each(groups.Length, i =>
        {
            var hasPlainer = groups[i].Key.Sight == Always
                && groups[i].Any(stand => plain[stand.Prop] != props[stand.Prop]);
            meshes[i] = (Finish(squares[i]), hasPlainer ? Finish(Copy(groups[i], plain)) : null,
                groups[i].Key.Sight);
        });
        return [.. meshes];

        Mesh Finish(List<Vertex> square)
        {
            var corners = CollectionsMarshal.AsSpan(square);
            DimNearGround(corners, light);
            return MeshBuilder.ToMesh(corners);
        }
    }

    /// <param name="fine">The props in full detail, when simpler versions of them are built. Props that can't be simplified are
    /// reused.</param>
    private static Dictionary<string, List<Vertex>> Build(
        IEnumerable<KeyValuePair<string, PropTemplate>> chosen, Dictionary<string, List<Vertex>>? fine = null)
    {
        var recipes = chosen.ToArray();
        var built = new List<Vertex>[recipes.Length];
        Workers.Each(recipes.Length, i =>
        {
            var mesh = new MeshBuilder { HasBevels = fine == null };
            recipes[i].Value.Build(mesh);
            if (fine?[recipes[i].Key] is { } same && same.Count == mesh.Vertices.Count)
            {
                built[i] = same;
                return;
            }
            AmbientOcclusion.Bake(mesh.Vertices, recipes[i].Value.Reach, hasGround: true);
            built[i] = mesh.Vertices;
        });
        return recipes.Select(static (recipe, i) => (recipe.Key, i))
            .ToDictionary(static pair => pair.Key, pair => built[pair.i]);
    }

    private static (float Sight, int X, int Z) GetSquare(PlacedProp stand)
    {
        var side = stand.Sight == Tiny ? 32 : stand.Sight == Small ? 128 : 64;
        return (stand.Sight, (int)(stand.Transform.M41 / side), (int)(stand.Transform.M43 / side));
    }

    private static List<Vertex> Copy(IEnumerable<PlacedProp> stands, Dictionary<string, List<Vertex>> props)
    {
        var square = new List<Vertex>();
        foreach (var (name, place, _) in stands)
            foreach (var source in props[name])
            {
                var corner = source;
                corner.Position = Vector3.Transform(source.Position, place);
                corner.Normal = Vector3.Normalize(Vector3.TransformNormal(source.Normal, place));
                square.Add(corner);
            }
        return square;
    }

    /// <summary>Darkens the lower ends of props that stand in the shadow of others.</summary>
    private void DimNearGround(Span<Vertex> corners, ShadowMap shade)
    {
        const float high = 1.2f;
        foreach (ref var corner in corners)
        {
            var (x, y, z) = (corner.Position.X, corner.Position.Y, corner.Position.Z);
            var above = y - Ground.Height(x, z);
            if (above >= high) continue;
            var sun = float.Lerp(MathF.Max(shade.GetSunlight(x, z), 0.35f), 1, Math.Clamp(above / high, 0, 1));
            corner.Sun = (byte)(255 * sun);
        }
    }

    /// <summary>Adds the collider of a large prop, which stops vehicles and shells.</summary>
    private void AddObstacle(PlacedProp stand, List<Vertex> prop)
    {
        Matrix4x4.Decompose(stand.Transform, out var scale, out var turn, out var at);
        if (!_colliderShapes.TryGetValue(stand.Prop, out var form))
        {
            var part = BuildSolidPart(stand.Prop);
            var drawn = part ?? MeshBuilder.ToMesh([.. prop.Where(static corner => corner.Thin == 0)]);
            form = ColliderShape.Hull(part ?? ExtendToGround(drawn)) with { DrawnMesh = drawn };
            _colliderShapes[stand.Prop] = form;
        }
        _obstacles.Add(new(stand.Prop, form, at, turn, scale.X));
    }

    /// <summary>Extends low overhangs down to the ground. Otherwise, vehicles would get stuck under them.</summary>
    private static Mesh ExtendToGround(Mesh prop)
    {
        const float low = 3.2f;
        var hanging = prop.Vertices.Where(static corner => corner.Position.Y is > 0 and < low);
        var onGround = hanging.Select(static corner => corner with { Position = corner.Position with { Y = 0 } });
        return new([.. prop.Vertices, .. onGround], indices: []); // a convex hull needs no triangles
    }

    private Mesh? BuildSolidPart(string prop)
    {
        if (_templates[prop].Solid is not { } build) return null;
        var part = new MeshBuilder();
        build(part);
        return part.ToMesh();
    }
}
