namespace Fenwaith.Game;

/// <summary>The part of a gun sight that shows how many shots of a burst are left. Hidden without bursts.</summary>
public sealed class BurstDisplay
{
    public required Gauge RemainingShotsGauge { get; init; }

    /// <summary>The background of <see cref="RemainingShotsGauge"/>. It shows the shots of a complete burst.</summary>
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
