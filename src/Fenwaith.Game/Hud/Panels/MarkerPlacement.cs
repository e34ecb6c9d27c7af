namespace Fenwaith.Game;

/// <summary>Keeps a marker clear of names and of the other team's marker, by moving it aside gradually.</summary>
/// <param name="other">The placement of the other team's marker, if that one was placed first.</param>
/// <param name="topDistance">Distance from the top of the screen that markers keep, in pixels.</param>
internal sealed class MarkerPlacement(MarkerPlacement? other, float topDistance)
{
    private const float MarkerSpacing = 84; // vertical distance between two markers, which is more than their height
    private const float MoveAsideSpeed = 25, ReturnSpeed = 4; // returning is slower, because another name may follow

    private static readonly Vector2 _markerSize = new(60, 82); // in pixels, with the text below the marker
    private static readonly Vector3 _areaOffset = new(0, -11, 0); // from a marker to the centre of this area
    private Vector3? _targetPosition; // the position that the marker is moving to. Null while it's hidden
    private float _verticalOffset; // how many pixels the marker has moved up

    public void Hide() => _targetPosition = null;

    /// <param name="position">Where the marker would be if nothing was in its way.</param>
    public Vector3 Place(Vector3 position, ScreenAreas? takenAreas, float seconds)
    {
        var hasJustAppeared = _targetPosition == null;
        var targetPosition = FindFreePosition(position, takenAreas);
        _targetPosition = targetPosition;
        var offset = targetPosition.Y - position.Y;
        var speed = MathF.Abs(offset) > MathF.Abs(_verticalOffset) ? MoveAsideSpeed : ReturnSpeed;
        _verticalOffset = hasJustAppeared
            ? offset
            : Smoothing.Lerp(_verticalOffset, offset, Smoothing.GetFactor(speed, seconds), precision: 1);
        return position with { Y = MathF.Round(position.Y + _verticalOffset) };
    }

    /// <summary>Finds a position above or below the other marker, and above any names.</summary>
    private Vector3 FindFreePosition(Vector3 position, ScreenAreas? takenAreas)
    {
        if (other?._targetPosition is { } otherPosition && Vector3.Distance(otherPosition, position) < MarkerSpacing)
        {
            // The marker moves above the other one if there is room, because the bottom of the screen is needed for buttons.
            var hasRoomAbove = otherPosition.Y + MarkerSpacing < Screen.Height - topDistance;
            position.Y = otherPosition.Y + (hasRoomAbove ? MarkerSpacing : -MarkerSpacing);
        }
        return takenAreas == null ? position : takenAreas.PlaceMarker(position + _areaOffset, _markerSize) - _areaOffset;
    }
}
