namespace Fenwaith.Game;

/// <summary>Shows the reload progress on the fire buttons. While they are visible, the player can also fire with keys.</summary>
public sealed partial class FireButton : Component
{
    private readonly FiringKeys _keys = new();

    public required PlayerCommands Commands { get; init; }
    public required RocketCounter Rockets { get; init; }
    public required Gauge GunGauge { get; init; }
    public required Gauge RocketGauge { get; init; }
    public required Node LightFireButton { get; init; }
    public required Node RocketFireButton { get; init; }

    /// <summary>The HUD to which the button belongs.</summary>
    public GameHudController? gameHudCtrl => Node.Parent?.Get<GameHudController>();

    public override void OnStarted() => HideUnneededButtons();

    /// <summary>Hides the fire buttons that the player's vehicle doesn't need. Called again once the vehicle has its weapons.</summary>
    public void HideUnneededButtons()
    {
        LightFireButton.IsOn = false; // the large fire button fires all guns
        if (GameManager.Instance?.Vehicles.Own is { } ownVehicle && !ownVehicle.Weapons.HasType(WeaponType.rocket))
            RocketFireButton.IsOn = false;
    }

    /// <summary>Shows how far the weapons have reloaded. Of several weapons, a button shows the one that will be ready first.</summary>
    public void ShowReloadProgress(VehicleController vehicle)
    {
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) is { } gunProgress)
            UpdateFireButtonIndicator((int)WeaponType.light, gunProgress);
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: true) is { } rocketProgress)
            UpdateFireButtonIndicator((int)WeaponType.rocket, rocketProgress);
    }

    public void UpdateFireButtonIndicator(int weaponType, float fill)
    {
        if (weaponType != (int)WeaponType.rocket) GunGauge.Fill = fill;
        else RocketGauge.Fill = Rockets.IsEmpty ? 0 : fill;
    }

    public override void OnFrame() => _keys.Update(Commands);
}

/// <summary>Fills a button's gauge to show a charge level.</summary>
public sealed class ButtonIndicator : Component
{
    public required Gauge Indicator { get; init; }

    public void Setup(float fill) => Indicator.Fill = fill;
}

/// <summary>The buttons for the weapons, the shield and the scope of the player's vehicle.</summary>
public sealed class WeaponButtons
{
    /// <summary>The button that fires all guns. It also shows how far all weapons have reloaded.</summary>
    public required FireButton Fire { get; init; }
    public required Node Shield { get; init; }
    public required ButtonIndicator ShieldGauge { get; init; }
    public required Node Scope { get; init; }

    public void SetVisible(bool areVisible) =>
        Fire.Node.IsOn = Fire.RocketFireButton.IsOn = Shield.IsOn = Scope.IsOn = areVisible;

    /// <summary>Moves the buttons to their positions in the player's settings. Only needed on touch screens.</summary>
    public void Arrange(UserSettings settings)
    {
        ControlSetting.Fire.Place(Fire.Node, settings);
        ControlSetting.LightFire.Place(Fire.LightFireButton, settings);
        ControlSetting.Rocket.Place(Fire.RocketFireButton, settings);
        ControlSetting.Shield.Place(Shield, settings);
    }
}
