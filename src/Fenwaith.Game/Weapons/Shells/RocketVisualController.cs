namespace Fenwaith.Game;

/// <summary>The colours of rockets, which depend on their upgrade level.</summary>
public sealed class RocketVisualController : Component, IRegistered
{
    /// <summary>Null in a scene without these colours. Rockets then keep those of their template.</summary>
    public static RocketVisualController? Instance => Registry<RocketVisualController>.Newest;

    /// <summary>One for each level, beginning with level 1.</summary>
    public required ImmutableArray<Material> FlareLevels { get; init; }
    public required ImmutableArray<Material> SmokeLevels { get; init; }

    public Material? GetFlare(int level) => FlareLevels.ElementAtOrDefault(level - 1);
    public Material? GetSmoke(int level) => SmokeLevels.ElementAtOrDefault(level - 1);
}
