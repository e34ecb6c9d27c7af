namespace Fenwaith.Game;

/// <summary>
/// A weapon on a vehicle, with the numbers that the vehicle gave it. A held trigger fires whenever it is loaded; a press just before
/// that fires as soon as it is ready. Cannons load after every shell, burst weapons when they have fired for so many seconds.
/// </summary>
public partial class Weapon : Component
{
    /// <summary>So soon before the weapon is ready a player's press has its shot, even if it is too short to last until then.</summary>
    private const float EarliestPress = 0.2f;

    private double lastLaunchedShellTime = double.MinValue, FirstFireTime;
    private float timeBeetwenShot, remainingTimeToContinuousFire;
    private bool BurstFiringNow, _isOnBench, _isPressedEarly;

    public int WeaponId { get; set; }
    public WeaponType weaponType { get; set; }
    public HubOrientation weaponOrientation { get; set; }
    public ShellType shellType { get; set; }
    public StretchingReticleSettings stretchingReticleSettings { get; set; } = new();

    public int shellDamageMin { get; set; } = 30;
    public int shellDamageMax { get; set; } = 90;

    /// <summary>So many times the damage, with a booster.</summary>
    public float shellDamageFactor { get; set; } = 1;
    public float shotsPerMinute { get; set; } = 1;

    /// <summary>Seconds; a cannon's follows from its shots a minute.</summary>
    public float shellReloadTime { get; set; } = 3;

    /// <summary>Metres a second.</summary>
    public float shellSpeed { get; set; } = 1000;

    /// <summary>Rockets that are left.</summary>
    public int Capacity { get; set; } = 5;

    /// <summary>Fires without a break until it has to load.</summary>
    public bool IsBurstFire { get; set; }

    /// <summary>Seconds between two loadings of a burst weapon.</summary>
    public float BurstFireDuration { get; set; } = 5;

    /// <summary>Seconds that must pass before a burst weapon whose barrels don't rotate starts anew.</summary>
    public float MinimumBurstFireDuration { get; set; } = 1;

    /// <summary>One press fires several shots, so many seconds apart.</summary>
    public bool EnableBurstFire { get; set; }
    public int numberOfShotsInBurst { get; set; } = 1;
    public float timeBetweenShots { get; set; } = 0.5f;

    public Barrel barrel { get; set; } = new();

    /// <summary>The joints of a robot that turn with this weapon.</summary>
    public Node? GunArmsJoint { get; set; }
    public Node? TorsoJoint { get; set; }

    /// <summary>The trigger is held.</summary>
    public bool IsFiring { get; private set; }
    public GunLauncher? gunLauncher { get; private set; }

    protected VehicleController? tankController { get; private set; }

    /// <summary>When the first barrel fired last.</summary>
    protected double lastShotTime { get; private set; } = double.MinValue;

    /// <summary>Seconds from the first barrel's shot to the last one's.</summary>
    protected virtual float VolleySeconds => 0;

    protected bool CanShoot => _isOnBench || (tankController is { IsDestroyed: false } && HasShells && !IsBattleOver);

    protected bool IsLoaded => CanShoot && Clock.Now >= ReadyAt;

    private bool HasShells => weaponType != WeaponType.rocket || Capacity > 0;

    /// <summary>Its trigger is in the player's hands or in those of a bot of this machine.</summary>
    private bool IsFiredHere => _isOnBench || tankController is { IsLocal: true };

    /// <summary>It is the player's own, and no menu lies over the battle.</summary>
    private bool IsInHand =>
        tankController is { isMine: true, IsAI: false } && GameManager.Instance is { IsEnabledMyTankControll: true };

    private static bool IsBattleOver => GameManager.IsReady && GameManager.Instance!.IsGameOver;

    private double ReadyAt =>
        Math.Max(lastShotTime + timeBeetwenShot + VolleySeconds, lastLaunchedShellTime + shellReloadTime);

    /// <summary>Again whenever the vehicle's numbers have changed.</summary>
    public void Setup(VehicleController tankCtrl, GunLauncher gunLauch)
    {
        tankController = tankCtrl;
        gunLauncher = gunLauch;
        Setup();
        LeadReticle();
    }

    /// <summary>For a try in the garage: nobody owns it, and its shells hit nothing.</summary>
    public void SetupOnBench()
    {
        _isOnBench = true;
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

    /// <summary>The trigger is pressed. Told again while it is held, it changes nothing.</summary>
    public void Fire()
    {
        if (IsFiring || !CanShoot || !CanFire()) return;
        IsFiring = true;
        _isPressedEarly = Clock.Now < ReadyAt && Clock.Now > ReadyAt - EarliestPress;
        LeadReticle();
        FireShell(with_new_action: true);
        if (!EnableBurstFire) return;
        for (var shot = 1; shot < numberOfShotsInBurst; shot++)
            After(shot * timeBetweenShots, () => FireShell(with_new_action: true));
    }

    /// <summary>The trigger is let go.</summary>
    public void StopFire()
    {
        if (IsFiring) GunReticle?.SetStopFire();
        IsFiring = false;
        StopFiringEffect();
    }

    /// <summary>False in the middle of a burst that has to come to its end first.</summary>
    public bool CanFire() => !IsBurstFire || isRotating || MinimumBurstFireDuration <= 0 || !BurstFiringNow;

    public bool IsReloadingShell() => Clock.Now < lastLaunchedShellTime + shellReloadTime;
    public float GetReloadTime() => shellReloadTime;

    public float GetReloadTimeRemaining() =>
        (float)Math.Clamp(lastLaunchedShellTime + shellReloadTime - Clock.Now, 0, shellReloadTime);

    /// <summary>-1 for a weapon that doesn't fire in bursts.</summary>
    public float GetRemainingTimeToContinuousFire() =>
        IsBurstFire ? Math.Clamp(remainingTimeToContinuousFire, 0, BurstFireDuration) : -1;

    /// <summary>Shells that leave with one pull of the trigger.</summary>
    public virtual int GetShots() => 1;

    /// <summary>Numbers its barrels.</summary>
    /// <returns>The next free number.</returns>
    public virtual int SetBarrelIndex(int index)
    {
        barrel.barrelIndex = index;
        return index + 1;
    }

    /// <summary>Runs in each frame, also while the weapon itself is hidden: who can't be seen can still fire.</summary>
    internal virtual void Work()
    {
        RunOut();
        if (!IsFiredHere)
        {
            // Nobody tells when a bot lets go, or its shooter is gone.
            if (HasRunningSound && Clock.Now > lastShotTime + 2 * timeBeetwenShot) StopFiringEffect();
            return;
        }
        if (IsFiring && !CanShoot) StopFire();
        if (_isPressedEarly && Clock.Now >= ReadyAt) FireLate();
        if (IsFiring && EffectDelay > 0 && Clock.Now >= last_efect_time + EffectDelay) StartFiringEffect(barrel);
        if (IsFiring) FireShell(with_new_action: true);
        else if (BurstFiringNow && Clock.Now >= FirstFireTime + MinimumBurstFireDuration) EndBurst();
    }

    /// <summary>The press that came early counts now, unless it lasts.</summary>
    private void FireLate()
    {
        _isPressedEarly = false;
        if (IsFiring || !IsInHand) return;
        Fire();
        StopFire();
    }

    /// <summary>Another machine says that its vehicle loads.</summary>
    public void Reloading()
    {
        if (!Node.IsLive) return;
        StopFire();
        StartLoading(Clock.Now);
    }

    /// <summary>Notes a shot of the first barrel. A held trigger keeps its beat, however long the frames are.</summary>
    protected void NoteShot()
    {
        var due = ReadyAt;
        var late = Clock.Now - due;
        lastShotTime = late >= 0 && late < Clock.Delta ? due : Clock.Now;
        if (BurstFiringNow) return;
        BurstFiringNow = true;
        FirstFireTime = lastShotTime;
        GunReticle?.SetStartFire(); // not with the press: the trigger may be held while it loads
    }

    /// <param name="shotTime">When the shell left.</param>
    protected void Load(double shotTime)
    {
        if (!IsBurstFire) lastLaunchedShellTime = shotTime;
        else if (IsFiredHere && (remainingTimeToContinuousFire -= timeBeetwenShot) <= 0)
        {
            StartLoading(shotTime);
            tankController?.tankNetwork?.SendEventShellReloading(barrel.barrelIndex);
        }
        else return;
        PlayAudioGunLoadedWhenReloaded();
    }

    private void StartLoading(double since)
    {
        remainingTimeToContinuousFire = BurstFireDuration;
        lastLaunchedShellTime = since;
        BurstFiringNow = false;
    }

    /// <summary>Bursts are counted in whole ones. The last shot was paid in advance; what is left of its time comes back.</summary>
    private void EndBurst()
    {
        BurstFiringNow = false;
        if (MinimumBurstFireDuration <= 0) return;
        var left = remainingTimeToContinuousFire + (float)Math.Max(lastShotTime + timeBeetwenShot - Clock.Now, 0);
        var bursts = MathF.Ceiling(left / MinimumBurstFireDuration - 0.5f);
        remainingTimeToContinuousFire = bursts * MinimumBurstFireDuration;
    }
}
