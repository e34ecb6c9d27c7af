namespace Fenwaith.Game;

/// <summary>The damage of a weapon's shells. Each shell does a random amount between the two limits.</summary>
/// <param name="Factor">Factor for the damage. Boosters can increase it.</param>
public readonly record struct ShellDamage(int Min, int Max, float Factor = 1);

/// <summary>Calculates the damage of a battle's hits from their angle, the armour of the part that was hit, and chance.</summary>
public sealed class Ballistics
{
    private const float MaxGrazingAngle = 6; // largest angle between a grazing hit and the surface, in degrees

    /// <summary>Whether the next hit penetrates, because the last one of the battle ricocheted. Grazing hits can still ricochet.</summary>
    private bool _mustNextHitPenetrate = true;

    /// <summary>Returns the hit points that a hit takes. 0 if it ricochets.</summary>
    /// <param name="partName">Name of the part that was hit, which ends with its armour.</param>
    /// <param name="hitAngle">Angle between the shot and the surface, in degrees. A shot perpendicular to the surface has 90.</param>
    public int CalculateDamage(Weapon weapon, VehicleController target, string partName, float hitAngle)
    {
        // A grazing hit only penetrates with the chance that other hits have to ricochet, so almost all of them ricochet.
        var isGrazingRicochet = hitAngle <= MaxGrazingAngle && !IsLucky(target.Stats.RicochetChance);
        if (isGrazingRicochet)
        {
            _mustNextHitPenetrate = true;
            return 0;
        }
        var damage = CalculateUnarmouredDamage(weapon, target);
        if (damage < 1) return 0;
        var armour = GetArmourFactor(partName[(partName.LastIndexOf('_') + 1)..]);
        return armour > 0 ? (int)(damage / armour) : damage;
    }

    /// <summary>Returns the hit points that a hit takes from a part with normal armour. 0 if it ricochets.</summary>
    public int CalculateUnarmouredDamage(Weapon weapon, VehicleController target)
    {
        var isRicochet = !_mustNextHitPenetrate && IsLucky(target.Stats.RicochetChance);
        _mustNextHitPenetrate = isRicochet;
        if (isRicochet) return 0;
        var (minDamage, maxDamage) = (weapon.Damage.Min, weapon.Damage.Max);
        // For the fully upgraded Triton cannon.
        if (minDamage > maxDamage) (minDamage, maxDamage) = (maxDamage, minDamage);
        return Dice.RoundRandomly(Dice.NextInteger(minDamage, maxDamage + 1) * weapon.Damage.Factor);
    }

    /// <summary>Reads the armour from the end of a part's name: "2x" halves the damage. Returns 0 for a name without armour.</summary>
    public static float GetArmourFactor(string armour)
    {
        var endIndex = armour.IndexOf('x');
        if (endIndex <= 0) return 0;
        return float.TryParse(armour.AsSpan(0, endIndex), NumberStyles.Float, CultureInfo.InvariantCulture, out var factor) ? factor : 0;
    }

    private static bool IsLucky(int percent) => Dice.NextInteger(0, 100) < percent;
}
