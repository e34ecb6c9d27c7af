namespace Fenwaith.Engine;

/// <summary>
/// Tracks the fingers on the screen. Unless it is captured, the pointer counts as finger 0 while its left button is down.
/// </summary>
internal static class TouchInput
{
    public const int MaxFingers = 10;

    private static readonly Finger[] _fingers = new Finger[MaxFingers];

    // Current touches, in the order in which they began.
    private static readonly Touch[] _touches = new Touch[MaxFingers];
    private static int _touchCount;

    public static ReadOnlySpan<Touch> Touches => _touches.AsSpan(0, _touchCount);

    /// <param name="IsNew">Whether the finger went down after the last frame.</param>
    private readonly record struct Finger(Vector2 Position, bool IsDown, bool IsNew);

    public static void BeginTouch(int finger, Vector2 position)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = new(position, IsDown: true, _fingers[finger].IsNew || !_fingers[finger].IsDown);
    }

    public static void Move(int finger, Vector2 position)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = _fingers[finger] with { Position = position };
    }

    public static void EndTouch(int finger)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = _fingers[finger] with { IsDown = false };
    }

    public static void BeginFrame()
    {
        var keptCount = 0;
        foreach (var touch in Touches)
        {
            if (touch.Phase == TouchPhase.Ended) continue;
            var finger = _fingers[touch.Finger];
            var delta = finger.Position - touch.Position;
            var phase = delta == default ? TouchPhase.Resting : TouchPhase.Moved;
            if (!finger.IsDown || finger.IsNew) phase = TouchPhase.Ended;
            _touches[keptCount++] = touch with { Phase = phase, Position = finger.Position, Delta = delta };
        }
        _touchCount = keptCount;
        for (var index = 0; index < MaxFingers; index++)
        {
            var finger = _fingers[index];
            if (!finger.IsNew || IsTouching(index)) continue; // a new touch has to wait until the previous one has ended
            _fingers[index] = finger with { IsNew = false };
            _touches[_touchCount++] = new(index, TouchPhase.Began, finger.Position, Delta: default, Widgets.Current.Search.FindWidgetAt(finger.Position));
        }
    }

    public static void Reset()
    {
        Array.Clear(_fingers);
        Array.Clear(_touches);
        _touchCount = 0;
    }

    private static bool IsTouching(int finger)
    {
        foreach (var touch in Touches)
            if (touch.Finger == finger) return true;
        return false;
    }
}
