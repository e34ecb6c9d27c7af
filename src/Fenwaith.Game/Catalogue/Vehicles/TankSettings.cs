namespace Fenwaith.Game;

/// <summary>The numbers that make a vehicle what it is. Their text travels to every other player of a battle.</summary>
public sealed class TankSettings
{
    private const char delimiter = '|';

    // As the upgrades of each group raise them; battles go by these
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

    // As menus show them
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
        $"{HP}|{Turret360RotationInSecs}|{MaxSpeed}|{MaxReverseSpeed}|{SettingsReader.Write(SniperFieldOfView)}|{ViewRange}|{shieldHP}|{shieldRicochet}|{shieldHitAbsorption}|{engineSpeed}|{engineFlammability}|{flamabilityResist}|{engineCannonTurretRotation}|{rangeRange}|{rangeZoom}|");

    /// <summary>Reads as far as the text is sound; the rest stays 0.</summary>
    public static TankSettings Deserialize(string? serializedData) => Read(serializedData).Settings;

    /// <summary>The same, and whether all of it could be read.</summary>
    public static (TankSettings Settings, bool IsWhole) Read(string? serializedData)
    {
        var (read, reader) = (new TankSettings(), new SettingsReader(serializedData, delimiter));
        var isWhole = reader.Try(" TankSetsDeser: ", () =>
        {
            read.HP = reader.Whole();
            read.Turret360RotationInSecs = reader.Whole();
            read.MaxSpeed = reader.Whole();
            read.MaxReverseSpeed = reader.Whole();
            read.SniperFieldOfView = reader.Real();
            read.ViewRange = reader.Whole();
            read.shieldHP = reader.Whole();
            read.shieldRicochet = reader.Whole();
            read.shieldHitAbsorption = reader.Whole();
            read.engineSpeed = reader.Whole();
            read.engineFlammability = reader.Whole();
            read.flamabilityResist = reader.Whole();
            read.engineCannonTurretRotation = reader.Whole();
            read.rangeRange = reader.Whole();
            read.rangeZoom = reader.Whole();
        });
        return (read, isWhole);
    }
}
