namespace Fenwaith.Game;

/// <summary>The colours of rockets, which depend on their upgrade level.</summary>
public sealed class RocketVisualController : Component, IRegistered
{
    /// <summary>The rocket colours of the current scene. If null, rockets keep the colours of their template.</summary>
    public static RocketVisualController? Instance => Registry<RocketVisualController>.NewestComponent;

    // Materials of the flames and of the smoke trail, one for each rocket level from 1
    public required ImmutableArray<Material> FlareLevels { get; init; }
    public required ImmutableArray<Material> SmokeLevels { get; init; }

    /// <summary>Gives a rocket the colours of its level. A level without colours changes nothing.</summary>
    public void ApplyTo(RocketShell rocket, int level)
    {
        if (rocket.Smoke is { } smoke && SmokeLevels.ElementAtOrDefault(level - 1) is { } smokeMaterial)
        {
            smoke.StartColor = smokeMaterial.Color.Fade(smoke.StartColor.A);
            smoke.EndColor = smokeMaterial.Color.Fade(0);
        }
        if (FlareLevels.ElementAtOrDefault(level - 1) is not { } flameMaterial) return;
        foreach (var flame in rocket.Flames) flame.StartColor = flameMaterial.Color;
    }
}
