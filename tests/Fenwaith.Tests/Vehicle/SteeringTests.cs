using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class SteeringTests
{
    public static TheoryData<VehicleKind> Kinds => [.. Enum.GetValues<VehicleKind>()];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Braking_in_a_turn_keeps_the_steering_direction(VehicleKind kind)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.All.First(tank => tank.Kind == kind));
        field.Begin(own);
        field.Drive(3, accel: 1);
        field.Drive(0.5, accel: 1, steer: 1);
        var before = own.Node.Angles.Y;
        field.Drive(0.5, accel: -1, steer: 1);
        Assert.InRange(MathUtils.ClampAngleWithin180(own.Node.Angles.Y - before), 10, 90);
    }
}
