namespace Fenwaith.Game;

/// <summary>How much aim assist a battle offers. Without this component, only the kinds that turn the camera are available.</summary>
public sealed class AssistedAimingController : Component, IKnown
{
    public static AssistedAimingController? Instance => Registry<AssistedAimingController>.Newest;

    public bool UseAssistedAiming { get; init; } = true;

    /// <summary>Size of the sphere around a close enemy, as a multiple of the enemy's length.</summary>
    public float MinScaleMultiplier { get; init; } = 1.6f;

    /// <summary>Size of the sphere around an enemy at the end of the player's view range, as a multiple of the enemy's length.</summary>
    public float MaxScaleMultiply { get; init; } = 5;

    /// <summary>Factors for the size of the sphere, for enemies of tiers 1 to 10. 0 means no aim assist.</summary>
    public ImmutableArray<float> TierFactors { get; init; } = [1, 1, 1, 0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.65f];

    /// <summary>Further factors for close enemies of tiers 1 to 10.</summary>
    public ImmutableArray<float> MinScales { get; init; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    /// <summary>Metres. Closer enemies don't need aim assist.</summary>
    public float MinAssistDistance { get; init; } = 10;

    public StaticAssistedAimingVisual StaticVisual { get; init; } = new();
    public ActiveAssistedAimingVisual ActiveVisual { get; init; } = new();

    /// <summary>Whether the gun aims ahead of moving enemies.</summary>
    public bool UseLeadingAiming { get; init; } = true;

    /// <summary>Speed of an enemy in km/h from which a marker shows where a shell would hit it.</summary>
    public float MinEnemySpeedToActivateLeadingReticle { get; init; } = 8;

    public float GetTierFactor(int tier) => Of(tier, TierFactors);
    public float MinAssistedScale(int tier) => MinScaleMultiplier * Of(tier, MinScales);

    private static float Of(int tier, ImmutableArray<float> tiers) => tier >= 1 && tier <= tiers.Length ? tiers[tier - 1] : 1;

    /// <summary>Whether the camera follows an enemy that the crosshair is about to lose.</summary>
    public bool MoveStretchingReticleToRotobotCenter { get; init; } = true;

    /// <summary>How quickly the camera follows such an enemy. Higher is faster.</summary>
    public float StretchingReticleSpeed { get; init; } = 2;
}
