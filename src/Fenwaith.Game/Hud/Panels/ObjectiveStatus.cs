namespace Fenwaith.Game;

/// <summary>Shows the state of a team's flag or base with a text, a marker and a dot on the minimap.</summary>
public sealed class ObjectiveStatus : Component
{
    private const double BlinkSeconds = 0.6;

    private GameManager? _battle;
    private ImmutableArray<CtfPortal> _portals = []; // the flags or bases of both teams. The tutorial doesn't use them
    private StatusText? _shownText; // what the status text says. Null before it's first shown

    public required bool IsEnemy { get; init; }
    public required ObjectiveMarker Marker { get; init; }
    public required HudMiniMap Minimap { get; init; }
    public required Node MinimapDot { get; init; }
    public required Label Text { get; init; }
    public required Node Panel { get; init; }

    /// <summary>Blinks behind the status text while the flag or base is being captured.</summary>
    public required Node AlarmLight { get; init; }

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        if (!GameConfig.IsTutorial) _portals = CtfManager.Instance?.Portals ?? [];
        Hide();
    }

    public override void OnLateFrame()
    {
        if (FindPortal() is not { } portal || _battle is not { IsGameStarted: true, IsGameOver: false } battle)
        {
            Hide();
            return;
        }
        Panel.IsOn = MinimapDot.IsOn = true;
        AlarmLight.IsOn = portal.CaptureProgress > 0 && Clock.Now % BlinkSeconds < BlinkSeconds / 2;
        MinimapDot.LocalPosition = Minimap.ToMapPosition(portal.MarkerPosition);
        ShowMarker(portal, battle);
        ShowText(portal);
    }

    private CtfPortal? FindPortal()
    {
        foreach (var portal in _portals)
            if (portal.IsEnemy == IsEnemy) return portal;
        return null;
    }

    private void Hide()
    {
        Marker.Hide();
        Panel.IsOn = MinimapDot.IsOn = false;
    }

    private void ShowMarker(CtfPortal portal, GameManager battle)
    {
        var isCarriedByPlayer = portal is CtfFlag { IsEnemy: true, IsCarriedByPlayer: true };
        var viewer = battle.View.Camera?.Target.OrNull();
        if (isCarriedByPlayer || viewer == null || Scenes.MainCamera is not { } camera)
        {
            Marker.Hide();
            return;
        }
        Marker.Show(portal, camera, viewer.Position, battle.VehicleLabels?.TakenAreas);
    }

    /// <summary>Formats the text only if it has changed, because that allocates memory.</summary>
    private void ShowText(CtfPortal portal)
    {
        var text = StatusText.Describe(portal);
        if (text == _shownText) return;
        _shownText = text;
        Text.Text = text.Format();
    }

    private enum Status { AtBase, BeingTaken, Carried, Dropped, BaseCapture }

    /// <summary>What the status text says. It can be compared without formatting the text.</summary>
    /// <param name="Carrier">The vehicle that is carrying the flag, if any.</param>
    /// <param name="Percent">How much of a base has been captured.</param>
    private readonly record struct StatusText(Status Status, VehicleController? Carrier = null, int Percent = 0)
    {
        public static StatusText Describe(CtfPortal portal) => portal switch
        {
            CtfFlag { Carrier.IsDestroyed: true } => new(Status.Dropped),
            CtfFlag { Carrier: { } carrier } => new(Status.Carried, carrier),
            CtfFlag { CaptureProgress: > 0 } => new(Status.BeingTaken),
            CtfFlag => new(Status.AtBase),
            _ => new(Status.BaseCapture, Percent: (int)(100 * portal.CaptureProgress)), // other portals are bases
        };

        public string Format() => Status switch
        {
            Status.Dropped => UiText.FlagDropped,
            Status.Carried => ChatBoardManager.GetColoredName(Carrier!),
            Status.BeingTaken => UiText.FlagBeingTaken,
            Status.AtBase => UiText.FlagAtBase,
            _ => UiText.BaseCaptureProgress.Format(Percent),
        };
    }
}
