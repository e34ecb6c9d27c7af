using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests of the names, markers and damage numbers above vehicles, and of the icons on the map.</summary>
public sealed class BattleMarksTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Battle_result_is_not_covered_by_menus_or_markers(bool isMovingButtons)
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var gui = GameGuiManager.Instance!;
        var labels = new List<OverheadLabel>();
        var enemy = battle.GetEnemyLiveTank()[0];
        var own = battle.GetMyTankController()!;
        RoomBattle.MoveOthersBehind(own, enemy);
        enemy.Node.Position = own.Node.ToWorld(new(0, 1, 30));
        enemy.IsSpotted = true;
        gui.ShowFriendlyFlagStolen();
        world.Advance(0.2);
        gui.OtmLayer!.GetBelow(labels);
        var name = labels.Single(static label => label.Plate.IsLive).Text;
        Assert.StartsWith(enemy.NickName, name.Text, StringComparison.Ordinal);
        Assert.Equal(GameConfig.enemyColor, name.Color);
        world.Press(Key.Escape);
        if (isMovingButtons) InGameControlsEditor.Open();
        Assert.True(battle.IsActiveWindowGameMenu());
        battle.GameOverFromPropsChange(GameResultEnum.Defeat);
        world.Advance(0.1);
        Assert.True(gui.defeat!.IsLive);
        world.Press(Key.Escape);
        Assert.False(battle.IsActiveWindowGameMenu());
        Assert.False(gui.ctfFriendlyFlagStolen!.IsLive || labels.Exists(static label => label.Plate.IsLive));
        var clock = gui.timeLeft!.Text;
        world.Advance(1.2);
        Assert.Equal(clock, gui.timeLeft.Text);
    }

    [Fact]
    public void Kill_messages_name_both_players_and_damage_numbers_do_not_overlap()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (battle, board) = (RoomBattle.Battle, ChatBoardManager.Instance!);
        var own = battle.GetMyTankController()!;
        var friends = battle.GetAllTankControllers().FindAll(tank => tank != own && !tank.IsEnemy);
        var enemies = battle.GetEnemyLiveTank();
        for (var i = 0; i < enemies.Count; i++)
        {
            enemies[i].Node.Position = own.Node.ToWorld(new(i * 2.5f - 6, 1, 45 + i % 2 * 4));
            enemies[i].IsSpotted = true;
            enemies[i].aiController!.StopPlayer();
        }
        foreach (var friend in friends) friend.aiController!.StopPlayer();
        world.Advance(1);

        foreach (var enemy in enemies)
        {
            battle.HitTankByHP(enemy.Node, 20, own.Node);
            battle.HitTankByHP(enemy.Node, 30, own.Node);
            battle.HitTankByHP(enemy.Node, 10, friends[0].Node);
        }

        var heights = new Dictionary<HitOTM, float>();
        for (var moment = 0; moment < 50; moment++)
        {
            world.Advance(0.02);
            List<HitOTM> hits = [];
            GameGuiManager.Instance!.OtmLayer!.GetBelow(hits);
            hits.RemoveAll(static hit => !hit.Node.IsOn);
            Assert.Equal(enemies.Count, hits.Count(static hit => hit.guiText.Text == "-50"));
            foreach (var hit in hits)
                foreach (var other in hits)
                    Assert.False(hit != other && Overlaps(hit, other), $"{hit.guiText.Text} covers {other.guiText.Text}");
            foreach (var hit in hits.FindAll(static hit => hit.IsImportant))
            {
                var height = hit.Node.Position.Y;
                Assert.Equal(heights.GetValueOrDefault(hit, height), height, tolerance: 10); // the number rises steadily, without jumps
                heights[hit] = height;
            }
        }

        battle.HitTankByHP(enemies[0].Node, enemies[0].CurrentHP, own.Node);
        var red = ColorUtils.ColorToMarkup(GameConfig.enemyColor);
        var model = TankManager.Instance.ResolveNameById(enemies[0].TankId);
        var news = $"You</b></color> destroyed <color=#{red}><b>{enemies[0].NickName}</b></color>  {model}";
        // The message appears at once, because no other player's game has to confirm the kill.
        Assert.Contains(news, board.chatMessages[0].Text, StringComparison.Ordinal);
        battle.HitTankByHP(enemies[1].Node, enemies[1].CurrentHP, friends[0].Node);
        AssertTold($"{friends[0].NickName}</b></color> destroyed <color=#{red}><b>{enemies[1].NickName}");

        battle.HitTankByMine(friends[0], friends[0].CurrentHP);
        AssertTold(" is out"); // the kill isn't credited to anybody
        battle.HitTankByHP(own.Node, own.CurrentHP, enemies[2].Node);
        AssertTold("destroyed <color=#5FD9A4><b>you</b>");
        Assert.DoesNotContain(board.chatMessages, static line => line.Text.Contains("Armor", StringComparison.Ordinal));

        void AssertTold(string news) =>
            world.Until(
                () => board.chatMessages.Any(line => line.Text.Contains(news, StringComparison.Ordinal)),
                atMost: 3);
    }

    [Fact]
    public void Fire_damage_is_shown_over_enemies_but_not_over_the_players_vehicle()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var (own, enemy) = (battle.GetMyTankController()!, battle.GetEnemyLiveTank()[0]);
        enemy.Node.Position = own.Node.ToWorld(new(0, 1, 45));
        world.Advance(0.2);
        battle.TankBurning(enemy, 7);
        battle.TankBurning(own, 9);
        world.Advance(0.1);
        List<HitOTM> hits = [];
        GameGuiManager.Instance!.OtmLayer!.GetBelow(hits);
        Assert.Equal(["-7"], hits.Where(static hit => hit.Node.IsOn).Select(static hit => hit.guiText.Text));
    }

    [Theory]
    [InlineData(0, 12, true)]
    [InlineData(2.7f, 10, false)]
    public void Name_of_a_nearby_enemy_stays_below_the_score_when_seen_through_the_scope(
        float aside, float ahead, bool isInSight)
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var enemy = RoomBattle.Battle.GetEnemyLiveTank()[0];
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.OtmLayer!.GetBelow(labels);
        RoomBattle.Battle.ActivateSniper();
        for (var i = 0; i < 20; i++)
        {
            RoomBattle.MoveOthersBehind(own, enemy);
            enemy.Node.Position = own.Node.ToWorld(new(aside, 0, ahead));
            enemy.IsSpotted = true;
            world.Advance(0.1);
        }
        Assert.Equal(isInSight, RoomBattle.Battle.playerCamera!.TankToHealtProgressbar == enemy);
        var name = labels.Single(static label => label.Plate.IsLive).Plate;
        Assert.InRange(name.Position.Y + name.Area.Size.Y / 2, Screen.Height / 2f, Screen.Height - 114);
    }

    /// <summary>Bots that are simulated by the player's own game stay visible beyond the player's view distance.</summary>
    [Fact]
    public void Vehicle_under_the_crosshair_shows_its_name_at_any_distance()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var names = BattleScreen.VehicleLabels();
        field.Battle.Node.Add(names);
        var own = field.AddVehicle(Tanks.Mosquito);
        var far = field.AddVehicle(Tanks.Bertha, z: 480, isMine: false, isTeamA: false);
        far.IsAI = true;
        field.FollowWithCamera(own);
        field.Begin(own, far);
        names.RefreshTankList();
        field.PlayerView.TankToHealtProgressbar = far;
        names.LateFrame();
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.OtmLayer!.GetBelow(labels);
        Assert.Single(labels, static label => label.Plate.IsLive);
    }

    private static bool Overlaps(HitOTM one, HitOTM other)
    {
        var between = Vector3.Abs(one.Node.Position - other.Node.Position);
        var room = (one.guiText.TextSize + other.guiText.TextSize) / 2;
        return between.X < room.X - 1 && between.Y < room.Y - 1;
    }

    [Fact]
    public void Vehicle_nearest_to_the_crosshair_shows_its_name_unless_far_away_or_under_a_damage_number()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var enemies = RoomBattle.Battle.GetEnemyLiveTank();
        BringBesideSight(enemies[1]);
        world.Advance(0.3);
        Assert.True(HasName(enemies[1]));
        for (var i = 0; i < 5; i++)
        {
            BringBesideSight(enemies[1]);
            // This enemy is too far away to show its name.
            enemies[2].Node.Position = RoomBattle.Battle.GetMyTankController()!.Node.ToWorld(new(20, 1, 290));
            world.Advance(0.08);
        }
        Assert.True(HasName(enemies[1]));

        RoomBattle.Battle.HitTankByHP(enemies[1].Node, enemies[1].CurrentHP, RoomBattle.Battle.GetMyTankController()!.Node);
        BringBesideSight(enemies[3]);
        world.Advance(0.5);
        Assert.False(HasName(enemies[3])); // the name would overlap the number of the last hit
        world.Advance(0.8);
        Assert.True(HasName(enemies[3]));

        static void BringBesideSight(VehicleController enemy)
        {
            var own = RoomBattle.Battle.GetMyTankController()!;
            RoomBattle.MoveOthersBehind(own, enemy);
            enemy.Node.Position = own.Node.ToWorld(new(12, 1, 30));
            enemy.IsSpotted = true;
        }

        static bool HasName(VehicleController enemy)
        {
            var labels = new List<OverheadLabel>();
            GameGuiManager.Instance!.OtmLayer!.GetBelow(labels);
            return labels.Exists(label => label.Plate.IsLive && label.Text.Text.StartsWith(enemy.NickName, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void Map_icon_of_a_player_who_writes_blinks_at_their_current_position()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var map = HudMiniMap.Instance!;
        map.RefreshTankList();
        map.BlinkingIconByPlayerId(own.PlayerId);
        own.Node.Position += new Vector3(0, 0, 40);
        field.Advance(0.1);
        Assert.InRange(Vector3.Distance(map.ToMap(own.Node.Position), map.miniMapSprite.Find("Own")!.LocalPosition), 0, 1);
    }

    [Fact]
    public void Watched_player_has_a_larger_dot_on_the_map()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var mates = new[] { field.AddVehicle(Tanks.Mosquito, 520, isMine: false), field.AddVehicle(Tanks.Mosquito, 540, isMine: false) };
        field.Begin(own, mates[0], mates[1]);
        var map = HudMiniMap.Instance!;
        map.RefreshTankList();
        own.DestroyTank();
        foreach (var mate in mates)
        {
            mate.IsSpotted = true;
            field.FollowWithCamera(mate);
            field.Advance(0.1);
            var dots = new List<RoundBox>();
            map.miniMapSprite.GetBelow(dots);
            var larger = Assert.Single(dots, static dot => dot.Node.LocalScale.X > 1).Node;
            Assert.InRange(Vector3.Distance(map.ToMap(mate.Node.Position), larger.LocalPosition), 0, 1);
        }
    }

    /// <summary>
    /// In clan wars, enemies only show their names while they are outlined, so a leftover outline would also leave a name.
    /// </summary>
    [Fact]
    public void Outline_of_the_target_disappears_when_the_player_is_destroyed()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        field.FollowWithCamera(own);
        field.PlayerView.ActivateSniperCamera(enemy.LockPosition);
        field.Advance(2);
        Assert.True(enemy.IsTankOutlined());
        own.DestroyTank();
        field.Advance(0.1);
        Assert.False(enemy.IsTankOutlined());
    }

    [Fact]
    public void Enemy_health_bar_shows_the_damage_and_disappears_with_the_vehicle()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var bar = new HitPointBar { Left = new(), Lost = new() };
        var node = new Node("Bar") { bar, new Node("Lost") { bar.Lost }, new Node("Left") { bar.Left } };
        Scenes.Root.Add(
            new Node("HealthBar") { new HealthBar { EnemyHealth = bar, MinSize = new(150, 8), MaxSize = new(150, 8) }, node });
        field.Begin(own, enemy);
        field.FollowWithCamera(own);
        field.PlayerView.ActivateSniperCamera(enemy.LockPosition);
        field.Advance(2);
        Assert.True(node.IsOn);
        GameManager.Instance!.HitTankByHP(enemy.Node, enemy.MaxHP / 4, own.Node);
        field.Advance(0.1);
        Assert.Equal((1, 0.75f), (bar.Lost.Fill, MathF.Round(bar.Left.Fill, 2)));
        GameManager.Instance!.HitTankByHP(enemy.Node, enemy.CurrentHP, own.Node);
        field.Advance(0.1);
        Assert.False(node.IsOn);
        Assert.Null(field.PlayerView.TankToHealtProgressbar); // otherwise no other vehicle would get a name label
    }
}
