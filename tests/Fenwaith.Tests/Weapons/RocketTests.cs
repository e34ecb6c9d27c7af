using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RocketTests
{
    private const float MetresPerSecond = 100;

    [Theory]
    [InlineData(25, 0, 60)]
    [InlineData(60, 0, 30)]
    [InlineData(120, 14, 60)]
    [InlineData(250, 20, 120)]
    public void Rocket_follows_and_hits_a_moving_target(float metres, float targetMetresPerSecond, int framesPerSecond)
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito, z: 100);
        var target = field.AddVehicle(Tanks.Reaper, z: 100 + metres, isMine: false, isTeamA: false);
        field.Begin(own, target);
        target.Ricochet = 0;
        var rocket = FireRocket(own, target);
        for (var i = 0; i < 12 * framesPerSecond && target.CurrentHP == target.MaxHP; i++)
        {
            target.Node.Position += new Vector3(targetMetresPerSecond / framesPerSecond, 0, 0);
            field.Advance(0.9 / framesPerSecond, 1.0 / framesPerSecond);
        }
        Assert.Equal(target.MaxHP - 50, target.CurrentHP);
        field.Advance(3);
        Assert.False(rocket.Node.IsOn);
    }

    [Fact]
    public void Rocket_loses_a_target_that_teleports_but_still_flies_to_a_destroyed_one()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito, z: 100);
        var jumper = field.AddVehicle(Tanks.Reaper, z: 300, isMine: false, isTeamA: false);
        var dying = field.AddVehicle(Tanks.Reaper, x: 540, z: 300, isMine: false, isTeamA: false);
        field.Begin(own, jumper, dying);
        var (first, second) = (FireRocket(own, jumper), FireRocket(own, dying));
        field.Advance(0.5);
        PoolManager.Instance.VehicleIsTeleporting(jumper);
        jumper.Node.Position += new Vector3(0, 0, 300);
        dying.CurrentHP = 0;
        Assert.Equal((null, dying), (first.targetVehicle, second.targetVehicle));
        field.Advance(6);
        Assert.Equal(jumper.MaxHP, jumper.CurrentHP);
        Assert.InRange(first.Node.Position.Z, 290, 310); // the rocket hits the position from which its target jumped
        Assert.InRange(second.Node.Position.Z, 100, 290);
    }

    [Fact]
    public void Rocket_explodes_on_the_water_surface()
    {
        using var field = new Battlefield();
        Scenes.Root.Add(new Node("River") { new Liquid { Level = 6 } });
        var own = field.AddVehicle(Tanks.Mosquito, z: 100);
        field.Begin(own);
        var rocket = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var tube = new Node("Tube", at: own.Node.Position + new Vector3(0, 3, 0));
        rocket.Setup(own, tube, MetresPerSecond, own.Node.Position + new Vector3(0, 0, 100));
        while (rocket is { Node.IsOn: true, Visual.IsOn: true }) field.Advance(0.02);
        List<Explosion> bursts = [];
        Scenes.Root.GetBelow(bursts);
        var splash = bursts.Single(static burst => burst.Node is { IsOn: true, Name: "WaterHit" }).Node;
        Assert.Equal(200, splash.Position.Z, tolerance: 3f);
    }

    [Fact]
    public void Target_is_locked_after_three_seconds_in_the_crosshair()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        var one = field.AddVehicle(Tanks.Reaper, z: 250, isMine: false, isTeamA: false);
        var other = field.AddVehicle(Tanks.Reaper, x: 510, z: 250, isMine: false, isTeamA: false);
        field.Begin(own, one, other);
        field.Aim(own, one.Node.Position);
        var rockets = new RocketLocking();
        own.Node.Add(rockets);
        rockets.Setup(isAi: false, isMain: true);

        rockets.StartLocking(one);
        field.Advance(2.9);
        rockets.StopLocking(one);
        Assert.Equal((LockState.unlock, null), (rockets.lockState, rockets.locketVehicle));

        rockets.StartLocking(one);
        field.Advance(3.1);
        rockets.StopLocking(one);
        Assert.Equal((LockState.locked, one), (rockets.lockState, rockets.locketVehicle));

        rockets.StartLocking(other);
        Assert.Equal(LockState.unlock, rockets.lockState);
        rockets.StartLocking(other);
        Assert.Equal((LockState.locking, other), (rockets.lockState, rockets.locketVehicle));
        other.CurrentHP = 0;
        field.Advance(0.1);
        Assert.Equal(LockState.unlock, rockets.lockState);
    }

    private static RocketShell FireRocket(VehicleController own, VehicleController target)
    {
        var rocket = (RocketShell)PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        var tube = new Node("Tube", at: own.Node.Position + new Vector3(0, 3, 0), turn: new(-20, 0, 0));
        rocket.Setup(new Weapon { shellDamageMin = 50, shellDamageMax = 50 }, own, tube, MetresPerSecond, target);
        return rocket;
    }
}
