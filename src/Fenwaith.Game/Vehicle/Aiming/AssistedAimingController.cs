namespace Fenwaith.Game;

/// <summary>
/// Aim assist that turns the player's gun towards enemies near the crosshair. Battles without this component only have a
/// <see cref="CameraAimAssist"/>, which turns the camera.
/// </summary>
public sealed partial class AssistedAimingController : Component, IRegistered
{
    public static AssistedAimingController? Instance => Registry<AssistedAimingController>.NewestComponent;

    public AimAssistSettings Settings { get; set; } = new();

    /// <summary>Whether the player has locked on to an enemy, which keeps aim assist on it.</summary>
    public bool IsEnemyLocked { get; set; }
}

/// <summary>How aim assist turns the player's gun to enemies, and how it marks them on the screen.</summary>
public sealed record AimAssistSettings
{
    public bool IsEnabled { get; init; } = true; // whether the gun turns at all

    /// <summary>Smallest distance to an enemy at which aim assist helps, in metres.</summary>
    public float MinDistance { get; init; } = 10;

    public bool LeadsTargets { get; init; } = true; // whether the gun aims ahead of moving enemies

    /// <summary>Whether the camera also turns towards an enemy when the crosshair is just beside it.</summary>
    public bool TurnsCamera { get; init; } = true;

    public float CameraTurnSpeed { get; init; } = 2; // higher is faster

    /// <summary>Whether the player can lock on to an enemy that is too far from the crosshair for aim assist.</summary>
    public bool CanLockDistantEnemies { get; init; } = true;

    // Radius of the sphere around an enemy in which the crosshair counts as aiming at it, as a multiple of half the enemy's length: for a
    // close enemy, and for one at the end of the player's view range
    public float NearSphereScale { get; init; } = 1.6f;
    public float FarSphereScale { get; init; } = 5;

    /// <summary>Factors for the sphere's size, for enemies of tier 1 to 10. At 0, only a crosshair on the enemy itself counts.</summary>
    public ImmutableArray<float> SphereFactorsByTier { get; init; } = [1, 1, 1, 0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.65f];

    /// <summary>Whether enemies that the gun can hit are marked: the selected one with a ring, the others with small markers.</summary>
    public bool MarksEnemies { get; init; } = true;

    /// <summary>Whether enemies other than the selected one are marked too.</summary>
    public bool MarksOtherEnemies { get; init; } = true;

    /// <summary>Smallest distance in metres at which an enemy is marked. On a closer enemy, the marker would cover the enemy.</summary>
    public float MinMarkerDistance { get; init; } = 5;

    /// <summary>Whether a marker shows where to aim in order to hit a moving enemy.</summary>
    public bool ShowsLeadMarker { get; init; } = true;

    /// <summary>Lowest speed of an enemy at which it has a lead marker, in km/h.</summary>
    public float MinLeadMarkerKmh { get; init; } = 8;

    /// <summary>Size of the lead marker in screen units. It's the same at any distance, because the marker stands for a point.</summary>
    public float LeadMarkerSize { get; init; } = 40;

    public float GetSphereFactor(int tier)
    {
        var isKnownTier = tier >= 1 && tier <= SphereFactorsByTier.Length;
        return isKnownTier ? SphereFactorsByTier[tier - 1] : 1;
    }
}
