using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests how vehicles on tracks and on wheels drive.</summary>
public sealed class GroundDriveTests
{
    public static TheoryData<string> VehicleNames => [.. Tanks.All
        .Where(static tank => tank.Kind is VehicleKind.Tracked or VehicleKind.Wheeled)
        .Select(static tank => tank.Name)];

    [Theory]
    [MemberData(nameof(VehicleNames))]
    [Trait("Category", "Slow")]
    public void Ground_vehicle_reaches_its_top_speed_stops_reverses_and_turns_equally_both_ways(string name)
    {
        using var battlefield = new Battlefield();
        var model = Tanks.All.First(tank => tank.Name == name);
        var tank = battlefield.AddVehicle(model);
        battlefield.BeginBattle(tank);
        var startPosition = tank.Node.Position;
        battlefield.Advance(2);
        Assert.True(Vector3.Distance(startPosition, tank.Node.Position) < 0.01f, "The vehicle moves by itself.");

        battlefield.Drive(12, accel: 1);
        Assert.InRange(tank.CurrentSpeed / tank.Stats.MaxSpeed, 0.9f, 1.1f);
        Assert.Equal(500, tank.Node.Position.X, tolerance: 1f);
        battlefield.Drive(6, accel: 0);
        Assert.Equal(0, tank.CurrentSpeed, tolerance: 0.1f);
        battlefield.Drive(8, accel: -1);
        Assert.True(tank.isMovingBackward());
        Assert.InRange(tank.CurrentSpeed / tank.Stats.MaxReverseSpeed, 0.9f, 1.1f);
        battlefield.Drive(6, accel: 0);

        var startYaw = tank.Node.Angles.Y;
        battlefield.Drive(2, accel: 0, steer: 1);
        var rightTurnDegrees = Angles.ToSigned(tank.Node.Angles.Y - startYaw + 360);
        battlefield.Drive(1, accel: 0);
        startYaw = tank.Node.Angles.Y;
        battlefield.Drive(2, accel: 0, steer: -1);
        var leftTurnDegrees = Angles.ToSigned(startYaw - tank.Node.Angles.Y + 360);
        Assert.InRange(rightTurnDegrees, 60, 130);
        Assert.InRange(leftTurnDegrees / rightTurnDegrees, 0.95f, 1.05f);
        Assert.True(tank.Node.Up.Y > 0.99f);
    }

    [Theory]
    [InlineData("TRIDENT")]
    [InlineData("GECKO")]
    public void Engine_booster_speeds_up_even_the_fastest_vehicles(string name)
    {
        using var battlefield = new Battlefield();
        var model = Tanks.All.First(tank => tank.Name == name);
        var vehicle = battlefield.AddVehicle(model, z: 60);
        battlefield.BeginBattle(vehicle);
        var maxSettings = model.MaxSettings;
        var boostedSpeed = maxSettings.MaxSpeed * new Booster(BoosterId.Engine5, model.GetTankID()).Kind.SpeedFactor;
        vehicle.ParametersController!.SetUp(vehicle, (int)boostedSpeed, maxSettings.MaxReverseSpeed, isBot: false);
        battlefield.Drive(10, accel: 1);
        Assert.InRange(vehicle.CurrentSpeed / boostedSpeed, 0.95f, 1.1f);
    }

    [Theory]
    [InlineData("HAWKER")]
    [InlineData("ZEPHYR")]
    [InlineData("MOSQUITO")]
    public void Ground_vehicle_turns_on_a_slope_without_rolling_down(string name)
    {
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(20));
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name), z: 300);
        vehicle.Node.Rotation = Rotations.FromAngles(new(-20, 0, 0));
        battlefield.BeginBattle(vehicle);
        var startPosition = vehicle.Node.Position;
        battlefield.Drive(2, accel: 0, steer: 1);
        Assert.InRange(Angles.ToSigned(vehicle.Node.Angles.Y), 40, 130);
        Assert.True(
            Vector3.Distance(startPosition, vehicle.Node.Position) < 2.5f,
            $"The vehicle has slid from {startPosition} to {vehicle.Node.Position}.");
    }

    [Theory]
    [MemberData(nameof(VehicleNames))]
    public void Ground_vehicle_can_turn_away_from_a_wall_at_full_throttle(string name)
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(500, 8, 190), new(100, 10, 4));
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name));
        battlefield.BeginBattle(vehicle);
        battlefield.Drive(6, accel: 1);
        Assert.Equal(0, vehicle.CurrentSpeed, tolerance: 1f);
        battlefield.Drive(6, accel: 1, steer: 1);
        Assert.True(vehicle.CurrentSpeed > 10, $"The vehicle is stuck, turned by {vehicle.Node.Angles.Y:0} degrees.");
    }

    [Theory]
    [InlineData("MOSQUITO")]
    [InlineData("TRIDENT")]
    [InlineData("GECKO")]
    [InlineData("SETH")]
    public void Ground_vehicle_does_not_climb_rock_walls(string name)
    {
        foreach (var wallYaw in new[] { 0, 25, 50 })
        {
            using var battlefield = new Battlefield();
            TestObjects.AddBox(new(500, 5, 190), new(200, 40, 20)).LocalAngles = new(30, wallYaw, 0); // a slope of 60 degrees
            var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name));
            battlefield.BeginBattle(vehicle);
            for (var i = 0; i < 24; i++)
            {
                battlefield.Drive(0.5, accel: 1);
                Assert.InRange(vehicle.Node.Position.Y - 5, -0.5f, 2.5f);
            }
        }
    }

    [Theory]
    [MemberData(nameof(VehicleNames))]
    [Trait("Category", "Slow")]
    public void Overturned_vehicle_rights_itself(string name)
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name));
        battlefield.BeginBattle(vehicle);
        foreach (var roll in new[] { 90, 180, -95 })
        {
            vehicle.Node.Place(new(500, 8, 150), Rotations.FromAngles(new(0, 30, roll)));
            battlefield.Advance(8);
            Assert.True(vehicle.Node.Up.Y > 0.99f, $"The vehicle doesn't get up after rolling by {roll} degrees.");
        }
    }

    [Theory]
    [InlineData("HAWKER", 0.8f)]
    [InlineData("TRIDENT", 1.4f)]
    public void Vehicle_gets_off_a_low_rock_after_driving_in_both_directions(string name, float height)
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(500, 5 + height / 2, 150), new(1.4f, height, 1.4f)); // the rock lifts the hull, so that no wheel has grip
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name));
        vehicle.Node.Position += new Vector3(0, height, 0);
        battlefield.BeginBattle(vehicle);
        DriveWhileTrembling(3, accel: 1);
        Assert.Equal(150, vehicle.Node.Position.Z, tolerance: 0.5f);
        DriveWhileTrembling(2, accel: -1);
        battlefield.Drive(4, accel: -1);
        Assert.True(vehicle.Node.Position.Z < 145);

        void DriveWhileTrembling(int seconds, float accel)
        {
            for (var i = 0; i < 10 * seconds; i++)
            {
                vehicle.rigidbody!.AngularVelocity = new(0, i % 2 == 0 ? 0.3f : -0.3f, 0);
                battlefield.Drive(0.1, accel);
            }
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Vehicle_stuck_on_a_wall_gets_off_on_the_side_to_which_it_steers(int turnDirection)
    {
        using var battlefield = new Battlefield();
        const float height = 2;
        TestObjects.AddBox(new(500, 5 + height / 2, 150), new(1.2f, height, 12));
        var vehicle = battlefield.AddVehicle(Tanks.Gecko);
        vehicle.Node.Position += new Vector3(0, height, 0);
        battlefield.BeginBattle(vehicle);
        battlefield.Drive(8, accel: 0, steer: turnDirection);
        Assert.True((vehicle.Node.Position.X - 500) * turnDirection > 1, $"The vehicle is at {vehicle.Node.Position:0.0}.");
    }

    [Fact]
    public void Vehicle_trapped_between_a_rock_and_a_wreck_escapes_sideways()
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(500, 8, 156), new(30, 10, 4));
        var (ownVehicle, otherVehicle) =
            (battlefield.AddVehicle(Tanks.Rapier), battlefield.AddVehicle(Tanks.Rapier, z: 143.5f, isMine: false));
        battlefield.BeginBattle(ownVehicle, otherVehicle);
        otherVehicle.DestroyTank();
        for (var i = 0; i < 6 && ownVehicle.Node.Position.X < 503; i++)
        {
            battlefield.Drive(2, accel: 1, steer: 1);
            battlefield.Drive(2, accel: -1, steer: 1);
        }
        Assert.True(ownVehicle.Node.Position.X > 503, $"The vehicle is at {ownVehicle.Node.Position:0.0}.");
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)] // steers the other way in reverse, as in a three-point turn
    public void Vehicle_trapped_between_two_rocks_escapes_on_the_side_to_which_it_steers(int reverseSteering)
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Rapier);
        var (minCorner, maxCorner) = vehicle.LocalBounds;
        TestObjects.AddBox(new(500, 7, 150 + minCorner.Z - 1.2f), new(7, 8, 2));
        TestObjects.AddBox(new(500, 7, 150 + maxCorner.Z + 1.2f), new(7, 8, 2));
        battlefield.BeginBattle(vehicle);
        for (var i = 0; i < 6 && vehicle.Node.Position.X < 503; i++)
        {
            battlefield.Drive(2, accel: 1, steer: 1);
            battlefield.Drive(2, accel: -1, reverseSteering);
        }
        Assert.True(vehicle.Node.Position.X > 503, $"The vehicle is at {vehicle.Node.Position:0.0}.");
    }

    [Fact]
    public void Vehicle_turns_smoothly_after_it_was_trapped()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Rapier);
        battlefield.BeginBattle(vehicle);
        battlefield.Advance(1);
        Node[] walls = [TestObjects.AddBox(new(500, 8, 155), new(8, 6, 3)), TestObjects.AddBox(new(500, 8, 145), new(8, 6, 3))];
        battlefield.Drive(3, accel: 1);
        battlefield.Drive(3, accel: -1);
        foreach (var wall in walls) wall.Destroy();
        battlefield.Drive(1, accel: 0);
        var startPosition = vehicle.Node.Position;
        battlefield.Drive(3, accel: 0, steer: 1);
        Assert.Equal(0, Vector3.Distance(startPosition, vehicle.Node.Position), tolerance: 0.5f);
    }

    [Fact]
    public void Vehicle_climbs_smoothly_after_it_was_trapped()
    {
        const int slopeDegrees = 35;
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(slopeDegrees));
        var vehicle = battlefield.AddVehicle(Tanks.Rapier, z: 300);
        vehicle.Node.Rotation = Rotations.FromAngles(new(-slopeDegrees, 0, 0));
        battlefield.BeginBattle(vehicle);
        Node[] walls =
            [.. new[] { -5, 5 }.Select(wallDistance => TestObjects.AddBox(vehicle.Node.ToWorld(new(0, 3, wallDistance)), new(8, 6, 3)))];
        foreach (var wall in walls) wall.Rotation = vehicle.Node.Rotation;
        battlefield.Drive(3, accel: 1);
        battlefield.Drive(3, accel: -1);
        battlefield.Drive(1, accel: 0);
        foreach (var wall in walls) wall.Destroy();
        for (var i = 0; i < 30; i++)
        {
            battlefield.Drive(0.1, accel: 1);
            Assert.Equal(battlefield.Ground.HeightAt(vehicle.Node.Position), vehicle.Node.Position.Y, tolerance: 0.15f);
        }
    }

    [Fact]
    public void Vehicle_keeps_its_wheels_on_the_ground_on_a_very_steep_slope()
    {
        const int slopeDegrees = 48;
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(slopeDegrees));
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito, z: 400);
        vehicle.Node.Rotation = Rotations.FromAngles(new(-slopeDegrees, 0, 0));
        battlefield.BeginBattle(vehicle);
        for (var i = 0; i < 40; i++)
        {
            battlefield.Advance(0.1);
            Assert.Equal(-slopeDegrees, Angles.ToSigned(vehicle.Node.Angles.X), tolerance: 3f);
        }
    }

    [Theory]
    [MemberData(nameof(VehicleNames))]
    public void Braked_vehicle_holds_on_a_slope_and_can_climb_it(string name)
    {
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(25));
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Name == name), z: 260);
        vehicle.Node.Rotation = Rotations.FromAngles(new(-25, 0, 0));
        battlefield.BeginBattle(vehicle);
        var startPosition = vehicle.Node.Position;
        battlefield.Advance(4);
        Assert.Equal(0, Vector3.Distance(startPosition, vehicle.Node.Position), tolerance: 0.01f);
        battlefield.Drive(5, accel: 1);
        Assert.True(vehicle.Node.Position.Y > startPosition.Y + 5);
    }

    [Fact]
    public void Vehicle_reacts_only_to_its_own_player_and_only_during_the_battle()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var remoteVehicle = battlefield.AddVehicle(Tanks.Reaper, x: 520, isMine: false);
        battlefield.Drive(2, accel: 1);
        Assert.InRange(ownVehicle.CurrentSpeed, 0, 0.5f);
        battlefield.BeginBattle(ownVehicle, remoteVehicle);
        battlefield.Drive(2, accel: 1);
        Assert.True(ownVehicle.CurrentSpeed > 20);
        Assert.Equal(520, remoteVehicle.Node.Position.X, tolerance: 0.01f);
        Assert.True(remoteVehicle.Node.Get<Body>()!.IsKinematic);
        ownVehicle.DestroyTank();
        battlefield.Advance(6);
        Assert.Equal(0, ownVehicle.CurrentSpeed, tolerance: 0.01f);
        Assert.True(ownVehicle.Wreck.IsAtRest);
    }

    [Theory]
    [InlineData(10101)]
    [InlineData(10102)]
    public void Destroyed_bot_comes_to_rest(int tankId)
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Get(tankId), isMine: false);
        Battlefield.EquipWeapons(bot, isAI: true);
        battlefield.BeginBattle(bot);
        bot.Node.Get<AITracksController>()!.FollowNewPath([bot.Node.Position, bot.Node.Position + new Vector3(0, 0, 400)]);
        battlefield.Advance(4);
        Assert.True(bot.CurrentSpeed > 30);
        bot.DestroyTank();
        battlefield.Advance(4);
        Assert.Equal(0, bot.CurrentSpeed, tolerance: 0.1f);
    }

    [Fact]
    public void Vehicle_splashes_water_at_its_leading_end()
    {
        using var battlefield = new Battlefield();
        var car = battlefield.AddVehicle(Tanks.Hawker);
        battlefield.BeginBattle(car);
        var frontSplash = car.Spray.FrontEffect!.Get<Emitter>()!;
        var backSplash = car.Spray.BackEffect!.Get<Emitter>()!;
        battlefield.Drive(2, accel: 1);
        Assert.False(frontSplash.IsPlaying);
        car.Spray.EnterWater();
        battlefield.Drive(1, accel: 1);
        Assert.True(frontSplash.IsPlaying && !backSplash.IsPlaying);
        battlefield.Drive(6, accel: -1);
        Assert.True(backSplash.IsPlaying && !frontSplash.IsPlaying);
        car.Spray.LeaveWater();
        battlefield.Advance(2);
        Assert.False(backSplash.IsPlaying);
        car.ApplyGraphicsQuality(isGfxLowQuality: true);
        car.Spray.EnterWater();
        battlefield.Drive(2, accel: -1);
        Assert.False(backSplash.IsPlaying);
    }
}
