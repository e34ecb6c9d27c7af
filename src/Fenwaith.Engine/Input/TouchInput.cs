namespace Fenwaith.Engine;

/// <summary>Tracks the fingers on the screen. The pointer counts as one while its left button is down.</summary>
/// <param name="findWidgetAt">Returns the widget on which a touch begins.</param>
internal sealed class TouchInput(Func<Vector2, Widget?> findWidgetAt)
{
    public const int MaxFingers = 10;
    public const int PointerFinger = 0; // number of the finger for which the pointer counts

    private readonly Finger[] _fingers = new Finger[MaxFingers];

    // Current touches, in the order in which they began.
    private readonly Touch[] _touches = new Touch[MaxFingers];
    private int _touchCount;

    public ReadOnlySpan<Touch> Touches => _touches.AsSpan(0, _touchCount);

    /// <summary>Reports that a finger is on the screen. Does no harm if that is already known.</summary>
    public void BeginTouch(int finger, Vector2 position)
    {
        if (!IsTracked(finger)) return;
        var isNew = _fingers[finger].IsNew || !_fingers[finger].IsDown;
        _fingers[finger] = new(position, IsDown: true, isNew);
    }

    public void MoveTouch(int finger, Vector2 position)
    {
        if (IsTracked(finger)) _fingers[finger] = _fingers[finger] with { Position = position };
    }

    public void EndTouch(int finger)
    {
        if (IsTracked(finger)) _fingers[finger] = _fingers[finger] with { IsDown = false };
    }

    private static bool IsTracked(int finger) => finger is >= 0 and < MaxFingers;

    public void BeginFrame()
    {
        UpdateTouches();
        AddNewTouches();
    }

    /// <summary>Removes the touches that ended in the last frame, and updates all others.</summary>
    private void UpdateTouches()
    {
        var keptCount = 0;
        foreach (var touch in Touches)
        {
            if (touch.Phase == TouchPhase.Ended) continue;
            var finger = _fingers[touch.Finger];
            var delta = finger.Position - touch.Position;
            var phase = delta == default ? TouchPhase.Resting : TouchPhase.Moved;
            var hasReturned = finger.IsNew; // it was lifted, and has touched the screen again since
            if (!finger.IsDown || hasReturned) phase = TouchPhase.Ended;
            _touches[keptCount++] = touch with { Phase = phase, Position = finger.Position, Delta = delta };
        }
        _touchCount = keptCount;
    }

    private void AddNewTouches()
    {
        for (var index = 0; index < MaxFingers; index++)
        {
            var finger = _fingers[index];
            // A new touch has to wait until the previous one has ended.
            if (!finger.IsNew || IsTouching(index)) continue;
            _fingers[index] = finger with { IsNew = false };
            var widget = findWidgetAt(finger.Position);
            _touches[_touchCount++] = new(index, TouchPhase.Began, finger.Position, Delta: default, widget);
        }
    }

    private bool IsTouching(int finger)
    {
        foreach (var touch in Touches)
            if (touch.Finger == finger) return true;
        return false;
    }

    /// <param name="IsDown">Whether the finger is on the screen now.</param>
    /// <param name="IsNew">Whether it went down after the last frame, even if it has been lifted since.</param>
    private readonly record struct Finger(Vector2 Position, bool IsDown, bool IsNew);
}

/// <summary>What a finger does in this frame. Began and Ended each last a frame, even for a short touch.</summary>
public enum TouchPhase { Began, Moved, Resting, Ended }

/// <summary>A finger on the screen in this frame.</summary>
/// <param name="Finger">Number of the finger, from 0. It stays the same while the finger is down.</param>
/// <param name="Position">Logical pixels from the lower left corner.</param>
/// <param name="Delta">Movement in pixels since the last frame.</param>
/// <param name="StartWidget">The widget on which the touch began, or null.</param>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Delta, Widget? StartWidget);
