namespace Fenwaith.Game;

/// <summary>Calculates the damage of a hit from its angle, the armour of the part that was hit, and chance.</summary>
public static class BallisticsManager
{
    private const char ArmourSeparator = '_';
    private const string ArmourSuffix = "x";

    /// <summary>Largest angle between a grazing hit and the surface, in degrees.</summary>
    private const float MaxGrazingAngle = 6;

    /// <summary>
    /// Whether the last hit ricocheted. The next hit then penetrates, no matter who fires it, unless it is a grazing hit.
    /// </summary>
    private static bool _hasLastHitRicocheted = true;

    static BallisticsManager() => GameHost.GameStarting += Setup;

    /// <summary>Resets the ricochet rule. Called at the start of each battle.</summary>
    public static void Setup() => _hasLastHitRicocheted = true;

    public static int ResolveHitForce(Weapon weapon, VehicleController target)
    {
        if (!_hasLastHitRicocheted && Dice.NextInteger(0, 100) < target.Stats.RicochetChance)
        {
            _hasLastHitRicocheted = true;
            return 0;
        }
        _hasLastHitRicocheted = false;
        var (minDamage, maxDamage) = (weapon.Damage.Min, weapon.Damage.Max);
        if (minDamage > maxDamage) (minDamage, maxDamage) = (maxDamage, minDamage); // the data of one cannon has these two values swapped
        return Dice.RoundRandomly(Dice.NextInteger(minDamage, maxDamage + 1) * weapon.Damage.Factor);
    }

    /// <param name="hitAngle">Angle between the shot and the surface, in degrees. A shot perpendicular to the surface has 90.</param>
    public static int ResolveHitForce(Weapon weapon, VehicleController target, string colliderName, float hitAngle)
    {
        // The comparison is reversed on purpose: almost all grazing hits should ricochet. Other hits only do so with the vehicle's ricochet
        // chance.
        if (hitAngle <= MaxGrazingAngle && Dice.NextInteger(0, 100) >= target.Stats.RicochetChance)
        {
            _hasLastHitRicocheted = true;
            return 0;
        }
        var damage = ResolveHitForce(weapon, target);
        if (damage < 1) return 0;
        var armorPower = GetArmorPower(colliderName[(colliderName.LastIndexOf(ArmourSeparator) + 1)..]);
        return armorPower > 0 ? (int)(damage / armorPower) : damage;
    }

    /// <summary>
    /// Reads the armour from the end of a collider's name: "2x" halves the damage, "0.5x" doubles it. Returns 0 for names without armour,
    /// such as "Exhaust".
    /// </summary>
    public static float GetArmorPower(string armor)
    {
        var endIndex = armor.IndexOf(ArmourSuffix, StringComparison.Ordinal);
        if (endIndex <= 0) return 0;
        var numberText = armor.AsSpan(0, endIndex);
        return float.TryParse(numberText, NumberStyles.Float, CultureInfo.InvariantCulture, out var armorPower) ? armorPower : 0;
    }
}
