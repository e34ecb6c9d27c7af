namespace Fenwaith.Engine;

/// <summary>Filters presses by the pointer or by one finger.</summary>
internal sealed class TouchFilter : PressFilter
{
    /// <summary>Distance in logical pixels up to which two presses count as aimed at the same place.</summary>
    private const float SamePlaceDistance = 24;

    /// <summary>Position of the pointer or finger in the last frame, or null if there was none.</summary>
    private Vector2? _lastPosition;

    /// <summary>Where a new button has appeared under the pointer or finger. Presses near this position are ignored for a moment.</summary>
    private Vector2 _blockedPosition;

    private Vector2 _lastPressPosition;
    private double _lastPressAt = double.NegativeInfinity;

    /// <summary>Called once per frame, before presses are handled.</summary>
    public void Update(Vector2 hand)
    {
        if (_lastPosition is { } before)
        {
            // Compare buttons at the old position to see whether a new one has appeared. The one at the new position may have been there
            // for a while.
            var isNew = HasChanged(Widgets.ButtonAt(before, out var isTurned));
            if (isNew && !isTurned && !HasAimedAhead(before))
            {
                _blockedPosition = before;
                Wait();
            }
            if (!IsNear(hand, _blockedPosition)) Unblock();
        }
        if (_lastPosition != hand) HasChanged(Widgets.ButtonAt(hand, out _));
        _lastPosition = hand;
    }

    /// <summary>
    /// Called once per frame for each finger. A lifted finger is tracked until a second after its last press, because it may press the same
    /// place again.
    /// </summary>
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
    /// Whether the player has just pressed something elsewhere, and then moved to this position before the next button appeared there.
    /// </summary>
    private bool HasAimedAhead(Vector2 hand) =>
        Clock.SinceStart < _lastPressAt + BlockSeconds && !IsNear(hand, _lastPressPosition);

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePlaceDistance * SamePlaceDistance;
}
