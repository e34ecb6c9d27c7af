namespace Fenwaith.Game;

/// <summary>The half of the screen opposite the joystick. Moving a finger there turns the camera, and a short tap fires.</summary>
public sealed partial class JoyController : Joy
{
    private const float PixelsPerUnit = 200, HorizontalSensitivityFactor = 1.5f;
    private const float IdleOpacity = 0.025f, TouchedOpacity = 0.15f;

    private readonly TapDetector _tapDetector = new();
    private Input _input; // what the finger has done in this frame, unless it has been read already
    private bool _ignoresNextMovement; // true after each touch, because a finger slips when it touches the screen
    private bool _wasFingerDown;

    private record struct Input(Vector2 Movement, bool IsTap);

    /// <summary>Whether this is a touchpad. Otherwise, the camera turns fastest while the finger is at the edge of the area.</summary>
    public bool IsTouchpad { get; init; } = true;

    /// <summary>The visible part of the area. With <see cref="FadesWhileIdle"/>, it's fainter while no finger is on it.</summary>
    public Widget? VisibleArea { get; init; }
    public bool FadesWhileIdle { get; init; }

    /// <inheritdoc cref="DeadZone.Size"/>
    public Vector2 DeadZoneSize { get; init; }

    /// <inheritdoc cref="DeadZone.IsSubtracted"/>
    public bool SubtractsDeadZone { get; init; }

    /// <summary>Returns whether taps at a position, in pixels, are ignored at the moment.</summary>
    public Func<Vector2, bool>? IgnoresTapAt { get; init; }

    /// <summary>Whether the player has just touched this area outside all buttons.</summary>
    public bool WasJustTouched { get; private set; }
    public Vector2 TapPosition => _tapDetector.Position;

    private Vector2 Centre => Node.Area.Centre;

    /// <summary>Covers the half of the screen opposite the joystick or, for spectators, the whole screen.</summary>
    public void Setup(bool isDriving, bool isJoystickLeft)
    {
        var isRightHalf = isDriving && isJoystickLeft;
        var isLeftHalf = isDriving && !isJoystickLeft;
        Node.Area.AnchorLow = new(isRightHalf ? 0.5f : 0, 0);
        Node.Area.AnchorHigh = new(isLeftHalf ? 0.5f : 1, 1);
    }

    /// <summary>Returns how far the finger has moved, in the same units as the mouse. Each movement is only returned once.</summary>
    public Vector2 TakeMovement()
    {
        var movement = new DeadZone(DeadZoneSize, SubtractsDeadZone).Apply(_input.Movement);
        _input.Movement = default;
        return movement;
    }

    /// <summary>Returns whether the player has just tapped the area. Each tap is only reported once.</summary>
    public bool TakeTap()
    {
        var isTap = _input.IsTap;
        _input.IsTap = false;
        return isTap;
    }

    public override void OnFrame()
    {
        _input = default; // input that nobody has read must not turn the camera or fire a gun later
        WasJustTouched = false;
        _wasFingerDown = IsFingerDown;
        base.OnFrame(); // calls UpdateTouch
        if (FadesWhileIdle) VisibleArea?.Color = VisibleArea.Color with { A = IsFingerDown ? TouchedOpacity : IdleOpacity };
    }

    /// <summary>Also accepts fingers on the fire buttons, so that players can aim with the finger that's firing.</summary>
    protected override bool AcceptsTouch(in Touch touch) => !GameWindow.IsAnyOpen && Node.Area.Contains(touch.Position);

    /// <summary>A new finger beside the buttons takes over from one that's firing.</summary>
    protected override bool TakesPrecedence(in Touch touch) => touch.Phase == TouchPhase.Began && BeganBesideButtons(touch);

    private static bool BeganBesideButtons(in Touch touch) => touch.StartWidget == null;

    protected override void UpdateTouch(in Touch touch)
    {
        if (!IsTouchpad) _input.Movement = (touch.Position - Centre) / (Node.Area.Size / 2);
        if (touch.Phase == TouchPhase.Began) BeginTouch(touch);
        else if (touch.Phase == TouchPhase.Moved && IsTouchpad) Slide(touch.Delta);
        else if (touch.Phase == TouchPhase.Ended) EndTouch(touch);
    }

    private void BeginTouch(in Touch touch)
    {
        _ignoresNextMovement = true;
        WasJustTouched = BeganBesideButtons(touch);
        // A second finger can't fire with a tap, because the end of the tap would stop the first finger's fire.
        _tapDetector.OnTouched(touch.Position, canTap: !_wasFingerDown);
    }

    private void Slide(Vector2 pixels)
    {
        if (!_ignoresNextMovement)
            _input.Movement += new Vector2(Accelerate(pixels.X) * HorizontalSensitivityFactor, Accelerate(pixels.Y)) / PixelsPerUnit;
        _ignoresNextMovement = false;
    }

    private void EndTouch(in Touch touch)
    {
        var isTap = _tapDetector.OnReleased(touch.Position);
        _input.IsTap = isTap && BeganBesideButtons(touch) && IgnoresTapAt?.Invoke(touch.Position) != true;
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

/// <summary>Ignores small movements of a finger.</summary>
/// <param name="Size">Movements smaller than this are ignored.</param>
/// <param name="IsSubtracted">Whether larger movements are measured from the edge of the dead zone.</param>
internal readonly record struct DeadZone(Vector2 Size, bool IsSubtracted)
{
    public Vector2 Apply(Vector2 movement) => new(Apply(Size.X, movement.X), Apply(Size.Y, movement.Y));

    private float Apply(float threshold, float value)
    {
        var magnitude = MathF.Abs(value);
        if (magnitude < threshold) return 0;
        if (!IsSubtracted) return value;
        return MathF.Sign(value) * (magnitude - threshold) / (1 - threshold); // begins at 0, and still reaches 1
    }
}
