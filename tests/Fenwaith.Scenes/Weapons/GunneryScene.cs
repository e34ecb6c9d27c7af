using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Armed vehicles on level ground that turn their guns to where they are told.</summary>
public abstract class GunneryScene : VisualScene
{
    protected const float FiringLine = 50, Ground = 5;

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };

    public override Node Build()
    {
        var land = new RangeLand();
        return new("Range") { land.Build(), BattleEffects.Managers(), new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() }, _camera };
    }

    protected static VehicleController Bring(Tank model, float x, float z, bool isEnemy = false)
    {
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(new(x, Ground, z), Turns.FromAngles(new(0, isEnemy ? 200 : 0, 0))).Get<VehicleController>()!;
        (vehicle.TankId, vehicle.isMine, vehicle.isTeamA, vehicle.ExternalTurretControl, vehicle.EnableExternalTurretRotation) = (model.GetTankID(), !isEnemy, !isEnemy, true, true);
        return vehicle;
    }

    /// <summary>Some frames after they came.</summary>
    protected static void Begin(params IEnumerable<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
        {
            GameManager.Instance!.AddTankToPools(vehicle);
            Battlefield.Arm(vehicle);
        }
        GameManager.Instance!.StartTheGame();
    }

    protected void Look(Vector3 from, Vector3 to) => _camera.Place(from, Turns.Looking(to - from, Vector3.UnitY));
}
