namespace Fenwaith.Game;

/// <summary>Stats of a cannon or rocket launcher, with upgrades and boosters. They are sent as text to all players of a battle.</summary>
public sealed partial record WeaponSettings
{
    // Upper limits for stats received from other players, far above what any weapon reaches with boosters
    private const int DamageLimit = 100_000, ShotsLimit = 10_000, DamageFactorLimit = 10;
    private const int SpreadLimit = 1000, ReloadSecondsLimit = 1000, RocketLimit = 1000, BurstLimit = 1000;

    /// <summary>Number of fields about bursts, which older clients don't send.</summary>
    private const int BurstFieldCount = 3;

    private readonly int? _sentMaxDamage, _sentFireRate;

    public int Level { get; init; }

    // Each shell does a random amount of damage between these two.
    public int ShellDamageMin { get; init; }
    public int ShellDamageMax { get; init; }
    public float ShellDamage => (ShellDamageMin + ShellDamageMax) / 2f;

    /// <summary>A booster's damage factor. It isn't included in the damage, which is a whole number: rounding would distort it.</summary>
    public float ShellDamageFactor { get; init; } = 1;

    public float ShotsPerMinute { get; init; }

    /// <summary>Size of the area that the shells hit, in percent. Smaller is better.</summary>
    public int Spread { get; init; }
    public int ReloadTime { get; init; } // in seconds

    /// <summary>Number of rockets for the whole battle.</summary>
    public int Capacity { get; init; }

    // Bursts with a fixed number of shots, which no weapon fires yet
    public bool HasBursts { get; init; }
    public int ShotsPerBurst { get; init; } = 1;
    public float SecondsBetweenShots { get; init; }

    // Copies of the highest damage and the rate of fire, which are sent too. They only differ for the test weapon.
    internal int SentMaxDamage { get => _sentMaxDamage ?? ShellDamageMax; init => _sentMaxDamage = value; }
    internal int SentFireRate { get => _sentFireRate ?? (int)ShotsPerMinute; init => _sentFireRate = value; }

    /// <summary>Writes the stats as text. All versions of the game have to use the same order.</summary>
    public string Serialize()
    {
        var text = string.Create(CultureInfo.InvariantCulture,
            $"{Level}|{ShellDamageMin}|{ShellDamageMax}|{NumberFormatter.FormatForNetwork(ShotsPerMinute)}|"
            + $"{SentMaxDamage}|{SentFireRate}|{Spread}|{ReloadTime}|{Capacity}|"
            + $"{HasBursts}|{ShotsPerBurst}|{NumberFormatter.FormatForNetwork(SecondsBetweenShots)}");
        var hasDamageBooster = ShellDamageFactor != 1;
        return hasDamageBooster ? text + "|" + NumberFormatter.FormatForNetwork(ShellDamageFactor) : text;
    }

    /// <summary>Reads text from <see cref="Serialize"/>, whose last four fields can be missing. All stats are 0 without a weapon.</summary>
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
            SentMaxDamage = fields.ReadInt(0, DamageLimit),
            SentFireRate = fields.ReadInt(0, ShotsLimit),
            Spread = fields.ReadInt(0, SpreadLimit),
            ReloadTime = fields.ReadInt(0, ReloadSecondsLimit),
            Capacity = fields.ReadInt(0, RocketLimit),
        };

        if (fields.RemainingFields >= BurstFieldCount)
        {
            settings = settings with
            {
                HasBursts = fields.ReadBool(),
                ShotsPerBurst = fields.ReadInt(0, BurstLimit),
                SecondsBetweenShots = fields.ReadFloat(0),
            };
            if (fields.RemainingFields > 0) // only sent with a damage booster
                settings = settings with { ShellDamageFactor = fields.ReadFloat(0, DamageFactorLimit) };
        }

        if (!fields.HasFailed) return settings;
        Log.Error($"Invalid weapon settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
