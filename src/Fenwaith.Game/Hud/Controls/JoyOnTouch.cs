namespace Fenwaith.Game;

/// <summary>A joystick that appears under the finger, anywhere in the lower part of its half of the screen.</summary>
public sealed partial class JoyOnTouch : DriveJoystick
{
    private const float MaxTouchHeight = 0.75f; // as a fraction of the screen's height

    /// <summary>The visible part of the joystick. It's only shown while a finger is on it.</summary>
    public required Node Ring { get; init; }

    public void Show() => Node.IsOn = true;

    public void Hide()
    {
        Node.IsOn = false;
        Release();
    }

    public override void Release()
    {
        base.Release();
        Ring.IsOn = false;
    }

    protected override bool AcceptsTouch(in Touch touch)
    {
        var isJoystickLeft = Settings.JoystickX < 0;
        var isTouchLeft = touch.Position.X < Screen.Width / 2f;
        return touch.StartWidget == null && isTouchLeft == isJoystickLeft && touch.Position.Y <= Screen.Height * MaxTouchHeight;
    }

    protected override void OnTouchAccepted(in Touch touch)
    {
        Node.Position = new(touch.Position, 0);
        Ring.IsOn = true;
    }
}
