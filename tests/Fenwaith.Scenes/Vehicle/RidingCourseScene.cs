/*
 * Plays a fixed timeline in which six vehicles get the same throttle and steering from
 * SetControls, and the scene moves the camera and takes a screenshot after each stretch. Nothing
 * checks where the vehicles are, so each picture depends on the waits before it, and a change to a
 * speed or a wait shifts every later view. The battle starts a second after the vehicles are
 * added, and the destruction comes last because the earlier views need the vehicles intact.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Robots on wheels and balls start, drive over a kerb and through a bend, turn on the spot and climb a slope. Three are destroyed.
/// </summary>
public sealed class RidingCourseScene : CourseScene
{
    public override IEnumerator<Wait> Play()
    {
        AddVehicles(Tanks.Stinger, Tanks.Shadow, Tanks.Edna, Tanks.Inferno, Tanks.Hornet, Tanks.Draco);
        yield return Wait.ForSeconds(1);
        StartBattle();
        yield return Wait.ForSeconds(1);
        PlaceCamera(new(17, 4.5f, 19), new(17, 1.5f, 0));
        yield return TakeScreenshot("start");
        LookAtVehicle(1, new(-5, 2, 4.5f), height: 1.2f);
        yield return TakeScreenshot("wheels");
        SetControls(0, 1);
        yield return Wait.ForSeconds(0.8);
        LookAtVehicle(1, new(-4, 3, -6), height: 1);
        yield return TakeScreenshot("turn on the spot");
        // Steers the other way for the same 0.8 seconds to take back the turn, so that the
        // vehicles face up the track before they drive off.
        SetControls(0, -1);
        yield return Wait.ForSeconds(0.8);
        SetControls(1, 0);
        yield return Wait.ForSeconds(3.3);
        LookAtVehicle(1, new(-7, 2.5f, 6), height: 1);
        yield return TakeScreenshot("kerb");
        SetControls(1, 0.5f);
        yield return Wait.ForSeconds(0.6);
        LookAtVehicle(2, new(-9, 6, 20), height: 0);
        yield return TakeScreenshot("bend");
        SetControls(1, -1);
        yield return Wait.ForSeconds(0.6);
        SetControls(1, 0);
        yield return Wait.ForSeconds(6);
        LookAtVehicle(1, new(-12, 3, 3), height: 1);
        yield return TakeScreenshot("riding up");
        LookAtVehicle(5, new(-12, 4, 3), height: 1);
        yield return TakeScreenshot("rolling up");
        SetControls(0, 0);
        yield return Wait.ForSeconds(2);
        // Indices follow the order of AddVehicles, so this hits Stinger, Edna and Hornet. Vehicle
        // 1 is named as the attacker and isn't among the targets.
        foreach (var index in new[] { 0, 2, 4 }) GameManager.Instance!.Damage.Hit(Drivers[index].Node, 100000, Drivers[1].Node);
        yield return Wait.ForSeconds(0.3);
        LookAtVehicle(2, new(-8, 6, 18), height: 1);
        yield return TakeScreenshot("blast");
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("wrecks");
    }
}
