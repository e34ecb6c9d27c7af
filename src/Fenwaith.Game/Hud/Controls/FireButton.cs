namespace Fenwaith.Game;

/// <summary>The fire buttons, with the reload progress. While they are visible, keys fire too.</summary>
public sealed partial class FireButton : Component
{
    private readonly FiringKeys _keys = new(UserSettings.Instance.ControllerButtons);
    private GameManager? _battle;

    public required PlayerCommands Commands { get; init; }
    public required RocketCounter Rockets { get; init; }
    public required Gauge GunGauge { get; init; }
    public required Gauge RocketGauge { get; init; }
    public required Node LightFireButton { get; init; }
    public required Node RocketFireButton { get; init; }

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        HideUnneededButtons();
    }

    /// <summary>Hides the fire buttons that the vehicle doesn't need. Called again once it has its weapons.</summary>
    public void HideUnneededButtons()
    {
        LightFireButton.IsOn = false; // the large fire button fires all guns
        var ownVehicle = _battle?.Vehicles.Own;
        if (ownVehicle?.Weapons.HasType(WeaponType.rocket) == false) RocketFireButton.IsOn = false;
    }

    /// <summary>Shows how far the weapons have reloaded. Of several, a button shows the one that's ready first.</summary>
    public void ShowReloadProgress(VehicleController vehicle)
    {
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) is { } gunProgress) GunGauge.Fill = gunProgress;
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: true) is { } rocketProgress) ShowRocketProgress(rocketProgress);
    }

    private void ShowRocketProgress(float progress) => RocketGauge.Fill = Rockets.IsEmpty ? 0 : progress;

    public override void OnFrame() => _keys.Update(Commands);
}
