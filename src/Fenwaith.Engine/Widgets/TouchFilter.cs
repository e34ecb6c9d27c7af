namespace Fenwaith.Engine;

/// <summary>
/// Filters presses by the pointer or by one finger. If a button appears under it while it rests there, presses are blocked until it moves
/// away, or for a moment.
/// </summary>
internal sealed class TouchFilter(WidgetSearch search) : PressFilter
{
    /// <summary>Distance in logical pixels up to which two presses count as aimed at the same place.</summary>
    private const float SamePositionDistance = 24;

    /// <summary>Position of the pointer or finger in the last frame, or null if there was none.</summary>
    private Vector2? _lastPosition;

    /// <summary>Position at which a new button has appeared under the pointer or finger. Presses nearby are ignored for a moment.</summary>
    private Vector2 _blockedPosition;

    private Vector2 _lastPressPosition;
    private double _lastPressTime = double.NegativeInfinity;

    /// <summary>Called once per frame, before presses are handled.</summary>
    public void Update(Vector2 position)
    {
        if (_lastPosition is { } lastPosition)
        {
            // Check the old position: if the pointer has moved, the button at its new position isn't necessarily new.
            var isNew = UpdateTarget(search.FindButtonAt(lastPosition, out var isScrolling));
            if (isNew && !isScrolling && !HasMovedAhead(lastPosition))
            {
                _blockedPosition = lastPosition;
                Block();
            }
            if (!IsNear(position, _blockedPosition)) Unblock();
        }
        // The button at the new position was there before the pointer came, so record it without blocking it.
        if (_lastPosition != position) UpdateTarget(search.FindButtonAt(position, out _));
        _lastPosition = position;
    }

    /// <summary>
    /// Called once per frame for each finger. A lifted finger is tracked until a second after its last press, because it may press the same
    /// place again.
    /// </summary>
    public void UpdateLiftedFinger()
    {
        if (Clock.RealTime < _lastPressTime + BlockSeconds)
        {
            if (_lastPosition is { } position) Update(position);
            return;
        }
        Reset();
        (_lastPressTime, _lastPosition) = (double.NegativeInfinity, null);
    }

    public override bool TryAcceptPress(Button button)
    {
        (_lastPressTime, _lastPressPosition) = (Clock.RealTime, _lastPosition ?? default);
        return base.TryAcceptPress(button);
    }

    /// <summary>
    /// Whether the player has moved the pointer since pressing a button a moment ago. The next press is intended then, even on a new
    /// button.
    /// </summary>
    private bool HasMovedAhead(Vector2 position) =>
        Clock.RealTime < _lastPressTime + BlockSeconds && !IsNear(position, _lastPressPosition);

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePositionDistance * SamePositionDistance;
}
