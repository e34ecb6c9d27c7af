using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SteeringTests
{
    public static TheoryData<VehicleKind> VehicleKinds => [.. Enum.GetValues<VehicleKind>()];

    [Theory]
    [MemberData(nameof(VehicleKinds))]
    public void Braking_in_a_turn_keeps_the_steering_direction(VehicleKind kind)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Kind == kind));
        battlefield.BeginBattle(ownVehicle);
        battlefield.Drive(3, accel: 1);
        battlefield.Drive(0.5, accel: 1, steer: 1);
        var previousYaw = ownVehicle.Node.Angles.Y;
        battlefield.Drive(0.5, accel: -1, steer: 1);
        Assert.InRange(Angles.ToSigned(ownVehicle.Node.Angles.Y - previousYaw), 10, 90);
    }
}
