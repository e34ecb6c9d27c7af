namespace Fenwaith.Game;

/// <summary>How far a weapon's reticle opens and closes, and how much its shells deviate. Set in percent, and read as fractions.</summary>
public sealed partial class StretchingReticleSettings
{
    public float MinStretchingReticleSize { get; set; } = 50;
    public float MaxStretchingReticleSize { get; set; } = 150;
    public float MinStretchingReticleSizeOnEnemy { get; set; } = 25;
    public float MaxStretchingReticleSizeOnEnemy { get; set; } = 50;
    public float SniperModeMultiplier { get; set; } = 2;
    public float StretchingReticleSpeed { get; set; } = 0.5f;

    /// <summary>Percentage of a burst after which the reticle is fully open.</summary>
    public float timeToMaxStretchInPercents { get; set; } = 50;
    public float ShellDispersion { get; set; } = 0.3f;

    public float minDimension => MinStretchingReticleSize / 100;

    /// <summary>Size of the fully open reticle, as a fraction. The dispersion of shells is multiplied by it too.</summary>
    public float maxDimension => MaxStretchingReticleSize / 100;
    public float minDimensionSniper => minDimension * SniperModeMultiplier;
    public float maxDimensionSniper => maxDimension * SniperModeMultiplier;

    // Sizes on an enemy. The reticle itself applies the factor for the sniper view.
    public float minDimensionOnRobot => MinStretchingReticleSizeOnEnemy / 100;
    public float maxDimensionOnRobot => MaxStretchingReticleSizeOnEnemy / 100;

    public float TimeToMaxStretchInPercents => timeToMaxStretchInPercents / 100;
    public float StretchingSpeed => StretchingReticleSpeed;
}
