namespace Fenwaith.Game;

/// <summary>How the place is shown where a shell meets an enemy who drives.</summary>
public sealed class ActiveAssistedAimingVisual
{
    public bool UseActiveVisual { get; init; } = true;

    /// <summary>Units of the screen. It marks a place, so it is as large for whoever is near.</summary>
    public float MinSpriteSize { get; init; } = 40;
}
