namespace Fenwaith.Game;

/// <summary>How the enemies whom the player's gun can reach are marked.</summary>
public sealed class StaticAssistedAimingVisual
{
    /// <summary>Off: there is neither a ring nor a mark.</summary>
    public bool UseStaticVisual { get; init; } = true;

    /// <summary>The player can lock whoever is nearest to the sight. Off: only one whom aim help would take.</summary>
    public bool UseLockOnStyle { get; init; } = true;

    /// <summary>The player keeps the ring, and aim help with it, on that enemy.</summary>
    public bool IsLocked { get; set; }

    /// <summary>All others have a mark.</summary>
    public bool UseOtherMarker { get; init; } = true;

    /// <summary>Metres. Whoever is nearer would be covered.</summary>
    public float MinVisibilityDistance { get; init; } = 5;
}
