namespace Fenwaith.Game;

/// <summary>Settings of the lead marker, which shows where a shell would hit a moving enemy.</summary>
public sealed class ActiveAssistedAimingVisual
{
    public bool UseActiveVisual { get; init; } = true;

    /// <summary>Size of the marker in screen units. It marks a point, so it isn't larger for close enemies.</summary>
    public float MinSpriteSize { get; init; } = 40;
}
