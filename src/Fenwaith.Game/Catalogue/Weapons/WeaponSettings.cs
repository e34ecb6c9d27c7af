namespace Fenwaith.Game;

/// <summary>The numbers that make a cannon or a rocket launcher what it is. Their text travels to every other player of a battle.</summary>
public sealed class WeaponSettings
{
    private const char delimiter = '|';
    private const int FieldsWithDose = 12;

    public int Level { get; set; }
    public int weaponDamagePerHit { get; set; }
    public int weaponFireRate { get; set; }
    public int weaponAccuracy { get; set; }

    /// <summary>Seconds, for a launcher.</summary>
    public int ReloadTime { get; set; }

    /// <summary>Rockets in a load.</summary>
    public int Capacity { get; set; }
    public float ShotsPerMinute { get; set; }
    public int ShellDamageMin { get; set; }
    public int ShellDamageMax { get; set; }

    // No weapon uses these three, but the text has them.
    public bool IsDoseShots { get; set; }
    public int NumbersShotsInDose { get; set; } = 1;
    public float TimeUnderShots { get; set; }

    public int ShellDamage => (ShellDamageMin + ShellDamageMax) / 2;

    public WeaponSettings ShallowCopy() => (WeaponSettings)MemberwiseClone();

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{Level}|{ShellDamageMin}|{ShellDamageMax}|{SettingsReader.Write(ShotsPerMinute)}|{weaponDamagePerHit}|{weaponFireRate}|{weaponAccuracy}|{ReloadTime}|{Capacity}|{IsDoseShots}|{NumbersShotsInDose}|{SettingsReader.Write(TimeUnderShots)}");

    /// <summary>Reads as far as the text is sound; the rest keeps its usual value.</summary>
    public static WeaponSettings Deserialize(string? serializedData) => Read(serializedData).Settings;

    /// <summary>The same, and whether all of it could be read.</summary>
    public static (WeaponSettings Settings, bool IsWhole) Read(string? serializedData)
    {
        var (read, reader) = (new WeaponSettings(), new SettingsReader(serializedData, delimiter));
        var isWhole = reader.Try(" WeaponSetsDeser: ", () =>
        {
            read.Level = reader.Whole();
            read.ShellDamageMin = reader.Whole();
            read.ShellDamageMax = reader.Whole();
            read.ShotsPerMinute = reader.Real();
            read.weaponDamagePerHit = reader.Whole();
            read.weaponFireRate = reader.Whole();
            read.weaponAccuracy = reader.Whole();
            read.ReloadTime = reader.Whole();
            read.Capacity = reader.Whole();
            if (reader.Count < FieldsWithDose) return;
            read.IsDoseShots = reader.Switch();
            read.NumbersShotsInDose = reader.Whole();
            read.TimeUnderShots = reader.Real();
        });
        return (read, isWhole);
    }
}
