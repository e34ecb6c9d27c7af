namespace Fenwaith.Game;

/// <summary>The sizes between which a reticle opens and closes, as factors of its original size.</summary>
internal readonly record struct SizeRange(float Min, float Max)
{
    public float Clamp(float factor) => Math.Min(Math.Max(factor, Min), Math.Max(Min, Max));
}

/// <summary>The sizes of a weapon's reticle in the normal view and in the sniper view, beside enemies and on them.</summary>
internal readonly record struct ReticleSizes(SizeRange Normal, SizeRange Zoomed, SizeRange OnEnemy, SizeRange ZoomedOnEnemy)
{
    /// <summary>The sizes for vehicles that only have rockets, which don't change the reticle.</summary>
    public static readonly ReticleSizes Default =
        new(Normal: new(1, 1), Zoomed: new(3, 3), OnEnemy: new(0.25f, 0.5f), ZoomedOnEnemy: new(0.25f, 0.5f));

    public static ReticleSizes FromSettings(StretchingReticleSettings settings)
    {
        var onEnemy = new SizeRange(settings.minDimensionOnRobot, settings.maxDimensionOnRobot);
        return new(
            Normal: new(settings.minDimension, settings.maxDimension),
            Zoomed: new(settings.minDimensionSniper, settings.maxDimensionSniper),
            OnEnemy: onEnemy,
            ZoomedOnEnemy: new(onEnemy.Min * settings.SniperModeMultiplier, onEnemy.Max * settings.SniperModeMultiplier));
    }
}
