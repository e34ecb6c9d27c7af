/*
 * Runs eight robots over the test track on a fixed timeline: controls are set for the whole group,
 * time passes, then the camera moves to one robot for a screenshot. The robots are picked by id,
 * and their order matters, because the views and the final hits address them by index. The views
 * treat the first four as walkers and the rest as flyers.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Walking and flying robots on the test track: standing, at full speed, in a bend and on the slope. Four are destroyed.</summary>
public sealed class RobotCourseScene : CourseScene
{
    private static readonly int[] _tankIds = [10104, 10110, 10207, 10304, 10105, 10108, 10205, 10305];

    public override IEnumerator<Wait> Play()
    {
        // Select keeps the order of the ids, so index 5 is 10108. First throws if no tank has the
        // id.
        AddVehicles([.. _tankIds.Select(static id => Tanks.All.First(tank => tank.GetTankID() == id))]);
        yield return Wait.ForSeconds(1);
        StartBattle();
        yield return Wait.ForSeconds(1);
        PlaceCamera(new(24, 6, 26), new(24, 2, 0));
        yield return TakeScreenshot("start");
        SetControls(1, 0);
        for (var i = 0; i < 3; i++)
        {
            // After 1.6 seconds of running, two short waits of 0.13 seconds catch further phases
            // of the same stride.
            yield return Wait.ForSeconds(i == 0 ? 1.6 : 0.13);
            LookAtVehicle(1, new(-9, 2.5f, 4), height: 2);
            yield return TakeScreenshot($"stride {i + 1}");
        }
        SetControls(1, 0.6f);
        yield return Wait.ForSeconds(0.7);
        LookAtVehicle(2, new(4, 6, 17), height: 2);
        yield return TakeScreenshot("walkers turn");
        LookAtVehicle(5, new(0, 4, 16), height: 1);
        yield return TakeScreenshot("flyers bank");
        SetControls(1, -0.6f);
        yield return Wait.ForSeconds(0.7);
        SetControls(1, 0);
        yield return Wait.ForSeconds(7);
        LookAtVehicle(1, new(-16, 4, 3), height: 2);
        yield return TakeScreenshot("slope");
        LookAtVehicle(6, new(-16, 4, 10), height: 1);
        yield return TakeScreenshot("flyers over the slope");
        SetControls(0, 0);
        yield return Wait.ForSeconds(2);
        // Hits the last two walkers and the last two flyers. Robot 0 is the attacker and stays out
        // of the list.
        foreach (var index in new[] { 2, 3, 6, 7 }) GameManager.Instance!.Damage.Hit(Drivers[index].Node, 100000, Drivers[0].Node);
        yield return Wait.ForSeconds(2);
        LookAtVehicle(2, new(2, 6, 20), height: 2);
        yield return TakeScreenshot("wrecks");
        LookAtVehicle(6, new(0, 7, 20), height: 0);
        yield return TakeScreenshot("fallen");
    }
}
