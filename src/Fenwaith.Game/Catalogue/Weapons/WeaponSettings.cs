using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The numbers that make a cannon or a rocket launcher what it is. Their text travels to every other player of a battle.</summary>
public sealed class WeaponSettings
{
    // Far more than any weapon and its boosters reach
    private const int MostDamage = 100_000, MostShots = 10_000, Most = 1000, MostFactor = 10;
    private const int FieldsOfDose = 3;

    public int Level { get; set; }
    public int weaponDamagePerHit { get; set; }
    public int weaponFireRate { get; set; }
    public int weaponAccuracy { get; set; }

    /// <summary>Seconds, for a launcher.</summary>
    public int ReloadTime { get; set; }

    /// <summary>Rockets for the whole battle.</summary>
    public int Capacity { get; set; }
    public float ShotsPerMinute { get; set; }
    public int ShellDamageMin { get; set; }
    public int ShellDamageMax { get; set; }

    /// <summary>So many times the damage, with a booster: whole numbers would be too coarse for small cannons.</summary>
    public float ShellDamageFactor { get; set; } = 1;

    // No weapon uses these three, but the text has them.
    public bool IsDoseShots { get; set; }
    public int NumbersShotsInDose { get; set; } = 1;
    public float TimeUnderShots { get; set; }

    public float ShellDamage => (ShellDamageMin + ShellDamageMax) / 2f;

    public WeaponSettings ShallowCopy() => (WeaponSettings)MemberwiseClone();

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{Level}|{ShellDamageMin}|{ShellDamageMax}|{NumberFormatter.Sent(ShotsPerMinute)}|"
        + $"{weaponDamagePerHit}|{weaponFireRate}|{weaponAccuracy}|{ReloadTime}|{Capacity}|"
        + $"{IsDoseShots}|{NumbersShotsInDose}|{NumberFormatter.Sent(TimeUnderShots)}")
        + (ShellDamageFactor == 1 ? "" : "|" + NumberFormatter.Sent(ShellDamageFactor)); // only special ammunition has more to say

    /// <summary>All numbers may be 0, for a vehicle without that weapon.</summary>
    /// <returns>None when a text is cut, damaged or forged.</returns>
    public static WeaponSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var read = new WeaponSettings
        {
            Level = fields.Whole(0),
            ShellDamageMin = fields.Whole(0, MostDamage),
            ShellDamageMax = fields.Whole(0, MostDamage),
            ShotsPerMinute = fields.Real(0, MostShots),
            weaponDamagePerHit = fields.Whole(0, MostDamage),
            weaponFireRate = fields.Whole(0, MostShots),
            weaponAccuracy = fields.Whole(0, Most),
            ReloadTime = fields.Whole(0, Most),
            Capacity = fields.Whole(0, Most),
        };
        if (fields.Left >= FieldsOfDose) // older games leave them out
        {
            read.IsDoseShots = fields.Switch();
            read.NumbersShotsInDose = fields.Whole(0, Most);
            read.TimeUnderShots = fields.Real(0);
            if (fields.Left > 0) read.ShellDamageFactor = fields.Real(0, MostFactor);
        }
        if (!fields.HasFailed) return read;
        FWDebug.LogError($"These are no settings of a weapon: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
