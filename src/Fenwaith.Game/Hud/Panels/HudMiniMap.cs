namespace Fenwaith.Game;

/// <summary>The minimap. It shows the battlefield from above, with north up, and all visible vehicles.</summary>
public sealed partial class HudMiniMap : Component, IRegistered, IBattleListener
{
    private HudMapItem[] _items = [];
    private Camera? _camera;
    private MinimapScale _scale;

    /// <summary>The image of the map, with its origin in the upper left corner. All icons are children of this node.</summary>
    public required Node MapImage { get; init; }

    public override void OnCreated()
    {
        _camera = Scenes.MainCamera;
        if (Terrain.Active is not { } terrain)
        {
            Log.Error("Terrain must have tag - Terrain !");
            return;
        }
        var imageSize = MapImage.Area.Size;
        var unitsPerMetre = new Vector2(imageSize.X / terrain.Width, imageSize.Y / terrain.Length);
        _scale = new(unitsPerMetre, imageSize.Y);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.MiniMap;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RecreateIcons();

    public void RecreateIcons()
    {
        foreach (var item in _items) item.DestroyIcons();
        _items = [];
        if (GameManager.Instance is not { } battle) return;
        var livingVehicles = battle.Vehicles.All.Where(static vehicle => vehicle is { IsGone: false, IsDestroyed: false });
        _items = [.. livingVehicles.Select(vehicle => new HudMapItem(vehicle, MapImage, _scale))];
        foreach (var item in _items) Update(item, battle);
        var ownItem = Array.Find(_items, static item => item.Vehicle.IsMine);
        ownItem?.Icon.SetSiblingIndex(-1); // draws the player's own icon in front of the others
    }

    public Vector3 ToMapPosition(Vector3 position) => _scale.ToMap(position);

    public void BlinkIcon(int playerId)
    {
        foreach (var item in _items)
            if (item.Vehicle.PlayerId == playerId) Begin(item.Blink());
    }

    public override void OnLateFrame()
    {
        if (GameManager.Instance is not { } battle) return;
        var hasLostVehicle = false; // a vehicle that's destroyed stays in the battle's list
        foreach (var item in _items)
        {
            if (item.Vehicle.IsGone || item.Vehicle.IsDestroyed) hasLostVehicle = true;
            else Update(item, battle);
        }
        if (hasLostVehicle) RecreateIcons();
    }

    private void Update(HudMapItem item, GameManager battle) => item.Update(_camera.OrNull(), battle.View.Camera?.FollowedVehicle);
}
