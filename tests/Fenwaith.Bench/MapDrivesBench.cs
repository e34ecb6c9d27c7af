using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Lets one vehicle of each kind drive around every map without enemies, and reports how long vehicles are stuck or off the ground.
/// </summary>
public sealed class MapDrivesBench : Bench
{
    private const int DriveMinutes = 5;

    /// <summary>A vehicle is stuck if it moves less than this distance, in metres, within <see cref="StuckSeconds"/>.</summary>
    private const float StuckMetres = 3;
    private const int StuckSeconds = 8;

    /// <summary>Lowest allowed position of a vehicle in metres, relative to the ground.</summary>
    private const float MinHeight = -1;

    /// <summary>
    /// Highest allowed position of a vehicle in metres, relative to the ground. Flyers hover, and bridges are higher than the ground.
    /// </summary>
    private const float MaxHeight = 14;

    private static readonly Tank[] _vehicleModels = [Tanks.Rapier, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Lucipher];

    public override void Run(Report report)
    {
        foreach (var map in MapScenes.Designs)
        {
            using var game = GameHost.Start(new GameOptions { Seed = 1, Assemblies = GameAssemblies.Content });
            Scenes.Root.Add(BattleEffects.BuildManagers());
            Scenes.Root.Add(map.BuildMap());
            Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
            game.Advance(3); // gives the game time to scan the map for paths
            var vehicles = _vehicleModels.Select((model, i) => AddVehicle(model, i)).ToArray();
            game.Advance(0.2);
            foreach (var vehicle in vehicles) GameManager.Instance!.Vehicles.Add(vehicle);
            GameManager.Instance!.StartTheGame();
            foreach (var vehicle in vehicles) vehicle.Node.Get<AIController>()!.StartBot();
            MonitorVehicles(game, map.GetType().Name, vehicles, report);
        }
    }

    private static VehicleController AddVehicle(Tank model, int index)
    {
        StartPositions.Instance!.Setup(0);
        var startPosition = StartPositions.Instance.GetPositionForPlayer(isTeamA: true, index + 1)!;
        var vehicle = model.CreateVehicle(startPosition.Position, startPosition.Rotation);
        vehicle.isTeamA = true;
        vehicle.Node.Add(new AIController());
        return vehicle;
    }

    private static void MonitorVehicles(GameHost game, string mapName, VehicleController[] vehicles, Report report)
    {
        var lastPositions = new Vector3[vehicles.Length];
        var lastMoveTimes = new int[vehicles.Length];
        var stuckSeconds = 0;
        var offGroundSeconds = 0;
        for (var elapsedSeconds = 0; elapsedSeconds < DriveMinutes * 60; elapsedSeconds++)
        {
            game.Advance(1, 0.02);
            for (var i = 0; i < vehicles.Length; i++)
            {
                var position = vehicles[i].Node.Position;
                var height = position.Y - Terrain.Active!.HeightAt(position);
                if (height is < MinHeight or > MaxHeight)
                {
                    offGroundSeconds++;
                    Log.Info($"{mapName}: {vehicles[i].Node.Name} is {height:0.0} m above the ground at {position:0}");
                }
                var isDriving = vehicles[i].Node.Get<AITracksController>() is { IsStopped: false };
                if (!isDriving || Vector3.Distance(lastPositions[i], position) > StuckMetres)
                {
                    lastPositions[i] = position;
                    lastMoveTimes[i] = elapsedSeconds;
                }
                else if (elapsedSeconds - lastMoveTimes[i] >= StuckSeconds)
                {
                    stuckSeconds++;
                    var tilt = Rotations.DegreesBetween(vehicles[i].Node.Up, Vector3.UnitY);
                    Log.Info($"{mapName}: {vehicles[i].Node.Name} hangs at {position:0}, tilted {tilt:0} degrees");
                }
            }
        }
        report.Add($"{mapName}-hanging", stuckSeconds, "s");
        report.Add($"{mapName}-off-the-ground", offGroundSeconds, "s");
    }
}
