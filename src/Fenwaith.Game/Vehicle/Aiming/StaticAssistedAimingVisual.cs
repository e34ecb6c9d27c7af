namespace Fenwaith.Game;

/// <summary>
/// Settings of the markers on enemies that the player's gun can hit: a ring on the selected one, small marks on the others.
/// </summary>
public sealed class StaticAssistedAimingVisual
{
    /// <summary>Whether enemies are marked at all.</summary>
    public bool UseStaticVisual { get; init; } = true;

    /// <summary>
    /// Whether the player can lock on to an enemy that is far from the crosshair. If not, the enemy has to be close enough for aim assist.
    /// </summary>
    public bool UseLockOnStyle { get; init; } = true;

    /// <summary>Whether the player has locked on to an enemy, which keeps the ring and aim assist on it.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Whether enemies without a ring have a mark.</summary>
    public bool UseOtherMarker { get; init; } = true;

    /// <summary>Smallest distance of enemies with a marker, in metres. A marker on a closer enemy would cover it.</summary>
    public float MinVisibilityDistance { get; init; } = 5;
}
