namespace Fenwaith.Game;

/// <summary>The half of the screen opposite the joystick. Moving a finger there turns the camera, and a short tap fires.</summary>
public sealed class JoyController : Joy
{
    private const float TouchMoveSensitivity = 200, HorizontalSensitivityFactor = 1.5f;
    private const float IdleAlpha = 0.025f, TouchedAlpha = 0.15f;
    private const float tapTouchOnlyMaxTime = 0.35f, MaxTapMovement = 1 / 48f;

    private Vector2 _turnInput, fingerDownPos, tapPosition;
    private double fingerDownTime;
    private bool isFingerStacionary, isTapTouchOnly, _wasFingerDown;

    /// <summary>
    /// Whether this area works like a touchpad. Otherwise it works like a joystick, and the camera turns fastest when the finger is at the
    /// edge.
    /// </summary>
    public bool touchPad { get; init; } = true;

    /// <summary>The visible part of the touch area. With <see cref="fadeGUI"/>, it's fainter while no finger is on it.</summary>
    public Widget? gui { get; init; }
    public bool fadeGUI { get; init; }

    /// <summary>
    /// Finger movements smaller than this are ignored. If <see cref="normalize"/> is set, larger ones are measured from the edge of this
    /// dead zone.
    /// </summary>
    public Vector2 deadZone { get; init; }
    public bool normalize { get; init; }

    /// <summary>Top left corner, in pixels, of the quick chat messages. Taps on them don't fire just after one was sent.</summary>
    public Vector2 notTapLeftTopConer { get; set; }

    /// <summary>Bottom right corner, in pixels, of the quick chat messages.</summary>
    public Vector2 notTapRightBottomConer { get; set; }

    /// <summary>Whether the player has just touched this area outside all buttons.</summary>
    public bool WasJustTouched { get; private set; }

    /// <summary>
    /// Places the touch area on the half of the screen opposite the joystick, which can be on either side. Spectators don't need the
    /// joystick, so the touch area covers their whole screen.
    /// </summary>
    public void Setup(bool isDriving)
    {
        var isJoystickLeft = UserSettings.Instance.JoystickX < 0;
        Node.Area.AnchorLow = new(isDriving && isJoystickLeft ? 0.5f : 0, 0);
        Node.Area.AnchorHigh = new(isDriving && !isJoystickLeft ? 0.5f : 1, 1);
    }

    /// <summary>
    /// Returns how far the finger has turned the camera in this frame, in the same units as mouse movements. Then resets the value to 0.
    /// </summary>
    public Vector2 GetAndNullPosition()
    {
        var turnInput = new Vector2(ApplyDeadZone(deadZone.X, _turnInput.X), ApplyDeadZone(deadZone.Y, _turnInput.Y));
        _turnInput = default;
        return turnInput;
    }

    /// <summary>Returns whether the player has just tapped the area. Each tap is only reported once.</summary>
    public bool IsTap()
    {
        var isTap = isTapTouchOnly;
        isTapTouchOnly = false;
        return isTap;
    }

    public Vector2 GetTapPosition() => tapPosition;

    /// <summary>
    /// Discards input that hasn't been read in the previous frame, so that it doesn't turn the camera or fire a gun later.
    /// </summary>
    public override void OnFrame()
    {
        _turnInput = default;
        isTapTouchOnly = WasJustTouched = false;
        _wasFingerDown = IsFingerDown;
        base.OnFrame();
        if (fadeGUI) gui?.Color = gui.Color with { A = IsFingerDown ? TouchedAlpha : IdleAlpha };
    }

    /// <summary>
    /// Also accepts fingers on the fire buttons, which are in the same half of the screen. So players can aim with the finger that's
    /// firing, or with a second one beside the buttons.
    /// </summary>
    protected override bool AcceptsTouch(in Touch touch) =>
        !WindowManager.IsActiveWindowGameMenuOrOptions && Node.Area.Contains(touch.Position);

    protected override bool TakesPrecedence(in Touch touch) => touch is { Phase: TouchPhase.Began, StartWidget: null };

    protected override void UpdateTouch(in Touch touch)
    {
        if (!touchPad) _turnInput = (touch.Position - (Node.Area.Corner(0) + Node.Area.Corner(2)) / 2) / (Node.Area.Size / 2);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                fingerDownPos = touch.Position;
                isFingerStacionary = true;
                WasJustTouched = touch.StartWidget == null;
                // A second finger can't fire with a tap, because the end of the tap would stop the first finger's fire.
                fingerDownTime = _wasFingerDown ? double.NegativeInfinity : Clock.RealTime;
                break;
            case TouchPhase.Moved when isFingerStacionary:
                isFingerStacionary = false; // ignores the first movement: a finger slips a little when it touches the screen
                break;
            case TouchPhase.Moved when touchPad:
                var movement = new Vector2(AccelerateSwipe(touch.Delta.X) * HorizontalSensitivityFactor, AccelerateSwipe(touch.Delta.Y));
                _turnInput += movement / TouchMoveSensitivity;
                break;
            case TouchPhase.Ended:
                tapPosition = touch.Position;
                var isQuickTap = Clock.RealTime - fingerDownTime < tapTouchOnlyMaxTime;
                var isStationary = Vector2.Distance(fingerDownPos, touch.Position) < Screen.Height * MaxTapMovement;
                isTapTouchOnly = isQuickTap && isStationary && touch.StartWidget == null && !IsOnQuickMessage(tapPosition);
                break;
        }
    }

    private bool IsOnQuickMessage(Vector2 pixel)
    {
        var isWithinWidth = pixel.X > notTapLeftTopConer.X && pixel.X < notTapRightBottomConer.X;
        var isWithinHeight = pixel.Y > notTapRightBottomConer.Y && pixel.Y < notTapLeftTopConer.Y;
        return isWithinWidth && isWithinHeight && PanelGameChat.Instance is { IsLockFire: true };
    }

    private float ApplyDeadZone(float threshold, float value)
    {
        var magnitude = MathF.Abs(value);
        if (magnitude < threshold) return 0;
        return normalize ? MathF.Sign(value) * (magnitude - threshold) / (1 - threshold) : value;
    }

    /// <summary>Makes a quick swipe turn the camera farther than a slow one of the same length.</summary>
    private static float AccelerateSwipe(float pixels) => MathF.Abs(pixels) <= 1 ? pixels : pixels * (1 + MathF.Log10(MathF.Abs(pixels)));
}
