using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives vehicles with random input among hills, rocks and walls for five minutes.</summary>
public sealed class RoughRideTests
{
    private const int TestSeconds = 300, HalfYardWidth = 90;

    [Fact]
    public void Vehicles_neither_stay_overturned_nor_fall_through_the_ground()
    {
        using var battlefield = new Battlefield(TestObjects.GetHillHeight);
        Dice.Seed(1);
        AddObstacles(battlefield);
        Tank[] models = [Tanks.Mosquito, Tanks.Trident, Tanks.FatMary, Tanks.Gecko];
        var drivers = models
            .Select((model, i) => ScriptedDriver.CreateVehicle(
                model, GetGroundPosition(battlefield, 440 + i * 18, 440) + Vector3.UnitY / 5, isTeamA: i % 2 == 0))
            .ToArray();
        battlefield.Advance(0.1);
        foreach (var driver in drivers) battlefield.Battle.Vehicles.Add(driver.Vehicle);
        battlefield.Battle.StartTheGame();

        var (overturnedSeconds, stuckSeconds) = (new int[drivers.Length], new int[drivers.Length]);
        for (var second = 0; second < TestSeconds; second++)
        {
            foreach (var driver in drivers)
            {
                if (!MathUtils.RandomBool()) continue;
                driver.Throttle = Dice.NextInteger(0, 4) switch { 0 => -1, 1 => 0, _ => 1 };
                driver.Steering = Dice.NextInteger(-1, 2);
            }
            battlefield.Advance(1, frameSeconds: 0.1);
            for (var i = 0; i < drivers.Length; i++)
            {
                var (node, name) = (drivers[i].Node, models[i].Name);
                overturnedSeconds[i] = node.Up.Y < 0.3f ? overturnedSeconds[i] + 1 : 0;
                if (drivers[i].Throttle != 0 && drivers[i].Vehicle.CurrentSpeed < 1) stuckSeconds[i]++;
                Assert.True(overturnedSeconds[i] < 8, $"{name} hasn't got up after {second} s.");
                Assert.True(
                    node.Position.Y > battlefield.Ground.HeightAt(node.Position) - 1, $"{name} is below the ground after {second} s.");
            }
        }
        Assert.All(stuckSeconds, static seconds => Assert.InRange(seconds, 0, TestSeconds / 5));
    }

    private static void AddObstacles(Battlefield battlefield)
    {
        foreach (var wallOffset in new[] { -HalfYardWidth, HalfYardWidth })
        {
            TestObjects.AddBox(new(500 + wallOffset, 10, 500), new(4, 60, 2 * HalfYardWidth));
            TestObjects.AddBox(new(500, 10, 500 + wallOffset), new(2 * HalfYardWidth, 60, 4));
        }
        for (var i = 0; i < 30; i++)
        {
            var position = GetGroundPosition(battlefield, Dice.NextFloat(430, 570), Dice.NextFloat(450, 570));
            var rock = TestObjects.AddBox(position, new(Dice.NextFloat(0.5f, 6), Dice.NextFloat(0.3f, 4), Dice.NextFloat(0.5f, 6)));
            rock.LocalAngles = new(Dice.NextFloat(-30, 30), Dice.NextFloat(0, 360), Dice.NextFloat(-30, 30));
        }
    }

    private static Vector3 GetGroundPosition(Battlefield battlefield, float x, float z) =>
        new(x, battlefield.Ground.HeightAt(new(x, 0, z)), z);
}
