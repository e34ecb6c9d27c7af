using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows aim assist with six enemies on sand, grass, snow and lava, also in the scope. Markers show possible targets, the locked target,
/// and where to aim at a moving one.
/// </summary>
public sealed class AimHelpScene : VisualScene
{
    /// <summary>The enemies, with their positions in metres to the right (X) and ahead (Z) of the player.</summary>
    private static readonly (Tank Model, float X, float Z, float Heading)[] _enemies =
    [
        (Tanks.Rapier, 5, 26, 200), (Tanks.Stinger, -13, 42, 160), (Tanks.Gadfly, 17, 60, 250),
        (Tanks.Triton, -24, 78, 150), (Tanks.Zephyr, 4, 95, 270), (Tanks.Bertha, 34, 120, 230),
    ];

    private static GameManager Battle => GameManager.Instance!;

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        foreach (var (map, x, z) in new[] { (0, 156f, 72f), (1, 144f, 72f), (2, 252f, 192f), (3, 168f, 216f) })
        {
            UserSettings.Instance.Translation = map < 3 ? StaticIdentifiers.EN_TRANS : StaticIdentifiers.RU_TRANS;
            UserSettings.Instance.AutomaticGunSight = AutoAimSwitcher.HeightOnly;
            Scenes.LoadOnTop(AppConstant.SceneGames[map]);
            yield return Wait.Seconds(0.1);
            AddVehicle(Tanks.Trident, x, z, heading: 0, isMine: true);
            var enemies = new List<VehicleController>();
            foreach (var enemy in _enemies)
                enemies.Add(AddVehicle(enemy.Model, x + enemy.X, z + enemy.Z, enemy.Heading, isMine: false));
            yield return Wait.Seconds(0.1);
            Battle.StartOfflineGame();
            yield return Wait.Seconds(5);
            yield return Aim(enemies[1], degreesBeside: 7);
            yield return Photograph($"{map}-1-open");
            yield return Aim(enemies[0], degreesBeside: 2.5f);
            yield return Photograph($"{map}-2-held");
            Find<GameHudController>().LockAiming();
            yield return Aim(enemies[0], degreesBeside: 12);
            yield return Photograph($"{map}-3-locked");
            Find<GameHudController>().LockAiming();
            yield return Aim(enemies[2], degreesBeside: 0);
            yield return Photograph($"{map}-4-far");
            foreach (var isSniper in new[] { false, true })
            {
                if (isSniper) Battle.ActivateSniper();
                yield return Aim(enemies[4], degreesBeside: 0);
                var drive = Battle.playerCamera!.Begin(Drive(enemies[4]));
                yield return Aim(enemies[4], degreesBeside: isSniper ? 1.2f : 3);
                yield return Photograph($"{map}-{(isSniper ? "7-scope" : "5-driving")}");
                yield return Aim(enemies[4], degreesBeside: 0.3f);
                yield return Photograph($"{map}-{(isSniper ? "8-scope-led" : "6-led")}");
                yield return Wait.For(drive);
            }
            Battle.DeactivateSniper();
            Find<AutoAimSwitcher>().OnClick();
            yield return Wait.Seconds(0.5);
            yield return Photograph($"{map}-9-off");
            Battle.Node.Parent!.Destroy();
            yield return Wait.Seconds(0.1);
        }
    }

    private static VehicleController AddVehicle(Tank model, float x, float z, float heading, bool isMine)
    {
        var at = new Vector3(x, 0, z);
        at.Y = Terrain.Active!.HeightAt(at) + (model == Tanks.Gadfly ? 6 : 0.2f);
        var vehicle = model.Make(at, heading);
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    /// <summary>Moves the vehicle forward for two seconds, and then puts it back where it started.</summary>
    private static IEnumerator<Wait> Drive(VehicleController vehicle)
    {
        var start = vehicle.Node.Position;
        for (var seconds = 0f; seconds < 2; seconds += Clock.Delta)
        {
            vehicle.Node.Position = start + vehicle.Node.Forward * (12 * seconds);
            yield return Wait.Frames(1);
        }
        vehicle.Node.Position = start;
    }

    /// <summary>Turns the camera like a player with a mouse, until the crosshair is this many degrees to the right of the target.</summary>
    private static Wait Aim(VehicleController target, float degreesBeside)
    {
        var view = Battle.playerCamera!;
        return Wait.For(view.Begin(Turn()));

        IEnumerator<Wait> Turn()
        {
            for (var i = 0; i < 45; i++)
            {
                view.TurnTowards(target.LockPosition, degreesBeside);
                yield return Wait.Frames(1);
            }
        }
    }
}
