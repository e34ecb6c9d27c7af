using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests of the names, markers and damage numbers above vehicles, and of the icons on the map.</summary>
public sealed class BattleMarkerTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Battle_result_is_not_covered_by_menus_or_markers(bool isRearrangingButtons)
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var battle = RoomBattle.Battle;
        var guiManager = GameGuiManager.Instance!;
        var labels = new List<OverheadLabel>();
        var enemy = battle.Vehicles.FindLivingEnemies()[0];
        var ownVehicle = battle.Vehicles.Own!;
        RoomBattle.MoveOthersBehind(ownVehicle, enemy);
        enemy.Node.Position = ownVehicle.Node.ToWorld(new(0, 1, 30));
        enemy.IsSpotted = true;
        guiManager.FlagMessages.ShowBriefly(guiManager.FlagMessages.OwnFlagTaken);
        world.Advance(0.2);
        guiManager.LabelLayer.GetBelow(labels);
        var nameLabel = labels.Single(static label => label.NamePlate.IsLive).Text;
        Assert.StartsWith(enemy.NickName, nameLabel.Text, StringComparison.Ordinal);
        Assert.Equal(GameConfig.enemyColor, nameLabel.Color);
        world.PressKey(Key.Escape);
        if (isRearrangingButtons) InGameControlsEditor.Open();
        Assert.True(battle.IsActiveWindowGameMenu());
        battle.End.Finish(GameResultEnum.Defeat);
        world.Advance(0.1);
        Assert.True(guiManager.Banners.Defeat.Node.IsLive);
        world.PressKey(Key.Escape);
        Assert.False(battle.IsActiveWindowGameMenu());
        Assert.False(guiManager.FlagMessages.OwnFlagTaken.IsLive || labels.Exists(static label => label.NamePlate.IsLive));
        var remainingTime = guiManager.Score.TimeLeft.Text;
        world.Advance(1.2);
        Assert.Equal(remainingTime, guiManager.Score.TimeLeft.Text);
    }

    [Fact]
    public void Kill_messages_name_both_players_and_damage_numbers_do_not_overlap()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var (battle, chatBoard) = (RoomBattle.Battle, ChatBoardManager.Instance!);
        var ownVehicle = battle.Vehicles.Own!;
        var friends = battle.Vehicles.All.FindAll(vehicle => vehicle != ownVehicle && !vehicle.IsEnemy);
        var enemies = battle.Vehicles.FindLivingEnemies();
        for (var i = 0; i < enemies.Count; i++)
        {
            enemies[i].Node.Position = ownVehicle.Node.ToWorld(new(i * 2.5f - 6, 1, 45 + i % 2 * 4));
            enemies[i].IsSpotted = true;
            enemies[i].aiController!.StopBot();
        }
        foreach (var friend in friends) friend.aiController!.StopBot();
        world.Advance(1);

        foreach (var enemy in enemies)
        {
            battle.Damage.Hit(enemy.Node, 20, ownVehicle.Node);
            battle.Damage.Hit(enemy.Node, 30, ownVehicle.Node);
            battle.Damage.Hit(enemy.Node, 10, friends[0].Node);
        }

        var heights = new Dictionary<DamageNumber, float>();
        for (var frame = 0; frame < 50; frame++)
        {
            world.Advance(0.02);
            List<DamageNumber> hits = [];
            GameGuiManager.Instance!.LabelLayer.GetBelow(hits);
            hits.RemoveAll(static hit => !hit.Node.IsOn);
            Assert.Equal(enemies.Count, hits.Count(static hit => hit.Text.Text == "-50"));
            foreach (var hit in hits)
                foreach (var otherHit in hits)
                    Assert.False(hit != otherHit && DoTextsOverlap(hit, otherHit), $"{hit.Text.Text} covers {otherHit.Text.Text}");
            foreach (var hit in hits.FindAll(static hit => hit.IsImportant))
            {
                var height = hit.Node.Position.Y;
                Assert.Equal(heights.GetValueOrDefault(hit, height), height, tolerance: 10); // the damage number rises steadily
                heights[hit] = height;
            }
        }

        battle.Damage.Hit(enemies[0].Node, enemies[0].CurrentHP, ownVehicle.Node);
        var enemyColor = ColorUtils.ColorToMarkup(GameConfig.enemyColor);
        var modelName = Tanks.GetName(enemies[0].TankId);
        var message = $"You</b></color> destroyed <color=#{enemyColor}><b>{enemies[0].NickName}</b></color>  {modelName}";
        // The message appears at once, because no other player's game has to confirm the kill.
        Assert.Contains(message, chatBoard.chatMessages[0].Text, StringComparison.Ordinal);
        battle.Damage.Hit(enemies[1].Node, enemies[1].CurrentHP, friends[0].Node);
        AssertMessageAppears($"{friends[0].NickName}</b></color> destroyed <color=#{enemyColor}><b>{enemies[1].NickName}");

        battle.Damage.HitByHazard(friends[0], friends[0].CurrentHP, DamageKind.Mine);
        AssertMessageAppears(" is out"); // the kill isn't credited to anybody
        battle.Damage.Hit(ownVehicle.Node, ownVehicle.CurrentHP, enemies[2].Node);
        AssertMessageAppears("destroyed <color=#5FD9A4><b>you</b>");
        Assert.DoesNotContain(chatBoard.chatMessages, static label => label.Text.Contains("Armor", StringComparison.Ordinal));

        void AssertMessageAppears(string message) =>
            world.AdvanceUntil(
                () => chatBoard.chatMessages.Any(label => label.Text.Contains(message, StringComparison.Ordinal)),
                maxSeconds: 3);
    }

    [Fact]
    public void Fire_damage_is_shown_over_enemies_but_not_over_the_players_vehicle()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var battle = RoomBattle.Battle;
        var (ownVehicle, enemy) = (battle.Vehicles.Own!, battle.Vehicles.FindLivingEnemies()[0]);
        enemy.Node.Position = ownVehicle.Node.ToWorld(new(0, 1, 45));
        world.Advance(0.2);
        battle.Damage.HitByHazard(enemy, 7, DamageKind.Fire);
        battle.Damage.HitByHazard(ownVehicle, 9, DamageKind.Fire);
        world.Advance(0.1);
        List<DamageNumber> hits = [];
        GameGuiManager.Instance!.LabelLayer.GetBelow(hits);
        Assert.Equal(["-7"], hits.Where(static hit => hit.Node.IsOn).Select(static hit => hit.Text.Text));
    }

    [Theory]
    [InlineData(0, 12, true)]
    [InlineData(2.7f, 10, false)]
    public void Name_of_a_nearby_enemy_stays_below_the_score_when_seen_through_the_scope(
        float metresRight, float metresAhead, bool isUnderCrosshair)
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var enemy = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.LabelLayer.GetBelow(labels);
        RoomBattle.Battle.View.ActivateSniper();
        for (var i = 0; i < 20; i++)
        {
            RoomBattle.MoveOthersBehind(ownVehicle, enemy);
            enemy.Node.Position = ownVehicle.Node.ToWorld(new(metresRight, 0, metresAhead));
            enemy.IsSpotted = true;
            world.Advance(0.1);
        }
        Assert.Equal(isUnderCrosshair, RoomBattle.Battle.playerCamera!.Targets.OutlinedVehicle == enemy);
        var namePlate = labels.Single(static label => label.NamePlate.IsLive).NamePlate;
        Assert.InRange(namePlate.Position.Y + namePlate.Area.Size.Y / 2, Screen.Height / 2f, Screen.Height - 114);
    }

    /// <summary>Bots that are simulated by the player's own game stay visible beyond the player's view distance.</summary>
    [Fact]
    public void Vehicle_under_the_crosshair_shows_its_name_at_any_distance()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var labelManager = VehicleLabels.CreateManager();
        battlefield.Battle.Node.Add(labelManager);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var distantBot = battlefield.AddVehicle(Tanks.Bertha, z: 480, isMine: false, isTeamA: false);
        distantBot.IsAI = true;
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.BeginBattle(ownVehicle, distantBot);
        labelManager.RecreateLabels();
        battlefield.PlayerCamera.Targets.OutlinedVehicle = distantBot;
        labelManager.OnLateFrame();
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.LabelLayer.GetBelow(labels);
        Assert.Single(labels, static label => label.NamePlate.IsLive);
    }

    private static bool DoTextsOverlap(DamageNumber a, DamageNumber b)
    {
        var distance = Vector3.Abs(a.Node.Position - b.Node.Position);
        var minDistance = (a.Text.TextSize + b.Text.TextSize) / 2;
        return distance.X < minDistance.X - 1 && distance.Y < minDistance.Y - 1;
    }

    [Fact]
    public void Vehicle_nearest_to_the_crosshair_shows_its_name_unless_far_away_or_under_a_damage_number()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var enemies = RoomBattle.Battle.Vehicles.FindLivingEnemies();
        MoveBesideCrosshair(enemies[1]);
        world.Advance(0.3);
        Assert.True(HasVisibleName(enemies[1]));
        for (var i = 0; i < 5; i++)
        {
            MoveBesideCrosshair(enemies[1]);
            // This enemy is too far away to show its name.
            enemies[2].Node.Position = RoomBattle.Battle.Vehicles.Own!.Node.ToWorld(new(20, 1, 290));
            world.Advance(0.08);
        }
        Assert.True(HasVisibleName(enemies[1]));

        RoomBattle.Battle.Damage.Hit(enemies[1].Node, enemies[1].CurrentHP, RoomBattle.Battle.Vehicles.Own!.Node);
        MoveBesideCrosshair(enemies[3]);
        world.Advance(0.5);
        Assert.False(HasVisibleName(enemies[3])); // the name would overlap the number of the last hit
        world.Advance(0.8);
        Assert.True(HasVisibleName(enemies[3]));

        static void MoveBesideCrosshair(VehicleController enemy)
        {
            var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
            RoomBattle.MoveOthersBehind(ownVehicle, enemy);
            enemy.Node.Position = ownVehicle.Node.ToWorld(new(12, 1, 30));
            enemy.IsSpotted = true;
        }

        static bool HasVisibleName(VehicleController enemy)
        {
            var labels = new List<OverheadLabel>();
            GameGuiManager.Instance!.LabelLayer.GetBelow(labels);
            return labels.Exists(label => label.NamePlate.IsLive && label.Text.Text.StartsWith(enemy.NickName, StringComparison.Ordinal));
        }
    }

    [Fact]
    public void Map_icon_of_a_player_who_writes_blinks_at_their_current_position()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var map = HudMiniMap.Instance!;
        map.RecreateIcons();
        map.BlinkIcon(ownVehicle.PlayerId);
        ownVehicle.Node.Position += new Vector3(0, 0, 40);
        battlefield.Advance(0.1);
        Assert.InRange(Vector3.Distance(map.ToMapPosition(ownVehicle.Node.Position), map.MapImage.Find("Own")!.LocalPosition), 0, 1);
    }

    [Fact]
    public void Watched_player_has_a_larger_dot_on_the_map()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friends = new[]
        {
            battlefield.AddVehicle(Tanks.Mosquito, 520, isMine: false),
            battlefield.AddVehicle(Tanks.Mosquito, 540, isMine: false),
        };
        battlefield.BeginBattle(ownVehicle, friends[0], friends[1]);
        var map = HudMiniMap.Instance!;
        map.RecreateIcons();
        ownVehicle.Explode();
        foreach (var friend in friends)
        {
            friend.IsSpotted = true;
            battlefield.FollowWithCamera(friend);
            battlefield.Advance(0.1);
            var dots = new List<RoundedPanel>();
            map.MapImage.GetBelow(dots);
            var largerDot = Assert.Single(dots, static dot => dot.Node.LocalScale.X > 1).Node;
            Assert.InRange(Vector3.Distance(map.ToMapPosition(friend.Node.Position), largerDot.LocalPosition), 0, 1);
        }
    }

    /// <summary>
    /// In a clan war, an enemy shows its name only while it is outlined. If the outline stayed too long, so would the name.
    /// </summary>
    [Fact]
    public void Outline_of_the_target_disappears_when_the_player_is_destroyed()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.PlayerCamera.OpenSniperView(enemy.LockPosition);
        battlefield.Advance(2);
        Assert.True(enemy.IsOutlined);
        ownVehicle.Explode();
        battlefield.Advance(0.1);
        Assert.False(enemy.IsOutlined);
    }

    [Fact]
    public void Enemy_health_bar_shows_the_damage_and_disappears_with_the_vehicle()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var bar = new HitPointBar { Left = new(), LostHitPoints = new() };
        var barNode = new Node("Bar") { bar, new Node("Lost") { bar.LostHitPoints }, new Node("Left") { bar.Left } };
        Scenes.Root.Add(
            new Node("HealthBar") { new HealthBar { Bar = bar, MinSize = new(150, 8), MaxSize = new(150, 8) }, barNode });
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.PlayerCamera.OpenSniperView(enemy.LockPosition);
        battlefield.Advance(2);
        Assert.True(barNode.IsOn);
        GameManager.Instance!.Damage.Hit(enemy.Node, enemy.MaxHP / 4, ownVehicle.Node);
        battlefield.Advance(0.1);
        Assert.Equal((1, 0.75f), (bar.LostHitPoints.FillFraction, MathF.Round(bar.Left.FillFraction, 2)));
        GameManager.Instance!.Damage.Hit(enemy.Node, enemy.CurrentHP, ownVehicle.Node);
        battlefield.Advance(0.1);
        Assert.False(barNode.IsOn);
        Assert.Null(battlefield.PlayerCamera.Targets.OutlinedVehicle); // otherwise, other vehicles couldn't show their names
    }
}
