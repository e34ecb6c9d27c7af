using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Values of a cannon or rocket launcher, such as its damage. They are sent as text to all players of a battle.</summary>
public sealed class WeaponSettings
{
    // Limits for received values, far above what any weapon reaches with boosters
    private const int DamageLimit = 100_000, ShotsLimit = 10_000, Most = 1000, FactorLimit = 10;
    private const int DoseFieldCount = 3;

    public int Level { get; set; }
    public int weaponDamagePerHit { get; set; }
    public int weaponFireRate { get; set; }
    public int weaponAccuracy { get; set; }

    /// <summary>Reload time of a rocket launcher in seconds.</summary>
    public int ReloadTime { get; set; }

    /// <summary>Number of rockets for the whole battle.</summary>
    public int Capacity { get; set; }
    public float ShotsPerMinute { get; set; }
    public int ShellDamageMin { get; set; }
    public int ShellDamageMax { get; set; }

    /// <summary>
    /// Factor for the damage, raised by a booster. Kept separately, because whole numbers of damage would be too coarse for small cannons.
    /// </summary>
    public float ShellDamageFactor { get; set; } = 1;

    // No weapon uses these three properties, but the text that is sent contains them.
    public bool IsDoseShots { get; set; }
    public int NumbersShotsInDose { get; set; } = 1;
    public float TimeUnderShots { get; set; }

    public float ShellDamage => (ShellDamageMin + ShellDamageMax) / 2f;

    public WeaponSettings ShallowCopy() => (WeaponSettings)MemberwiseClone();

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{Level}|{ShellDamageMin}|{ShellDamageMax}|{NumberFormatter.Sent(ShotsPerMinute)}|"
        + $"{weaponDamagePerHit}|{weaponFireRate}|{weaponAccuracy}|{ReloadTime}|{Capacity}|"
        + $"{IsDoseShots}|{NumbersShotsInDose}|{NumberFormatter.Sent(TimeUnderShots)}")
        + (ShellDamageFactor == 1 ? "" : "|" + NumberFormatter.Sent(ShellDamageFactor)); // only sent with special ammunition

    /// <summary>Reads the values from a text. All of them may be 0 if the vehicle has no such weapon.</summary>
    /// <returns>Null if the text is truncated, damaged or forged.</returns>
    public static WeaponSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var read = new WeaponSettings
        {
            Level = fields.Whole(0),
            ShellDamageMin = fields.Whole(0, DamageLimit),
            ShellDamageMax = fields.Whole(0, DamageLimit),
            ShotsPerMinute = fields.Real(0, ShotsLimit),
            weaponDamagePerHit = fields.Whole(0, DamageLimit),
            weaponFireRate = fields.Whole(0, ShotsLimit),
            weaponAccuracy = fields.Whole(0, Most),
            ReloadTime = fields.Whole(0, Most),
            Capacity = fields.Whole(0, Most),
        };
        if (fields.Left >= DoseFieldCount) // older clients leave them out
        {
            read.IsDoseShots = fields.Switch();
            read.NumbersShotsInDose = fields.Whole(0, Most);
            read.TimeUnderShots = fields.Real(0);
            if (fields.Left > 0) read.ShellDamageFactor = fields.Real(0, FactorLimit);
        }
        if (!fields.HasFailed) return read;
        FWDebug.LogError($"Invalid weapon settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
