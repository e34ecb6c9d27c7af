using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Lets one vehicle of each kind drive around every map without enemies, and reports how long vehicles are stuck or off the ground.
/// </summary>
public sealed class MapDrivesBench : Bench
{
    private const int Minutes = 5;

    /// <summary>A vehicle is stuck if it moves less than this distance, in metres, within <see cref="StuckSeconds"/>.</summary>
    private const float StuckMetres = 3;
    private const int StuckSeconds = 8;

    /// <summary>Lowest allowed position of a vehicle in metres, relative to the ground.</summary>
    private const float MinHeight = -1;

    /// <summary>
    /// Highest allowed position of a vehicle in metres, relative to the ground. Flyers hover, and bridges are higher than the ground.
    /// </summary>
    private const float MaxHeight = 14;

    private static readonly Tank[] _kinds = [Tanks.Rapier, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Lucipher];

    public override void Run(Report report)
    {
        foreach (var land in MapScenes.Designs)
        {
            using var game = GameHost.Start(new GameOptions { Seed = 1, Content = WholeGame.Content });
            Scenes.Root.Add(BattleEffects.Managers());
            Scenes.Root.Add(land.Build());
            Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
            game.Advance(3); // gives the game time to scan the map for paths
            var vehicles = _kinds.Select((model, i) => AddVehicle(model, i)).ToArray();
            game.Advance(0.2);
            foreach (var vehicle in vehicles) GameManager.Instance!.AddTankToPools(vehicle);
            GameManager.Instance!.StartTheGame();
            foreach (var vehicle in vehicles) vehicle.Node.Get<AIController>()!.StartPlayer();
            Watch(game, land.GetType().Name, vehicles, report);
        }
    }

    private static VehicleController AddVehicle(Tank model, int number)
    {
        StartPositions.Instance!.Setup(0);
        var start = StartPositions.Instance.GetPositionForPlayer(isTeamA: true, number + 1)!;
        var vehicle = model.Make(start.Position, start.Rotation);
        vehicle.isTeamA = true;
        vehicle.Node.Add(new AIController());
        return vehicle;
    }

    private static void Watch(GameHost game, string map, VehicleController[] vehicles, Report report)
    {
        var places = new Vector3[vehicles.Length];
        var since = new int[vehicles.Length];
        var hanging = 0;
        var offGround = 0;
        for (var second = 0; second < Minutes * 60; second++)
        {
            game.Advance(1, 0.02);
            for (var i = 0; i < vehicles.Length; i++)
            {
                var at = vehicles[i].Node.Position;
                var above = at.Y - Terrain.Active!.HeightAt(at);
                if (above is < MinHeight or > MaxHeight)
                {
                    offGround++;
                    Log.Info($"{map}: {vehicles[i].Node.Name} is {above:0.0} m above the ground at {at:0}");
                }
                var isOnItsWay = vehicles[i].Node.Get<AITracksController>() is { Stop: false };
                if (!isOnItsWay || Vector3.Distance(places[i], at) > StuckMetres)
                {
                    places[i] = at;
                    since[i] = second;
                }
                else if (second - since[i] >= StuckSeconds)
                {
                    hanging++;
                    var tilt = Rotations.DegreesBetween(vehicles[i].Node.Up, Vector3.UnitY);
                    Log.Info($"{map}: {vehicles[i].Node.Name} hangs at {at:0}, tilted {tilt:0} degrees");
                }
            }
        }
        report.Add($"{map}-hanging", hanging, "s");
        report.Add($"{map}-off-the-ground", offGround, "s");
    }
}
