namespace Fenwaith.Engine;

/// <summary>The filter for the pointer or a finger, which press whatever is below them.</summary>
internal sealed class TouchFilter : PressFilter
{
    /// <summary>Logical pixels by which a hand can move between two presses that are meant for the same place.</summary>
    private const float SamePlaceDistance = 24;

    /// <summary>Position in the last frame, or null if there was none.</summary>
    private Vector2? _lastPosition;

    /// <summary>Where another button has appeared below the hand. Presses near this point are ignored for a moment.</summary>
    private Vector2 _waitPosition;

    private Vector2 _lastPressPosition;
    private double _lastPressAt = double.NegativeInfinity;

    /// <summary>Called once per frame, before presses are handled.</summary>
    public void Update(Vector2 hand)
    {
        if (_lastPosition is { } before)
        {
            // Only the old position shows whether another button has appeared. The one at the new position may have been there for long.
            var isNew = HasChanged(Widgets.ButtonAt(before, out var isTurned));
            if (isNew && !isTurned && !HasAimedAhead(before))
            {
                _waitPosition = before;
                Wait();
            }
            if (!IsNear(hand, _waitPosition)) StopWaiting();
        }
        if (_lastPosition != hand) HasChanged(Widgets.ButtonAt(hand, out _));
        _lastPosition = hand;
    }

    /// <summary>Called once per frame for a finger that may be lifted. For a second it may still press the same place again.</summary>
    public void FollowLifted()
    {
        if (Clock.SinceStart >= _lastPressAt + BlockSeconds) Reset();
        else if (_lastPosition is { } hand) Update(hand);
    }

    public override bool Allows(Button button)
    {
        (_lastPressAt, _lastPressPosition) = (Clock.SinceStart, _lastPosition ?? default);
        return base.Allows(button);
    }

    public override void Reset()
    {
        base.Reset();
        (_lastPressAt, _lastPosition) = (double.NegativeInfinity, null);
    }

    /// <summary>
    /// Whether the player has just pressed something elsewhere, and has moved to where the next button appears before it was there.
    /// </summary>
    private bool HasAimedAhead(Vector2 hand) => Clock.SinceStart < _lastPressAt + BlockSeconds && !IsNear(hand, _lastPressPosition);

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePlaceDistance * SamePlaceDistance;
}
