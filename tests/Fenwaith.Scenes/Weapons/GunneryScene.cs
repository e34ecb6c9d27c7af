using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The base class of scenes with armed vehicles that aim at given points on level ground.</summary>
public abstract class GunneryScene : VisualScene
{
    protected const float FiringLine = 50, Ground = 5;

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };

    public override Node Build() => new("Range")
    {
        new ShootingRangeMap().Build(),
        BattleEffects.Managers(),
        SceneHelpers.Managers(),
        _camera,
    };

    protected static VehicleController AddVehicle(Tank model, float x, float z, bool isEnemy = false)
    {
        var vehicle = model.Make(new(x, Ground, z), heading: isEnemy ? 200 : 0);
        vehicle.TankId = model.GetTankID();
        vehicle.isMine = vehicle.isTeamA = !isEnemy;
        vehicle.ExternalTurretControl = vehicle.EnableExternalTurretRotation = true;
        return vehicle;
    }

    /// <summary>Starts the battle. Has to be called some frames after the vehicles were created.</summary>
    protected static void Begin(params IEnumerable<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
        {
            GameManager.Instance!.AddTankToPools(vehicle);
            Battlefield.Arm(vehicle);
        }
        GameManager.Instance!.StartTheGame();
    }

    protected void Look(Vector3 from, Vector3 to) =>
        _camera.Place(from, Rotations.LookAlong(to - from, Vector3.UnitY));
}
