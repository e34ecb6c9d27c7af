namespace Fenwaith.Game;

// The settings of a weapon, from its template and from the stats of its vehicle.
public partial class Weapon
{
    public int WeaponId { get; set; }
    public WeaponType weaponType { get; set; }
    public HubOrientation weaponOrientation { get; set; }
    public ShellType shellType { get; set; }
    public StretchingReticleSettings stretchingReticleSettings { get; set; } = new();

    public int shellDamageMin { get; set; } = 30;
    public int shellDamageMax { get; set; } = 90;

    /// <summary>Factor for the damage of the shells. Boosters can increase it.</summary>
    public float shellDamageFactor { get; set; } = 1;
    public float shotsPerMinute { get; set; } = 1;

    /// <summary>Reload time in seconds. For cannons it is calculated from <see cref="shotsPerMinute"/>.</summary>
    public float shellReloadTime { get; set; } = 3;

    /// <summary>Speed of the shells, in metres per second.</summary>
    public float shellSpeed { get; set; } = 1000;

    /// <summary>Number of rockets left.</summary>
    public int Capacity { get; set; } = 5;

    /// <summary>Whether the weapon fires continuously until it has to reload.</summary>
    public bool IsBurstFire { get; set; }

    /// <summary>Seconds for which a burst weapon can fire before it reloads.</summary>
    public float BurstFireDuration { get; set; } = 5;

    /// <summary>
    /// Shortest time from the start of a burst to the start of the next one, in seconds. Doesn't apply to rotating barrels.
    /// </summary>
    public float MinimumBurstFireDuration { get; set; } = 1;

    /// <summary>Whether one press of the trigger fires several shots.</summary>
    public bool EnableBurstFire { get; set; }

    /// <summary>Number of shots for one press of the trigger.</summary>
    public int numberOfShotsInBurst { get; set; } = 1;

    /// <summary>Seconds between the shots for one press of the trigger.</summary>
    public float timeBetweenShots { get; set; } = 0.5f;

    public Barrel barrel { get; set; } = new();

    /// <summary>On robots, the arm joint that turns with this weapon.</summary>
    public Node? GunArmsJoint { get; set; }
    /// <summary>On robots, the torso joint that turns with this weapon.</summary>
    public Node? TorsoJoint { get; set; }

    public Speaker? GunshotSound { get; set; }

    /// <summary>Sound that plays in the garage when the weapon has reloaded. In battles, a sound at the camera replaces it.</summary>
    public Speaker? GunReloading { get; set; }

    /// <summary>Whether the barrels rotate while the weapon fires.</summary>
    public bool isRotating { get; set; }

    /// <summary>Seconds that rotating barrels take to stop after the last shot.</summary>
    public float rotationStopDelay { get; set; } = 1;

    /// <summary>
    /// Whether each shot plays its own sound. If not, the sound of a burst weapon plays continuously while the weapon fires.
    /// </summary>
    public bool AudioPerShot { get; set; } = true;

    /// <summary>
    /// Whether the sound of rotating barrels plays continuously while they fire. If false, each shot restarts the sound, and it plays to
    /// the end.
    /// </summary>
    public bool RotateWithLoopAudio { get; set; } = true;

    /// <summary>Seconds after which the muzzle flash restarts while the trigger is held. If 0, only shots start it.</summary>
    public float EffectDelay { get; set; }
}
