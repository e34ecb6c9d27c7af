namespace Fenwaith.Content;

/// <summary>Particles in the air: snow, which falls, or embers, which rise.</summary>
/// <param name="FallSpeed">Falling speed in metres per second. Particles with a negative speed rise.</param>
public sealed record AirParticles(Color Color, float Opacity, float FallSpeed);

public enum LiquidKind
{
    Water,

    /// <summary>Vehicles drive on it.</summary>
    Ice,

    /// <summary>Vehicles burn in it.</summary>
    Lava,
}

/// <summary>Water, ice or lava, which covers all ground below its surface.</summary>
/// <param name="SurfaceHeight">Height of the surface in metres.</param>
public sealed record MapLiquid(LiquidKind Kind, float SurfaceHeight);

/// <summary>A map: its terrain, scenery, light and weather.</summary>
public abstract class MapDesign
{
    public static readonly Vector2 Centre = new(Ground.Size / 2);

    public abstract Atmosphere Atmosphere { get; }
    public abstract MapSymmetry Symmetry { get; }

    /// <summary>Starting points, flags and other positions for battles. Null for maps without battles.</summary>
    public virtual BattlePositions? BattlePositions => null;

    /// <summary>Null if the air is clear.</summary>
    public virtual AirParticles? AirParticles => null;

    /// <summary>The water, ice or lava on the map. Null if the map is dry.</summary>
    public virtual MapLiquid? Liquid => null;

    /// <summary>Props that react to vehicles and shells. Each is placed twice, once in each half of the map.</summary>
    public virtual IEnumerable<ReactiveProp> ReactiveProps => [];

    /// <summary>How much of the fog applies to the backdrop, from 0 to 1.</summary>
    protected virtual float BackdropHaze => 0.5f;

    /// <summary>Sand or snow that has gathered around large props. Null if the map has none.</summary>
    protected virtual DebrisSettings? Debris => null;

    protected abstract float GetHeight(float x, float z);

    /// <summary>Returns the colour of a triangle of the ground, given its centre and its normal.</summary>
    protected abstract Color GetGroundColor(Vector3 position, Vector3 normal);

    /// <summary>Returns the colour and the glow of the liquid's surface. Only maps with a liquid need it.</summary>
    protected virtual (Color Color, float Glow) GetLiquidColor(float x, float z) => default;

    protected abstract void PlaceScenery(Scenery scenery);

    /// <summary>Adds the mountains and clouds beyond the edge of the map. The origin is the centre of the map.</summary>
    protected abstract void AddBackdrop(MeshBuilder mesh);

    /// <summary>Adds moving scenery that vehicles can't touch.</summary>
    internal virtual void AddMovingScenery(Node map, Terrain terrain) { }

    // ---- building the map ----

    /// <summary>The parts of each map, by the type of its design. They are built once, when they are first needed.</summary>
    private static readonly LazyCache<Type, MapParts> _partsByMap = new();
    private static readonly LazyCache<Type, ImmutableArray<Mesh>> _backdropMeshesByMap = new();

    private MapParts Parts => _partsByMap.Get(GetType(), BuildParts);
    private ImmutableArray<Mesh> BackdropMeshes => _backdropMeshesByMap.Get(GetType(), () => Backdrop.BuildMeshes(AddBackdrop));

    /// <summary>The image of the minimap, with north at the top.</summary>
    public Picture MinimapImage => Parts.MinimapImage;

    /// <summary>Builds all meshes and textures in advance. It takes a while, but doesn't need a scene.</summary>
    public void PrepareMap() => _ = Parts;

    /// <summary>Creates a node with the whole map, and sets the light of the scene.</summary>
    public Node BuildMap()
    {
        Atmosphere.Current = Atmosphere;
        return new MapBuilder(this, Parts).BuildMap();
    }

    private MapParts BuildParts()
    {
        var ground = new Ground(GetHeight);
        var scenery = new Scenery(ground, Symmetry, BattlePositions);
        PlaceScenery(scenery);
        // adds stones and grass to the scenery, so it has to come before the scenery's meshes
        var drifts = Debris is { } debris ? new DebrisBuilder(scenery, debris, GetGroundColor, Liquid).AddDebris() : [];
        var sceneryMeshes = new SceneryMeshes(scenery, Atmosphere.SunDirection);
        var groundMeshes = new GroundMeshBuilder(ground);
        PrepareBackdrop();
        return new MapParts
        {
            Heights = Liquid is { Kind: LiquidKind.Ice } ice ? ground.GetHeightsAbove(ice.SurfaceHeight) : ground.Heights,
            Chunks = groundMeshes.BuildChunks(GetGroundColor),
            LiquidSurface = Liquid is { } liquid ? groundMeshes.BuildLiquidSurface(liquid.SurfaceHeight, GetLiquidColor) : null,
            Scenery = sceneryMeshes.Meshes,
            Drifts = [.. drifts, .. scenery.Ruts.BuildMeshes(GetGroundColor, Atmosphere.ShadowColor)],
            ShadowTexture = sceneryMeshes.Shadows.ToPicture(),
            MinimapImage = new MinimapPainter(ground, sceneryMeshes.Shadows).PaintMinimap(
                GetGroundColor, sceneryMeshes.LargeProps, BattlePositions?.TeleportPads ?? []),
            Obstacles = sceneryMeshes.Obstacles,
        };
    }

    /// <summary>Position of the camera when only the backdrop is shown: at the northern edge, a few metres above the ground.</summary>
    internal Vector3 BackdropViewpoint => new(Centre.X, GetHeight(Centre.X, Ground.Size) + 6, Ground.Size);

    /// <summary>Builds only the backdrop in advance, which is quick.</summary>
    public void PrepareBackdrop() => _ = BackdropMeshes;

    public Node BuildBackdrop()
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        material.SetNumber("_Haze", BackdropHaze);
        var backdrop = new Node("Backdrop");
        foreach (var mesh in BackdropMeshes) backdrop.Add(new Model { Mesh = mesh, Materials = { material } });
        return backdrop;
    }
}
