namespace Fenwaith.Game;

/// <summary>The stats of a vehicle, with its upgrades and boosters. They are sent as text to all players of a battle.</summary>
public sealed partial record TankSettings
{
    // Upper limits for stats received from other players, far above what any vehicle reaches with boosters
    internal const int HitPointsLimit = 100_000;
    private const int SpeedLimit = 1000, ViewRangeLimit = 10_000, TurnSecondsLimit = 1000, ZoomLimit = 1000;

    private readonly int? _sentHitPoints, _sentSpeed;

    public int HitPoints { get; init; }

    /// <summary>Percentage of the damage that the armour absorbs.</summary>
    public int Armour { get; init; }
    public int RicochetChance { get; init; } // in percent

    /// <summary>Chance in percent that a hit on the engine starts a fire.</summary>
    public int FireChance { get; init; }

    /// <summary>Whether the vehicle puts a fire out by itself. Only boosters can do this.</summary>
    public bool IsFireResistant { get; init; }

    // In kilometres per hour
    public int MaxSpeed { get; init; }
    public int MaxReverseSpeed { get; init; }

    /// <summary>Seconds that the turret takes for a full rotation.</summary>
    public int TurretTurnSeconds { get; init; }

    /// <summary>Distance in metres at which the player sees other vehicles. An optics booster extends it.</summary>
    public int ViewRange { get; init; }

    /// <summary>The view range without boosters, in metres.</summary>
    public int UnboostedViewRange { get; init; }

    /// <summary>Zoom level of the scope, which rises with the upgrades of the view.</summary>
    public int Zoom { get; init; }

    /// <summary>With an optics booster, the scope's field of view in degrees. Otherwise the same as <see cref="Zoom"/>.</summary>
    public float SniperFieldOfView { get; init; }

    /// <summary>The scope's field of view in degrees if an optics booster narrows it, otherwise null.</summary>
    internal float? BoostedFieldOfView => HasOpticsBooster ? SniperFieldOfView : null;
    private bool HasOpticsBooster => ViewRange > UnboostedViewRange; // no other booster extends the view range

    // Copies that are sent too, because all versions use the same fields. The first two can differ for bots and with boosters.
    internal int SentHitPoints { get => _sentHitPoints ?? HitPoints; init => _sentHitPoints = value; }
    internal int SentSpeed { get => _sentSpeed ?? MaxSpeed; init => _sentSpeed = value; }
    private int SentTurnSeconds { get => TurretTurnSeconds; init => TurretTurnSeconds = value; }

    /// <summary>Writes the stats as text, in the same order in all versions.</summary>
    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{SentHitPoints}|{TurretTurnSeconds}|{MaxSpeed}|{MaxReverseSpeed}|"
        + $"{NumberFormatter.FormatForNetwork(SniperFieldOfView)}|{ViewRange}|"
        + $"{HitPoints}|{RicochetChance}|{Armour}|"
        + $"{SentSpeed}|{FireChance}|{(IsFireResistant ? 1 : 0)}|{SentTurnSeconds}|"
        + $"{UnboostedViewRange}|{Zoom}|");

    /// <summary>Reads text from <see cref="Serialize"/>, whose fields are in the same order.</summary>
    /// <returns>Null if the text is truncated, damaged or forged, because incomplete stats could mean no hit points or a division by
    /// zero.</returns>
    public static TankSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var settings = new TankSettings
        {
            SentHitPoints = fields.ReadInt(1, HitPointsLimit),
            TurretTurnSeconds = fields.ReadInt(1, TurnSecondsLimit),
            MaxSpeed = fields.ReadInt(1, SpeedLimit),
            MaxReverseSpeed = fields.ReadInt(1, SpeedLimit),
            SniperFieldOfView = fields.ReadFloat(0, ZoomLimit),
            ViewRange = fields.ReadInt(1, ViewRangeLimit),
            HitPoints = fields.ReadInt(1, HitPointsLimit),
            RicochetChance = fields.ReadInt(0, 100),
            Armour = fields.ReadInt(0, 100),
            SentSpeed = fields.ReadInt(1, SpeedLimit),
            FireChance = fields.ReadInt(0, 100),
            IsFireResistant = fields.ReadInt(0, 1) == 1,
            SentTurnSeconds = fields.ReadInt(1, TurnSecondsLimit),
            UnboostedViewRange = fields.ReadInt(1, ViewRangeLimit),
            Zoom = fields.ReadInt(0, ZoomLimit),
        };
        if (!fields.HasFailed) return settings;
        Log.Error($"Invalid vehicle settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
