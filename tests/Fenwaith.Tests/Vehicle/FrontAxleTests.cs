using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests the steering of the half-track, which has two steered wheels in front of its tracks.</summary>
public sealed class FrontAxleTests
{
    [Fact]
    public void Front_wheels_steer_a_half_track_in_both_directions()
    {
        using var battlefield = new Battlefield();
        var driver = ScriptedDriver.CreateVehicle(Tanks.Bertha, new(500, 5, 500), isTeamA: true);
        var (vehicleNode, frontAxle) = (driver.Node, driver.Node.Get<PlayerFirstWheelController>()!);
        battlefield.BeginBattle(driver.Vehicle);

        driver.Throttle = 1;
        driver.Steering = 1;
        battlefield.Advance(0.1);
        Assert.Equal(0.1f * frontAxle.CarSteerSpeed, frontAxle.leftCollider.SteeringAngle, tolerance: 3.1f);
        battlefield.Advance(4);
        Assert.Equal(frontAxle.CarSteerMaxAngle, frontAxle.leftCollider.SteeringAngle);
        var rightTurnRate = MeasureDegreesPerSecond();
        driver.Steering = -1;
        battlefield.Advance(5);
        var leftTurnRate = MeasureDegreesPerSecond();
        Assert.InRange(rightTurnRate, 40, 80);
        Assert.InRange(-leftTurnRate / rightTurnRate, 0.9f, 1.1f);

        // Throttle against the direction of travel first brakes. The vehicle only reverses once it has stopped.
        driver.Throttle = -1;
        driver.Steering = 0;
        battlefield.Advance(0.1);
        Assert.True(frontAxle.leftCollider.BrakeTorque > 0);
        battlefield.Advance(3);
        Assert.True(driver.Vehicle.isMovingBackward());
        Assert.True(frontAxle.leftCollider is { BrakeTorque: 0, MotorTorque: < 0 });
        driver.Steering = 1;
        battlefield.Advance(1);
        Assert.True(
            MeasureDegreesPerSecond() > 20 && frontAxle.leftCollider.SteeringAngle < 0,
            "In reverse, the front wheels must steer the other way.");

        driver.Throttle = 1;
        driver.Steering = 0;
        battlefield.Advance(3);
        Assert.True(frontAxle.leftCollider is { BrakeTorque: 0, MotorTorque: > 0 });

        float MeasureDegreesPerSecond()
        {
            var previousYaw = vehicleNode.Angles.Y;
            battlefield.Advance(1);
            return Angles.ToSigned(vehicleNode.Angles.Y - previousYaw);
        }
    }

    [Fact]
    public void Front_wheels_keep_their_direction_when_braking_and_reversing_in_a_turn()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Bertha);
        battlefield.BeginBattle(ownVehicle);
        battlefield.Drive(3, accel: 1);
        battlefield.Drive(0.5, accel: 1, steer: 1);
        battlefield.Drive(0, accel: -1, steer: 1);
        for (var i = 0; i < 30; i++)
        {
            battlefield.Advance(0.1);
            Assert.InRange(ownVehicle.Node.Get<PlayerFirstWheelController>()!.leftCollider.SteeringAngle, 10, 30);
        }
        Assert.True(ownVehicle.isMovingBackward());
    }
}
