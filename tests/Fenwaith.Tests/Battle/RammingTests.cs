using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>
/// Ann rams Bob's parked vehicle. Bob's game simulates that vehicle, but knows the position of Ann's only from network updates.
/// </summary>
[Trait("Category", "Slow")]
public sealed class RammingTests
{
    private const float WallZ = 539;

    [Theory]
    [InlineData(10101, 10101)]
    [InlineData(10208, 10101)] // a heavy vehicle rams a light one
    [InlineData(10101, 10106)] // a tank rams a robot
    public void Rammed_vehicle_is_not_pushed_through_a_wall(int annsVehicleId, int bobsVehicleId)
    {
        using var duel = new Match([annsVehicleId, bobsVehicleId], prepareGame: BuildWall);
        var bobsPosition = duel[1].Evaluate(GetOwnPosition);
        duel[0].Invoke(PlaceOwnVehicle, bobsPosition - new Vector3(0, 0, 40));
        duel[0].Invoke(PressKey, "W");
        for (var i = 0; i < 60; i++)
        {
            duel.Advance(0.1);
            var position = duel[1].Evaluate(GetOwnPosition);
            Assert.InRange(position.Z, bobsPosition.Z - 1, WallZ);
            Assert.Equal(bobsPosition.Y, position.Y, tolerance: 0.3f);
        }
        Assert.True(duel[1].Evaluate(GetOwnPosition).Z > bobsPosition.Z + 2);
    }

    [Fact]
    public void Remote_vehicle_that_catches_up_after_a_connection_gap_does_not_throw_others_away()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PlaceOwnVehicle, duel[1].Evaluate(GetOwnPosition) + new Vector3(30, 0, -80));
        duel.Advance(1);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(4);
        duel.AdvanceWithLagSpike(2);
        var (realPosition, shownPosition) = (duel[0].Evaluate(GetOwnPosition), duel[1].Evaluate(GetEnemyPosition));
        Assert.True(realPosition.Z > shownPosition.Z + 15);
        var positionBetween = Vector3.Lerp(realPosition, shownPosition, 0.4f);
        duel[1].Invoke(PlaceOwnVehicle, positionBetween);
        duel.Advance(3);
        Assert.InRange(Vector3.Distance(positionBetween, duel[1].Evaluate(GetOwnPosition)), 0, 20);
    }

    /// <summary>Over a slow connection, each player briefly sees the other robot drive on into their own robot.</summary>
    [Theory]
    [InlineData(10104, 1.6f)]
    [InlineData(10106, 1.9f)]
    public void Robots_that_collide_are_soon_separated(int robotId, float collisionDistance)
    {
        using var duel = new Match([robotId, robotId], delaySeconds: 0.15);
        for (var i = 0; i < 2; i++) duel[i].Invoke(PressKey, "W");
        var collisionCount = 0;
        for (var i = 0; i < 100; i++)
        {
            duel.Advance(0.1);
            if (Vector3.Distance(duel[1].Evaluate(GetOwnPosition), duel[1].Evaluate(GetEnemyPosition)) < collisionDistance)
                collisionCount++;
        }
        Assert.InRange(collisionCount, 0, 4);
    }

    [Fact]
    public void Remote_vehicle_stops_in_front_of_a_wall()
    {
        using var duel = new Match([10101, 10101], prepareGame: BuildWall);
        duel[0].Invoke(PlaceOwnVehicle, duel[1].Evaluate(GetOwnPosition) + new Vector3(20, 0, -60));
        duel[0].Invoke(PressKey, "W");
        for (var i = 0; i < 140; i++)
        {
            duel.Advance(0.05);
            Assert.InRange(duel[1].Evaluate(GetEnemyPosition).Z, 0, WallZ - 2); // before the fix, the vehicle went 3 m further
        }
    }

    private static void BuildWall() => TestObjects.AddBox(new(512, 7, WallZ), new(60, 6, 1), "wall");
    private static Vector3 GetOwnPosition() => OwnVehicle.Node.Position;
    private static Vector3 GetEnemyPosition() => Battle.Vehicles.FindLivingEnemies()[0].Node.Position;

    private static void PlaceOwnVehicle(Vector3 position)
    {
        OwnVehicle.Node.Position = position;
        OwnVehicle.rigidbody!.Velocity = default;
    }
}
