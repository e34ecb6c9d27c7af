using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Fights between vehicles so close together that their guns overlap or have to aim downwards.</summary>
public sealed class CloseQuartersTests
{
    private static readonly Tank[] _kinds = [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Firefly];

    /// <param name="gap">The distance between the two hulls in metres.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(10)]
    public void Every_kind_of_vehicle_can_hit_every_other_kind_at_close_range(float gap)
    {
        const float lane = 14;
        using var field = new Battlefield();
        List<(VehicleController Own, VehicleController Enemy)> pairs = [];
        foreach (var model in _kinds)
            foreach (var target in _kinds)
            {
                var own = field.AddVehicle(model, x: 100 + pairs.Count * lane);
                var enemy = field.AddVehicle(target, isMine: false, isTeamA: false);
                var way = Vector3.UnitZ * (Front(model).Z + Front(target).Z + gap);
                enemy.Node.Place(own.Node.Position + way, Rotations.FromAngles(new(0, 180, 0)));
                var hasAirBelow = target.Kind is VehicleKind.Walking or VehicleKind.Riding; // aim at the torso, not at the air below it
                var aim = hasAirBelow ? enemy.LockPosition : enemy.Node.ToWorld(Front(target));
                own.ExternalTurretControl = true;
                own.EnableExternalTurretRotation = true;
                own.ExternalTargetPoint = aim;
                pairs.Add((own, enemy));
            }

        field.Begin([.. pairs.Select(static pair => pair.Own), .. pairs.Select(static pair => pair.Enemy)]);
        foreach (var (own, enemy) in pairs)
        {
            Battlefield.Arm(own);
            enemy.Ricochet = 0;
        }

        field.Advance(2);
        foreach (var (own, _) in pairs) own.Fire();
        field.Advance(2);
        var missed = pairs.Where(static pair => pair.Enemy.CurrentHP == pair.Enemy.MaxHP);
        Assert.Empty(missed.Select(static pair => $"{pair.Own.Node.Name} at {pair.Enemy.Node.Name}"));

        static Vector3 Front(Tank model) =>
            VehicleShape.Of(VehicleTemplates.GetDesign(model)).Bounds.High * new Vector3(0, 0.4f, 1);
    }

    [Fact]
    public void Gun_that_reaches_through_a_wall_hits_the_wall()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Trident);
        var enemy = field.AddVehicle(Tanks.Bertha, z: 165, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        Battlefield.Arm(own);
        enemy.Ricochet = 0;
        TestObjects.Box(own.Node.Position + new Vector3(0, 2, 3.8f), new(10, 8, 0.2f), "wall");
        field.Aim(own, enemy.LockPosition);
        own.Fire();
        field.Advance(2);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }
}
