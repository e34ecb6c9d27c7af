using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// All wheeled vehicles drive side by side over a kerb, through a ditch, round poles, up a slope and against a wall. The last one burns.
/// </summary>
public sealed class WheeledCourseScene : CourseScene
{
    private const float PoleDistance = 16, FirstPole = 64, LastPole = FirstPole + 2 * PoleDistance, Swing = 3, WallAt = 160;

    public override Node Build()
    {
        var course = base.Build();
        for (var lane = 0; lane < 5; lane++)
            for (var z = FirstPole; z <= LastPole; z += PoleDistance)
                course.Add(Block(new(lane * 7, 0.7f, z), new(0.3f, 1.6f, 0.3f), 0xD8543A));
        course.Add(Block(new(14, 13, WallAt), new(40, 5, 1)));
        return course;
    }

    public override IEnumerator<Wait> Play()
    {
        LineUp(Tanks.Hawker, Tanks.Hunter, Tanks.FatMary, Tanks.Zephyr, Tanks.Gecko);
        yield return Wait.Seconds(1);
        Begin();
        Look(new(14, 4.5f, 17), new(14, 1, 0));
        yield return Photograph("start");
        Look(new(-5, 1.6f, 4), new(0, 0.8f, 0));
        yield return Photograph("near");

        Drive(0, 1);
        yield return Wait.Seconds(0.8);
        Follow(3, new(-4, 3, 8));
        yield return Photograph("on the spot");
        Drive(0, -1);
        yield return Wait.Seconds(0.8);

        foreach (var wait in Until(30)) yield return wait;
        Follow(1, new(-8, 2.5f, 6));
        yield return Photograph("kerb");
        foreach (var wait in Until(42)) yield return wait;
        Follow(1, new(-10, 3, 6), height: 0.5f);
        yield return Photograph("ditch");
        foreach (var wait in Until(FirstPole + 0.4f * PoleDistance)) yield return wait;
        Follow(1, new(-3, 2, 7));
        yield return Photograph("steered wheels");
        foreach (var wait in Until(FirstPole + 1.2f * PoleDistance)) yield return wait;
        Follow(2, new(-3, 8, 22));
        yield return Photograph("slalom");
        foreach (var wait in Until(122)) yield return wait;
        Follow(2, new(-22, 6, 8), height: 0);
        yield return Photograph("slope");
        foreach (var wait in Until(WallAt)) yield return wait;
        Follow(2, new(-16, 9, -18));
        yield return Photograph("wall");
        Drive(-1, 0);
        yield return Wait.Seconds(2);
        Drive(0, 0);
        yield return Wait.Seconds(2);

        var last = Drivers[^1].Vehicle;
        last.StartBurnVehicle();
        yield return Wait.Seconds(1);
        Follow(Drivers.Count - 1, new(-6, 4, 9));
        yield return Photograph("fire");
        last.SetTurretLocalRotation(Rotations.FromAngles(new(0, 70, 0)));
        GameManager.Instance!.HitTankByHP(last.Node, 100000, Drivers[0].Node);
        yield return Wait.Seconds(0.3);
        yield return Photograph("blast");
        yield return Wait.Seconds(2);
        yield return Photograph("wreck");
    }

    /// <summary>
    /// Steers the vehicles along their lanes and round the poles until the first one reaches this position, but for no more than 700
    /// frames.
    /// </summary>
    private IEnumerable<Wait> Until(float z)
    {
        for (var frame = 0; frame < 700 && Drivers.TrueForAll(driver => driver.Node.Position.Z < Start.Z + z - 3); frame++)
        {
            for (var lane = 0; lane < Drivers.Count; lane++)
            {
                const float ahead = 5;
                var driver = Drivers[lane];
                var place = driver.Node.Position - Start;
                var isAmongPoles = place.Z is > FirstPole - 24 and < LastPole + 4;
                var passed = Math.Max(0, place.Z + 6 - FirstPole) / PoleDistance;
                var aim = lane * 7 + (isAmongPoles ? Swing * MathF.Cos(passed * MathF.PI) : 0);
                var heading = MathF.Atan2(aim - place.X, ahead) * 180 / MathF.PI;
                var turn = MathUtils.ClampAngleWithin180(heading - driver.Node.Angles.Y);
                driver.Steer = Math.Clamp(turn / 12, -1, 1);
                driver.Accel = isAmongPoles && driver.Vehicle.CurrentSpeed > 24 ? 0 : 1;
            }
            yield return Wait.Frames(1);
        }
    }

    protected override float Height(float x, float z) => base.Height(x, z) - 1.1f * Math.Clamp(1 - MathF.Abs(z - Start.Z - 42) / 5, 0, 1);
}
