using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Robots on wheels and balls start, drive over a kerb and through a bend, turn on the spot and climb a slope. Three are destroyed.
/// </summary>
public sealed class RidingCourseScene : CourseScene
{
    public override IEnumerator<Wait> Play()
    {
        LineUp(Tanks.Stinger, Tanks.Shadow, Tanks.Edna, Tanks.Inferno, Tanks.Hornet, Tanks.Draco);
        yield return Wait.Seconds(1);
        Begin();
        yield return Wait.Seconds(1);
        Look(new(17, 4.5f, 19), new(17, 1.5f, 0));
        yield return Photograph("start");
        Follow(1, new(-5, 2, 4.5f), height: 1.2f);
        yield return Photograph("wheels");
        Drive(0, 1);
        yield return Wait.Seconds(0.8);
        Follow(1, new(-4, 3, -6), height: 1);
        yield return Photograph("turn on the spot");
        Drive(0, -1);
        yield return Wait.Seconds(0.8);
        Drive(1, 0);
        yield return Wait.Seconds(3.3);
        Follow(1, new(-7, 2.5f, 6), height: 1);
        yield return Photograph("kerb");
        Drive(1, 0.5f);
        yield return Wait.Seconds(0.6);
        Follow(2, new(-9, 6, 20), height: 0);
        yield return Photograph("bend");
        Drive(1, -1);
        yield return Wait.Seconds(0.6);
        Drive(1, 0);
        yield return Wait.Seconds(6);
        Follow(1, new(-12, 3, 3), height: 1);
        yield return Photograph("riding up");
        Follow(5, new(-12, 4, 3), height: 1);
        yield return Photograph("rolling up");
        Drive(0, 0);
        yield return Wait.Seconds(2);
        foreach (var number in new[] { 0, 2, 4 }) GameManager.Instance!.HitTankByHP(Drivers[number].Node, 100000, Drivers[1].Node);
        yield return Wait.Seconds(0.3);
        Follow(2, new(-8, 6, 18), height: 1);
        yield return Photograph("blast");
        yield return Wait.Seconds(2);
        yield return Photograph("wrecks");
    }
}
