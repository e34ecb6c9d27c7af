namespace Fenwaith.Game;

/// <summary>
/// Positions of the touch controls. They are stored for a screen of 1600 by 900 pixels, relative to its centre. On other screens, each
/// control keeps its distance to the nearest corner.
/// </summary>
public static class ControlLayout
{
    private static readonly Vector2 _referenceScreenSize = new(1600, 900), _centre = new(0.5f);

    private static UserSettings Settings => UserSettings.Instance;

    /// <summary>Whether all touch controls are in their default positions. The shield button isn't checked.</summary>
    public static bool IsDefault =>
        (Settings.JoystickX, Settings.JoystickY) == (UserSettings.JoystickXDefault, UserSettings.JoystickYDefault) &&
        (Settings.FireX, Settings.FireY) == (UserSettings.FireXDefault, UserSettings.FireYDefault) &&
        (Settings.FireX02, Settings.FireY02) == (UserSettings.FireX02Default, UserSettings.FireY02Default) &&
        (Settings.FireX03, Settings.FireY03) == (UserSettings.FireX03Default, UserSettings.FireY03Default);

    /// <summary>Moves the touch controls to the positions in the player's settings.</summary>
    public static void Show(Node joystick, Node fireButton, Node lightFireButton, Node rocketButton, Node shieldButton)
    {
        SetPosition(joystick, Settings.JoystickX, Settings.JoystickY);
        SetPosition(fireButton, Settings.FireX, Settings.FireY);
        SetPosition(lightFireButton, Settings.FireX02, Settings.FireY02);
        SetPosition(rocketButton, Settings.FireX03, Settings.FireY03);
        SetPosition(shieldButton, Settings.ShieldX, Settings.ShieldY);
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
    public static void Save(Node joystick, Node fireButton, Node lightFireButton, Node rocketButton, Node shieldButton)
    {
        (Settings.JoystickX, Settings.JoystickY) = ToReferencePosition(joystick.Position);
        (Settings.FireX, Settings.FireY) = ToReferencePosition(fireButton.Position);
        if (lightFireButton.IsOn) (Settings.FireX02, Settings.FireY02) = ToReferencePosition(lightFireButton.Position);
        (Settings.FireX03, Settings.FireY03) = ToReferencePosition(rocketButton.Position);
        (Settings.ShieldX, Settings.ShieldY) = ToReferencePosition(shieldButton.Position);
    }

    /// <param name="pixelPosition">New position of the control's centre, in pixels.</param>
    public static void Move(Node control, Vector2 pixelPosition)
    {
        var (x, y) = ToReferencePosition(new(pixelPosition, 0));
        SetPosition(control, x, y);
    }

    private static void SetPosition(Node control, int x, int y)
    {
        var area = control.Area;
        var corner = new Vector2(x < 0 ? 0 : 1, y < 0 ? 0 : 1);
        area.Pivot = _centre;
        area.AnchorLow = corner;
        area.AnchorHigh = corner;
        area.OffsetLow = new Vector2(x, y) - (corner - _centre) * _referenceScreenSize;
    }

    private static (int X, int Y) ToReferencePosition(Vector3 pixelPosition)
    {
        var position = new Vector2(pixelPosition.X, pixelPosition.Y);
        var screenSize = new Vector2(Screen.Width, Screen.Height);
        var corner = new Vector2(position.X < screenSize.X / 2 ? 0 : 1, position.Y < screenSize.Y / 2 ? 0 : 1);
        var referencePosition = position - corner * screenSize + (corner - _centre) * _referenceScreenSize;
        return (ToWholeNumber(referencePosition.X), ToWholeNumber(referencePosition.Y));

        // The conversion can turn 100 into 99.9999. Without rounding, the cast would make it 99.
        static int ToWholeNumber(float value) => (int)MathF.Round(value, 2);
    }
}
