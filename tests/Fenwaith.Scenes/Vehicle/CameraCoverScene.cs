using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows how the camera keeps the player's vehicle in sight behind trees and a haystack, and in front of a cliff.</summary>
public sealed class CameraCoverScene : VisualScene
{
    private readonly Arctic _map = new();
    private readonly PlayerCamera _playerCamera = new();

    public override Node Build() => new("Cover")
    {
        _map.BuildMap(),
        BattleEffects.BuildManagers(),
        new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, _playerCamera, new OcclusionFader() },
        new Node("GameManager") { new GameManager(), new QualityManager() },
        BattleScreen.Build(_map.MinimapImage),
    };

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(2);
        var haystack = Breakables.BuildHaystack();
        var haystackPosition = Scenes.Find("fir0")!.Position + new Vector3(-10, 0, -14);
        haystack.Position = haystackPosition with { Y = Terrain.Active!.HeightAt(haystackPosition) };
        Scenes.Root.Add(haystack);
        foreach (var (name, metresAhead) in new[] { ("fir0", 5), ("fir1", 7), (haystack.Name, 3), ("ice cliff1", 4) })
        {
            var vehicle = AddVehicle(Tanks.Mosquito, FindNorthernSide(name) + new Vector3(0, 0, metresAhead), isMine: true);
            yield return Wait.ForFrames(2);
            JoinBattle(vehicle);
            GameManager.Instance!.PlayerControls.Setup(vehicle);
            GameGuiManager.Instance!.GunSights.ShowNormalSight();
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot(name.Replace(' ', '-'));
            vehicle.Node.Destroy();
        }

        // The treetop is in front of the guns and hides the target. The trunk is beside the line of fire, because it would stop the shot.
        const float ownDistance = 7, enemyDistance = 20, sideOffset = 1;
        var treePosition = Scenes.Find("fir0")!.Position;
        var ownVehicle = AddVehicle(Tanks.Mosquito, treePosition + new Vector3(sideOffset, 0, -ownDistance), isMine: true);
        var enemy = AddVehicle(Tanks.Hawker, treePosition + new Vector3(sideOffset, 0, enemyDistance), isMine: false);
        yield return Wait.ForFrames(2);
        JoinBattle(ownVehicle);
        JoinBattle(enemy);
        GameManager.Instance!.StartTheGame();
        GameManager.Instance.PlayerControls.Setup(ownVehicle);
        GameManager.Instance.PlayerControls.EnableAndReleaseVehicle();
        GameGuiManager.Instance!.GunSights.ShowNormalSight();
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("aim-past-tree");
        ownVehicle.Node.Destroy();
        enemy.Node.Destroy();

        // Vehicles between the camera and the player's vehicle become see-through, and so do their wrecks.
        const float distanceBehind = 5;
        ownVehicle = AddVehicle(Tanks.Mosquito, treePosition + new Vector3(10, 0, 0), isMine: true);
        yield return Wait.ForFrames(2);
        JoinBattle(ownVehicle);
        GameManager.Instance.PlayerControls.Setup(ownVehicle);
        foreach (var model in new[] { Tanks.Triton, Tanks.Rapier })
        {
            var otherVehicle = AddVehicle(model, ownVehicle.Node.Position - new Vector3(sideOffset, 0, distanceBehind), isMine: false);
            yield return Wait.ForFrames(2);
            JoinBattle(otherVehicle);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"past-{model.Name}");
            otherVehicle.Explode();
            yield return Wait.ForSeconds(3);
            yield return TakeScreenshot($"past-wreck-of-{model.Name}");
            otherVehicle.Node.Destroy();
        }
        ownVehicle.Node.Destroy();

        // The camera follows a friend who stands in front of a cliff.
        var friend = AddVehicle(Tanks.Mosquito, FindNorthernSide("ice cliff1") + new Vector3(0, 0, 4), isMine: false);
        friend.isTeamA = true;
        yield return Wait.ForFrames(2);
        JoinBattle(friend);
        _playerCamera.Follow(friend.CameraTarget);
        yield return Wait.ForSeconds(2.5);
        yield return TakeScreenshot("watched");
    }

    /// <summary>Returns the point where the object's northern side meets the ground.</summary>
    private static Vector3 FindNorthernSide(string name)
    {
        var position = Scenes.Find(name)!.Position;
        var isHit = Rays.Raycast(position + new Vector3(0, 3, 40), -Vector3.UnitZ, 40, Layers.DefaultMask, out var hit);
        return isHit ? position with { Z = hit.Point.Z } : position;
    }

    private static VehicleController AddVehicle(Tank model, Vector3 position, bool isMine)
    {
        var vehicle = model.CreateVehicle(position with { Y = Terrain.Active!.HeightAt(position) }, heading: 0);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    private static void JoinBattle(VehicleController vehicle) => GameManager.Instance!.Vehicles.Add(vehicle);
}
