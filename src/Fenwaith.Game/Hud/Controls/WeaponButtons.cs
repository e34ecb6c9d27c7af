namespace Fenwaith.Game;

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

/// <summary>Fills a button's gauge to show a charge level.</summary>
public sealed class ButtonIndicator : Component
{
    public required Gauge Indicator { get; init; }

    public void Setup(float fill) => Indicator.Fill = fill;
}
