namespace Fenwaith.Game;

/// <summary>Shows the name, speed and hit points of the player's vehicle, and warnings about its state.</summary>
public sealed class OwnVehiclePanel : Component
{
    // The speed is only shown after this time in motion, because robots that turn against an obstacle keep stopping.
    private const float MinMovingSeconds = 0.15f;
    private const string MaxHealthColor = "#B4C0D0";

    private VehicleController? _vehicle;
    private int? _shownSpeed, _shownHealth; // the values on the labels. Null if the labels still show another vehicle
    private double _lastStandstillTime;

    public required Label NameLabel { get; init; }
    public required TierView Tier { get; init; }
    public required Label SpeedLabel { get; init; }
    public required Label HealthLabel { get; init; }
    public required HitPointBar HealthBar { get; init; }
    public required HealthColors HealthColors { get; init; }
    public required Node BurningIcon { get; init; }
    public required Node LavaIcon { get; init; }
    public required Node ShieldIcon { get; init; }

    /// <summary>Red shade at the edges of the screen, which is shown when few hit points are left.</summary>
    public required Node LowHealthVignette { get; init; }

    public override void OnCreated() => ShowWarnings(); // hides them all, because there is no vehicle yet

    public void SetVehicle(VehicleController vehicle)
    {
        _vehicle = vehicle;
        _shownHealth = _shownSpeed = null;
        Node.IsOn = true;
        NameLabel.Text = Tanks.GetName(vehicle.TankId).ToUpperInvariant();
        Tier.Show(Tanks.GetTier(vehicle.TankId));
    }

    public override void OnFrame()
    {
        if (_vehicle.OrNull() is not { } vehicle) return;
        ShowHealth(vehicle);
        ShowSpeed((int)vehicle.CurrentSpeed);
        ShowWarnings();
    }

    public void Hide()
    {
        Node.IsOn = false;
        LowHealthVignette.IsOn = false;
    }

    private void ShowHealth(VehicleController vehicle)
    {
        if (vehicle.Health.Current == _shownHealth) return;
        _shownHealth = vehicle.Health.Current;
        HealthBar.Show(vehicle, HealthColors.Get(vehicle.Health.Fraction));
        HealthLabel.Text = string.Create(
            CultureInfo.InvariantCulture, $"<b>{vehicle.Health.Current}</b> <color={MaxHealthColor}>/ {vehicle.Health.Maximum}</color>");
    }

    private void ShowSpeed(int speed)
    {
        if (speed == 0) _lastStandstillTime = Clock.Now;
        else if (Clock.Now < _lastStandstillTime + MinMovingSeconds) speed = 0;
        if (speed == _shownSpeed) return;
        _shownSpeed = speed;
        SpeedLabel.Text = StringCache.Instance.GetInt(speed);
    }

    private void ShowWarnings()
    {
        var livingVehicle = _vehicle is { IsDestroyed: false } ? _vehicle : null;
        BurningIcon.IsOn = livingVehicle is { EngineFire.IsBurning: true };
        LavaIcon.IsOn = livingVehicle is { HazardDamage: not null };
        ShieldIcon.IsOn = livingVehicle is { EnergyShield.IsRaised: true };
        LowHealthVignette.IsOn = livingVehicle != null && livingVehicle.Health.Fraction <= HealthColors.LowFraction;
    }
}
