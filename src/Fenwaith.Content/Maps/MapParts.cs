namespace Fenwaith.Content;

/// <summary>The meshes and textures of a map. They are built once and shared by all scenes that show the map.</summary>
internal sealed class MapParts
{
    private static readonly LazyCache<Type, MapParts> _partsByMap = new();

    /// <summary>Heights of the surface that vehicles drive on.</summary>
    public required float[,] Heights { get; init; }
    public required ImmutableArray<GroundChunk> Chunks { get; init; }

    public required Mesh? LiquidSurface { get; init; }
    public required ImmutableArray<SceneryMesh> Scenery { get; init; }

    /// <summary>Meshes of wheel ruts, and of the drifts at the foot of large props.</summary>
    public required ImmutableArray<Mesh> Drifts { get; init; }
    public required Picture ShadowTexture { get; init; }
    public required Picture MinimapImage { get; init; }
    public required ImmutableArray<Obstacle> Obstacles { get; init; }

    public static MapParts Get(MapDesign design) => _partsByMap.Get(design.GetType(), () => Build(design));

    private static MapParts Build(MapDesign design)
    {
        var (atmosphere, liquid) = (design.Atmosphere, design.Liquid);
        var ground = new Ground(design.GetHeight);
        var scenery = new Scenery(ground, design.Symmetry, design.BattlePositions);
        design.PlaceScenery(scenery);
        // adds stones and grass to the scenery, so it has to come before the scenery's meshes
        var drifts = design.Debris is { } debris ? new DebrisBuilder(scenery, debris, design.GetGroundColor, liquid).AddDebris() : [];
        var sceneryMeshes = new SceneryMeshes(scenery, atmosphere.SunDirection);
        var minimapPainter = new MinimapPainter(ground, design.GetGroundColor, sceneryMeshes.Shadows);
        return new()
        {
            Heights = liquid?.Kind == LiquidKind.Ice ? ground.GetHeightsAbove(liquid.SurfaceHeight) : ground.Heights,
            Chunks = new GroundMeshBuilder(ground).BuildChunks(design.GetGroundColor),
            LiquidSurface = liquid?.BuildSurface(ground, design.GetLiquidColor),
            Scenery = sceneryMeshes.Meshes,
            Drifts = [.. drifts, .. scenery.Ruts.BuildMeshes(design.GetGroundColor, atmosphere.ShadowColor)],
            ShadowTexture = sceneryMeshes.Shadows.ToPicture(),
            MinimapImage = minimapPainter.Paint(sceneryMeshes.LargeProps, design.BattlePositions?.TeleportPads ?? []),
            Obstacles = sceneryMeshes.Obstacles,
        };
    }
}
