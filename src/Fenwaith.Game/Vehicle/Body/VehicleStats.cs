namespace Fenwaith.Game;

/// <summary>The stats of a vehicle, its cannon and its rockets, with all upgrades and boosters. Speeds are in km/h.</summary>
public sealed class VehicleStats
{
    private const int LevelsPerBand = 5, MaxLevel = 20;

    public int MaxSpeed { get; set; } = 40;
    public int MaxReverseSpeed { get; set; } = 10;
    public int ViewRange { get; set; } = 300; // distance at which other vehicles are visible, in metres
    public int Zoom { get; set; } // of the scope

    /// <summary>Approximate duration of a full turn of the turret, in seconds.</summary>
    public int TurretTurnSeconds { get; set; } = 14;

    // In degrees. Both are 0 if the turret can turn all the way round
    public float MinTurretYaw { get; set; }
    public float MaxTurretYaw { get; set; }

    /// <summary>The angles between which the turret can turn, or null if there is no limit.</summary>
    public (float Min, float Max)? TurretYawRange
    {
        get
        {
            var hasLimits = MinTurretYaw != 0 || MaxTurretYaw != 0;
            return hasLimits ? (MinTurretYaw, MaxTurretYaw) : null;
        }
    }

    public float ShotsPerMinute { get; set; } = 8;
    public bool HasBursts { get; set; } // whether the cannon fires several shots for each press of the trigger
    public int ShotsPerBurst { get; set; } = 1;
    public float BurstShotSeconds { get; set; } = 0.5f;
    public int MinShellDamage { get; set; } = 30;
    public int MaxShellDamage { get; set; } = 90;

    /// <summary>Factor for the damage of shells. Boosters can increase it.</summary>
    public float ShellDamageFactor { get; set; } = 1;

    /// <summary>Size of the fully open reticle, in percent. Shells spread over this area.</summary>
    public int ReticleSize { get; set; }
    public int CannonLevel { get; set; }

    /// <summary>Upgrade level of the rockets, grouped into bands from 1 to 4. See <see cref="GetRocketBand"/>.</summary>
    public int RocketBand { get; set; }
    public int MinRocketDamage { get; set; }
    public int MaxRocketDamage { get; set; }
    public int RocketReloadSeconds { get; set; }
    public int RocketCount { get; set; } // for the whole battle

    /// <summary>Chance in percent that a hit ricochets. Different rules apply to grazing hits.</summary>
    public int RicochetChance { get; set; }

    public int Armour { get; set; } // percentage of the damage that the armour absorbs
    public int FireChance { get; set; } // chance in percent that a hit on the engine sets the vehicle on fire
    public bool IsFireResistant { get; set; } // whether the vehicle puts a fire out by itself

    public void Apply(Tank tank, TankSettings settings, WeaponSettings cannon, WeaponSettings rockets)
    {
        MinTurretYaw = tank.TurretRotationAngleMin;
        MaxTurretYaw = tank.TurretRotationAngleMax;
        HasBursts = tank.EnableBurstFire;
        ShotsPerBurst = tank.NumberOfShotsInBurst;
        BurstShotSeconds = tank.TimeBetweenShots;
        ViewRange = settings.UnboostedViewRange; // the optics booster extends TankLodSpotManager.ViewRange instead
        Zoom = settings.Zoom;
        TurretTurnSeconds = settings.TurretTurnSeconds;
        MaxSpeed = settings.MaxSpeed;
        MaxReverseSpeed = settings.MaxReverseSpeed;
        RicochetChance = settings.RicochetChance;
        Armour = settings.Armour;
        FireChance = settings.FireChance;
        IsFireResistant = settings.IsFireResistant;

        ShotsPerMinute = cannon.ShotsPerMinute;
        MinShellDamage = cannon.ShellDamageMin;
        MaxShellDamage = cannon.ShellDamageMax;
        ShellDamageFactor = cannon.ShellDamageFactor;
        ReticleSize = cannon.Spread;
        CannonLevel = cannon.Level;
        RocketBand = GetRocketBand(rockets.Level);
        MinRocketDamage = rockets.ShellDamageMin;
        MaxRocketDamage = rockets.ShellDamageMax;
        RocketReloadSeconds = rockets.ReloadTime;
        RocketCount = rockets.Capacity;
    }

    /// <summary>Groups the upgrade levels up to 20 into bands from 1 to 4, with five levels each.</summary>
    /// <param name="level">Other levels than 0 to 20 don't exist, but other players could send them. They stay unchanged.</param>
    internal static int GetRocketBand(int level) =>
        level is < 0 or > MaxLevel ? level : Math.Max(1, (level + LevelsPerBand - 1) / LevelsPerBand);
}
