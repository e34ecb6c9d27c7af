using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the steering of the half-track, which has two steered wheels in front of its tracks.</summary>
public sealed class FrontAxleTests
{
    [Fact]
    public void Front_wheels_steer_a_half_track_in_both_directions()
    {
        using var field = new Battlefield();
        var driver = ScriptedDriver.Make(Tanks.Bertha, new(500, 5, 500), isTeamA: true);
        var (vehicle, axle) = (driver.Node, driver.Node.Get<PlayerFirstWheelController>()!);
        field.Begin(driver.Vehicle);

        driver.Accel = 1;
        driver.Steer = 1;
        field.Advance(0.1);
        Assert.Equal(0.1f * axle.CarSteerSpeed, axle.leftCollider.Steer, tolerance: 3.1f);
        field.Advance(4);
        Assert.Equal(axle.CarSteerMaxAngle, axle.leftCollider.Steer);
        var right = Turned();
        driver.Steer = -1;
        field.Advance(5);
        var left = Turned();
        Assert.InRange(right, 40, 80);
        Assert.InRange(-left / right, 0.9f, 1.1f);

        // Throttle against the direction of travel first brakes. The vehicle only reverses once it has stopped.
        driver.Accel = -1;
        driver.Steer = 0;
        field.Advance(0.1);
        Assert.True(axle.leftCollider.Brake > 0);
        field.Advance(3);
        Assert.True(driver.Vehicle.isMovingBackward());
        Assert.True(axle.leftCollider is { Brake: 0, MotorTorque: < 0 });
        driver.Steer = 1;
        field.Advance(1);
        Assert.True(
            Turned() > 20 && axle.leftCollider.Steer < 0,
            "In reverse, the front wheels must steer the other way.");

        driver.Accel = 1;
        driver.Steer = 0;
        field.Advance(3);
        Assert.True(axle.leftCollider is { Brake: 0, MotorTorque: > 0 });

        float Turned()
        {
            var yaw = vehicle.Angles.Y;
            field.Advance(1);
            return MathUtils.ClampAngleWithin180(vehicle.Angles.Y - yaw);
        }
    }

    [Fact]
    public void Front_wheels_keep_their_direction_when_braking_and_reversing_in_a_turn()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Bertha);
        field.Begin(own);
        field.Drive(3, accel: 1);
        field.Drive(0.5, accel: 1, steer: 1);
        field.Drive(0, accel: -1, steer: 1);
        for (var i = 0; i < 30; i++)
        {
            field.Advance(0.1);
            Assert.InRange(own.Node.Get<PlayerFirstWheelController>()!.leftCollider.Steer, 10, 30);
        }
        Assert.True(own.isMovingBackward());
    }
}
