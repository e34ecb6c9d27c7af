namespace Fenwaith.Game;

/// <summary>
/// How far the reticle of a weapon opens and closes, and how much its shells deviate. Sizes are set in percent and read as fractions.
/// </summary>
public sealed class StretchingReticleSettings
{
    public float MinStretchingReticleSize { get; set; } = 50;
    public float MaxStretchingReticleSize { get; set; } = 150;
    public float MinStretchingReticleSizeOnEnemy { get; set; } = 25;
    public float MaxStretchingReticleSizeOnEnemy { get; set; } = 50;
    public float SniperModeMultiplier { get; set; } = 2;
    public float StretchingReticleSpeed { get; set; } = 0.5f;

    /// <summary>Percentage of a burst after which the reticle is fully open.</summary>
    public float timeToMaxStretchInPercents { get; set; } = 50;
    public float shell_dispersion { get; set; } = 0.3f;

    public float minDimension => MinStretchingReticleSize / 100;

    /// <summary>Also multiplies the dispersion of shells, so that upgrades of a cannon reduce both.</summary>
    public float maxDimension => MaxStretchingReticleSize / 100;
    public float minDimensionSniper => minDimension * SniperModeMultiplier;
    public float maxDimensionSniper => maxDimension * SniperModeMultiplier;

    /// <summary>Doesn't include the factor for the sniper view, because the reticle applies that itself.</summary>
    public float minDimensionOnRobot => MinStretchingReticleSizeOnEnemy / 100;

    /// <summary>Doesn't include the factor for the sniper view, because the reticle applies that itself.</summary>
    public float maxDimensionOnRobot => MaxStretchingReticleSizeOnEnemy / 100;
    public float TimeToMaxStretchInPercents => timeToMaxStretchInPercents / 100;
    public float StretchingSpeed => StretchingReticleSpeed;
    public float shellDispersion => shell_dispersion;
}
