using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ShootingTests
{
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(120)]
    public void Continuous_fire_hits_only_the_nearest_target_at_the_rated_speed(int framesPerSecond)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var nearEnemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false, isFacingSouth: true);
        var farEnemy = battlefield.AddVehicle(Tanks.Bertha, z: 290, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, nearEnemy, farEnemy);
        EquipFirstCannon(ownVehicle);
        nearEnemy.MaxHP = 100000;
        nearEnemy.Stats.RicochetChance = 0;
        battlefield.AimAt(ownVehicle, nearEnemy.Node.Position + new Vector3(0, 0.8f, 0));
        var weapon = ownVehicle.Weapons.Mounts[0].Weapon!;
        weapon.shellDamageMin = 10;
        weapon.shellDamageMax = 10;
        var objectCount = Scenes.Find("Temp")!.ChildCount;
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(10, 1.0 / framesPerSecond);
        ownVehicle.Weapons.StopFire();
        battlefield.Advance(2, 1.0 / framesPerSecond);
        Assert.InRange((nearEnemy.MaxHP - nearEnemy.CurrentHP) / 10, 28, 34); // the expected number of hits at 200 shots per minute
        Assert.Equal(farEnemy.MaxHP, farEnemy.CurrentHP);
        var hitPointsAfterFire = nearEnemy.CurrentHP;
        battlefield.Advance(2);
        Assert.Equal(hitPointsAfterFire, nearEnemy.CurrentHP);
        Assert.InRange(Scenes.Find("Temp")!.ChildCount, objectCount, objectCount + 10); // hardly any new objects, because shells are reused
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10105)]
    public void Robots_hit_the_enemy_they_aim_at(int tankId)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Get(tankId));
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 210, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        EquipFirstCannon(ownVehicle);
        enemy.Stats.RicochetChance = 0;
        battlefield.AimAt(ownVehicle, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(3);
        Assert.True(enemy.CurrentHP < enemy.MaxHP);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(120)]
    public void Thin_wall_stops_the_fastest_shell(int framesPerSecond)
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        EquipFirstCannon(ownVehicle);
        battlefield.AimAt(ownVehicle, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        var wall = new Collider { Shape = ColliderShape.Box(20, 20, 0.02f) };
        Scenes.Root.Add(new Node("Wall", position: enemy.Node.Position - new Vector3(0, 0, 30)) { wall });
        ownVehicle.Weapons.Mounts[0].Weapon!.shellSpeed = 3000;
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(3, 1.0 / framesPerSecond);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Reload_sound_is_played_unless_the_vehicle_was_destroyed(bool isDestroyed)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var speaker = new Speaker();
        battlefield.PlayerCamera.Node.Add(speaker);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        Battlefield.EquipWeapons(ownVehicle, shotsPerMinute: 30);
        ownVehicle.Weapons.Mounts[0].Weapon!.FireAt(ownVehicle.Node.Position + new Vector3(0, 1, 80));
        battlefield.Advance(0.5);
        if (isDestroyed) ownVehicle.Explode();
        var wasPlaying = false;
        for (var i = 0; i < 40; i++)
        {
            battlefield.Advance(0.05);
            wasPlaying |= speaker.IsPlaying;
        }
        Assert.Equal(!isDestroyed, wasPlaying);
    }

    [Fact]
    public void Looping_gun_sound_of_a_remote_vehicle_ends_with_its_shots()
    {
        using var battlefield = new Battlefield();
        var remoteVehicle = battlefield.AddVehicle(Tanks.Reaper, isMine: false);
        battlefield.BeginBattle(remoteVehicle);
        Battlefield.EquipWeapons(remoteVehicle);
        var cannon = remoteVehicle.Weapons.Mounts[0].Weapon!;
        var sound = cannon.GunshotSound!;
        cannon.IsBurstFire = true;
        cannon.AudioPerShot = false;
        sound.Loops = true;
        for (var shot = 0; shot < 5; shot++)
        {
            remoteVehicle.Weapons.Replay.FireShell(remoteVehicle.Node.Position + new Vector3(0, 1, 80), 0);
            battlefield.Advance(60 / cannon.shotsPerMinute);
            Assert.True(sound.IsPlaying);
        }
        battlefield.Advance(3);
        Assert.False(sound.IsPlaying);
    }

    [Fact]
    public void Shots_of_remote_vehicles_show_sparks_but_deal_no_damage_in_this_game()
    {
        using var battlefield = new Battlefield();
        var remoteVehicle = battlefield.AddVehicle(Tanks.Mosquito, isMine: false);
        var target = battlefield.AddVehicle(Tanks.Reaper, z: 210, isTeamA: false);
        battlefield.BeginBattle(remoteVehicle, target);
        Battlefield.EquipWeapons(remoteVehicle);
        remoteVehicle.Weapons.Replay.FireShell(target.LockPosition, 0);
        battlefield.Advance(0.4);
        Assert.Equal((true, false), (Scenes.Find("Hit") != null, Scenes.Find("StoneHit") != null));
        Assert.Equal(target.MaxHP, target.CurrentHP);
    }

    [Theory]
    [InlineData("Armor_Front_2x", 45, 22)]
    [InlineData("Turret_0.5x", 30, 60)]
    [InlineData("Hull", 30, 30)]
    [InlineData("Hull_x2", 30, 30)]
    [InlineData("Exhaust", 30, 30)]
    public void Damage_factor_is_read_from_the_name_of_the_hit_part(string partName, int baseDamage, int damage)
    {
        using var battlefield = new Battlefield();
        var target = battlefield.AddVehicle(Tanks.Mosquito);
        var weapon = new Weapon { shellDamageMin = baseDamage, shellDamageMax = baseDamage };
        Assert.Equal(damage, BallisticsManager.ResolveHitForce(weapon, target, partName, hitAngle: 45));
    }

    [Theory]
    [InlineData(6, 0.86, 0.94)]
    [InlineData(6.01f, 0.05, 0.14)]
    public void Shots_at_a_flat_angle_usually_ricochet(float angle, double minFraction, double maxFraction)
    {
        using var game = SystemLanguages.StartGame("");
        var target = new VehicleController { Ricochet = 10 };
        var weapon = new Weapon { shellDamageMin = 80, shellDamageMax = 84 };
        var damages = Enumerable.Range(0, 3000)
            .Select(_ => BallisticsManager.ResolveHitForce(weapon, target, "Side", angle))
            .ToArray();
        Assert.InRange(damages.Count(static damage => damage == 0) / 3000.0, minFraction, maxFraction);
        Assert.All(damages, static damage => Assert.True(damage is 0 or (>= 80 and <= 84)));
    }

    private static void EquipFirstCannon(VehicleController vehicle)
    {
        var vehicleSettings = UserSettings.Instance.OwnedVehicles.GetSettings(10101);
        var cannonSettings = UserSettings.Instance.OwnedWeapons.GetSettings(1010101);
        new VehicleLoadout(vehicle.TankId, 1010101, vehicleSettings, cannonSettings, new()).Equip(vehicle, isBot: false);
    }
}
