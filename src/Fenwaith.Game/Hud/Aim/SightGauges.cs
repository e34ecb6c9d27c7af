namespace Fenwaith.Game;

/// <summary>Shows on a gun sight how far the weapons have reloaded.</summary>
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

/// <summary>Shows on a gun sight how many shots of a burst are left. It's only visible for vehicles that fire bursts.</summary>
public sealed class BurstDisplay
{
    public required Gauge RemainingShots { get; init; }

    /// <summary>The background of <see cref="RemainingShots"/>. Its length shows the number of shots in a complete burst.</summary>
    public required Gauge AllShots { get; init; }
    public required int ShotsPerGauge { get; init; }

    public void Setup(VehicleStats stats)
    {
        AllShots.Fill = RemainingShots.Fill = (float)stats.ShotsPerBurst / ShotsPerGauge;
        AllShots.IsOn = RemainingShots.IsOn = stats.HasBursts;
    }

    public void Show(VehicleController vehicle)
    {
        if (!vehicle.Stats.HasBursts) return;
        // Once the gun has reloaded, the next shot starts a new burst.
        var isReady = ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) == 1;
        var shotsLeft = isReady ? vehicle.Stats.ShotsPerBurst : vehicle.Stats.ShotsPerBurst - vehicle.Weapons.ActiveShot;
        RemainingShots.Fill = (float)shotsLeft / ShotsPerGauge;
    }
}

/// <summary>Shows the vehicle's hit points and speed on a gun sight.</summary>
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
