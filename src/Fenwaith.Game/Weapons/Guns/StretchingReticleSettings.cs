namespace Fenwaith.Game;

/// <summary>
/// How far the sight of a weapon opens and closes, and how far its shells stray. Sizes are given in percent and read as shares.
/// </summary>
public sealed class StretchingReticleSettings
{
    public float MinStretchingReticleSize { get; set; } = 50;
    public float MaxStretchingReticleSize { get; set; } = 150;
    public float MinStretchingReticleSizeOnEnemy { get; set; } = 25;
    public float MaxStretchingReticleSizeOnEnemy { get; set; } = 50;
    public float SniperModeMultiplier { get; set; } = 2;
    public float StretchingReticleSpeed { get; set; } = 0.5f;

    /// <summary>Share of a burst, in percent, after which the sight is fully open.</summary>
    public float timeToMaxStretchInPercents { get; set; } = 50;
    public float shell_dispersion { get; set; } = 0.3f;

    public float minDimension => MinStretchingReticleSize / 100;

    /// <summary>Shells stray by this share, too: upgrades of a cannon narrow both.</summary>
    public float maxDimension => MaxStretchingReticleSize / 100;
    public float minDimensionSniper => minDimension * SniperModeMultiplier;
    public float maxDimensionSniper => maxDimension * SniperModeMultiplier;

    /// <summary>The sight itself widens these two for the sniper.</summary>
    public float minDimensionOnRobot => MinStretchingReticleSizeOnEnemy / 100;
    public float maxDimensionOnRobot => MaxStretchingReticleSizeOnEnemy / 100;
    public float TimeToMaxStretchInPercents => timeToMaxStretchInPercents / 100;
    public float StretchingSpeed => StretchingReticleSpeed;
    public float shellDispersion => shell_dispersion;
}
