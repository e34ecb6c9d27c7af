namespace Fenwaith.Game;

/// <summary>Calculates the size of the reticle and of the area that shots can hit, relative to the original size.</summary>
internal sealed class ReticleScale
{
    private WeaponReticleSizes _sizes = WeaponReticleSizes.Default;

    public ReticleSpread Spread { get; } = new();
    public bool IsOnEnemy { get; set; }
    public bool IsZoomed { get; set; }

    /// <summary>Size of the hit area at its narrowest, as a fraction of its widest size.</summary>
    public float NarrowestFraction => HitAreaSizes.Min / HitAreaSizes.Max;

    /// <summary>The size of the reticle on the screen, regardless of what's behind it.</summary>
    public float ReticleSize => ReticleSizes.Clamp(Spread.Value * ReticleSizes.Max);

    private SizeRange ReticleSizes => IsZoomed ? _sizes.Zoomed : _sizes.Normal;
    private SizeRange OnEnemySizes => IsZoomed ? _sizes.ZoomedOnEnemy : _sizes.OnEnemy;
    private SizeRange HitAreaSizes => IsOnEnemy ? OnEnemySizes : ReticleSizes;

    /// <summary>Returns the width of the area that shots can hit, which differs from the reticle on enemies.</summary>
    /// <param name="aimAssistFactor">Factor by which aim assist increases the dispersion.</param>
    public float GetHitArea(float aimAssistFactor)
    {
        var dispersion = HitAreaSizes.Max * aimAssistFactor;
        return HitAreaSizes.Clamp(dispersion * Spread.Value);
    }

    public void AdaptTo(StretchingReticleSettings settings, float burstSeconds)
    {
        Spread.AdaptTo(settings, burstSeconds);
        _sizes = WeaponReticleSizes.FromSettings(settings);
    }
}

/// <summary>The sizes between which a reticle widens and narrows, as factors of its original size.</summary>
internal readonly record struct SizeRange(float Min, float Max)
{
    public float Clamp(float factor) => Math.Min(Math.Max(factor, Min), Math.Max(Min, Max));
}

/// <summary>The sizes of a weapon's reticle in both views, beside enemies and on them.</summary>
internal readonly record struct WeaponReticleSizes(SizeRange Normal, SizeRange Zoomed, SizeRange OnEnemy, SizeRange ZoomedOnEnemy)
{
    /// <summary>The sizes for vehicles that only have rockets, which don't change the reticle.</summary>
    public static readonly WeaponReticleSizes Default =
        new(Normal: new(1, 1), Zoomed: new(3, 3), OnEnemy: new(0.25f, 0.5f), ZoomedOnEnemy: new(0.25f, 0.5f));

    public static WeaponReticleSizes FromSettings(StretchingReticleSettings settings)
    {
        var onEnemy = new SizeRange(settings.minDimensionOnRobot, settings.maxDimensionOnRobot);
        return new(
            Normal: new(settings.minDimension, settings.maxDimension),
            Zoomed: new(settings.minDimensionSniper, settings.maxDimensionSniper),
            OnEnemy: onEnemy,
            ZoomedOnEnemy: new(onEnemy.Min * settings.SniperModeMultiplier, onEnemy.Max * settings.SniperModeMultiplier));
    }
}
