using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BrainTests
{
    /// <summary>Per cent: with it no vehicle is new but those of newcomers.</summary>
    private const int FullArmour = 20;

    [Theory]
    [InlineData(100, false, false, true)] // metres ahead, a wall between them, it was hit, it sees him
    [InlineData(100, true, false, false)]
    [InlineData(100, true, true, false)]
    [InlineData(-100, false, false, false)]
    [InlineData(-100, false, true, true)]
    [InlineData(-20, false, false, true)]
    public void A_bot_sees_nobody_behind_a_wall_or_its_back_unless_he_is_near_or_has_hit_it(
        float ahead, bool isWallBetween, bool hasHit, bool isSeen)
    {
        using var field = new Battlefield();
        if (isWallBetween) Yard.Box(new(500, 5, 350), new(160, 30, 4), "wall");
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, z: 300 + ahead, isMine: false, isTeamA: false);
        Start(field, bot, enemy);
        if (hasHit) bot.aiController!.HitMe(enemy);
        field.Advance(0.5);
        Assert.Equal(isSeen ? enemy : null, bot.aiController!.VisibleTank);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(2.9f, false)]
    public void A_bot_that_sees_its_enemy_over_a_rock_fires_only_if_its_gun_clears_that_too(float metres, bool isFiring)
    {
        using var field = new Battlefield();
        Yard.Box(new(500, 5, 345), new(30, 2 * metres, 2), "rock");
        var bot = field.Bring(Tanks.Draco, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Draco, z: 360, isMine: false, isTeamA: false);
        Assert.Equal(isFiring, FiresFromItsPlace(field, bot, enemy));
    }

    /// <summary>Its gun points through its own hull there.</summary>
    [Fact]
    public void A_bot_on_a_hill_fires_at_an_enemy_below_it()
    {
        using var field = new Battlefield(static (_, z) => z > 306 ? 7 : 15);
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Bertha, z: 345, isMine: false, isTeamA: false);
        Assert.True(FiresFromItsPlace(field, bot, enemy));
    }

    [Fact]
    public void A_bot_on_a_hill_spares_a_newcomer_below_it_as_one_at_its_height()
    {
        Assert.InRange(Lost(metresBelow: 8), 0, 1.5f * Lost(metresBelow: 0));

        static int Lost(float metresBelow)
        {
            using var field = new Battlefield((_, z) => z > 306 ? 15 - metresBelow : 15);
            var bot = field.Bring(Tanks.Trident, z: 300, isMine: false);
            var newcomer = field.Bring(Tanks.Bertha, z: 345, isMine: false, isTeamA: false);
            newcomer.MaxHP = newcomer.CurrentHP = 100_000;
            Start(field, bot, newcomer);
            bot.Node.Get<AITracksController>()!.IsEnabled = false;
            field.Advance(90);
            return newcomer.MaxHP - newcomer.CurrentHP;
        }
    }

    [Theory]
    [InlineData(10)]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(240)]
    public void A_bot_looks_around_ten_times_a_second_on_slow_and_quick_machines(int framesASecond)
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Draco, isMine: false);
        Start(field, bot);
        var watch = new Watch();
        bot.aiController!.DoCommand(watch);
        field.Advance(5, 1.0 / framesASecond);
        Assert.InRange(watch.Looks, 49, 51);
    }

    [Fact]
    public void Each_barrel_of_a_bot_misses_as_often_as_a_single_one()
    {
        using var field = new Battlefield();
        SetForAll(ParameterType.ScatteringOfShotting, 0);
        var bot = field.Bring(Tanks.Triton, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Bertha, z: 400, isMine: false, isTeamA: false);
        enemy.MaxHP = enemy.CurrentHP = 100_000;
        Start(field, bot, enemy);
        bot.Node.Get<AITracksController>()!.IsEnabled = false;
        var own = RecordOf(bot);
        field.Advance(120);
        Assert.True(own.Shots > 20 && own.Hits < own.Shots / 2, $"{own.Hits} of {own.Shots} shots hit.");
    }

    [Fact]
    public void Bots_suit_the_weakest_player_whose_game_ever_brings_them_and_spare_newcomers_alone()
    {
        using var field = new Battlefield();
        var (novice, second, other) = (field.Bring(Tanks.Mosquito), field.Bring(Tanks.Hawker, x: 540), field.Bring(Tanks.Stinger, x: 520));
        other.HitAbsorption = FullArmour;
        var manager = new AIManager();
        field.Advance(0.1); // by then they know what they are
        foreach (var players in new List<VehicleController>[] { [novice, second, other], [other, second, novice] })
        {
            manager.RefreshTankList(players);
            Assert.Equal(BotLeague.Novice, manager.League);
            Assert.Equal((1, 1, 0), (manager.MercyOn(novice), manager.MercyOn(second), manager.MercyOn(other)));
        }
    }

    [Theory]
    [InlineData(1, 20, 20, 1)] // tier, levels of its armour and of its cannon, how far he is spared
    [InlineData(2, 0, 0, 1)]
    [InlineData(2, 10, 0, 0.5f)]
    [InlineData(2, 0, 10, 0.5f)]
    [InlineData(2, 10, 10, 0)]
    [InlineData(10, 0, 0, 1)]
    [InlineData(10, 20, 20, 0)]
    public void Bots_spare_a_player_in_a_new_vehicle_the_less_the_better_it_is_until_he_destroys_somebody(
        int tier, int armour, int cannon, float mercy)
    {
        using var field = new Battlefield();
        var model = Tanks.All.First(tank => tank.Tier == tier);
        _ = new TankUpgrades(model.GetTankID()) { ProtectionLevel = armour };
        _ = new WeaponUpgrades(model.DefaultPrimaryWeapon) { WeaponLevel = cannon };
        var player = field.Bring(model);
        field.Advance(0.1);
        Battlefield.Arm(player);
        var record = RecordOf(player);
        var manager = new AIManager();
        Assert.Equal(mercy, manager.MercyOn(player), tolerance: 0.01f);
        record.Kills = 1;
        Assert.Equal(0, manager.MercyOn(player));
    }

    [Theory]
    [InlineData(true, false, 1)] // whether the better vehicle is a bot's or a friend's, and how far the player in the new one is spared
    [InlineData(false, true, 1)]
    [InlineData(false, false, 0)]
    public void Bots_spare_nobody_more_than_the_player_against_him(bool isBot, bool isFriend, float mercy)
    {
        using var field = new Battlefield();
        var player = field.Bring(Tanks.Stinger);
        var other = field.Bring(Tanks.Stinger, x: 540, isMine: false, isTeamA: isFriend);
        (other.IsBot, other.HitAbsorption) = (isBot, FullArmour);
        field.Advance(0.1);
        var manager = new AIManager();
        manager.RefreshTankList([player, other]);
        Assert.Equal(mercy, manager.MercyOn(player));
    }

    /// <summary>Players as enemies that they destroy in ten battles; of a game of an older version that is not known.</summary>
    [Theory]
    [InlineData(2, "15 15", "15", 1)]
    [InlineData(2, "? ?", "?", 1)]
    [InlineData(2, "15", "15 15", -1)]
    [InlineData(2, "24 24", "7", 1)]
    [InlineData(2, "7 7", "40", -1)] // two newcomers against somebody who does more than both
    [InlineData(2, "15 15", "15 15", 0)]
    [InlineData(2, "24", "7", 0)] // whoever is better than as many others keeps his advantage
    [InlineData(2, "15 15", "", 0)] // and so does whoever fights bots alone
    [InlineData(1, "15 15", "15", 1)] // there are no worse bots
    [InlineData(10, "15 15", "15", 1)] // nor better ones here
    public void Bots_make_up_for_what_players_do_more_where_one_side_has_more_of_them(int tier, string ofA, string ofB, int worseBesideA)
    {
        using var field = new Battlefield();
        var model = Tanks.All.First(tank => tank.Tier == tier);
        var players = Bring(ofA, isTeamA: true).Concat(Bring(ofB, isTeamA: false)).ToArray();
        var bots = Bring("0 0 0 0 0 0 0 0", isTeamA: true);
        foreach (var bot in bots) bot.IsBot = true;
        field.Advance(0.1); // by then they know what they are
        for (var i = 0; i < players.Length; i++) players[i].PlayerId = i + 1;
        GameConfig.startingList = new("", [.. $"{ofA} {ofB}".Split(' ').Select(Record)]);
        var manager = new AIManager();
        manager.RefreshTankList([.. players, .. bots]);
        Assert.Equal(worseBesideA, Math.Sign(manager.LeagueOf(isTeamA: false) - manager.LeagueOf(isTeamA: true)));

        VehicleController[] Bring(string skills, bool isTeamA) =>
            [.. skills.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select((_, i) => field.Bring(model, x: 500 + 10 * i, isTeamA: isTeamA))];
        static string Record(string skill) => $"00031_1.%$%.Bo.%$%.1.%$%.1.%$%.0.%$%.0{(skill == "?" ? "" : ".%$%." + skill)}";
    }

    [Theory]
    [InlineData(8, 1, 1)]
    [InlineData(1, 0, 1)] // it can't make up for him otherwise
    public void Few_bots_spare_players_less_who_have_one_more_on_their_side(int bots, float mercyOnTwo, float mercyOnOne)
    {
        using var field = new Battlefield();
        var all = Enumerable.Range(0, 3 + bots).Select(i => field.Bring(Tanks.Hawker, x: 500 + 10 * i, isTeamA: i < 2)).ToList();
        foreach (var bot in all[3..]) bot.IsBot = true;
        field.Advance(0.1);
        var manager = new AIManager();
        manager.RefreshTankList(all);
        Assert.Equal((mercyOnTwo, mercyOnOne), (manager.MercyOn(all[0]), manager.MercyOn(all[2])));
    }

    [Fact]
    public void Both_sides_go_for_flags_at_the_same_time_when_one_has_a_player_more()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        SetForAll(ParameterType.SecondsToRaid, 1000);
        ExpertSystem.parameters[(int)ParameterType.SecondsToRaid].Values[(int)BotLeague.League1] = 0;
        var bots = new[] { true, false }.Select(isA => field.Bring(Tanks.Gremlin, z: 300, isMine: false, isTeamA: isA)).ToArray();
        foreach (var bot in bots) bot.IsBot = true;
        var players = Enumerable.Range(0, 3).Select(i => field.Bring(Tanks.Hawker, x: 60 + 20 * i, z: 60, isTeamA: i < 2));
        Battlefield.Arm(bots[1], isAI: true);
        Start(field, bots[0], [bots[1], .. players]);
        field.Advance(0.5);
        Assert.All(bots, static bot => Assert.Equal(Errand.Raid, bot.aiController!.Errand));
        Assert.True(ExactShots(bots[0]) < ExactShots(bots[1])); // beside two players they fight worse all the same

        static float ExactShots(VehicleController bot) => bot.aiController!.Setting(ParameterType.ScatteringOfShotting);
    }

    [Fact]
    public void Bots_spare_no_newcomer_who_takes_their_flag()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var bot = field.Bring(Tanks.Rapier, x: 562, z: 350, isMine: false);
        var other = field.Bring(Tanks.Mosquito, x: 520, z: 415, isMine: false, isTeamA: false);
        var thief = field.Bring(Tanks.Mosquito, x: 562, z: MatchAims.Home, isMine: false, isTeamA: false);
        Start(field, bot, other, thief);
        Assert.Equal((1, 0), (bot.aiController!.MercyOn(other), bot.aiController.MercyOn(thief)));
    }

    private static bool FiresFromItsPlace(Battlefield field, VehicleController bot, VehicleController enemy)
    {
        Start(field, bot, enemy);
        bot.Node.Get<AITracksController>()!.IsEnabled = false;
        var hasFired = false;
        for (var tenths = 0; tenths < 50; tenths++)
        {
            field.Advance(0.1);
            hasFired |= bot.GetPrimaryWeapon()!.IsFiring;
        }
        Assert.Equal(enemy, bot.aiController!.VisibleTank);
        return hasFired;
    }

    [Theory]
    [InlineData(false, 60)]
    [InlineData(true, 120)]
    public void A_bot_wins_by_the_enemies_flag_or_base(bool isBase, double seconds)
    {
        using var field = new Battlefield();
        if (isBase) MatchAims.AddBases();
        else MatchAims.AddFlags();
        SetForAll(ParameterType.SecondsToRaid, 0);
        var bot = field.Bring(Tanks.Rapier, x: 562, z: 400, isMine: false);
        var others = new float[] { 480, 500, 520 }.Select(x => field.Bring(Tanks.Rapier, x, z: 950, isMine: false, isTeamA: false));
        Start(field, bot, [.. others]); // the last ones of a battle would go for each other
        for (; seconds > 0 && CtfManager.Instance!.CtfGameResult == GameResultEnum.NA; seconds--) field.Advance(1);
        var victory = field.Battle.IsMyTankInTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat;
        Assert.Equal(victory, CtfManager.Instance!.CtfGameResult);
    }

    [Fact]
    public void A_fast_bot_stops_at_the_flag_that_it_has_come_for()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        SetForAll(ParameterType.SecondsToRaid, 0);
        var bot = field.Bring(Tanks.Gremlin, x: 562, z: MatchAims.Enemies - 150, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, x: 60, z: 60, isMine: false, isTeamA: false);
        var another = field.Bring(Tanks.Rapier, x: 80, z: 60, isMine: false, isTeamA: false);
        Start(field, bot, enemy, another);
        var flag = CtfManager.Instance!.Flags[1];
        for (var seconds = 0; seconds < 28 && flag.Carrier == null; seconds++) field.Advance(1);
        Assert.Equal(bot, flag.Carrier);
    }

    [Fact]
    public void A_bot_brings_the_own_flag_back_from_the_wreck_of_the_thief()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var flag = CtfManager.Instance!.Flags[0];
        var bot = field.Bring(Tanks.Rapier, x: 562, z: 560, isMine: false);
        var thief = field.Bring(Tanks.Rapier, x: 562, z: MatchAims.Home, isMine: false, isTeamA: false);
        Start(field, bot, thief);
        Battlefield.Arm(thief, isAI: true); // so that somebody drives it, who waits for the start
        bot.aiController!.StopPlayer();
        field.Advance(6);
        Assert.Equal(thief, flag.Carrier);
        thief.Node.Place(new(660, 5, 450), thief.Node.Rotation);
        field.Advance(1);
        field.Battle.LocalTankHitTank(bot, thief, shotHP: 100000, engine_hitted: false);
        bot.aiController.StartPlayer();
        for (var seconds = 0; seconds < 90 && flag.Carrier != null; seconds++) field.Advance(1);
        Assert.Null(flag.Carrier);
    }

    [Fact]
    public void A_bot_fires_at_who_takes_its_flag_before_others_who_are_nearer()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var bot = field.Bring(Tanks.Rapier, x: 562, z: 350, isMine: false);
        var other = field.Bring(Tanks.Rapier, x: 520, z: 415, isMine: false, isTeamA: false);
        var thief = field.Bring(Tanks.Rapier, x: 565, z: MatchAims.Home, isMine: false, isTeamA: false);
        Start(field, bot, other, thief);
        field.Advance(2);
        Assert.Equal(thief, bot.aiController!.VisibleTank);
    }

    [Fact]
    public void A_bot_leaves_a_newcomer_alone_while_another_bot_is_about()
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var newcomer = field.Bring(Tanks.Mosquito, x: 490, z: 400, isMine: false, isTeamA: false);
        var other = field.Bring(Tanks.Rapier, x: 510, z: 450, isMine: false, isTeamA: false);
        other.IsBot = true;
        Start(field, bot, newcomer, other);
        field.Advance(2);
        Assert.Equal(other, bot.aiController!.VisibleTank);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void A_bot_holds_its_fire_while_a_newcomer_nearly_has_his_first_one(bool isNewcomer, int kills)
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, z: 360, isMine: false, isTeamA: false);
        var friend = field.Bring(isNewcomer ? Tanks.Mosquito : Tanks.Rapier, x: 900);
        friend.HitAbsorption = FullArmour;
        Start(field, bot, enemy, friend);
        RecordOf(friend, number: 2).Kills = kills;
        enemy.CurrentHP = enemy.MaxHP / 3;
        field.Battle.HitTankByHP(enemy.Node, 1, friend.Node);
        var own = RecordOf(bot);
        field.Advance(5);
        Assert.Equal(isNewcomer && kills == 0, own.Shots == 0);
    }

    [Fact]
    public void A_bot_stays_with_whom_its_gun_is_on_while_somebody_is_nearer_behind_it()
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var ahead = field.Bring(Tanks.Rapier, z: 340, isMine: false, isTeamA: false);
        var behind = field.Bring(Tanks.Rapier, z: 280, isMine: false, isTeamA: false);
        Start(field, bot, ahead, behind);
        field.Advance(1);
        Assert.Equal(ahead, bot.aiController!.VisibleTank);
        ahead.DestroyTank();
        field.Advance(0.5);
        Assert.Equal(behind, bot.aiController.VisibleTank);
    }

    [Fact]
    public void Bots_go_for_an_enemy_who_does_not_come_home_with_their_flag()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var bots = Enumerable.Range(0, 4)
            .Select(i => field.Bring(Tanks.Rapier, x: 500 + 20 * i, z: 700, isMine: false))
            .ToArray();
        var thief = field.Bring(Tanks.Rapier, x: 562, z: MatchAims.Home, isMine: false, isTeamA: false);
        thief.MaxHP = thief.CurrentHP = 1000000;
        foreach (var friend in bots[1..]) Battlefield.Arm(friend, isAI: true);
        Start(field, bots[0], [.. bots[1..], thief]);
        Battlefield.Arm(thief, isAI: true); // so that somebody drives it, who waits for the start
        field.Advance(6);
        Assert.Equal(thief, CtfManager.Instance!.Flags[0].Carrier);
        thief.Node.Place(new(100, 5, 100), thief.Node.Rotation);
        field.Advance(1);
        Assert.All(bots, static bot => Assert.Equal(Errand.Intercept, bot.aiController!.Errand));
        field.Advance(60);
        // They have waited around the enemies' flag: whoever has come across it brings it home.
        var theirs = CtfManager.Instance.Flags[1];
        Assert.All(bots, bot => Assert.Equal(theirs.IsOn(bot) ? Errand.BringHome : Errand.Save, bot.aiController!.Errand));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_bot_of_a_side_guards_its_flag_from_the_start_if_players_fight_each_other(bool hasRival)
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var bots = Enumerable.Range(0, 3)
            .Select(i => field.Bring(Tanks.Rapier, x: 500 + 20 * i, z: 400, isMine: false))
            .ToArray();
        var player = field.Bring(Tanks.Rapier, x: 600, z: 400);
        var enemy = field.Bring(Tanks.Rapier, x: 60, z: 60, isMine: false, isTeamA: false);
        foreach (var bot in bots) bot.IsBot = true;
        enemy.IsBot = !hasRival;
        foreach (var friend in bots[1..]) Battlefield.Arm(friend, isAI: true);
        Start(field, bots[0], [.. bots[1..], player, enemy]);
        field.Advance(1);
        Assert.Equal(hasRival ? 1 : 0, bots.Count(static bot => bot.aiController!.Errand == Errand.Guard));
    }

    [Fact]
    public void A_bot_goes_with_the_player_who_brings_the_enemies_flag()
    {
        using var field = new Battlefield();
        MatchAims.AddFlags();
        var flag = CtfManager.Instance!.Flags[1];
        var bot = field.Bring(Tanks.Rapier, x: 700, z: 700, isMine: false);
        var player = field.Bring(Tanks.Rapier, x: 562, z: MatchAims.Enemies);
        Start(field, bot, player);
        field.Advance(6);
        Assert.Equal(player, flag.Carrier);
        player.Node.Place(new(400, 5, 300), player.Node.Rotation);
        field.Advance(60);
        Assert.InRange(Vector3.Distance(bot.Node.Position, player.Node.Position), 0, 45);
    }

    [Fact]
    public void A_guard_fights_from_its_post_and_a_wingman_beside_his_leader()
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, z: 500, isMine: false, isTeamA: false);
        var leader = field.Bring(Tanks.Rapier, x: 300, z: 300);
        Start(field, bot, enemy, leader);
        enemy.MaxHP = 1000000;
        enemy.CurrentHP = 1000000;
        bot.aiController!.SetGoal(new AIGoal_Guard());
        field.Advance(60);
        Assert.InRange(enemy.CurrentHP, 0, enemy.MaxHP - 1);
        Assert.InRange(Vector3.Distance(bot.Node.Position, new(500, 5, 300)), 0, 80);

        bot.aiController.SetGoal(new AIGoal_Wingman(leader));
        field.Advance(40);
        Assert.InRange(Vector3.Distance(bot.Node.Position, leader.Node.Position), 0, 50);
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Bots_hit_a_newcomer_less_often_than_a_veteran()
    {
        Assert.InRange(HitPointsLost(Tanks.Rapier), 8 * HitPointsLost(Tanks.Mosquito), int.MaxValue);

        static int HitPointsLost(Tank model)
        {
            using var field = new Battlefield();
            var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
            var enemy = field.Bring(model, z: 400, isMine: false, isTeamA: false);
            enemy.HitAbsorption = FullArmour;
            Start(field, bot, enemy);
            enemy.MaxHP = enemy.CurrentHP = 1000000;
            field.Advance(180);
            return enemy.MaxHP - enemy.CurrentHP;
        }
    }

    [Fact]
    public void A_badly_hurt_bot_goes_behind_something()
    {
        using var field = new Battlefield();
        Yard.Box(new(522, 5, 330), new(30, 20, 4));
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, z: 400, isMine: false, isTeamA: false);
        var friend = field.Bring(Tanks.Rapier, x: 60, z: 60, isMine: false);
        var another = field.Bring(Tanks.Rapier, x: 80, z: 60, isMine: false); // the last ones don't hide
        Start(field, bot, enemy, friend, another);
        SetForAll(ParameterType.CoverChance, 1);
        bot.CurrentHP = bot.MaxHP / 5;
        field.Advance(1);
        Assert.Equal(enemy, bot.aiController!.VisibleTank);
        for (var tenths = 0; tenths < 150 && bot.aiController.VisibleTank != null; tenths++) field.Advance(0.1);
        Assert.Null(bot.aiController.VisibleTank);
        Assert.InRange(Vector3.Distance(bot.Node.Position, new(500, 5, 300)), 0, 35);
        field.Advance(25);
        Assert.True(bot.aiController.IsSituationTrue(AISituation.IAmFit)); // it fights on, or the last ones would wait for each other
    }

    [Fact]
    public void The_last_ones_look_for_each_other_instead_of_roaming()
    {
        using var field = new Battlefield();
        var bot = field.Bring(Tanks.Rapier, z: 300, isMine: false);
        var enemy = field.Bring(Tanks.Rapier, z: 100, isMine: false, isTeamA: false);
        Start(field, bot, enemy);
        bot.aiController!.SetCommand(AIAction.MoveToRandomCheckPoint);
        Assert.InRange(Vector3.Distance(bot.aiController.pathTo, enemy.Node.Position), 0, 30);
    }

    [Fact]
    public void A_bot_can_do_all_that_the_rules_name()
    {
        foreach (var action in BotRules.All.SelectMany(static rule => rule.Actions).Distinct())
        {
            using var field = new Battlefield();
            var bot = field.Bring(Tanks.Rapier, isMine: false);
            Start(field, bot);
            bot.aiController!.SetCommand(action);
        }
    }

    /// <summary>The first one is a bot, the others only stand there.</summary>
    private static void Start(Battlefield field, VehicleController bot, params VehicleController[] others)
    {
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager, new Node("Goal", at: new(500, 5, 500)) { new AICheckpoint() } });
        field.Begin([bot, .. others]);
        Battlefield.Arm(bot, isAI: true);
        manager.RefreshTankList([bot, .. others]);
        manager.StartPlayers();
    }

    private static PlayerStats RecordOf(VehicleController vehicle, int number = 1)
    {
        vehicle.PlayerId = number; // nobody counts for those without a number
        GameStats.Instance.RefreshPlayers([vehicle]);
        return GameStats.Instance.GetPlayerStats(vehicle.PlayerId);
    }

    private sealed class Watch : AICommand
    {
        public int Looks { get; private set; }
        public override void Update() => Looks++;
    }

    private static void SetForAll(ParameterType type, float value) => Array.Fill(ExpertSystem.parameters[(int)type].Values, value);
}
