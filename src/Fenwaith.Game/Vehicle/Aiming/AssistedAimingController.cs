namespace Fenwaith.Game;

/// <summary>The aim assist settings of a battle. In battles without them, aim assist turns the camera instead of the gun.</summary>
public sealed class AssistedAimingController : Component, IRegistered
{
    public static AssistedAimingController? Instance => Registry<AssistedAimingController>.NewestComponent;

    public bool UseAssistedAiming { get; init; } = true;

    /// <summary>Size of the aim assist sphere around a close enemy, as a multiple of the enemy's length.</summary>
    public float MinScaleMultiplier { get; init; } = 1.6f;

    /// <summary>Size of the sphere around an enemy at the end of the player's view range, as a multiple of the enemy's length.</summary>
    public float MaxScaleMultiply { get; init; } = 5;

    /// <summary>Factors for the sphere's size, for enemies of tier 1 to 10. At 0, only a crosshair on the enemy itself counts.</summary>
    public ImmutableArray<float> TierFactors { get; init; } = [1, 1, 1, 0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.65f];

    /// <summary>Additional factors for the size of the sphere around close enemies, one for each enemy tier from 1 to 10.</summary>
    public ImmutableArray<float> MinScales { get; init; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    /// <summary>Smallest distance to an enemy at which aim assist helps, in metres.</summary>
    public float MinAssistDistance { get; init; } = 10;

    public StaticAssistedAimingVisual StaticVisual { get; init; } = new();
    public ActiveAssistedAimingVisual ActiveVisual { get; init; } = new();

    /// <summary>Whether the gun aims ahead of moving enemies.</summary>
    public bool UseLeadingAiming { get; init; } = true;

    /// <summary>Lowest speed of an enemy, in km/h, at which the lead marker is shown.</summary>
    public float MinEnemySpeedToActivateLeadingReticle { get; init; } = 8;

    /// <summary>Whether the camera turns towards an enemy when the crosshair is just beside it.</summary>
    public bool MoveStretchingReticleToRotobotCenter { get; init; } = true;

    /// <summary>How quickly aim assist turns the camera towards an enemy. Higher is faster.</summary>
    public float StretchingReticleSpeed { get; init; } = 2;

    public float GetTierFactor(int tier) => GetFactorForTier(tier, TierFactors);
    public float MinAssistedScale(int tier) => MinScaleMultiplier * GetFactorForTier(tier, MinScales);

    private static float GetFactorForTier(int tier, ImmutableArray<float> factors) =>
        tier >= 1 && tier <= factors.Length ? factors[tier - 1] : 1;
}

/// <summary>
/// Settings of the markers on enemies that the player's gun can hit: a ring on the selected enemy, and small markers on the others.
/// </summary>
public sealed class StaticAssistedAimingVisual
{
    /// <summary>Whether markers are shown on enemies at all.</summary>
    public bool UseStaticVisual { get; init; } = true;

    /// <summary>Whether the player can lock on to an enemy that is too far from the crosshair for aim assist.</summary>
    public bool UseLockOnStyle { get; init; } = true;

    /// <summary>Whether the player has locked on to an enemy, which keeps the ring and aim assist on it.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Whether enemies other than the selected one have a small marker.</summary>
    public bool UseOtherMarker { get; init; } = true;

    /// <summary>Smallest distance in metres at which an enemy has a marker. On a closer enemy, the marker would cover the enemy.</summary>
    public float MinVisibilityDistance { get; init; } = 5;
}

/// <summary>Settings of the lead marker, which shows where to aim in order to hit a moving enemy.</summary>
public sealed class ActiveAssistedAimingVisual
{
    public bool UseActiveVisual { get; init; } = true;

    /// <summary>Size of the lead marker in screen units. It's the same at any distance, because the marker stands for a point.</summary>
    public float MinSpriteSize { get; init; } = 40;
}
