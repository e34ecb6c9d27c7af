namespace Fenwaith.Game;

/// <summary>The colours of rockets: better ones look better.</summary>
public sealed class RocketVisualController : Component, IKnown
{
    /// <summary>None where a scene has no colours; rockets then keep those of their template.</summary>
    public static RocketVisualController? Instance => Known<RocketVisualController>.One;

    /// <summary>By level, from 1.</summary>
    public required ImmutableArray<Material> FlareLevels { get; init; }
    public required ImmutableArray<Material> SmokeLevels { get; init; }

    public Material? Flare(int level) => FlareLevels.ElementAtOrDefault(level - 1);
    public Material? Smoke(int level) => SmokeLevels.ElementAtOrDefault(level - 1);
}
