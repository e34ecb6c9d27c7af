namespace Fenwaith.Game;

/// <summary>
/// Positions of the touch controls. They are stored for a screen of 1600 by 900 pixels, relative to its centre. On other screens, each
/// control keeps its distance to the nearest corner.
/// </summary>
public static class ControlLayout
{
    private static readonly Vector2 _referenceScreen = new(1600, 900), _middle = new(0.5f);

    private static UserSettings Settings => UserSettings.Instance;

    /// <summary>Whether all touch controls are in their default positions. The shield button isn't checked.</summary>
    public static bool IsDefault =>
        (Settings.JoystickX, Settings.JoystickY) == (UserSettings.JoystickXDefault, UserSettings.JoystickYDefault) &&
        (Settings.FireX, Settings.FireY) == (UserSettings.FireXDefault, UserSettings.FireYDefault) &&
        (Settings.FireX02, Settings.FireY02) == (UserSettings.FireX02Default, UserSettings.FireY02Default) &&
        (Settings.FireX03, Settings.FireY03) == (UserSettings.FireX03Default, UserSettings.FireY03Default);

    /// <summary>Moves the touch controls to the positions in the player's settings.</summary>
    public static void Show(Node joystick, Node fire, Node lightFire, Node rockets, Node shield)
    {
        SetPosition(joystick, Settings.JoystickX, Settings.JoystickY);
        SetPosition(fire, Settings.FireX, Settings.FireY);
        SetPosition(lightFire, Settings.FireX02, Settings.FireY02);
        SetPosition(rockets, Settings.FireX03, Settings.FireY03);
        SetPosition(shield, Settings.ShieldX, Settings.ShieldY);
    }

    /// <summary>Restores the default positions of the touch controls.</summary>
    public static void Reset()
    {
        (Settings.JoystickX, Settings.JoystickY) = (UserSettings.JoystickXDefault, UserSettings.JoystickYDefault);
        (Settings.FireX, Settings.FireY) = (UserSettings.FireXDefault, UserSettings.FireYDefault);
        (Settings.FireX02, Settings.FireY02) = (UserSettings.FireX02Default, UserSettings.FireY02Default);
        (Settings.FireX03, Settings.FireY03) = (UserSettings.FireX03Default, UserSettings.FireY03Default);
        (Settings.ShieldX, Settings.ShieldY) = (UserSettings.ShieldXDefault, UserSettings.ShieldYDefault);
    }

    /// <summary>Saves the current positions of the touch controls in the player's settings.</summary>
    public static void Save(Node joystick, Node fire, Node lightFire, Node rockets, Node shield)
    {
        (Settings.JoystickX, Settings.JoystickY) = ToReferencePosition(joystick.Position);
        (Settings.FireX, Settings.FireY) = ToReferencePosition(fire.Position);
        if (lightFire.IsOn) (Settings.FireX02, Settings.FireY02) = ToReferencePosition(lightFire.Position);
        (Settings.FireX03, Settings.FireY03) = ToReferencePosition(rockets.Position);
        (Settings.ShieldX, Settings.ShieldY) = ToReferencePosition(shield.Position);
    }

    /// <param name="to">New position of the control's centre, in pixels.</param>
    public static void Move(Node control, Vector2 to)
    {
        var (x, y) = ToReferencePosition(new(to, 0));
        SetPosition(control, x, y);
    }

    private static void SetPosition(Node control, int x, int y)
    {
        var area = control.Area;
        var corner = new Vector2(x < 0 ? 0 : 1, y < 0 ? 0 : 1);
        area.Pivot = _middle;
        area.AnchorLow = corner;
        area.AnchorHigh = corner;
        area.OffsetLow = new Vector2(x, y) - (corner - _middle) * _referenceScreen;
    }

    private static (int X, int Y) ToReferencePosition(Vector3 pixel)
    {
        var at = new Vector2(pixel.X, pixel.Y);
        var screen = new Vector2(Screen.Width, Screen.Height);
        var corner = new Vector2(at.X < screen.X / 2 ? 0 : 1, at.Y < screen.Y / 2 ? 0 : 1);
        var place = at - corner * screen + (corner - _middle) * _referenceScreen;
        return (Whole(place.X), Whole(place.Y));

        // Rounds first: a control that wasn't moved returns a slightly different number, but must keep its position. Then truncates towards
        // the centre.
        static int Whole(float units) => (int)MathF.Round(units, 2);
    }
}
