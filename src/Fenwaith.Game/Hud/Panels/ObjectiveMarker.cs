namespace Fenwaith.Game;

/// <summary>
/// Shows where the flag or base of one team is: with a marker on the screen, a short status below the score and a dot on the minimap. While
/// the flag or base is out of sight, the marker stays at the edge of the screen.
/// </summary>
public sealed class ObjectiveMarker : Component
{
    /// <summary>The marker is hidden within this many metres of the flag or base, which is easy to see from there.</summary>
    private const float MinDistance = 12;

    /// <summary>Vertical distance between two markers, in screen units. This is more than the height of a marker.</summary>
    private const float Gap = 84;

    /// <summary>The marker shrinks within this many screen units of the crosshair, so that it doesn't cover the player's target.</summary>
    private const float ShrinkRadius = 120;

    /// <summary>
    /// If a flag or base behind the camera moves past the centre by this fraction of the screen's height, its marker changes to the other
    /// side of the screen.
    /// </summary>
    private const float SideChangeShare = 0.1f;

    /// <summary>How fast the marker moves aside to make room for a name.</summary>
    private const float MakeRoomPace = 25;

    /// <summary>How fast the marker moves back once the name is gone. This is slower, because another name may follow.</summary>
    private const float ReturnPace = 4;

    /// <summary>Size of a marker including the text with the distance, in screen units.</summary>
    private static readonly Vector2 _markerSize = new(60, 82);

    /// <summary>Offset from the position of a marker to the centre of the area that it covers with its text.</summary>
    private static readonly Vector3 _centreOffset = new(0, -11, 0);

    // The values that the labels currently show
    private int _metres = -1, _seconds;
    private (int Carrier, bool IsWreck, bool IsClaimed, int Percent) _state = (-1, false, false, -1);

    /// <summary>
    /// How many screen units the marker has moved up to make room for names and for the other marker. Changes gradually, so that the marker
    /// doesn't jump whenever a name passes it.
    /// </summary>
    private float _shiftUp;

    /// <summary>The position that the marker is moving to.</summary>
    private Vector3 _targetPosition;

    /// <summary>
    /// The side of the screen on which the marker is shown while the flag or base is behind the camera: -1 for left, 1 for right.
    /// </summary>
    private int _screenSide = 1;

    public required bool IsEnemy { get; init; }

    /// <summary>The marker on the screen.</summary>
    public required Node Mark { get; init; }

    /// <summary>Points towards the flag or base while it's out of sight.</summary>
    public required Node Arrow { get; init; }

    /// <summary>Shows the distance to the flag or base in metres.</summary>
    public required Label Metres { get; init; }

    /// <summary>Fills while the flag or base is being captured.</summary>
    public required Gauge Ring { get; init; }

    /// <summary>The icon in the ring. While a flag is being captured, the remaining seconds are shown instead.</summary>
    public required Node StatusIcon { get; init; }
    public required Label Countdown { get; init; }

    /// <summary>
    /// Distance in screen units from the edges of the screen to the oval on which markers are placed while their flag or base is out of
    /// sight. X is for the left and right edges, Y for the bottom and Z for the top. The corners remain free for buttons and the minimap.
    /// </summary>
    public required Vector3 Edges { get; init; }

    /// <summary>The other team's marker. This one moves out of its way.</summary>
    public ObjectiveMarker? Other { get; init; }

    public required Node Panel { get; init; }
    public required Label State { get; init; }

    /// <summary>Blinks behind the status text while the flag or base is being captured.</summary>
    public required Node Alarm { get; init; }
    public required Node Dot { get; init; }

    public override void Started() => Hide();

    public override void LateFrame()
    {
        var portal = GameConfig.IsTutorial ? null : FindPortal();
        if (portal == null || GameManager.Instance is not { IsGameStarted: true, IsGameOver: false } battle)
        {
            Hide();
            return;
        }
        Panel.IsOn = Dot.IsOn = true;
        Alarm.IsOn = portal.TakingProgress > 0 && Clock.Now % 0.6 < 0.3;
        if (HudMiniMap.Instance is { } map) Dot.LocalPosition = map.ToMap(portal.MarkerPosition);
        ShowMark(portal, battle);
        ShowState(portal);
    }

    private CtfPortal? FindPortal()
    {
        if (CtfManager.Instance is not { } aims) return null;
        foreach (var portal in aims.Portals)
            if (portal.IsEnemy == IsEnemy) return portal;
        return null;
    }

    private void Hide() => Mark.IsOn = Panel.IsOn = Dot.IsOn = false;

    private void ShowMark(CtfPortal portal, GameManager battle)
    {
        var viewer = battle.playerCamera?.Target.OrNull();
        if (viewer == null || Scenes.MainCamera is not { } camera || portal is CtfFlag { IsEnemy: true, IsWithPlayer: true })
        {
            Mark.IsOn = false;
            return;
        }
        var metres = (int)Vector3.Distance(viewer.Position, portal.MarkerPosition);
        var isNew = !Mark.IsOn;
        Mark.IsOn = metres > MinDistance;
        if (!Mark.IsOn) return;
        var isSeen = ProjectToScreen(camera, portal.MarkerPosition, out var at, out var heading);
        var own = at.Y;
        if (Other is { Mark.IsOn: true, _targetPosition: var other }
            && Vector3.Distance(other, at) < Gap)
        {
            // Moves up if there is room, because buttons are at the bottom.
            var hasRoomAbove = other.Y + Gap < Screen.Height - Edges.Z;
            at.Y = other.Y + (hasRoomAbove ? Gap : -Gap);
        }
        if (battle.otmManager is { } names)
            at = names.ReserveForMarker(at + _centreOffset, _markerSize) - _centreOffset;
        _targetPosition = at;
        var aside = at.Y - own;
        var pace = MathF.Abs(aside) > MathF.Abs(_shiftUp) ? MakeRoomPace : ReturnPace;
        _shiftUp = isNew
            ? aside
            : MathUtils.Lerp(_shiftUp, aside, MathUtils.LerpFactor(pace, Clock.Delta), precision: 1);
        at.Y = MathF.Round(own + _shiftUp);
        Mark.Position = at;
        Arrow.IsOn = !isSeen;
        var toSight = Vector2.Distance(new(at.X, at.Y), new Vector2(Screen.Width, Screen.Height) / 2);
        Mark.LocalScale = new(Math.Clamp(toSight / ShrinkRadius, 0.5f, 1));
        if (!isSeen) Arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, heading);
        Ring.Fill = portal.TakingProgress;
        CountDown((portal as CtfFlag)?.SecondsLeft ?? 0);
        if (metres / 5 == _metres) return;
        _metres = metres / 5;
        Metres.Text = Words.Metres.With(metres / 5 * 5);
    }

    private void CountDown(int seconds)
    {
        if (seconds == _seconds) return;
        _seconds = seconds;
        StatusIcon.IsOn = seconds == 0;
        Countdown.Text = seconds == 0 ? "" : seconds.ToString("00", CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Calculates the marker's position on the screen. If the flag or base is out of sight, also calculates the arrow's rotation.
    /// </summary>
    /// <returns>Whether the flag or base is in sight.</returns>
    private bool ProjectToScreen(Camera camera, Vector3 place, out Vector3 at, out float heading)
    {
        var low = new Vector2(Edges.X, Edges.Y);
        var high = new Vector2(Screen.Width - Edges.X, Screen.Height - Edges.Z);
        var middle = (low + high) / 2;
        var half = (high - low) / 2;
        var seen = camera.ToScreen(place);
        var way = new Vector2(seen.X, seen.Y) - middle;
        var share = (way / half).Length(); // less than 1 inside the oval
        heading = 0;
        if (seen.Z > 0 && share < 1)
        {
            at = new(MathF.Round(seen.X), MathF.Round(seen.Y), 0);
            return true;
        }
        // Positions behind the camera are projected upside down, but their markers belong at the bottom of the screen. The marker for a
        // position right beside the camera doesn't move.
        if (seen.Z <= 0) way = new(-way.X, MathF.Min(-way.Y, MathF.Max(way.Y, -way.Y - Screen.Height)));
        if (way.Y <= 0) way.X = BesideVehicle(way);
        var onEdge = way / (way / half).Length();
        heading = MathF.Atan2(-onEdge.X, onEdge.Y);
        at = new(MathF.Round(middle.X + onEdge.X), MathF.Round(middle.Y + onEdge.Y), 0);
        return false;
    }

    /// <summary>
    /// Returns the horizontal offset of a marker at the bottom of the screen, which has to be beside the player's vehicle. In front of the
    /// vehicle, the marker would look like something that the player carries.
    /// </summary>
    private float BesideVehicle(Vector2 way)
    {
        var least = SideChangeShare * Screen.Height;
        if (MathF.Abs(way.X) > least) _screenSide = MathF.Sign(way.X);
        return _screenSide * Math.Max(Math.Max(MathF.Abs(way.X), least), 2 * MathF.Abs(way.Y));
    }

    private void ShowState(CtfPortal portal)
    {
        var flag = portal as CtfFlag;
        var isClaimed = flag is { Carrier: null, TakingProgress: > 0 };
        var isWreck = flag?.Carrier is { IsDestroyed: true };
        var percent = flag == null ? (int)(100 * portal.TakingProgress) : 0;
        var state = (flag?.Carrier?.PlayerId ?? 0, isWreck, isClaimed, percent);
        if (state == _state) return;
        _state = state;
        State.Text = flag switch
        {
            null => Words.BaseTaken.With(percent),
            { Carrier: { IsDestroyed: true } } => Words.FlagDropped,
            { Carrier: { } carrier } => ChatBoardManager.NameOf(carrier),
            _ => isClaimed ? Words.FlagBeingTaken : Words.FlagAtHome,
        };
    }
}
