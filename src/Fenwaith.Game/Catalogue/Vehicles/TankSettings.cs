using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The numbers that make a vehicle what it is. Their text travels to every other player of a battle.</summary>
public sealed class TankSettings
{
    // Far more than any vehicle and its boosters reach
    internal const int MostHitPoints = 100_000;
    private const int MostSpeed = 1000, MostMetres = 10_000, MostSeconds = 1000, MostZoom = 1000;

    // As the upgrades of each group raise them; battles go by these, except for the speed
    public int shieldHP { get; set; }

    /// <summary>Percent, as is the next one.</summary>
    public int shieldRicochet { get; set; }
    public int shieldHitAbsorption { get; set; }
    public int engineSpeed { get; set; }

    /// <summary>Chance in percent that a hit into the engine starts a fire.</summary>
    public int engineFlammability { get; set; }

    /// <summary>Seconds for a full turn.</summary>
    public int engineCannonTurretRotation { get; set; }

    /// <summary>1 with a booster against fire.</summary>
    public int flamabilityResist { get; set; }
    public int rangeRange { get; set; }
    public int rangeZoom { get; set; }

    // As menus show them; battles take the speeds from here, and the view and the zoom of the player's own screen
    public int HP { get; set; }
    public int ViewRange { get; set; }

    /// <summary>The zoom of the sniper view, whatever the name says.</summary>
    public float SniperFieldOfView { get; set; }
    public int Turret360RotationInSecs { get; set; }
    public int MaxSpeed { get; set; }
    public int MaxReverseSpeed { get; set; }

    /// <summary>Degrees per second.</summary>
    public float TurretSpeed => CalcTurretSpeed(Turret360RotationInSecs);

    public static float CalcTurretSpeed(int seconds) => 360f / seconds;

    public TankSettings ShallowCopy() => (TankSettings)MemberwiseClone();

    public string Serialize() => string.Create(CultureInfo.InvariantCulture,
        $"{HP}|{Turret360RotationInSecs}|{MaxSpeed}|{MaxReverseSpeed}|{NumberFormatter.Sent(SniperFieldOfView)}|{ViewRange}|"
        + $"{shieldHP}|{shieldRicochet}|{shieldHitAbsorption}|"
        + $"{engineSpeed}|{engineFlammability}|{flamabilityResist}|{engineCannonTurretRotation}|"
        + $"{rangeRange}|{rangeZoom}|");

    /// <returns>None when a text is cut, damaged or forged: half a vehicle would have no hit points or divide by zero.</returns>
    public static TankSettings? Deserialize(string? serializedData)
    {
        var fields = new FieldReader(serializedData, Separator.Stat);
        var read = new TankSettings
        {
            HP = fields.Whole(1, MostHitPoints),
            Turret360RotationInSecs = fields.Whole(1, MostSeconds),
            MaxSpeed = fields.Whole(1, MostSpeed),
            MaxReverseSpeed = fields.Whole(1, MostSpeed),
            SniperFieldOfView = fields.Real(0, MostZoom),
            ViewRange = fields.Whole(1, MostMetres),
            shieldHP = fields.Whole(1, MostHitPoints),
            shieldRicochet = fields.Whole(0, 100),
            shieldHitAbsorption = fields.Whole(0, 100),
            engineSpeed = fields.Whole(1, MostSpeed),
            engineFlammability = fields.Whole(0, 100),
            flamabilityResist = fields.Whole(0, 1),
            engineCannonTurretRotation = fields.Whole(1, MostSeconds),
            rangeRange = fields.Whole(1, MostMetres),
            rangeZoom = fields.Whole(0, MostZoom),
        };
        if (!fields.HasFailed) return read;
        FWDebug.LogError($"These are no settings of a vehicle: {StringUtils.First100Chars(serializedData ?? "")}");
        return null;
    }
}
