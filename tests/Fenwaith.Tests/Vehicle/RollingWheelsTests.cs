using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RollingWheelsTests
{
    /// <summary>A copy is moved by the network alone, so its wheels have nothing but the ground below them to go by.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Wheels_touch_the_ground_and_turn_as_fast_as_it_passes(bool isMine)
    {
        using var field = new Battlefield();
        var car = field.Bring(Tanks.Hawker, isMine: isMine);
        field.Begin(car);
        if (isMine) field.Drive(6, accel: 1);
        else car.Node.Add(new Network { Drive = car.ParametersController! });
        field.Advance(0.1);

        var wheel = car.lod0_tank!.Find("Wheel1")!;
        var radius = car.Node.Get<PlayerWheelsController>()!.wheelRadius;
        for (var i = 0; i < 20; i++)
        {
            var (place, before) = (car.Node.Position, wheel.LocalRotation);
            field.Advance(1 / 60.0, frame: 1 / 60.0); // there are fewer steps than frames, and wheels don't stand still in one
            var turned = 2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(before, wheel.LocalRotation))));
            Assert.InRange(turned * radius / Vector3.Distance(place, car.Node.Position), 0.9f, 1.1f);
            Assert.Equal(field.Ground.HeightAt(wheel.Position) + radius, wheel.Position.Y, tolerance: 0.03f);
        }
    }

    [Fact]
    public void The_front_wheels_of_tracks_that_drive_like_a_car_point_into_the_bend()
    {
        using var field = new Battlefield();
        var tank = Library.Find<Template>(Tanks.Mosquito.TemplatePath)!.Sample;
        var drive = tank.Get<TankTracksController>()!;
        drive.IsCar = true;
        tank.LocalPosition = new(500, 5, 150);
        tank.Get<VehicleController>()!.isMine = true;
        Scenes.Root.Add(tank);
        field.Begin(tank.Get<VehicleController>()!);
        field.Drive(1, accel: 1, steer: 1);
        for (var i = 0; i < 6; i++)
        {
            field.Advance(1 / 60.0, frame: 1 / 60.0);
            Assert.Equal(drive.CarSteerMaxAngle, drive.leftTrackWheels[0].LocalAngles.Y, tolerance: 0.1f);
        }
    }

    private sealed class Network : Component
    {
        public required TrackController Drive { get; init; }

        public override void Frame()
        {
            Node.Position += Node.Forward * (12 * Clock.Delta);
            Drive.UpdateWheels(accel: 1, steer: 0);
        }
    }
}
