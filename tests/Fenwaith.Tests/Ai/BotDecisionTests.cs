using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BotDecisionTests
{
    /// <summary>Armour in per cent from which a vehicle no longer counts as new, so that bots don't go easy on its player.</summary>
    private const int FullArmourPercent = 20;

    [Theory]
    [InlineData(100, false, false, true)]
    [InlineData(100, true, false, false)]
    [InlineData(100, true, true, false)]
    [InlineData(-100, false, false, false)]
    [InlineData(-100, false, true, true)]
    [InlineData(-20, false, false, true)]
    public void Bot_notices_enemies_behind_it_only_if_they_are_near_or_have_hit_it(
        float metresAhead, bool isWallBetween, bool hasHitBot, bool isSeen)
    {
        using var battlefield = new Battlefield();
        if (isWallBetween) TestObjects.AddBox(new(500, 5, 350), new(160, 30, 4), "wall");
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, z: 300 + metresAhead, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, enemy);
        if (hasHitBot) bot.aiController!.Vision.OnHit(enemy);
        battlefield.Advance(0.5);
        Assert.Equal(isSeen ? enemy : null, bot.aiController!.Vision.Target);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(2.9f, false)]
    public void Bot_fires_over_a_rock_only_if_its_gun_clears_it(float rockHeight, bool isFiring)
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(500, 5, 345), new(30, 2 * rockHeight, 2), "rock");
        var bot = battlefield.AddVehicle(Tanks.Draco, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Draco, z: 360, isMine: false, isTeamA: false);
        Assert.Equal(isFiring, IsFiringWithoutMoving(battlefield, bot, enemy));
    }

    /// <summary>The enemy is so far below the bot that the bot's own hull is in the line of fire.</summary>
    [Fact]
    public void Bot_on_a_hill_fires_at_an_enemy_below()
    {
        using var battlefield = new Battlefield(static (_, z) => z > 306 ? 7 : 15);
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: 345, isMine: false, isTeamA: false);
        Assert.True(IsFiringWithoutMoving(battlefield, bot, enemy));
    }

    [Fact]
    public void Bot_on_a_hill_goes_as_easy_on_a_new_player_below_as_on_level_ground()
    {
        Assert.InRange(GetDamage(metresBelow: 8), 0, 1.5f * GetDamage(metresBelow: 0));

        static int GetDamage(float metresBelow)
        {
            using var battlefield = new Battlefield((_, z) => z > 306 ? 15 - metresBelow : 15);
            var bot = battlefield.AddVehicle(Tanks.Trident, z: 300, isMine: false);
            var newPlayer = battlefield.AddVehicle(Tanks.Bertha, z: 345, isMine: false, isTeamA: false);
            newPlayer.MaxHP = newPlayer.CurrentHP = 100_000;
            StartBattle(battlefield, bot, newPlayer);
            bot.Node.Get<AITracksController>()!.IsEnabled = false;
            battlefield.Advance(90);
            return newPlayer.MaxHP - newPlayer.CurrentHP;
        }
    }

    [Theory]
    [InlineData(10)]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(240)]
    public void Bot_decides_ten_times_per_second_at_any_frame_rate(int framesPerSecond)
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Draco, isMine: false);
        StartBattle(battlefield, bot);
        var decisionCounter = new DecisionCounter();
        bot.aiController!.Commands.Begin(decisionCounter);
        battlefield.Advance(5, 1.0 / framesPerSecond);
        Assert.InRange(decisionCounter.DecisionCount, 49, 51);
    }

    [Fact]
    public void Bot_with_several_barrels_misses_as_often_as_with_one()
    {
        using var battlefield = new Battlefield();
        Set(ParameterType.ScatteringOfShotting, 0);
        var bot = battlefield.AddVehicle(Tanks.Triton, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: 400, isMine: false, isTeamA: false);
        enemy.MaxHP = enemy.CurrentHP = 100_000;
        StartBattle(battlefield, bot, enemy);
        bot.Node.Get<AITracksController>()!.IsEnabled = false;
        var botStats = GetStats(bot);
        battlefield.Advance(120);
        Assert.True(botStats.Shots > 20 && botStats.Hits < botStats.Shots / 2, $"{botStats.Hits} of {botStats.Shots} shots hit.");
    }

    [Fact]
    public void Bot_skill_follows_the_weakest_player_and_bots_go_easy_only_on_new_players()
    {
        using var battlefield = new Battlefield();
        var (newPlayer, otherNewPlayer, otherVehicle) = (
            battlefield.AddVehicle(Tanks.Mosquito),
            battlefield.AddVehicle(Tanks.Hawker, x: 540),
            battlefield.AddVehicle(Tanks.Stinger, x: 520));
        otherVehicle.Stats.Armour = FullArmourPercent;
        var manager = new AIManager();
        var help = manager.BeginnerHelp;
        battlefield.Advance(0.1); // vehicles need a frame to initialise
        foreach (var players in new List<VehicleController>[]
            { [newPlayer, otherNewPlayer, otherVehicle], [otherVehicle, otherNewPlayer, newPlayer] })
        {
            manager.SetVehicles(players);
            Assert.Equal(BotLeague.Novice, manager.League);
            Assert.Equal(
                (1, 1, 0),
                (help.GetLeniency(newPlayer), help.GetLeniency(otherNewPlayer), help.GetLeniency(otherVehicle)));
        }
    }

    [Theory]
    [InlineData(1, 20, 20, 1)]
    [InlineData(2, 0, 0, 1)]
    [InlineData(2, 10, 0, 0.5f)]
    [InlineData(2, 0, 10, 0.5f)]
    [InlineData(2, 10, 10, 0)]
    [InlineData(10, 0, 0, 1)]
    [InlineData(10, 20, 20, 0)]
    public void Bots_go_easy_on_vehicles_with_few_upgrades_until_their_first_kill(
        int tier, int armourLevel, int cannonLevel, float expectedLeniency)
    {
        using var battlefield = new Battlefield();
        var model = Tanks.All.First(tank => tank.Tier == tier);
        _ = new TankUpgrades(model.GetTankID()) { ProtectionLevel = armourLevel };
        _ = new WeaponUpgrades(model.DefaultPrimaryWeapon) { WeaponLevel = cannonLevel };
        var player = battlefield.AddVehicle(model);
        battlefield.Advance(0.1);
        Battlefield.EquipWeapons(player);
        var stats = GetStats(player);
        var manager = new AIManager();
        Assert.Equal(expectedLeniency, manager.BeginnerHelp.GetLeniency(player), tolerance: 0.01f);
        stats.Kills = 1;
        Assert.Equal(0, manager.BeginnerHelp.GetLeniency(player));
    }

    [Theory]
    [InlineData(true, false, 1)]
    [InlineData(false, true, 1)]
    [InlineData(false, false, 0)]
    public void Bots_do_not_go_easier_on_a_player_than_on_enemy_players(
        bool isOtherPlayerBot, bool isOtherPlayerTeammate, float expectedLeniency)
    {
        using var battlefield = new Battlefield();
        var player = battlefield.AddVehicle(Tanks.Stinger);
        var otherVehicle = battlefield.AddVehicle(Tanks.Stinger, x: 540, isMine: false, isTeamA: isOtherPlayerTeammate);
        (otherVehicle.IsBot, otherVehicle.Stats.Armour) = (isOtherPlayerBot, FullArmourPercent);
        battlefield.Advance(0.1);
        var manager = new AIManager();
        manager.SetVehicles([player, otherVehicle]);
        Assert.Equal(expectedLeniency, manager.BeginnerHelp.GetLeniency(player));
    }

    /// <summary>
    /// The teams are given as the number of enemies that each of their players usually destroys in ten battles. "?" stands for a player
    /// with an older version of the game, which doesn't send this number.
    /// </summary>
    [Theory]
    [InlineData(2, "15 15", "15", 1)]
    [InlineData(2, "? ?", "?", 1)]
    [InlineData(2, "15", "15 15", -1)]
    [InlineData(2, "24 24", "7", 1)]
    [InlineData(2, "7 7", "40", -1)] // two new players against one player who destroys more than both together
    [InlineData(2, "15 15", "15 15", 0)]
    [InlineData(2, "24", "7", 0)] // with equal numbers of players, the better player's team isn't handicapped
    [InlineData(2, "15 15", "", 0)] // players who fight only bots aren't handicapped either
    [InlineData(1, "15 15", "15", 1)] // tier 1 has no weaker bots
    [InlineData(10, "15 15", "15", 1)] // tier 10 has no stronger bots
    public void Team_with_more_and_better_players_gets_weaker_bots(
        int tier, string skillsOfTeamA, string skillsOfTeamB, int expectedLeagueDifference)
    {
        using var battlefield = new Battlefield();
        var model = Tanks.All.First(tank => tank.Tier == tier);
        var players = AddVehicles(skillsOfTeamA, isTeamA: true).Concat(AddVehicles(skillsOfTeamB, isTeamA: false)).ToArray();
        var bots = AddVehicles("0 0 0 0 0 0 0 0", isTeamA: true);
        foreach (var bot in bots) bot.IsBot = true;
        battlefield.Advance(0.1); // vehicles need a frame to initialise
        for (var i = 0; i < players.Length; i++) players[i].PlayerId = i + 1;
        GameConfig.startingList = new("", [.. $"{skillsOfTeamA} {skillsOfTeamB}".Split(' ').Select(CreateRecord)]);
        var manager = new AIManager();
        manager.SetVehicles([.. players, .. bots]);
        var handicap = manager.Handicap;
        Assert.Equal(expectedLeagueDifference, Math.Sign(handicap.GetBotSkill(isTeamA: false) - handicap.GetBotSkill(isTeamA: true)));

        VehicleController[] AddVehicles(string skills, bool isTeamA) =>
            [.. skills.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select((_, i) => battlefield.AddVehicle(model, x: 500 + 10 * i, isTeamA: isTeamA))];
        static string CreateRecord(string skill) => $"00031_1.%$%.Bo.%$%.1.%$%.1.%$%.0.%$%.0{(skill == "?" ? "" : ".%$%." + skill)}";
    }

    [Theory]
    [InlineData(8, 1, 1)]
    [InlineData(1, 0, 1)] // the only bot doesn't go easy on the larger team, to make up for its extra player
    public void Bots_stop_going_easy_on_the_larger_team_if_there_are_few_bots(
        int botCount, float leniencyForLargerTeam, float leniencyForSmallerTeam)
    {
        using var battlefield = new Battlefield();
        var vehicles = Enumerable.Range(0, 3 + botCount)
            .Select(i => battlefield.AddVehicle(Tanks.Hawker, x: 500 + 10 * i, isTeamA: i < 2))
            .ToList();
        foreach (var bot in vehicles[3..]) bot.IsBot = true;
        battlefield.Advance(0.1);
        var manager = new AIManager();
        manager.SetVehicles(vehicles);
        var help = manager.BeginnerHelp;
        Assert.Equal((leniencyForLargerTeam, leniencyForSmallerTeam), (help.GetLeniency(vehicles[0]), help.GetLeniency(vehicles[2])));
    }

    [Fact]
    public void Bots_of_uneven_teams_go_for_flags_at_the_same_time()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        Set(ParameterType.SecondsToRaid, 1000);
        ExpertSystem.parameters[(int)ParameterType.SecondsToRaid].LeagueValues[(int)BotLeague.League1] = 0;
        var bots = new[] { true, false }
            .Select(isTeamA => battlefield.AddVehicle(Tanks.Gremlin, z: 300, isMine: false, isTeamA: isTeamA))
            .ToArray();
        foreach (var bot in bots) bot.IsBot = true;
        var players = Enumerable.Range(0, 3).Select(i => battlefield.AddVehicle(Tanks.Hawker, x: 60 + 20 * i, z: 60, isTeamA: i < 2));
        Battlefield.EquipWeapons(bots[1], isAI: true);
        StartBattle(battlefield, bots[0], [bots[1], .. players]);
        battlefield.Advance(0.5);
        Assert.All(bots, static bot => Assert.Equal(BotObjective.Raid, bot.aiController!.Mission.Objective));
        Assert.True(GetExactShotChance(bots[0]) < GetExactShotChance(bots[1])); // the bot in the larger team still aims worse

        static float GetExactShotChance(VehicleController bot) => bot.aiController!.GetAbility(ParameterType.ScatteringOfShotting);
    }

    [Fact]
    public void Bots_do_not_go_easy_on_a_new_player_who_takes_their_flag()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: 350, isMine: false);
        var otherVehicle = battlefield.AddVehicle(Tanks.Mosquito, x: 520, z: 415, isMine: false, isTeamA: false);
        var thief = battlefield.AddVehicle(Tanks.Mosquito, x: 562, z: MatchObjectives.TeamAObjectiveZ, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, otherVehicle, thief);
        Assert.Equal((1, 0), (bot.aiController!.GetLeniency(otherVehicle), bot.aiController.GetLeniency(thief)));
    }

    private static bool IsFiringWithoutMoving(Battlefield battlefield, VehicleController bot, VehicleController enemy)
    {
        StartBattle(battlefield, bot, enemy);
        bot.Node.Get<AITracksController>()!.IsEnabled = false;
        var hasFired = false;
        for (var step = 0; step < 50; step++)
        {
            battlefield.Advance(0.1);
            hasFired |= bot.Weapons.Cannon!.IsFiring;
        }
        Assert.Equal(enemy, bot.aiController!.Vision.Target);
        return hasFired;
    }

    [Theory]
    [InlineData(false, 60)]
    [InlineData(true, 120)]
    public void Bot_can_win_by_capturing_a_flag_or_base(bool isBaseBattle, double seconds)
    {
        using var battlefield = new Battlefield();
        if (isBaseBattle) MatchObjectives.AddBases();
        else MatchObjectives.AddFlags();
        Set(ParameterType.SecondsToRaid, 0);
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: 400, isMine: false);
        var otherVehicles = new float[] { 480, 500, 520 }
            .Select(x => battlefield.AddVehicle(Tanks.Rapier, x, z: 950, isMine: false, isTeamA: false));
        StartBattle(battlefield, bot, [.. otherVehicles]); // the last two vehicles in a battle would attack each other instead
        for (; seconds > 0 && CtfManager.Instance!.CtfGameResult == GameResultEnum.NA; seconds--) battlefield.Advance(1);
        var victory = battlefield.Battle.IsMyTankInTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat;
        Assert.Equal(victory, CtfManager.Instance!.CtfGameResult);
    }

    [Fact]
    public void Fast_bot_stops_at_the_flag_and_takes_it()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        Set(ParameterType.SecondsToRaid, 0);
        var bot = battlefield.AddVehicle(Tanks.Gremlin, x: 562, z: MatchObjectives.TeamBObjectiveZ - 150, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, x: 60, z: 60, isMine: false, isTeamA: false);
        var otherEnemy = battlefield.AddVehicle(Tanks.Rapier, x: 80, z: 60, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, enemy, otherEnemy);
        var flag = CtfManager.Instance!.Flags[1];
        for (var seconds = 0; seconds < 28 && flag.Carrier == null; seconds++) battlefield.Advance(1);
        Assert.Equal(bot, flag.Carrier);
    }

    [Fact]
    public void Bot_returns_its_stolen_flag_from_the_thiefs_wreck()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var flag = CtfManager.Instance!.Flags[0];
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: 560, isMine: false);
        var thief = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: MatchObjectives.TeamAObjectiveZ, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, thief);
        Battlefield.EquipWeapons(thief, isAI: true); // a bot that is added during a battle stands still
        bot.aiController!.StopBot();
        battlefield.Advance(6);
        Assert.Equal(thief, flag.Carrier);
        thief.Node.Place(new(660, 5, 450), thief.Node.Rotation);
        battlefield.Advance(1);
        battlefield.Battle.Damage.HitByLocalVehicle(bot, thief, hitDamage: 100000, isEngineHit: false);
        bot.aiController.StartBot();
        for (var seconds = 0; seconds < 90 && flag.Carrier != null; seconds++) battlefield.Advance(1);
        Assert.Null(flag.Carrier);
    }

    [Fact]
    public void Bot_attacks_a_flag_thief_before_nearer_enemies()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: 350, isMine: false);
        var otherVehicle = battlefield.AddVehicle(Tanks.Rapier, x: 520, z: 415, isMine: false, isTeamA: false);
        var thief = battlefield.AddVehicle(Tanks.Rapier, x: 565, z: MatchObjectives.TeamAObjectiveZ, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, otherVehicle, thief);
        battlefield.Advance(2);
        Assert.Equal(thief, bot.aiController!.Vision.Target);
    }

    [Fact]
    public void Bot_ignores_a_new_player_while_an_enemy_bot_is_near()
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var newPlayer = battlefield.AddVehicle(Tanks.Mosquito, x: 490, z: 400, isMine: false, isTeamA: false);
        var otherVehicle = battlefield.AddVehicle(Tanks.Rapier, x: 510, z: 450, isMine: false, isTeamA: false);
        otherVehicle.IsBot = true;
        StartBattle(battlefield, bot, newPlayer, otherVehicle);
        battlefield.Advance(2);
        Assert.Equal(otherVehicle, bot.aiController!.Vision.Target);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void Bot_does_not_steal_a_new_players_first_kill(bool isNewPlayer, int kills)
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, z: 360, isMine: false, isTeamA: false);
        var teammate = battlefield.AddVehicle(isNewPlayer ? Tanks.Mosquito : Tanks.Rapier, x: 900);
        teammate.Stats.Armour = FullArmourPercent;
        StartBattle(battlefield, bot, enemy, teammate);
        GetStats(teammate, playerId: 2).Kills = kills;
        enemy.CurrentHP = enemy.MaxHP / 3;
        battlefield.Battle.Damage.Hit(enemy.Node, 1, teammate.Node);
        var botStats = GetStats(bot);
        battlefield.Advance(5);
        Assert.Equal(isNewPlayer && kills == 0, botStats.Shots == 0);
    }

    [Fact]
    public void Bot_keeps_its_target_when_a_nearer_enemy_is_behind_it()
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemyAhead = battlefield.AddVehicle(Tanks.Rapier, z: 340, isMine: false, isTeamA: false);
        var enemyBehind = battlefield.AddVehicle(Tanks.Rapier, z: 280, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, enemyAhead, enemyBehind);
        battlefield.Advance(1);
        Assert.Equal(enemyAhead, bot.aiController!.Vision.Target);
        enemyAhead.Explode();
        battlefield.Advance(0.5);
        Assert.Equal(enemyBehind, bot.aiController.Vision.Target);
    }

    [Fact]
    public void Bot_locks_its_rockets_on_another_enemy_when_the_first_one_is_gone()
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var firstEnemy = battlefield.AddVehicle(Tanks.Rapier, z: 340, isMine: false, isTeamA: false);
        var secondEnemy = battlefield.AddVehicle(Tanks.Rapier, z: 900, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, firstEnemy, secondEnemy);
        battlefield.Advance(0.5);
        bot.aiController!.Perform(AIAction.FireRocketToEnemy);
        Assert.Equal(firstEnemy, bot.rocketLocking!.locketVehicle);
        (firstEnemy.Node.Position, secondEnemy.Node.Position) = (secondEnemy.Node.Position, firstEnemy.Node.Position);
        battlefield.Advance(0.5);
        bot.aiController.Perform(AIAction.FireRocketToEnemy);
        Assert.Equal(secondEnemy, bot.rocketLocking.locketVehicle);
    }

    [Fact]
    public void Bots_intercept_a_flag_carrier_who_does_not_go_home()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var bots = Enumerable.Range(0, 4)
            .Select(i => battlefield.AddVehicle(Tanks.Rapier, x: 500 + 20 * i, z: 700, isMine: false))
            .ToArray();
        var thief = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: MatchObjectives.TeamAObjectiveZ, isMine: false, isTeamA: false);
        thief.MaxHP = thief.CurrentHP = 1000000;
        foreach (var teammate in bots[1..]) Battlefield.EquipWeapons(teammate, isAI: true);
        StartBattle(battlefield, bots[0], [.. bots[1..], thief]);
        Battlefield.EquipWeapons(thief, isAI: true); // turns the thief into a bot that stands still, because the battle has already started
        battlefield.Advance(6);
        Assert.Equal(thief, CtfManager.Instance!.Flags[0].Carrier);
        thief.Node.Place(new(100, 5, 100), thief.Node.Rotation);
        battlefield.Advance(1);
        Assert.All(bots, static bot => Assert.Equal(BotObjective.Intercept, bot.aiController!.Mission.Objective));
        battlefield.Advance(60);
        // The bots were waiting near the enemy flag, so one of them may have taken it and be carrying it home.
        var enemyFlag = CtfManager.Instance.Flags[1];
        Assert.All(bots, bot =>
            Assert.Equal(enemyFlag.IsCarriedBy(bot) ? BotObjective.DeliverFlag : BotObjective.Save, bot.aiController!.Mission.Objective));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_bot_guards_the_flag_from_the_start_if_players_fight_each_other(bool hasEnemyPlayer)
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var bots = Enumerable.Range(0, 3)
            .Select(i => battlefield.AddVehicle(Tanks.Rapier, x: 500 + 20 * i, z: 400, isMine: false))
            .ToArray();
        var player = battlefield.AddVehicle(Tanks.Rapier, x: 600, z: 400);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, x: 60, z: 60, isMine: false, isTeamA: false);
        foreach (var bot in bots) bot.IsBot = true;
        enemy.IsBot = !hasEnemyPlayer;
        foreach (var teammate in bots[1..]) Battlefield.EquipWeapons(teammate, isAI: true);
        StartBattle(battlefield, bots[0], [.. bots[1..], player, enemy]);
        battlefield.Advance(1);
        Assert.Equal(hasEnemyPlayer ? 1 : 0, bots.Count(static bot => bot.aiController!.Mission.Objective == BotObjective.Guard));
    }

    [Fact]
    public void Bot_escorts_the_player_who_carries_the_enemy_flag()
    {
        using var battlefield = new Battlefield();
        MatchObjectives.AddFlags();
        var flag = CtfManager.Instance!.Flags[1];
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 700, z: 700, isMine: false);
        var player = battlefield.AddVehicle(Tanks.Rapier, x: 562, z: MatchObjectives.TeamBObjectiveZ);
        StartBattle(battlefield, bot, player);
        battlefield.Advance(6);
        Assert.Equal(player, flag.Carrier);
        player.Node.Place(new(400, 5, 300), player.Node.Rotation);
        battlefield.Advance(60);
        Assert.InRange(Vector3.Distance(bot.Node.Position, player.Node.Position), 0, 45);
    }

    [Fact]
    public void Guard_stays_at_its_post_and_wingman_near_its_leader()
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, z: 500, isMine: false, isTeamA: false);
        var leader = battlefield.AddVehicle(Tanks.Rapier, x: 300, z: 300);
        StartBattle(battlefield, bot, enemy, leader);
        enemy.MaxHP = 1000000;
        enemy.CurrentHP = 1000000;
        bot.aiController!.SetGoal(new AIGoal_Guard());
        battlefield.Advance(60);
        Assert.InRange(enemy.CurrentHP, 0, enemy.MaxHP - 1);
        Assert.InRange(Vector3.Distance(bot.Node.Position, new(500, 5, 300)), 0, 80);

        bot.aiController.SetGoal(new AIGoal_Wingman(leader));
        battlefield.Advance(40);
        Assert.InRange(Vector3.Distance(bot.Node.Position, leader.Node.Position), 0, 50);
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Bots_hit_a_new_player_less_often_than_a_veteran()
    {
        Assert.InRange(GetLostHitPoints(Tanks.Rapier), 8 * GetLostHitPoints(Tanks.Mosquito), int.MaxValue);

        static int GetLostHitPoints(Tank model)
        {
            using var battlefield = new Battlefield();
            var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
            var enemy = battlefield.AddVehicle(model, z: 400, isMine: false, isTeamA: false);
            enemy.Stats.Armour = FullArmourPercent;
            StartBattle(battlefield, bot, enemy);
            enemy.MaxHP = enemy.CurrentHP = 1000000;
            battlefield.Advance(180);
            return enemy.MaxHP - enemy.CurrentHP;
        }
    }

    [Fact]
    public void Badly_damaged_bot_takes_cover()
    {
        using var battlefield = new Battlefield();
        TestObjects.AddBox(new(522, 5, 330), new(30, 20, 4));
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, z: 400, isMine: false, isTeamA: false);
        var teammate = battlefield.AddVehicle(Tanks.Rapier, x: 60, z: 60, isMine: false);
        // A third vehicle in the team, because the last vehicles of a team don't take cover.
        var otherTeammate = battlefield.AddVehicle(Tanks.Rapier, x: 80, z: 60, isMine: false);
        StartBattle(battlefield, bot, enemy, teammate, otherTeammate);
        Set(ParameterType.CoverChance, 1);
        bot.CurrentHP = bot.MaxHP / 5;
        battlefield.Advance(1);
        Assert.Equal(enemy, bot.aiController!.Vision.Target);
        for (var step = 0; step < 150 && bot.aiController.Vision.Target != null; step++) battlefield.Advance(0.1);
        Assert.Null(bot.aiController.Vision.Target);
        Assert.InRange(Vector3.Distance(bot.Node.Position, new(500, 5, 300)), 0, 35);
        battlefield.Advance(25);

        // The bot has to leave its cover after a while. Otherwise, the last vehicles of both teams would hide from each other forever.
        Assert.True(bot.aiController.Situation.Is(AISituation.IAmHealthy));
    }

    [Fact]
    public void Last_vehicles_of_both_teams_look_for_each_other()
    {
        using var battlefield = new Battlefield();
        var bot = battlefield.AddVehicle(Tanks.Rapier, z: 300, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Rapier, z: 100, isMine: false, isTeamA: false);
        StartBattle(battlefield, bot, enemy);
        bot.aiController!.Perform(AIAction.MoveToRandomCheckPoint);
        Assert.InRange(Vector3.Distance(bot.aiController.Driver.Destination, enemy.Node.Position), 0, 30);
    }

    [Fact]
    public void Bot_can_execute_every_action_in_the_bot_rules()
    {
        foreach (var action in BotRules.All.SelectMany(static rule => rule.Actions).Distinct())
        {
            using var battlefield = new Battlefield();
            var bot = battlefield.AddVehicle(Tanks.Rapier, isMine: false);
            StartBattle(battlefield, bot);
            bot.aiController!.Perform(action);
        }
    }

    /// <summary>Starts a battle between a bot and other vehicles that stand still.</summary>
    private static void StartBattle(Battlefield battlefield, VehicleController bot, params VehicleController[] otherVehicles)
    {
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager, new Node("Goal", position: new(500, 5, 500)) { new AICheckpoint() } });
        battlefield.BeginBattle([bot, .. otherVehicles]);
        Battlefield.EquipWeapons(bot, isAI: true);
        manager.SetVehicles([bot, .. otherVehicles]);
        manager.StartBots();
    }

    private static PlayerStats GetStats(VehicleController vehicle, int playerId = 1)
    {
        vehicle.PlayerId = playerId; // the statistics ignore vehicles without a player ID
        GameStats.Instance.RefreshPlayers([vehicle]);
        return GameStats.Instance.GetPlayerStats(vehicle.PlayerId);
    }

    private sealed class DecisionCounter : AICommand
    {
        public int DecisionCount { get; private set; }
        public override void Update() => DecisionCount++;
    }

    private static void Set(ParameterType type, float value) => Array.Fill(ExpertSystem.parameters[(int)type].LeagueValues, value);
}
