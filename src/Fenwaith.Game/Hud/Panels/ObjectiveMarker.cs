namespace Fenwaith.Game;

/// <summary>Marks a team's flag or base, with its distance. Out of sight, the marker is at the screen's edge.</summary>
/// <param name="edgeDistances">Distances from the edges of the screen while the flag or base is out of sight.</param>
/// <param name="other">The marker of the other team's flag or base. This marker moves out of its way.</param>
public sealed class ObjectiveMarker(EdgeDistances edgeDistances, ObjectiveMarker? other)
{
    private const float MinDistance = 12; // closer flags and bases are easy to see without a marker
    private const int DistanceStep = 5; // in metres. Rounding keeps the number from flickering

    // Within this many pixels of the crosshair, the marker shrinks, so that it doesn't cover the player's target.
    private const float ShrinkRadius = 120, MinScale = 0.5f;

    private readonly EdgeProjection _projection = new(edgeDistances);
    private readonly MarkerPlacement _placement = new(other?._placement, topDistance: edgeDistances.Top);
    private int? _shownMetres; // the distance on the label. Null before it's first shown
    private int _shownSeconds; // the countdown on the label. 0 while the icon is shown instead

    public required Node Node { get; init; }

    /// <summary>Points towards the flag or base while it's out of sight.</summary>
    public required Node Arrow { get; init; }
    public required Label DistanceLabel { get; init; }

    /// <summary>Fills while the flag or base is being captured.</summary>
    public required Gauge Ring { get; init; }

    /// <summary>The icon in the ring. While a flag is being captured, the remaining seconds are shown instead.</summary>
    public required Node StatusIcon { get; init; }
    public required Label CountdownLabel { get; init; }

    public void Hide()
    {
        Node.IsOn = false;
        _placement.Hide();
    }

    /// <param name="portal">The flag or base to mark.</param>
    /// <param name="viewerPosition">Position of the vehicle that the player is driving or watching.</param>
    /// <param name="takenAreas">The areas that the marker has to avoid.</param>
    internal void Show(CtfPortal portal, Camera camera, Vector3 viewerPosition, ScreenAreas? takenAreas)
    {
        var distance = (int)Vector3.Distance(viewerPosition, portal.MarkerPosition);
        if (distance <= MinDistance)
        {
            Hide();
            return;
        }

        Node.IsOn = true;
        var (position, arrowRadians) = _projection.Project(camera, portal.MarkerPosition);
        MoveTo(_placement.Place(position, takenAreas, Clock.Delta));

        Arrow.IsOn = arrowRadians != null;
        if (arrowRadians is { } radians) Arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, radians);

        Ring.Fill = portal.CaptureProgress;
        var secondsLeft = portal is CtfFlag flag ? flag.Countdown.SecondsLeft : 0; // bases have no countdown
        ShowCountdown(secondsLeft);
        var roundedDistance = distance - distance % DistanceStep;
        ShowDistance(roundedDistance);
    }

    private void MoveTo(Vector3 position)
    {
        Node.Position = position;
        var crosshairDistance = Vector2.Distance(new(position.X, position.Y), new Vector2(Screen.Width, Screen.Height) / 2);
        Node.LocalScale = new(Math.Clamp(crosshairDistance / ShrinkRadius, MinScale, 1));
    }

    private void ShowDistance(int metres)
    {
        if (metres == _shownMetres) return;
        _shownMetres = metres;
        DistanceLabel.Text = UiText.Metres.Format(metres);
    }

    private void ShowCountdown(int seconds)
    {
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        StatusIcon.IsOn = seconds == 0;
        CountdownLabel.Text = seconds == 0 ? "" : seconds.ToString("00", CultureInfo.InvariantCulture);
    }
}
