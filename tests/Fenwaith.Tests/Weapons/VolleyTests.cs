using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class VolleyTests
{
    [Theory]
    [InlineData(10101, 1)]
    [InlineData(10208, 3)]
    [InlineData(10110, 4)]
    public void Single_trigger_pull_fires_each_barrel_once_and_holding_the_trigger_keeps_the_fire_rate(int model, int barrels)
    {
        using var field = new Battlefield();
        var (own, enemy) = PlaceDuel(field, model, damage: 10);
        own.Fire();
        own.StopFire();
        field.Advance(4);
        Assert.Equal(barrels, CountHits(enemy));
        Assert.Equal(barrels, own.GetPrimaryWeapon()!.GetShots());
        own.Fire();
        field.Advance(12, 1 / 30.0);
        own.StopFire();
        field.Advance(4);
        var due = own.ShotsPerMinute / 5 + barrels;
        Assert.InRange(CountHits(enemy), due - 1, due + barrels); // a volley that has begun is completed
    }

    [Fact]
    public void Holding_the_trigger_while_aiming_at_the_sky_does_not_accumulate_shots()
    {
        using var field = new Battlefield();
        var (own, enemy) = PlaceDuel(field, 10208, damage: 10);
        field.Aim(own, own.Node.Position + new Vector3(0, 60, 100));
        own.Fire();
        field.Advance(6);
        Assert.Equal(0, CountHits(enemy));
        field.Aim(own, CentreOf(enemy));
        own.StopFire();
        field.Advance(4);
        Assert.InRange(CountHits(enemy), 0, 9);
    }

    [Fact]
    public void Rotating_barrels_fire_for_a_while_and_then_cool_down()
    {
        using var field = new Battlefield();
        var (own, enemy) = PlaceDuel(field, 10104, damage: 10);
        own.Fire();
        field.Advance(7.6);
        Assert.False(own.IsLoadingProjectile());
        Assert.InRange(own.GetRemainingTimeToContinuousFire(), 0.1f, 0.8f);
        field.Advance(1.1);
        Assert.True(own.IsLoadingProjectile());
        var before = CountHits(enemy);
        field.Advance(2);
        Assert.True(CountHits(enemy) > before); // the trigger was held the whole time
    }

    [Fact]
    public void Shots_of_remote_vehicles_start_from_the_barrel_that_fired_them()
    {
        using var field = new Battlefield();
        var copy = field.AddVehicle(Tanks.Trident, isMine: false);
        field.Begin(copy);
        Battlefield.Arm(copy);
        var weapon = (MultibarreledWeapon)copy.GetPrimaryWeapon()!;
        Assert.Equal([0, 1, 2], [weapon.barrel.barrelIndex, .. weapon.nextBarrels.Select(static barrel => barrel.barrelIndex)]);
        var target = copy.Node.Position + new Vector3(20, 2, 200);
        // A delayed message may arrive together with the next one.
        foreach (var barrel in new[] { 2, 0, 0, 7 }) copy.Fire(target, barrel, with_new_action: true);
        List<Shell> shells = [];
        Scenes.Find("Temp")!.GetBelow(shells);
        var flying = shells.Where(static shell => shell.Node.IsOn).ToArray();
        Assert.Equal(3, flying.Length);
        Assert.Equal([0, 0, 2], flying.Select(shell => NearestBarrel(weapon, shell, target)).Order());
        Assert.Single(weapon.GunshotSound!.Extra); // the shots share one sound, because several at once used to be too loud
    }

    [Fact]
    public void Average_damage_is_the_mean_of_minimum_and_maximum_and_shells_are_reused()
    {
        using var field = new Battlefield();
        var (own, enemy) = PlaceDuel(field, 10101, damage: 0);
        var weapon = own.GetPrimaryWeapon()!;
        weapon.shotsPerMinute = 1500;
        weapon.shellDamageMin = 17;
        weapon.shellDamageMax = 43;
        weapon.Setup(own, own.GetGunLaucher()!);
        own.Fire();
        field.Advance(5);
        var made = Scenes.Find("Temp")!.ChildCount;
        var health = enemy.CurrentHP;
        var damages = new List<int>();
        while (damages.Count < 1000)
        {
            field.Advance(Battlefield.Step);
            if (enemy.CurrentHP < health) damages.Add(health - enemy.CurrentHP);
            health = enemy.CurrentHP;
        }
        Assert.Equal((17, 43), (damages.Min(), damages.Max()));
        Assert.InRange(damages.Average(), 29, 31);
        Assert.Equal(made, Scenes.Find("Temp")!.ChildCount);
    }

    /// <summary>Places the player's vehicle with its own weapons, aimed at an enemy that can't be destroyed.</summary>
    private static (VehicleController Own, VehicleController Enemy) PlaceDuel(Battlefield field, int model, int damage)
    {
        var own = field.AddVehicle(TankManager.Instance.GetTank(model));
        var enemy = field.AddVehicle(Tanks.Bertha, z: 200, isMine: false, isTeamA: false, isFacing: true);
        own.TankId = model;
        field.Begin(own, enemy);
        Battlefield.Arm(own);
        enemy.MaxHP = 1_000_000;
        enemy.CurrentHP = 1_000_000;
        enemy.Ricochet = 0;
        enemy.HitAbsorption = 0;
        own.GetPrimaryWeapon()!.shellDamageMin = damage;
        own.GetPrimaryWeapon()!.shellDamageMax = damage;
        field.Aim(own, CentreOf(enemy));
        return (own, enemy);
    }

    private static Vector3 CentreOf(VehicleController enemy) => enemy.Node.Position + new Vector3(0, 0.8f, 0);
    private static int CountHits(VehicleController enemy) => (enemy.MaxHP - enemy.CurrentHP) / 10;

    private static int NearestBarrel(MultibarreledWeapon weapon, Shell shell, Vector3 target)
    {
        var barrels = new[] { weapon.barrel }.Concat(weapon.nextBarrels);
        return barrels.MinBy(barrel => DistanceFromLine(barrel.shellLauncher!.Position, shell.Node.Position, target))!.barrelIndex;
    }

    /// <summary>The distance of a shell from the straight line between muzzle and target.</summary>
    private static float DistanceFromLine(Vector3 muzzle, Vector3 shell, Vector3 target) =>
        Vector3.Cross(Vector3.Normalize(target - muzzle), shell - muzzle).Length();
}
