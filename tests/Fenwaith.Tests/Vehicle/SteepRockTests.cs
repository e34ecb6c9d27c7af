namespace Fenwaith.Tests;

public sealed class SteepRockTests
{
    private const float SlopeStartZ = 520;

    /// <summary>The vehicle drives against the rock and along it at full throttle, and then releases the throttle.</summary>
    [Theory]
    [InlineData(10208, 50)]
    [InlineData(10208, 65)]
    [InlineData(10102, 50)]
    [InlineData(10110, 50)]
    [InlineData(10110, 65)]
    [InlineData(10204, 50)]
    [InlineData(10209, 50)]
    public void Vehicle_cannot_climb_a_cliff_or_get_stuck_on_it(int tankId, float slopeDegrees)
    {
        using var battlefield = new Battlefield(CreateSlope(slopeDegrees));
        foreach (var heading in new[] { 20, 90 })
        {
            var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), x: SlopeStartZ - 15, z: 150 + heading);
            vehicle.Node.Rotation = Rotations.FromAngles(new(0, heading, 0));
            battlefield.BeginBattle(vehicle);
            battlefield.Drive(8, accel: 1);
            battlefield.Drive(4, accel: 0);
            Assert.InRange(vehicle.Node.Position.Y, 4.8f, 6.6f);
            Assert.True(vehicle.Node.Up.Y > 0.85f, $"It leans by {Rotations.DegreesBetween(vehicle.Node.Up, Vector3.UnitY)} degrees.");
            vehicle.isMine = false;
        }
    }

    [Theory]
    [InlineData(10208)]
    [InlineData(10102)]
    [InlineData(10110)]
    [InlineData(10204)]
    [InlineData(10209)]
    public void Vehicles_can_climb_the_slopes_used_in_maps(int tankId)
    {
        using var battlefield = new Battlefield(CreateSlope(35));
        var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), x: SlopeStartZ - 5);
        vehicle.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
        battlefield.BeginBattle(vehicle);
        battlefield.Drive(8, accel: 1);
        Assert.True(vehicle.Node.Position.Y > 25, $"The vehicle is only {vehicle.Node.Position.Y - 5} m up.");
    }

    [Theory]
    [InlineData(10208)]
    [InlineData(10102)]
    public void Vehicle_driving_uphill_stays_on_the_ground_when_the_battle_ends(int tankId)
    {
        using var battlefield = new Battlefield(CreateSlope(20));
        var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), x: SlopeStartZ - 30);
        vehicle.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
        battlefield.BeginBattle(vehicle);
        battlefield.Battle.PlayerControls.Setup(vehicle);
        battlefield.Drive(4, accel: 1);
        var height = vehicle.Node.Position.Y;
        Assert.True(height > 6, "The vehicle hasn't reached the slope.");
        battlefield.Battle.PlayerControls.DisableAndHoldVehicle();
        battlefield.Advance(0.4);
        Assert.Equal(height, vehicle.Node.Position.Y, tolerance: 0.3f);
    }

    [Theory]
    [InlineData(10110)]
    [InlineData(10204)]
    [InlineData(10209)]
    public void Robot_walks_over_a_bridge_with_rock_below_it(int tankId)
    {
        using var battlefield = new Battlefield(static (_, z) => z > 170 ? 5 : 0.4f);
        TestObjects.AddBox(new(500, 4.2f, 170), new(40, 2, 60), "bridge");
        var robot = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), z: 150);
        robot.Node.Position += new Vector3(0, 5, 0);
        battlefield.BeginBattle(robot);
        battlefield.Drive(8, accel: 1);
        Assert.InRange(robot.Node.Position.Z, 190, 400);
    }

    [Theory]
    [InlineData(10208)]
    [InlineData(10102)]
    public void Vehicle_pushed_into_the_ground_gets_out_and_drives_on(int tankId)
    {
        using var battlefield = new Battlefield(CreateSlope(0));
        var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), x: SlopeStartZ - 30);
        battlefield.BeginBattle(vehicle);
        vehicle.Node.Position -= new Vector3(0, 4, 0);
        battlefield.Drive(3, accel: 0);
        var startPosition = vehicle.Node.Position;
        Assert.InRange(startPosition.Y, 4.5f, 5.6f);
        battlefield.Drive(4, accel: 1);
        Assert.True(Vector3.Distance(startPosition, vehicle.Node.Position) > 8);
    }

    private static Func<float, float, float> CreateSlope(float slopeDegrees) =>
        (x, _) => 5 + MathF.Tan(float.DegreesToRadians(slopeDegrees)) * Math.Clamp(x - SlopeStartZ, 0, 40);
}
