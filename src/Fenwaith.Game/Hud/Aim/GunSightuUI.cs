namespace Fenwaith.Game;

/// <summary>
/// The gun sight at the centre of the screen. The player's vehicle has two of them: one for the normal view and one for the sniper view.
/// Widgets that a gun sight doesn't have are null.
/// </summary>
public sealed class GunSightuUI : Component
{
    private const string SpeedUnit = " kph";

    private VehicleController? _vehicle;
    private Color _normalCenterColor;

    // The displayed values. Null if they have to be refreshed.
    private int? _shownHitPoints, _shownSpeed, _shownReloadTenths;

    /// <summary>The node whose centre is the point at which the vehicle aims.</summary>
    public required Node GunSight { get; init; }
    public Widget? CenterGunsight { get; init; }
    public Color CenterGunsightActiveColor { get; init; } = Color.White;

    /// <summary>Reload gauges, one for each weapon of the vehicle, three at most.</summary>
    public IReadOnlyList<Gauge> reloadTimeIndicator { get; init; } = [];
    public Color colorEmpty { get; init; } = Color.White;
    public Color colorFull { get; init; } = Color.White;
    public Label? reloadTime { get; init; }

    /// <summary>
    /// Shows how many shots of a burst are left, for vehicles that fire bursts. The gauge is full when <see cref="ShotsInSprite"/> shots
    /// are left.
    /// </summary>
    public Gauge? BurstFull { get; init; }

    /// <summary>The background of <see cref="BurstFull"/>. Its length shows the number of shots in a complete burst.</summary>
    public Gauge? BurstEmpty { get; init; }
    public int ShotsInSprite { get; init; } = 6;

    public IReadOnlyList<Gauge> HpIndicator { get; init; } = [];
    public Color HPcolorEmpty { get; init; } = Color.White;
    public Color HPcolorMedium { get; init; } = Color.White;
    public Color HPcolorFull { get; init; } = Color.White;
    public Label? tankHP { get; init; }
    public Label? speed { get; init; }

    public bool IsActive => Node.IsOn;

    public override void OnCreated()
    {
        if (CenterGunsight != null) _normalCenterColor = CenterGunsight.Color;
    }

    public void Setup(VehicleController vehicle)
    {
        _vehicle = vehicle;
        var burstLength = (float)vehicle.Stats.ShotsPerBurst / ShotsInSprite;
        foreach (var gauge in new[] { BurstFull, BurstEmpty })
        {
            gauge?.Fill = burstLength;
            gauge?.IsOn = vehicle.Stats.HasBursts;
        }
    }

    /// <summary>Makes the next update refresh the vehicle's hit points and speed, even if they haven't changed.</summary>
    public void Reset() => _shownHitPoints = _shownSpeed = null;

    public void Activate() => Node.IsOn = true;
    public void DeActivate() => Node.IsOn = false;

    /// <summary>Highlights the centre of the gun sight while an enemy is behind it.</summary>
    public void ActivateCenter() => CenterGunsight?.Color = CenterGunsightActiveColor;
    public void DeactivateCenter() => CenterGunsight?.Color = _normalCenterColor;

    public Vector3 ResolveGunSightScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(GunSight);

    /// <summary>Updates the displayed values. Must be called in every frame in which this gun sight is visible.</summary>
    public void UpdateGui()
    {
        if (_vehicle is not { } vehicle) return;
        ShowReloadTime(vehicle.Weapons.ReloadSecondsLeft);
        ShowReloadProgress(vehicle.Weapons.Hubs);
        if (vehicle.Stats.HasBursts) ShowBurst(vehicle);
        ShowHealth(vehicle);
        ShowSpeed((int)vehicle.CurrentSpeed);
    }

    private void ShowReloadTime(float remainingSeconds)
    {
        var tenths = (int)MathF.Ceiling(remainingSeconds * 10);
        if (reloadTime == null || tenths == _shownReloadTenths) return;
        _shownReloadTenths = tenths;
        reloadTime.Text = tenths == 0 ? "" : StringCache.Instance.FormatCountdown(tenths / 10f) + "s";
    }

    private void ShowReloadProgress(ImmutableArray<WeaponPoint> weaponHubs)
    {
        for (var i = 0; i < Math.Min(weaponHubs.Length, reloadTimeIndicator.Count); i++)
        {
            if (weaponHubs[i].weapon is not { } weapon) continue;
            var progress = ReloadProgress.Get(weapon);
            reloadTimeIndicator[i].Fill = progress;
            reloadTimeIndicator[i].Color = progress < 1 ? colorEmpty : colorFull;
        }
    }

    private void ShowBurst(VehicleController vehicle)
    {
        // Once the gun has reloaded, the next shot starts a new burst.
        var isReady = ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) == 1;
        var shotsLeft = isReady ? vehicle.Stats.ShotsPerBurst : vehicle.Stats.ShotsPerBurst - vehicle.Weapons.ActiveShot;
        BurstFull?.Fill = (float)shotsLeft / ShotsInSprite;
    }

    private void ShowHealth(VehicleController vehicle)
    {
        if (vehicle.CurrentHP == _shownHitPoints) return;
        _shownHitPoints = vehicle.CurrentHP;
        tankHP?.Text = string.Create(CultureInfo.InvariantCulture, $"{vehicle.CurrentHP}/{vehicle.MaxHP}");
        var healthFraction = (float)vehicle.CurrentHP / Math.Max(vehicle.MaxHP, 1);
        var color = new HealthColors(HPcolorFull, HPcolorMedium, HPcolorEmpty).Get(healthFraction);
        foreach (var bar in HpIndicator)
        {
            bar.Fill = healthFraction;
            bar.Color = color;
        }
    }

    private void ShowSpeed(int kilometresPerHour)
    {
        if (speed == null || kilometresPerHour == _shownSpeed) return;
        _shownSpeed = kilometresPerHour;
        speed.Text = StringCache.Instance.GetInt(kilometresPerHour) + SpeedUnit;
    }
}
