namespace Fenwaith.Game;

/// <summary>What bots need on a vehicle: the AI that drives it, and the obstacle that other bots steer around.</summary>
public sealed class BotParts(VehicleController vehicle)
{
    private AITracksController? _controls;

    public AIController? Driver { get; set; }
    public AIDynamicAstarObstacle? Obstacle { get; private set; } // null in a battle without bots

    public void LetAiDrive()
    {
        if (_controls == null)
        {
            vehicle.Node.Add(_controls = new AITracksController());
            if (vehicle.Drive is { } drive) _controls.SetUp(drive);
        }
        Driver = vehicle.Node.Get<AIController>();
        if (Driver == null) vehicle.Node.Add(Driver = new AIController());
        AIManager.Instance?.AddBot(Driver);
    }

    /// <summary>Adds the vehicle to the obstacles that bots avoid, unless it is a robot that exploded without leaving a wreck.</summary>
    public void AddObstacle(Pathfinder pathfinder)
    {
        if (vehicle.IsGone || Obstacle != null || vehicle.GetColliders() is { IsOn: false }) return;
        if (vehicle.Node.Find(vehicle.NodeNames.HullCollider)?.Get<Collider>() is { } hullCollider)
            vehicle.Node.Add(Obstacle = new() { Vehicle = vehicle, Pathfinder = pathfinder, Collider = hullCollider });
        else Log.Error($"AI Failed to find tankClashCollider: {vehicle.NodeNames.HullCollider} of {vehicle.Node.Name}");
    }
}
