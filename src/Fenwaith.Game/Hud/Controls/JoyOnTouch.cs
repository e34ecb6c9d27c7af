namespace Fenwaith.Game;

/// <summary>A joystick that appears under the finger, anywhere in the lower part of its half of the screen.</summary>
public sealed class JoyOnTouch : DigitalJoyuUI
{
    private const float MaxTouchHeight = 0.75f;

    /// <summary>The visible part of the joystick. It's only shown while a finger is on it.</summary>
    public required Node joyRing { get; init; }

    public void Activate() => Node.IsOn = true;

    public void DeActivate()
    {
        Node.IsOn = false;
        Restart();
    }

    public override void Restart()
    {
        base.Restart();
        joyRing.IsOn = false;
    }

    protected override bool AcceptsTouch(in Touch touch)
    {
        var isOnJoystickSide = UserSettings.Instance.JoystickX < 0 == touch.Position.X < Screen.Width / 2f;
        if (touch.StartWidget != null || !isOnJoystickSide || touch.Position.Y > Screen.Height * MaxTouchHeight) return false;
        Node.Position = new(touch.Position, 0);
        return joyRing.IsOn = true;
    }
}
