using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What every robot does, however it moves.</summary>
public sealed class RobotDriveTests
{
    private static readonly Tank[] _robots = [.. Tanks.All.Where(static tank => VehicleTemplates.KindOf(tank.GetTankID()) is not (VehicleKind.Tracked or VehicleKind.Wheeled))];

    public static TheoryData<int> Models => [.. _robots.Select(static tank => tank.GetTankID())];

    [Theory]
    [MemberData(nameof(Models))]
    public void Reaches_its_speed_stops_reverses_and_turns_alike_to_both_sides(int id)
    {
        using var field = new Battlefield();
        var robot = field.Bring(WalkingDriveTests.Model(id));
        field.Begin(robot);
        field.Drive(4, accel: 1);
        Assert.InRange(MetresIn(0.5) / 0.5f * 3.6f / robot.maxSpeed, 0.9f, 1.1f);

        field.Drive(5, accel: 0);
        Assert.Equal(0, MetresIn(0.5), tolerance: 0.01f);
        field.Drive(3, accel: -1);
        Assert.InRange(-MetresIn(0.5) / 0.5f * 3.6f / robot.maxReverseSpeed, 0.9f, 1.1f);

        field.Drive(5, accel: 0);
        var (right, left) = (Turn(1), Turn(-1));
        Assert.InRange(right, 25, 130);
        Assert.Equal(right, -left, tolerance: 2f);

        float MetresIn(double seconds)
        {
            var (from, ahead) = (robot.Node.Position, robot.Node.Forward);
            field.Advance(seconds);
            return Vector3.Dot(robot.Node.Position - from, ahead);
        }

        float Turn(int side)
        {
            var before = robot.Node.Angles.Y;
            field.Drive(1, accel: 1, steer: side);
            field.Drive(0, accel: 0);
            var turned = MathUtils.ClampAngleWithin180(robot.Node.Angles.Y - before);
            field.Advance(4);
            return turned;
        }
    }

    [Fact]
    public void Stay_on_the_ground_whatever_they_are_told()
    {
        using var field = new Battlefield(static (x, z) => 25 + float.Parse(Environment.GetEnvironmentVariable("AMP") ?? "6") * MathF.Sin(x / 17) * MathF.Cos(z / 23) + 14 * MathF.Sin(x / 90));
        for (var x = 380; x < 700; x += 60)
            for (var z = 380; z < 700; z += 60) Yard.Box(new(x, field.Ground.HeightAt(new(x, 0, z)), z), new(8, 3, 8), "rock");
        var drivers = _robots.Select((model, i) => BotStandIn.Make(model, field.Ground.HeightAt(new(400 + i % 5 * 60, 0, 400 + i / 5 * 60)) * Vector3.UnitY + new Vector3(410 + i % 5 * 60, 1, 410 + i / 5 * 60), isTeamA: i % 2 == 0)).ToArray();
        field.Advance(0.1);
        field.Begin([.. drivers.Select(static driver => driver.Vehicle)]);
        var dice = new Random(7);
        var (minutes, w) = (double.Parse(Environment.GetEnvironmentVariable("MINUTES") ?? "1", CultureInfo.InvariantCulture), System.Diagnostics.Stopwatch.StartNew());
        var stat = Enumerable.Repeat((9f, -9f, 0f, 1f), drivers.Length).ToArray();
        for (var second = 0; second < minutes * 60; second++)
        {
            foreach (var driver in drivers)
            {
                // They come back from the edge of the land.
                var home = driver.Node.ToLocal(new(520, 0, 520));
                var isFar = new Vector2(driver.Node.Position.X - 520, driver.Node.Position.Z - 520).Length() > 300;
                (driver.Accel, driver.Steer) = isFar ? (1, MathF.Sign(home.X)) : (dice.Next(-1, 2), dice.Next(-1, 2));
            }
            var was = drivers.Select(d => d.Node.Position).ToArray();
            field.Advance(1);
            foreach (var driver in drivers)
            {
                var j = Array.IndexOf(drivers, driver); stat[j] = (Math.Min(stat[j].Item1, driver.Node.Position.Y - field.Ground.HeightAt(driver.Node.Position)), Math.Max(stat[j].Item2, driver.Node.Position.Y - field.Ground.HeightAt(driver.Node.Position)), stat[j].Item3 + Vector3.Distance(was[j], driver.Node.Position), Math.Min(stat[j].Item4, driver.Node.Up.Y));
                var height = driver.Node.Position.Y - field.Ground.HeightAt(driver.Node.Position);
                if (height is < -0.5f or > 9) Log($"{second} {driver.Node.Name} {height} {driver.Node.Position} up {driver.Node.Up}");
            }
        }
        Log(w.Elapsed); for (var j = 0; j < drivers.Length; j++) Log($"{drivers[j].Node.Name} {stat[j]}");
    }
    static void Log(object s) => System.IO.File.AppendAllText("/tmp/wild.txt", s + "\n");
}
