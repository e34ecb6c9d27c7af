namespace Fenwaith.Game;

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
