using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class FlyingDriveTests
{
    public static TheoryData<int> FlyerIds => [10105, 10108, 10198, 10205, 10295, 10210, 10305];

    [Theory]
    [MemberData(nameof(FlyerIds))]
    public void Flyer_hovers_flies_and_banks_in_turns(int id)
    {
        using var field = new Battlefield();
        var machine = field.AddVehicle(WalkingDriveTests.GetTank(id));
        field.Begin(machine);
        Assert.Equal(8, machine.Node.Position.Y, tolerance: 0.01f);
        field.Drive(4, accel: 1);
        Assert.Equal(machine.maxSpeed, machine.CurrentSpeed, tolerance: 0.1f);
        Assert.Equal(500, machine.Node.Position.X, tolerance: 0.1f);
        field.Drive(1, accel: 1, steer: 1);
        Assert.InRange(MathUtils.ClampAngleWithin180(machine.Node.Angles.Y), 30, 90);
        Assert.InRange(machine.Node.Right.Y, -0.4f, -0.3f); // the flyer's right side is 20 degrees lower
        field.Drive(6, accel: 0);
        Assert.Equal(0, machine.CurrentSpeed);
        Assert.Equal(1, machine.Node.Up.Y, tolerance: 1e-4f);
        Assert.Equal(8, machine.Node.Position.Y, tolerance: 0.01f);
    }

    [Fact]
    public void Flyer_rises_with_the_ground()
    {
        using var field = new Battlefield(TestObjects.RampHeight(20));
        var machine = field.AddVehicle(WalkingDriveTests.GetTank(10108));
        field.Begin(machine);
        field.Drive(10, accel: 1);
        Assert.True(machine.Node.Position.Z > 220);
        Assert.Equal(3, machine.Node.Position.Y - field.Ground.HeightAt(machine.Node.Position), tolerance: 0.3f);
    }

    [Fact]
    public void Flyer_climbs_over_a_cliff_instead_of_flying_through_it()
    {
        const float foot = 250;
        using var field = new Battlefield(static (_, z) => 5 + Math.Clamp(2.5f * (z - foot), 0, 20));
        var machine = field.AddVehicle(WalkingDriveTests.GetTank(10210), z: 200);
        field.Begin(machine);
        var lowest = float.MaxValue;
        for (var i = 0; i < 500; i++)
        {
            field.Drive(Battlefield.Step, accel: 1);
            lowest = MathF.Min(lowest, machine.Node.Position.Y - field.Ground.HeightAt(machine.Node.Position));
        }
        Assert.True(machine.Node.Position.Z > foot + 30);
        Assert.True(lowest > 1, $"The flyer came within {lowest} m of the rock.");
    }

    [Theory]
    [InlineData(10301, 60)]
    [InlineData(10301, 144)]
    [InlineData(10102, 60)]
    [InlineData(10102, 144)]
    [InlineData(10303, 60)]
    [InlineData(10303, 144)]
    public void Flyer_rises_smoothly_over_a_moving_vehicle(int id, int rate)
    {
        using var field = new Battlefield();
        var machine = field.AddVehicle(WalkingDriveTests.GetTank(10105));
        var ahead = ScriptedDriver.Make(WalkingDriveTests.GetTank(id), new(500, 5, 160), isTeamA: true);
        field.Advance(0.1);
        field.Begin(machine, ahead.Vehicle);
        ahead.Accel = 1;
        field.SetKey(Key.W, isDown: true);
        var (height, step, hops) = (machine.Node.Position.Y, 0f, 0);
        for (var i = 0; i < 6 * rate; i++)
        {
            field.Advance(1.0 / rate, frame: 1.0 / rate);
            var next = machine.Node.Position.Y - height;
            if (next * step < 0 && MathF.Min(MathF.Abs(next), MathF.Abs(step)) > 0.03f) hops++;
            (height, step) = (machine.Node.Position.Y, next);
        }
        Assert.True(height > 8.5f, "The flyer isn't above the other vehicle.");
        Assert.InRange(hops, 0, 1);
    }

    [Fact]
    public void Destroyed_flyer_explodes_or_falls()
    {
        using var field = new Battlefield();
        var model = WalkingDriveTests.GetTank(10108);
        var bots = Enumerable.Range(0, 6)
            .Select(i => ScriptedDriver.Make(model, new(450 + 20 * i, 5, 150), isTeamA: i > 2))
            .ToArray();
        field.Advance(0.1);
        field.Begin([.. bots.Select(static bot => bot.Vehicle)]);
        Dice.Seed(5);
        foreach (var bot in bots) field.Battle.DestroyTank(bot.Node, bot.Vehicle, shooterTank: null);
        field.Advance(4);
        Assert.All(bots, static bot => Assert.False(bot.Vehicle.lod0_tank!.IsOn));
        var wrecks = bots.Where(static bot => bot.Vehicle.lod0_wreck!.IsOn).ToArray();
        Assert.InRange(wrecks.Length, 1, 5);
        Assert.All(wrecks, static bot => Assert.InRange(bot.Node.Position.Y, 4.5f, 7));
    }

    [Fact]
    public void Remote_flyer_ignores_input_and_a_bot_ignores_the_players_camera()
    {
        using var field = new Battlefield();
        Device.UsesTouch = true;
        UserSettings.Instance.JoyType = JoyTypeEnum.Analog;
        var copy = field.AddVehicle(WalkingDriveTests.GetTank(10105), isMine: false);
        var bot = ScriptedDriver.Make(WalkingDriveTests.GetTank(10108), new(540, 5, 150), isTeamA: true);
        Scenes.Root.Add(new Node("Camera", turn: new(0, 90, 0)) { new Camera { IsMain = true } });
        field.Begin(copy, bot.Vehicle);
        bot.Accel = 1;
        for (var i = 0; i < 100; i++)
        {
            copy.ParametersController!.UpdateWheels(accel: 1, steer: 0);
            field.Advance(Battlefield.Step);
        }
        Assert.Equal(new Vector3(500, 8, 150), copy.Node.Position);
        Assert.Equal(540, bot.Node.Position.X, tolerance: 0.1f);
        Assert.True(bot.Node.Position.Z > 155);
    }

    [Fact]
    public void Remote_vehicle_is_not_placed_on_its_own_roof()
    {
        using var field = new Battlefield();
        var copy = field.AddVehicle(WalkingDriveTests.GetTank(10105), isMine: false);
        field.Begin(copy);
        for (var i = 0; i < 25; i++)
        {
            copy.rigidbody!.MoveTo(copy.Node.Position + new Vector3(0, 0.05f, 0), copy.Node.Rotation, speed: 2.5f);
            copy.ParametersController!.UpdateWheels(accel: 0, steer: 0);
            if (i >= 20) Assert.Equal(8, copy.Node.Position.Y, tolerance: 0.01f); // by now, the flyer has reached its normal height
            field.Advance(Battlefield.Step);
        }
    }
}
