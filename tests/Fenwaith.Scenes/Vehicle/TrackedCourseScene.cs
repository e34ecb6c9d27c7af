using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>All tracked vehicles start side by side, drive over kerbs, through a bend and up a slope. The last one burns.</summary>
public sealed class TrackedCourseScene : CourseScene
{
    public override IEnumerator<Wait> Play()
    {
        LineUp(Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Trident, Tanks.Rapier, Tanks.RapierELITE);
        yield return Wait.Seconds(1);
        Begin();
        Look(new(17, 4.5f, 17), new(17, 1, 0));
        yield return Photograph("start");
        Look(new(-5.5f, 1.6f, 3), new(0, 0.8f, 0));
        yield return Photograph("near");
        Drive(1, 0);
        yield return Wait.Seconds(3.9);
        Look(new(0, 5, 45), new(18, 1, 28));
        yield return Photograph("kerb");
        Drive(1, 0.5f);
        yield return Wait.Seconds(1.5);
        Drive(1, -0.5f);
        yield return Wait.Seconds(1.5);
        Follow(2, new(-16, 9, 26), height: 0);
        yield return Photograph("bend");
        Drive(1, 0);
        yield return Wait.Seconds(3.5);
        Follow(2, new(-24, 7, 8), height: 0);
        yield return Photograph("slope");
        Drive(0, 0);
        yield return Wait.Seconds(2);
        var last = Drivers[^1].Vehicle;
        last.StartBurnVehicle();
        last.ActivateMyShield();
        yield return Wait.Seconds(0.4);
        Follow(Drivers.Count - 1, new(-8, 5, 12));
        yield return Photograph("shield and fire");
        yield return Wait.Seconds(1);
        last.SetTurretLocalRotation(Rotations.FromAngles(new(0, 70, 0)));
        GameManager.Instance!.HitTankByHP(last.Node, 100000, Drivers[0].Node);
        yield return Wait.Seconds(2);
        yield return Photograph("wreck");
    }
}
