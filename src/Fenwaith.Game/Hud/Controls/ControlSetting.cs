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

/// <summary>Position relative to the centre of a 1600x900 screen. On others, the distance to the nearest corner is kept.</summary>
public readonly record struct ReferencePosition(int X, int Y)
{
    // Corners and the centre are fractions of the screen's size, from its lower left corner.
    private static readonly Vector2 _centre = new(0.5f), _referenceSize = new(1600, 900);

    public static ReferencePosition FromPixels(Vector2 position)
    {
        var nearestCorner = new Vector2(position.X < Screen.Width / 2f ? 0 : 1, position.Y < Screen.Height / 2f ? 0 : 1);
        var cornerOffset = position - nearestCorner * new Vector2(Screen.Width, Screen.Height);
        var referencePosition = cornerOffset + GetReferenceCorner(nearestCorner);
        return new(ToWholeNumber(referencePosition.X), ToWholeNumber(referencePosition.Y));

        // The conversion can turn 100 into 99.9999. Without rounding, the cast would make it 99.
        static int ToWholeNumber(float value) => (int)MathF.Round(value, 2);
    }

    public void Place(Node control)
    {
        var area = control.Area;
        var nearestCorner = new Vector2(X < 0 ? 0 : 1, Y < 0 ? 0 : 1);
        area.Pivot = _centre;
        area.AnchorLow = nearestCorner;
        area.AnchorHigh = nearestCorner;
        area.OffsetLow = new Vector2(X, Y) - GetReferenceCorner(nearestCorner);
    }

    /// <summary>Returns the position of a corner of the reference screen, relative to its centre.</summary>
    private static Vector2 GetReferenceCorner(Vector2 corner) => (corner - _centre) * _referenceSize;
}
