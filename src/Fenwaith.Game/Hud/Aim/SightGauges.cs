namespace Fenwaith.Game;

/// <summary>The part of a gun sight that shows how far the weapons have reloaded.</summary>
public sealed class ReloadDisplay
{
    private int? _shownTenths;

    /// <summary>One gauge for each weapon of the vehicle, three at most.</summary>
    public required IReadOnlyList<Gauge> Gauges { get; init; }
    public required Color LoadingColor { get; init; }
    public required Color ReadyColor { get; init; }

    /// <summary>Shows the seconds until the next shot. Null for sights without this number.</summary>
    public Label? TimeLabel { get; init; }

    public void Show(VehicleWeapons weapons)
    {
        ShowTime(weapons.ReloadSecondsLeft);
        for (var i = 0; i < Math.Min(weapons.Mounts.Length, Gauges.Count); i++)
        {
            if (weapons.Mounts[i].Weapon is not { } weapon) continue;
            var progress = ReloadProgress.Get(weapon);
            Gauges[i].Fill = progress;
            Gauges[i].Color = progress < 1 ? LoadingColor : ReadyColor;
        }
    }

    private void ShowTime(float remainingSeconds)
    {
        var tenths = (int)MathF.Ceiling(remainingSeconds * 10);
        if (TimeLabel == null || tenths == _shownTenths) return;
        _shownTenths = tenths;
        TimeLabel.Text = tenths == 0 ? "" : StringCache.Instance.FormatCountdown(tenths / 10f) + "s";
    }
}

/// <summary>The part of a gun sight that shows how many shots of a burst are left. Vehicles that don't fire bursts don't have it.</summary>
public sealed class BurstDisplay
{
    public required Gauge RemainingShotsGauge { get; init; }

    /// <summary>The background of <see cref="RemainingShotsGauge"/>. Its length shows the number of shots in a complete burst.</summary>
    public required Gauge AllShotsGauge { get; init; }
    public required int GaugeCapacity { get; init; }

    /// <summary>Shows a complete burst of the player's vehicle.</summary>
    public void ShowBurstSize(VehicleStats stats)
    {
        AllShotsGauge.Fill = RemainingShotsGauge.Fill = (float)stats.ShotsPerBurst / GaugeCapacity;
        AllShotsGauge.IsOn = RemainingShotsGauge.IsOn = stats.HasBursts;
    }

    public void Show(VehicleController vehicle)
    {
        if (!vehicle.Stats.HasBursts) return;
        // Once a gun has reloaded, the next shot starts a new burst.
        var hasReloaded = ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) == 1;
        var firedShots = hasReloaded ? 0 : vehicle.Weapons.ActiveShot;
        RemainingShotsGauge.Fill = (float)(vehicle.Stats.ShotsPerBurst - firedShots) / GaugeCapacity;
    }
}

/// <summary>The part of a gun sight that shows the vehicle's hit points and speed.</summary>
public sealed class SightStatus
{
    private const string SpeedUnit = " kph";

    // The displayed values. Null if they have to be refreshed.
    private int? _shownHitPoints, _shownSpeed;

    public required Label HealthLabel { get; init; }
    public required IReadOnlyList<Gauge> HealthGauges { get; init; }
    public required HealthColors HealthColors { get; init; }
    public required Label SpeedLabel { get; init; }

    /// <summary>Makes the next update refresh the values, even if they haven't changed.</summary>
    public void Reset() => _shownHitPoints = _shownSpeed = null;

    public void Show(VehicleController vehicle)
    {
        if (vehicle.Health.Current != _shownHitPoints) ShowHealth(vehicle.Health.Current, vehicle.Health.Maximum);
        var speed = (int)vehicle.CurrentSpeed;
        if (speed == _shownSpeed) return;
        _shownSpeed = speed;
        SpeedLabel.Text = StringCache.Instance.GetInt(speed) + SpeedUnit;
    }

    private void ShowHealth(int hitPoints, int maxHitPoints)
    {
        _shownHitPoints = hitPoints;
        HealthLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{hitPoints}/{maxHitPoints}");
        var healthFraction = (float)hitPoints / Math.Max(maxHitPoints, 1);
        foreach (var gauge in HealthGauges)
        {
            gauge.Fill = healthFraction;
            gauge.Color = HealthColors.Get(healthFraction);
        }
    }
}
