using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows shells that miss, hit, ricochet or strike a shield, an enemy's laser, and rockets that follow a moving enemy.</summary>
public sealed class DuelScene : GunneryScene
{
    private const float Lane = 256;

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(1);
        var own = AddVehicle(Tanks.Trident, Lane, FiringLine);
        var enemy = AddVehicle(Tanks.Bertha, Lane + 3, FiringLine + 45, isEnemy: true);
        var laser = AddVehicle(Tanks.Draco, Lane - 9, FiringLine + 45, isEnemy: true);
        yield return Wait.Seconds(0.2);
        Begin(own, enemy, laser);
        own.ExternalTargetPoint = enemy.Node.Position;
        yield return Wait.Seconds(2);

        var place = enemy.Node.Position + new Vector3(0, 0.9f, 0);
        enemy.MaxHP = 100000;
        enemy.ShieldTimeInSec = 3;
        enemy.ShieldReloadTimeInSec = 0;
        Look(place + new Vector3(-9, 4, -14), place);
        foreach (var name in new[] { "miss", "hit", "ricochet", "shield" })
        {
            own.ExternalTargetPoint = name == "miss" ? place + new Vector3(-4, -0.9f, 0) : place;
            enemy.Ricochet = name == "ricochet" ? 100 : 0;
            if (name == "shield") enemy.ActivateShield();
            yield return Wait.Seconds(1);
            own.Fire();
            yield return Wait.Seconds(0.24);
            yield return Photograph($"{name}-a");
            yield return Wait.Seconds(0.3);
            yield return Photograph($"{name}-b");
            own.StopFire();
        }
        Look(place + new Vector3(-17, 5, -24), place + new Vector3(-7, 0, 0));
        for (var barrel = 0; barrel < 2; barrel++)
        {
            laser.Fire(own.Node.Position + Vector3.UnitY, barrel, with_new_action: true);
            yield return Wait.Seconds(0.02);
            yield return Photograph($"laser-{barrel}");
        }

        var eye = own.Node.Position;
        Look(eye + new Vector3(0.5f, 6, -13), eye + new Vector3(1, 2.5f, 10));
        own.Fire();
        for (var photo = 0; photo < 4; photo++)
        {
            yield return Wait.Seconds(0.04);
            yield return Photograph($"own-{photo}");
        }
        own.StopFire();
        yield return Wait.Seconds(1);

        var health = enemy.CurrentHP;
        own.rocketLocking!.lockState = LockState.locked;
        own.rocketLocking.locketVehicle = enemy;
        own.Fire(WeaponType.rocket);
        for (var frame = 1; frame <= 270; frame++)
        {
            enemy.Node.Position += new Vector3(12 * Clock.Delta, 0, 0);
            if (frame is 4 or 40 or 90 or 130 or 150 or 165 or 180 or 200 or 240) yield return Photograph($"rocket-{frame:000}");
            else yield return Wait.Frames(1);
        }
        Log.Info($"Three rockets have cost the moving enemy {health - enemy.CurrentHP} hit points.");
    }
}
