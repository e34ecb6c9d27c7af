namespace Fenwaith.Game;

/// <summary>The minimap. It shows the battlefield from above, with north up, and all visible vehicles.</summary>
public sealed class HudMiniMap : Component, IRegistered, IBattleListener
{
    private const float timeBeetwenBlinking = 0.5f;
    private const int quantityBlinks = 7;

    /// <summary>
    /// Scale of the minimap icon for the vehicle that a spectator is watching. Makes it as large as the arrow for the player's own vehicle.
    /// </summary>
    private const float WatchedIconScale = 1.6f;

    private HudMapItem[] tankItemArray = [];
    private Camera? mainCamera;
    private float koefWidth, koefHeight;
    private bool isTankListReady;

    public static HudMiniMap? Instance => Registry<HudMiniMap>.NewestComponent;

    /// <summary>The image of the map, with its origin in the upper left corner. All icons are children of this node.</summary>
    public required Node miniMapSprite { get; init; }

    public override void OnCreated()
    {
        mainCamera = Scenes.MainCamera;
        if (Terrain.Active is not { } terrain)
        {
            Log.Error("Terrain must have tag - Terrain !");
            return;
        }
        koefWidth = miniMapSprite.Area.Size.X / terrain.Width;
        koefHeight = miniMapSprite.Area.Size.Y / terrain.Length;
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.MiniMap;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    public void RefreshTankList()
    {
        isTankListReady = false;
        foreach (var item in tankItemArray) item.DestroyIcons();
        if (GameManager.Instance is not { } battle) return;
        var livingVehicles = battle.Vehicles.All.Where(static vehicle => vehicle is { IsGone: false, IsDestroyed: false });
        tankItemArray = [.. livingVehicles.Select(vehicle => new HudMapItem(vehicle, miniMapSprite))];
        foreach (var item in tankItemArray)
        {
            item.SetupKoef(koefWidth, koefHeight, miniMapSprite.Area.Size.Y);
            item.miniMapTankIcon?.IsOn = item.tankController.IsSpotted; // vehicles that are already visible aren't announced again
            Show(item);
        }
        var ownItem = Array.Find(tankItemArray, static item => item.tankController.isMine);
        ownItem?.miniMapTankIcon?.SetSiblingIndex(-1); // draws the player's own icon in front of the others
        isTankListReady = true;
    }

    /// <summary>Converts a position on the battlefield to a position on the minimap's image.</summary>
    public Vector3 ToMapPosition(Vector3 position) => new(position.X * koefWidth, position.Z * koefHeight - miniMapSprite.Area.Size.Y, 0);

    /// <summary>Makes a player's icon blink after the player has sent a message.</summary>
    public void BlinkingIconByPlayerId(int playerId)
    {
        foreach (var item in tankItemArray)
            if (item.tankController.PlayerId == playerId) Begin(BlinkIcon(item));
    }

    public override void OnLateFrame()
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
        var vehicle = item.tankController;
        if (item.miniMapTankIcon is not { } icon) return;
        if (!icon.IsOn && vehicle is { IsSpotted: true, IsEnemy: true }) GameManager.Instance?.Sightings.OnEnemySighted();
        icon.IsOn = vehicle.IsSpotted || vehicle.isMine;
        if (icon.IsOn) PlaceIcon(item);
    }

    private void PlaceIcon(HudMapItem item)
    {
        if (item.tankController.isMine && mainCamera.OrNull() is { } camera) item.UpdatePosition(camera);
        else item.UpdatePosition();
        UpdateIconScale(item);
    }

    private static void UpdateIconScale(HudMapItem item)
    {
        var isWatched = !item.tankController.isMine && item.tankController == GameManager.Instance?.playerCamera?.FollowedVehicle;
        var scale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (item.miniMapTankIcon is not { } icon || icon.LocalScale == scale) return;
        icon.LocalScale = scale;
        if (isWatched) icon.SetSiblingIndex(-1); // draws the watched vehicle's icon in front of the others
    }

    private static IEnumerator<Wait> BlinkIcon(HudMapItem item)
    {
        item.isBlinking = true;
        for (var i = 0; i < quantityBlinks; i++)
        {
            yield return Wait.ForSeconds(timeBeetwenBlinking / 2);
            item.miniMapTankIcon?.IsOn = false;
            yield return Wait.ForSeconds(timeBeetwenBlinking / 2);
            item.miniMapTankIcon?.IsOn = true;
        }
        item.isBlinking = false;
    }
}
