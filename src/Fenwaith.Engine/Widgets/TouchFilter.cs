namespace Fenwaith.Engine;

/// <summary>Filters presses by the pointer or a finger. A button that appears there is blocked for a moment.</summary>
internal sealed class TouchFilter(WidgetSearch search)
{
    /// <summary>Distance in logical pixels up to which two presses count as aimed at the same place.</summary>
    private const float SamePositionDistance = 24;

    private readonly PressFilter _filter = new();

    /// <summary>Position of the pointer or finger in the last frame, or null if there was none.</summary>
    private Vector2? _lastPosition;

    /// <summary>Position at which a new button has last appeared under the pointer or finger. Only presses nearby are blocked.</summary>
    private Vector2? _blockedPosition;
    private Press? _lastPress;

    private readonly record struct Press(Vector2 Position, double Time)
    {
        public bool IsRecent => Clock.RealTime < Time + PressFilter.BlockSeconds;
    }

    /// <summary>Called once per frame, before presses are handled.</summary>
    public void Update(Vector2 position)
    {
        if (_lastPosition is { } lastPosition)
        {
            // Check the old position: if the pointer has moved, the button at its new position isn't necessarily new.
            BlockNewButtonAt(lastPosition);
            if (_blockedPosition is { } blockedPosition && !IsNear(position, blockedPosition)) _filter.Unblock();
        }
        // The button at the new position was there before the pointer came, so record it without blocking it.
        if (_lastPosition != position) _filter.RecordTarget(search.FindButtonAt(position));
        _lastPosition = position;
    }

    private void BlockNewButtonAt(Vector2 position)
    {
        var widget = search.FindPointerTarget(position);
        if (!_filter.RecordTarget(WidgetSearch.FindButton(widget))) return;
        var isScrolling = WidgetSearch.FindScrollArea(widget) is { IsMoving: true }; // the player expects other buttons then
        if (isScrolling || HasMovedSincePress(position)) return;
        _blockedPosition = position;
        _filter.Block();
    }

    /// <summary>Whether the pointer has moved since a press a moment ago. The next press is intended then.</summary>
    private bool HasMovedSincePress(Vector2 position) => _lastPress is { IsRecent: true } press && !IsNear(position, press.Position);

    /// <summary>Called at the start of each frame. Tracks the place of a press for a moment, because the finger may press again.</summary>
    public void WatchLastPosition()
    {
        if (_lastPosition is not { } position) return;
        if (_lastPress is { IsRecent: true })
        {
            Update(position);
            return;
        }
        _filter.Reset();
        _lastPosition = null;
        _lastPress = null;
    }

    public bool TryAcceptPress(Button button)
    {
        if (_lastPosition is { } position) _lastPress = new(position, Clock.RealTime);
        return _filter.TryAcceptPress(button);
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SamePositionDistance * SamePositionDistance;
}
