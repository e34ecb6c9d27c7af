namespace Fenwaith.Game;

/// <summary>The markers on enemies at which the player can aim.</summary>
public sealed class AimMarkers
{
    /// <summary>The marker over the vehicle that the player's rockets have locked on to.</summary>
    public required Node RocketLock { get; init; }

    /// <summary>The ring around the target of aim assist.</summary>
    public required AssistedAimingStaticIndicator TargetRing { get; init; }

    /// <summary>Shows where to aim to hit the moving target of aim assist.</summary>
    public required AssistedAimingActiveIndicator LeadMarker { get; init; }

    /// <summary>Markers for the enemies that aim assist isn't targeting.</summary>
    public required EnemyBrackets OtherEnemies { get; init; }
}
