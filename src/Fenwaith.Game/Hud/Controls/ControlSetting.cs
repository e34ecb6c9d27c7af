namespace Fenwaith.Game;

/// <summary>The position of one touch control in the player's settings.</summary>
public sealed record ControlSetting(
    ReferencePosition Default, Func<UserSettings, ReferencePosition> Get, Action<UserSettings, ReferencePosition> Set)
{
    public static readonly ControlSetting Joystick = new(
        new(UserSettings.JoystickXDefault, UserSettings.JoystickYDefault),
        static settings => new(settings.JoystickX, settings.JoystickY),
        static (settings, position) => (settings.JoystickX, settings.JoystickY) = (position.X, position.Y));

    public static readonly ControlSetting Fire = new(
        new(UserSettings.FireXDefault, UserSettings.FireYDefault),
        static settings => new(settings.FireX, settings.FireY),
        static (settings, position) => (settings.FireX, settings.FireY) = (position.X, position.Y));

    public static readonly ControlSetting LightFire = new(
        new(UserSettings.FireX02Default, UserSettings.FireY02Default),
        static settings => new(settings.FireX02, settings.FireY02),
        static (settings, position) => (settings.FireX02, settings.FireY02) = (position.X, position.Y));

    public static readonly ControlSetting Rocket = new(
        new(UserSettings.FireX03Default, UserSettings.FireY03Default),
        static settings => new(settings.FireX03, settings.FireY03),
        static (settings, position) => (settings.FireX03, settings.FireY03) = (position.X, position.Y));

    public static readonly ControlSetting Shield = new(
        new(UserSettings.ShieldXDefault, UserSettings.ShieldYDefault),
        static settings => new(settings.ShieldX, settings.ShieldY),
        static (settings, position) => (settings.ShieldX, settings.ShieldY) = (position.X, position.Y));

    /// <summary>Whether the player hasn't moved any touch control. The shield button isn't checked.</summary>
    public static bool AreAllDefault(UserSettings settings) =>
        Joystick.IsDefault(settings) && Fire.IsDefault(settings) && LightFire.IsDefault(settings) && Rocket.IsDefault(settings);

    private bool IsDefault(UserSettings settings) => Get(settings) == Default;

    /// <summary>Moves the control to its position in the player's settings.</summary>
    public void Place(Node control, UserSettings settings) => Get(settings).Place(control);

    /// <summary>Saves the control's current position in the player's settings.</summary>
    public void Save(Node control, UserSettings settings) =>
        Set(settings, ReferencePosition.FromPixels(new(control.Position.X, control.Position.Y)));

    public void Reset(UserSettings settings) => Set(settings, Default);
}
