using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class FlyingDriveTests
{
    public static TheoryData<int> FlyerIds => [10105, 10108, 10198, 10205, 10295, 10210, 10305];

    [Theory]
    [MemberData(nameof(FlyerIds))]
    public void Flyer_hovers_flies_and_banks_in_turns(int tankId)
    {
        using var battlefield = new Battlefield();
        var flyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId));
        battlefield.BeginBattle(flyer);
        Assert.Equal(8, flyer.Node.Position.Y, tolerance: 0.01f);
        battlefield.Drive(4, accel: 1);
        Assert.Equal(flyer.Stats.MaxSpeed, flyer.CurrentSpeed, tolerance: 0.1f);
        Assert.Equal(500, flyer.Node.Position.X, tolerance: 0.1f);
        battlefield.Drive(1, accel: 1, steer: 1);
        Assert.InRange(Angles.ToSigned(flyer.Node.Angles.Y), 30, 90);
        Assert.InRange(flyer.Node.Right.Y, -0.4f, -0.3f); // the flyer's right side is 20 degrees lower
        battlefield.Drive(6, accel: 0);
        Assert.Equal(0, flyer.CurrentSpeed);
        Assert.Equal(1, flyer.Node.Up.Y, tolerance: 1e-4f);
        Assert.Equal(8, flyer.Node.Position.Y, tolerance: 0.01f);
    }

    [Fact]
    public void Flyer_rises_with_the_ground()
    {
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(20));
        var flyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(10108));
        battlefield.BeginBattle(flyer);
        battlefield.Drive(10, accel: 1);
        Assert.True(flyer.Node.Position.Z > 220);
        Assert.Equal(3, flyer.Node.Position.Y - battlefield.Ground.HeightAt(flyer.Node.Position), tolerance: 0.3f);
    }

    [Fact]
    public void Flyer_climbs_over_a_cliff_instead_of_flying_through_it()
    {
        const float cliffStartZ = 250;
        using var battlefield = new Battlefield(static (_, z) => 5 + Math.Clamp(2.5f * (z - cliffStartZ), 0, 20));
        var flyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(10210), z: 200);
        battlefield.BeginBattle(flyer);
        var minHeight = float.MaxValue;
        for (var i = 0; i < 500; i++)
        {
            battlefield.Drive(Battlefield.StepSeconds, accel: 1);
            minHeight = MathF.Min(minHeight, flyer.Node.Position.Y - battlefield.Ground.HeightAt(flyer.Node.Position));
        }
        Assert.True(flyer.Node.Position.Z > cliffStartZ + 30);
        Assert.True(minHeight > 1, $"The flyer came within {minHeight} m of the rock.");
    }

    [Theory]
    [InlineData(10301, 60)]
    [InlineData(10301, 144)]
    [InlineData(10102, 60)]
    [InlineData(10102, 144)]
    [InlineData(10303, 60)]
    [InlineData(10303, 144)]
    public void Flyer_rises_smoothly_over_a_moving_vehicle(int tankId, int framesPerSecond)
    {
        using var battlefield = new Battlefield();
        var flyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(10105));
        var otherDriver = ScriptedDriver.CreateVehicle(WalkingDriveTests.GetTank(tankId), new(500, 5, 160), isTeamA: true);
        battlefield.Advance(0.1);
        battlefield.BeginBattle(flyer, otherDriver.Vehicle);
        otherDriver.Throttle = 1;
        battlefield.SetKey(Key.W, isDown: true);
        var (height, heightStep, directionChanges) = (flyer.Node.Position.Y, 0f, 0);
        for (var i = 0; i < 6 * framesPerSecond; i++)
        {
            battlefield.Advance(1.0 / framesPerSecond, frameSeconds: 1.0 / framesPerSecond);
            var newStep = flyer.Node.Position.Y - height;
            if (newStep * heightStep < 0 && MathF.Min(MathF.Abs(newStep), MathF.Abs(heightStep)) > 0.03f) directionChanges++;
            (height, heightStep) = (flyer.Node.Position.Y, newStep);
        }
        Assert.True(height > 8.5f, "The flyer isn't above the other vehicle.");
        Assert.InRange(directionChanges, 0, 1);
    }

    [Fact]
    public void Destroyed_flyer_explodes_or_falls()
    {
        using var battlefield = new Battlefield();
        var model = WalkingDriveTests.GetTank(10108);
        var bots = Enumerable.Range(0, 6)
            .Select(i => ScriptedDriver.CreateVehicle(model, new(450 + 20 * i, 5, 150), isTeamA: i > 2))
            .ToArray();
        battlefield.Advance(0.1);
        battlefield.BeginBattle([.. bots.Select(static bot => bot.Vehicle)]);
        Dice.Seed(5);
        foreach (var bot in bots) bot.Vehicle.DestroyTank();
        battlefield.Advance(4);
        Assert.All(bots, static bot => Assert.False(bot.Vehicle.IntactModel!.IsOn));
        var wrecks = bots.Where(static bot => bot.Vehicle.Wreck.Model!.IsOn).ToArray();
        Assert.InRange(wrecks.Length, 1, 5);
        Assert.All(wrecks, static bot => Assert.InRange(bot.Node.Position.Y, 4.5f, 7));
    }

    [Fact]
    public void Remote_flyer_ignores_input_and_a_bot_ignores_the_players_camera()
    {
        using var battlefield = new Battlefield();
        Device.UsesTouch = true;
        UserSettings.Instance.Options.JoyType = JoyTypeEnum.Analog;
        var remoteFlyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(10105), isMine: false);
        var bot = ScriptedDriver.CreateVehicle(WalkingDriveTests.GetTank(10108), new(540, 5, 150), isTeamA: true);
        Scenes.Root.Add(new Node("Camera", rotation: new(0, 90, 0)) { new Camera { IsMain = true } });
        battlefield.BeginBattle(remoteFlyer, bot.Vehicle);
        bot.Throttle = 1;
        for (var i = 0; i < 100; i++)
        {
            remoteFlyer.ParametersController!.UpdateWheels(accel: 1, steer: 0);
            battlefield.Advance(Battlefield.StepSeconds);
        }
        Assert.Equal(new Vector3(500, 8, 150), remoteFlyer.Node.Position);
        Assert.Equal(540, bot.Node.Position.X, tolerance: 0.1f);
        Assert.True(bot.Node.Position.Z > 155);
    }

    [Fact]
    public void Remote_vehicle_is_not_placed_on_its_own_roof()
    {
        using var battlefield = new Battlefield();
        var remoteFlyer = battlefield.AddVehicle(WalkingDriveTests.GetTank(10105), isMine: false);
        battlefield.BeginBattle(remoteFlyer);
        for (var i = 0; i < 25; i++)
        {
            var nextPosition = remoteFlyer.Node.Position + new Vector3(0, 0.05f, 0);
            remoteFlyer.rigidbody!.MoveTo(nextPosition, remoteFlyer.Node.Rotation, maxPushSpeed: 2.5f);
            remoteFlyer.ParametersController!.UpdateWheels(accel: 0, steer: 0);
            if (i >= 20) Assert.Equal(8, remoteFlyer.Node.Position.Y, tolerance: 0.01f); // by now, the flyer has reached its normal height
            battlefield.Advance(Battlefield.StepSeconds);
        }
    }
}
