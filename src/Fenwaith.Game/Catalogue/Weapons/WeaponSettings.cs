using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Values of a cannon or rocket launcher, such as its damage. They are sent as text to all players of a battle.</summary>
public sealed class WeaponSettings
{
    // Upper limits for values received from other players, far above what any weapon reaches with boosters
    private const int DamageLimit = 100_000, ShotsLimit = 10_000, GeneralLimit = 1000, DamageFactorLimit = 10;
    private const int BurstFieldCount = 3;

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
    /// Factor by which a booster raises the damage. The damage values don't include it, because they are whole numbers: for small cannons,
    /// rounding would distort the booster's effect.
    /// </summary>
    public float ShellDamageFactor { get; set; } = 1;

    // No weapon uses the next three properties, but they are still part of the data sent to other players.
    public bool IsDoseShots { get; set; }
    public int NumbersShotsInDose { get; set; } = 1;
    public float TimeUnderShots { get; set; }

    public float ShellDamage => (ShellDamageMin + ShellDamageMax) / 2f;

    public WeaponSettings ShallowCopy() => (WeaponSettings)MemberwiseClone();

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{Level}|{ShellDamageMin}|{ShellDamageMax}|{NumberFormatter.FormatForNetwork(ShotsPerMinute)}|"
        + $"{weaponDamagePerHit}|{weaponFireRate}|{weaponAccuracy}|{ReloadTime}|{Capacity}|"
        + $"{IsDoseShots}|{NumbersShotsInDose}|{NumberFormatter.FormatForNetwork(TimeUnderShots)}")
        + (ShellDamageFactor == 1 ? "" : "|" + NumberFormatter.FormatForNetwork(ShellDamageFactor)); // left out if no booster changes it

    /// <summary>Reads the values from text that another player has sent. All of them may be 0 if the vehicle has no such weapon.</summary>
    /// <returns>Null if the text is truncated, damaged or forged.</returns>
    public static WeaponSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var settings = new WeaponSettings
        {
            Level = fields.ReadInt(0),
            ShellDamageMin = fields.ReadInt(0, DamageLimit),
            ShellDamageMax = fields.ReadInt(0, DamageLimit),
            ShotsPerMinute = fields.ReadFloat(0, ShotsLimit),
            weaponDamagePerHit = fields.ReadInt(0, DamageLimit),
            weaponFireRate = fields.ReadInt(0, ShotsLimit),
            weaponAccuracy = fields.ReadInt(0, GeneralLimit),
            ReloadTime = fields.ReadInt(0, GeneralLimit),
            Capacity = fields.ReadInt(0, GeneralLimit),
        };
        if (fields.RemainingFields >= BurstFieldCount) // older clients don't send these fields
        {
            settings.IsDoseShots = fields.ReadBool();
            settings.NumbersShotsInDose = fields.ReadInt(0, GeneralLimit);
            settings.TimeUnderShots = fields.ReadFloat(0);
            if (fields.RemainingFields > 0) settings.ShellDamageFactor = fields.ReadFloat(0, DamageFactorLimit);
        }
        if (!fields.HasFailed) return settings;
        FWDebug.LogError($"Invalid weapon settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
