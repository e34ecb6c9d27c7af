/*
 * Adds slalom poles, a ditch and a wall to the common track and drives five vehicles over it.
 * Unlike a course run by waits alone, the main drive is steered frame by frame: DriveUntil sets
 * throttle and steering for each lane and ends by position, after which Play places the camera and
 * takes a screenshot. Build, GetHeight and DriveUntil share the same distances along the track, so
 * an obstacle and the code that steers for it have to be moved together. The last vehicle is set
 * on fire and destroyed at the end.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// All wheeled vehicles drive side by side over a kerb, through a ditch, round poles, up a slope and against a wall. The last one burns.
/// </summary>
public sealed class WheeledCourseScene : CourseScene
{
    /// <summary>
    /// The poles stand at z 64, 80 and 96. SlalomWidth is how far to each side of the lane the
    /// steering aims.
    /// </summary>
    private const float PoleDistance = 16, FirstPoleZ = 64, LastPoleZ = FirstPoleZ + 2 * PoleDistance, SlalomWidth = 3, WallZ = 160;

    public override Node Build()
    {
        var testTrack = base.Build();
        // Five lanes, 7 m apart, one for each vehicle in Play. DriveUntil uses the same lane
        // spacing.
        for (var lane = 0; lane < 5; lane++)
            for (var z = FirstPoleZ; z <= LastPoleZ; z += PoleDistance)
                testTrack.Add(CreateBlock(new(lane * 7, 0.7f, z), new(0.3f, 1.6f, 0.3f), 0xD8543A));
        // Centred on x 14, the middle lane, and 40 m wide, so it spans all lanes from x 0 to 28.
        testTrack.Add(CreateBlock(new(14, 13, WallZ), new(40, 5, 1)));
        return testTrack;
    }

    public override IEnumerator<Wait> Play()
    {
        AddVehicles(Tanks.Hawker, Tanks.Hunter, Tanks.FatMary, Tanks.Zephyr, Tanks.Gecko);
        yield return Wait.ForSeconds(1);
        StartBattle();
        PlaceCamera(new(14, 4.5f, 17), new(14, 1, 0));
        yield return TakeScreenshot("start");
        PlaceCamera(new(-5, 1.6f, 4), new(0, 0.8f, 0));
        yield return TakeScreenshot("near");

        SetControls(0, 1);
        yield return Wait.ForSeconds(0.8);
        LookAtVehicle(3, new(-4, 3, 8));
        yield return TakeScreenshot("on the spot");
        SetControls(0, -1);
        yield return Wait.ForSeconds(0.8);

        // An iterator can't yield another one's steps directly, so each wait is passed on. The
        // last throttle and steering stay set when DriveUntil ends.
        foreach (var wait in DriveUntil(30)) yield return wait;
        LookAtVehicle(1, new(-8, 2.5f, 6));
        yield return TakeScreenshot("kerb");
        foreach (var wait in DriveUntil(42)) yield return wait;
        LookAtVehicle(1, new(-10, 3, 6), height: 0.5f);
        yield return TakeScreenshot("ditch");
        foreach (var wait in DriveUntil(FirstPoleZ + 0.4f * PoleDistance)) yield return wait;
        LookAtVehicle(1, new(-3, 2, 7));
        yield return TakeScreenshot("steered wheels");
        foreach (var wait in DriveUntil(FirstPoleZ + 1.2f * PoleDistance)) yield return wait;
        LookAtVehicle(2, new(-3, 8, 22));
        yield return TakeScreenshot("slalom");
        foreach (var wait in DriveUntil(122)) yield return wait;
        LookAtVehicle(2, new(-22, 6, 8), height: 0);
        yield return TakeScreenshot("slope");
        // Ends once a vehicle is at 157. If the wall holds them all back before that, the limit of
        // 700 frames lets the scene go on.
        foreach (var wait in DriveUntil(WallZ)) yield return wait;
        LookAtVehicle(2, new(-16, 9, -18));
        yield return TakeScreenshot("wall");
        SetControls(-1, 0);
        yield return Wait.ForSeconds(2);
        SetControls(0, 0);
        yield return Wait.ForSeconds(2);

        var lastVehicle = Drivers[^1].Vehicle;
        lastVehicle.EngineFire.Start();
        yield return Wait.ForSeconds(1);
        LookAtVehicle(Drivers.Count - 1, new(-6, 4, 9));
        yield return TakeScreenshot("fire");
        lastVehicle.Joints.RotateTurret(Rotations.FromAngles(new(0, 70, 0)));
        GameManager.Instance!.Damage.Hit(lastVehicle.Node, 100000, Drivers[0].Node);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("blast");
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("wreck");
    }

    /// <summary>
    /// Steers the vehicles along their lanes and round the poles until the first one reaches this position, but for no more than 700
    /// frames.
    /// </summary>
    private IEnumerable<Wait> DriveUntil(float z)
    {
        // Stops as soon as one vehicle is within 3 m of the goal: DriveUntil(30) ends at 27 m from
        // the start.
        for (var frame = 0; frame < 700 && Drivers.TrueForAll(driver => driver.Node.Position.Z < StartPosition.Z + z - 3); frame++)
        {
            for (var lane = 0; lane < Drivers.Count; lane++)
            {
                const float lookAhead = 5;
                var driver = Drivers[lane];
                var position = driver.Node.Position - StartPosition;
                // The slalom applies from z 40 to 100, which leaves room to swing out before the
                // first pole and ends just after the last.
                var isAmongPoles = position.Z is > FirstPoleZ - 24 and < LastPoleZ + 4;
                // Grows by 1 per pole, and the cosine turns that into a change of side: the target
                // is 3 m to the right up to z 58, 3 m to the left at 74 and right again at 90. The
                // 6 m lead makes up for the steering aiming 5 m ahead, so the swing is set before
                // the pole is reached.
                var passedPoles = Math.Max(0, position.Z + 6 - FirstPoleZ) / PoleDistance;
                var targetX = lane * 7 + (isAmongPoles ? SlalomWidth * MathF.Cos(passedPoles * MathF.PI) : 0);
                var heading = MathF.Atan2(targetX - position.X, lookAhead) * 180 / MathF.PI;
                var steerAngle = Angles.ToSigned(heading - driver.Node.Angles.Y);
                // An error of 12 degrees or more gives full steering. A target 3 m aside and 5 m
                // ahead asks for a heading of about 31 degrees, so a vehicle facing straight ahead
                // steers fully.
                driver.Steering = Math.Clamp(steerAngle / 12, -1, 1);
                // Lets the throttle go above a speed of 24 among the poles, so that the vehicles
                // can follow the curve.
                driver.Throttle = isAmongPoles && driver.Vehicle.CurrentSpeed > 24 ? 0 : 1;
            }
            yield return Wait.ForFrames(1);
        }
    }

    /// <summary>
    /// Cuts the ditch into the ground across all lanes: 1.1 m deep at 42 m from the start, 0.55 m
    /// at 2.5 m to either side, and nothing from 5 m on.
    /// </summary>
    protected override float GetHeight(float x, float z) =>
        base.GetHeight(x, z) - 1.1f * Math.Clamp(1 - MathF.Abs(z - StartPosition.Z - 42) / 5, 0, 1);
}
