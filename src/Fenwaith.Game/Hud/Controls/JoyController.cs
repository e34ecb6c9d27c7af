namespace Fenwaith.Game;

/// <summary>The half of the screen beside the pad: a finger that moves there turns the view, and a short tap fires.</summary>
public sealed class JoyController : Joy
{
    private const float TouchMoveSensitivity = 200, Sideways = 1.5f;
    private const float IdleAlpha = 0.025f, TouchedAlpha = 0.15f;
    private const float tapTouchOnlyMaxTime = 0.35f, LongestTapOfScreen = 1 / 48f;

    private Vector2 _turn, fingerDownPos, tapPosition;
    private double fingerDownTime;
    private bool isFingerStacionary, isTapTouchOnly, _hadFinger;

    /// <summary>Off: the pad is a stick, and its picture's edge is the full turn.</summary>
    public bool touchPad { get; init; } = true;

    /// <summary>What is seen of the pad, fading while no finger is there, if it is to.</summary>
    public Widget? gui { get; init; }
    public bool fadeGUI { get; init; }

    /// <summary>A smaller turn is none. The rest then begins at 0 with <see cref="normalize"/>.</summary>
    public Vector2 deadZone { get; init; }
    public bool normalize { get; init; }

    /// <summary>Between these pixels no tap counts just after a ready message.</summary>
    public Vector2 notTapLeftTopConer { get; set; }
    public Vector2 notTapRightBottomConer { get; set; }

    /// <summary>Whether a finger has just come down there, beside all buttons.</summary>
    public bool IsTouchedAnew { get; private set; }

    /// <summary>
    /// Lies beside the pad, on whatever side the player has that. Whoever has nothing to drive turns the view with either hand.
    /// </summary>
    public void Setup(bool isDriving)
    {
        var isPadLeft = UserSettings.Instance.JoystickX < 0;
        Node.Area.AnchorLow = new(isDriving && isPadLeft ? 0.5f : 0, 0);
        Node.Area.AnchorHigh = new(isDriving && !isPadLeft ? 0.5f : 1, 1);
    }

    /// <summary>How far the finger has turned the view in this frame, in the measure of the mouse axes. Told once.</summary>
    public Vector2 GetAndNullPosition()
    {
        var turn = new Vector2(Beyond(deadZone.X, _turn.X), Beyond(deadZone.Y, _turn.Y));
        _turn = default;
        return turn;
    }

    /// <summary>Whether a tap has just ended. Told once.</summary>
    public bool IsTap()
    {
        var isTap = isTapTouchOnly;
        isTapTouchOnly = false;
        return isTap;
    }

    public Vector2 GetTapPosition() => tapPosition;

    /// <summary>What nobody has asked for is gone: no view jumps and no gun fires later.</summary>
    public override void Frame()
    {
        _turn = default;
        isTapTouchOnly = IsTouchedAnew = false;
        _hadFinger = IsFingerDown;
        base.Frame();
        if (fadeGUI) gui?.Color = gui.Color with { A = IsFingerDown ? TouchedAlpha : IdleAlpha };
    }

    /// <summary>Fire buttons lie in its half too: who holds one can aim with the same finger, or with the next one beside them.</summary>
    protected override bool Catches(in Touch touch) =>
        !WindowManager.IsActiveWindowGameMenuOrOptions && Node.Area.Contains(touch.Position);

    protected override bool TakesOver(in Touch touch) => touch is { Phase: TouchPhase.Began, On: null };

    protected override void Follow(in Touch touch)
    {
        if (!touchPad) _turn = (touch.Position - (Node.Area.Corner(0) + Node.Area.Corner(2)) / 2) / (Node.Area.Size / 2);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                fingerDownPos = touch.Position;
                isFingerStacionary = true;
                IsTouchedAnew = touch.On == null;
                // A tap would end the fire of the finger before.
                fingerDownTime = _hadFinger ? double.NegativeInfinity : Clock.SinceStart;
                break;
            case TouchPhase.Moved when isFingerStacionary:
                isFingerStacionary = false; // a finger that comes down slips a little
                break;
            case TouchPhase.Moved when touchPad:
                _turn += new Vector2(Quicken(touch.Moved.X) * Sideways, Quicken(touch.Moved.Y)) / TouchMoveSensitivity;
                break;
            case TouchPhase.Ended:
                tapPosition = touch.Position;
                var isShort = Clock.SinceStart - fingerDownTime < tapTouchOnlyMaxTime;
                var isStill = Vector2.Distance(fingerDownPos, touch.Position) < Screen.Height * LongestTapOfScreen;
                isTapTouchOnly = isShort && isStill && touch.On == null && !IsOnReadyMessage(tapPosition);
                break;
        }
    }

    private bool IsOnReadyMessage(Vector2 pixel)
    {
        var isInWidth = pixel.X > notTapLeftTopConer.X && pixel.X < notTapRightBottomConer.X;
        var isInHeight = pixel.Y > notTapRightBottomConer.Y && pixel.Y < notTapLeftTopConer.Y;
        return isInWidth && isInHeight && PanelGameChat.Instance is { IsLockFire: true };
    }

    private float Beyond(float dead, float turn)
    {
        var size = MathF.Abs(turn);
        if (size < dead) return 0;
        return normalize ? MathF.Sign(turn) * (size - dead) / (1 - dead) : turn;
    }

    /// <summary>A quick stroke turns farther than a slow one of the same length.</summary>
    private static float Quicken(float pixels) => MathF.Abs(pixels) <= 1 ? pixels : pixels * (1 + MathF.Log10(MathF.Abs(pixels)));
}
