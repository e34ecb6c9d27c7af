using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Values of a cannon or rocket launcher, such as its damage. They are sent as text to all players of a battle.</summary>
public sealed record WeaponSettings
{
    // Upper limits for values received from other players, far above what any weapon reaches with boosters
    private const int DamageLimit = 100_000, ShotsLimit = 10_000, GeneralLimit = 1000, DamageFactorLimit = 10;
    private const int BurstFieldCount = 3;

    public int Level { get; init; }
    public int weaponDamagePerHit { get; init; }
    public int weaponFireRate { get; init; }
    public int weaponAccuracy { get; init; }

    /// <summary>Reload time of a rocket launcher in seconds.</summary>
    public int ReloadTime { get; init; }

    /// <summary>Number of rockets for the whole battle.</summary>
    public int Capacity { get; init; }
    public float ShotsPerMinute { get; init; }
    public int ShellDamageMin { get; init; }
    public int ShellDamageMax { get; init; }

    /// <summary>
    /// Factor by which a booster raises the damage. The damage values don't include it, because they are whole numbers: for small cannons,
    /// rounding would distort the booster's effect.
    /// </summary>
    public float ShellDamageFactor { get; init; } = 1;

    // No weapon uses the next three properties, but they are still part of the data sent to other players.
    public bool IsDoseShots { get; init; }
    public int NumbersShotsInDose { get; init; } = 1;
    public float TimeUnderShots { get; init; }

    public float ShellDamage => (ShellDamageMin + ShellDamageMax) / 2f;

    public WeaponSettings ShallowCopy() => this with { };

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
            settings = settings with
            {
                IsDoseShots = fields.ReadBool(),
                NumbersShotsInDose = fields.ReadInt(0, GeneralLimit),
                TimeUnderShots = fields.ReadFloat(0),
            };
            if (fields.RemainingFields > 0) settings = settings with { ShellDamageFactor = fields.ReadFloat(0, DamageFactorLimit) };
        }
        if (!fields.HasFailed) return settings;
        Log.Error($"Invalid weapon settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
