namespace Fenwaith.Game;

/// <summary>The minimap. It shows the battlefield from above, with north up, and all visible vehicles.</summary>
public sealed partial class HudMiniMap : Component, IRegistered, IBattleListener
{
    private MinimapIcon[] _icons = [];
    private Camera? _camera;
    private MinimapScale _scale;

    /// <summary>The image of the map, with its origin in the upper left corner. The parent of all icons.</summary>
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
        var pixelsPerMetre = new Vector2(imageSize.X / terrain.Width, imageSize.Y / terrain.Length);
        _scale = new(pixelsPerMetre, imageSize.Y);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.MiniMap;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RecreateIcons();

    public void RecreateIcons()
    {
        foreach (var icon in _icons) icon.Destroy();
        _icons = [];
        if (GameManager.Instance is not { } battle) return;
        var livingVehicles = battle.Vehicles.All.Where(static vehicle => vehicle is { IsGone: false, IsDestroyed: false });
        _icons = [.. livingVehicles.Select(vehicle => new HudMapItem(vehicle, MapImage, _scale))];
        foreach (var icon in _icons) UpdateIcon(icon, battle);
        var ownIcon = Array.Find(_icons, static icon => icon.Vehicle.IsMine);
        ownIcon?.Node.MoveToFront();
    }

    public Vector3 ToMapPosition(Vector3 position) => _scale.ToMap(position);

    public void BlinkIcon(int playerId)
    {
        foreach (var icon in _icons)
            if (icon.Vehicle.PlayerId == playerId) Begin(icon.Blink());
    }

    public override void OnLateFrame()
    {
        if (GameManager.Instance is not { } battle) return;
        var hasLostVehicle = false; // no event reports this, because destroyed vehicles stay in the battle's list
        foreach (var icon in _icons)
        {
            if (icon.Vehicle.IsGone || icon.Vehicle.IsDestroyed) hasLostVehicle = true;
            else UpdateIcon(icon, battle);
        }
        if (hasLostVehicle) RecreateIcons();
    }

    private void UpdateIcon(MinimapIcon icon, GameManager battle) =>
        icon.Update(_camera.OrNull(), battle.View.Camera?.FollowedVehicle);
}
