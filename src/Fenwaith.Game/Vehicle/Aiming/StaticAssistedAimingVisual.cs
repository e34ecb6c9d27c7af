namespace Fenwaith.Game;

/// <summary>
/// Settings of the markers on enemies that the player's gun can hit: a ring on the selected enemy, and small markers on the others.
/// </summary>
public sealed class StaticAssistedAimingVisual
{
    /// <summary>Whether markers are shown on enemies at all.</summary>
    public bool UseStaticVisual { get; init; } = true;

    /// <summary>
    /// Whether the player can lock on to an enemy that is far from the crosshair. If not, the enemy has to be close enough for aim assist.
    /// </summary>
    public bool UseLockOnStyle { get; init; } = true;

    /// <summary>Whether the player has locked on to an enemy, which keeps the ring and aim assist on it.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Whether enemies other than the selected one have a small marker.</summary>
    public bool UseOtherMarker { get; init; } = true;

    /// <summary>Smallest distance in metres at which an enemy has a marker. On a closer enemy, the marker would cover the enemy.</summary>
    public float MinVisibilityDistance { get; init; } = 5;
}
