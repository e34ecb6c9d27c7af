namespace Fenwaith.Game;

/// <summary>The colours of rockets, which depend on their upgrade level.</summary>
public sealed class RocketVisualController : Component, IRegistered
{
    /// <summary>The rocket colours of the current scene. If null, rockets keep the colours of their template.</summary>
    public static RocketVisualController? Instance => Registry<RocketVisualController>.NewestComponent;

    /// <summary>Materials of the flames, one for each rocket level from 1.</summary>
    public required ImmutableArray<Material> FlareLevels { get; init; }
    /// <summary>Materials of the smoke trail, one for each rocket level from 1.</summary>
    public required ImmutableArray<Material> SmokeLevels { get; init; }

    public Material? GetFlareMaterial(int level) => FlareLevels.ElementAtOrDefault(level - 1);
    public Material? GetSmokeMaterial(int level) => SmokeLevels.ElementAtOrDefault(level - 1);
}
