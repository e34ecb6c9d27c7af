namespace Fenwaith.Game;

/// <summary>A vehicle on the minimap.</summary>
public sealed class HudMapItem
{
    private readonly Slice? _view;
    private float koefWidth, koefHeight, distancHeight;

    public HudMapItem(VehicleController tankControl, Node miniMapSprite)
    {
        tankController = tankControl;
        if (tankControl.isMine)
        {
            miniMapEyeShotIcon = Make("2DUI/MiniMapEyeShot", miniMapSprite);
            miniMapEyeShotIcon?.IsOn = false;
            miniMapEyeShotIcon?.MoveAmongSiblings(0); // below all vehicles
            _view = miniMapEyeShotIcon?.Get<Slice>();
        }
        miniMapTankIcon = Make(IconOf(tankControl), miniMapSprite);
    }

    public VehicleController tankController { get; }
    public Node? miniMapTankIcon { get; private set; }

    /// <summary>Where the player looks, how far he sees and how much of it is on his screen.</summary>
    public Node? miniMapEyeShotIcon { get; private set; }
    public bool areIconsDestroyed { get; private set; }

    /// <summary>The minimap neither shows nor hides the icon meanwhile.</summary>
    public bool isBlinking { get; set; }

    /// <summary>Optics lengthen it for one battle.</summary>
    private float Sight => TankLodSpotManager.Instance?.DistanceFromCameraToCullTank ?? tankController.viewRange;

    /// <summary>Takes units of the map's picture for each metre, and the picture's height.</summary>
    public void SetupKoef(float width, float height, float distanc)
    {
        koefWidth = width;
        koefHeight = height;
        distancHeight = distanc;
    }

    public void UpdatePosition()
    {
        var place = tankController.Node.Position;
        miniMapTankIcon?.LocalPosition = new(place.X * koefWidth, place.Z * koefHeight - distancHeight, 0);
    }

    public void UpdatePosition(Camera camera)
    {
        UpdatePosition();
        if (miniMapTankIcon == null) return;
        miniMapTankIcon.LocalRotation = OnMap(tankController.Node);
        if (miniMapEyeShotIcon == null) return;
        miniMapEyeShotIcon.LocalPosition = miniMapTankIcon.LocalPosition;
        miniMapEyeShotIcon.LocalRotation = OnMap(camera.Node);
        miniMapEyeShotIcon.Area.Size = new(2 * Sight * koefWidth);
        _view?.Opening = camera.FieldOfViewAcross;
        miniMapEyeShotIcon.IsOn = true;
    }

    public void DestroyIcons()
    {
        areIconsDestroyed = true;
        miniMapTankIcon?.Destroy();
        miniMapEyeShotIcon?.Destroy();
        miniMapTankIcon = miniMapEyeShotIcon = null;
    }

    private static string IconOf(VehicleController vehicle)
    {
        if (vehicle.isMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }

    private static Node? Make(string path, Node parent) => Library.Find<Template>(path)?.Make(parent);

    /// <summary>North is up: a heading turns clockwise.</summary>
    private static Quaternion OnMap(Node node)
    {
        var ahead = node.Forward;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(ahead.X, ahead.Z));
    }
}
