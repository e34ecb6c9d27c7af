namespace Fenwaith.Game;

/// <summary>
/// A weapon on a vehicle. The vehicle sets the weapon's stats. While the trigger is held, the weapon fires whenever it is loaded. If the
/// player presses the trigger slightly too early, the weapon fires as soon as it is ready. Cannons reload after each shell, burst weapons
/// after a few seconds of firing.
/// </summary>
public partial class Weapon : Component
{
    /// <summary>How many seconds too early the player can press the trigger and still get a shot, even after releasing it again.</summary>
    private const float EarlyPressSeconds = 0.2f;

    private double lastLaunchedShellTime = double.MinValue, FirstFireTime;
    private float timeBeetwenShot, remainingTimeToContinuousFire;
    private bool BurstFiringNow, _isInGarage, _isPressedEarly;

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

    /// <summary>Whether the trigger is held.</summary>
    public bool IsFiring { get; private set; }
    public GunLauncher? gunLauncher { get; private set; }

    protected VehicleController? tankController { get; private set; }

    /// <summary>Time at which the first barrel last fired.</summary>
    protected double lastShotTime { get; private set; } = double.MinValue;

    /// <summary>Seconds between the shots of the first and the last barrel.</summary>
    protected virtual float VolleySeconds => 0;

    protected bool CanShoot => _isInGarage || (tankController is { IsDestroyed: false } && HasShells && !IsBattleOver);

    protected bool IsLoaded => CanShoot && Clock.Now >= ReadyTime;

    private bool HasShells => weaponType != WeaponType.rocket || Capacity > 0;

    /// <summary>Whether the player at this machine fires the weapon, or a bot that this machine simulates.</summary>
    private bool IsFiredLocally => _isInGarage || tankController is { IsLocal: true };

    /// <summary>Whether the weapon is the player's own and no menu is open.</summary>
    private bool IsPlayerInControl =>
        tankController is { isMine: true, IsAI: false } && GameManager.Instance is { IsEnabledMyTankControll: true };

    private static bool IsBattleOver => GameManager.IsReady && GameManager.Instance!.IsGameOver;

    private double ReadyTime =>
        Math.Max(lastShotTime + timeBeetwenShot + VolleySeconds, lastLaunchedShellTime + shellReloadTime);

    /// <summary>Prepares the weapon for a battle. Called again whenever the stats of the vehicle have changed.</summary>
    public void Setup(VehicleController tankCtrl, GunLauncher launcher)
    {
        tankController = tankCtrl;
        gunLauncher = launcher;
        Setup();
        ApplyReticleSettings();
    }

    /// <summary>Prepares the weapon for a demonstration in the garage. It has no owner there, and its shells hit nothing.</summary>
    public void SetupInGarage()
    {
        _isInGarage = true;
        Setup();
    }

    private void Setup()
    {
        remainingTimeToContinuousFire = BurstFireDuration;
        if (weaponType == WeaponType.rocket) return;
        if (shotsPerMinute <= 0) FWDebug.LogError($"Divide by zero {tankController?.Node.Name} weapon: {Node.Name}");
        timeBeetwenShot = shotsPerMinute > 0 ? 60 / shotsPerMinute : float.PositiveInfinity;
        if (!IsBurstFire) shellReloadTime = timeBeetwenShot;
    }

    /// <summary>Presses the trigger. Does nothing if it is already held.</summary>
    public void Fire()
    {
        if (IsFiring || !CanShoot || !CanFire()) return;
        IsFiring = true;
        _isPressedEarly = Clock.Now < ReadyTime && Clock.Now > ReadyTime - EarlyPressSeconds;
        ApplyReticleSettings();
        FireShell(with_new_action: true);
        if (!EnableBurstFire) return;
        for (var shot = 1; shot < numberOfShotsInBurst; shot++)
            RunAfter(shot * timeBetweenShots, () => FireShell(with_new_action: true));
    }

    /// <summary>Releases the trigger.</summary>
    public void StopFire()
    {
        if (IsFiring) BurstReticle?.SetStopFire();
        IsFiring = false;
        StopFiringEffect();
    }

    /// <summary>Whether the weapon can start to fire. False until the previous burst has ended.</summary>
    public bool CanFire() => !IsBurstFire || isRotating || MinimumBurstFireDuration <= 0 || !BurstFiringNow;

    public bool IsReloadingShell() => Clock.Now < lastLaunchedShellTime + shellReloadTime;
    public float GetReloadTime() => shellReloadTime;

    public float GetReloadTimeRemaining() =>
        (float)Math.Clamp(lastLaunchedShellTime + shellReloadTime - Clock.Now, 0, shellReloadTime);

    /// <summary>Seconds for which a burst weapon can still fire before it reloads. -1 for other weapons.</summary>
    public float GetRemainingTimeToContinuousFire() =>
        IsBurstFire ? Math.Clamp(remainingTimeToContinuousFire, 0, BurstFireDuration) : -1;

    /// <summary>Number of shells that one pull of the trigger fires.</summary>
    public virtual int GetShots() => 1;

    /// <summary>Numbers the barrels of this weapon, beginning with the given index.</summary>
    /// <returns>The next free index.</returns>
    public virtual int SetBarrelIndex(int index)
    {
        barrel.barrelIndex = index;
        return index + 1;
    }

    /// <summary>Updates the weapon in each frame, even if it is hidden, because vehicles that can't be seen still fire.</summary>
    internal virtual void Update()
    {
        SlowDownBarrels();
        if (!IsFiredLocally)
        {
            // Other clients don't report when a bot releases the trigger, or when a player leaves the battle while firing.
            if (HasContinuousSound && Clock.Now > lastShotTime + 2 * timeBeetwenShot) StopFiringEffect();
            return;
        }
        if (IsFiring && !CanShoot) StopFire();
        if (_isPressedEarly && Clock.Now >= ReadyTime) FireEarlyPress();
        if (IsFiring && EffectDelay > 0 && Clock.Now >= last_efect_time + EffectDelay) StartFiringEffect(barrel);
        if (IsFiring) FireShell(with_new_action: true);
        else if (BurstFiringNow && Clock.Now >= FirstFireTime + MinimumBurstFireDuration) EndBurst();
    }

    /// <summary>
    /// Fires the shot for a trigger press that came slightly too early, unless the trigger is still held and fires anyway.
    /// </summary>
    private void FireEarlyPress()
    {
        _isPressedEarly = false;
        if (IsFiring || !IsPlayerInControl) return;
        Fire();
        StopFire();
    }

    /// <summary>Called when another client reports that its weapon reloads.</summary>
    public void Reloading()
    {
        if (!Node.IsLive) return;
        StopFire();
        StartReloading(Clock.Now);
    }

    /// <summary>
    /// Records the time of the first barrel's shot. While the trigger is held, this is the time at which the shot was due. Otherwise, the
    /// rate of fire would depend on the frame rate.
    /// </summary>
    protected void RecordShot()
    {
        var dueTime = ReadyTime;
        var delay = Clock.Now - dueTime;
        lastShotTime = delay >= 0 && delay < Clock.Delta ? dueTime : Clock.Now;
        if (BurstFiringNow) return;
        BurstFiringNow = true;
        FirstFireTime = lastShotTime;
        BurstReticle?.SetStartFire(); // the reticle opens with the first shot, not when the trigger is pressed
    }

    /// <param name="shotTime">Time at which the shell was fired.</param>
    protected void Load(double shotTime)
    {
        if (!IsBurstFire) lastLaunchedShellTime = shotTime;
        else if (IsFiredLocally && (remainingTimeToContinuousFire -= timeBeetwenShot) <= 0)
        {
            StartReloading(shotTime);
            tankController?.tankNetwork?.SendEventShellReloading(barrel.barrelIndex);
        }
        else return;
        PlayAudioGunLoadedWhenReloaded();
    }

    private void StartReloading(double startTime)
    {
        remainingTimeToContinuousFire = BurstFireDuration;
        lastLaunchedShellTime = startTime;
        BurstFiringNow = false;
    }

    /// <summary>Ends a burst, and rounds the remaining firing time to whole bursts.</summary>
    private void EndBurst()
    {
        BurstFiringNow = false;
        if (MinimumBurstFireDuration <= 0) return;
        // The last shot has already subtracted the time until the next one, so the unused part of it is added back.
        var remainingSeconds = remainingTimeToContinuousFire + (float)Math.Max(lastShotTime + timeBeetwenShot - Clock.Now, 0);
        var burstCount = MathF.Ceiling(remainingSeconds / MinimumBurstFireDuration - 0.5f);
        remainingTimeToContinuousFire = burstCount * MinimumBurstFireDuration;
    }
}
