namespace Fenwaith.Game;

/// <summary>The damage of a weapon's shells. Each shell does a random amount between the two limits.</summary>
/// <param name="Factor">Factor for the damage. Boosters can increase it.</param>
public readonly record struct ShellDamage(int Min, int Max, float Factor = 1);

/// <summary>Calculates the damage of a hit from its angle, the armour of the part that was hit, and chance.</summary>
public static partial class BallisticsManager
{
    private const char ArmourSeparator = '_';
    private const string ArmourSuffix = "x";

    /// <summary>Largest angle between a grazing hit and the surface, in degrees.</summary>
    private const float MaxGrazingAngle = 6;

    /// <summary>
    /// Whether the next hit penetrates, no matter who fires it, because the last one ricocheted. Also true for the first hit of a battle.
    /// Grazing hits can ricochet nevertheless.
    /// </summary>
    private static bool _mustNextHitPenetrate = true;

    static BallisticsManager() => GameHost.GameStarting += Setup;

    /// <summary>Resets the ricochet rule. Called at the start of each battle.</summary>
    public static void Setup() => _mustNextHitPenetrate = true;

    /// <summary>Returns the hit points that a hit takes. 0 if it ricochets.</summary>
    /// <param name="colliderName">Name of the part that was hit, which ends with its armour.</param>
    /// <param name="hitAngle">Angle between the shot and the surface, in degrees. A shot perpendicular to the surface has 90.</param>
    public static int CalculateDamage(Weapon weapon, VehicleController target, string colliderName, float hitAngle)
    {
        var isGrazing = hitAngle <= MaxGrazingAngle;
        if (isGrazing && !IsLucky(target.Stats.RicochetChance)) // not a mistake: almost all grazing hits should ricochet
        {
            _mustNextHitPenetrate = true;
            return 0;
        }
        var damage = CalculateDamage(weapon, target);
        if (damage < 1) return 0;
        var armour = GetArmorPower(colliderName[(colliderName.LastIndexOf(ArmourSeparator) + 1)..]);
        return armour > 0 ? (int)(damage / armour) : damage;
    }

    /// <summary>Returns the hit points that a hit takes from a part with normal armour. 0 if it ricochets.</summary>
    public static int CalculateDamage(Weapon weapon, VehicleController target)
    {
        var isRicochet = !_mustNextHitPenetrate && IsLucky(target.Stats.RicochetChance);
        _mustNextHitPenetrate = isRicochet;
        if (isRicochet) return 0;
        var (minDamage, maxDamage) = (weapon.Damage.Min, weapon.Damage.Max);
        if (minDamage > maxDamage) (minDamage, maxDamage) = (maxDamage, minDamage); // the data of one cannon has these two values swapped
        return Dice.RoundRandomly(Dice.NextInteger(minDamage, maxDamage + 1) * weapon.Damage.Factor);
    }

    private static bool IsLucky(int percent) => Dice.NextInteger(0, 100) < percent;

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
