using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BorderWindTests
{
    [Fact]
    public void Wind_stops_a_flyer_at_the_edge_of_the_map_and_blows_it_back()
    {
        using var field = new Battlefield();
        Scenes.Root.Add(new Node("BorderWind") { new BorderWind() });
        var flyer = field.AddVehicle(Tanks.Lucipher, x: 470, z: 250);
        field.Begin(flyer);
        flyer.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
        field.Drive(seconds: 12, accel: 1);
        var farthest = flyer.Node.Position.X;
        Assert.InRange(farthest, 485, 508);
        field.Drive(seconds: 6, accel: 0);
        Assert.InRange(flyer.Node.Position.X, 470, farthest - 2);
    }

    [Fact]
    public void Bot_flies_back_out_of_the_border_wind()
    {
        using var field = new Battlefield();
        Scenes.Root.Add(new Node("BorderWind") { new BorderWind() });
        var bot = ScriptedDriver.Make(Tanks.Lucipher, new(484, 5, 250), isTeamA: true);
        field.Begin(bot.Vehicle);
        Battlefield.Arm(bot.Vehicle, isAI: true);
        bot.Vehicle.Node.Rotation = Rotations.FromAngles(new(0, 270, 0));
        bot.Accel = 1;
        field.Advance(4);
        Assert.InRange(bot.Vehicle.Node.Position.X, 400, 475);
    }
}
