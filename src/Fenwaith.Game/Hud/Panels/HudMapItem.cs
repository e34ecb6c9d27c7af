namespace Fenwaith.Game;

/// <summary>One vehicle on the minimap.</summary>
public sealed class HudMapItem
{
    private const float BlinkSeconds = 0.5f;
    private const int BlinkCount = 7;

    /// <summary>
    /// Scale of the icon for the vehicle that a spectator is watching. Makes it as large as the arrow for the player's own vehicle.
    /// </summary>
    private const float WatchedIconScale = 1.6f;

    private MinimapScale _scale;
    private readonly MapViewCone? _viewCone;

    public HudMapItem(VehicleController vehicle, Node miniMapSprite, MinimapScale scale)
    {
        tankController = vehicle;
        _scale = scale;
        if (vehicle.isMine) _viewCone = new(vehicle, miniMapSprite, scale);
        miniMapTankIcon = Library.Find<Template>(GetIconPath(vehicle))!.Instantiate(miniMapSprite);
    }

    public VehicleController tankController { get; }
    public Node miniMapTankIcon { get; }

    /// <summary>The field of view of the player's own vehicle. Null for other vehicles.</summary>
    public Node? miniMapEyeShotIcon => _viewCone?.Node;
    public bool areIconsDestroyed => miniMapTankIcon.IsGone;

    /// <summary>Whether the vehicle's icon is blinking after a message from its player.</summary>
    public bool isBlinking { get; private set; }

    /// <summary>Shows the vehicle if the player can see it.</summary>
    /// <param name="followedVehicle">The vehicle that the camera follows.</param>
    public void Update(Camera? camera, VehicleController? followedVehicle)
    {
        if (!isBlinking) miniMapTankIcon.IsOn = tankController.IsSpotted || tankController.isMine;
        if (!isBlinking && !miniMapTankIcon.IsOn) return;
        UpdatePosition();
        SetWatched(!tankController.isMine && tankController == followedVehicle);
        if (_viewCone == null || camera == null) return;
        miniMapTankIcon.LocalRotation = MinimapScale.GetRotation(tankController.Node);
        _viewCone.Update(camera);
    }

    public void SetupKoef(MinimapScale scale) => _scale = scale;
    public void UpdatePosition() => miniMapTankIcon.LocalPosition = _scale.ToMap(tankController.Node.Position);

    /// <summary>Enlarges the icon if a spectator is watching this vehicle, and draws it in front of the others.</summary>
    private void SetWatched(bool isWatched)
    {
        var scale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (miniMapTankIcon.LocalScale == scale) return;
        miniMapTankIcon.LocalScale = scale;
        if (isWatched) miniMapTankIcon.SetSiblingIndex(-1);
    }

    public IEnumerator<Wait> Blink()
    {
        isBlinking = true;
        for (var i = 0; i < BlinkCount && !areIconsDestroyed; i++)
        {
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            miniMapTankIcon.IsOn = false;
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            miniMapTankIcon.IsOn = true;
        }
        isBlinking = false;
    }

    public void DestroyIcons()
    {
        miniMapTankIcon.Destroy();
        miniMapEyeShotIcon?.Destroy();
    }

    private static string GetIconPath(VehicleController vehicle)
    {
        if (vehicle.isMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }
}
