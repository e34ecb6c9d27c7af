namespace Fenwaith.Game;

/// <summary>Settings of the lead marker, which shows where to aim in order to hit a moving enemy.</summary>
public sealed class ActiveAssistedAimingVisual
{
    public bool UseActiveVisual { get; init; } = true;

    /// <summary>Size of the marker in screen units. It's the same at any distance, because the marker stands for a point.</summary>
    public float MinSpriteSize { get; init; } = 40;
}
