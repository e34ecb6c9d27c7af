using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Walking and flying robots on the test track: standing, at full speed, in a bend and on the slope. Four are destroyed.</summary>
public sealed class RobotCourseScene : CourseScene
{
    private static readonly int[] _models = [10104, 10110, 10207, 10304, 10105, 10108, 10205, 10305];

    public override IEnumerator<Wait> Play()
    {
        LineUp([.. _models.Select(static id => Tanks.All.First(tank => tank.GetTankID() == id))]);
        yield return Wait.Seconds(1);
        Begin();
        yield return Wait.Seconds(1);
        Look(new(24, 6, 26), new(24, 2, 0));
        yield return Photograph("start");
        Drive(1, 0);
        for (var i = 0; i < 3; i++)
        {
            yield return Wait.Seconds(i == 0 ? 1.6 : 0.13);
            Follow(1, new(-9, 2.5f, 4), height: 2);
            yield return Photograph($"stride {i + 1}");
        }
        Drive(1, 0.6f);
        yield return Wait.Seconds(0.7);
        Follow(2, new(4, 6, 17), height: 2);
        yield return Photograph("walkers turn");
        Follow(5, new(0, 4, 16), height: 1);
        yield return Photograph("flyers bank");
        Drive(1, -0.6f);
        yield return Wait.Seconds(0.7);
        Drive(1, 0);
        yield return Wait.Seconds(7);
        Follow(1, new(-16, 4, 3), height: 2);
        yield return Photograph("slope");
        Follow(6, new(-16, 4, 10), height: 1);
        yield return Photograph("flyers over the slope");
        Drive(0, 0);
        yield return Wait.Seconds(2);
        foreach (var number in new[] { 2, 3, 6, 7 }) GameManager.Instance!.HitTankByHP(Drivers[number].Node, 100000, Drivers[0].Node);
        yield return Wait.Seconds(2);
        Follow(2, new(2, 6, 20), height: 2);
        yield return Photograph("wrecks");
        Follow(6, new(0, 7, 20), height: 0);
        yield return Photograph("fallen");
    }
}
