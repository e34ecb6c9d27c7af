namespace Fenwaith.Engine;

/// <summary>Ignores presses by the pointer or by one finger on a button that has only just appeared there.</summary>
/// <remarks>It watches one position for new buttons: that of the pointer or finger or, for a moment, the place of the last press.</remarks>
internal sealed class TouchFilter(WidgetSearch search)
{
    /// <summary>Distance in logical pixels up to which two presses count as aimed at the same place.</summary>
    private const float SamePositionDistance = 24;

    private readonly PressFilter _filter = new();

    private Vector2? _watchedPosition; // the position that is watched for new buttons, or null while the finger is away

    /// <summary>Where a new button was last blocked. The filter only blocks presses near it.</summary>
    private Vector2 _blockedPosition;

    private Vector2 _lastPressPosition;
    private double _lastPressTime = double.NegativeInfinity;

    private bool WasPressedRecently => Clock.RealTime < _lastPressTime + PressFilter.BlockSeconds;

    /// <summary>Called at the start of each frame for fingers, which may be away. After a press, the finger may soon press again.</summary>
    public void WatchLastPress()
    {
        if (_watchedPosition is not { } position) return;
        if (WasPressedRecently)
        {
            MoveTo(position);
            return;
        }
        _filter.Reset();
        _watchedPosition = null;
    }

    /// <summary>Called in each frame with the position of the pointer or finger, before presses are handled.</summary>
    public void MoveTo(Vector2 position)
    {
        if (_watchedPosition is { } previousPosition)
        {
            // Check the old position: if the pointer has moved, the button at its new position isn't necessarily new.
            BlockNewButtonAt(previousPosition);
            if (!IsNear(position, _blockedPosition)) _filter.Unblock();
        }
        // The button at the new position was there before the pointer came, so it isn't blocked.
        if (_watchedPosition != position) _filter.SetTarget(search.FindButtonAt(position));
        _watchedPosition = position;
    }

    private void BlockNewButtonAt(Vector2 position)
    {
        var widget = search.FindPointerTarget(position);
        _filter.SetTarget(WidgetSearch.FindButton(widget));
        if (!_filter.IsTargetNew) return;
        var isScrolling = WidgetSearch.FindScrollArea(widget) is { IsMoving: true };
        var hasMovedSincePress = WasPressedRecently && !IsNear(position, _lastPressPosition);
        if (isScrolling || hasMovedSincePress) return; // the player expects other buttons then
        _blockedPosition = position;
        _filter.Block();
    }

    public bool TryAcceptPress(Button button)
    {
        if (_watchedPosition is { } position) (_lastPressPosition, _lastPressTime) = (position, Clock.RealTime);
        return _filter.TryAcceptPress(button);
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePositionDistance * SamePositionDistance;
}
