using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows dust, which has the colour of the ground: behind a moving car, and in the wind that stops flyers at the edge of the map.
/// </summary>
public sealed class DustScene : VisualScene
{
    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 50 } };
    private readonly Node _mapParent = new("Place");

    public override Node Build() => new(Name) { _camera, _mapParent };

    public override IEnumerator<Wait> Play()
    {
        foreach (var map in MapScenes.Designs)
        {
            var mapNode = new Node("Battle") { BattleEffects.BuildManagers(), map.BuildMap(), SceneHelpers.CreateManagers() };
            _mapParent.Add(mapNode);
            yield return Wait.ForSeconds(0.5);
            var name = map.GetType().Name;
            var startPosition = map.BattlePositions!.StartGroups[0].TeamA;
            var car = AddVehicle(mapNode, Tanks.Gecko, startPosition, height: 0.3f, heading: 0);
            car.Node.Add(new AIController());
            var flyer = AddVehicle(mapNode, Tanks.Lucipher, new(Ground.Size - 14, MapDesign.Centre.Y - 30), height: 45, heading: 90);
            yield return Wait.ForSeconds(0.2);
            GameManager.Instance!.Vehicles.Add(car);
            GameManager.Instance.Vehicles.Add(flyer);
            GameManager.Instance.StartTheGame();
            yield return Wait.ForSeconds(0.6);
            _camera.Place(flyer.Node.Position + new Vector3(-13, 4, -5), Rotations.LookAlong(new(13, -3.4f, 5), Vector3.UnitY));
            yield return TakeScreenshot($"{name}-border");
            car.Node.Get<AIController>()!.StartBot();
            yield return Wait.ForSeconds(5);
            var cameraPosition = car.Node.Position - car.Node.Forward * 11 + car.Node.Right * 5 + new Vector3(0, 3.4f, 0);
            _camera.Place(cameraPosition, Rotations.LookAlong(car.Node.Position + new Vector3(0, 1, 0) - cameraPosition, Vector3.UnitY));
            yield return Wait.ForFrames(2);
            yield return TakeScreenshot($"{name}-car");
            mapNode.Destroy();
        }
    }

    private static VehicleController AddVehicle(Node mapNode, Tank model, Vector2 mapPosition, float height, float heading)
    {
        var position = new Vector3(mapPosition.X, 0, mapPosition.Y);
        position.Y = Terrain.Active!.HeightAt(position) + height;
        var vehicle = model.CreateVehicle(position, heading);
        vehicle.isMine = vehicle.isTeamA = true;
        mapNode.Add(vehicle.Node);
        return vehicle;
    }
}
