using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BorderWindTests
{
    [Fact]
    public void Wind_stops_a_flyer_at_the_edge_of_the_map_and_blows_it_back()
    {
        using var battlefield = new Battlefield();
        Scenes.Root.Add(new Node("BorderWind") { new BorderWind() });
        var flyingVehicle = battlefield.AddVehicle(Tanks.Lucipher, x: 470, z: 250);
        battlefield.BeginBattle(flyingVehicle);
        flyingVehicle.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
        battlefield.Drive(seconds: 12, accel: 1);
        var maxX = flyingVehicle.Node.Position.X;
        Assert.InRange(maxX, 485, 508);
        battlefield.Drive(seconds: 6, accel: 0);
        Assert.InRange(flyingVehicle.Node.Position.X, 470, maxX - 2);
    }

    [Fact]
    public void Bot_flies_back_out_of_the_border_wind()
    {
        using var battlefield = new Battlefield();
        Scenes.Root.Add(new Node("BorderWind") { new BorderWind() });
        var bot = ScriptedDriver.CreateVehicle(Tanks.Lucipher, new(484, 5, 250), isTeamA: true);
        battlefield.BeginBattle(bot.Vehicle);
        Battlefield.EquipWeapons(bot.Vehicle, isAI: true);
        bot.Vehicle.Node.Rotation = Rotations.FromAngles(new(0, 270, 0));
        bot.Throttle = 1;
        battlefield.Advance(4);
        Assert.InRange(bot.Vehicle.Node.Position.X, 400, 475);
    }
}
