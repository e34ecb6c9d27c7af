namespace Fenwaith.Game;

/// <summary>Turns a hit into damage: by the angle, by chance, and by the armour that the struck part names.</summary>
public static class BallisticsManager
{
    private const char powerSeparator = '_';
    private const string powerSufix = "x";

    /// <summary>Degrees. A hit as flat as that grazes.</summary>
    private const float ricoAngle = 6;

    /// <summary>After a ricochet the next hit goes through, whoever fires it, unless it grazes.</summary>
    private static bool lastHitWasRico = true;

    static BallisticsManager() => GameHost.Fresh += Setup;

    /// <summary>At the start of each battle.</summary>
    public static void Setup() => lastHitWasRico = true;

    public static int ResolveHitForce(Weapon shooterTank, VehicleController hittedTank)
    {
        if (!lastHitWasRico && Dice.Whole(0, 100) < hittedTank.Ricochet)
        {
            lastHitWasRico = true;
            return 0;
        }
        lastHitWasRico = false;
        var (low, high) = (shooterTank.shellDamageMin, shooterTank.shellDamageMax);
        if (low > high) (low, high) = (high, low); // one cannon of the catalogue has its ends the wrong way round
        return Dice.Round(Dice.Whole(low, high + 1) * shooterTank.shellDamageFactor);
    }

    /// <param name="hitAngle">0 along the surface, 90 square to it.</param>
    public static int ResolveHitForce(Weapon shooterTank, VehicleController hittedTank, string colliderName, float hitAngle)
    {
        // The other way round than above, and meant so: nearly all grazing hits bounce off.
        if (hitAngle <= ricoAngle && Dice.Whole(0, 100) >= hittedTank.Ricochet)
        {
            lastHitWasRico = true;
            return 0;
        }
        var damage = ResolveHitForce(shooterTank, hittedTank);
        if (damage < 1) return 0;
        var power = GetArmorPower(colliderName[(colliderName.LastIndexOf(powerSeparator) + 1)..]);
        return power > 0 ? (int)(damage / power) : damage;
    }

    /// <summary>"2x" halves the damage, "0.5x" doubles it; 0 is no armour, as on an "Exhaust".</summary>
    public static float GetArmorPower(string armor)
    {
        var end = armor.IndexOf(powerSufix, StringComparison.Ordinal);
        if (end <= 0) return 0;
        var number = armor.AsSpan(0, end);
        return float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var power) ? power : 0;
    }
}
