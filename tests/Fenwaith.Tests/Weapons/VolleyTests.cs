using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class VolleyTests
{
    [Theory]
    [InlineData(10101, 1)]
    [InlineData(10208, 3)]
    [InlineData(10110, 4)]
    public void Single_trigger_pull_fires_each_barrel_once_and_holding_the_trigger_keeps_the_fire_rate(int tankId, int barrelCount)
    {
        using var battlefield = new Battlefield();
        var (ownVehicle, enemy) = PlaceDuel(battlefield, tankId, damage: 10);
        ownVehicle.Weapons.FireGuns();
        ownVehicle.Weapons.StopFire();
        battlefield.Advance(4);
        Assert.Equal(barrelCount, CountHits(enemy));
        Assert.Equal(barrelCount, ownVehicle.Weapons.Cannon!.GetShots());
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(12, 1 / 30.0);
        ownVehicle.Weapons.StopFire();
        battlefield.Advance(4);
        var expectedHits = ownVehicle.Stats.ShotsPerMinute / 5 + barrelCount;
        Assert.InRange(CountHits(enemy), expectedHits - 1, expectedHits + barrelCount); // a volley that has begun is completed
    }

    [Fact]
    public void Holding_the_trigger_while_aiming_at_the_sky_does_not_accumulate_shots()
    {
        using var battlefield = new Battlefield();
        var (ownVehicle, enemy) = PlaceDuel(battlefield, 10208, damage: 10);
        battlefield.AimAt(ownVehicle, ownVehicle.Node.Position + new Vector3(0, 60, 100));
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(6);
        Assert.Equal(0, CountHits(enemy));
        battlefield.AimAt(ownVehicle, GetCentre(enemy));
        ownVehicle.Weapons.StopFire();
        battlefield.Advance(4);
        Assert.InRange(CountHits(enemy), 0, 9);
    }

    [Fact]
    public void Rotating_barrels_fire_for_a_while_and_then_cool_down()
    {
        using var battlefield = new Battlefield();
        var (ownVehicle, enemy) = PlaceDuel(battlefield, 10104, damage: 10);
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(7.6);
        Assert.False(ownVehicle.Weapons.IsReloading);
        Assert.InRange(ownVehicle.Weapons.BurstSecondsLeft, 0.1f, 0.8f);
        battlefield.Advance(1.1);
        Assert.True(ownVehicle.Weapons.IsReloading);
        var previousHits = CountHits(enemy);
        battlefield.Advance(2);
        Assert.True(CountHits(enemy) > previousHits); // the weapon fires again by itself, because the trigger is still held
    }

    [Fact]
    public void Shots_of_remote_vehicles_start_from_the_barrel_that_fired_them()
    {
        using var battlefield = new Battlefield();
        var remoteVehicle = battlefield.AddVehicle(Tanks.Trident, isMine: false);
        battlefield.BeginBattle(remoteVehicle);
        Battlefield.EquipWeapons(remoteVehicle);
        var weapon = (MultibarreledWeapon)remoteVehicle.Weapons.Cannon!;
        Assert.Equal([0, 1, 2], [weapon.barrel.barrelIndex, .. weapon.nextBarrels.Select(static barrel => barrel.barrelIndex)]);
        var target = remoteVehicle.Node.Position + new Vector3(20, 2, 200);
        // Fires several shots at once, because a delayed message may arrive together with the next one.
        foreach (var barrel in new[] { 2, 0, 0, 7 }) remoteVehicle.Weapons.Replay.FireShell(target, barrel);
        List<Shell> shells = [];
        Scenes.Find("Temp")!.GetBelow(shells);
        var flyingShells = shells.Where(static shell => shell.Node.IsOn).ToArray();
        Assert.Equal(3, flyingShells.Length);
        Assert.Equal([0, 0, 2], flyingShells.Select(shell => FindNearestBarrel(weapon, shell, target)).Order());
        // All shots share one extra voice, because several sounds at once used to be too loud.
        Assert.Single(weapon.GunshotSound!.ExtraVoices);
    }

    [Fact]
    public void Average_damage_is_the_mean_of_minimum_and_maximum_and_shells_are_reused()
    {
        using var battlefield = new Battlefield();
        var (ownVehicle, enemy) = PlaceDuel(battlefield, 10101, damage: 0);
        var weapon = ownVehicle.Weapons.Cannon!;
        weapon.shotsPerMinute = 1500;
        weapon.shellDamageMin = 17;
        weapon.shellDamageMax = 43;
        weapon.Setup(ownVehicle, ownVehicle.Weapons.FireControl!);
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(5);
        var objectCount = Scenes.Find("Temp")!.ChildCount;
        var previousHitPoints = enemy.CurrentHP;
        var damages = new List<int>();
        while (damages.Count < 1000)
        {
            battlefield.Advance(Battlefield.StepSeconds);
            if (enemy.CurrentHP < previousHitPoints) damages.Add(previousHitPoints - enemy.CurrentHP);
            previousHitPoints = enemy.CurrentHP;
        }
        Assert.Equal((17, 43), (damages.Min(), damages.Max()));
        Assert.InRange(damages.Average(), 29, 31);
        Assert.Equal(objectCount, Scenes.Find("Temp")!.ChildCount);
    }

    /// <summary>Places the player's vehicle with its own weapons, aimed at an enemy that can't be destroyed.</summary>
    private static (VehicleController OwnVehicle, VehicleController Enemy) PlaceDuel(Battlefield battlefield, int tankId, int damage)
    {
        var ownVehicle = battlefield.AddVehicle(Tanks.Get(tankId));
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: 200, isMine: false, isTeamA: false, isFacingSouth: true);
        ownVehicle.TankId = tankId;
        battlefield.BeginBattle(ownVehicle, enemy);
        Battlefield.EquipWeapons(ownVehicle);
        enemy.MaxHP = 1_000_000;
        enemy.CurrentHP = 1_000_000;
        enemy.Stats.RicochetChance = 0;
        enemy.Stats.Armour = 0;
        ownVehicle.Weapons.Cannon!.shellDamageMin = damage;
        ownVehicle.Weapons.Cannon!.shellDamageMax = damage;
        battlefield.AimAt(ownVehicle, GetCentre(enemy));
        return (ownVehicle, enemy);
    }

    private static Vector3 GetCentre(VehicleController enemy) => enemy.Node.Position + new Vector3(0, 0.8f, 0);
    private static int CountHits(VehicleController enemy) => (enemy.MaxHP - enemy.CurrentHP) / 10;

    private static int FindNearestBarrel(MultibarreledWeapon weapon, Shell shell, Vector3 target)
    {
        var barrels = new[] { weapon.barrel }.Concat(weapon.nextBarrels);
        return barrels.MinBy(barrel => GetDistanceFromLine(barrel.shellLauncher!.Position, shell.Node.Position, target))!.barrelIndex;
    }

    /// <summary>The distance in metres of a shell from the straight line between the muzzle and the target.</summary>
    private static float GetDistanceFromLine(Vector3 muzzlePosition, Vector3 shellPosition, Vector3 target) =>
        Vector3.Cross(Vector3.Normalize(target - muzzlePosition), shellPosition - muzzlePosition).Length();
}
