namespace Fenwaith.Game;

/// <summary>The minimap. It shows the battlefield from above, with north up, and all visible vehicles.</summary>
public sealed class HudMiniMap : Component, IRegistered, IBattleListener
{
    private const float timeBeetwenBlinking = 0.5f, SecondsBetweenSightings = 5;
    private const int quantityBlinks = 7;

    /// <summary>
    /// Scale of the minimap icon for the vehicle that a spectator is watching. Makes it as large as the arrow for the player's own vehicle.
    /// </summary>
    private const float WatchedSize = 1.6f;

    private HudMapItem[] tankItemArray = [];
    private Camera? mainCamera;
    private float koefWidth, koefHeight;
    private bool isTankListReady, isPlayEnemySightedReady = true;

    public static HudMiniMap? Instance => Registry<HudMiniMap>.Newest;

    /// <summary>The image of the map, with its origin in the upper left corner. All icons are children of this node.</summary>
    public required Node miniMapSprite { get; init; }

    public override void Created()
    {
        mainCamera = SceneNodeUtils.GetMainCamera();
        if (Terrain.Active is not { } terrain)
        {
            FWDebug.LogError("Terrain must have tag - Terrain !");
            return;
        }
        koefWidth = miniMapSprite.Area.Size.X / terrain.Width;
        koefHeight = miniMapSprite.Area.Size.Y / terrain.Length;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Map;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    public void RefreshTankList()
    {
        isTankListReady = false;
        foreach (var item in tankItemArray) item.DestroyIcons();
        if (GameManager.Instance is not { } battle) return;
        var living = battle.GetAllTankControllers().Where(static tank => tank is { IsGone: false, IsDestroyed: false });
        tankItemArray = [.. living.Select(tank => new HudMapItem(tank, miniMapSprite))];
        foreach (var item in tankItemArray)
        {
            item.SetupKoef(koefWidth, koefHeight, miniMapSprite.Area.Size.Y);
            item.miniMapTankIcon?.IsOn = item.tankController.IsSpotted; // vehicles that are already visible aren't announced again
            Show(item);
        }
        var own = Array.Find(tankItemArray, static item => item.tankController.isMine);
        own?.miniMapTankIcon?.SetSiblingIndex(-1); // draws the icon in front of the others
        isTankListReady = true;
    }

    /// <summary>Converts a position on the battlefield to a position on the minimap's image.</summary>
    public Vector3 ToMap(Vector3 place) => new(place.X * koefWidth, place.Z * koefHeight - miniMapSprite.Area.Size.Y, 0);

    /// <summary>Makes a player's icon blink after the player has sent a message.</summary>
    public void BlinkingIconByPlayerId(int playerId)
    {
        foreach (var item in tankItemArray)
            if (item.tankController.PlayerId == playerId) Begin(Blink(item));
    }

    public override void LateFrame()
    {
        if (!isTankListReady) return;
        var isOutdated = false;
        foreach (var item in tankItemArray)
        {
            if (item.areIconsDestroyed || item.tankController.IsGone || item.tankController.IsDestroyed) isOutdated = true;
            else if (item.isBlinking) PlaceIcon(item);
            else Show(item);
        }
        if (isOutdated) RefreshTankList();
    }

    private void Show(HudMapItem item)
    {
        var tank = item.tankController;
        if (item.miniMapTankIcon is not { } icon) return;
        if (!icon.IsOn && tank is { IsSpotted: true, IsEnemy: true } && isPlayEnemySightedReady) AnnounceEnemy();
        icon.IsOn = tank.IsSpotted || tank.isMine;
        if (icon.IsOn) PlaceIcon(item);
    }

    private void PlaceIcon(HudMapItem item)
    {
        if (item.tankController.isMine && mainCamera.OrNull() is { } camera) item.UpdatePosition(camera);
        else item.UpdatePosition();
        MarkWatched(item);
    }

    private static void MarkWatched(HudMapItem item)
    {
        var isWatched = !item.tankController.isMine && item.tankController == GameManager.Instance?.playerCamera?.Followed;
        var size = new Vector3(isWatched ? WatchedSize : 1);
        if (item.miniMapTankIcon is not { } icon || icon.LocalScale == size) return;
        icon.LocalScale = size;
        if (isWatched) icon.SetSiblingIndex(-1); // draws the icon in front of the others
    }

    /// <summary>
    /// Announces an enemy that has become visible. From the first announcement on, vehicles that aren't visible use simplified colliders.
    /// </summary>
    private void AnnounceEnemy()
    {
        if (GameManager.Instance is { IsCanTurnCullOn: false } battle)
        {
            battle.IsCanTurnCullOn = true;
            battle.RefreshAllCullCollider();
        }
        GameAudioManager.Instance.PlayAudioEnemySighted();
        isPlayEnemySightedReady = false;
        After(SecondsBetweenSightings, () => isPlayEnemySightedReady = true);
    }

    private static IEnumerator<Wait> Blink(HudMapItem item)
    {
        item.isBlinking = true;
        for (var i = 0; i < quantityBlinks; i++)
        {
            yield return Wait.Seconds(timeBeetwenBlinking / 2);
            item.miniMapTankIcon?.IsOn = false;
            yield return Wait.Seconds(timeBeetwenBlinking / 2);
            item.miniMapTankIcon?.IsOn = true;
        }
        item.isBlinking = false;
    }
}
