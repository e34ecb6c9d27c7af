namespace Fenwaith.Game;

/// <summary>The icons of one vehicle on the minimap.</summary>
public sealed class HudMapItem
{
    private readonly CircleSector? _viewCone;
    private float koefWidth, koefHeight, distancHeight;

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
    public bool areIconsDestroyed { get; private set; }

    /// <summary>Whether the vehicle's icon is blinking. If so, the minimap doesn't change its visibility.</summary>
    public bool isBlinking { get; set; }

    /// <summary>The player's view range in metres. An optics booster extends it for one battle.</summary>
    private float ViewRange => TankLodSpotManager.Instance?.DistanceFromCameraToCullTank ?? tankController.Stats.ViewRange;

    /// <summary>Sets the scale of the minimap's image, in units per metre, and the image's height.</summary>
    public void SetupKoef(float widthScale, float heightScale, float mapHeight)
    {
        koefWidth = widthScale;
        koefHeight = heightScale;
        distancHeight = mapHeight;
    }

    public void UpdatePosition()
    {
        var position = tankController.Node.Position;
        miniMapTankIcon?.LocalPosition = new(position.X * koefWidth, position.Z * koefHeight - distancHeight, 0);
    }

    public void UpdatePosition(Camera camera)
    {
        UpdatePosition();
        if (miniMapTankIcon == null) return;
        miniMapTankIcon.LocalRotation = GetMapRotation(tankController.Node);
        if (miniMapEyeShotIcon == null) return;
        miniMapEyeShotIcon.LocalPosition = miniMapTankIcon.LocalPosition;
        miniMapEyeShotIcon.LocalRotation = GetMapRotation(camera.Node);
        miniMapEyeShotIcon.Area.Size = new(2 * ViewRange * koefWidth);
        _viewCone?.AngleDegrees = camera.HorizontalFieldOfView;
        miniMapEyeShotIcon.IsOn = true;
    }

    public void DestroyIcons()
    {
        areIconsDestroyed = true;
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
