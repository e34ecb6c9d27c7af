namespace Fenwaith.Game;

/// <summary>How much a battle helps players to aim. Without it there are only the kinds of help that hold the camera.</summary>
public sealed class AssistedAimingController : Component, IKnown
{
    public static AssistedAimingController? Instance => Known<AssistedAimingController>.One;

    public bool UseAssistedAiming { get; init; } = true;

    /// <summary>
    /// How large the volume around an enemy is, as a multiple of his own length: near by, and at the end of the player's view.
    /// </summary>
    public float MinScaleMultiplier { get; init; } = 1.6f;
    public float MaxScaleMultiply { get; init; } = 5;

    /// <summary>
    /// Factors for the enemy's tier, from the first to the tenth: of the whole volume, where 0 leaves the player to himself, and of
    /// its size near by.
    /// </summary>
    public ImmutableArray<float> TierCoeficients { get; init; } = [1, 1, 1, 0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.65f];
    public ImmutableArray<float> MinScales { get; init; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    /// <summary>Metres. Nearer enemies need no help.</summary>
    public float HelpsFrom { get; init; } = 10;

    public StaticAssistedAimingVisual StaticVisual { get; init; } = new();
    public ActiveAssistedAimingVisual ActiveVisual { get; init; } = new();

    /// <summary>Whether the gun points ahead of an enemy who drives, and from how many km/h on the place is shown.</summary>
    public bool UseLeadingAiming { get; init; } = true;
    public float MinEnemySpeedToActivateLeadingReticle { get; init; } = 8;

    public float TierCoeficient(int tier) => Of(tier, TierCoeficients);
    public float MinAssistedScale(int tier) => MinScaleMultiplier * Of(tier, MinScales);

    private static float Of(int tier, ImmutableArray<float> tiers) => tier >= 1 && tier <= tiers.Length ? tiers[tier - 1] : 1;

    /// <summary>Whether the view follows an enemy whom the sight has almost lost.</summary>
    public bool MoveStretchingReticleToRotobotCenter { get; init; } = true;

    /// <summary>How quickly the view follows an enemy whom the sight has almost lost, as a share of the way in a second.</summary>
    public float StretchingReticleSpeed { get; init; } = 2;
}
