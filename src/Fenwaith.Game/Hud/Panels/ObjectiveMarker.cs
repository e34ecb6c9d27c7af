namespace Fenwaith.Game;

/// <summary>
/// Shows where the flag or base of one team is: with a marker on the screen, a short status below the score and a dot on the minimap. While
/// the flag or base is out of sight, the marker stays at the edge of the screen.
/// </summary>
public sealed class ObjectiveMarker : Component
{
    /// <summary>The marker is hidden within this many metres of the flag or base, which is easy to see from there.</summary>
    private const float MinDistance = 12;

    /// <summary>The distance is rounded down to a multiple of this, in metres, so that the number doesn't flicker.</summary>
    private const int DistanceStep = 5;

    /// <summary>Vertical distance between two markers, in screen units. This is more than the height of a marker.</summary>
    private const float MarkerSpacing = 84;

    /// <summary>The marker shrinks within this many screen units of the crosshair, so that it doesn't cover the player's target.</summary>
    private const float ShrinkRadius = 120;

    /// <summary>
    /// Keeps the marker of a flag or base behind the camera from jumping between the sides of the screen. The marker only changes sides
    /// once the flag or base is this far past the centre, as a fraction of the screen's height.
    /// </summary>
    private const float SideChangeDistance = 0.1f;

    /// <summary>How fast the marker moves aside to make room for a name.</summary>
    private const float MoveAsideSpeed = 25;

    /// <summary>How fast the marker moves back once the name is gone. This is slower, because another name may follow.</summary>
    private const float ReturnSpeed = 4;

    /// <summary>Size of a marker including the text with the distance, in screen units.</summary>
    private static readonly Vector2 _markerSize = new(60, 82);

    /// <summary>Offset from the position of a marker to the centre of the area that it covers with its text.</summary>
    private static readonly Vector3 _areaOffset = new(0, -11, 0);

    // The values on the labels. Null before they are first shown.
    private int? _shownMetres;
    private (int CarrierId, bool IsWreck, bool IsClaimed, int Percent)? _shownState;
    private int _shownSeconds;

    /// <summary>
    /// How many screen units the marker has moved up to make room for names and for the other marker. Changes gradually, so that the marker
    /// doesn't jump whenever a name passes it.
    /// </summary>
    private float _verticalOffset;

    /// <summary>The position that the marker is moving to.</summary>
    private Vector3 _targetPosition;

    /// <summary>Side of the screen for the marker while its flag or base is behind the camera: -1 for left, 1 for right.</summary>
    private int _screenSide = 1;

    public required bool IsEnemy { get; init; }

    /// <summary>The marker on the screen.</summary>
    public required Node Marker { get; init; }

    /// <summary>Points towards the flag or base while it's out of sight.</summary>
    public required Node Arrow { get; init; }

    /// <summary>Shows the distance to the flag or base in metres.</summary>
    public required Label DistanceLabel { get; init; }

    /// <summary>Fills while the flag or base is being captured.</summary>
    public required Gauge Ring { get; init; }

    /// <summary>The icon in the ring. While a flag is being captured, the remaining seconds are shown instead.</summary>
    public required Node StatusIcon { get; init; }
    public required Label CountdownLabel { get; init; }

    /// <summary>
    /// Distances from the edges of the screen to the oval on which the marker is placed while its flag or base is out of sight. X is for
    /// left and right, Y for the bottom and Z for the top, in screen units.
    /// </summary>
    public required Vector3 EdgeDistances { get; init; }

    /// <summary>The marker of the other team's flag or base. This marker moves out of its way.</summary>
    public ObjectiveMarker? Other { get; init; }

    public required Node Panel { get; init; }
    public required Label State { get; init; }

    /// <summary>Blinks behind the status text while the flag or base is being captured.</summary>
    public required Node AlarmLight { get; init; }
    public required Node Dot { get; init; }

    public override void OnStarted() => Hide();

    public override void OnLateFrame()
    {
        var portal = GameConfig.IsTutorial ? null : FindPortal();
        if (portal == null || GameManager.Instance is not { IsGameStarted: true, IsGameOver: false } battle)
        {
            Hide();
            return;
        }
        Panel.IsOn = Dot.IsOn = true;
        AlarmLight.IsOn = portal.CaptureProgress > 0 && Clock.Now % 0.6 < 0.3;
        if (HudMiniMap.Instance is { } map) Dot.LocalPosition = map.ToMapPosition(portal.MarkerPosition);
        ShowMarker(portal, battle);
        ShowState(portal);
    }

    private CtfPortal? FindPortal()
    {
        if (CtfManager.Instance is not { } ctfManager) return null;
        foreach (var portal in ctfManager.Portals)
            if (portal.IsEnemy == IsEnemy) return portal;
        return null;
    }

    private void Hide() => Marker.IsOn = Panel.IsOn = Dot.IsOn = false;

    private void ShowMarker(CtfPortal portal, GameManager battle)
    {
        var cameraTarget = battle.playerCamera?.Target.OrNull();
        if (cameraTarget == null || Scenes.MainCamera is not { } camera || portal is CtfFlag { IsEnemy: true, IsCarriedByPlayer: true })
        {
            Marker.IsOn = false;
            return;
        }
        var distance = (int)Vector3.Distance(cameraTarget.Position, portal.MarkerPosition);
        var wasHidden = !Marker.IsOn;
        Marker.IsOn = distance > MinDistance;
        if (!Marker.IsOn) return;
        var isInSight = ProjectToScreen(camera, portal.MarkerPosition, out var screenPosition, out var arrowAngle);
        PlaceMarker(screenPosition, battle.otmManager?.TakenAreas, isImmediate: wasHidden);
        Arrow.IsOn = !isInSight;
        if (!isInSight) Arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, arrowAngle);
        Ring.Fill = portal.CaptureProgress;
        CountDown((portal as CtfFlag)?.SecondsLeft ?? 0);
        ShowDistance(distance / DistanceStep * DistanceStep);
    }

    /// <param name="position">Where the marker would be if nothing was in its way.</param>
    /// <param name="isImmediate">Whether the marker moves out of the way immediately, because it has just appeared.</param>
    private void PlaceMarker(Vector3 position, ScreenAreas? takenAreas, bool isImmediate)
    {
        _targetPosition = FindFreePosition(position, takenAreas);
        var offset = _targetPosition.Y - position.Y;
        var speed = MathF.Abs(offset) > MathF.Abs(_verticalOffset) ? MoveAsideSpeed : ReturnSpeed;
        _verticalOffset = isImmediate
            ? offset
            : Smoothing.Lerp(_verticalOffset, offset, Smoothing.GetFactor(speed, Clock.Delta), precision: 1);
        position.Y = MathF.Round(position.Y + _verticalOffset);
        Marker.Position = position;
        var crosshairDistance = Vector2.Distance(new(position.X, position.Y), new Vector2(Screen.Width, Screen.Height) / 2);
        Marker.LocalScale = new(Math.Clamp(crosshairDistance / ShrinkRadius, 0.5f, 1));
    }

    /// <summary>Finds a position above or below the other marker, and above any names.</summary>
    private Vector3 FindFreePosition(Vector3 position, ScreenAreas? takenAreas)
    {
        if (Other is { Marker.IsOn: true, _targetPosition: var otherPosition } && Vector3.Distance(otherPosition, position) < MarkerSpacing)
        {
            // The marker moves above the other one if there is room, because the bottom of the screen is needed for buttons.
            var hasRoomAbove = otherPosition.Y + MarkerSpacing < Screen.Height - EdgeDistances.Z;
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

    /// <summary>
    /// Calculates the marker's position on the screen. If the flag or base is out of sight, also calculates the arrow's rotation.
    /// </summary>
    /// <returns>Whether the flag or base is in sight.</returns>
    private bool ProjectToScreen(Camera camera, Vector3 position, out Vector3 markerPosition, out float arrowAngle)
    {
        var min = new Vector2(EdgeDistances.X, EdgeDistances.Y);
        var max = new Vector2(Screen.Width - EdgeDistances.X, Screen.Height - EdgeDistances.Z);
        var centre = (min + max) / 2;
        var halfSize = (max - min) / 2;
        var screenPosition = camera.ToScreen(position);
        var offset = new Vector2(screenPosition.X, screenPosition.Y) - centre;
        var centreDistance = (offset / halfSize).Length(); // below 1 if the flag or base is inside the oval
        arrowAngle = 0;
        if (screenPosition.Z > 0 && centreDistance < 1)
        {
            markerPosition = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y), 0);
            return true;
        }
        // Positions behind the camera are projected upside down. This corrects them, so that their markers appear at the bottom of the
        // screen.
        if (screenPosition.Z <= 0) offset = new(-offset.X, MathF.Min(-offset.Y, MathF.Max(offset.Y, -offset.Y - Screen.Height)));
        if (offset.Y <= 0) offset.X = GetXBesideVehicle(offset);
        var edgeOffset = offset / (offset / halfSize).Length();
        arrowAngle = MathF.Atan2(-edgeOffset.X, edgeOffset.Y);
        markerPosition = new(MathF.Round(centre.X + edgeOffset.X), MathF.Round(centre.Y + edgeOffset.Y), 0);
        return false;
    }

    /// <summary>
    /// Returns the horizontal offset of a marker at the bottom of the screen. The marker is placed beside the player's vehicle. In front of
    /// the vehicle, it would look like something that the vehicle carries.
    /// </summary>
    private float GetXBesideVehicle(Vector2 offset)
    {
        var minX = SideChangeDistance * Screen.Height;
        if (MathF.Abs(offset.X) > minX) _screenSide = MathF.Sign(offset.X);
        return _screenSide * Math.Max(Math.Max(MathF.Abs(offset.X), minX), 2 * MathF.Abs(offset.Y));
    }

    private void ShowState(CtfPortal portal)
    {
        var flag = portal as CtfFlag;
        var isClaimed = flag is { Carrier: null, CaptureProgress: > 0 };
        var isWreck = flag?.Carrier is { IsDestroyed: true };
        var percent = flag == null ? (int)(100 * portal.CaptureProgress) : 0;
        var state = (flag?.Carrier?.PlayerId ?? 0, isWreck, isClaimed, percent);
        if (state == _shownState) return;
        _shownState = state;
        State.Text = flag switch
        {
            null => UiText.BaseCaptureProgress.Format(percent),
            { Carrier: { IsDestroyed: true } } => UiText.FlagDropped,
            { Carrier: { } carrier } => ChatBoardManager.GetColoredName(carrier),
            _ => isClaimed ? UiText.FlagBeingTaken : UiText.FlagAtBase,
        };
    }
}
