namespace Fenwaith.Game;

/// <summary>
/// A marker on the screen that shows where the flag or base of one team is, and how far away. While the flag or base is out of sight, the
/// marker stays at the edge of the screen.
/// </summary>
public sealed class ObjectiveMarker
{
    /// <summary>The marker is hidden within this many metres of the flag or base, which is easy to see from there.</summary>
    private const float MinDistance = 12;

    /// <summary>The distance is rounded down to a multiple of this, in metres, so that the number doesn't flicker.</summary>
    private const int DistanceStep = 5;

    /// <summary>Vertical distance between two markers, in screen units. This is more than the height of a marker.</summary>
    private const float MarkerSpacing = 84;

    /// <summary>The marker shrinks within this many screen units of the crosshair, so that it doesn't cover the player's target.</summary>
    private const float ShrinkRadius = 120;

    /// <summary>How fast the marker moves aside to make room for a name.</summary>
    private const float MoveAsideSpeed = 25;

    /// <summary>How fast the marker moves back once the name is gone. This is slower, because another name may follow.</summary>
    private const float ReturnSpeed = 4;

    /// <summary>Size of a marker including the text with the distance, in screen units.</summary>
    private static readonly Vector2 _markerSize = new(60, 82);

    /// <summary>Offset from the position of a marker to the centre of the area that it covers with its text.</summary>
    private static readonly Vector3 _areaOffset = new(0, -11, 0);

    private readonly EdgeProjection _projection;
    private readonly float _topDistance;

    /// <summary>The distance on the label. Null before it's first shown.</summary>
    private int? _shownMetres;
    private int _shownSeconds;

    /// <summary>
    /// How many screen units the marker has moved up to make room for names and for the other marker. Changes gradually, so that the marker
    /// doesn't jump whenever a name passes it.
    /// </summary>
    private float _verticalOffset;

    /// <summary>The position that the marker is moving to.</summary>
    private Vector3 _targetPosition;

    /// <param name="edgeDistances">
    /// Distances from the edges of the screen to the oval on which the marker is placed while the flag or base is out of sight. X is for left
    /// and right, Y for the bottom and Z for the top, in screen units.
    /// </param>
    public ObjectiveMarker(Vector3 edgeDistances)
    {
        _projection = new(edgeDistances);
        _topDistance = edgeDistances.Z;
    }

    public required Node Node { get; init; }

    /// <summary>Points towards the flag or base while it's out of sight.</summary>
    public required Node Arrow { get; init; }

    /// <summary>Shows the distance to the flag or base in metres.</summary>
    public required Label DistanceLabel { get; init; }

    /// <summary>Fills while the flag or base is being captured.</summary>
    public required Gauge Ring { get; init; }

    /// <summary>The icon in the ring. While a flag is being captured, the remaining seconds are shown instead.</summary>
    public required Node StatusIcon { get; init; }
    public required Label CountdownLabel { get; init; }

    /// <summary>The marker of the other team's flag or base. This marker moves out of its way.</summary>
    public ObjectiveMarker? Other { get; init; }

    public void Hide() => Node.IsOn = false;

    /// <param name="viewerPosition">Position of the vehicle that the player is driving or watching.</param>
    /// <param name="takenAreas">The areas that the marker has to avoid.</param>
    internal void Show(CtfPortal portal, Camera camera, Vector3 viewerPosition, ScreenAreas? takenAreas)
    {
        var distance = (int)Vector3.Distance(viewerPosition, portal.MarkerPosition);
        var wasHidden = !Node.IsOn;
        Node.IsOn = distance > MinDistance;
        if (!Node.IsOn) return;
        var (position, arrowRadians) = _projection.Project(camera, portal.MarkerPosition);
        Place(position, takenAreas, isImmediate: wasHidden);
        Arrow.IsOn = arrowRadians != null;
        if (arrowRadians is { } radians) Arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, radians);
        Ring.Fill = portal.CaptureProgress;
        CountDown((portal as CtfFlag)?.Countdown.SecondsLeft ?? 0);
        ShowDistance(distance / DistanceStep * DistanceStep);
    }

    /// <param name="position">Where the marker would be if nothing was in its way.</param>
    /// <param name="isImmediate">Whether the marker moves out of the way immediately, because it has just appeared.</param>
    private void Place(Vector3 position, ScreenAreas? takenAreas, bool isImmediate)
    {
        _targetPosition = FindFreePosition(position, takenAreas);
        var offset = _targetPosition.Y - position.Y;
        var speed = MathF.Abs(offset) > MathF.Abs(_verticalOffset) ? MoveAsideSpeed : ReturnSpeed;
        _verticalOffset = isImmediate
            ? offset
            : Smoothing.Lerp(_verticalOffset, offset, Smoothing.GetFactor(speed, Clock.Delta), precision: 1);
        position.Y = MathF.Round(position.Y + _verticalOffset);
        Node.Position = position;
        var crosshairDistance = Vector2.Distance(new(position.X, position.Y), new Vector2(Screen.Width, Screen.Height) / 2);
        Node.LocalScale = new(Math.Clamp(crosshairDistance / ShrinkRadius, 0.5f, 1));
    }

    /// <summary>Finds a position above or below the other marker, and above any names.</summary>
    private Vector3 FindFreePosition(Vector3 position, ScreenAreas? takenAreas)
    {
        if (Other is { Node.IsOn: true, _targetPosition: var otherPosition } && Vector3.Distance(otherPosition, position) < MarkerSpacing)
        {
            // The marker moves above the other one if there is room, because the bottom of the screen is needed for buttons.
            var hasRoomAbove = otherPosition.Y + MarkerSpacing < Screen.Height - _topDistance;
            position.Y = otherPosition.Y + (hasRoomAbove ? MarkerSpacing : -MarkerSpacing);
        }
        return takenAreas == null ? position : takenAreas.PlaceMarker(position + _areaOffset, _markerSize) - _areaOffset;
    }

    private void ShowDistance(int metres)
    {
        if (metres == _shownMetres) return;
        _shownMetres = metres;
        DistanceLabel.Text = UiText.Metres.Format(metres);
    }

    private void CountDown(int seconds)
    {
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        StatusIcon.IsOn = seconds == 0;
        CountdownLabel.Text = seconds == 0 ? "" : seconds.ToString("00", CultureInfo.InvariantCulture);
    }
}
