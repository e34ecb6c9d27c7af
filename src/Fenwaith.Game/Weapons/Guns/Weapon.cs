namespace Fenwaith.Game;

/// <summary>
/// A weapon on a vehicle or in the garage. While the trigger is held, the weapon fires whenever it is loaded. Most cannons reload after
/// each shell. Burst weapons fire continuously for a few seconds before they reload. If a weapon has several barrels, each shot is a
/// volley: the other barrels fire shortly after the first one. An <see cref="IGunner"/> decides whether the weapon may fire, and where its
/// shells go.
/// </summary>
public partial class Weapon : Component
{
    private IGunner? _gunner; // null until the weapon is set up

    public Weapon()
    {
        Trigger = new(this);
        Effects = new(this);
        Sounds = new(this);
    }

    public int WeaponId { get; set; }
    public WeaponType WeaponType { get; set; }
    public HubOrientation Orientation { get; set; }
    public StretchingReticleSettings ReticleSettings { get; set; } = new();

    public ShellType ShellType { get; set; }
    public ShellDamage Damage { get; set; } = new(30, 90);

    public float ShellSpeed { get; set; } = 1000; // in metres per second
    public float ShotsPerMinute { get; set; } = 1;
    public Barrel FirstBarrel { get; set; } = new();

    // On robots, the joints that turn with this weapon
    public Node? GunArmsJoint { get; set; }
    public Node? TorsoJoint { get; set; }

    public Trigger Trigger { get; }
    public ReloadTimer Reload { get; } = new();
    public BurstTimer Burst { get; } = new();
    public Volley Volley { get; } = new();
    public WeaponEffects Effects { get; }
    public WeaponSounds Sounds { get; }

    /// <summary>The vehicle that the weapon belongs to. Null in the garage, and until the weapon is set up.</summary>
    public VehicleController? Vehicle { get; private set; }

    /// <summary>Whether the weapon could fire if it were loaded. False after the battle, or if the vehicle is destroyed.</summary>
    internal virtual bool MayFire => _gunner is { MayFire: true };
    protected bool CanFireNow => MayFire && Clock.Now >= ReadyTime;

    /// <summary>Whether the trigger can be pulled again. Some weapons have to end their current burst first.</summary>
    public bool CanStartBurst
    {
        get
        {
            var isInBurst = Burst.IsContinuous && Burst.IsRunning;
            return !isInBurst || Effects.HasRotatingBarrels || Burst.MinSeconds <= 0;
        }
    }

    /// <summary>Time at which the weapon is loaded again.</summary>
    internal double ReadyTime => Reload.GetReadyTime(Volley.Seconds);

    private bool IsFiredLocally => _gunner is { IsLocal: true };

    /// <summary>The reticle on the screen, if this is the player's own weapon.</summary>
    internal Reticle? Reticle => Vehicle is { IsMine: true } ? GameGuiManager.Instance?.GunSights.Reticle : null;

    /// <summary>The reticle to animate during a burst, if any.</summary>
    internal virtual Reticle? BurstReticle => Reticle;

    public virtual void ApplyStats(VehicleStats stats)
    {
        Damage = new(stats.MinShellDamage, stats.MaxShellDamage, stats.ShellDamageFactor);
        ShotsPerMinute = stats.ShotsPerMinute;
        ReticleSettings.MaxStretchingReticleSize = stats.ReticleSize;
        AdaptDelays();
    }

    /// <summary>Adapts the delays between the barrels to the rate of fire.</summary>
    public void AdaptDelays() => Volley.AdaptDelays(Weapons.Get(WeaponId).StartSettings.ShotsPerMinute, ShotsPerMinute);

    /// <summary>Prepares the weapon for a battle. Called again whenever the stats of the vehicle have changed.</summary>
    public void Setup(VehicleController vehicle)
    {
        Vehicle = vehicle;
        _gunner = new VehicleGunner(vehicle, this);
        ApplyRateOfFire();
        AdaptReticle();
    }

    /// <summary>Prepares the weapon for a demonstration in the garage, where it belongs to no vehicle.</summary>
    public void SetupInGarage()
    {
        _gunner = new GarageGunner(this);
        ApplyRateOfFire();
    }

    private protected virtual void ApplyRateOfFire()
    {
        Burst.Refill();
        if (ShotsPerMinute <= 0) Log.Error($"Divide by zero {Vehicle?.Node.Name} weapon: {Node.Name}");
        Reload.ShotIntervalSeconds = ShotsPerMinute > 0 ? 60 / ShotsPerMinute : float.PositiveInfinity;
        if (!Burst.IsContinuous) Reload.ReloadSeconds = Reload.ShotIntervalSeconds;
    }

    /// <summary>Passes this weapon's settings to the reticle.</summary>
    internal void AdaptReticle() =>
        BurstReticle?.AdaptTo(FirstBarrel.Index, ReticleSettings, Burst.MaxSeconds, Burst.IsContinuous);

    /// <summary>Numbers the barrels of this weapon, beginning with the given index.</summary>
    /// <returns>The next free index.</returns>
    public int NumberBarrels(int firstIndex)
    {
        var nextIndex = firstIndex;
        FirstBarrel.Index = nextIndex++;
        foreach (var nextBarrel in Volley.NextBarrels) nextBarrel.Index = nextIndex++;
        return nextIndex;
    }

    /// <summary>Updates the weapon in each frame, even if it is hidden, because vehicles that can't be seen still fire.</summary>
    internal virtual void Update()
    {
        Effects.UpdateBarrelRotation(Reload.NextShotTime);
        if (IsFiredLocally) Trigger.Update();
        else StopSoundAfterLastShot();
        ContinueVolley();
    }

    /// <summary>Other clients don't report when a bot releases the trigger, or when a player leaves the battle while firing.</summary>
    private void StopSoundAfterLastShot()
    {
        if (Clock.Now > Reload.LastShotTime + 2 * Reload.ShotIntervalSeconds) Sounds.Stop();
    }

    /// <summary>Fires the barrels that are due. Each shell flies to where the gun points at that moment.</summary>
    private void ContinueVolley()
    {
        if (!MayFire) Volley.Stop();
        while (Volley.TakeDueBarrel(Reload.LastShotTime) is { } shot)
        {
            if (TryAim(out var target)) FireBarrel(shot.Barrel, target, shot.DueTime);
        }
    }

    /// <summary>Fires a volley to where the weapon is aimed, if it is loaded.</summary>
    /// <returns>Whether a shell was fired.</returns>
    public virtual bool TryFire()
    {
        if (!CanFireNow || !TryAim(out var target)) return false;
        FireFirstBarrel(target);
        Volley.Start();
        return true;
    }

    /// <summary>Fires the first barrel at a point, if the weapon is loaded.</summary>
    public void FireAt(Vector3 target)
    {
        if (CanFireNow) FireFirstBarrel(new(target));
    }

    /// <summary>Replays a shot that another client has already checked and fired. Only the barrel with the given index fires.</summary>
    public void ReplayShell(int barrelIndex, Vector3 target)
    {
        if (barrelIndex == FirstBarrel.Index) FireFirstBarrel(new(target));
        foreach (var nextBarrel in Volley.NextBarrels)
            if (nextBarrel.Index == barrelIndex) FireBarrel(nextBarrel, new(target), Clock.Now);
    }

    private protected bool TryAim(out ShotTarget target)
    {
        target = default;
        return _gunner?.TryAim(out target) == true;
    }

    private void FireFirstBarrel(ShotTarget target)
    {
        RecordShot();
        FireBarrel(FirstBarrel, target, Reload.LastShotTime);
    }

    /// <summary>Records a shot of the first barrel, which may begin a burst.</summary>
    private protected void RecordShot()
    {
        Reload.RecordShot(ReadyTime);
        if (Burst.IsRunning) return;
        Burst.Start(Reload.LastShotTime);
        // The reticle opens with the first shot, not when the trigger is pressed.
        BurstReticle?.Spread.StartBurst(Clock.Now);
    }

    /// <summary>Fires one barrel, and does everything that follows a shot.</summary>
    /// <param name="shotTime">Time at which the shell is fired, and the weapon starts to reload.</param>
    private protected void FireBarrel(Barrel firingBarrel, ShotTarget target, double shotTime)
    {
        if (_gunner == null) return; // another client's shot can arrive before the weapon is set up
        _gunner.FireShells(firingBarrel, target);
        ReloadAfterShot(shotTime);
        PlayShotEffects(firingBarrel);
        _gunner.ReportShot(firingBarrel, target.Point);
    }

    /// <summary>Lets the weapon reload after a shot. Burst weapons only reload after a few seconds of firing.</summary>
    /// <param name="shotTime">Time at which the shell was fired.</param>
    private protected void ReloadAfterShot(double shotTime)
    {
        if (Burst.IsContinuous)
        {
            var isBurstOver = IsFiredLocally && Burst.TakeShot(Reload.ShotIntervalSeconds);
            if (!isBurstOver) return;
            Burst.Reload();
            Vehicle?.Network?.Calls?.SendReload(FirstBarrel.Index);
        }
        Reload.StartReloading(shotTime);
        Sounds.PlayReloadLater();
    }

    /// <summary>Opens the reticle and, unless the vehicle is hidden, plays the effects and sound of a shot.</summary>
    private protected void PlayShotEffects(Barrel firingBarrel)
    {
        if (Reticle is { } reticle) OpenReticle(reticle);
        if (!Node.IsLive) return;
        Effects.PlayShot(firingBarrel);
        Sounds.PlayShot();
    }

    private protected virtual void OpenReticle(Reticle reticle) => reticle.WidenAfterShot();

    /// <summary>Called when another client reports that this burst weapon reloads.</summary>
    public void OnRemoteReload()
    {
        if (!Node.IsLive) return;
        Trigger.Release();
        Burst.Reload();
        Reload.StartReloading(Clock.Now);
    }
}
