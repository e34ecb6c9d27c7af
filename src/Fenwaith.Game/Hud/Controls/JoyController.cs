namespace Fenwaith.Game;

/// <summary>A <see cref="CameraTouchPad"/> that can also work like a joystick, and fade while it isn't used.</summary>
public sealed class JoyController : CameraTouchPad
{
    private const float IdleOpacity = 0.025f, TouchedOpacity = 0.15f;

    /// <summary>Whether sliding turns the camera. Otherwise, it turns while the finger is off the centre.</summary>
    public bool touchPad { get; init; } = true;

    /// <summary>The visible part of the area. With <see cref="fadeGUI"/>, it's fainter while no finger is on it.</summary>
    public Widget? gui { get; init; }
    public bool fadeGUI { get; init; }

    /// <summary>Movements smaller than this are ignored.</summary>
    public Vector2 deadZone { get; init; }

    /// <summary>Whether larger movements are measured from the edge of the dead zone.</summary>
    public bool normalize { get; init; }

    // Corners of the area in which taps are ignored, in pixels. Nothing sets them, because IgnoresTapAt does the same.
    public Vector2 notTapLeftTopConer { get; set; }
    public Vector2 notTapRightBottomConer { get; set; }

    public void Setup(bool isDriving, bool isJoystickLeft) => Arrange(isDriving, isJoystickLeft);
    public Vector2 GetAndNullPosition() => TakeMovement();
    public bool IsTap() => TakeTap();
    public Vector2 GetTapPosition() => TapPosition;

    public override void OnFrame()
    {
        base.OnFrame();
        if (fadeGUI) gui?.Color = gui.Color with { A = IsFingerDown ? TouchedOpacity : IdleOpacity };
    }

    protected override void UpdateTouch(in Touch touch)
    {
        base.UpdateTouch(touch);
        if (!touchPad) Movement = (touch.Position - Node.Area.Centre) / (Node.Area.Size / 2);
    }

    public override Vector2 TakeMovement()
    {
        var movement = base.TakeMovement();
        return new(ApplyDeadZone(deadZone.X, movement.X), ApplyDeadZone(deadZone.Y, movement.Y));
    }

    private float ApplyDeadZone(float size, float value)
    {
        var magnitude = MathF.Abs(value);
        if (magnitude < size) return 0;
        return normalize ? MathF.Sign(value) * (magnitude - size) / (1 - size) : value;
    }
}
