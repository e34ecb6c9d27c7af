namespace Fenwaith.Engine;

/// <summary>
/// Tracks the fingers on the screen. Unless it is captured, the pointer counts as finger 0 while its left button is down.
/// </summary>
internal static class Fingers
{
    public const int MaxFingers = 10;

    private static readonly Finger[] _fingers = new Finger[MaxFingers];

    // Current touches, in the order in which they began.
    private static readonly Touch[] _touches = new Touch[MaxFingers];
    private static int _count;

    public static ReadOnlySpan<Touch> Touches => _touches.AsSpan(0, _count);

    /// <param name="IsNew">Whether the finger went down after the last frame.</param>
    private readonly record struct Finger(Vector2 Position, bool IsDown, bool IsNew);

    public static void PutDown(int finger, Vector2 at)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = new(at, IsDown: true, _fingers[finger].IsNew || !_fingers[finger].IsDown);
    }

    public static void Move(int finger, Vector2 to)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = _fingers[finger] with { Position = to };
    }

    public static void Lift(int finger)
    {
        if ((uint)finger < MaxFingers) _fingers[finger] = _fingers[finger] with { IsDown = false };
    }

    public static void BeginFrame()
    {
        var kept = 0;
        foreach (var touch in Touches)
        {
            if (touch.Phase == TouchPhase.Ended) continue;
            var finger = _fingers[touch.Finger];
            var moved = finger.Position - touch.Position;
            var phase = moved == default ? TouchPhase.Resting : TouchPhase.Moved;
            if (!finger.IsDown || finger.IsNew) phase = TouchPhase.Ended;
            _touches[kept++] = touch with { Phase = phase, Position = finger.Position, Delta = moved };
        }
        _count = kept;
        for (var number = 0; number < MaxFingers; number++)
        {
            var finger = _fingers[number];
            if (!finger.IsNew || IsTouching(number)) continue; // if a finger was lifted and put down again, its old touch ends first
            _fingers[number] = finger with { IsNew = false };
            _touches[_count++] = new(number, TouchPhase.Began, finger.Position, Delta: default, Widgets.FindWidgetAt(finger.Position));
        }
    }

    public static void Reset()
    {
        Array.Clear(_fingers);
        Array.Clear(_touches);
        _count = 0;
    }

    private static bool IsTouching(int finger)
    {
        foreach (var touch in Touches)
            if (touch.Finger == finger) return true;
        return false;
    }
}
