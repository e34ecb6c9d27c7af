using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Three times two minutes of battle on each map, without a window: whether bots find each other, and for how long they hang on something or burn in lava.</summary>
public sealed class MapBattlesBench : Bench
{
    private const int Battles = 3, Seconds = 120;

    /// <summary>A bot that wants to get on but comes no farther than this in so many seconds hangs.</summary>
    private const float HangingMetres = 3, HangingSeconds = 10;

    public override void Run(Report report)
    {
        foreach (var map in AppConstant.SceneGames)
        {
            var fights = Enumerable.Range(1, Battles).Select(seed => Fight(map, seed)).ToArray();
            report.Add($"{map}-latest-first-hit", fights.Max(static fight => fight.FirstHit), "s");
            report.Add($"{map}-destroyed", fights.Sum(static fight => fight.Destroyed), "vehicles");
            report.Add($"{map}-hanging", fights.Sum(static fight => fight.Hanging), "s");
            report.Add($"{map}-in-lava", fights.Sum(static fight => fight.InLava), "s");
        }
    }

    private static (int FirstHit, int Destroyed, int Hanging, int InLava) Fight(string map, int seed)
    {
        using var world = new RoomBattle(seed: seed, map: map);
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        Dictionary<VehicleController, (Vector3 At, int Since)> places = [];
        var (firstHit, destroyed, hanging, inLava) = (Seconds, 0, 0, 0);
        for (var second = 0; second < Seconds; second++)
        {
            world.Advance(1);
            if (!GameManager.IsReady) break; // it is decided
            var vehicles = RoomBattle.Battle.GetAllTankControllers();
            destroyed = vehicles.Count(static vehicle => vehicle.IsDestroyed);
            if (vehicles.Any(static vehicle => vehicle.CurrentHP < vehicle.MaxHP)) firstHit = Math.Min(firstHit, second);
            inLava += vehicles.Count(static vehicle => vehicle is { IsDestroyed: false, MyVehiclesDataInDamagedCollider: not null });
            foreach (var vehicle in vehicles)
            {
                if (vehicle.IsDestroyed || vehicle.Node.Get<AITracksController>() is not { Stop: false, HasReachedPathTarget: false }) places.Remove(vehicle);
                else if (!places.TryGetValue(vehicle, out var place) || Vector3.Distance(place.At, vehicle.Node.Position) > HangingMetres) places[vehicle] = (vehicle.Node.Position, second);
                else if (second - place.Since > HangingSeconds)
                {
                    hanging++;
                    Log.Info($"{map}: {vehicle.Node.Name} hangs at {vehicle.Node.Position:0}");
                }
            }
        }
        return (firstHit, destroyed, hanging, inLava);
    }
}
