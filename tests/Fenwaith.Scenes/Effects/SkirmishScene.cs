using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The base class of scenes with vehicles in the desert, which only do what the scene tells them.</summary>
public abstract class SkirmishScene : VisualScene
{
    private static readonly Vector3 _centre = new(256, 0, 222);

    protected Node CameraNode { get; } = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };

    public override Node Build() => new("Skirmish")
    {
        new ShootingRangeMap().BuildMap(),
        BattleEffects.BuildManagers(),
        SceneHelpers.CreateManagers(),
        CameraNode,
    };

    /// <summary>Returns a position on the ground, given in metres to the east (x) and north (z) of the scene's centre.</summary>
    protected static Vector3 GetGroundPosition(float x, float z)
    {
        var position = _centre + new Vector3(x, 0, z);
        return position with { Y = Terrain.Active!.HeightAt(position) };
    }

    protected static VehicleController AddVehicle(Tank model, float x, float z, float heading, bool isMine)
    {
        var vehicle = model.CreateVehicle(GetGroundPosition(x, z), heading);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Gives the vehicle its default gun.</summary>
    protected static void AddWeapons(VehicleController vehicle) => vehicle.AddWeapons(rockets: new());

    /// <summary>Starts the battle. Has to be called one frame after the vehicles were created.</summary>
    protected static void StartBattle(params ReadOnlySpan<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles) GameManager.Instance!.Vehicles.Add(vehicle);
        GameManager.Instance!.StartTheGame();
    }

    protected void PlaceCamera(Vector3 cameraPosition, Vector3 target) =>
        CameraNode.Place(cameraPosition, Rotations.LookAlong(target - cameraPosition, Vector3.UnitY));

    /// <summary>Fires a shell that deals 50 damage from the given muzzle, as if the vehicle had fired it.</summary>
    protected static Shell FireShell(VehicleController shooter, Node muzzle, Vector3 target)
    {
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedMediumProjectile)!;
        shell.Setup(shooter, muzzle, 300, target, new Weapon { shellDamageMin = 50, shellDamageMax = 50 });
        return shell;
    }
}
