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

    /// <summary>Aims the shots. Null in the garage.</summary>
    private ShotAim? _aim;
    private bool _isInGarage, _isPressedEarly;

    public Weapon()
    {
        Effects = new(this);
        Sounds = new(this);
    }

    public ReloadTimer Reload { get; } = new();
    public BurstTimer Burst { get; } = new();
    public WeaponEffects Effects { get; }
    public WeaponSounds Sounds { get; }

    /// <summary>Whether the trigger is held.</summary>
    public bool IsFiring { get; private set; }
    public GunLauncher? gunLauncher { get; private set; }

    /// <summary>The vehicle that the weapon belongs to, or null in the garage.</summary>
    public VehicleController? tankController { get; private set; }

    /// <summary>Seconds between the shots of the first and the last barrel.</summary>
    protected virtual float VolleySeconds => 0;

    internal bool CanShoot => _isInGarage || (tankController is { IsDestroyed: false, gameManager: not { IsGameOver: true } } && HasShells);

    protected bool IsLoaded => CanShoot && Clock.Now >= ReadyTime;

    private bool HasShells => weaponType != WeaponType.rocket || Capacity > 0;

    /// <summary>Whether the player at this machine fires the weapon, or a bot that this machine simulates.</summary>
    private bool IsFiredLocally => _isInGarage || tankController is { IsLocal: true };

    /// <summary>Whether the weapon is the player's own and no menu is open.</summary>
    private bool IsPlayerInControl =>
        tankController is { isMine: true, IsAI: false, gameManager.PlayerControls.AreEnabled: true };

    /// <summary>The reticle on the screen, if this is the player's own weapon.</summary>
    internal GunSightIndicator? Reticle =>
        tankController is { isMine: true } ? GameGuiManager.Instance?.GunSights.Reticle : null;

    /// <summary>
    /// The reticle to animate during a burst. Null for rocket launchers, because they must not interrupt the animation of other weapons.
    /// </summary>
    private GunSightIndicator? BurstReticle => weaponType == WeaponType.rocket ? null : Reticle;

    private double ReadyTime => Reload.GetReadyTime(VolleySeconds);

    /// <summary>Prepares the weapon for a battle. Called again whenever the stats of the vehicle have changed.</summary>
    public void Setup(VehicleController tankCtrl, GunLauncher launcher)
    {
        tankController = tankCtrl;
        gunLauncher = launcher;
        _aim = new(tankCtrl, this);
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
        Burst.Refill();
        if (weaponType == WeaponType.rocket) return;
        if (shotsPerMinute <= 0) Log.Error($"Divide by zero {tankController?.Node.Name} weapon: {Node.Name}");
        Reload.ShotIntervalSeconds = shotsPerMinute > 0 ? 60 / shotsPerMinute : float.PositiveInfinity;
        if (!Burst.IsContinuous) Reload.ReloadSeconds = Reload.ShotIntervalSeconds;
    }

    /// <summary>Presses the trigger. Does nothing if it is already held.</summary>
    public void Fire()
    {
        if (IsFiring || !CanShoot || !CanFire()) return;
        IsFiring = true;
        _isPressedEarly = Clock.Now < ReadyTime && Clock.Now > ReadyTime - EarlyPressSeconds;
        ApplyReticleSettings();
        FireShell();
        for (var shot = 1; shot < numberOfShotsInBurst; shot++) RunAfter(shot * timeBetweenShots, FireShell);
    }

    /// <summary>Releases the trigger.</summary>
    public void StopFire()
    {
        if (IsFiring) BurstReticle?.Spread.StopBurst();
        IsFiring = false;
        StopFiringEffect();
    }

    /// <summary>Whether the weapon can start to fire. False until the previous burst has ended.</summary>
    public bool CanFire() => !Burst.IsContinuous || Effects.HasRotatingBarrels || Burst.MinSeconds <= 0 || !Burst.IsRunning;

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
        Effects.SlowDownBarrels(Reload.NextShotTime);
        if (!IsFiredLocally)
        {
            // Other clients don't report when a bot releases the trigger, or when a player leaves the battle while firing.
            if (Sounds.IsContinuous && Clock.Now > Reload.LastShotTime + 2 * Reload.ShotIntervalSeconds) StopFiringEffect();
            return;
        }
        if (IsFiring && !CanShoot) StopFire();
        if (_isPressedEarly && Clock.Now >= ReadyTime) FireEarlyPress();
        if (IsFiring)
        {
            Effects.RepeatMuzzleFlash();
            FireShell();
        }
        else if (Burst.CanEnd) Burst.End(Reload.NextShotTime);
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

    /// <summary>Records a shot of the first barrel, which may begin a burst.</summary>
    protected void RecordShot()
    {
        Reload.RecordShot(ReadyTime);
        if (Burst.IsRunning) return;
        Burst.Start(Reload.LastShotTime);
        BurstReticle?.Spread.StartBurst(Clock.Now); // the reticle opens with the first shot, not when the trigger is pressed
    }

    /// <summary>Lets the weapon reload after a shot. Burst weapons only reload after a few seconds of firing.</summary>
    /// <param name="shotTime">Time at which the shell was fired.</param>
    protected void Load(double shotTime)
    {
        if (!Burst.IsContinuous) Reload.StartReloading(shotTime);
        else
        {
            if (!IsFiredLocally || !Burst.TakeShot(Reload.ShotIntervalSeconds)) return;
            StartReloading(shotTime);
            tankController?.tankNetwork?.SendEventShellReloading(barrel.barrelIndex);
        }
        Sounds.PlayReloadLater();
    }

    private void StartReloading(double startTime)
    {
        Burst.Reload();
        Reload.StartReloading(startTime);
    }

    /// <summary>Passes this weapon's settings to the reticle.</summary>
    private void ApplyReticleSettings() =>
        BurstReticle?.AdaptTo(barrel.barrelIndex, stretchingReticleSettings, Burst.MaxSeconds, Burst.IsContinuous);

    protected virtual void OpenReticle(GunSightIndicator reticle) => reticle.OpenAfterShot();

    /// <summary>Plays the effects and the sound of a shot from one barrel. Does nothing if the vehicle is hidden.</summary>
    protected void PlayShotEffects(Barrel firingBarrel)
    {
        if (Reticle is { } reticle) OpenReticle(reticle);
        if (!Node.IsLive) return;
        Effects.PlayShot(firingBarrel);
        Sounds.PlayShot();
    }

    /// <summary>Called when the trigger is released.</summary>
    protected virtual void StopFiringEffect() => Sounds.Stop();
}
