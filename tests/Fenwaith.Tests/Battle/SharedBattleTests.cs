using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Two complete games in one room. Each player drives a vehicle, and sees the other player's vehicle as a remote one.</summary>
[Trait("Category", "Slow")]
public sealed class SharedBattleTests
{
    [Theory]
    [InlineData(0, 0.02)]
    [InlineData(0.1, 0.08)]
    public void Players_see_each_other_in_the_right_positions_during_a_battle(double loss, double delay)
    {
        using var duel = new Match([10101, 10101], loss, delay);
        var (ann, bob) = (duel[0], duel[1]);
        ann.Do(PressKey, "W");
        bob.Do(PressKey, "S");
        bob.Do(PressKey, "A");
        for (var second = 0; second < 6; second++)
        {
            duel.Advance(1);
            duel.AssertSameVehicles(metres: second < 2 ? 3 : 1, degrees: 25);
        }
        ann.Do(ReleaseKey, "W");
        bob.Do(ReleaseKey, "S");
        bob.Do(ReleaseKey, "A");
        duel.Advance(3);
        duel.AssertSameVehicles(metres: 0.3f, degrees: 1);

        ann.Do(Attack);
        for (var second = 0; second < 60 && !ann.Ask(IsOver); second++)
        {
            duel.Advance(1);
            if (second % 5 == 4)
            {
                ann.Do(HoldFire);
                duel.Advance(0.6);
                duel.AssertSameVehicles(metres: 0.3f, degrees: 1);
                ann.Do(Attack);
            }
        }
        duel.Advance(2);
        duel.AssertSameVehicles(metres: 1, degrees: 1);
        Assert.Equal(("Victory 1", "Defeat 0"), (ann.Ask(Result), bob.Ask(Result)));
    }

    [Theory]
    [InlineData(10102, 10104)] // a vehicle on wheels and a walking robot
    [InlineData(10103, 10106)] // a robot on wheels and one on balls
    [InlineData(10105, 10103)] // a flyer and a robot on wheels
    public void Remote_vehicles_of_every_kind_are_shown_where_they_really_are(int anns, int bobs)
    {
        using var duel = new Match([anns, bobs], loss: 0.05, delay: 0.05);
        foreach (var key in new[] { "W", "D" })
        {
            duel[0].Do(PressKey, key);
            duel[1].Do(PressKey, key);
        }
        for (var second = 0; second < 4; second++)
        {
            duel.Advance(1);
            duel.AssertSameVehicles(metres: 3, degrees: 35);
        }
        foreach (var key in new[] { "W", "D" })
        {
            duel[0].Do(ReleaseKey, key);
            duel[1].Do(ReleaseKey, key);
        }
        duel.Advance(4);
        duel.AssertSameVehicles(metres: 0.3f, degrees: 1);
        // Bots rely on the speed that remote vehicles show.
        Assert.Equal((true, true), (duel[0].Ask(StandsTheOther), duel[1].Ask(StandsTheOther)));

        static bool StandsTheOther() => Battle.GetEnemyLiveTank()[0].CurrentSpeed < 1;
    }

    [Theory]
    [InlineData(10102)]
    [InlineData(10103)]
    [InlineData(10105)]
    public void Remote_vehicle_raises_dust_while_it_drives_in_view(int vehicle)
    {
        using var duel = new Match([vehicle, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(3);
        Assert.True(duel[1].Ask(IsDusty));
        duel[1].Do(HideVehicles);
        Assert.False(duel[1].Ask(IsDusty));
        duel.Advance(2);
        Assert.True(duel[1].Ask(IsDusty));
        duel[0].Do(ReleaseKey, "W");
        duel.Advance(4);
        Assert.False(duel[1].Ask(IsDusty));

        static bool IsDusty() => Battle.GetAllTankControllers()
            .Any(static tank => tank.Node.Find("Dust")?.Get<Emitter>() is { IsLive: true, IsEmitting: true });

        static void HideVehicles() => Battle.GetAllTankControllers().ForEach(static tank => tank.StopCullingAndHideLod());
    }

    [Fact]
    public void Gun_of_a_remote_vehicle_stays_on_target_while_the_vehicle_turns()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(PressKey, "D");
        duel.Advance(1);
        for (var i = 0; i < 10; i++)
        {
            duel.Advance(0.2);
            Assert.InRange(MathF.Abs(MathF.IEEERemainder(duel[0].Ask(AnnsAim) - duel[1].Ask(AnnsAim), 360)), 0, 8);
        }

        static float AnnsAim() => Battle.GetTankControllerByPlayerId(1)!.GetJointGunBarrel()!.Angles.Y;
    }

    [Fact]
    public void Wheels_of_a_remote_vehicle_turn_at_its_speed()
    {
        const float frame = 1 / 60f;
        using var duel = new Match([10101, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(6);
        var before = duel[1].Ask(WheelAngle);
        duel.Advance(frame);
        Assert.Equal(duel[1].Ask(DegreesASecond) * frame, (duel[1].Ask(WheelAngle) - before + 360) % 360, tolerance: 3f);

        static Node Tank() => Battle.GetEnemyLiveTank()[0].Node;

        static float WheelAngle()
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, Tank().Find("Wheel1")!.LocalRotation);
            return float.RadiansToDegrees(MathF.Atan2(-ahead.Y, ahead.Z));
        }

        static float DegreesASecond()
        {
            var metresASecond = Battle.GetEnemyLiveTank()[0].CurrentSpeed / 3.6f;
            return float.RadiansToDegrees(metresASecond / Tank().Find("Wheel")!.Get<Wheel>()!.Radius);
        }
    }

    [Fact]
    public void Front_wheels_of_a_remote_half_track_steer_and_roll()
    {
        using var duel = new Match([10301, 10101]);
        duel[0].Do(PressKey, "W");
        duel[0].Do(PressKey, "D");
        duel.Advance(2);
        Assert.InRange(duel[1].Ask(Steered), 20, 26);
        var rolled = duel[1].Ask(Rolled);
        duel.Advance(0.1);
        Assert.NotEqual(rolled, duel[1].Ask(Rolled), tolerance: 0.05f);
        duel[0].Do(ReleaseKey, "D");
        duel.Advance(1);
        Assert.Equal(0, duel[1].Ask(Steered), tolerance: 0.5f);

        static float Steered()
        {
            var axle = Vector3.Transform(Vector3.UnitX, FrontWheel().LocalRotation);
            return float.RadiansToDegrees(MathF.Asin(-axle.Z));
        }

        static float Rolled() => Vector3.Transform(Vector3.UnitY, FrontWheel().LocalRotation).Y;
        static Node FrontWheel() => Battle.GetEnemyLiveTank()[0].Node.Get<PlayerFirstWheelController>()!.firstLeftWheel;
    }

    [Fact]
    public void Smoke_and_shield_do_not_reveal_a_hidden_vehicle()
    {
        using var duel = new Match([10101, 10101]);
        duel[1].Do(HitEnemies, 500);
        duel.Advance(1);
        duel[0].Do(RaiseShield);
        duel.Advance(0.5);
        Assert.Equal((true, true), duel[1].Ask(Signs));
        duel[1].Do(Hide);
        duel.Advance(0.1);
        Assert.Equal((false, false), duel[1].Ask(Signs));

        static void Hide() => Battle.GetEnemyLiveTank()[0].StopCullingAndHideLod();
        static (bool HasSmoke, bool HasShield) Signs()
        {
            var enemy = Battle.GetEnemyLiveTank()[0];
            return (enemy.criticalHP_Emmiter!.IsLive, enemy.Shield!.Get<ShieldController>()!.renderer!.IsLive);
        }
    }

    [Fact]
    public void Shield_raised_a_second_time_is_active_for_all_players_despite_a_late_update()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(RaiseShield);
        duel.AdvanceWithLagSpike(0.5);
        duel.Advance(2.6);
        duel[0].Do(RaiseShield);
        duel.Advance(0.3);
        Assert.Equal([true, true], duel.Ask(IsAnnShielded)); // Bob used to see no shield, and could hit Ann

        static bool IsAnnShielded() => Battle.GetTankControllerByPlayerId(1)!.ShieldActivated();
    }

    private static void RaiseShield() => Own.ActivateMyShield();

    [Fact]
    public void Remote_vehicle_without_updates_keeps_moving_forward()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(4);
        duel.Loss = 0.98;
        var way = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            duel.Advance(0.1);
            way.Add(duel[1].Ask(EnemyZ));
        }
        Assert.Equal(way.Order(), way);
        Assert.True(way[^1] - way[0] > 3);
    }

    [Theory]
    [InlineData(1, 0.4, 0.5)] // some of the delayed updates are lost
    [InlineData(3, 0, 0.8)]
    public void Remote_vehicle_catches_up_quickly_after_delayed_updates(double seconds, double loss, double within)
    {
        using var duel = new Match([10105, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(3);
        for (var round = 0; round < 2; round++)
        {
            duel.Loss = loss;
            duel.AdvanceWithLagSpike(seconds);
            duel.Loss = 0;
            for (var passed = 0.1; passed < 6; passed += 0.1)
            {
                duel.Advance(0.1);
                Assert.InRange(duel[1].Ask(EnemyZ) - duel[0].Ask(OwnWay), passed < within ? -60 : -3, 3);
            }
        }

        static float OwnWay() => Own.Node.Position.Z;
    }

    [Fact]
    public void Remote_vehicles_are_in_the_right_positions_soon_after_a_long_freeze()
    {
        using var duel = new Match([10105, 10101]);
        duel[0].Do(PressKey, "W");
        duel[0].Do(PressKey, "D"); // drives in circles
        duel.Advance(40, asleep: 1);
        duel[0].Do(ReleaseKey, "D");
        duel.Advance(6, asleep: 1);
        duel[1].Step(46);
        duel.Advance(1);
        duel.AssertSameVehicles(metres: 3, degrees: 10);
    }

    [Fact]
    public void Vehicle_of_a_frozen_game_at_the_foot_of_a_hill_is_seen_on_the_ground()
    {
        using var duel = new Match([10101, 10101]);
        for (var i = 0; i < 2; i++) duel[i].Do(AddHill);
        duel[0].Do(GoUp);
        duel.Advance(2);
        duel[0].Do(PressKey, "W");
        duel.Until(0, IsNearlyDown, atMost: 10);
        duel.Advance(3, asleep: 0);
        Assert.Equal(5, duel[1].Ask(Height), tolerance: 0.3f); // the vehicle used to be 3 m underground, where it couldn't be hit
        Assert.Equal(0, duel[1].Ask(Speed)); // the engine used to sound as if at full speed

        static void AddHill() => TestObjects.Ground(static (_, z) => 5 + 0.4f * Math.Clamp(450 - z, 0, 60));
        static void GoUp() => Own.Node.Position += new Vector3(0, 21, -50);
        static bool IsNearlyDown() => Own.Node.Position.Z > 446;
        static float Height() => Battle.GetEnemyLiveTank()[0].Node.Position.Y;
        static float Speed() => Battle.GetEnemyLiveTank()[0].CurrentSpeed;
    }

    [Fact]
    public void Remote_vehicle_follows_the_ground_over_hills()
    {
        using var duel = new Match([10101, 10101]);
        for (var i = 0; i < 2; i++) duel[i].Do(AddHills);
        duel.Advance(2);
        duel[0].Do(PressKey, "W");
        for (var i = 0; i < 50; i++)
        {
            duel.Advance(0.1);
            Assert.InRange(duel[1].Ask(HeightAboveGround), -0.3f, 0.3f); // the vehicle used to be up to 0.8 m too high or too low
        }

        static void AddHills() => TestObjects.Ground(static (_, z) => 5 + 1.5f * MathF.Sin(MathF.Max(z - 450, 0) * MathF.Tau / 40));
        static float HeightAboveGround()
        {
            var place = Battle.GetEnemyLiveTank()[0].Node.Position;
            return place.Y - Terrain.Active!.HeightAt(place);
        }
    }

    /// <summary>
    /// The overshoot depends on the time between the last network update and the beginning of the turn, so the test averages over four such
    /// times.
    /// </summary>
    [Theory]
    [InlineData(10103, 0.3, 15)] // the vehicle used to turn 40 degrees too far
    [InlineData(10102, 0.6, 12)] // the vehicle used to turn 15 degrees too far
    public void Remote_vehicle_does_not_turn_too_far_in_a_short_turn(int vehicle, double seconds, double most)
    {
        Assert.InRange(new[] { 2, 2.05, 2.1, 2.15 }.Average(TooFar), 0, most);

        double TooFar(double secondsAhead)
        {
            using var duel = new Match([vehicle, 10101], delay: 0.15);
            duel[0].Do(PressKey, "W");
            duel.Advance(secondsAhead);
            duel[0].Do(PressKey, "D");
            duel.Advance(seconds);
            duel[0].Do(ReleaseKey, "D");
            var farthest = 0f;
            for (var i = 0; i < 40; i++)
            {
                duel.Advance(0.05);
                farthest = MathF.Max(farthest, duel[1].Ask(Heading));
            }
            return farthest - duel[0].Ask(OwnHeading);
        }

        static float Heading() => Battle.GetEnemyLiveTank()[0].Node.Angles.Y;
        static float OwnHeading() => Own.Node.Angles.Y;
    }

    [Fact]
    public void Remote_vehicle_moves_smoothly_during_zigzag_driving()
    {
        using var duel = new Match([10101, 10101], delay: 0.15);
        duel[0].Do(PressKey, "W");
        duel.Advance(3.5);
        duel[0].Do(PressKey, "D");
        var (place, velocity) = (duel[1].Ask(Place), Vector3.Zero);
        for (var frame = 0; frame < 200; frame++)
        {
            if (frame == 60)
            {
                duel[0].Do(ReleaseKey, "D");
                duel[0].Do(PressKey, "A");
            }
            duel.Advance(1 / 60.0);
            var (lastPlace, lastVelocity) = (place, velocity);
            place = duel[1].Ask(Place);
            velocity = (place - lastPlace) * 60;
            if (frame > 0) Assert.InRange(Vector3.Distance(velocity, lastVelocity), 0, 6); // the velocity used to jump by 8 m/s
        }

        static Vector3 Place() => Battle.GetEnemyLiveTank()[0].Node.Position;
    }

    [Theory]
    [InlineData(5, 5)] // alternating frame times of the slow machine, in sixtieths of a second
    [InlineData(4, 6)]
    public void Remote_vehicle_of_a_slow_machine_moves_smoothly(int shorter, int longer)
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(3);
        var (way, speed, jerk) = (duel[1].Ask(EnemyZ), 0f, 0f);
        for (var frame = 1; frame <= 150; frame++)
        {
            duel.Advance(1 / 60.0, asleep: 0);
            var ofTwo = frame % (shorter + longer);
            if (ofTwo == shorter) duel[0].Step(shorter / 60.0);
            else if (ofTwo == 0) duel[0].Step(longer / 60.0);
            var (lastWay, lastSpeed) = (way, speed);
            way = duel[1].Ask(EnemyZ);
            speed = (way - lastWay) * 60;
            if (frame > 30) jerk = MathF.Max(jerk, MathF.Abs(speed - lastSpeed));
        }
        Assert.InRange(jerk, 0, 1.5f); // the speed used to change by over 3 m/s between two frames
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Remote_vehicle_is_in_the_right_position_if_either_machine_is_slow(int slow)
    {
        const double frame = 1 / 12.0;
        using var duel = new Match([10101, 10101]);
        duel[0].Do(PressKey, "W");
        duel.Advance(4.5);
        for (var i = 0; i < 20; i++)
        {
            duel.Advance(frame, asleep: slow);
            duel[slow].Step(frame);

            // The remote vehicle used to be up to 1.2 m behind.
            if (i >= 10) Assert.Equal(duel[0].Ask(OwnWay), duel[1].Ask(EnemyZ), tolerance: 0.5f);
        }

        static float OwnWay() => Own.Node.Position.Z;
    }

    [Fact]
    public void Remote_tank_keeps_its_gun_on_target_while_it_turns()
    {
        using var duel = new Match([10101, 10101], delay: 0.15);
        duel[0].Do(AimFarAway);
        duel.Advance(2);
        var aim = duel[1].Ask(Aim);
        duel[0].Do(PressKey, "D");
        for (var i = 0; i < 40; i++)
        {
            if (i == 20) duel[0].Do(ReleaseKey, "D");
            duel.Advance(0.05);
            Assert.Equal(aim, duel[1].Ask(Aim), tolerance: 1); // the gun used to swing by 3 degrees
        }

        static float Aim() => Battle.GetEnemyLiveTank()[0].GetJointGunBarrel()!.Angles.Y;
    }

    private static void AimFarAway()
    {
        Own.ExternalTurretControl = true;
        Own.EnableExternalTurretRotation = true;
        Own.ExternalTargetPoint = Own.Node.Position + 5000 * (Own.Node.Forward + Own.Node.Right);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, true)] // the player leads the moving vehicle, so the aim point lies far behind it
    [InlineData(0.93f, false)] // the player aims at something in front of the moving vehicle
    public void Shell_visibly_hits_a_moving_vehicle_that_takes_damage(float far, bool isHit)
    {
        using var duel = new Match([10101, 10101], delay: 0.15);
        duel[1].Do(TurnAside);
        duel[1].Do(PressKey, "W");
        duel.Advance(3);
        duel[0].Do(FireTowardsEnemy, far);
        duel.Advance(0.9);
        Assert.Equal(isHit, !duel[1].Ask(IsShellFlying)); // the shell used to pass behind the vehicle
    }

    private static void TurnAside() => Own.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));

    /// <param name="far">The distance to aim at, as a multiple of the distance to the enemy.</param>
    private static void FireTowardsEnemy(float far)
    {
        var enemy = Battle.GetEnemyLiveTank()[0];
        var seconds = Vector3.Distance(enemy.Node.Position, Own.Node.Position) / Own.ShellSpeed;
        var aim = enemy.LockPosition + enemy.Node.Forward * enemy.CurrentSpeed / 3.6f * seconds;
        var gun = Own.GetJointGunBarrel()!.Position;
        Own.tankNetwork!.SendEventShellIsFiredFromGunBarrel(
            gun + (aim - gun) * far, barrelInd: 0, with_new_action: true);
    }

    private static bool IsShellFlying()
    {
        List<Shell> shells = [];
        Scenes.Root.GetBelow(shells);
        return shells.Exists(static shell => shell.Node.IsLive);
    }

    [Fact]
    public void Vehicle_destroyed_by_simultaneous_hits_counts_as_a_kill()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Do(HitThreeTimes);
        duel.Advance(1);
        Assert.Equal("1 1", duel[0].Ask(Fall));
    }

    /// <summary>Sends three hits at once, while Ann's game still shows all of Bob's hit points.</summary>
    private static void HitThreeTimes()
    {
        for (var hits = 0; hits < 3; hits++)
            Own.tankNetwork!.SendEventEnemyTankIsHit(Battle.GetEnemyLiveTank()[0].tankNetwork!.NetId, 300);
    }

    private static string Fall() => $"{GameNetwork.Client.Room!["2*isdes"]} {GameNetwork.Client.Room["2*dst"]}";
    private static float EnemyZ() => Battle.GetEnemyLiveTank()[0].Node.Position.Z;

    /// <summary>Aims at the enemy like a bot, and starts to fire.</summary>
    private static void Attack()
    {
        if (Battle.GetEnemyLiveTank() is not [var enemy, ..]) return;
        enemy.Ricochet = 0;
        Own.ExternalTurretControl = true;
        Own.EnableExternalTurretRotation = true;
        Own.ExternalTargetPoint = enemy.Node.Position + new Vector3(0, 0.9f, 0);
        Own.Fire();
    }

    private static void HoldFire() => Own.StopFire();
    private static string Result() => $"{GameStats.Instance.GameResult} {GameStats.Instance.GetMyPlayerStats().Kills}";
}
