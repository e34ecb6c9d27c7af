namespace Fenwaith.Game;

/// <summary>Settings of the lead marker, which shows where to aim in order to hit a moving enemy.</summary>
public sealed class ActiveAssistedAimingVisual
{
    public bool UseActiveVisual { get; init; } = true;

    /// <summary>
    /// Size of the lead marker in screen units. It doesn't change with the distance, because the marker stands for a point.
    /// </summary>
    public float MinSpriteSize { get; init; } = 40;
}
