namespace Fenwaith.Game;

/// <summary>
/// The gun sight at the centre of the screen. The player's vehicle has two of them: one for the normal view and one for the sniper view.
/// Widgets that a gun sight doesn't have are null.
/// </summary>
public sealed class GunSightuUI : Component
{
    private const string SpeedUnit = " kph";
    private const float MediumHealth = 0.6f, LowHealth = 0.3f;
    private const int Unknown = -1234567;

    private VehicleController? tankCtrl;
    private GameGuiManager? _screen;
    private Color DefaultCenterColor;
    private float lastSetTankCurrHP;
    private int lastSetSpeed, _shownTenths = -1;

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
    /// Shows how many shots of a burst are left, for vehicles that fire bursts. Full at <see cref="ShotsInSprite"/> shots.
    /// </summary>
    public Gauge? BurstFull { get; init; }

    /// <summary>The background of <see cref="BurstFull"/>. It's as long as a complete burst.</summary>
    public Gauge? BurstEmpty { get; init; }
    public int ShotsInSprite { get; init; } = 6;

    /// <summary>The node whose centre is the point at which the vehicle aims.</summary>
    public required Node GunSight { get; init; }
    public Widget? CenterGunsight { get; init; }
    public bool IsActive => Node.IsOn;

    public override void Created()
    {
        if (CenterGunsight != null) DefaultCenterColor = CenterGunsight.Color;
    }

    public void Setup(VehicleController playerControler)
    {
        tankCtrl = playerControler;
        _screen = GameGuiManager.Instance;
        if (BurstFull == null || BurstEmpty == null) return;
        BurstFull.Fill = BurstEmpty.Fill = (float)playerControler.numberOfShotsInBurst / ShotsInSprite;
        BurstFull.IsOn = BurstEmpty.IsOn = playerControler.EnableBurstFire;
        if (playerControler.EnableBurstFire) playerControler.ActiveShot = playerControler.numberOfShotsInBurst;
    }

    /// <summary>Makes the next update refresh all displayed values, even if they haven't changed.</summary>
    public void Reset() => lastSetTankCurrHP = lastSetSpeed = Unknown;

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
    private void UpdateReload(VehicleController tank)
    {
        var tenths = (int)MathF.Ceiling(tank.GetProjectileReloadTimeRemaining() * 10);
        if (reloadTime != null && tenths != _shownTenths)
        {
            _shownTenths = tenths;
            reloadTime.Text = tenths == 0 ? "" : StringCache.Instance.GetTenths(tenths / 10f) + "s";
        }
        float? guns = null, rockets = null;
        for (var i = 0; i < tank.WeaponHubs.Length; i++)
        {
            if (tank.WeaponHubs[i].weapon is not { } weapon) continue;
            var share = LoadedShare(weapon);
            if (tank.WeaponHubs[i].weaponType == WeaponType.rocket) rockets = Math.Max(rockets ?? 0, share);
            else guns = Math.Max(guns ?? 0, share);
            if (i >= reloadTimeIndicator.Count) continue;
            reloadTimeIndicator[i].Fill = share;
            reloadTimeIndicator[i].Color = share < 1 ? colorEmpty : colorFull;
        }
        if (guns == 1) tank.ActiveShot = 0; // the next shot starts a new burst
        // A button fires all weapons of its type, so it shows the one that will be ready first.
        if (guns is { } gun) _screen?.gameHudController.UpdateFireButtonIndicator((int)WeaponType.light, gun);
        if (rockets is { } rocket) _screen?.gameHudController.UpdateFireButtonIndicator((int)WeaponType.rocket, rocket);
    }

    /// <summary>
    /// Returns a weapon's reload progress from 0 to 1. While it fires a burst, this is the fraction of the burst that's left.
    /// </summary>
    private static float LoadedShare(Weapon weapon)
    {
        var remaining = weapon.GetReloadTimeRemaining();
        var whole = weapon.GetReloadTime();
        if (remaining > 0 && whole > 0) return 1 - remaining / whole;
        var burst = weapon.GetRemainingTimeToContinuousFire();
        return burst < 0 || weapon.BurstFireDuration <= 0 ? 1 : burst / weapon.BurstFireDuration;
    }

    private void UpdateHealth(VehicleController tank)
    {
        if (tank.CurrentHP == lastSetTankCurrHP) return;
        lastSetTankCurrHP = tank.CurrentHP;
        tankHP?.Text = string.Create(CultureInfo.InvariantCulture, $"{tank.CurrentHP}/{tank.MaxHP}");
        var share = (float)tank.CurrentHP / Math.Max(tank.MaxHP, 1);
        var color = share switch
        {
            > MediumHealth => HPcolorFull,
            > LowHealth => HPcolorMedium,
            _ => HPcolorEmpty,
        };
        foreach (var bar in HpIndicator)
        {
            bar.Fill = share;
            bar.Color = color;
        }
    }

    private void UpdateSpeed(VehicleController tank)
    {
        _screen?.SetSpeedAspectGunSinghtIndicator(tank.CurrentSpeed / Math.Max(tank.maxSpeed, 1));
        var now = (int)tank.CurrentSpeed;
        if (speed == null || now == lastSetSpeed) return;
        lastSetSpeed = now;
        speed.Text = StringCache.Instance.GetInt(now) + SpeedUnit;
    }
}
