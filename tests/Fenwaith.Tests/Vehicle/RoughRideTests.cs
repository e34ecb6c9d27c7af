using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives vehicles with random input among hills, rocks and walls for five minutes.</summary>
public sealed class RoughRideTests
{
    private const int TestSeconds = 300, HalfYard = 90;

    [Fact]
    public void Vehicles_neither_stay_overturned_nor_fall_through_the_ground()
    {
        using var field = new Battlefield(TestObjects.HillHeight);
        Dice.Seed(1);
        AddObstacles(field);
        Tank[] models = [Tanks.Mosquito, Tanks.Trident, Tanks.FatMary, Tanks.Gecko];
        var drivers = models
            .Select((model, i) => ScriptedDriver.Make(
                model, GetGroundPosition(field, 440 + i * 18, 440) + Vector3.UnitY / 5, isTeamA: i % 2 == 0))
            .ToArray();
        field.Advance(0.1);
        foreach (var driver in drivers) field.Battle.AddTankToPools(driver.Vehicle);
        field.Battle.StartTheGame();

        var (fallen, stuck) = (new int[drivers.Length], new int[drivers.Length]);
        for (var second = 0; second < TestSeconds; second++)
        {
            foreach (var driver in drivers)
            {
                if (!MathUtils.RandomBool()) continue;
                driver.Accel = Dice.NextInteger(0, 4) switch { 0 => -1, 1 => 0, _ => 1 };
                driver.Steer = Dice.NextInteger(-1, 2);
            }
            field.Advance(1, frame: 0.1);
            for (var i = 0; i < drivers.Length; i++)
            {
                var (node, name) = (drivers[i].Node, models[i].Name);
                fallen[i] = node.Up.Y < 0.3f ? fallen[i] + 1 : 0;
                if (drivers[i].Accel != 0 && drivers[i].Vehicle.CurrentSpeed < 1) stuck[i]++;
                Assert.True(fallen[i] < 8, $"{name} hasn't got up after {second} s.");
                Assert.True(node.Position.Y > field.Ground.HeightAt(node.Position) - 1, $"{name} is below the ground after {second} s.");
            }
        }
        Assert.All(stuck, static seconds => Assert.InRange(seconds, 0, TestSeconds / 5));
    }

    private static void AddObstacles(Battlefield field)
    {
        foreach (var side in new[] { -HalfYard, HalfYard })
        {
            TestObjects.Box(new(500 + side, 10, 500), new(4, 60, 2 * HalfYard));
            TestObjects.Box(new(500, 10, 500 + side), new(2 * HalfYard, 60, 4));
        }
        for (var i = 0; i < 30; i++)
        {
            var place = GetGroundPosition(field, Dice.NextFloat(430, 570), Dice.NextFloat(450, 570));
            var rock = TestObjects.Box(place, new(Dice.NextFloat(0.5f, 6), Dice.NextFloat(0.3f, 4), Dice.NextFloat(0.5f, 6)));
            rock.LocalAngles = new(Dice.NextFloat(-30, 30), Dice.NextFloat(0, 360), Dice.NextFloat(-30, 30));
        }
    }

    private static Vector3 GetGroundPosition(Battlefield field, float x, float z) => new(x, field.Ground.HeightAt(new(x, 0, z)), z);
}
