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
    public void Rammed_vehicle_is_not_pushed_through_a_wall(int anns, int bobs)
    {
        using var duel = new Match([anns, bobs], furnish: BuildWall);
        var bob = duel[1].Ask(GetOwnPosition);
        duel[0].Do(Put, bob - new Vector3(0, 0, 40));
        duel[0].Do(PressKey, "W");
        for (var i = 0; i < 60; i++)
        {
            duel.Advance(0.1);
            var place = duel[1].Ask(GetOwnPosition);
            Assert.InRange(place.Z, bob.Z - 1, WallZ);
            Assert.Equal(bob.Y, place.Y, tolerance: 0.3f);
        }
        Assert.True(duel[1].Ask(GetOwnPosition).Z > bob.Z + 2);
    }

    [Fact]
    public void Remote_vehicle_that_catches_up_after_a_connection_gap_does_not_throw_others_away()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(Put, duel[1].Ask(GetOwnPosition) + new Vector3(30, 0, -80));
        duel.Advance(1);
        duel[0].Do(PressKey, "W");
        duel.Advance(4);
        duel.AdvanceWithLagSpike(2);
        var (ann, copy) = (duel[0].Ask(GetOwnPosition), duel[1].Ask(EnemyPosition));
        Assert.True(ann.Z > copy.Z + 15);
        var between = Vector3.Lerp(ann, copy, 0.4f);
        duel[1].Do(Put, between);
        duel.Advance(3);
        Assert.InRange(Vector3.Distance(between, duel[1].Ask(GetOwnPosition)), 0, 20);
    }

    /// <summary>With a slow connection, each player sees the other robot drive on for a moment, into their own robot.</summary>
    [Theory]
    [InlineData(10104, 1.6f)]
    [InlineData(10106, 1.9f)]
    public void Robots_that_collide_are_soon_separated(int robot, float metresWithin)
    {
        using var duel = new Match([robot, robot], delay: 0.15);
        for (var i = 0; i < 2; i++) duel[i].Do(PressKey, "W");
        var within = 0;
        for (var i = 0; i < 100; i++)
        {
            duel.Advance(0.1);
            if (Vector3.Distance(duel[1].Ask(GetOwnPosition), duel[1].Ask(EnemyPosition)) < metresWithin) within++;
        }
        Assert.InRange(within, 0, 4);
    }

    [Fact]
    public void Remote_vehicle_stops_in_front_of_a_wall()
    {
        using var duel = new Match([10101, 10101], furnish: BuildWall);
        duel[0].Do(Put, duel[1].Ask(GetOwnPosition) + new Vector3(20, 0, -60));
        duel[0].Do(PressKey, "W");
        for (var i = 0; i < 140; i++)
        {
            duel.Advance(0.05);
            Assert.InRange(duel[1].Ask(EnemyPosition).Z, 0, WallZ - 2); // the vehicle used to go 3 m further
        }
    }

    private static void BuildWall() => TestObjects.Box(new(512, 7, WallZ), new(60, 6, 1), "wall");
    private static Vector3 GetOwnPosition() => Own.Node.Position;
    private static Vector3 EnemyPosition() => Battle.GetEnemyLiveTank()[0].Node.Position;

    private static void Put(Vector3 place)
    {
        Own.Node.Position = place;
        Own.rigidbody!.Velocity = default;
    }
}
