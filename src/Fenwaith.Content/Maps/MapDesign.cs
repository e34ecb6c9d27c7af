namespace Fenwaith.Content;

/// <summary>Particles in the air: snow, which falls, or embers, which rise.</summary>
/// <param name="FallSpeed">Falling speed in metres per second. Particles with a negative speed rise.</param>
public sealed record AirParticles(Color Color, float Opacity, float FallSpeed);

/// <summary>A map: its terrain, scenery, light and weather.</summary>
public abstract class MapDesign
{
    public static readonly Vector2 Centre = new(Ground.Size / 2);

    public abstract Atmosphere Atmosphere { get; }

    protected virtual AirParticles? Particles => null;

    /// <summary>Starting points, flags and other positions for battles. Null for maps without battles.</summary>
    public virtual BattlePositions? BattlePositions => null;

    public abstract MapSymmetry Symmetry { get; }

    /// <summary>Adds props that react to vehicles and shells: they burst, fall over or move.</summary>
    /// <param name="placeProp">Places a prop twice, once in each half of the map. It takes the function that builds the prop, the x and z
    /// coordinates, and the heading in degrees.</param>
    internal virtual void AddReactiveProps(Action<Func<Node>, float, float, float> placeProp) { }

    /// <summary>Adds moving scenery that vehicles can't touch.</summary>
    internal virtual void AddMovingScenery(Node map, Terrain terrain) { }

    /// <summary>Vehicles on ground below this height burn.</summary>
    internal virtual float LavaLevel => float.MinValue;

    /// <summary>Ground below this height is under water.</summary>
    internal virtual float WaterLevel => float.MinValue;

    /// <summary>Ground below this height is covered by ice that vehicles can drive on.</summary>
    protected virtual float IceLevel => float.MinValue;

    /// <summary>Sand or snow that has gathered around large props. Null if the map has none.</summary>
    protected virtual DebrisSettings? Debris => null;

    protected abstract float GetHeight(float x, float z);

    /// <summary>Returns the colour of a triangle of the ground, given its centre and its normal.</summary>
    protected abstract Color GetGroundColor(Vector3 position, Vector3 normal);
    protected abstract void PlaceScenery(Scenery scenery);

    /// <summary>Adds the mountains and clouds beyond the edge of the map. The origin is the centre of the map.</summary>
    protected abstract void AddBackdrop(MeshBuilder mesh);

    /// <summary>How much of the fog applies to the backdrop, from 0 to 1.</summary>
    internal virtual float BackdropHaze => 0.5f;

    /// <summary>Builds the surface of water, ice or lava. Returns null if the map has none.</summary>
    protected virtual Mesh? BuildLiquidSurface(Ground ground) => null;

    private static readonly LazyCache<Type, MapParts> _partsByMap = new();
    private static readonly LazyCache<Type, ImmutableArray<Mesh>> _backdropMeshesByMap = new();

    /// <summary>Creates a node with the whole map, and sets the light of the scene.</summary>
    public Node BuildMap() => Parts.BuildMap(this);

    /// <summary>The image of the minimap, with north at the top.</summary>
    public Picture MinimapImage => Parts.MinimapImage;

    private MapParts Parts => _partsByMap.Get(GetType(), BuildParts);
    private ImmutableArray<Mesh> BackdropMeshes => _backdropMeshesByMap.Get(GetType(), BuildBackdropMeshes);

    /// <summary>Builds all meshes and textures in advance. It takes a while, but doesn't need a scene.</summary>
    public void PrepareMap() => _ = Parts;

    /// <summary>Builds only the backdrop in advance, which is quick.</summary>
    public void PrepareBackdrop() => _ = BackdropMeshes;

    /// <summary>Position of the camera when only the backdrop is shown.</summary>
    internal Vector3 BackdropViewpoint => new(Centre.X, GetHeight(Centre.X, Ground.Size) + 6, Ground.Size);

    public Node BuildBackdrop()
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        material.SetNumber("_Haze", BackdropHaze);
        var backdrop = new Node("Backdrop");
        foreach (var mesh in BackdropMeshes) backdrop.Add(new Model { Mesh = mesh, Materials = { material } });
        return backdrop;
    }

    private ImmutableArray<Mesh> BuildBackdropMeshes()
    {
        var backdrop = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(Centre.X, 0, Centre.Y) };
        AddBackdrop(backdrop);
        return CutIntoSlices(backdrop);
    }

    private MapParts BuildParts()
    {
        var ground = new Ground(GetHeight);
        var teleportPads = BattlePositions?.TeleportPads ?? [];
        var scenery = new Scenery(ground, Symmetry, teleportPads);
        PlaceScenery(scenery);
        var shoreHeight = MathF.Max(IceLevel, MathF.Max(WaterLevel, LavaLevel));
        var drifts = Debris is { } debris ? new DebrisBuilder(scenery, debris, GetGroundColor, shoreHeight).BuildMeshes() : [];
        var sceneryMeshes = new SceneryMeshes(scenery, Atmosphere.SunDirection);
        PrepareBackdrop();
        return new MapParts
        {
            Heights = ground.GetDrivableHeights(IceLevel),
            Chunks = ground.BuildChunks(GetGroundColor),
            LiquidSurface = BuildLiquidSurface(ground),
            Scenery = sceneryMeshes.Meshes,
            Drifts = [.. drifts, .. scenery.Ruts.BuildMeshes(GetGroundColor, Atmosphere.ShadowColor)],
            ShadowTexture = sceneryMeshes.Shadows.ToPicture(),
            MinimapImage = MinimapPainter.PaintMinimap(
                ground, GetGroundColor, sceneryMeshes.LargeMeshes, sceneryMeshes.Shadows, teleportPads),
            Obstacles = sceneryMeshes.Obstacles,
        };
    }

    internal AirParticles? AirParticles => Particles;

    /// <summary>Cuts the backdrop into slices like a cake, so that only the slices in view are drawn.</summary>
    private static ImmutableArray<Mesh> CutIntoSlices(MeshBuilder backdrop)
    {
        const int sliceCount = 12;
        return
        [
            .. Enumerable.Range(0, backdrop.Vertices.Count / 3).GroupBy(GetSliceIndex)
                .Select(slice => MeshBuilder.ToMesh(slice.SelectMany(i => backdrop.Vertices.GetRange(i * 3, 3)).ToArray())),
        ];

        int GetSliceIndex(int triangleIndex)
        {
            var (a, b, c) = (GetVertexPosition(triangleIndex * 3), GetVertexPosition(triangleIndex * 3 + 1),
                GetVertexPosition(triangleIndex * 3 + 2));
            // a triangle this large is part of the plain, and too wide for a single slice
            if (Vector3.Distance(a, b) + Vector3.Distance(b, c) > 1500) return -1;
            var centre = (a + b + c) / 3;
            return (int)((MathF.Atan2(centre.X - Centre.X, centre.Z - Centre.Y) / MathF.Tau + 1) * sliceCount);
        }

        Vector3 GetVertexPosition(int vertexIndex) => backdrop.Vertices[vertexIndex].Position;
    }

    /// <summary>Adds flat land from the edge of the map to the horizon.</summary>
    protected static void AddPlain(MeshBuilder mesh, float height, Color color)
    {
        const float innerHalfSize = Ground.Size / 2 - 2, outerHalfSize = 2200;
        mesh.UsePaint(color, 1);
        for (var side = 0; side < 4; side++) mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), AddSide);

        void AddSide() => mesh.AddQuad(
            new(-innerHalfSize, height, innerHalfSize), new(innerHalfSize, height, innerHalfSize),
            new(outerHalfSize, height, outerHalfSize), new(-outerHalfSize, height, outerHalfSize));
    }

    /// <summary>Builds objects on the horizon, all around the map and at uneven distances.</summary>
    protected static void AddToHorizon(
        MeshBuilder mesh, int count, float minDistance, float distanceRange, float baseHeight, Action<int> buildObject)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count + 0.2f * Noise.GetValue(i, 1));
            var distance = minDistance + distanceRange * Noise.GetValue(i, 2);
            mesh.WithTransform(Matrix4x4.CreateTranslation(sin * distance, baseHeight, cos * distance), () => buildObject(i));
        }
    }

    /// <summary>Adds flat-bottomed clouds, each made of a few balls.</summary>
    protected static void AddClouds(MeshBuilder mesh, int count, float height, Color color, int seed)
    {
        for (var i = 0; i < count; i++)
        {
            float angle = Noise.GetValue(i, 1, seed) * MathF.Tau, distance = 900 + 700 * Noise.GetValue(i, 2, seed);
            float altitude = height * (0.8f + 0.5f * Noise.GetValue(i, 4, seed)), size = 34 + 50 * Noise.GetValue(i, 3, seed);
            var position = new Vector3(MathF.Sin(angle) * distance, altitude, MathF.Cos(angle) * distance);
            mesh.WithTransform(Matrix4x4.CreateRotationY(angle) * Matrix4x4.CreateTranslation(position),
                () => AddCloud(mesh, size, color, i, seed));
        }
    }

    private static void AddCloud(MeshBuilder mesh, float size, Color color, int index, int seed)
    {
        var x = 0f;
        mesh.UsePaint(color, 1).Glow = 0.5f;
        foreach (var relativeSize in new[] { 0.45f, 0.8f, 1, 0.62f, 0.35f })
        {
            var radius = size * relativeSize * (0.8f + 0.4f * Noise.GetValue(index, (int)(relativeSize * 99), seed));
            x += radius * 0.75f;
            mesh.AddBall(new(x, radius * 0.1f, 0), new(radius, radius * 0.46f, radius * 0.8f), 1,
                static direction => direction.Y < -0.1f ? 0.62f : 1);
            x += radius * 0.6f;
        }
    }

    /// <summary>
    /// Returns the distance in metres to the nearer of the two borders along an axis. It is the same for a position and its mirror image.
    /// </summary>
    protected static float GetDistanceToBorder(float coordinate) => MathF.Min(coordinate, Ground.Size - coordinate);

    /// <summary>Returns the distance in metres from the centre of the map, measured towards the nearest border.</summary>
    protected static float GetDistanceFromCentre(float x, float z) => MathF.Max(MathF.Abs(x - Centre.X), MathF.Abs(z - Centre.Y));

    /// <summary>Returns 0 inside the map, and up to 1 at its edge.</summary>
    protected static float GetEdgeMask(float x, float z) => Noise.SmoothStep(190, 250, GetDistanceFromCentre(x, z));

    /// <summary>
    /// Returns the metres by which the land rises at the border. The slope is too steep for any vehicle, so players are stopped by rock
    /// that they can see.
    /// </summary>
    protected static float GetBorderRise(float x, float z)
    {
        const float startDistance = 238, maxRise = 14, unevenness = 2;
        var progress = Math.Clamp((GetDistanceFromCentre(x, z) - startDistance) / (Ground.Size / 2 - startDistance), 0, 1);
        return (maxRise + unevenness * Noise.GradientNoise(x / 30, z / 30, 12)) * MathF.Pow(progress, 1.6f);
    }
}
