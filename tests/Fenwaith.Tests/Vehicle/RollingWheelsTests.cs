using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RollingWheelsTests
{
    /// <summary>Remote vehicles are only moved by network updates, so their wheels have to be placed on the ground separately.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Wheels_touch_the_ground_and_turn_at_driving_speed(bool isMine)
    {
        using var battlefield = new Battlefield();
        var car = battlefield.AddVehicle(Tanks.Hawker, isMine: isMine);
        battlefield.BeginBattle(car);
        if (isMine) battlefield.Drive(6, accel: 1);
        else car.Node.Add(new RemoteMover { Drive = car.ParametersController! });
        battlefield.Advance(0.1);

        var wheel = car.IntactModel!.Find("Wheel1")!;
        var radius = car.Node.Get<PlayerWheelsController>()!.wheelRadius;
        for (var i = 0; i < 20; i++)
        {
            var (previousPosition, previousRotation) = (car.Node.Position, wheel.LocalRotation);
            battlefield.Advance(1 / 60.0, frameSeconds: 1 / 60.0); // the wheels have to turn even in frames without a physics step
            var turnedAngle = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(previousRotation, wheel.LocalRotation))));
            Assert.InRange(turnedAngle * radius / Vector3.Distance(previousPosition, car.Node.Position), 0.9f, 1.1f);
            Assert.Equal(battlefield.Ground.HeightAt(wheel.Position) + radius, wheel.Position.Y, tolerance: 0.03f);
        }
    }

    [Theory]
    [InlineData(10102, "Wheel1")]
    [InlineData(10204, "Wheel1")]
    [InlineData(10209, "Ball1")]
    public void Wheels_of_bots_turn_evenly_in_every_frame(int tankId, string partName)
    {
        using var battlefield = new Battlefield();
        var driver = ScriptedDriver.CreateVehicle(WalkingDriveTests.GetTank(tankId), new(500, 5, 150), isTeamA: true);
        battlefield.Advance(0.1);
        battlefield.BeginBattle(driver.Vehicle);
        driver.Throttle = 1;
        battlefield.Advance(4);
        var wheel = driver.Vehicle.IntactModel!.Find(partName)!;
        var turnedAngles = new float[20];
        for (var i = 0; i < turnedAngles.Length; i++)
        {
            var previousRotation = wheel.LocalRotation;
            battlefield.Advance(1 / 60.0, frameSeconds: 1 / 60.0);
            turnedAngles[i] = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(previousRotation, wheel.LocalRotation))));
        }
        Assert.All(turnedAngles, turnedAngle =>
            Assert.Equal(turnedAngles.Average(), turnedAngle, tolerance: 0.1f * turnedAngles.Average()));
    }

    [Fact]
    public void Front_wheels_of_a_tracked_vehicle_with_car_steering_point_into_the_turn()
    {
        using var battlefield = new Battlefield();
        var vehicleNode = Library.Find<Template>(Tanks.Mosquito.TemplatePath)!.Sample;
        var drive = vehicleNode.Get<TankTracksController>()!;
        drive.IsCar = true;
        vehicleNode.LocalPosition = new(500, 5, 150);
        vehicleNode.Get<VehicleController>()!.isMine = true;
        Scenes.Root.Add(vehicleNode);
        battlefield.BeginBattle(vehicleNode.Get<VehicleController>()!);
        battlefield.Drive(1, accel: 1, steer: 1);
        for (var i = 0; i < 6; i++)
        {
            battlefield.Advance(1 / 60.0, frameSeconds: 1 / 60.0);
            Assert.Equal(drive.CarSteerMaxAngle, drive.leftTrackWheels[0].LocalAngles.Y, tolerance: 0.1f);
        }
    }

    private sealed class RemoteMover : Component
    {
        public required TrackController Drive { get; init; }

        public override void OnFrame()
        {
            Node.Position += Node.Forward * (12 * Clock.Delta);
            Drive.Input = new(Throttle: 1, Steering: 0);
            Drive.AnimateRemoteVehicle(received: default);
        }
    }
}
