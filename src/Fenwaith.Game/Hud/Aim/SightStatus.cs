namespace Fenwaith.Game;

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
