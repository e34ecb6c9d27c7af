namespace Fenwaith.Game;

/// <summary>The setting for the position of one touch control, stored in the profile with two keys.</summary>
public sealed record ControlSetting(string KeyX, string KeyY, ReferencePosition Default)
{
    private const int MaxX = 800, MaxY = 450; // beyond these coordinates, a control would be off the screen

    public static readonly ControlSetting
        Joystick = new(ProfileKeys.JoystickX, ProfileKeys.JoystickY, new(UserSettings.JoystickXDefault, UserSettings.JoystickYDefault)),
        Fire = new(ProfileKeys.FireX, ProfileKeys.FireY, new(UserSettings.FireXDefault, UserSettings.FireYDefault)),
        LightFire = new(ProfileKeys.LightFireX, ProfileKeys.LightFireY, new(UserSettings.FireX02Default, UserSettings.FireY02Default)),
        Rocket = new(ProfileKeys.RocketX, ProfileKeys.RocketY, new(UserSettings.FireX03Default, UserSettings.FireY03Default)),
        Shield = new(ProfileKeys.ShieldX, ProfileKeys.ShieldY, new(UserSettings.ShieldXDefault, UserSettings.ShieldYDefault));

    /// <summary>Whether the player hasn't moved any touch control. The shield button isn't checked.</summary>
    public static bool AreAllDefault(UserSettings settings) =>
        Joystick.IsDefault(settings) && Fire.IsDefault(settings) && LightFire.IsDefault(settings) && Rocket.IsDefault(settings);

    private bool IsDefault(UserSettings settings) => Get(settings) == Default;

    public ReferencePosition Get(UserSettings settings)
    {
        var store = settings.Store;
        return new(store.ReadInt(KeyX, Default.X, -MaxX, MaxX), store.ReadInt(KeyY, Default.Y, -MaxY, MaxY));
    }

    private void Set(UserSettings settings, ReferencePosition position)
    {
        settings.Store.WriteInt(KeyX, position.X);
        settings.Store.WriteInt(KeyY, position.Y);
    }

    public void Place(Node control, UserSettings settings) => Get(settings).Place(control);

    public void Save(Node control, UserSettings settings) =>
        Set(settings, ReferencePosition.FromPixels(new(control.Position.X, control.Position.Y)));

    public void Reset(UserSettings settings) => Set(settings, Default);
}
