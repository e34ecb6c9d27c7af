using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BotTests
{
    [Fact]
    public void Bot_drives_round_a_wall_and_hits_the_enemy_behind_it()
    {
        using var battlefield = new Battlefield();
        Dice.Seed(1); // fixed seed, because a bot's first destination is random
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager });
        TestObjects.AddBox(new(500, 5, 200), new(160, 30, 4), "wall");
        var bot = battlefield.AddVehicle(Tanks.Reaper, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Trident, z: 260, isMine: false, isTeamA: false);
        battlefield.BeginBattle(bot, enemy);
        Battlefield.EquipWeapons(bot, isAI: true);
        enemy.Stats.RicochetChance = 0;
        manager.SetVehicles([bot, enemy]);
        manager.StartBots();
        for (var seconds = 0; seconds < 240 && enemy.CurrentHP == enemy.MaxHP; seconds++) battlefield.Advance(1);
        Assert.InRange(enemy.CurrentHP, 0, enemy.MaxHP - 1);
        Assert.True(bot.Node.Position.Z > 200 || MathF.Abs(bot.Node.Position.X - 500) > 80, $"The bot is at {bot.Node.Position}.");
    }

    [Fact]
    public void Bots_also_use_cannons_of_other_vehicles_of_the_same_tier()
    {
        using var game = GameHost.Start();
        foreach (var tank in Tanks.PlayableTanks)
        {
            var cannons = Enumerable.Range(0, 60).Select(_ => BotEquipment.ChooseCannon(tank)).ToHashSet();
            Assert.True(cannons.Count > 1, $"Bots in {tank.Name} all have the same cannon.");
            Assert.All(cannons, cannon => Assert.Equal(tank.Tier, Weapons.GetTier(cannon)));
        }
    }

    [Theory]
    [InlineData(10107)] // a car
    [InlineData(10109)] // a tank
    [InlineData(10204)] // a robot on wheels
    [InlineData(10210)] // a flyer
    [InlineData(10301)] // a half-track
    public void Bot_reverses_out_of_a_lane_too_narrow_to_turn_in(int tankId)
    {
        using var battlefield = new Battlefield();
        Dice.Seed(1); // fixed seed, because a bot's first destination is random
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager, new Node("Goal", position: new(500, 0, 60)) { new AICheckpoint() } });
        TestObjects.AddBox(new(495, 5, 200), new(2, 30, 24), "left");
        TestObjects.AddBox(new(505, 5, 200), new(2, 30, 24), "right");
        TestObjects.AddBox(new(500, 5, 213), new(12, 30, 2), "end");
        var bot = battlefield.AddVehicle(Tanks.Get(tankId), z: 206, isMine: false);
        battlefield.BeginBattle(bot);
        Battlefield.EquipWeapons(bot, isAI: true);
        manager.SetVehicles([bot]);
        manager.StartBots();
        for (var seconds = 0; seconds < 40 && bot.Node.Position.Z > 180; seconds++) battlefield.Advance(1);
        Assert.InRange(bot.Node.Position.Z, 0, 180);
    }

    [Fact]
    public void Car_that_rolls_backwards_on_a_slope_still_turns_towards_its_path()
    {
        using var battlefield = new Battlefield(TestObjects.CreateRampFunction(12));
        var bot = SendBot(battlefield, Tanks.Gecko, z: 260, destination: new(500, 5, 60));
        for (var seconds = 0; seconds < 7; seconds++) battlefield.Advance(1);
        Assert.InRange(bot.Node.Forward.Z, -1, -0.9f);
    }

    [Fact]
    public void Tank_stuck_on_a_rock_gets_down()
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(500, 6, 150), new(1.6f, 2.4f, 1.6f), "rock");
        var bot = SendBot(battlefield, Tanks.Rapier, z: 150, destination: new(500, 5, 400), heightAboveGround: 2.3f);
        for (var seconds = 0; seconds < 15 && bot.Node.Position.Y > 5.5f; seconds++) battlefield.Advance(1);
        Assert.InRange(bot.Node.Position.Y, 4, 5.5f);
    }

    [Fact]
    public void Bot_driving_downhill_avoids_a_low_rock()
    {
        using var battlefield = new Battlefield(static (_, z) => 105 - z / 5);
        TestObjects.AddBox(new(501, 65.2f, 200), new(3, 2.4f, 3), "rock"); // the rock is narrower than a cell of the pathfinding grid
        var bot = SendBot(battlefield, Tanks.Rapier, z: 150, destination: new(500, 5, 400));
        for (var seconds = 0; seconds < 20 && bot.Node.Position.Z < 215; seconds++) battlefield.Advance(1);
        Assert.InRange(bot.Node.Position.Z, 215, 400);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Path_leads_around_vehicles_and_wrecks(bool isWreck)
    {
        using var battlefield = new Battlefield();
        var otherVehicle = battlefield.AddVehicle(Tanks.Rapier, x: 505, z: 205, isMine: false);
        var bot = SendBot(battlefield, Tanks.Rapier, z: 150, destination: new(505, 5, 300), otherVehicles: otherVehicle);
        if (isWreck) otherVehicle.Explode();
        battlefield.Advance(0.5);
        var path = bot.Node.Get<AITracksController>()!.Path.Points;
        Assert.InRange(path.Count, 3, 6);
        for (var i = 1; i < path.Count; i++)
        {
            var nearestPoint = new PathSegment(ToMapPosition(path[i - 1]), ToMapPosition(path[i])).GetClosestPoint(new(505, 205));
            Assert.InRange(Vector2.Distance(nearestPoint, new(505, 205)), 4.5f, 200);
        }
    }

    private static Vector2 ToMapPosition(Vector3 position) => new(position.X, position.Z);

    private static VehicleController SendBot(
        Battlefield battlefield, Tank model, float z, Vector3 destination, float heightAboveGround = 0,
        params VehicleController[] otherVehicles)
    {
        Dice.Seed(1); // fixed seed, because a bot's first destination is random
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager, new Node("Goal", position: destination) { new AICheckpoint() } });
        var bot = battlefield.AddVehicle(model, z: z, isMine: false);
        bot.Node.Position += new Vector3(0, heightAboveGround, 0);
        battlefield.BeginBattle([bot, .. otherVehicles]);
        Battlefield.EquipWeapons(bot, isAI: true);
        manager.SetVehicles([bot, .. otherVehicles]);
        manager.StartBots();
        return bot;
    }

    [Fact]
    public void Bot_that_moves_back_and_forth_tries_to_break_free()
    {
        using var battlefield = new Battlefield();
        var bot = SendBot(battlefield, Tanks.Rapier, z: 150, destination: new(500, 5, 400));
        var (botController, isBreakingFree) = (bot.aiController!, false);
        for (var step = 0; step < 90 && !isBreakingFree; step++)
        {
            // Moves the bot back and forth, as if an obstacle blocked its way.
            bot.Node.Place(new(500, 5, 150 + step / 10 % 2 * 3), bot.Node.Rotation);
            battlefield.Advance(0.1);
            isBreakingFree = botController.Commands.Find<AICommand_Manoeuvre>() != null;
        }
        Assert.True(isBreakingFree);
    }

    [Fact]
    public void Bot_finishes_reversing_before_it_follows_another_command()
    {
        using var battlefield = new Battlefield();
        var bot = SendBot(battlefield, Tanks.Rapier, z: 150, destination: new(500, 5, 400));
        battlefield.Advance(6); // long enough for the bot to reconsider its decisions
        bot.aiController!.Commands.Begin(new AICommand_MoveBack(3));
        bot.aiController.Perform(AIAction.RotateBack);
        battlefield.Advance(2);
        Assert.True(bot.Node.Get<AITracksController>()!.MoveBack);
    }

    [Fact]
    public void Path_leads_through_the_only_gap_and_there_is_none_into_a_closed_yard()
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(250, 5, 500), new(500, 30, 4), "left");
        TestObjects.AddBox(new(770, 5, 500), new(460, 30, 4), "right"); // leaves a gap of 40 m between the walls
        TestObjects.AddBox(new(800, 5, 760), new(100, 30, 4)); // the first of four walls that enclose a yard
        TestObjects.AddBox(new(800, 5, 840), new(100, 30, 4));
        TestObjects.AddBox(new(752, 5, 800), new(4, 30, 80));
        TestObjects.AddBox(new(848, 5, 800), new(4, 30, 80));
        battlefield.Advance(0.1);
        var pathfinder = new Pathfinder();
        var path = pathfinder.FindPath(new(200, 5, 300), new(200, 5, 700)).ToArray();
        Assert.InRange(path.Length, 3, 8);
        var segments = Enumerable.Range(1, path.Length - 1).Select(i => (Start: path[i - 1], End: path[i]));
        var gapSegment = segments.Single(static segment => segment.Start.Z < 500 && segment.End.Z >= 500);
        var gapX = float.Lerp(gapSegment.Start.X, gapSegment.End.X, (500 - gapSegment.Start.Z) / (gapSegment.End.Z - gapSegment.Start.Z));
        Assert.InRange(gapX, 502, 538);
        Assert.Empty(pathfinder.FindPath(new(200, 5, 300), new(800, 5, 800)));
        // There is a path out of the closed yard, so that trapped vehicles at least try to leave it.
        Assert.NotEmpty(pathfinder.FindPath(new(800, 5, 800), new(200, 5, 300)));
    }

    [Fact]
    public void Path_keeps_its_distance_from_lava()
    {
        using var battlefield = new Battlefield();
        var (centre, size) = (new Vector2(500, 500), new Vector2(400, 10));
        Scenes.Root.Add(new Node("Lava", position: new(centre.X, 5, centre.Y))
        {
            new Collider { Shape = ColliderShape.Box(size.X, 10, size.Y), IsVolume = true },
            new DamageController(),
        });
        battlefield.Advance(0.1);
        var path = new Pathfinder().FindPath(new(500, 5, 400), new(500, 5, 600)).ToArray();
        for (var i = 1; i < path.Length; i++)
            for (var fraction = 0f; fraction <= 1; fraction += 0.02f)
            {
                var position = Vector2.Lerp(ToMapPosition(path[i - 1]), ToMapPosition(path[i]), fraction);
                var distances = Vector2.Abs(position - centre) - size / 2;
                Assert.InRange(MathF.Max(distances.X, distances.Y), 4, 200);
            }
    }
}
