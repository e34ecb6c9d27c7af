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
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var near = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false, isFacing: true);
        var far = field.AddVehicle(Tanks.Bertha, z: 290, isMine: false, isTeamA: false);
        field.Begin(own, near, far);
        Arm(own);
        near.MaxHP = 100000;
        near.Ricochet = 0;
        field.Aim(own, near.Node.Position + new Vector3(0, 0.8f, 0));
        var weapon = own.WeaponHubs[0].weapon!;
        weapon.shellDamageMin = 10;
        weapon.shellDamageMax = 10;
        var made = Scenes.Find("Temp")!.ChildCount;
        own.Fire();
        field.Advance(10, 1.0 / framesPerSecond);
        own.StopFire();
        field.Advance(2, 1.0 / framesPerSecond);
        Assert.InRange((near.MaxHP - near.CurrentHP) / 10, 28, 34); // 200 shots per minute
        Assert.Equal(far.MaxHP, far.CurrentHP);
        var after = near.CurrentHP;
        field.Advance(2);
        Assert.Equal(after, near.CurrentHP);
        Assert.InRange(Scenes.Find("Temp")!.ChildCount, made, made + 10); // shells are reused
    }

    [Theory]
    [InlineData(10104)]
    [InlineData(10105)]
    public void Robots_hit_the_enemy_they_aim_at(int model)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(TankManager.Instance.GetTank(model));
        var enemy = field.AddVehicle(Tanks.Reaper, z: 210, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        Arm(own);
        enemy.Ricochet = 0;
        field.Aim(own, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        own.Fire();
        field.Advance(3);
        Assert.True(enemy.CurrentHP < enemy.MaxHP);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(120)]
    public void Thin_wall_stops_the_fastest_shell(int framesPerSecond)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        Arm(own);
        field.Aim(own, enemy.Node.Position + new Vector3(0, 0.8f, 0));
        var wall = new Collider { Shape = ColliderShape.Box(20, 20, 0.02f) };
        Scenes.Root.Add(new Node("Wall", at: enemy.Node.Position - new Vector3(0, 0, 30)) { wall });
        own.WeaponHubs[0].weapon!.shellSpeed = 3000;
        own.Fire();
        field.Advance(3, 1.0 / framesPerSecond);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Reload_sound_is_played_unless_the_vehicle_was_destroyed(bool isDestroyed)
    {
        using var field = new Battlefield(hasView: true);
        var ear = new Speaker();
        field.PlayerView.Node.Add(ear);
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        Battlefield.Arm(own, shotsPerMinute: 30);
        own.WeaponHubs[0].weapon!.FireShell(own.Node.Position + new Vector3(0, 1, 80), with_new_action: true);
        field.Advance(0.5);
        if (isDestroyed) own.DestroyTank();
        var isHeard = false;
        for (var i = 0; i < 40; i++)
        {
            field.Advance(0.05);
            isHeard |= ear.IsPlaying;
        }
        Assert.Equal(!isDestroyed, isHeard);
    }

    [Fact]
    public void Looping_gun_sound_of_a_remote_vehicle_ends_with_its_shots()
    {
        using var field = new Battlefield();
        var other = field.AddVehicle(Tanks.Reaper, isMine: false);
        field.Begin(other);
        Battlefield.Arm(other);
        var gun = other.WeaponHubs[0].weapon!;
        var sound = gun.GunshotSound!;
        gun.IsBurstFire = true;
        gun.AudioPerShot = false;
        sound.Loops = true;
        for (var shot = 0; shot < 5; shot++)
        {
            other.Fire(other.Node.Position + new Vector3(0, 1, 80), 0, with_new_action: true);
            field.Advance(60 / gun.shotsPerMinute);
            Assert.True(sound.IsPlaying);
        }
        field.Advance(3);
        Assert.False(sound.IsPlaying);
    }

    [Fact]
    public void Shots_of_remote_vehicles_show_sparks_but_deal_no_damage_in_this_game()
    {
        using var field = new Battlefield();
        var other = field.AddVehicle(Tanks.Mosquito, isMine: false);
        var target = field.AddVehicle(Tanks.Reaper, z: 210, isTeamA: false);
        field.Begin(other, target);
        Battlefield.Arm(other);
        other.Fire(target.LockPosition, 0, with_new_action: true);
        field.Advance(0.4);
        Assert.Equal((true, false), (Scenes.Find("Hit") != null, Scenes.Find("StoneHit") != null));
        Assert.Equal(target.MaxHP, target.CurrentHP);
    }

    [Theory]
    [InlineData("Armor_Front_2x", 45, 22)]
    [InlineData("Turret_0.5x", 30, 60)]
    [InlineData("Hull", 30, 30)]
    [InlineData("Hull_x2", 30, 30)]
    [InlineData("Exhaust", 30, 30)]
    public void Damage_factor_is_read_from_the_name_of_the_hit_part(string part, int rolled, int damage)
    {
        using var field = new Battlefield();
        var target = field.AddVehicle(Tanks.Mosquito);
        var weapon = new Weapon { shellDamageMin = rolled, shellDamageMax = rolled };
        Assert.Equal(damage, BallisticsManager.ResolveHitForce(weapon, target, part, hitAngle: 45));
    }

    [Theory]
    [InlineData(6, 0.86, 0.94)]
    [InlineData(6.01f, 0.05, 0.14)]
    public void Shots_at_a_flat_angle_usually_ricochet(float angle, double least, double most)
    {
        using var game = SystemLanguages.Start("");
        var target = new VehicleController { Ricochet = 10 };
        var weapon = new Weapon { shellDamageMin = 80, shellDamageMax = 84 };
        var damages = Enumerable.Range(0, 3000)
            .Select(_ => BallisticsManager.ResolveHitForce(weapon, target, "Side", angle))
            .ToArray();
        Assert.InRange(damages.Count(static damage => damage == 0) / 3000.0, least, most);
        Assert.All(damages, static damage => Assert.True(damage is 0 or (>= 80 and <= 84)));
    }

    private static void Arm(VehicleController vehicle)
    {
        var hull = TankManager.Instance.GetCurrentTankSettingsById(10101);
        var shells = WeaponManager.Instance.GetCurrentWeaponSettingsById(1010101);
        vehicle.SetupSettings(vehicle.TankId, 1010101, isMine: true, hull, shells, new(), isAI: false);
    }
}
