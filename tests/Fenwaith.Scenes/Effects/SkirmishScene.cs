using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The base class of scenes with vehicles in the desert, which only do what the scene tells them.</summary>
public abstract class SkirmishScene : VisualScene
{
    private static readonly Vector3 _middle = new(256, 0, 222);

    protected Node Eye { get; } = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };

    public override Node Build() => new("Skirmish")
    {
        new ShootingRangeMap().Build(),
        BattleEffects.Managers(),
        SceneHelpers.Managers(),
        Eye,
    };

    /// <summary>Returns a position on the ground, given in metres to the east (x) and north (z) of the scene's centre.</summary>
    protected static Vector3 Place(float x, float z)
    {
        var place = _middle + new Vector3(x, 0, z);
        return place with { Y = Terrain.Active!.HeightAt(place) };
    }

    protected static VehicleController AddVehicle(Tank model, float x, float z, float heading, bool isMine)
    {
        var vehicle = model.Make(Place(x, z), heading);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Gives the vehicle its default gun.</summary>
    protected static void Arm(VehicleController vehicle) => vehicle.Arm(rockets: new());

    /// <summary>Starts the battle. Has to be called one frame after the vehicles were created.</summary>
    protected static void Begin(params ReadOnlySpan<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles) GameManager.Instance!.AddTankToPools(vehicle);
        GameManager.Instance!.StartTheGame();
    }

    protected void Look(Vector3 from, Vector3 to) =>
        Eye.Place(from, Rotations.LookAlong(to - from, Vector3.UnitY));

    /// <summary>Fires a shell that deals 50 damage from the given muzzle, as if the vehicle had fired it.</summary>
    protected static Shell Fire(VehicleController shooter, Node muzzle, Vector3 at)
    {
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedMediumProjectile)!;
        shell.Setup(new Weapon { shellDamageMin = 50, shellDamageMax = 50 }, shooter, muzzle, 300, at);
        return shell;
    }
}
