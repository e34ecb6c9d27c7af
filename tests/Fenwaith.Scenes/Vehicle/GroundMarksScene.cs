using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows the tracks and footprints that every kind of vehicle leaves on each map, from behind, close up and from the front.
/// </summary>
public sealed class GroundMarksScene : VisualScene
{
    private static readonly Tank[] _vehicleModels =
        [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Gremlin, Tanks.Lilly, Tanks.Shadow, Tanks.Draco];

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 } };
    private readonly Node _root = new("Marks");

    public override Node Build()
    {
        _root.Add(_camera);
        return _root;
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var map in MapScenes.Designs)
        {
            var mapNode = new Node("Map") { map.BuildMap(), BattleEffects.BuildManagers(), SceneHelpers.CreateManagers() };
            _root.Add(mapNode);
            var (ownStart, enemyStart) = map.BattlePositions!.StartGroups[0];
            var direction = Vector2.Normalize(enemyStart - ownStart);
            var rotation = Rotations.FromAngles(new(0, float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Y)), 0));
            var right = new Vector2(direction.Y, -direction.X);
            Vector3[] positions = [.. Enumerable.Range(-2, _vehicleModels.Length).Select(i => GetGroundPosition(ownStart + right * i * 7))];
            ScriptedDriver[] drivers =
                [.. _vehicleModels.Select((model, i) => ScriptedDriver.CreateVehicle(model, positions[i], isTeamA: true))];
            foreach (var driver in drivers) driver.Node.Rotation = rotation;
            yield return Wait.ForFrames(2);
            foreach (var driver in drivers) GameManager.Instance!.Vehicles.Add(driver.Vehicle);
            GameManager.Instance!.StartTheGame();
            foreach (var driver in drivers) driver.Throttle = 0.7f;
            yield return Wait.ForSeconds(2.5);
            foreach (var driver in drivers) driver.Steering = 0.25f;
            yield return Wait.ForSeconds(1);
            LookAtVehicle(drivers[2].Node, new(0, 9, -24), -6);
            yield return TakeScreenshot(map.GetType().Name + "-behind");
            LookAtVehicle(drivers[0].Node, new(5, 7, -16), -3);
            yield return TakeScreenshot(map.GetType().Name + "-tank");
            LookAtVehicle(drivers[1].Node, new(5, 4, 12), -6);
            yield return TakeScreenshot(map.GetType().Name + "-ahead");
            foreach (var (vehicleIndex, footShape) in new[] { (2, "four-fingers"), (3, "three-fingers"), (4, "no-fingers") })
            {
                LookAtVehicle(drivers[vehicleIndex].Node, new(3, 4, -9), -3);
                yield return TakeScreenshot($"{map.GetType().Name}-{footShape}");
            }
            foreach (var driver in drivers) driver.Node.Destroy();
            mapNode.Destroy();
            yield return Wait.ForFrames(2);
        }
    }

    private static Vector3 GetGroundPosition(Vector2 position) =>
        new(position.X, Terrain.Active!.HeightAt(new(position.X, 0, position.Y)) + 0.2f, position.Y);

    /// <param name="cameraOffset">The camera's position relative to the vehicle.</param>
    /// <param name="lookAhead">How far in front of the vehicle the camera looks, in metres. Negative values are behind the vehicle.</param>
    private void LookAtVehicle(Node vehicle, Vector3 cameraOffset, float lookAhead)
    {
        var cameraPosition = vehicle.Position + Vector3.Transform(cameraOffset, vehicle.Rotation);
        _camera.Place(cameraPosition, Rotations.LookAlong(vehicle.Position + vehicle.Forward * lookAhead - cameraPosition, Vector3.UnitY));
    }
}
