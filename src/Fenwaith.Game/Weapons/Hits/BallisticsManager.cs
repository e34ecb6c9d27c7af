namespace Fenwaith.Game;

/// <summary>Calculates the damage of a hit from its angle, the armour of the part that was hit, and chance.</summary>
public static class BallisticsManager
{
    private const char powerSeparator = '_';
    private const string powerSufix = "x";

    /// <summary>Largest angle between a grazing hit and the surface, in degrees.</summary>
    private const float ricoAngle = 6;

    /// <summary>
    /// Whether the last hit ricocheted. The next hit then penetrates, no matter who fires it, unless it is a grazing hit.
    /// </summary>
    private static bool lastHitWasRico = true;

    static BallisticsManager() => GameHost.Starting += Setup;

    /// <summary>Resets the ricochet rule. Called at the start of each battle.</summary>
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

    /// <param name="hitAngle">Angle between the shot and the surface, in degrees. A shot perpendicular to the surface has 90.</param>
    public static int ResolveHitForce(Weapon shooterTank, VehicleController hittedTank, string colliderName, float hitAngle)
    {
        // The comparison is the opposite of the one for other hits, on purpose: almost all grazing hits ricochet.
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
    /// Reads the armour from the end of a collider's name: "2x" halves the damage, "0.5x" doubles it. Returns 0 for names without armour,
    /// such as "Exhaust".
    /// </summary>
    public static float GetArmorPower(string armor)
    {
        var end = armor.IndexOf(powerSufix, StringComparison.Ordinal);
        if (end <= 0) return 0;
        var number = armor.AsSpan(0, end);
        return float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var power) ? power : 0;
    }
}
