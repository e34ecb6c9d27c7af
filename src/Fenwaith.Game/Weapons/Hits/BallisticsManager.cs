namespace Fenwaith.Game;

/// <summary>Calculates the damage of a hit from its angle, chance, and the armour of the part that was hit.</summary>
public static class BallisticsManager
{
    private const char powerSeparator = '_';
    private const string powerSufix = "x";

    /// <summary>Degrees to the surface. A hit at this angle or a flatter one grazes it.</summary>
    private const float ricoAngle = 6;

    /// <summary>Whether the last hit ricocheted. The next one then penetrates, whoever fires it, unless it grazes.</summary>
    private static bool lastHitWasRico = true;

    static BallisticsManager() => GameHost.Starting += Setup;

    /// <summary>Called at the start of each battle.</summary>
    public static void Setup() => lastHitWasRico = true;

    public static int ResolveHitForce(Weapon shooterTank, VehicleController hittedTank)
    {
        if (!lastHitWasRico && Dice.NextInteger(0, 100) < hittedTank.Ricochet)
        {
            lastHitWasRico = true;
            return 0;
        }
        lastHitWasRico = false;
        var (low, high) = (shooterTank.shellDamageMin, shooterTank.shellDamageMax);
        if (low > high) (low, high) = (high, low); // one cannon has its minimum and maximum damage swapped
        return Dice.RoundRandomly(Dice.NextInteger(low, high + 1) * shooterTank.shellDamageFactor);
    }

    /// <param name="hitAngle">Degrees to the surface: 0 is along it, 90 perpendicular to it.</param>
    public static int ResolveHitForce(Weapon shooterTank, VehicleController hittedTank, string colliderName, float hitAngle)
    {
        // This is the opposite of the condition above, on purpose: almost all grazing hits ricochet.
        if (hitAngle <= ricoAngle && Dice.NextInteger(0, 100) >= hittedTank.Ricochet)
        {
            lastHitWasRico = true;
            return 0;
        }
        var damage = ResolveHitForce(shooterTank, hittedTank);
        if (damage < 1) return 0;
        var power = GetArmorPower(colliderName[(colliderName.LastIndexOf(powerSeparator) + 1)..]);
        return power > 0 ? (int)(damage / power) : damage;
    }

    /// <summary>
    /// Reads the armour from the end of a collider's name: "2x" halves the damage, "0.5x" doubles it. 0 if there is none, as for "Exhaust".
    /// </summary>
    public static float GetArmorPower(string armor)
    {
        var end = armor.IndexOf(powerSufix, StringComparison.Ordinal);
        if (end <= 0) return 0;
        var number = armor.AsSpan(0, end);
        return float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var power) ? power : 0;
    }
}
