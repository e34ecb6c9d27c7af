using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Tests single shells that are launched directly, without firing a vehicle's gun.</summary>
public sealed class ShellTests
{
    private static readonly Vector3 _hullOffset = new(0, 1.2f, 0);

    [Fact]
    public void Reused_shell_keeps_no_state_of_its_last_shot()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        enemy.Ricochet = 0;
        var shell = FireShell(own, enemy);
        field.Advance(2);
        Assert.Equal((enemy.MaxHP - 50, false), (enemy.CurrentHP, shell.Node.IsOn));

        shell.Setup(new Node("Bunker", at: enemy.Node.Position + _hullOffset - new Vector3(0, 0, 40)), 300); // this shot has no owner
        field.Advance(0.5);
        Assert.InRange(shell.Node.Position.Z, 240, 250); // the shell has hit the enemy
        Assert.Equal(enemy.MaxHP - 50, enemy.CurrentHP);
    }

    /// <summary>After a reconnect, the game removes all vehicles and creates them again.</summary>
    [Fact]
    public void Shell_of_a_removed_vehicle_flies_on_and_deals_no_damage()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        var shell = FireShell(own, enemy);
        field.Advance(0.1);
        field.Battle.RemoveAllJoinedTanks();
        own.Node.Destroy();
        field.Advance(0.4);
        Assert.InRange(shell.Node.Position.Z, 240, 250);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }

    [Fact]
    public void Simultaneous_hits_in_the_same_position_cause_one_explosion()
    {
        using var field = new Battlefield();
        var place = new Vector3(500, 5, 200);
        Strike(place);
        Strike(place + Vector3.UnitX);
        Assert.Equal(1, Bursts());
        Strike(place + 20 * Vector3.UnitX); // 20 m away, so this is another vehicle's shell
        Assert.Equal(2, Bursts());
        field.Advance(0.1);
        Strike(place);
        Assert.Equal(3, Bursts());

        static void Strike(Vector3 at) =>
            ExplosionManager.Instance!.CreatePooledExplosion(ExplosionEnum.CartridgeHitGround, at, Vector3.UnitY);

        static int Bursts()
        {
            var bursts = new List<Explosion>();
            Scenes.Root.GetBelow(bursts);
            return bursts.Count(static burst => burst.IsLive);
        }
    }

    [Fact]
    public void Shield_absorbs_a_hit_and_lights_up()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        enemy.Ricochet = 0;
        enemy.ShieldTimeInSec = 4;
        enemy.ShieldReloadTimeInSec = 0.5f;
        enemy.ActivateShield();
        field.Advance(1.5);
        var bubble = enemy.Shield!.Get<ShieldController>()!;
        var usual = bubble.renderer!.OwnMaterial.Color;
        FireShell(own, enemy);
        field.Advance(0.4);
        Assert.NotEqual(usual, bubble.renderer.OwnMaterial.Color);
        Assert.True(bubble.HitEffect!.IsOn);
        field.Advance(0.6);
        Assert.Equal(usual, bubble.renderer.OwnMaterial.Color);
        field.Advance(2);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
        FireShell(own, enemy);
        field.Advance(1);
        Assert.Equal(enemy.MaxHP - 50, enemy.CurrentHP);
    }

    [Fact]
    [ExpectsErrors("Not pooled object")]
    public void Shell_pool_grows_to_its_limit_and_then_reuses_the_oldest_shell()
    {
        using var field = new Battlefield();
        var pools = PoolManager.Instance;
        Shell Take()
        {
            var shell = pools.GetPooledShell(ShellType.RedProjectile)!;
            Assert.False(shell.Node.IsOn);
            shell.Setup(new Node("Muzzle", at: new(500, 300, 500)), 1);
            return shell;
        }
        var first = Take();
        first.Node.IsOn = false;
        Assert.NotSame(first, Take());
        first.Node.IsOn = true;
        var taken = Enumerable.Range(0, 98).Select(_ => Take()).ToHashSet();
        Assert.Equal(98, taken.Count); // with the first two, these are all 100 shells of the pool
        var made = Scenes.Find("Temp")!.ChildCount;

        // The oldest shell is always reused first.
        Assert.Equal(98, Enumerable.Range(0, 500).Select(_ => Take()).TakeLast(100).Intersect(taken).Count());
        Assert.Equal(made, Scenes.Find("Temp")!.ChildCount);
        Assert.Null(pools.GetPooledShell(ShellType.BlueLaser));
    }

    private static Shell FireShell(VehicleController own, VehicleController target)
    {
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!;
        var weapon = new Weapon { shellDamageMin = 50, shellDamageMax = 50 };
        var muzzle = new Node("Muzzle", at: own.Node.Position + _hullOffset);
        shell.Setup(weapon, own, muzzle, 300, target.Node.Position + _hullOffset);
        return shell;
    }
}
