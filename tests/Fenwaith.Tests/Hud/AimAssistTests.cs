using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AimAssistTests
{
    [Theory]
    [InlineData(AimAssistMode.Off, 8, false, false)]
    [InlineData(AimAssistMode.VerticalOnly, 8, false, true)]
    [InlineData(AimAssistMode.Full, 8, true, true)]
    [InlineData(AimAssistMode.VerticalOnly, 25, false, false)] // the enemy is too far from the crosshair
    [InlineData(AimAssistMode.Full, 25, false, false)]
    public void Aim_assist_turns_the_camera_to_an_enemy_near_the_crosshair(
        AimAssistMode mode, float degreesFromCrosshair, bool shouldTurnSideways, bool shouldTurnUp)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        UserSettings.Instance.Options.AimAssist = mode;
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degreesFromCrosshair));
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500 + sin * 80, 150 + cos * 80, isMine: false, isTeamA: false);
        var playerCamera = battlefield.PlayerCamera;
        playerCamera.Node.LocalAngles = new(4, 0, 0); // the camera starts a little too low
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.Advance(3);
        var targetDirection = enemy.TargetLockPoint!.Position - playerCamera.Node.Position;
        var cameraDirection = playerCamera.Node.Forward;
        var horizontalError = Rotations.DegreesBetween(targetDirection with { Y = 0 }, cameraDirection with { Y = 0 });
        var targetPitch = Rotations.ToAngles(Rotations.LookAlong(targetDirection, Vector3.UnitY)).X;
        var verticalError = MathF.Abs(Angles.ToSigned(targetPitch - playerCamera.Node.Angles.X));
        Assert.Equal(shouldTurnSideways, horizontalError < 1);
        Assert.Equal(shouldTurnUp, verticalError < 0.5f);
        Assert.Equal(shouldTurnUp, playerCamera.Targets.IsCameraAssisted);
    }

    /// <summary>An enemy drives across the view, and the player aims at it with an unsteady hand.</summary>
    [Fact]
    public void Aim_assist_at_least_doubles_the_hits_of_an_unsteady_player()
    {
        var (hitsWithoutAssist, hitsWithAssist) = (CountHits(AimAssistMode.Off), CountHits(AimAssistMode.VerticalOnly));
        Assert.True(hitsWithAssist >= 2 * hitsWithoutAssist && hitsWithAssist >= 12,
            $"{hitsWithoutAssist} of 20 shots hit without help, {hitsWithAssist} with it");

        static int CountHits(AimAssistMode mode)
        {
            using var battlefield = new Battlefield(hasPlayerCamera: true);
            Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
            UserSettings.Instance.Options.AimAssist = mode;
            var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
            var enemy = battlefield.AddVehicle(Tanks.Bertha, 460, 220, isMine: false, isTeamA: false);
            battlefield.BeginBattle(ownVehicle, enemy);
            battlefield.FollowWithCamera(ownVehicle);
            Battlefield.EquipWeapons(ownVehicle, shotsPerMinute: 60);
            enemy.MaxHP = 100000;
            enemy.CurrentHP = 100000;
            enemy.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
            enemy.Stats.RicochetChance = 0;

            var (hits, previousHP) = (0, enemy.CurrentHP);
            ownVehicle.Weapons.FireGuns();
            for (var frame = 0; frame < 20 / Battlefield.StepSeconds; frame++)
            {
                var time = frame * (float)Battlefield.StepSeconds;
                var direction = MathF.Sign(MathF.Cos(time * MathF.PI / 10));
                enemy.Node.Position += enemy.Node.Forward * (8 * direction * (float)Battlefield.StepSeconds);
                var camera = battlefield.PlayerCamera.Node;
                var cameraAngles = Rotations.ToAngles(camera.Rotation);
                var aimAngles = Rotations.ToAngles(Rotations.LookAlong(enemy.LockPosition - camera.Position, Vector3.UnitY));
                aimAngles += new Vector3(0.8f * MathF.Sin(time * 2.1f), 1.6f * MathF.Sin(time * 1.3f), 0);
                var degreesRight = Angles.ToSigned(aimAngles.Y - cameraAngles.Y);
                var degreesUp = Angles.ToSigned(cameraAngles.X - aimAngles.X);
                battlefield.PlayerCamera.UpdateCameraPositionByAutoAim(degreesRight, degreesUp);
                battlefield.Advance(Battlefield.StepSeconds);
                if (enemy.CurrentHP < previousHP) hits++;
                previousHP = enemy.CurrentHP;
            }
            return hits;
        }
    }

    [Fact]
    public void Aim_assist_can_be_toggled_with_a_key()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
        UserSettings.Instance.Options.AimAssist = AimAssistMode.Full; // older profiles contain this value
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var playerCamera = battlefield.PlayerCamera;
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        Assert.Equal((true, enemy), AimBesideEnemy());
        PressAimAssistKey();
        Assert.Equal((false, null), AimBesideEnemy());
        Assert.Equal(AimAssistMode.Off, UserSettings.Instance.Options.AimAssist);
        PressAimAssistKey();
        Assert.Equal((true, enemy), AimBesideEnemy());

        void PressAimAssistKey()
        {
            battlefield.SetKey(Key.H, isDown: true);
            battlefield.Advance(Battlefield.StepSeconds);
            battlefield.SetKey(Key.H, isDown: false);
            battlefield.Advance(Battlefield.StepSeconds);
            var isOn = UserSettings.Instance.Options.AimAssist != AimAssistMode.Off;
            Assert.Equal(isOn, ownVehicle.Aiming.Player.Assist.AimedTarget != null);
        }

        (bool IsAssisted, VehicleController? Enemy) AimBesideEnemy()
        {
            playerCamera.OpenSniperView(enemy.LockPosition + new Vector3(2.4f, 0, 0));
            battlefield.Advance(1);
            return (ownVehicle.Aiming.Player.Assist.AimedTarget != null, playerCamera.Targets.AssistedEnemy);
        }
    }

    [Theory]
    [InlineData(1)] // the menu opens before the hint about the aim assist button
    [InlineData(4.7)] // the menu opens while the aim assist button blinks
    public void Aim_assist_button_works_by_touch_and_stops_blinking_even_after_opening_the_menu(double menuOpenTime)
    {
        using var world = new RoomBattle(isTouch: true);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.Advance(menuOpenTime);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        world.PressKey(Key.Escape);
        world.Advance(7);
        var iconFade = Scenes.Find("AimHelp")!.Find("Icons")!.Get<Fade>()!;
        for (var frame = 0; frame < 10; frame++)
        {
            world.Advance(0.05);
            Assert.Equal(1, iconFade.Opacity);
        }
        var previousMode = UserSettings.Instance.Options.AimAssist;
        world.Game.Tap("AimHelp");
        Assert.NotEqual(previousMode, UserSettings.Instance.Options.AimAssist);
    }

    [Theory]
    [InlineData(AimAssistMode.VerticalOnly, 10)]
    [InlineData(AimAssistMode.Off, 8)] // without aim assist, the ring around the target isn't enlarged
    public void Target_ring_surrounds_the_assisted_target_and_stays_on_a_locked_one(AimAssistMode mode, int ringSize)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
        UserSettings.Instance.Options.AimAssist = mode;
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Hawker, 500, 250, isMine: false, isTeamA: false);
        var otherEnemy = battlefield.AddVehicle(Tanks.Hawker, 560, 230, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy, otherEnemy);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        var targetRing = GameGuiManager.Instance!.ControlPanel.assistedStaticAiming;
        var radius = enemy.AimingTrigger!.GetMarkerSize(distance: 100, ownVehicle.Stats.ViewRange);
        LookAt(enemy);
        Assert.Equal([ringSize * radius, 8 * radius], GetRingSizes(), AreNearlyEqual);
        battlefield.Battle.View.ActivateSniper();
        LookAt(enemy);
        Assert.Equal([3 * ringSize * radius, 24 * radius], GetRingSizes(), AreNearlyEqual);
        battlefield.Battle.View.DeactivateSniper();

        battlefield.SetKey(Key.R, isDown: true);
        LookAt(otherEnemy);
        Assert.Equal((enemy, true), (battlefield.PlayerCamera.Targets.LockableEnemy, targetRing.Marker.IsOn));
        battlefield.Battle.Damage.Hit(enemy.Node, 99999, ownVehicle.Node);
        LookAt(otherEnemy);
        Assert.Equal((otherEnemy, mode != AimAssistMode.Off), (battlefield.PlayerCamera.Targets.LockableEnemy, targetRing.Marker.IsOn));
        otherEnemy.Node.Position = ownVehicle.Node.Position + new Vector3(0, 0, 4.9f); // the enemy is too close to have a target ring
        battlefield.Advance(0.5);
        Assert.False(targetRing.Marker.IsOn);

        void LookAt(VehicleController vehicle)
        {
            battlefield.PlayerCamera.OpenSniperView(vehicle.LockPosition);
            battlefield.Advance(2);
        }

        IEnumerable<float> GetRingSizes()
        {
            var indicators = new List<EnemyMarker>();
            targetRing.Node.GetBelow(indicators);
            return indicators.Where(static indicator => indicator.Marker.IsOn).Select(static indicator => indicator.Marker.Area.Size.X);
        }

        static bool AreNearlyEqual(float a, float b) => MathF.Abs(a - b) <= 1;
    }

    [Fact]
    public void Vehicle_under_the_crosshair_is_outlined_until_the_aim_moves_away()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friend = battlefield.AddVehicle(Tanks.Reaper, 470, 200, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 530, 200, isMine: false, isTeamA: false);
        var playerCamera = battlefield.PlayerCamera;
        battlefield.BeginBattle(ownVehicle, friend, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        foreach (var (aimedVehicle, otherVehicle, material) in new[]
        {
            (friend, enemy, "Materials/TankFriendOutlined"),
            (enemy, friend, "Materials/TankEnemyOutlined"),
        })
        {
            LookAt(aimedVehicle.TargetLockPoint!.Position);
            Assert.Equal([Library.Find<Material>(material)!], GetOutlines(aimedVehicle));
            Assert.Empty(GetOutlines(otherVehicle));
            Assert.Equal((true, false, aimedVehicle),
                (aimedVehicle.IsOutlined, otherVehicle.IsOutlined, playerCamera.Targets.OutlinedVehicle));
        }
        LookAt(ownVehicle.Node.Position + new Vector3(0, 60, 60)); // the player looks at the sky
        Assert.Empty(GetOutlines(enemy));
        Assert.Null(playerCamera.Targets.OutlinedVehicle);

        LookAt(enemy.TargetLockPoint!.Position);
        ownVehicle.rocketLocking!.SetLock(LockState.locked, enemy);
        battlefield.Battle.End.Finish(GameResultEnum.Draw);
        battlefield.Advance(1);
        Assert.Empty(GetOutlines(enemy));
        Assert.Equal(LockState.unlock, ownVehicle.rocketLocking.lockState);

        void LookAt(Vector3 point)
        {
            playerCamera.OpenSniperView(point);
            battlefield.Advance(2);
        }

        static IEnumerable<Material> GetOutlines(VehicleController vehicle) => vehicle.IntactModel!.Get<Model>()!.Materials
            .Where(static material => material.Kind == MaterialKind.Outline);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Outline_and_health_bar_do_not_flicker_when_the_aim_slips_off_briefly(bool isWreckUnderCrosshair)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var wreck = battlefield.AddVehicle(Tanks.Bertha, 560, 200, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy, wreck);
        battlefield.Battle.Damage.HitByHazard(wreck, wreck.CurrentHP, DamageKind.Mine);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.PlayerCamera.OpenSniperView(enemy.LockPosition);
        battlefield.Advance(2);
        var enemyPosition = enemy.Node.Position;
        enemy.Node.Position += new Vector3(30, 0, 0);
        if (isWreckUnderCrosshair) wreck.Node.Position = enemyPosition;
        battlefield.Advance(0.1);
        Assert.Equal((true, enemy), (enemy.IsOutlined, battlefield.PlayerCamera.Targets.OutlinedVehicle));
        battlefield.Advance(0.3);
        Assert.Equal((false, null), (enemy.IsOutlined, battlefield.PlayerCamera.Targets.OutlinedVehicle));
    }
}
