using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests single shells that are launched directly, without firing a vehicle's gun.</summary>
public sealed class ShellTests
{
    private static readonly Vector3 _hullOffset = new(0, 1.2f, 0);

    [Fact]
    public void Reused_shell_keeps_no_state_of_its_last_shot()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        enemy.Stats.RicochetChance = 0;
        var shell = FireShell(ownVehicle, enemy);
        battlefield.Advance(2);
        Assert.Equal((enemy.MaxHP - 50, false), (enemy.CurrentHP, shell.Node.IsOn));

        // This shell doesn't belong to any vehicle.
        shell.Setup(new Node("Bunker", position: enemy.Node.Position + _hullOffset - new Vector3(0, 0, 40)), 300);
        battlefield.Advance(0.5);
        Assert.InRange(shell.Node.Position.Z, 240, 250); // the shell has hit the enemy
        Assert.Equal(enemy.MaxHP - 50, enemy.CurrentHP);
    }

    /// <summary>After a reconnect, the game removes all vehicles and creates them again.</summary>
    [Fact]
    public void Shell_of_a_removed_vehicle_flies_on_and_deals_no_damage()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        var shell = FireShell(ownVehicle, enemy);
        battlefield.Advance(0.1);
        battlefield.Battle.RemoveAllJoinedTanks();
        ownVehicle.Node.Destroy();
        battlefield.Advance(0.4);
        Assert.InRange(shell.Node.Position.Z, 240, 250);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }

    [Fact]
    public void Simultaneous_hits_in_the_same_position_cause_one_explosion()
    {
        using var battlefield = new Battlefield();
        var position = new Vector3(500, 5, 200);
        CreateExplosion(position);
        CreateExplosion(position + Vector3.UnitX);
        Assert.Equal(1, CountExplosions());
        CreateExplosion(position + 20 * Vector3.UnitX); // 20 m away, so this is another vehicle's shell
        Assert.Equal(2, CountExplosions());
        battlefield.Advance(0.1);
        CreateExplosion(position);
        Assert.Equal(3, CountExplosions());

        static void CreateExplosion(Vector3 position) =>
            ExplosionManager.Instance!.ShowHitEffect(ExplosionEnum.CartridgeHitGround, position, Vector3.UnitY);

        static int CountExplosions()
        {
            var explosions = new List<Explosion>();
            Scenes.Root.GetBelow(explosions);
            return explosions.Count(static explosion => explosion.IsLive);
        }
    }

    [Fact]
    public void Shield_absorbs_a_hit_and_lights_up()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        enemy.Stats.RicochetChance = 0;
        enemy.EnergyShield.RaisedSeconds = 4;
        enemy.EnergyShield.ReloadSeconds = 0.5f;
        enemy.EnergyShield.Raise();
        battlefield.Advance(1.5);
        var shield = enemy.EnergyShield.Bubble!.Get<ShieldController>()!;
        var normalColor = shield.renderer!.OwnMaterial.Color;
        FireShell(ownVehicle, enemy);
        battlefield.Advance(0.4);
        Assert.NotEqual(normalColor, shield.renderer.OwnMaterial.Color);
        Assert.True(shield.HitEffect!.IsOn);
        battlefield.Advance(0.6);
        Assert.Equal(normalColor, shield.renderer.OwnMaterial.Color);
        battlefield.Advance(2);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
        FireShell(ownVehicle, enemy);
        battlefield.Advance(1);
        Assert.Equal(enemy.MaxHP - 50, enemy.CurrentHP);
    }

    [Fact]
    [ExpectsErrors("Not pooled object")]
    public void Shell_pool_grows_to_its_limit_and_then_reuses_the_oldest_shell()
    {
        using var battlefield = new Battlefield();
        var poolManager = PoolManager.Instance;
        Shell TakeShell()
        {
            var shell = poolManager.GetPooledShell(ShellType.RedProjectile)!;
            Assert.False(shell.Node.IsOn);
            shell.Setup(new Node("Muzzle", position: new(500, 300, 500)), 1);
            return shell;
        }
        var firstShell = TakeShell();
        firstShell.Node.IsOn = false;
        Assert.NotSame(firstShell, TakeShell());
        firstShell.Node.IsOn = true;
        var takenShells = Enumerable.Range(0, 98).Select(_ => TakeShell()).ToHashSet();
        Assert.Equal(98, takenShells.Count); // together with the first two shells, all 100 shells of the pool are now in use
        var objectCount = Scenes.Find("Temp")!.ChildCount;

        // The oldest shell is always reused first.
        Assert.Equal(98, Enumerable.Range(0, 500).Select(_ => TakeShell()).TakeLast(100).Intersect(takenShells).Count());
        Assert.Equal(objectCount, Scenes.Find("Temp")!.ChildCount);
        Assert.Null(poolManager.GetPooledShell(ShellType.BlueLaser));
    }

    private static Shell FireShell(VehicleController ownVehicle, VehicleController target)
    {
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!;
        var weapon = new Weapon { shellDamageMin = 50, shellDamageMax = 50 };
        var muzzle = new Node("Muzzle", position: ownVehicle.Node.Position + _hullOffset);
        shell.Setup(ownVehicle, muzzle, 300, target.Node.Position + _hullOffset, weapon);
        return shell;
    }
}
