namespace Fenwaith.Content;

/// <summary>The meshes and textures of a map. They are built once and shared by all scenes that show the map.</summary>
internal sealed class MapParts
{
    /// <summary>Heights of the surface that vehicles drive on.</summary>
    public required float[,] Heights { get; init; }
    public required ImmutableArray<GroundChunk> Chunks { get; init; }

    /// <summary>The surface of water, ice or lava. Null if the map has none.</summary>
    public required Mesh? LiquidSurface { get; init; }
    public required ImmutableArray<SceneryMesh> Scenery { get; init; }

    /// <summary>Meshes of wheel ruts, and of the drifts at the foot of large props.</summary>
    public required ImmutableArray<Mesh> Drifts { get; init; }
    public required Picture ShadowTexture { get; init; }
    public required Picture MinimapImage { get; init; }
    public required ImmutableArray<Obstacle> Obstacles { get; init; }
}
