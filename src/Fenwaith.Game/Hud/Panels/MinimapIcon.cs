namespace Fenwaith.Game;

/// <summary>The icon of a vehicle on the minimap.</summary>
public class MinimapIcon
{
    private const float BlinkSeconds = 0.5f;
    private const int BlinkCount = 7;
    private const float WatchedIconScale = 1.6f; // for spectators, this makes the watched vehicle as large as the player's own arrow

    public MinimapIcon(VehicleController vehicle, Node mapImage, MinimapScale scale)
    {
        Vehicle = vehicle;
        Scale = scale;
        if (vehicle.IsMine) ViewCone = new(vehicle, mapImage);
        Node = Library.Find<Template>(GetIconPath(vehicle))!.Instantiate(mapImage);
    }

    public VehicleController Vehicle { get; }
    public Node Node { get; }

    /// <summary>Whether the icon is blinking after a message from the player. It's then visible even if the vehicle isn't.</summary>
    public bool IsBlinking { get; private set; }

    protected MinimapScale Scale { get; set; }

    /// <summary>The field of view of the player's own vehicle. Null for other vehicles.</summary>
    private protected MapViewCone? ViewCone { get; }

    public void Update(Camera? camera, VehicleController? followedVehicle)
    {
        if (!IsBlinking)
        {
            Node.IsOn = Vehicle.IsSpotted || Vehicle.IsMine;
            if (!Node.IsOn) return;
        }
        UpdatePosition();
        SetWatched(!Vehicle.IsMine && Vehicle == followedVehicle);
        if (ViewCone == null || camera == null) return;
        // Only the player's own vehicle has a view cone, and an arrow as its icon.
        Node.LocalRotation = MinimapScale.GetRotation(Vehicle.Node);
        ViewCone.Update(camera, Scale);
    }

    public void UpdatePosition() => Node.LocalPosition = Scale.ToMap(Vehicle.Node.Position);

    private void SetWatched(bool isWatched)
    {
        var iconScale = new Vector3(isWatched ? WatchedIconScale : 1);
        if (Node.LocalScale == iconScale) return;
        Node.LocalScale = iconScale;
        if (isWatched) Node.MoveToFront();
    }

    public IEnumerator<Wait> Blink()
    {
        IsBlinking = true;
        for (var i = 0; i < BlinkCount && !Node.IsGone; i++)
        {
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Node.IsOn = false;
            yield return Wait.ForSeconds(BlinkSeconds / 2);
            Node.IsOn = true;
        }
        IsBlinking = false;
    }

    public void Destroy()
    {
        Node.Destroy();
        ViewCone?.Node.Destroy();
    }

    private static string GetIconPath(VehicleController vehicle)
    {
        if (vehicle.IsMine) return "2DUI/MiniMapMyTank";
        return vehicle.IsEnemy ? "2DUI/MiniMapEnemy" : "2DUI/MiniMapFriend";
    }
}

/// <summary>Shows the direction, range and angle of the player's field of view on the minimap.</summary>
internal sealed class MapViewCone
{
    private readonly VehicleController _ownVehicle;
    private readonly CircleSector? _sector;

    public MapViewCone(VehicleController ownVehicle, Node minimapImage)
    {
        _ownVehicle = ownVehicle;
        Node = Library.Find<Template>("2DUI/MiniMapEyeShot")!.Instantiate(minimapImage);
        Node.IsOn = false;
        Node.MoveToBack(); // draws the view cone behind all vehicle icons
        _sector = Node.Get<CircleSector>();
    }

    public Node Node { get; }

    /// <summary>The player's view range in metres. An optics booster extends it for one battle.</summary>
    private float ViewRange => TankLodSpotManager.Instance?.DistanceFromCameraToCullTank ?? _ownVehicle.Stats.ViewRange;

    public void Update(Camera camera, MinimapScale scale)
    {
        Node.LocalPosition = scale.ToMap(_ownVehicle.Node.Position);
        Node.LocalRotation = MinimapScale.GetRotation(camera.Node);
        Node.Area.Size = new(2 * ViewRange * scale.PixelsPerMetre.X);
        _sector?.AngleDegrees = camera.HorizontalFieldOfView;
        Node.IsOn = true;
    }
}

/// <summary>Converts positions on the battlefield to positions on the minimap's image, whose origin is its upper left corner.</summary>
/// <param name="PixelsPerMetre">Pixels per metre, from west to east and from south to north.</param>
public readonly record struct MinimapScale(Vector2 PixelsPerMetre, float ImageHeight)
{
    public Vector3 ToMap(Vector3 position) => new(position.X * PixelsPerMetre.X, position.Z * PixelsPerMetre.Y - ImageHeight, 0);

    /// <summary>Returns a node's rotation on the minimap, where north is up.</summary>
    public static Quaternion GetRotation(Node node)
    {
        var forward = node.Forward;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(forward.X, forward.Z));
    }
}
