using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class VehicleHealthTests
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(5, 1)]
    [InlineData(6, 2)]
    [InlineData(10, 2)]
    [InlineData(11, 3)]
    [InlineData(15, 3)]
    [InlineData(16, 4)]
    [InlineData(20, 4)]
    [InlineData(21, 21)]
    [InlineData(-1, -1)]
    public void Rocket_levels_are_grouped_into_four_bands(int level, int expectedBand) =>
        Assert.Equal(expectedBand, VehicleStats.GetRocketBand(level));

    /// <summary>The battle may set up a vehicle before or after the vehicle's settings arrive from the network.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Vehicle_can_be_set_up_before_or_after_its_settings_arrive(bool isMine, bool isStartedFirst)
    {
        using var battlefield = new Battlefield();
        GameNetwork.IsOfflineGame = false;
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito, isMine: false);
        if (isStartedFirst) battlefield.Advance(0.1);
        vehicle.Setup(isMine);
        var settings = new TankSettings { shieldHP = 1000, MaxSpeed = 33, MaxReverseSpeed = 12, flamabilityResist = 1 };
        new VehicleLoadout(10101, 1010101, settings, new() { ShotsPerMinute = 20 }, new() { Level = 7 }).Equip(vehicle, isBot: false);
        battlefield.Advance(0.1);
        Assert.Equal(!isMine, vehicle.Node.Get<Body>()!.IsKinematic);
        Assert.Equal((1000, 1000), (vehicle.CurrentHP, vehicle.MaxHP));
        Assert.Equal((33, 2, true), (vehicle.Stats.MaxSpeed, vehicle.Stats.RocketBand, vehicle.Stats.IsFireResistant));
        Assert.Equal(33, vehicle.ParametersController!.MaxSpeed);
    }

    [Fact]
    public void Bot_host_leaves_the_battle_after_its_last_bot_was_destroyed()
    {
        using var battlefield = new Battlefield();
        var battle = battlefield.Battle;
        BotHostSettings.Current.IsActive = true;
        VehicleController[] bots =
        [
            battlefield.AddVehicle(Tanks.Mosquito, isMine: false),
            battlefield.AddVehicle(Tanks.Mosquito, x: 520, isMine: false),
            battlefield.AddVehicle(Tanks.Mosquito, x: 540, isMine: false, isTeamA: false),
        ];
        foreach (var bot in bots) Battlefield.EquipWeapons(bot, isAI: true);
        battlefield.BeginBattle(bots);
        bots[0].Explode();
        battlefield.Advance(1.2);
        Assert.False(battle.End.HasPlayerLeft);
        bots[1].Explode();
        bots[2].Explode();
        battlefield.Advance(1.2);
        Assert.True(battle.End.HasPlayerLeft);
    }

    [Fact]
    public void Smoke_starts_at_30_percent_after_shells_and_at_60_after_other_damage()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(vehicle);
        vehicle.MaxHP = 1000;
        vehicle.CurrentHP = 2000;
        Assert.Equal(1000, vehicle.CurrentHP);
        vehicle.CurrentHP = 301;
        Assert.False(vehicle.Health.Smoke!.IsOn);
        vehicle.CurrentHP = 300;
        Assert.True(vehicle.Health.Smoke.IsOn);
        vehicle.MaxHP = 1000;
        vehicle.Health.TakeHazardDamage(400);
        Assert.True(vehicle.Health.Smoke.IsOn);
        vehicle.CurrentHP = -5;
        Assert.Equal(0, vehicle.CurrentHP);
        Assert.False(vehicle.Health.Smoke.IsOn);
    }

    [Fact]
    public void Fire_weakens_and_ends_early_on_a_fire_resistant_vehicle()
    {
        using var battlefield = new Battlefield();
        var (vehicle, resistantVehicle) = (battlefield.AddVehicle(Tanks.Mosquito), battlefield.AddVehicle(Tanks.Reaper, x: 520));
        battlefield.BeginBattle(vehicle, resistantVehicle);
        vehicle.MaxHP = resistantVehicle.MaxHP = 1000;
        resistantVehicle.Stats.IsFireResistant = true;
        vehicle.EngineFire.Start();
        resistantVehicle.EngineFire.Start();
        battlefield.Advance(0.1);
        Assert.InRange(vehicle.CurrentHP, 980, 981);
        Assert.False(vehicle.Health.ForceField.Effect!.IsOn, "The vehicle looks as if it had been hit.");
        battlefield.Advance(1);
        Assert.Equal((false, true), (resistantVehicle.EngineFire.IsBurning, resistantVehicle.EngineFire.ExtinguishEffect!.IsOn));
        Assert.InRange(resistantVehicle.CurrentHP, 960, 963);
        battlefield.Advance(4.2);
        Assert.False(vehicle.EngineFire.IsBurning);
        Assert.InRange(vehicle.CurrentHP, 780, 830);
        Assert.False(vehicle.EngineFire.Flames!.IsOn);
    }

    [Theory]
    [InlineData(0.01)]
    [InlineData(0.06)]
    public void Fire_damage_does_not_depend_on_the_frame_rate(double frameSeconds)
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(vehicle);
        vehicle.MaxHP = 10_000;
        vehicle.EngineFire.Start();
        battlefield.Advance(6, frameSeconds);
        Assert.InRange(vehicle.CurrentHP, 7880, 8000);
    }

    [Theory]
    [InlineData(10101)]
    [InlineData(10102)]
    [InlineData(10103)]
    [InlineData(10104)]
    [InlineData(10106)]
    [InlineData(10108)]
    public void Every_vehicle_has_its_engine_at_the_back(int tankId)
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(WalkingDriveTests.GetTank(tankId), isMine: false);
        battlefield.Advance(0.1);
        var engine = vehicle.Node.Find("EngineCollider")!;
        var forward = vehicle.Node.Forward;
        var right = vehicle.Node.Right;
        Assert.Equal([true, false, false, false], new[] { forward, -forward, right, -right }.Select(IsEngineHitFrom));

        bool IsEngineHitFrom(Vector3 direction)
        {
            var isHit = Rays.Raycast(engine.Position - 9 * direction, direction, 9, vehicle.Aiming.Rays.LayerMask, out var hit);
            return isHit && hit.Collider.Node == engine;
        }
    }

    [Theory]
    [InlineData(10101)]
    [InlineData(10102)] // a vehicle on wheels
    [InlineData(10104)] // a walking robot
    public void Exhaust_of_a_wreck_stops(int tankId)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Get(tankId));
        battlefield.BeginBattle(ownVehicle);
        ownVehicle.ApplyGraphicsQuality(isGfxLowQuality: false);
        var exhaust = ownVehicle.Node.Find(VehicleNodeNames.ExhaustEmitters)!;
        Assert.True(exhaust.IsLive);
        ownVehicle.Explode();
        battlefield.Advance(0.1);
        Assert.False(exhaust.IsLive);
    }

    [Fact]
    public void Shield_lasts_one_second_and_recharges_for_two()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(vehicle);
        battlefield.Advance(2);
        vehicle.EnergyShield.RaiseIfReloaded();
        Assert.True(vehicle.EnergyShield.IsRaised && vehicle.EnergyShield.Bubble!.IsOn);
        battlefield.Advance(0.5);
        Assert.True(vehicle.EnergyShield.Bubble.Get<ShieldController>()!.FlareEmitter!.IsOn); // by now the shield is fully raised
        battlefield.Advance(0.6);
        Assert.False(vehicle.EnergyShield.IsRaised || vehicle.EnergyShield.Bubble.IsOn);
        battlefield.Advance(1.8);
        vehicle.EnergyShield.RaiseIfReloaded();
        Assert.False(vehicle.EnergyShield.IsRaised);
        // Other players' games accept the owner's message even if it arrives slightly before the shield has recharged.
        vehicle.EnergyShield.Raise();
        Assert.True(vehicle.EnergyShield.IsRaised);
    }

    [Fact]
    public void Wreck_keeps_the_selected_gun()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Trident, isMine: false);
        battlefield.BeginBattle(vehicle);
        Battlefield.EquipWeapons(vehicle);
        var gunNode = vehicle.Weapons.Mounts[0].Weapon!.Node;
        var gunJoint = vehicle.Wreck.Model!.Find("joint_gunbarrel")!;
        vehicle.Explode();
        battlefield.Advance(0.1);
        Assert.Equal((1, gunNode, true), (gunJoint.ChildCount, gunJoint.Child(0), gunNode.IsLive));
    }

    [Fact]
    public void Hits_are_reduced_by_armour_spare_friends_and_leave_a_wreck_in_the_same_pose()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friend = battlefield.AddVehicle(Tanks.Reaper, x: 520, isMine: false);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, x: 540, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, friend, enemy);
        enemy.MaxHP = 100;
        enemy.Stats.Armour = 20;
        Assert.False(battlefield.Battle.Damage.HitByLocalVehicle(ownVehicle, friend, 50, isEngineHit: false));
        Assert.Equal(friend.MaxHP, friend.CurrentHP);
        Assert.False(battlefield.Battle.Damage.HitByLocalVehicle(ownVehicle, enemy, 50, isEngineHit: false));
        Assert.Equal(60, enemy.CurrentHP);
        var turretRotation = Rotations.FromAngles(new(0, 70, 0));
        enemy.Joints.RotateTurret(turretRotation);
        Assert.True(battlefield.Battle.Damage.HitByLocalVehicle(ownVehicle, enemy, 500, isEngineHit: false));
        battlefield.Advance(0.02);
        Assert.Equal((2, 0), (battlefield.Battle.gameScore.myteamAlive, battlefield.Battle.gameScore.enemiesAlive));
        Assert.True(enemy.Wreck.Model!.IsOn && !enemy.IntactModel!.IsOn);
        Assert.True(Rotations.AreAlmostEqual(turretRotation, enemy.Wreck.Model.Find("joint_turret")!.LocalRotation));
        var foundNode = battlefield.Battle.Vehicles.FindByPart(ownVehicle.Node.Find("EngineCollider"))?.Node;
        Assert.Equal(ownVehicle, battlefield.Battle.Vehicles.Find(foundNode));
        Assert.Null(battlefield.Battle.Vehicles.FindByPart(battlefield.Ground.Node)?.Node);
    }
}
