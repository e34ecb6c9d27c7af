namespace Fenwaith.Content;

/// <summary>Particles in the air: snow, which falls, or embers, which rise.</summary>
/// <param name="Fall">Falling speed in metres per second. Particles with a negative speed rise.</param>
public sealed record Specks(Color Color, float Strength, float Fall);

/// <summary>A map: its terrain, scenery, light and weather.</summary>
public abstract class MapDesign
{
    public static readonly Vector2 Middle = new(Ground.Size / 2);

    public abstract Atmosphere Air { get; }

    protected virtual Specks? Specks => null;

    /// <summary>Starting points, flags and other positions for battles. Null for maps without battles.</summary>
    public virtual BattlePlaces? Places => null;

    public abstract MapSymmetry Symmetry { get; }

    /// <summary>Adds props that react to vehicles and shells: they burst, fall over or move.</summary>
    /// <param name="put">Places a prop twice, once in each half of the map. It takes the function that builds the prop, the x and z
    /// coordinates, and the heading in degrees.</param>
    internal virtual void AddReactiveProps(Action<Func<Node>, float, float, float> put) { }

    /// <summary>Adds moving scenery that vehicles can't touch.</summary>
    internal virtual void AddMovingScenery(Node map, Terrain surface) { }

    /// <summary>Vehicles on ground below this height burn.</summary>
    internal virtual float LavaLevel => float.MinValue;

    /// <summary>Ground below this height is under water.</summary>
    internal virtual float WaterLevel => float.MinValue;

    /// <summary>Ground below this height is covered by ice that vehicles can drive on.</summary>
    protected virtual float IceLevel => float.MinValue;

    /// <summary>Sand or snow that has gathered around large props. Null if the map has none.</summary>
    protected virtual Deposits? Deposits => null;

    protected abstract float Height(float x, float z);

    /// <summary>Returns the colour of a triangle of the ground, given its centre and its normal.</summary>
    protected abstract Color GetGroundColor(Vector3 at, Vector3 normal);
    protected abstract void PlaceScenery(Scenery scenery);

    /// <summary>Adds the mountains and clouds beyond the edge of the map. The origin is the centre of the map.</summary>
    protected abstract void AddBackdrop(MeshBuilder mesh);

    /// <summary>How much of the fog applies to the backdrop, from 0 to 1.</summary>
    internal virtual float BackdropHaze => 0.5f;

    /// <summary>Builds the surface of water, ice or lava. Returns null if the map has none.</summary>
    protected virtual Mesh? BuildLiquidSurface(Ground ground) => null;

    private static readonly LazyCache<Type, MapParts> _parts = new();
    private static readonly LazyCache<Type, ImmutableArray<Mesh>> _backdrops = new();

    /// <summary>Creates a node with the whole map, and sets the light of the scene.</summary>
    public Node Build() => Parts.Build(this);

    /// <summary>The image of the minimap, with north at the top.</summary>
    public Picture Minimap => Parts.Minimap;

    private MapParts Parts => _parts.Get(GetType(), BuildParts);
    private ImmutableArray<Mesh> BackdropParts => _backdrops.Get(GetType(), BuildBackdropParts);

    /// <summary>Builds all meshes and textures in advance. It takes a while, but doesn't need a scene.</summary>
    public void Prepare() => _ = Parts;

    /// <summary>Builds only the backdrop in advance, which is quick.</summary>
    public void PrepareBackdrop() => _ = BackdropParts;

    /// <summary>Position of the camera when only the backdrop is shown.</summary>
    internal Vector3 BackdropViewpoint => new(Middle.X, Height(Middle.X, Ground.Size) + 6, Ground.Size);

    public Node BuildBackdrop()
    {
        var far = new Material(MaterialKind.Solid, Color.White);
        far.SetNumber("_Haze", BackdropHaze);
        var backdrop = new Node("Backdrop");
        foreach (var mesh in BackdropParts) backdrop.Add(new Model { Mesh = mesh, Materials = { far } });
        return backdrop;
    }

    private ImmutableArray<Mesh> BuildBackdropParts()
    {
        var backdrop = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(Middle.X, 0, Middle.Y) };
        AddBackdrop(backdrop);
        return CutIntoSlices(backdrop);
    }

    private MapParts BuildParts()
    {
        var ground = new Ground(Height);
        var pads = Places?.TeleportPads ?? [];
        var scenery = new Scenery(ground, Symmetry, pads);
        PlaceScenery(scenery);
        var shore = MathF.Max(IceLevel, MathF.Max(WaterLevel, LavaLevel));
        var drifts = Deposits is { } weather ? new DepositBuilder(scenery, weather, GetGroundColor, shore).Build() : [];
        var squares = scenery.BuildMeshes(Air.ToSun, out var shade);
        PrepareBackdrop();
        return new MapParts
        {
            Heights = ground.GetDrivableHeights(IceLevel),
            Chunks = ground.BuildChunks(GetGroundColor),
            LiquidSurface = BuildLiquidSurface(ground),
            Scenery = squares,
            Drifts = [.. drifts, .. scenery.BuildRuts(GetGroundColor, Air.Shadow)],
            ShadowPicture = shade.ToPicture(),
            Minimap = MinimapPainter.Make(ground, GetGroundColor, scenery.LargeMeshes, shade, pads),
            Obstacles = [.. scenery.Obstacles],
        };
    }

    internal Specks? AirSpecks => Specks;

    /// <summary>Cuts the backdrop into slices like a cake, so that only the slices in view are drawn.</summary>
    private static ImmutableArray<Mesh> CutIntoSlices(MeshBuilder backdrop)
    {
        const int slices = 12;
        return
        [
            .. Enumerable.Range(0, backdrop.Vertices.Count / 3).GroupBy(SliceOf)
                .Select(slice => MeshBuilder.ToMesh(slice.SelectMany(i => backdrop.Vertices.GetRange(i * 3, 3)).ToArray())),
        ];

        int SliceOf(int triangle)
        {
            var (a, b, c) = (At(triangle * 3), At(triangle * 3 + 1), At(triangle * 3 + 2));
            // the plain's large triangles reach across several slices
            if (Vector3.Distance(a, b) + Vector3.Distance(b, c) > 1500) return -1;
            var middle = (a + b + c) / 3;
            return (int)((MathF.Atan2(middle.X - Middle.X, middle.Z - Middle.Y) / MathF.Tau + 1) * slices);
        }

        Vector3 At(int corner) => backdrop.Vertices[corner].Position;
    }

    /// <summary>Adds flat land from the edge of the map to the horizon.</summary>
    protected static void AddPlain(MeshBuilder mesh, float height, Color color)
    {
        const float inner = Ground.Size / 2 - 2, outer = 2200;
        mesh.Use(color, 1);
        for (var side = 0; side < 4; side++) mesh.At(Matrix4x4.CreateRotationY(side * MathF.PI / 2), Side);

        void Side() => mesh.Quad(
            new(-inner, height, inner), new(inner, height, inner),
            new(outer, height, outer), new(-outer, height, outer));
    }

    /// <summary>Builds objects on the horizon, all around the map and at uneven distances.</summary>
    protected static void AddToHorizon(
        MeshBuilder mesh, int count, float nearest, float depth, float foot, Action<int> build)
    {
        for (var i = 0; i < count; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / count + 0.2f * Noise.At(i, 1));
            var distance = nearest + depth * Noise.At(i, 2);
            mesh.At(Matrix4x4.CreateTranslation(sine * distance, foot, cosine * distance), () => build(i));
        }
    }

    /// <summary>Adds flat-bottomed clouds, each made of a few balls.</summary>
    protected static void AddClouds(MeshBuilder mesh, int count, float height, Color color, int seed)
    {
        for (var i = 0; i < count; i++)
        {
            float angle = Noise.At(i, 1, seed) * MathF.Tau, distance = 900 + 700 * Noise.At(i, 2, seed);
            float up = height * (0.8f + 0.5f * Noise.At(i, 4, seed)), size = 34 + 50 * Noise.At(i, 3, seed);
            var place = new Vector3(MathF.Sin(angle) * distance, up, MathF.Cos(angle) * distance);
            mesh.At(Matrix4x4.CreateRotationY(angle) * Matrix4x4.CreateTranslation(place), () => AddCloud(mesh, size, color, i, seed));
        }
    }

    private static void AddCloud(MeshBuilder mesh, float size, Color color, int number, int seed)
    {
        var x = 0f;
        mesh.Use(color, 1).Glow = 0.5f;
        foreach (var part in new[] { 0.45f, 0.8f, 1, 0.62f, 0.35f })
        {
            var radius = size * part * (0.8f + 0.4f * Noise.At(number, (int)(part * 99), seed));
            x += radius * 0.75f;
            mesh.Ball(new(x, radius * 0.1f, 0), new(radius, radius * 0.46f, radius * 0.8f), 1,
                static way => way.Y < -0.1f ? 0.62f : 1);
            x += radius * 0.6f;
        }
    }

    /// <summary>
    /// Returns the distance in metres to the nearer of two opposite borders. A position and its mirror image in the other half have the
    /// same distance.
    /// </summary>
    protected static float DistanceToBorder(float along) => MathF.Min(along, Ground.Size - along);

    /// <summary>Returns the distance in metres from the centre of the map, measured towards the nearest border.</summary>
    protected static float DistanceFromMiddle(float x, float z) => MathF.Max(MathF.Abs(x - Middle.X), MathF.Abs(z - Middle.Y));

    /// <summary>Returns 0 inside the map, and up to 1 at its edge.</summary>
    protected static float EdgeMask(float x, float z) => Noise.SmoothStep(190, 250, DistanceFromMiddle(x, z));

    /// <summary>
    /// Returns the metres by which the land rises at the border. The slope is too steep for any vehicle, so players are stopped by rock
    /// that they can see.
    /// </summary>
    protected static float BorderRise(float x, float z)
    {
        const float foot = 238, high = 14, uneven = 2;
        var rise = Math.Clamp((DistanceFromMiddle(x, z) - foot) / (Ground.Size / 2 - foot), 0, 1);
        return (high + uneven * Noise.Smooth(x / 30, z / 30, 12)) * MathF.Pow(rise, 1.6f);
    }
}
