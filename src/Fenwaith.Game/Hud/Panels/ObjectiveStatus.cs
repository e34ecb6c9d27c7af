namespace Fenwaith.Game;

/// <summary>
/// Shows what happens to the flag or base of one team: with a short status below the score, a marker on the screen and a dot on the minimap.
/// </summary>
public sealed class ObjectiveStatus : Component
{
    private const double BlinkSeconds = 0.6;

    /// <summary>What the status text says. Null before it's first shown.</summary>
    private (int CarrierId, bool IsWreck, bool IsClaimed, int Percent)? _shownState;

    public required bool IsEnemy { get; init; }
    public required ObjectiveMarker Marker { get; init; }
    public required Node MinimapDot { get; init; }
    public required Label Text { get; init; }

    /// <summary>The status text with its icon and background.</summary>
    public required Node Panel { get; init; }

    /// <summary>Blinks behind the status text while the flag or base is being captured.</summary>
    public required Node AlarmLight { get; init; }

    public override void OnStarted() => Hide();

    public override void OnLateFrame()
    {
        var portal = GameConfig.IsTutorial ? null : FindPortal();
        if (portal == null || GameManager.Instance is not { IsGameStarted: true, IsGameOver: false } battle)
        {
            Hide();
            return;
        }
        Panel.IsOn = MinimapDot.IsOn = true;
        AlarmLight.IsOn = portal.CaptureProgress > 0 && Clock.Now % BlinkSeconds < BlinkSeconds / 2;
        if (HudMiniMap.Instance is { } map) MinimapDot.LocalPosition = map.ToMapPosition(portal.MarkerPosition);
        ShowMarker(portal, battle);
        ShowText(portal);
    }

    private CtfPortal? FindPortal()
    {
        if (CtfManager.Instance is not { } ctfManager) return null;
        foreach (var portal in ctfManager.Portals)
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
        var isOnOwnVehicle = portal is CtfFlag { IsEnemy: true, IsCarriedByPlayer: true };
        if (!isOnOwnVehicle && battle.playerCamera?.Target.OrNull() is { } viewer && Scenes.MainCamera is { } camera)
            Marker.Show(portal, camera, viewer.Position, battle.otmManager?.TakenAreas);
        else Marker.Hide();
    }

    private void ShowText(CtfPortal portal)
    {
        var flag = portal as CtfFlag;
        var isClaimed = flag is { Carrier: null, CaptureProgress: > 0 };
        var isWreck = flag?.Carrier is { IsDestroyed: true };
        var percent = flag == null ? (int)(100 * portal.CaptureProgress) : 0;
        var state = (flag?.Carrier?.PlayerId ?? 0, isWreck, isClaimed, percent);
        if (state == _shownState) return;
        _shownState = state;
        Text.Text = flag switch
        {
            null => UiText.BaseCaptureProgress.Format(percent),
            { Carrier: { IsDestroyed: true } } => UiText.FlagDropped,
            { Carrier: { } carrier } => ChatBoardManager.GetColoredName(carrier),
            _ => isClaimed ? UiText.FlagBeingTaken : UiText.FlagAtBase,
        };
    }
}
