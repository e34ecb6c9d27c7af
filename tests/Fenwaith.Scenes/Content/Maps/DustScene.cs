using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows dust, which has the colour of the ground: behind a moving car, and in the wind that stops flyers at the edge of the map.
/// </summary>
public sealed class DustScene : VisualScene
{
    private readonly Node _eye = new("Camera") { new Camera { IsMain = true, FieldOfView = 50 } };
    private readonly Node _place = new("Place");

    public override Node Build() => new(Name) { _eye, _place };

    public override IEnumerator<Wait> Play()
    {
        foreach (var land in MapScenes.Designs)
        {
            var mapNode = new Node("Battle") { BattleEffects.Managers(), land.Build(), SceneHelpers.Managers() };
            _place.Add(mapNode);
            yield return Wait.Seconds(0.5);
            var name = land.GetType().Name;
            var start = land.Places!.Groups[0].SideA;
            var car = AddVehicle(mapNode, Tanks.Gecko, start, above: 0.3f, heading: 0);
            car.Node.Add(new AIController());
            var flyer = AddVehicle(mapNode, Tanks.Lucipher, new(Ground.Size - 14, MapDesign.Middle.Y - 30), above: 45, heading: 90);
            yield return Wait.Seconds(0.2);
            GameManager.Instance!.AddTankToPools(car);
            GameManager.Instance.AddTankToPools(flyer);
            GameManager.Instance.StartTheGame();
            yield return Wait.Seconds(0.6);
            _eye.Place(flyer.Node.Position + new Vector3(-13, 4, -5), Rotations.LookAlong(new(13, -3.4f, 5), Vector3.UnitY));
            yield return Photograph($"{name}-border");
            car.Node.Get<AIController>()!.StartPlayer();
            yield return Wait.Seconds(5);
            var behind = car.Node.Position - car.Node.Forward * 11 + car.Node.Right * 5 + new Vector3(0, 3.4f, 0);
            _eye.Place(behind, Rotations.LookAlong(car.Node.Position + new Vector3(0, 1, 0) - behind, Vector3.UnitY));
            yield return Wait.Frames(2);
            yield return Photograph($"{name}-car");
            mapNode.Destroy();
        }
    }

    private static VehicleController AddVehicle(Node mapNode, Tank model, Vector2 at, float above, float heading)
    {
        var place = new Vector3(at.X, 0, at.Y);
        place.Y = Terrain.Active!.HeightAt(place) + above;
        var vehicle = model.Make(place, heading);
        vehicle.isMine = vehicle.isTeamA = true;
        mapNode.Add(vehicle.Node);
        return vehicle;
    }
}
