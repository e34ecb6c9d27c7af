using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A rocket climbs, turns towards a moving vehicle and follows it.</summary>
public sealed class RocketScene : SkirmishScene
{
    private const float TargetMetresPerSecond = 12;

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var ownVehicle = AddVehicle(Tanks.Trident, -45, 0, 90, isMine: true);
        var enemy = AddVehicle(Tanks.Reaper, 40, 10, 0, isMine: false);
        PlaceCamera(GetGroundPosition(0, -95) + new Vector3(0, 22, 0), GetGroundPosition(0, 0) + new Vector3(0, 18, 0));
        yield return Wait.ForSeconds(0.1);
        StartBattle(ownVehicle, enemy);
        enemy.Stats.RicochetChance = 0;
        yield return Wait.ForSeconds(0.3);
        var launcher = new Node("Tube", position: ownVehicle.Node.Position + new Vector3(0, 3, 0), rotation: new(-25, 90, 0));
        FireRocket(ownVehicle, launcher, speed: 100, enemy);
        var screenshotCount = 0;
        for (var frame = 1; enemy.CurrentHP == enemy.MaxHP && frame < 700; frame++)
        {
            enemy.Node.Position += enemy.Node.Forward * (TargetMetresPerSecond * Clock.Delta);
            if (frame % 30 == 0) yield return TakeScreenshot($"{++screenshotCount}");
            else yield return Wait.ForFrames(1);
        }
        var hitPosition = enemy.Node.Position;
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("hit");
        PlaceCamera(hitPosition + new Vector3(-12, 6, -20), hitPosition + new Vector3(0, 2, 0));
        var secondLauncher = new Node("Near", position: hitPosition + new Vector3(-9, 5.2f, -13), rotation: new(-4, 50, 0));
        FireRocket(ownVehicle, secondLauncher, speed: 30, enemy);
        yield return Wait.ForSeconds(0.2);
        yield return TakeScreenshot("near");
    }

    private static void FireRocket(VehicleController shooter, Node tube, float speed, VehicleController target)
    {
        var rocket = (RocketShell)PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        rocket.Setup(shooter, tube, speed, target.LockPosition, new Weapon { shellDamageMin = 50, shellDamageMax = 50 });
        rocket.Guide(target);
    }
}
