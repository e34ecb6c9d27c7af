using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleScreenTests
{
    [Fact]
    public void Aim_assist_hint_is_shown_first_and_replaced_by_chat_hints()
    {
        using var world = new RoomBattle(isTouch: true);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var button = GameGuiManager.Instance!.ControlPanel.AimAssistButton;
        ModeView[] views = [button.OffView, button.VerticalCameraView, button.CameraView, button.GunView];
        var chatPanel = PanelGameChat.Instance!;
        var previousMode = UserSettings.Instance.AutomaticGunSight;
        TapAimAssistButton();
        Assert.Equal(previousMode, UserSettings.Instance.AutomaticGunSight); // the first press of the button only shows a hint
        world.Advance(4.6);
        Assert.True(IsHintShown());
        world.PressKey(Key.T);
        world.PressKey(Key.Digit8);
        Assert.True(chatPanel.SwitchedOffNotice.IsOn && !IsHintShown());
        TapAimAssistButton();
        Assert.True(IsHintShown() && !chatPanel.SwitchedOffNotice.IsOn);
        Assert.NotEqual(previousMode, UserSettings.Instance.AutomaticGunSight);
        world.Advance(2.1);
        Assert.False(IsHintShown());

        void TapAimAssistButton()
        {
            var buttonPosition = Scenes.Find("AimHelp")!.Position;
            world.Game.Touch(1, new(buttonPosition.X, buttonPosition.Y));
            world.Advance(0.1);
            world.Game.LiftFinger(1);
            world.Advance(0.1);
        }

        bool IsHintShown() => Array.Exists(views, static view => view.Message.IsOn);
    }

    /// <summary>A player opens the list of team messages with T, and then types "thanks!", whose first letter closes the list.</summary>
    [Fact]
    public void Typing_a_word_does_not_toggle_aim_assist_but_pressing_H_later_does()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var previousMode = UserSettings.Instance.AutomaticGunSight;
        world.PressKey(Key.T);
        world.Advance(3);
        foreach (var letter in new[] { Key.T, Key.H, Key.A, Key.N, Key.K, Key.S }) world.PressKey(letter);
        Assert.Equal(previousMode, UserSettings.Instance.AutomaticGunSight);
        world.PressKey(Key.T);
        world.Advance(6);
        world.PressKey(Key.H);
        Assert.NotEqual(previousMode, UserSettings.Instance.AutomaticGunSight);
    }

    [Fact]
    public void Camera_distance_changes_one_step_per_wheel_click_even_with_a_touchpad()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        Assert.Equal([9, 9, 9, 5, 5], ScrollAndGetDistances(0.3f, 5));
        Assert.Equal([9, 14], ScrollAndGetDistances(-1, 2));
        Assert.Equal([9, 5, 2], ScrollAndGetDistances(1, 3));

        float[] ScrollAndGetDistances(float wheelClicks, int count) => [.. Enumerable.Range(0, count).Select(_ =>
        {
            battlefield.ScrollWheel(wheelClicks);
            battlefield.Advance(0.02);
            return UserSettings.Instance.Options.CameraDistance;
        })];
    }

    [Theory]
    [InlineData(Key.D, 0)]
    [InlineData(Key.W, 30)]
    public void Speed_display_is_steady_when_a_walking_robot_pushes_against_a_wall(Key key, float wallRotation)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Gremlin);
        battlefield.BeginBattle(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        foreach (var direction in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
            Scenes.Root.Add(new Node("Wall", position: ownVehicle.Node.Position + 7 * direction, rotation: new(0, wallRotation, 0))
            {
                new Collider { Shape = ColliderShape.Box(8, 20, 8) },
            });
        battlefield.SetKey(key, isDown: true);
        battlefield.Advance(1); // waits until the vehicle has reached the wall
        var speed = GameGuiManager.Instance!.OwnVehiclePanel.SpeedLabel;
        var (previousText, changeCount) = (speed.Text, 0);
        for (var i = 0; i < 100; i++)
        {
            // The speed display must not flicker in frames that are drawn before the physics engine has stopped the vehicle again.
            battlefield.Advance(1 / 60.0, frameSeconds: 1 / 60.0);
            if (speed.Text != previousText) changeCount++;
            previousText = speed.Text;
        }
        Assert.InRange(changeCount, 0, 4);
    }

    /// <summary>
    /// Escape opens the menu while the fire key is held. While the menu is open, T and 2 must not send a team message. Once it is closed,
    /// the weapons fire again.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [Trait("Category", "Slow")]
    public void Battle_menu_blocks_weapons_and_team_messages(bool isFiringWithMouse)
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var (game, stats) = (GameHost.Current!, GameStats.Instance.GetMyPlayerStats());
        world.Advance(1);
        HoldFire();
        world.Advance(3);
        Assert.InRange(stats.Shots, 1, 100);

        world.PressKey(Key.Escape);
        world.Advance(0.2);
        var shots = stats.Shots;
        Assert.True(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.PressKey(Key.T);
        world.PressKey(Key.Digit2);
        world.Advance(3);
        Assert.Equal(shots, stats.Shots);
        world.PressKey(Key.Escape);
        Assert.False(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Advance(4);
        Assert.True(stats.Shots > shots);
        var messageLabels = ChatBoardManager.Instance!.chatMessages;
        Assert.DoesNotContain(messageLabels, static label => label.Text.Contains("Attack!", StringComparison.Ordinal));

        if (isFiringWithMouse) game.ReleasePointer();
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
            if (isFiringWithMouse) game.PressPointer();
            else game.Press(Key.Space);
        }
    }

    [Fact]
    public void Battle_menu_shows_credits_and_frame_rate_and_returns_control()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        world.Game.Tap(UiText.Credits.Name);
        world.Advance(0.5);
        Assert.True(Scenes.Find("WindowCredits")!.IsLive);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        Assert.False(Scenes.Find("WindowCredits") is { IsLive: true });
        Assert.True(RoomBattle.Battle.IsActiveWindowGameMenu());
        world.Game.Tap("Version");
        world.Game.Tap("Version");
        Assert.True(GameGuiManager.Instance!.FrameRate.Node.IsLive);
        world.PressKey(Key.Escape);
        world.Advance(1);
        Assert.True(RoomBattle.Battle.PlayerControls.AreEnabled);
    }

    [Fact]
    public void Kill_announcement_is_muted_only_for_the_last_enemy()
    {
        using var battlefield = new Battlefield(hasScreen: true);
        var (ownVehicle, firstEnemy, secondEnemy) = (battlefield.AddVehicle(Tanks.Mosquito), AddEnemy(520), AddEnemy(540));
        battlefield.BeginBattle(ownVehicle, firstEnemy, secondEnemy);
        AssertMuted(false, firstEnemy);
        AssertMuted(true, secondEnemy);
        var thirdEnemy = AddEnemy(560);
        battlefield.BeginBattle(thirdEnemy);
        AssertMuted(true, thirdEnemy);

        VehicleController AddEnemy(float x) => battlefield.AddVehicle(Tanks.Bertha, x, isMine: false, isTeamA: false);

        void AssertMuted(bool isMuted, VehicleController enemy)
        {
            Assert.False(GameGuiManager.IsMuteVoiceEnemyDestroy);
            enemy.MaxHP = 100;
            battlefield.Battle.Damage.Hit(enemy.Node, 100, ownVehicle.Node);
            Assert.Equal(isMuted, GameGuiManager.IsMuteVoiceEnemyDestroy);
        }
    }

    /// <summary>
    /// The large bar shows how much of the enemy base the player has captured. The small one shows how much of their own base is lost.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0.75f, "25%", "75%")]
    [InlineData(0.75f, 0.5f, "50%", "25%")]
    public void Capture_percentage_belongs_to_the_base_named_in_the_text(
        float ownBaseValue, float enemyBaseValue, string largeBarText, string smallBarText)
    {
        using var battlefield = new Battlefield(hasScreen: true);
        var bars = GameGuiManager.Instance!.BaseProgressBars;
        bars.ShowAttack(isEnemyBase: false, isAttacked: true);
        bars.ShowAttack(isEnemyBase: true, isAttacked: true);
        bars.ShowProgress(isEnemyBase: false, ownBaseValue);
        bars.ShowProgress(isEnemyBase: true, enemyBaseValue);
        Assert.Equal((largeBarText, smallBarText), (bars.Large.PercentLabel!.Text, bars.Small.PercentLabel!.Text));
    }

    [Fact]
    public void Fire_button_is_ready_as_soon_as_one_weapon_is()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        Battlefield.EquipWeapons(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        battlefield.Battle.PlayerControls.EnableAndReleaseVehicle();
        GameGuiManager.Instance!.GunSights.ShowNormalSight();
        var readyWeapon = new WeaponPoint { WeaponType = WeaponType.light, Weapon = new Weapon() };
        var cooldownRing = GameGuiManager.Instance.ControlPanel.fireBtnCtr.GunGauge;
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(0.2);
        ownVehicle.Weapons.StopFire();
        Assert.InRange(cooldownRing.Fill, 0, 0.9f);
        ownVehicle.Weapons.Mounts = [readyWeapon, .. ownVehicle.Weapons.Mounts];
        battlefield.Advance(0.1);
        Assert.Equal(1, cooldownRing.Fill);
    }

    [Fact]
    [Trait("Category", "Slow")]
    public void Base_attack_warning_ends_if_the_enemy_left_during_a_disconnect()
    {
        using var world = new RoomBattle(map: AppConstant.SceneGames[3]);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var basePosition = CtfManager.Instance!.Bases.Single(static teamBase => !teamBase.IsEnemy).Node.Position;
        var progressBar = GameGuiManager.Instance!.BaseProgressBars.Small;
        var enemy = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        var startPosition = enemy.Node.Position;
        KeepEnemyInBaseUntil(() => progressBar.IsVisible && progressBar.StatusLabel!.Text == UiText.OurBaseAttacked);
        world.CutConnection();
        KeepEnemyInBaseUntil(static () => GameNetManager.Instance!.IsReconnecting);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 10);
        RoomBattle.Battle.Vehicles.FindByPlayerId(enemy.PlayerId)!.Node.Position = startPosition;
        Assert.False(progressBar.IsVisible);
        world.Advance(5);
        Assert.NotEqual(UiText.OurBaseAttacked, progressBar.StatusLabel!.Text);

        void KeepEnemyInBaseUntil(Func<bool> condition) => world.AdvanceUntil(
            () =>
            {
                enemy.Node.Position = basePosition + Vector3.UnitY;
                return condition();
            },
            maxSeconds: 10);
    }

    [Fact]
    public void New_message_is_shown_for_its_full_time_after_the_board_was_cleared()
    {
        using var battlefield = new Battlefield(hasScreen: true);
        var board = ChatBoardManager.Instance!;
        board.AddText("old", "FFFFFFFF", hasSound: false);
        battlefield.Advance(3);
        board.ClearMessagesOnBoard();
        board.AddText("new", "FFFFFFFF", hasSound: false);
        battlefield.Advance(4);
        Assert.Contains("new", board.chatMessages[0].Text, StringComparison.Ordinal);
        battlefield.Advance(2);
        Assert.Equal("", board.chatMessages[0].Text);
    }

    [Fact]
    public void Damage_part_of_the_health_bar_stays_short_under_steady_fire()
    {
        using var battlefield = new Battlefield(hasScreen: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        ownVehicle.MaxHP = ownVehicle.CurrentHP = 1000;
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        var healthBar = Scenes.Find("Status")!.Get<OwnVehiclePanel>()!.HealthBar;
        for (var hit = 0; hit < 20; hit++)
        {
            ownVehicle.CurrentHP -= 40;
            battlefield.Advance(0.3);
            Assert.InRange(healthBar.LostHitPoints.FillFraction - healthBar.Left.FillFraction, 0, 0.15f);
        }
    }
}
