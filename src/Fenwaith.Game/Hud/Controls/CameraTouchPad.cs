namespace Fenwaith.Game;

/// <summary>The half of the screen opposite the joystick. Sliding a finger turns the camera, and a tap fires.</summary>
public class CameraTouchPad : Joy
{
    private const float PixelsPerUnit = 200; // this much movement turns the camera as far as one unit of mouse movement
    private const float HorizontalSensitivityFactor = 1.5f;

    private readonly TapDetector _tapDetector = new();
    private bool _isTapped;
    private bool _ignoresNextMovement; // true after each touch, because a finger slips when it touches the screen
    private bool _wasFingerDownBefore; // whether a finger was already on the screen in the last frame

    /// <summary>Returns whether taps at a position, in pixels, are ignored at the moment.</summary>
    public Func<Vector2, bool>? IgnoresTapAt { get; init; }

    /// <summary>Whether the player has just touched this area beside all buttons.</summary>
    public bool WasJustTouched { get; private set; }
    public Vector2 TapPosition => _tapDetector.Position;

    /// <summary>How far the finger has moved in this frame, unless the movement has already been taken.</summary>
    protected Vector2 Movement { get; set; }

    /// <summary>Covers the half of the screen opposite the joystick or, for spectators, the whole screen.</summary>
    public void Arrange(bool isDriving, bool isJoystickLeft)
    {
        var isRightHalf = isDriving && isJoystickLeft;
        var isLeftHalf = isDriving && !isJoystickLeft;
        Node.Area.AnchorLow = new(isRightHalf ? 0.5f : 0, 0);
        Node.Area.AnchorHigh = new(isLeftHalf ? 0.5f : 1, 1);
    }

    /// <summary>Returns how far the finger has moved, in the units of the mouse. Each movement counts once.</summary>
    public virtual Vector2 TakeMovement()
    {
        var movement = Movement;
        Movement = default;
        return movement;
    }

    /// <summary>Returns whether the player has just tapped the area. Each tap is only reported once.</summary>
    public bool TakeTap()
    {
        var isTapped = _isTapped;
        _isTapped = false;
        return isTapped;
    }

    public override void OnFrame()
    {
        // Input that nobody has taken must not turn the camera or fire a gun later.
        Movement = default;
        _isTapped = false;
        WasJustTouched = false;
        _wasFingerDownBefore = IsFingerDown;
        base.OnFrame(); // calls UpdateTouch
    }

    /// <summary>Also accepts fingers on the fire buttons, so that players can aim with the finger that's firing.</summary>
    protected override bool AcceptsTouch(in Touch touch) => !GameWindow.IsAnyOpen && Node.Area.Contains(touch.Position);

    /// <summary>A new finger beside the buttons takes over from one that's firing.</summary>
    protected override bool TakesPrecedence(in Touch touch) => touch.Phase == TouchPhase.Began && BeganBesideButtons(touch);

    private static bool BeganBesideButtons(in Touch touch) => touch.StartWidget == null;

    protected override void UpdateTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began) BeginTouch(touch);
        else if (touch.Phase == TouchPhase.Moved) Slide(touch.Delta);
        else if (touch.Phase == TouchPhase.Ended) EndTouch(touch);
    }

    private void BeginTouch(in Touch touch)
    {
        _ignoresNextMovement = true;
        WasJustTouched = BeganBesideButtons(touch);
        // A second finger can't fire with a tap, because the end of the tap would stop the first finger's fire.
        _tapDetector.OnTouched(touch.Position, canTap: !_wasFingerDownBefore);
    }

    private void Slide(Vector2 pixels)
    {
        var turn = new Vector2(Accelerate(pixels.X) * HorizontalSensitivityFactor, Accelerate(pixels.Y));
        if (!_ignoresNextMovement) Movement += turn / PixelsPerUnit;
        _ignoresNextMovement = false;
    }

    private void EndTouch(in Touch touch)
    {
        var isTap = _tapDetector.OnReleased(touch.Position);
        if (!isTap || !BeganBesideButtons(touch)) return;
        var isIgnored = IgnoresTapAt != null && IgnoresTapAt(touch.Position);
        _isTapped = !isIgnored;
    }

    /// <summary>Makes a quick swipe turn the camera farther than a slow one of the same length.</summary>
    private static float Accelerate(float pixels)
    {
        var distance = MathF.Abs(pixels);
        if (distance <= 1) return pixels;
        var acceleration = 1 + MathF.Log10(distance);
        return pixels * acceleration;
    }
}
