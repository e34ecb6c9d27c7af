namespace Fenwaith.Game;

/// <summary>The half of the screen beside the pad: a finger that moves there turns the view, and a short tap fires.</summary>
public sealed class JoyController : Joy
{
    private const float TouchMoveSensitivity = 200, Sideways = 1.5f;
    private const float tapTouchOnlyMaxTime = 0.35f, LongestTapOfScreen = 1 / 48f;

    private Vector2 _turn, fingerDownPos;
    private double fingerDownTime;
    private bool isFingerStacionary, isTapTouchOnly;

    /// <summary>Lies beside the pad, on whatever side the player has that.</summary>
    public void Setup()
    {
        var isRight = UserSettings.Instance.JoystickX < 0;
        var area = Node.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(isRight ? 0.5f : 0, 0), new(isRight ? 1 : 0.5f, 1));
    }

    /// <summary>How far the finger has turned the view in this frame, in the measure of the mouse axes. Told once.</summary>
    public Vector2 GetAndNullPosition()
    {
        var turn = _turn;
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

    /// <summary>What nobody has asked for is gone: no view jumps and no gun fires later.</summary>
    public override void Frame()
    {
        (_turn, isTapTouchOnly) = (default, false);
        base.Frame();
    }

    /// <summary>Fire buttons lie in its half too: who holds one can aim with the same finger.</summary>
    protected override bool Catches(in Touch touch) =>
        touch.Phase == TouchPhase.Began && !WindowManager.IsActiveWindowGameMenuOrOptions && Node.Area.Contains(touch.Position);

    protected override void Follow(in Touch touch)
    {
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                (fingerDownPos, fingerDownTime, isFingerStacionary) = (touch.Position, Clock.SinceStart, true);
                break;
            case TouchPhase.Moved when isFingerStacionary:
                isFingerStacionary = false; // a finger that comes down slips a little
                break;
            case TouchPhase.Moved:
                _turn += new Vector2(Quicken(touch.Moved.X) * Sideways, Quicken(touch.Moved.Y)) / TouchMoveSensitivity;
                break;
            case TouchPhase.Ended:
                isTapTouchOnly = touch.On == null && Clock.SinceStart - fingerDownTime < tapTouchOnlyMaxTime
                    && Vector2.Distance(fingerDownPos, touch.Position) < Screen.Height * LongestTapOfScreen;
                break;
        }
    }

    /// <summary>A quick stroke turns farther than a slow one of the same length.</summary>
    private static float Quicken(float pixels) => MathF.Abs(pixels) <= 1 ? pixels : pixels * (1 + MathF.Log10(MathF.Abs(pixels)));
}
