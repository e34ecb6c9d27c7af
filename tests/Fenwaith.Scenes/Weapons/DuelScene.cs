/*
 * Stages one exchange after another between the player's vehicle and two enemies, with screenshots
 * timed shortly after each shot. The cannon shots come first, and each outcome is forced through
 * the aim point, the ricochet chance or the shield. Lasers, a close view of the own guns and
 * rockets follow. The enemy stays put until the rockets are fired, so the aim point worked out
 * near the start serves all the shots before that.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows shells that miss, hit, ricochet or strike a shield, an enemy's laser, and rockets that follow a moving enemy.</summary>
public sealed class DuelScene : GunneryScene
{
    private const float LaneX = 256;

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var ownVehicle = AddVehicle(Tanks.Trident, LaneX, FiringLineZ);
        var enemy = AddVehicle(Tanks.Bertha, LaneX + 3, FiringLineZ + 45, isEnemy: true);
        var laserVehicle = AddVehicle(Tanks.Draco, LaneX - 9, FiringLineZ + 45, isEnemy: true);
        // Lets a few frames pass after the vehicles are created, as StartBattle requires.
        yield return Wait.ForSeconds(0.2);
        StartBattle(ownVehicle, enemy, laserVehicle);
        ownVehicle.Aiming.Bot.Target = enemy.Node.Position;
        yield return Wait.ForSeconds(2);

        var targetPosition = enemy.Node.Position + new Vector3(0, 0.9f, 0);
        enemy.MaxHP = 100000;
        enemy.EnergyShield.RaisedSeconds = 3;
        enemy.EnergyShield.ReloadSeconds = 0;
        PlaceCamera(targetPosition + new Vector3(-9, 4, -14), targetPosition);
        foreach (var name in new[] { "miss", "hit", "ricochet", "shield" })
        {
            // A miss aims 4 m to the side, and the -0.9 cancels the height added above, so the
            // shell goes towards the ground beside the enemy.
            ownVehicle.Aiming.Bot.Target = name == "miss" ? targetPosition + new Vector3(-4, -0.9f, 0) : targetPosition;
            // With 100 or 0 the result doesn't depend on chance: ricochets belong to their own
            // pass.
            enemy.Stats.RicochetChance = name == "ricochet" ? 100 : 0;
            if (name == "shield") enemy.EnergyShield.Raise();
            yield return Wait.ForSeconds(1);
            ownVehicle.Weapons.FireGuns();
            yield return Wait.ForSeconds(0.24);
            yield return TakeScreenshot($"{name}-a");
            yield return Wait.ForSeconds(0.3);
            yield return TakeScreenshot($"{name}-b");
            // Ends the firing before the next pass changes the aim and the enemy's settings.
            ownVehicle.Weapons.StopFire();
        }
        PlaceCamera(targetPosition + new Vector3(-17, 5, -24), targetPosition + new Vector3(-7, 0, 0));
        for (var barrel = 0; barrel < 2; barrel++)
        {
            // Fires each barrel directly at a point 1 m above the own vehicle's position, without
            // aiming the laser vehicle first.
            laserVehicle.Weapons.Replay.FireShell(ownVehicle.Node.Position + Vector3.UnitY, barrel);
            yield return Wait.ForSeconds(0.02);
            yield return TakeScreenshot($"laser-{barrel}");
        }

        var ownPosition = ownVehicle.Node.Position;
        PlaceCamera(ownPosition + new Vector3(0.5f, 6, -13), ownPosition + new Vector3(1, 2.5f, 10));
        ownVehicle.Weapons.FireGuns();
        for (var screenshotIndex = 0; screenshotIndex < 4; screenshotIndex++)
        {
            yield return Wait.ForSeconds(0.04);
            yield return TakeScreenshot($"own-{screenshotIndex}");
        }
        ownVehicle.Weapons.StopFire();
        yield return Wait.ForSeconds(1);

        var hitPointsBefore = enemy.CurrentHP;
        // The lock is set by hand before the rockets are fired, as they are to follow this enemy.
        ownVehicle.rocketLocking!.SetLock(LockState.locked, enemy);
        ownVehicle.Weapons.Fire(WeaponType.rocket);
        for (var frame = 1; frame <= 270; frame++)
        {
            // Moves the enemy sideways at 12 m per second. Scaling by the frame time keeps the
            // speed the same at any frame rate.
            enemy.Node.Position += new Vector3(12 * Clock.Delta, 0, 0);
            // Both branches yield, so the enemy takes one step between waits whether or not a
            // picture is taken.
            if (frame is 4 or 40 or 90 or 130 or 150 or 165 or 180 or 200 or 240) yield return TakeScreenshot($"rocket-{frame:000}");
            else yield return Wait.ForFrames(1);
        }
        Log.Info($"Three rockets have cost the moving enemy {hitPointsBefore - enemy.CurrentHP} hit points.");
    }
}
