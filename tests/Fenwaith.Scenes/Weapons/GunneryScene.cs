using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The base class of scenes with armed vehicles that aim at given points on level ground.</summary>
public abstract class GunneryScene : VisualScene
{
    protected const float FiringLineZ = 50, GroundHeight = 5;

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };

    public override Node Build() => new("Range")
    {
        new ShootingRangeMap().BuildMap(),
        BattleEffects.BuildManagers(),
        SceneHelpers.CreateManagers(),
        _camera,
    };

    protected static VehicleController AddVehicle(Tank model, float x, float z, bool isEnemy = false)
    {
        var vehicle = model.CreateVehicle(new(x, GroundHeight, z), heading: isEnemy ? 200 : 0);
        vehicle.TankId = model.GetTankID();
        vehicle.isMine = vehicle.isTeamA = !isEnemy;
        vehicle.Aiming.Bot.IsInControl = vehicle.Aiming.Bot.IsFollowingTarget = true;
        return vehicle;
    }

    /// <summary>Starts the battle. Has to be called a few frames after the vehicles were created.</summary>
    protected static void StartBattle(params IEnumerable<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
        {
            GameManager.Instance!.Vehicles.Add(vehicle);
            Battlefield.EquipWeapons(vehicle);
        }
        GameManager.Instance!.StartTheGame();
    }

    protected void PlaceCamera(Vector3 cameraPosition, Vector3 target) =>
        _camera.Place(cameraPosition, Rotations.LookAlong(target - cameraPosition, Vector3.UnitY));
}
