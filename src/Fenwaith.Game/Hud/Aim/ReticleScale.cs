namespace Fenwaith.Game;

/// <summary>Calculates the size of the reticle, and of the area that shots can hit. Both are factors of the reticle's original size.</summary>
internal sealed class ReticleScale
{
    private ReticleSizes _sizes = ReticleSizes.Default;

    public ReticleSpread Spread { get; } = new();

    /// <summary>Whether the reticle is over an enemy.</summary>
    public bool IsOnEnemy { get; set; }

    /// <summary>Whether the reticle is shown in the sniper view.</summary>
    public bool IsZoomed { get; set; }

    /// <summary>Size of the closed hit area, as a fraction of the open one.</summary>
    public float ClosedFraction => HitAreaSizes.Min / HitAreaSizes.Max;

    /// <summary>The size of the reticle on the screen, regardless of what's behind it.</summary>
    public float ViewSize => ViewSizes.Clamp(Spread.Value * ViewSizes.Max);

    private SizeRange ViewSizes => IsZoomed ? _sizes.Zoomed : _sizes.Normal;
    private SizeRange OnEnemySizes => IsZoomed ? _sizes.ZoomedOnEnemy : _sizes.OnEnemy;
    private SizeRange HitAreaSizes => IsOnEnemy ? OnEnemySizes : ViewSizes;

    /// <param name="aimAssistFactor">The factor by which aim assist changes the dispersion of shells.</param>
    public float GetHitArea(float aimAssistFactor)
    {
        var dispersion = HitAreaSizes.Max * aimAssistFactor;
        return HitAreaSizes.Clamp(dispersion * Spread.Value);
    }

    public void Setup(StretchingReticleSettings settings, float burstSeconds)
    {
        Spread.Setup(settings, burstSeconds);
        _sizes = ReticleSizes.FromSettings(settings);
    }
}
