namespace Fenwaith.Game;

/// <summary>The icons of one vehicle on the minimap.</summary>
public sealed class HudMapItem
{
    private const float BlinkSeconds = 0.5f;
    private const int BlinkCount = 7;

    /// <summary>
    /// Scale of the icon for the vehicle that a spectator is watching. Makes it as large as the arrow for the player's own vehicle.
    /// </summary>
    private const float WatchedIconScale = 1.6f;

    private readonly CircleSector? _viewCone;
    private MinimapScale _scale;

    public HudMapItem(VehicleController vehicle, Node miniMapSprite)
    {
        tankController = vehicle;
        if (vehicle.isMine)
        {
            miniMapEyeShotIcon = CreateIcon("2DUI/MiniMapEyeShot", miniMapSprite);
            miniMapEyeShotIcon?.IsOn = false;
            miniMapEyeShotIcon?.SetSiblingIndex(0); // draws the view cone behind all vehicle icons
            _viewCone = miniMapEyeShotIcon?.Get<CircleSector>();
        }
        miniMapTankIcon = CreateIcon(GetIconPath(vehicle), miniMapSprite);
    }

    public VehicleController tankController { get; }
    public Node? miniMapTankIcon { get; private set; }

    /// <summary>Shows the direction, range and angle of the player's field of view on the minimap.</summary>
    public Node? miniMapEyeShotIcon { get; private set; }
    public bool areIconsDestroyed => miniMapTankIcon == null;

    /// <summary>Whether the vehicle's icon is blinking. If so, the minimap doesn't change its visibility.</summary>
    public bool isBlinking { get; private set; }

    /// <summary>The player's view range in metres. An optics booster extends it for one battle.</summary>
    private float ViewRange => TankLodSpotManager.Instance?.DistanceFromCameraToCullTank ?? tankController.Stats.ViewRange;

    public void SetupKoef(MinimapScale scale) => _scale = scale;

    public void UpdatePosition() => miniMapTankIcon?.LocalPosition = _scale.ToMap(tankController.Node.Position);

    /// <summary>Also updates the directions of the player's own vehicle and of the camera.</summary>
    public void UpdatePosition(Camera camera)
    {
        UpdatePosition();
        if (miniMapTankIcon == null) return;
        miniMapTankIcon.LocalRotation = GetMapRotation(tankController.Node);
        if (miniMapEyeShotIcon == null) return;
        miniMapEyeShotIcon.LocalPosition = miniMapTankIcon.LocalPosition;
        miniMapEyeShotIcon.LocalRotation = GetMapRotation(camera.Node);
        miniMapEyeShotIcon.Area.Size = new(2 * ViewRange * _scale.UnitsPerMetre.X);
        _viewCone?.AngleDegrees = camera.HorizontalFieldOfView;
        miniMapEyeShotIcon.IsOn = true;
    }

    /// <summary>Enlarges the icon if a spectator is watching this vehicle, and draws it in front of the others.</summary>
    public void SetWatched(bool isWatched)
    {
        var scale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (miniMapTankIcon is not { } icon || icon.LocalScale == scale) return;
        icon.LocalScale = scale;
        if (isWatched) icon.SetSiblingIndex(-1);
    }

    public IEnumerator<Wait> Blink()
    {
        isBlinking = true;
        for (var i = 0; i < BlinkCount; i++)
        {
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            miniMapTankIcon?.IsOn = false;
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            miniMapTankIcon?.IsOn = true;
        }
        isBlinking = false;
    }

    public void DestroyIcons()
    {
        miniMapTankIcon?.Destroy();
        miniMapEyeShotIcon?.Destroy();
        miniMapTankIcon = miniMapEyeShotIcon = null;
    }

    private static string GetIconPath(VehicleController vehicle)
    {
        if (vehicle.isMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }

    private static Node? CreateIcon(string templatePath, Node parent) => Library.Find<Template>(templatePath)?.Instantiate(parent);

    /// <summary>Returns a node's rotation on the minimap, where north is up.</summary>
    private static Quaternion GetMapRotation(Node node)
    {
        var forward = node.Forward;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(forward.X, forward.Z));
    }
}
