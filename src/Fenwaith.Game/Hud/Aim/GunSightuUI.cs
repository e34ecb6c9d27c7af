namespace Fenwaith.Game;

/// <summary>
/// The gun sight at the centre of the screen. The player's vehicle has two of them: one for the normal view and one for the sniper view.
/// Widgets that a gun sight doesn't have are null.
/// </summary>
public sealed class GunSightuUI : Component
{
    private const string SpeedUnit = " kph";
    private const float MediumHealthFraction = 0.6f, LowHealthFraction = 0.3f;

    private VehicleController? tankCtrl;
    private GameHudController? _hud;
    private Color DefaultCenterColor;

    /// <summary>The displayed values. Null if they have to be refreshed.</summary>
    private int? lastSetTankCurrHP, lastSetSpeed, _shownReloadTenths;

    public Color colorEmpty { get; init; } = Color.White;
    public Color colorFull { get; init; } = Color.White;
    public Color HPcolorEmpty { get; init; } = Color.White;
    public Color HPcolorMedium { get; init; } = Color.White;
    public Color HPcolorFull { get; init; } = Color.White;
    public Color CenterGunsightActiveColor { get; init; } = Color.White;
    public Label? tankHP { get; init; }
    public Label? reloadTime { get; init; }
    public Label? speed { get; init; }

    /// <summary>Reload gauges, one for each weapon of the vehicle, three at most.</summary>
    public IReadOnlyList<Gauge> reloadTimeIndicator { get; init; } = [];
    public IReadOnlyList<Gauge> HpIndicator { get; init; } = [];

    /// <summary>
    /// Shows how many shots of a burst are left, for vehicles that fire bursts. The gauge is full when <see cref="ShotsInSprite"/> shots
    /// are left.
    /// </summary>
    public Gauge? BurstFull { get; init; }

    /// <summary>The background of <see cref="BurstFull"/>. Its length shows the number of shots in a complete burst.</summary>
    public Gauge? BurstEmpty { get; init; }
    public int ShotsInSprite { get; init; } = 6;

    /// <summary>The node whose centre is the point at which the vehicle aims.</summary>
    public required Node GunSight { get; init; }
    public Widget? CenterGunsight { get; init; }
    public bool IsActive => Node.IsOn;

    public override void OnCreated()
    {
        if (CenterGunsight != null) DefaultCenterColor = CenterGunsight.Color;
    }

    public void Setup(VehicleController vehicle, GameHudController hud)
    {
        tankCtrl = vehicle;
        _hud = hud;
        if (BurstFull == null || BurstEmpty == null) return;
        BurstFull.Fill = BurstEmpty.Fill = (float)vehicle.numberOfShotsInBurst / ShotsInSprite;
        BurstFull.IsOn = BurstEmpty.IsOn = vehicle.EnableBurstFire;
        if (vehicle.EnableBurstFire) vehicle.ActiveShot = vehicle.numberOfShotsInBurst;
    }

    /// <summary>Makes the next update refresh the vehicle's hit points and speed, even if they haven't changed.</summary>
    public void Reset() => lastSetTankCurrHP = lastSetSpeed = null;

    public void Activate() => Node.IsOn = true;
    public void DeActivate() => Node.IsOn = false;

    /// <summary>Highlights the centre of the gun sight while an enemy is behind it.</summary>
    public void ActivateCenter() => CenterGunsight?.Color = CenterGunsightActiveColor;
    public void DeactivateCenter() => CenterGunsight?.Color = DefaultCenterColor;

    public Vector3 ResolveGunSightScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(GunSight);

    /// <summary>Updates the displayed values. Must be called in every frame in which this gun sight is visible.</summary>
    public void UpdateGui()
    {
        if (tankCtrl == null) return;
        UpdateReload(tankCtrl);
        UpdateHealth(tankCtrl);
        UpdateSpeed(tankCtrl);
        if (tankCtrl.EnableBurstFire) BurstFull?.Fill = (float)(tankCtrl.numberOfShotsInBurst - tankCtrl.ActiveShot) / ShotsInSprite;
    }

    /// <summary>Shows the reload progress of the weapons on the gun sight and on the fire buttons.</summary>
    private void UpdateReload(VehicleController vehicle)
    {
        var tenths = (int)MathF.Ceiling(vehicle.GetProjectileReloadTimeRemaining() * 10);
        if (reloadTime != null && tenths != _shownReloadTenths)
        {
            _shownReloadTenths = tenths;
            reloadTime.Text = tenths == 0 ? "" : StringCache.Instance.FormatCountdown(tenths / 10f) + "s";
        }
        float? gunProgress = null, rocketProgress = null;
        for (var i = 0; i < vehicle.WeaponHubs.Length; i++)
        {
            if (vehicle.WeaponHubs[i].weapon is not { } weapon) continue;
            var progress = GetReloadProgress(weapon);
            if (vehicle.WeaponHubs[i].weaponType == WeaponType.rocket) rocketProgress = Math.Max(rocketProgress ?? 0, progress);
            else gunProgress = Math.Max(gunProgress ?? 0, progress);
            if (i >= reloadTimeIndicator.Count) continue;
            reloadTimeIndicator[i].Fill = progress;
            reloadTimeIndicator[i].Color = progress < 1 ? colorEmpty : colorFull;
        }
        if (gunProgress == 1) vehicle.ActiveShot = 0; // the next shot starts a new burst
        // A button fires all weapons of its type, so it shows the one that will be ready first.
        if (gunProgress is { } gunFill) _hud?.UpdateFireButtonIndicator((int)WeaponType.light, gunFill);
        if (rocketProgress is { } rocketFill) _hud?.UpdateFireButtonIndicator((int)WeaponType.rocket, rocketFill);
    }

    /// <summary>
    /// Returns a weapon's reload progress from 0 to 1. While it fires a burst, this is the fraction of the burst that's left.
    /// </summary>
    private static float GetReloadProgress(Weapon weapon)
    {
        var remainingTime = weapon.GetReloadTimeRemaining();
        var reloadTime = weapon.GetReloadTime();
        if (remainingTime > 0 && reloadTime > 0) return 1 - remainingTime / reloadTime;
        var remainingBurstTime = weapon.GetRemainingTimeToContinuousFire();
        return remainingBurstTime < 0 || weapon.BurstFireDuration <= 0 ? 1 : remainingBurstTime / weapon.BurstFireDuration;
    }

    private void UpdateHealth(VehicleController vehicle)
    {
        if (vehicle.CurrentHP == lastSetTankCurrHP) return;
        lastSetTankCurrHP = vehicle.CurrentHP;
        tankHP?.Text = string.Create(CultureInfo.InvariantCulture, $"{vehicle.CurrentHP}/{vehicle.MaxHP}");
        var healthFraction = (float)vehicle.CurrentHP / Math.Max(vehicle.MaxHP, 1);
        var color = healthFraction switch
        {
            > MediumHealthFraction => HPcolorFull,
            > LowHealthFraction => HPcolorMedium,
            _ => HPcolorEmpty,
        };
        foreach (var bar in HpIndicator)
        {
            bar.Fill = healthFraction;
            bar.Color = color;
        }
    }

    private void UpdateSpeed(VehicleController vehicle)
    {
        _hud?.gunSightIndicator?.SetSpeedAspect(vehicle.CurrentSpeed / Math.Max(vehicle.maxSpeed, 1));
        var currentSpeed = (int)vehicle.CurrentSpeed;
        if (speed == null || currentSpeed == lastSetSpeed) return;
        lastSetSpeed = currentSpeed;
        speed.Text = StringCache.Instance.GetInt(currentSpeed) + SpeedUnit;
    }
}
