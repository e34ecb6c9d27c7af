using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AimHelpTests
{
    [Theory]
    [InlineData(0, 8, false, false)] // aim assist is off
    [InlineData(1, 8, false, true)] // only vertical aim assist
    [InlineData(2, 8, true, true)] // full aim assist
    [InlineData(1, 25, false, false)] // the enemy is too far from the crosshair
    [InlineData(2, 25, false, false)]
    public void Aim_assist_turns_the_camera_to_an_enemy_near_the_crosshair(
        int help, float degreesBeside, bool turnsAside, bool turnsUp)
    {
        using var field = new Battlefield(hasView: true);
        UserSettings.Instance.AutomaticGunSight = help;
        var own = field.AddVehicle(Tanks.Mosquito);
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degreesBeside));
        var enemy = field.AddVehicle(Tanks.Bertha, 500 + sine * 80, 150 + cosine * 80, isMine: false, isTeamA: false);
        var view = field.PlayerView;
        view.Node.LocalAngles = new(4, 0, 0); // the camera starts a little too low
        field.Begin(own, enemy);
        field.FollowWithCamera(own);
        field.Advance(3);
        var wanted = enemy.TargetLockPoint!.Position - view.Node.Position;
        var now = view.Node.Forward;
        var beside = Rotations.DegreesBetween(wanted with { Y = 0 }, now with { Y = 0 });
        var wantedPitch = Rotations.ToAngles(Rotations.LookAlong(wanted, Vector3.UnitY)).X;
        var above = MathF.Abs(MathUtils.ClampAngleWithin180(wantedPitch - view.Node.Angles.X));
        Assert.Equal(turnsAside, beside < 1);
        Assert.Equal(turnsUp, above < 0.5f);
        Assert.Equal(turnsUp, view.IsAutoAim);
    }

    /// <summary>An enemy drives across the view, and the player aims at it with an unsteady hand.</summary>
    [Fact]
    public void Aim_assist_at_least_doubles_the_hits_of_an_unsteady_player()
    {
        var (alone, helped) = (Hits(AutoAimSwitcher.Off), Hits(AutoAimSwitcher.HeightOnly));
        Assert.True(helped >= 2 * alone && helped >= 12,
            $"{alone} of 20 shots hit without help, {helped} with it");

        static int Hits(int help)
        {
            using var field = new Battlefield(hasView: true);
            Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
            UserSettings.Instance.AutomaticGunSight = help;
            var own = field.AddVehicle(Tanks.Mosquito);
            var enemy = field.AddVehicle(Tanks.Bertha, 460, 220, isMine: false, isTeamA: false);
            field.Begin(own, enemy);
            field.FollowWithCamera(own);
            Battlefield.Arm(own, shotsPerMinute: 60);
            enemy.MaxHP = 100000;
            enemy.CurrentHP = 100000;
            enemy.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));
            enemy.Ricochet = 0;

            var (hits, before) = (0, enemy.CurrentHP);
            own.Fire();
            for (var frame = 0; frame < 20 / Battlefield.Step; frame++)
            {
                var time = frame * (float)Battlefield.Step;
                var side = MathF.Sign(MathF.Cos(time * MathF.PI / 10));
                enemy.Node.Position += enemy.Node.Forward * (8 * side * (float)Battlefield.Step);
                var eye = field.PlayerView.Node;
                var now = Rotations.ToAngles(eye.Rotation);
                var wanted = Rotations.ToAngles(Rotations.LookAlong(enemy.LockPosition - eye.Position, Vector3.UnitY));
                wanted += new Vector3(0.8f * MathF.Sin(time * 2.1f), 1.6f * MathF.Sin(time * 1.3f), 0);
                var aside = MathUtils.ClampAngleWithin180(wanted.Y - now.Y);
                var up = MathUtils.ClampAngleWithin180(now.X - wanted.X);
                field.PlayerView.UpdateCameraPositionByAutoAim(aside, up);
                field.Advance(Battlefield.Step);
                if (enemy.CurrentHP < before) hits++;
                before = enemy.CurrentHP;
            }
            return hits;
        }
    }

    [Fact]
    public void Aim_assist_can_be_toggled_with_a_key()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
        UserSettings.Instance.AutomaticGunSight = AutoAimSwitcher.Full; // the value stored in older profiles
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var view = field.PlayerView;
        field.Begin(own, enemy);
        field.FollowWithCamera(own);
        Assert.Equal((true, enemy), LookBeside());
        PressSwitch();
        Assert.Equal((false, null), LookBeside());
        Assert.Equal(AutoAimSwitcher.Off, UserSettings.Instance.AutomaticGunSight);
        PressSwitch();
        Assert.Equal((true, enemy), LookBeside());

        void PressSwitch()
        {
            field.SetKey(Key.H, isDown: true);
            field.Advance(Battlefield.Step);
            field.SetKey(Key.H, isDown: false);
            field.Advance(Battlefield.Step);
            Assert.Equal(UserSettings.Instance.AutomaticGunSight != AutoAimSwitcher.Off, own.AssistedTarget != null);
        }

        (bool IsHelped, VehicleController? Enemy) LookBeside()
        {
            view.ActivateSniperCamera(enemy.LockPosition + new Vector3(2.4f, 0, 0));
            field.Advance(1);
            return (own.AssistedTarget != null, view.SelectedAssistedAimTank);
        }
    }

    [Theory]
    [InlineData(1)] // the menu opens before the hint about the aim assist button
    [InlineData(4.7)] // the menu opens while the aim assist button blinks
    public void Aim_assist_button_works_by_touch_and_stops_blinking_even_after_opening_the_menu(double opens)
    {
        using var world = new RoomBattle(isTouch: true);
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Advance(opens);
        world.Press(Key.Escape);
        world.Advance(0.5);
        world.Press(Key.Escape);
        world.Advance(7);
        var light = Scenes.Find("AimHelp")!.Find("Icons")!.Get<Fade>()!;
        for (var frame = 0; frame < 10; frame++)
        {
            world.Advance(0.05);
            Assert.Equal(1, light.Opacity);
        }
        var before = UserSettings.Instance.AutomaticGunSight;
        world.Game.Tap("AimHelp");
        Assert.NotEqual(before, UserSettings.Instance.AutomaticGunSight);
    }

    [Theory]
    [InlineData(AutoAimSwitcher.HeightOnly, 10)]
    [InlineData(AutoAimSwitcher.Off, 8)] // without aim assist, the ring around the target is as small as all others
    public void Target_ring_surrounds_the_assisted_target_and_stays_on_a_locked_one(int help, int width)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        Scenes.Root.Add(new Node("Help") { new AssistedAimingController() });
        UserSettings.Instance.AutomaticGunSight = help;
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Hawker, 500, 250, isMine: false, isTeamA: false);
        var other = field.AddVehicle(Tanks.Hawker, 560, 230, isMine: false, isTeamA: false);
        field.Begin(own, enemy, other);
        field.Battle.SetupMyTank(own);
        var ring = GameGuiManager.Instance!.gameHudController.assistedStaticAiming!;
        var radius = enemy.AssistedAimingTrigger!.ColliderSize(distance: 100, own.viewRange);
        Look(enemy);
        Assert.Equal([width * radius, 8 * radius], Sides(), Nearly);
        field.Battle.ActivateSniper();
        Look(enemy);
        Assert.Equal([3 * width * radius, 24 * radius], Sides(), Nearly);
        field.Battle.DeactivateSniper();

        field.SetKey(Key.R, isDown: true);
        Look(other);
        Assert.Equal((enemy, true), (field.PlayerView.NearestTank, ring.Turning.IsOn));
        field.Battle.HitTankByHP(enemy.Node, 99999, own.Node);
        Look(other);
        Assert.Equal((other, help != AutoAimSwitcher.Off), (field.PlayerView.NearestTank, ring.Turning.IsOn));
        other.Node.Position = own.Node.Position + new Vector3(0, 0, 4.9f); // too close for a target ring
        field.Advance(0.5);
        Assert.False(ring.Turning.IsOn);

        void Look(VehicleController at)
        {
            field.PlayerView.ActivateSniperCamera(at.LockPosition);
            field.Advance(2);
        }

        IEnumerable<float> Sides()
        {
            var signs = new List<AssistedAimingStaticIndicator>();
            ring.Node.GetBelow(signs);
            return signs.Where(static sign => sign.Turning.IsOn).Select(static sign => sign.Turning.Area.Size.X);
        }

        static bool Nearly(float a, float b) => MathF.Abs(a - b) <= 1;
    }

    [Fact]
    public void Vehicle_under_the_crosshair_is_outlined_until_the_aim_moves_away()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var friend = field.AddVehicle(Tanks.Reaper, 470, 200, isMine: false);
        var enemy = field.AddVehicle(Tanks.Bertha, 530, 200, isMine: false, isTeamA: false);
        var view = field.PlayerView;
        field.Begin(own, friend, enemy);
        field.FollowWithCamera(own);
        foreach (var (seen, other, material) in new[]
        {
            (friend, enemy, "Materials/TankFriendOutlined"),
            (enemy, friend, "Materials/TankEnemyOutlined"),
        })
        {
            Look(seen.TargetLockPoint!.Position);
            Assert.Equal([Library.Find<Material>(material)!], Lines(seen));
            Assert.Empty(Lines(other));
            Assert.Equal((true, false, seen),
                (seen.IsTankOutlined(), other.IsTankOutlined(), view.TankToHealtProgressbar));
        }
        Look(own.Node.Position + new Vector3(0, 60, 60)); // the player looks at the sky
        Assert.Empty(Lines(enemy));
        Assert.Null(view.TankToHealtProgressbar);

        Look(enemy.TargetLockPoint!.Position);
        own.rocketLocking!.lockState = LockState.locked;
        own.rocketLocking.locketVehicle = enemy;
        field.Battle.GameOverFromPropsChange(GameResultEnum.Draw);
        field.Advance(1);
        Assert.Empty(Lines(enemy));
        Assert.Equal(LockState.unlock, own.rocketLocking.lockState);

        void Look(Vector3 point)
        {
            view.ActivateSniperCamera(point);
            field.Advance(2);
        }

        static IEnumerable<Material> Lines(VehicleController vehicle) => vehicle.lod0_tank!.Get<Model>()!.Materials
            .Where(static material => material.Kind == MaterialKind.Outline);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Outline_and_health_bar_do_not_flicker_when_the_aim_slips_off_briefly(bool isThenOnWreck)
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, 500, 200, isMine: false, isTeamA: false);
        var wreck = field.AddVehicle(Tanks.Bertha, 560, 200, isMine: false, isTeamA: false);
        field.Begin(own, enemy, wreck);
        field.Battle.HitTankByMine(wreck, wreck.CurrentHP);
        field.FollowWithCamera(own);
        field.PlayerView.ActivateSniperCamera(enemy.LockPosition);
        field.Advance(2);
        var place = enemy.Node.Position;
        enemy.Node.Position += new Vector3(30, 0, 0);
        if (isThenOnWreck) wreck.Node.Position = place;
        field.Advance(0.1);
        Assert.Equal((true, enemy), (enemy.IsTankOutlined(), field.PlayerView.TankToHealtProgressbar));
        field.Advance(0.3);
        Assert.Equal((false, null), (enemy.IsTankOutlined(), field.PlayerView.TankToHealtProgressbar));
    }
}
