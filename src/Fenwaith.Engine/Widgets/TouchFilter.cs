namespace Fenwaith.Engine;

/// <summary>Ignores presses by the pointer or by one finger on a button that has only just appeared there.</summary>
/// <remarks>
/// For example, a double click on the button of a window must not also press what is behind the window. So the filter
/// watches the position of the pointer or finger for new buttons and, while the finger is away, the place of its last
/// press.
/// </remarks>
internal sealed class TouchFilter(WidgetSearch search)
{
    /// <summary>Logical pixels up to which two presses count as aimed at the same place.</summary>
    private const float SamePositionDistance = 24;

    private readonly PressFilter _filter = new();
    private Vector2? _watchedPosition; // null once the finger has been away for a moment
    private Vector2 _blockedPosition; // where a new button was last blocked; only presses near it are ignored
    private Vector2 _lastPressPosition;
    private double _lastPressTime = double.NegativeInfinity;

    private bool WasPressedRecently => Clock.RealTime < _lastPressTime + PressFilter.BlockSeconds;

    /// <summary>Called in each frame for fingers, which may be away. After a moment, the filter forgets where the finger was.</summary>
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

    /// <summary>Called in each frame, before presses are handled, even if the pointer or finger hasn't moved.</summary>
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

    private static bool IsNear(Vector2 a, Vector2 b) =>
        Vector2.DistanceSquared(a, b) < SamePositionDistance * SamePositionDistance;
}
