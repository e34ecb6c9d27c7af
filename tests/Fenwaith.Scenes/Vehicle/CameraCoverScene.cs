using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows how the camera keeps the player's vehicle in sight behind trees and a haystack, and in front of a cliff.</summary>
public sealed class CameraCoverScene : VisualScene
{
    private readonly Arctic _land = new();
    private readonly PlayerCamera _view = new();

    public override Node Build() => new("Cover")
    {
        _land.Build(),
        BattleEffects.Managers(),
        new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, _view, new OcclusionFader() },
        new Node("GameManager") { new GameManager(), new QualityManager() },
        BattleScreen.Build(_land.Minimap),
    };

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(2);
        var haystack = Breakables.Haystack();
        var beside = Scenes.Find("fir0")!.Position + new Vector3(-10, 0, -14);
        haystack.Position = beside with { Y = Terrain.Active!.HeightAt(beside) };
        Scenes.Root.Add(haystack);
        foreach (var (name, metresAhead) in new[] { ("fir0", 5), ("fir1", 7), (haystack.Name, 3), ("ice cliff1", 4) })
        {
            var vehicle = AddVehicle(Tanks.Mosquito, FrontOf(name) + new Vector3(0, 0, metresAhead), isMine: true);
            yield return Wait.Frames(2);
            Take(vehicle);
            GameManager.Instance!.SetupMyTank(vehicle);
            GameGuiManager.Instance!.ActivateGunSight();
            yield return Wait.Seconds(1.5);
            yield return Photograph(name.Replace(' ', '-'));
            vehicle.Node.Destroy();
        }

        // The treetop is in front of the guns and hides the target. The trunk is beside the line of fire, because it would stop the shot.
        const float beforeTree = 7, behindTree = 20, aside = 1;
        var tree = Scenes.Find("fir0")!.Position;
        var own = AddVehicle(Tanks.Mosquito, tree + new Vector3(aside, 0, -beforeTree), isMine: true);
        var enemy = AddVehicle(Tanks.Hawker, tree + new Vector3(aside, 0, behindTree), isMine: false);
        yield return Wait.Frames(2);
        Take(own);
        Take(enemy);
        GameManager.Instance!.StartTheGame();
        GameManager.Instance.SetupMyTank(own);
        GameManager.Instance.ActivateMyTankMovement();
        GameGuiManager.Instance!.ActivateGunSight();
        yield return Wait.Seconds(1.5);
        yield return Photograph("aim-past-tree");
        own.Node.Destroy();
        enemy.Node.Destroy();

        // Vehicles between the camera and the player's vehicle become see-through, and so do their wrecks.
        const float behind = 5;
        own = AddVehicle(Tanks.Mosquito, tree + new Vector3(10, 0, 0), isMine: true);
        yield return Wait.Frames(2);
        Take(own);
        GameManager.Instance.SetupMyTank(own);
        foreach (var model in new[] { Tanks.Triton, Tanks.Rapier })
        {
            var other = AddVehicle(model, own.Node.Position - new Vector3(aside, 0, behind), isMine: false);
            yield return Wait.Frames(2);
            Take(other);
            yield return Wait.Seconds(1.5);
            yield return Photograph($"past-{model.Name}");
            other.DestroyTank();
            yield return Wait.Seconds(3);
            yield return Photograph($"past-wreck-of-{model.Name}");
            other.Node.Destroy();
        }
        own.Node.Destroy();

        // The camera follows a friend who stands in front of a cliff.
        var friend = AddVehicle(Tanks.Mosquito, FrontOf("ice cliff1") + new Vector3(0, 0, 4), isMine: false);
        friend.isTeamA = true;
        yield return Wait.Frames(2);
        Take(friend);
        _view.SetTarget(friend.CameraTarget);
        yield return Wait.Seconds(2.5);
        yield return Photograph("watched");
    }

    /// <summary>Returns the point where the object's northern side meets the ground.</summary>
    private static Vector3 FrontOf(string name)
    {
        var at = Scenes.Find(name)!.Position;
        var isHit = Rays.Raycast(at + new Vector3(0, 3, 40), -Vector3.UnitZ, 40, Layers.Usual, out var front);
        return isHit ? at with { Z = front.Point.Z } : at;
    }

    private static VehicleController AddVehicle(Tank model, Vector3 at, bool isMine)
    {
        var vehicle = model.Make(at with { Y = Terrain.Active!.HeightAt(at) }, heading: 0);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    private static void Take(VehicleController vehicle) => GameManager.Instance!.AddTankToPools(vehicle);
}
