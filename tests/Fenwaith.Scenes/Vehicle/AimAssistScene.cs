using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows aim assist with six enemies on sand, grass, snow and lava, also in the scope. Markers show possible targets, the locked target,
/// and where to aim at a moving one.
/// </summary>
public sealed class AimAssistScene : VisualScene
{
    /// <summary>The enemies, with their positions in metres to the right (X) and ahead (Z) of the player.</summary>
    private static readonly (Tank Tank, float X, float Z, float Heading)[] _enemies =
    [
        (Tanks.Rapier, 5, 26, 200), (Tanks.Stinger, -13, 42, 160), (Tanks.Gadfly, 17, 60, 250),
        (Tanks.Triton, -24, 78, 150), (Tanks.Zephyr, 4, 95, 270), (Tanks.Bertha, 34, 120, 230),
    ];

    private static GameManager Battle => GameManager.Instance!;

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        foreach (var (mapIndex, x, z) in new[] { (0, 156f, 72f), (1, 144f, 72f), (2, 252f, 192f), (3, 168f, 216f) })
        {
            UserSettings.Instance.Translation = mapIndex < 3 ? StaticIdentifiers.EN_TRANS : StaticIdentifiers.RU_TRANS;
            UserSettings.Instance.Options.AimAssist = AimAssistMode.VerticalOnly;
            Scenes.LoadOnTop(AppConstant.SceneGames[mapIndex]);
            yield return Wait.ForSeconds(0.1);
            AddVehicle(Tanks.Trident, x, z, heading: 0, isMine: true);
            var enemies = new List<VehicleController>();
            foreach (var enemy in _enemies)
                enemies.Add(AddVehicle(enemy.Tank, x + enemy.X, z + enemy.Z, enemy.Heading, isMine: false));
            yield return Wait.ForSeconds(0.1);
            Battle.StartOfflineGame();
            yield return Wait.ForSeconds(5);
            yield return AimAt(enemies[1], offsetDegrees: 7);
            yield return TakeScreenshot($"{mapIndex}-1-open");
            yield return AimAt(enemies[0], offsetDegrees: 2.5f);
            yield return TakeScreenshot($"{mapIndex}-2-held");
            FindComponent<GameHudController>().LockAiming();
            yield return AimAt(enemies[0], offsetDegrees: 12);
            yield return TakeScreenshot($"{mapIndex}-3-locked");
            FindComponent<GameHudController>().LockAiming();
            yield return AimAt(enemies[2], offsetDegrees: 0);
            yield return TakeScreenshot($"{mapIndex}-4-far");
            foreach (var isScopeActive in new[] { false, true })
            {
                if (isScopeActive) Battle.View.ActivateSniper();
                yield return AimAt(enemies[4], offsetDegrees: 0);
                var driveRoutine = Battle.playerCamera!.Begin(DriveForward(enemies[4]));
                yield return AimAt(enemies[4], offsetDegrees: isScopeActive ? 1.2f : 3);
                yield return TakeScreenshot($"{mapIndex}-{(isScopeActive ? "7-scope" : "5-driving")}");
                yield return AimAt(enemies[4], offsetDegrees: 0.3f);
                yield return TakeScreenshot($"{mapIndex}-{(isScopeActive ? "8-scope-led" : "6-led")}");
                yield return Wait.ForOperation(driveRoutine);
            }
            Battle.View.DeactivateSniper();
            FindComponent<AimAssistButton>().OnClick();
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot($"{mapIndex}-9-off");
            Battle.Node.Parent!.Destroy();
            yield return Wait.ForSeconds(0.1);
        }
    }

    private static VehicleController AddVehicle(Tank model, float x, float z, float heading, bool isMine)
    {
        var position = new Vector3(x, 0, z);
        position.Y = Terrain.Active!.HeightAt(position) + (model == Tanks.Gadfly ? 6 : 0.2f);
        var vehicle = model.CreateVehicle(position, heading);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Moves the vehicle forward for two seconds, and then puts it back where it started.</summary>
    private static IEnumerator<Wait> DriveForward(VehicleController vehicle)
    {
        var startPosition = vehicle.Node.Position;
        for (var elapsed = 0f; elapsed < 2; elapsed += Clock.Delta)
        {
            vehicle.Node.Position = startPosition + vehicle.Node.Forward * (12 * elapsed);
            yield return Wait.ForFrames(1);
        }
        vehicle.Node.Position = startPosition;
    }

    /// <summary>Turns the camera like a player with a mouse, until the crosshair is this many degrees to the right of the target.</summary>
    private static Wait AimAt(VehicleController target, float offsetDegrees)
    {
        var camera = Battle.playerCamera!;
        return Wait.ForOperation(camera.Begin(TurnCamera()));

        IEnumerator<Wait> TurnCamera()
        {
            for (var i = 0; i < 45; i++)
            {
                camera.TurnTowards(target.LockPosition, offsetDegrees);
                yield return Wait.ForFrames(1);
            }
        }
    }
}
