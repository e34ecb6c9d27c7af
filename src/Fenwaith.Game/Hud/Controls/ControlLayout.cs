namespace Fenwaith.Game;

/// <summary>
/// Where the controls for fingers stand. Places are kept as on a screen of 1600 by 900, counted from its middle. On any other screen a
/// control keeps its distance to the nearest corner.
/// </summary>
public static class ControlLayout
{
    private static readonly Vector2 _usualScreen = new(1600, 900);

    private static UserSettings Settings => UserSettings.Instance;

    /// <summary>Whether the player has moved any of them.</summary>
    public static bool IsOwn =>
        (Settings.JoystickX, Settings.JoystickY, Settings.FireX, Settings.FireY) != (UserSettings.JoystickXDefault, UserSettings.JoystickYDefault, UserSettings.FireXDefault, UserSettings.FireYDefault)
        || (Settings.FireX03, Settings.FireY03, Settings.ShieldX, Settings.ShieldY) != (UserSettings.FireX03Default, UserSettings.FireY03Default, UserSettings.ShieldXDefault, UserSettings.ShieldYDefault);

    /// <summary>Puts the controls where the player has them.</summary>
    public static void Show(Node joystick, Node fire, Node rockets, Node shield)
    {
        Put(joystick, Settings.JoystickX, Settings.JoystickY);
        Put(fire, Settings.FireX, Settings.FireY);
        Put(rockets, Settings.FireX03, Settings.FireY03);
        Put(shield, Settings.ShieldX, Settings.ShieldY);
    }

    /// <summary>Keeps the places in which they stand now.</summary>
    public static void Keep(Node joystick, Node fire, Node rockets, Node shield)
    {
        (Settings.JoystickX, Settings.JoystickY) = PlaceOf(joystick);
        (Settings.FireX, Settings.FireY) = PlaceOf(fire);
        (Settings.FireX03, Settings.FireY03) = PlaceOf(rockets);
        (Settings.ShieldX, Settings.ShieldY) = PlaceOf(shield);
    }

    public static void Reset()
    {
        (Settings.JoystickX, Settings.JoystickY) = (UserSettings.JoystickXDefault, UserSettings.JoystickYDefault);
        (Settings.FireX, Settings.FireY) = (UserSettings.FireXDefault, UserSettings.FireYDefault);
        (Settings.FireX03, Settings.FireY03) = (UserSettings.FireX03Default, UserSettings.FireY03Default);
        (Settings.ShieldX, Settings.ShieldY) = (UserSettings.ShieldXDefault, UserSettings.ShieldYDefault);
    }

    private static void Put(Node control, int x, int y)
    {
        var (area, corner) = (control.Area, new Vector2(x < 0 ? 0 : 1, y < 0 ? 0 : 1));
        (area.Pivot, area.AnchorLow, area.AnchorHigh) = (new(0.5f), corner, corner);
        area.OffsetLow = new Vector2(x, y) - (corner - new Vector2(0.5f)) * _usualScreen;
    }

    private static (int X, int Y) PlaceOf(Node control)
    {
        var (screen, pixel) = (new Vector2(Screen.Width, Screen.Height), new Vector2(control.Position.X, control.Position.Y));
        var corner = new Vector2(pixel.X < screen.X / 2 ? 0 : 1, pixel.Y < screen.Y / 2 ? 0 : 1);
        var place = pixel - corner * screen + (corner - new Vector2(0.5f)) * _usualScreen;
        return ((int)place.X, (int)place.Y);
    }
}
