using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleScreenTests
{
    [Fact]
    public void Aim_assist_hint_is_shown_first_and_replaced_by_chat_hints()
    {
        using var world = new RoomBattle(isTouch: true);
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var aim = GameGuiManager.Instance!.AutoAimController!;
        var chat = PanelGameChat.Instance!;
        var before = UserSettings.Instance.AutomaticGunSight;
        Switch();
        Assert.Equal(before, UserSettings.Instance.AutomaticGunSight); // the first press only shows the hint
        world.Advance(4.6);
        Assert.True(IsTold());
        world.Press(Key.T);
        world.Press(Key.Digit8);
        Assert.True(chat.OffMessage!.IsOn && !IsTold());
        Switch();
        Assert.True(IsTold() && !chat.OffMessage.IsOn);
        Assert.NotEqual(before, UserSettings.Instance.AutomaticGunSight);
        world.Advance(2.1);
        Assert.False(IsTold());

        void Switch()
        {
            var button = Scenes.Find("AimHelp")!.Position;
            world.Game.Touch(1, new(button.X, button.Y));
            world.Advance(0.1);
            world.Game.LiftFinger(1);
            world.Advance(0.1);
        }

        bool IsTold() => aim.Messages.Any(static message => message.IsOn);
    }

    /// <summary>A player opens the list of team messages with T, and then types "thanks!", whose first letter closes the list.</summary>
    [Fact]
    public void Typing_a_word_does_not_toggle_aim_assist_but_pressing_H_later_does()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var before = UserSettings.Instance.AutomaticGunSight;
        world.Press(Key.T);
        world.Advance(3);
        foreach (var letter in new[] { Key.T, Key.H, Key.A, Key.N, Key.K, Key.S }) world.Press(letter);
        Assert.Equal(before, UserSettings.Instance.AutomaticGunSight);
        world.Press(Key.T);
        world.Advance(6);
        world.Press(Key.H);
        Assert.NotEqual(before, UserSettings.Instance.AutomaticGunSight);
    }

    [Fact]
    public void Camera_distance_changes_one_step_per_wheel_click_even_with_a_touchpad()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        field.Battle.SetupMyTank(own);
        Assert.Equal([9, 9, 9, 5, 5], Turn(0.3f, 5));
        Assert.Equal([9, 14], Turn(-1, 2));
        Assert.Equal([9, 5, 2], Turn(1, 3));

        float[] Turn(float by, int times) => [.. Enumerable.Range(0, times).Select(_ =>
        {
            field.TurnWheel(by);
            field.Advance(0.02);
            return UserSettings.Instance.CameraDistance;
        })];
    }

    [Theory]
    [InlineData(Key.D, 0)]
    [InlineData(Key.W, 30)]
    public void Speed_display_is_steady_when_a_walking_robot_pushes_against_a_wall(Key key, float degrees)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Gremlin);
        field.Begin(own);
        field.Battle.SetupMyTank(own);
        foreach (var way in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
            Scenes.Root.Add(new Node("Wall", at: own.Node.Position + 7 * way, turn: new(0, degrees, 0))
            {
                new Collider { Shape = ColliderShape.Box(8, 20, 8) },
            });
        field.SetKey(key, isDown: true);
        field.Advance(1); // until the vehicle reaches the wall
        var speed = GameGuiManager.Instance!.ownVehicle!.Speed;
        var (before, changes) = (speed.Text, 0);
        for (var i = 0; i < 100; i++)
        {
            // Some of these short frames are drawn before the physics engine has stopped the vehicle again.
            field.Advance(1 / 60.0, frame: 1 / 60.0);
            if (speed.Text != before) changes++;
            before = speed.Text;
        }
        Assert.InRange(changes, 0, 4);
    }

    /// <summary>
    /// Escape opens the menu while the fire key is held. While the menu is open, T and 2 must not send a team message. Once it is closed,
    /// the weapons fire again.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [Trait("Category", "Slow")]
    public void Battle_menu_blocks_weapons_and_team_messages(bool isMouse)
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (game, stats) = (GameHost.Running!, GameStats.Instance.GetMyPlayerStats());
        world.Advance(1);
        HoldFire();
        world.Advance(3);
        Assert.InRange(stats.Shots, 1, 100);

        world.Press(Key.Escape);
        world.Advance(0.2);
        var shots = stats.Shots;
        Assert.True(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Press(Key.T);
        world.Press(Key.Digit2);
        world.Advance(3);
        Assert.Equal(shots, stats.Shots);
        world.Press(Key.Escape);
        Assert.False(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Advance(4);
        Assert.True(stats.Shots > shots);
        var lines = ChatBoardManager.Instance!.chatMessages;
        Assert.DoesNotContain(lines, static line => line.Text.Contains("Attack!", StringComparison.Ordinal));

        if (isMouse) game.ReleasePointer();
        else game.Release(Key.Space);
        world.Advance(1);
        shots = stats.Shots;
        world.Advance(1);
        Assert.Equal(shots, stats.Shots);
        HoldFire();
        world.Advance(3);
        Assert.True(stats.Shots > shots);

        void HoldFire()
        {
            if (isMouse) game.PressPointer();
            else game.Press(Key.Space);
        }
    }

    [Fact]
    public void Battle_menu_shows_credits_and_frame_rate_and_returns_control()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Press(Key.Escape);
        world.Advance(0.5);
        world.Game.Tap(Words.Credits.Name);
        world.Advance(0.5);
        Assert.True(Scenes.Find("WindowCredits")!.IsLive);
        world.Press(Key.Escape);
        world.Advance(0.5);
        Assert.False(Scenes.Find("WindowCredits") is { IsLive: true });
        Assert.True(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Game.Tap("Version");
        world.Game.Tap("Version");
        Assert.True(GameGuiManager.Instance!.debugFpsLabel!.Node.IsLive);
        world.Press(Key.Escape);
        world.Advance(1);
        Assert.True(RoomBattle.Battle.IsEnabledMyTankControll);
    }

    [Fact]
    public void Kill_announcement_is_muted_only_for_the_last_enemy()
    {
        using var field = new Battlefield(hasScreen: true);
        var (own, one, other) = (field.AddVehicle(Tanks.Mosquito), BringEnemy(520), BringEnemy(540));
        field.Begin(own, one, other);
        AssertMute(false, one);
        AssertMute(true, other);
        var late = BringEnemy(560);
        field.Begin(late);
        AssertMute(true, late);

        VehicleController BringEnemy(float x) => field.AddVehicle(Tanks.Bertha, x, isMine: false, isTeamA: false);

        void AssertMute(bool isMute, VehicleController destroyed)
        {
            Assert.False(GameGuiManager.IsMuteVoiceEnemyDestroy);
            destroyed.MaxHP = 100;
            field.Battle.HitTankByHP(destroyed.Node, 100, own.Node);
            Assert.Equal(isMute, GameGuiManager.IsMuteVoiceEnemyDestroy);
        }
    }

    /// <summary>
    /// The large bar shows how much of the enemy base the player has captured. The small one shows how much of their own base is lost.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0.75f, "25%", "75%")]
    [InlineData(0.75f, 0.5f, "50%", "25%")]
    public void Capture_percentage_belongs_to_the_base_named_in_the_text(
        float ours, float theirs, string taker, string others)
    {
        using var field = new Battlefield(hasScreen: true);
        var screen = GameGuiManager.Instance!;
        screen.ActivateMyBaseAnimation();
        screen.ActivateEnemyBaseAnimation();
        screen.SetMyMainBaseProgress(ours);
        screen.SetEnemyMainBaseProgress(theirs);
        screen.SetMySecondarynBaseProgress(ours);
        screen.SetEnemySecondaryBaseProgress(theirs);
        Assert.Equal((taker, others),
            (screen.MainBaseProgressbar!.Percents!.Text, screen.SecondaryBaseProgressbar!.Percents!.Text));
    }

    [Fact]
    public void Fire_button_is_ready_as_soon_as_one_weapon_is()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var other = field.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        field.Begin(own, other);
        Battlefield.Arm(own);
        field.Battle.SetupMyTank(own);
        field.Battle.ActivateMyTankMovement();
        GameGuiManager.Instance!.ActivateGunSight();
        var ready = new WeaponPoint { weaponType = WeaponType.light, weapon = new Weapon() };
        var ring = GameGuiManager.Instance.gameHudController.fireBtnCtr!.fireButtonIndicator;
        own.Fire();
        field.Advance(0.2);
        own.StopFire();
        Assert.InRange(ring.Fill, 0, 0.9f);
        own.WeaponHubs = [ready, .. own.WeaponHubs];
        field.Advance(0.1);
        Assert.Equal(1, ring.Fill);
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Base_attack_warning_ends_if_the_enemy_left_during_a_disconnect()
    {
        using var world = new RoomBattle(map: AppConstant.SceneGames[3]);
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var ours = CtfManager.Instance!.Bases.Single(static place => !place.IsEnemy).Node.Position;
        var bar = GameGuiManager.Instance!.SecondaryBaseProgressbar!;
        var enemy = RoomBattle.Battle.GetEnemyLiveTank()[0];
        var home = enemy.Node.Position;
        HoldInBaseUntil(() => bar.ShowNow && bar.StatusLabel!.Text == Words.OurBaseAttacked);
        world.CutConnection();
        HoldInBaseUntil(static () => GameNetManager.Instance!.IsReconnecting);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 10);
        RoomBattle.Battle.GetTankControllerByPlayerId(enemy.PlayerId)!.Node.Position = home;
        Assert.False(bar.ShowNow);
        world.Advance(5);
        Assert.NotEqual(Words.OurBaseAttacked, bar.StatusLabel!.Text);

        void HoldInBaseUntil(Func<bool> isSo) => world.Until(
            () =>
            {
                enemy.Node.Position = ours + Vector3.UnitY;
                return isSo();
            },
            atMost: 10);
    }

    [Fact]
    public void Damage_part_of_the_health_bar_stays_short_under_steady_fire()
    {
        using var field = new Battlefield(hasScreen: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        own.MaxHP = own.CurrentHP = 1000;
        field.Battle.SetupMyTank(own);
        var bar = Scenes.Find("Status")!.Get<OwnVehiclePanel>()!.HealthBar;
        for (var hit = 0; hit < 20; hit++)
        {
            own.CurrentHP -= 40;
            field.Advance(0.3);
            Assert.InRange(bar.Lost.Fill - bar.Left.Fill, 0, 0.15f);
        }
    }
}
