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
    public void Players_see_each_other_in_the_right_positions_during_a_battle(double packetLoss, double delaySeconds)
    {
        using var duel = new Match([10101, 10101], packetLoss, delaySeconds);
        var (annsGame, bobsGame) = (duel[0], duel[1]);
        annsGame.Invoke(PressKey, "W");
        bobsGame.Invoke(PressKey, "S");
        bobsGame.Invoke(PressKey, "A");
        for (var second = 0; second < 6; second++)
        {
            duel.Advance(1);
            duel.AssertSameVehicles(maxMetres: second < 2 ? 3 : 1, maxDegrees: 25);
        }
        annsGame.Invoke(ReleaseKey, "W");
        bobsGame.Invoke(ReleaseKey, "S");
        bobsGame.Invoke(ReleaseKey, "A");
        duel.Advance(3);
        duel.AssertSameVehicles(maxMetres: 0.3f, maxDegrees: 1);

        annsGame.Invoke(AttackEnemy);
        for (var second = 0; second < 60 && !annsGame.Evaluate(IsOver); second++)
        {
            duel.Advance(1);
            if (second % 5 == 4)
            {
                annsGame.Invoke(StopFiring);
                duel.Advance(0.6);
                duel.AssertSameVehicles(maxMetres: 0.3f, maxDegrees: 1);
                annsGame.Invoke(AttackEnemy);
            }
        }
        duel.Advance(2);
        duel.AssertSameVehicles(maxMetres: 1, maxDegrees: 1);
        Assert.Equal(("Victory 1", "Defeat 0"), (annsGame.Evaluate(DescribeResult), bobsGame.Evaluate(DescribeResult)));
    }

    [Theory]
    [InlineData(10102, 10104)] // a vehicle on wheels and a walking robot
    [InlineData(10103, 10106)] // a robot on wheels and one on balls
    [InlineData(10105, 10103)] // a flyer and a robot on wheels
    public void Remote_vehicles_of_every_kind_are_shown_where_they_really_are(int annsVehicleId, int bobsVehicleId)
    {
        using var duel = new Match([annsVehicleId, bobsVehicleId], packetLoss: 0.05, delaySeconds: 0.05);
        foreach (var key in new[] { "W", "D" })
        {
            duel[0].Invoke(PressKey, key);
            duel[1].Invoke(PressKey, key);
        }
        for (var second = 0; second < 4; second++)
        {
            duel.Advance(1);
            duel.AssertSameVehicles(maxMetres: 3, maxDegrees: 35);
        }
        foreach (var key in new[] { "W", "D" })
        {
            duel[0].Invoke(ReleaseKey, key);
            duel[1].Invoke(ReleaseKey, key);
        }
        duel.Advance(4);
        duel.AssertSameVehicles(maxMetres: 0.3f, maxDegrees: 1);
        // The speed has to be right too, because bots base decisions on it.
        Assert.Equal((true, true), (duel[0].Evaluate(HasEnemyStopped), duel[1].Evaluate(HasEnemyStopped)));

        static bool HasEnemyStopped() => Battle.Vehicles.FindLivingEnemies()[0].CurrentSpeed < 1;
    }

    [Theory]
    [InlineData(10102)]
    [InlineData(10103)]
    [InlineData(10105)]
    public void Remote_vehicle_raises_dust_while_it_drives_in_view(int vehicleId)
    {
        using var duel = new Match([vehicleId, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(3);
        Assert.True(duel[1].Evaluate(IsDusty));
        duel[1].Invoke(HideVehicles);
        Assert.False(duel[1].Evaluate(IsDusty));
        duel.Advance(2);
        Assert.True(duel[1].Evaluate(IsDusty));
        duel[0].Invoke(ReleaseKey, "W");
        duel.Advance(4);
        Assert.False(duel[1].Evaluate(IsDusty));

        static bool IsDusty() => Battle.Vehicles.All
            .Any(static tank => tank.Node.Find("Dust")?.Get<Emitter>() is { IsLive: true, IsEmitting: true });

        static void HideVehicles() => Battle.Vehicles.All.ForEach(static tank => tank.Visibility.HideOnArrival());
    }

    [Fact]
    public void Gun_of_a_remote_vehicle_stays_on_target_while_the_vehicle_turns()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PressKey, "D");
        duel.Advance(1);
        for (var i = 0; i < 10; i++)
        {
            duel.Advance(0.2);
            Assert.InRange(
                MathF.Abs(MathF.IEEERemainder(duel[0].Evaluate(GetAnnsGunHeading) - duel[1].Evaluate(GetAnnsGunHeading), 360)), 0, 8);
        }

        static float GetAnnsGunHeading() => Battle.Vehicles.FindByPlayerId(1)!.Joints.Barrel!.Angles.Y;
    }

    [Fact]
    public void Wheels_of_a_remote_vehicle_turn_at_its_speed()
    {
        const float frame = 1 / 60f;
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(6);
        var angleBefore = duel[1].Evaluate(GetWheelAngle);
        duel.Advance(frame);
        Assert.Equal(
            duel[1].Evaluate(GetWheelDegreesPerSecond) * frame, (duel[1].Evaluate(GetWheelAngle) - angleBefore + 360) % 360, tolerance: 3f);

        static Node GetEnemyNode() => Battle.Vehicles.FindLivingEnemies()[0].Node;

        static float GetWheelAngle()
        {
            var forward = Vector3.Transform(Vector3.UnitZ, GetEnemyNode().Find("Wheel1")!.LocalRotation);
            return float.RadiansToDegrees(MathF.Atan2(-forward.Y, forward.Z));
        }

        static float GetWheelDegreesPerSecond()
        {
            var metresPerSecond = Battle.Vehicles.FindLivingEnemies()[0].CurrentSpeed / 3.6f;
            return float.RadiansToDegrees(metresPerSecond / GetEnemyNode().Find("Wheel")!.Get<Wheel>()!.Radius);
        }
    }

    [Fact]
    public void Front_wheels_of_a_remote_half_track_steer_and_roll()
    {
        using var duel = new Match([10301, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel[0].Invoke(PressKey, "D");
        duel.Advance(2);
        Assert.InRange(duel[1].Evaluate(GetSteeringAngle), 20, 26);
        var previousRotation = duel[1].Evaluate(GetWheelRotation);
        duel.Advance(0.1);
        Assert.NotEqual(previousRotation, duel[1].Evaluate(GetWheelRotation), tolerance: 0.05f);
        duel[0].Invoke(ReleaseKey, "D");
        duel.Advance(1);
        Assert.Equal(0, duel[1].Evaluate(GetSteeringAngle), tolerance: 0.5f);

        static float GetSteeringAngle()
        {
            var axle = Vector3.Transform(Vector3.UnitX, GetFrontWheel().LocalRotation);
            return float.RadiansToDegrees(MathF.Asin(-axle.Z));
        }

        static float GetWheelRotation() => Vector3.Transform(Vector3.UnitY, GetFrontWheel().LocalRotation).Y;
        static Node GetFrontWheel() => Battle.Vehicles.FindLivingEnemies()[0].Node.Get<PlayerFirstWheelController>()!.firstLeftWheel;
    }

    [Fact]
    public void Smoke_and_shield_do_not_reveal_a_hidden_vehicle()
    {
        using var duel = new Match([10101, 10101]);
        duel[1].Invoke(HitEnemies, 500);
        duel.Advance(1);
        duel[0].Invoke(ActivateOwnShield);
        duel.Advance(0.5);
        Assert.Equal((true, true), duel[1].Evaluate(GetVisibleEffects));
        duel[1].Invoke(HideEnemy);
        duel.Advance(0.1);
        Assert.Equal((false, false), duel[1].Evaluate(GetVisibleEffects));

        static void HideEnemy() => Battle.Vehicles.FindLivingEnemies()[0].Visibility.HideOnArrival();
        static (bool HasSmoke, bool HasShield) GetVisibleEffects()
        {
            var enemy = Battle.Vehicles.FindLivingEnemies()[0];
            return (enemy.Health.Smoke!.IsLive, enemy.EnergyShield.Bubble!.Get<ShieldController>()!.renderer!.IsLive);
        }
    }

    [Fact]
    public void Shield_raised_a_second_time_is_active_for_all_players_despite_a_late_update()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(ActivateOwnShield);
        duel.AdvanceWithLagSpike(0.5);
        duel.Advance(2.6);
        duel[0].Invoke(ActivateOwnShield);
        duel.Advance(0.3);
        Assert.Equal([true, true], duel.QueryAll(IsAnnShielded)); // before the fix, Bob saw no shield and could hit Ann

        static bool IsAnnShielded() => Battle.Vehicles.FindByPlayerId(1)!.EnergyShield.IsRaised;
    }

    private static void ActivateOwnShield() => OwnVehicle.EnergyShield.RaiseIfReloaded();

    [Fact]
    public void Remote_vehicle_without_updates_keeps_moving_forward()
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(4);
        duel.PacketLoss = 0.98;
        var positions = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            duel.Advance(0.1);
            positions.Add(duel[1].Evaluate(GetEnemyZ));
        }
        Assert.Equal(positions.Order(), positions);
        Assert.True(positions[^1] - positions[0] > 3);
    }

    [Theory]
    [InlineData(1, 0.4, 0.5)] // some of the delayed updates are lost
    [InlineData(3, 0, 0.8)]
    public void Remote_vehicle_catches_up_quickly_after_delayed_updates(double seconds, double packetLoss, double catchUpSeconds)
    {
        using var duel = new Match([10105, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(3);
        for (var round = 0; round < 2; round++)
        {
            duel.PacketLoss = packetLoss;
            duel.AdvanceWithLagSpike(seconds);
            duel.PacketLoss = 0;
            for (var elapsedSeconds = 0.1; elapsedSeconds < 6; elapsedSeconds += 0.1)
            {
                duel.Advance(0.1);
                Assert.InRange(duel[1].Evaluate(GetEnemyZ) - duel[0].Evaluate(GetOwnZ), elapsedSeconds < catchUpSeconds ? -60 : -3, 3);
            }
        }

        static float GetOwnZ() => OwnVehicle.Node.Position.Z;
    }

    [Fact]
    public void Remote_vehicles_are_in_the_right_positions_soon_after_a_long_freeze()
    {
        using var duel = new Match([10105, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel[0].Invoke(PressKey, "D"); // drives in circles
        duel.Advance(40, frozenPlayerIndex: 1);
        duel[0].Invoke(ReleaseKey, "D");
        duel.Advance(6, frozenPlayerIndex: 1);
        duel[1].RunFrame(46);
        duel.Advance(1);
        duel.AssertSameVehicles(maxMetres: 3, maxDegrees: 10);
    }

    [Fact]
    public void Vehicle_of_a_frozen_game_at_the_foot_of_a_hill_is_seen_on_the_ground()
    {
        using var duel = new Match([10101, 10101]);
        for (var i = 0; i < 2; i++) duel[i].Invoke(AddHill);
        duel[0].Invoke(MoveUpHill);
        duel.Advance(2);
        duel[0].Invoke(PressKey, "W");
        duel.AdvanceUntil(0, IsNearFootOfHill, maxSeconds: 10);
        duel.Advance(3, frozenPlayerIndex: 0);
        Assert.Equal(5, duel[1].Evaluate(GetEnemyHeight), tolerance: 0.3f); // before the fix, the vehicle was 3 m underground
        Assert.Equal(0, duel[1].Evaluate(GetEnemySpeed)); // before the fix, the engine sounded as if at full speed

        static void AddHill() => TestObjects.AddTerrain(static (_, z) => 5 + 0.4f * Math.Clamp(450 - z, 0, 60));
        static void MoveUpHill() => OwnVehicle.Node.Position += new Vector3(0, 21, -50);
        static bool IsNearFootOfHill() => OwnVehicle.Node.Position.Z > 446;
        static float GetEnemyHeight() => Battle.Vehicles.FindLivingEnemies()[0].Node.Position.Y;
        static float GetEnemySpeed() => Battle.Vehicles.FindLivingEnemies()[0].CurrentSpeed;
    }

    [Fact]
    public void Remote_vehicle_follows_the_ground_over_hills()
    {
        using var duel = new Match([10101, 10101]);
        for (var i = 0; i < 2; i++) duel[i].Invoke(AddHills);
        duel.Advance(2);
        duel[0].Invoke(PressKey, "W");
        for (var i = 0; i < 50; i++)
        {
            duel.Advance(0.1);
            Assert.InRange(duel[1].Evaluate(GetEnemyHeightAboveGround), -0.3f, 0.3f); // before the fix, the error was up to 0.8 m
        }

        static void AddHills() => TestObjects.AddTerrain(static (_, z) => 5 + 1.5f * MathF.Sin(MathF.Max(z - 450, 0) * MathF.Tau / 40));
        static float GetEnemyHeightAboveGround()
        {
            var position = Battle.Vehicles.FindLivingEnemies()[0].Node.Position;
            return position.Y - Terrain.Active!.HeightAt(position);
        }
    }

    /// <summary>The overshoot depends on when the last network update arrived, so the test averages over four attempts.</summary>
    [Theory]
    [InlineData(10103, 0.3, 15)] // the vehicle used to turn 40 degrees too far
    [InlineData(10102, 0.6, 12)] // the vehicle used to turn 15 degrees too far
    public void Remote_vehicle_does_not_turn_too_far_in_a_short_turn(int vehicleId, double seconds, double maxDegrees)
    {
        Assert.InRange(new[] { 2, 2.05, 2.1, 2.15 }.Average(MeasureOvershoot), 0, maxDegrees);

        double MeasureOvershoot(double secondsBeforeTurn)
        {
            using var duel = new Match([vehicleId, 10101], delaySeconds: 0.15);
            duel[0].Invoke(PressKey, "W");
            duel.Advance(secondsBeforeTurn);
            duel[0].Invoke(PressKey, "D");
            duel.Advance(seconds);
            duel[0].Invoke(ReleaseKey, "D");
            var maxHeading = 0f;
            for (var i = 0; i < 40; i++)
            {
                duel.Advance(0.05);
                maxHeading = MathF.Max(maxHeading, duel[1].Evaluate(GetEnemyHeading));
            }
            return maxHeading - duel[0].Evaluate(GetOwnHeading);
        }

        static float GetEnemyHeading() => Battle.Vehicles.FindLivingEnemies()[0].Node.Angles.Y;
        static float GetOwnHeading() => OwnVehicle.Node.Angles.Y;
    }

    [Fact]
    public void Remote_vehicle_moves_smoothly_during_zigzag_driving()
    {
        using var duel = new Match([10101, 10101], delaySeconds: 0.15);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(3.5);
        duel[0].Invoke(PressKey, "D");
        var (position, velocity) = (duel[1].Evaluate(GetEnemyPosition), Vector3.Zero);
        for (var frame = 0; frame < 200; frame++)
        {
            if (frame == 60)
            {
                duel[0].Invoke(ReleaseKey, "D");
                duel[0].Invoke(PressKey, "A");
            }
            duel.Advance(1 / 60.0);
            var (lastPosition, lastVelocity) = (position, velocity);
            position = duel[1].Evaluate(GetEnemyPosition);
            velocity = (position - lastPosition) * 60;
            if (frame > 0) Assert.InRange(Vector3.Distance(velocity, lastVelocity), 0, 6); // the velocity used to jump by 8 m/s
        }

        static Vector3 GetEnemyPosition() => Battle.Vehicles.FindLivingEnemies()[0].Node.Position;
    }

    [Theory]
    [InlineData(5, 5)] // alternating frame times of the slow machine, in sixtieths of a second
    [InlineData(4, 6)]
    public void Remote_vehicle_of_a_slow_machine_moves_smoothly(int shortFrameTicks, int longFrameTicks)
    {
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(3);
        var (enemyZ, speed, maxSpeedChange) = (duel[1].Evaluate(GetEnemyZ), 0f, 0f);
        for (var frame = 1; frame <= 150; frame++)
        {
            duel.Advance(1 / 60.0, frozenPlayerIndex: 0);
            var frameInCycle = frame % (shortFrameTicks + longFrameTicks);
            if (frameInCycle == shortFrameTicks) duel[0].RunFrame(shortFrameTicks / 60.0);
            else if (frameInCycle == 0) duel[0].RunFrame(longFrameTicks / 60.0);
            var (lastZ, lastSpeed) = (enemyZ, speed);
            enemyZ = duel[1].Evaluate(GetEnemyZ);
            speed = (enemyZ - lastZ) * 60;
            if (frame > 30) maxSpeedChange = MathF.Max(maxSpeedChange, MathF.Abs(speed - lastSpeed));
        }
        Assert.InRange(maxSpeedChange, 0, 1.5f); // the speed used to change by over 3 m/s between two frames
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Remote_vehicle_is_in_the_right_position_if_either_machine_is_slow(int slowPlayerIndex)
    {
        const double frame = 1 / 12.0;
        using var duel = new Match([10101, 10101]);
        duel[0].Invoke(PressKey, "W");
        duel.Advance(4.5);
        for (var i = 0; i < 20; i++)
        {
            duel.Advance(frame, frozenPlayerIndex: slowPlayerIndex);
            duel[slowPlayerIndex].RunFrame(frame);

            // The remote vehicle used to be up to 1.2 m behind.
            if (i >= 10) Assert.Equal(duel[0].Evaluate(GetOwnZ), duel[1].Evaluate(GetEnemyZ), tolerance: 0.5f);
        }

        static float GetOwnZ() => OwnVehicle.Node.Position.Z;
    }

    [Fact]
    public void Remote_tank_keeps_its_gun_on_target_while_it_turns()
    {
        using var duel = new Match([10101, 10101], delaySeconds: 0.15);
        duel[0].Invoke(AimFarAway);
        duel.Advance(2);
        var gunHeading = duel[1].Evaluate(GetEnemyGunHeading);
        duel[0].Invoke(PressKey, "D");
        for (var i = 0; i < 40; i++)
        {
            if (i == 20) duel[0].Invoke(ReleaseKey, "D");
            duel.Advance(0.05);
            Assert.Equal(gunHeading, duel[1].Evaluate(GetEnemyGunHeading), tolerance: 1); // before the fix, the gun swung by 3 degrees
        }

        static float GetEnemyGunHeading() => Battle.Vehicles.FindLivingEnemies()[0].Joints.Barrel!.Angles.Y;
    }

    private static void AimFarAway()
    {
        OwnVehicle.Aiming.Bot.IsInControl = true;
        OwnVehicle.Aiming.Bot.IsFollowingTarget = true;
        OwnVehicle.Aiming.Bot.Target = OwnVehicle.Node.Position + 5000 * (OwnVehicle.Node.Forward + OwnVehicle.Node.Right);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, true)] // the aim point is twice as far away as the enemy
    [InlineData(0.93f, false)] // the aim point is slightly nearer than the enemy
    public void Shell_visibly_hits_a_moving_vehicle_that_takes_damage(float distanceFactor, bool isHit)
    {
        using var duel = new Match([10101, 10101], delaySeconds: 0.15);
        duel[1].Invoke(TurnRight);
        duel[1].Invoke(PressKey, "W");
        duel.Advance(3);
        duel[0].Invoke(FireTowardsEnemy, distanceFactor);
        duel.Advance(0.9);
        Assert.Equal(isHit, !duel[1].Evaluate(IsShellFlying)); // the shell used to pass behind the vehicle
    }

    private static void TurnRight() => OwnVehicle.Node.Rotation = Rotations.FromAngles(new(0, 90, 0));

    /// <param name="distanceFactor">The distance of the aim point, as a multiple of the distance to the enemy.</param>
    private static void FireTowardsEnemy(float distanceFactor)
    {
        var enemy = Battle.Vehicles.FindLivingEnemies()[0];
        var seconds = Vector3.Distance(enemy.Node.Position, OwnVehicle.Node.Position) / OwnVehicle.Weapons.ShellSpeed;
        var aimPoint = enemy.LockPosition + enemy.Node.Forward * enemy.CurrentSpeed / 3.6f * seconds;
        var muzzlePosition = OwnVehicle.Joints.Barrel!.Position;
        OwnVehicle.Network!.Calls!.SendShell(
            muzzlePosition + (aimPoint - muzzlePosition) * distanceFactor, barrelIndex: 0);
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
        duel[0].Invoke(HitThreeTimes);
        duel.Advance(1);
        Assert.Equal("1 1", duel[0].Evaluate(DescribeBobsDestruction));
    }

    /// <summary>Sends three hits at once, while Ann's game still shows all of Bob's hit points.</summary>
    private static void HitThreeTimes()
    {
        for (var hit = 0; hit < 3; hit++)
            OwnVehicle.Network!.Calls!.SendHit(Battle.Vehicles.FindLivingEnemies()[0].tankNetwork!.NetId, 300);
    }

    private static string DescribeBobsDestruction() => $"{GameNetwork.Client.Room!["2*isdes"]} {GameNetwork.Client.Room["2*dst"]}";
    private static float GetEnemyZ() => Battle.Vehicles.FindLivingEnemies()[0].Node.Position.Z;

    /// <summary>Aims at the enemy like a bot, and starts to fire.</summary>
    private static void AttackEnemy()
    {
        if (Battle.Vehicles.FindLivingEnemies() is not [var enemy, ..]) return;
        enemy.Stats.RicochetChance = 0;
        OwnVehicle.Aiming.Bot.IsInControl = true;
        OwnVehicle.Aiming.Bot.IsFollowingTarget = true;
        OwnVehicle.Aiming.Bot.Target = enemy.Node.Position + new Vector3(0, 0.9f, 0);
        OwnVehicle.Weapons.FireGuns();
    }

    private static void StopFiring() => OwnVehicle.Weapons.StopFire();
    private static string DescribeResult() => $"{GameStats.Instance.GameResult} {GameStats.Instance.GetMyPlayerStats().Kills}";
}
