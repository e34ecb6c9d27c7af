using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Values of a vehicle, such as hit points and speed. They are sent as text to all players of a battle.</summary>
public sealed record TankSettings
{
    // Upper limits for values received from other players, far above what any vehicle reaches with boosters
    internal const int HitPointsLimit = 100_000;
    private const int SpeedLimit = 1000, ViewRangeLimit = 10_000, RotationSecondsLimit = 1000, ZoomLimit = 1000;

    // Values for battles, grouped by the kind of upgrade that improves them. Only the speed is unused here: battles read MaxSpeed instead.
    public int shieldHP { get; init; }

    /// <summary>Chance that a shell ricochets, in per cent.</summary>
    public int shieldRicochet { get; init; }
    /// <summary>Damage that the armour absorbs, in per cent.</summary>
    public int shieldHitAbsorption { get; init; }
    public int engineSpeed { get; init; }

    /// <summary>Chance in per cent that a hit in the engine starts a fire.</summary>
    public int engineFlammability { get; init; }

    /// <summary>Seconds that the turret takes for a full rotation.</summary>
    public int engineCannonTurretRotation { get; init; }

    /// <summary>Resistance to fire: 1 with a booster against fire, otherwise 0.</summary>
    public int flamabilityResist { get; init; }
    public int rangeRange { get; init; }
    public int rangeZoom { get; init; }

    // Values that the menus show. Battles use some of them too: the speeds, and the view range and zoom of the player's own vehicle.
    public int HP { get; init; }
    public int ViewRange { get; init; }

    /// <summary>Zoom of the sniper scope, despite the name.</summary>
    public float SniperFieldOfView { get; init; }
    public int Turret360RotationInSecs { get; init; }
    public int MaxSpeed { get; init; }
    public int MaxReverseSpeed { get; init; }

    /// <summary>Speed of the turret's rotation, in degrees per second.</summary>
    public float TurretSpeed => CalcTurretSpeed(Turret360RotationInSecs);

    public static float CalcTurretSpeed(int seconds) => 360f / seconds;

    public TankSettings ShallowCopy() => this with { };

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{HP}|{Turret360RotationInSecs}|{MaxSpeed}|{MaxReverseSpeed}|{NumberFormatter.FormatForNetwork(SniperFieldOfView)}|{ViewRange}|"
        + $"{shieldHP}|{shieldRicochet}|{shieldHitAbsorption}|"
        + $"{engineSpeed}|{engineFlammability}|{flamabilityResist}|{engineCannonTurretRotation}|"
        + $"{rangeRange}|{rangeZoom}|");

    /// <returns>Null if the text is truncated, damaged or forged, because incomplete values could mean no hit points or a division by
    /// zero.</returns>
    public static TankSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var settings = new TankSettings
        {
            HP = fields.ReadInt(1, HitPointsLimit),
            Turret360RotationInSecs = fields.ReadInt(1, RotationSecondsLimit),
            MaxSpeed = fields.ReadInt(1, SpeedLimit),
            MaxReverseSpeed = fields.ReadInt(1, SpeedLimit),
            SniperFieldOfView = fields.ReadFloat(0, ZoomLimit),
            ViewRange = fields.ReadInt(1, ViewRangeLimit),
            shieldHP = fields.ReadInt(1, HitPointsLimit),
            shieldRicochet = fields.ReadInt(0, 100),
            shieldHitAbsorption = fields.ReadInt(0, 100),
            engineSpeed = fields.ReadInt(1, SpeedLimit),
            engineFlammability = fields.ReadInt(0, 100),
            flamabilityResist = fields.ReadInt(0, 1),
            engineCannonTurretRotation = fields.ReadInt(1, RotationSecondsLimit),
            rangeRange = fields.ReadInt(1, ViewRangeLimit),
            rangeZoom = fields.ReadInt(0, ZoomLimit),
        };
        if (!fields.HasFailed) return settings;
        Log.Error($"Invalid vehicle settings: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
