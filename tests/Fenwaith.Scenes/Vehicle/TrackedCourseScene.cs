/*
 * Drives six tracked vehicles along the track with shared controls on a fixed timeline, taking a
 * screenshot at each obstacle. The waits alone decide where the vehicles are in each picture. The
 * end concentrates on the last vehicle, which gets an engine fire and a shield and is then
 * destroyed, with the first vehicle as the attacker.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>All tracked vehicles start side by side, drive over kerbs, through a bend and up a slope. The last one burns.</summary>
public sealed class TrackedCourseScene : CourseScene
{
    public override IEnumerator<Wait> Play()
    {
        AddVehicles(Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Trident, Tanks.Rapier, Tanks.RapierELITE);
        yield return Wait.ForSeconds(1);
        StartBattle();
        PlaceCamera(new(17, 4.5f, 17), new(17, 1, 0));
        yield return TakeScreenshot("start");
        PlaceCamera(new(-5.5f, 1.6f, 3), new(0, 0.8f, 0));
        yield return TakeScreenshot("near");
        SetControls(1, 0);
        yield return Wait.ForSeconds(3.9);
        PlaceCamera(new(0, 5, 45), new(18, 1, 28));
        yield return TakeScreenshot("kerb");
        SetControls(1, 0.5f);
        yield return Wait.ForSeconds(1.5);
        // Steers back as long and as hard as before, so that the vehicles leave the bend roughly
        // in their old direction and reach the slope.
        SetControls(1, -0.5f);
        yield return Wait.ForSeconds(1.5);
        LookAtVehicle(2, new(-16, 9, 26), height: 0);
        yield return TakeScreenshot("bend");
        SetControls(1, 0);
        yield return Wait.ForSeconds(3.5);
        LookAtVehicle(2, new(-24, 7, 8), height: 0);
        yield return TakeScreenshot("slope");
        SetControls(0, 0);
        yield return Wait.ForSeconds(2);
        var lastVehicle = Drivers[^1].Vehicle;
        lastVehicle.EngineFire.Start();
        lastVehicle.EnergyShield.RaiseIfReloaded();
        yield return Wait.ForSeconds(0.4);
        LookAtVehicle(Drivers.Count - 1, new(-8, 5, 12));
        yield return TakeScreenshot("shield and fire");
        yield return Wait.ForSeconds(1);
        // Turns the turret 70 degrees aside before the destroying hit, so that the wreck isn't
        // shown with its turret straight ahead.
        lastVehicle.Joints.RotateTurret(Rotations.FromAngles(new(0, 70, 0)));
        GameManager.Instance!.Damage.Hit(lastVehicle.Node, 100000, Drivers[0].Node);
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("wreck");
    }
}
