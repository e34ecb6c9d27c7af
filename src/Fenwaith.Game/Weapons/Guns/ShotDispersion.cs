namespace Fenwaith.Game;

/// <summary>Chooses the random deviation of a player's shots. It grows with the distance and with the size of the reticle.</summary>
internal static class ShotDispersion
{
    private const float InaccuracyFactor = 0.025f;

    /// <summary>Inaccuracy of a shot with the closed reticle, as a fraction of that with the open one.</summary>
    private const float MinInaccuracy = 0.07f;

    /// <summary>Converts the size of the reticle on the screen to metres of dispersion per metre of distance.</summary>
    private const float ReticleFactor = 0.001f, SniperReticleFactor = 0.00022f;

    /// <param name="dispersion">Dispersion of the weapon, which upgrades reduce.</param>
    /// <param name="reticleSize">How far the reticle is open, from 0 to 1.</param>
    public static Vector3 Choose(float distance, float dispersion, float reticleSize)
    {
        var inaccuracy = MinInaccuracy + reticleSize * (1 - MinInaccuracy);
        return ChoosePointInSphere() * distance * dispersion * InaccuracyFactor * inaccuracy;
    }

    /// <summary>Chooses the deviation of a shot with aim assist, which stays inside the reticle.</summary>
    public static Vector3 ChooseInside(Reticle reticle, float distance, float maxReticleSize)
    {
        var metresPerUnit = reticle.IsZoomed ? SniperReticleFactor : ReticleFactor;
        var radius = reticle.HitAreaWidth / 2 * metresPerUnit * distance * reticle.Spread.Value * maxReticleSize;
        return ChoosePointInSphere() * radius;
    }

    private static Vector3 ChoosePointInSphere()
    {
        Vector3 point;
        do point = Dice.NextVector3(-1, 1);
        while (point.LengthSquared() > 1);
        return point;
    }
}
