namespace Fenwaith.Game;

// The settings of a weapon, from its template and from the stats of its vehicle.
public partial class Weapon
{
    public int WeaponId { get; set; }
    public WeaponType weaponType { get; set; }
    public HubOrientation weaponOrientation { get; set; }
    public StretchingReticleSettings stretchingReticleSettings { get; set; } = new();

    public ShellType shellType { get; set; }
    public ShellDamage Damage { get; set; } = new(30, 90);

    /// <summary>Speed of the shells, in metres per second.</summary>
    public float shellSpeed { get; set; } = 1000;

    /// <summary>Number of rockets left.</summary>
    public int Capacity { get; set; } = 5;

    public float shotsPerMinute { get; set; } = 1;

    /// <summary>Number of shots for one press of the trigger.</summary>
    public int numberOfShotsInBurst { get; set; } = 1;

    /// <summary>Seconds between the shots for one press of the trigger.</summary>
    public float timeBetweenShots { get; set; } = 0.5f;

    public Barrel barrel { get; set; } = new();

    /// <summary>On robots, the arm joint that turns with this weapon.</summary>
    public Node? GunArmsJoint { get; set; }

    /// <summary>On robots, the torso joint that turns with this weapon.</summary>
    public Node? TorsoJoint { get; set; }

    /// <summary>Adopts the stats of the vehicle that carries the weapon.</summary>
    public virtual void ApplyStats(VehicleStats stats)
    {
        Damage = new(stats.MinShellDamage, stats.MaxShellDamage, stats.ShellDamageFactor);
        shotsPerMinute = stats.ShotsPerMinute;
        stretchingReticleSettings.MaxStretchingReticleSize = stats.ReticleSize;
    }
}
