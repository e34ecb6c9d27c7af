using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Fights between vehicles so close together that their guns overlap or have to aim downwards.</summary>
public sealed class CloseQuartersTests
{
    private static readonly Tank[] _tanks = [Tanks.Trident, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Firefly];

    /// <param name="hullDistance">The distance between the two hulls in metres.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(10)]
    public void Every_kind_of_vehicle_can_hit_every_other_kind_at_close_range(float hullDistance)
    {
        const float laneWidth = 14;
        using var battlefield = new Battlefield();
        List<(VehicleController OwnVehicle, VehicleController Enemy)> pairs = [];
        foreach (var model in _tanks)
            foreach (var enemyTank in _tanks)
            {
                var ownVehicle = battlefield.AddVehicle(model, x: 100 + pairs.Count * laneWidth);
                var enemy = battlefield.AddVehicle(enemyTank, isMine: false, isTeamA: false);
                var offset = Vector3.UnitZ * (GetFrontPoint(model).Z + GetFrontPoint(enemyTank).Z + hullDistance);
                enemy.Node.Place(ownVehicle.Node.Position + offset, Rotations.FromAngles(new(0, 180, 0)));
                var hasGapBelow = enemyTank.Kind is VehicleKind.Walking or VehicleKind.Riding; // these robots have only air below the torso
                var aimPoint = hasGapBelow ? enemy.LockPosition : enemy.Node.ToWorld(GetFrontPoint(enemyTank));
                ownVehicle.Aiming.Bot.IsInControl = true;
                ownVehicle.Aiming.Bot.IsFollowingTarget = true;
                ownVehicle.Aiming.Bot.Target = aimPoint;
                pairs.Add((ownVehicle, enemy));
            }

        battlefield.BeginBattle([.. pairs.Select(static pair => pair.OwnVehicle), .. pairs.Select(static pair => pair.Enemy)]);
        foreach (var (ownVehicle, enemy) in pairs)
        {
            Battlefield.EquipWeapons(ownVehicle);
            enemy.Stats.RicochetChance = 0;
        }

        battlefield.Advance(2);
        foreach (var (ownVehicle, _) in pairs) ownVehicle.Weapons.FireGuns();
        battlefield.Advance(2);
        var missingPairs = pairs.Where(static pair => pair.Enemy.CurrentHP == pair.Enemy.MaxHP);
        Assert.Empty(missingPairs.Select(static pair => $"{pair.OwnVehicle.Node.Name} at {pair.Enemy.Node.Name}"));

        static Vector3 GetFrontPoint(Tank model) =>
            VehicleShape.GetShape(VehicleTemplates.GetDesign(model)).Bounds.Max * new Vector3(0, 0.4f, 1);
    }

    [Fact]
    public void Gun_that_reaches_through_a_wall_hits_the_wall()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Trident);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, z: 165, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        Battlefield.EquipWeapons(ownVehicle);
        enemy.Stats.RicochetChance = 0;
        TestObjects.AddBox(ownVehicle.Node.Position + new Vector3(0, 2, 3.8f), new(10, 8, 0.2f), "wall");
        battlefield.AimAt(ownVehicle, enemy.LockPosition);
        ownVehicle.Weapons.FireGuns();
        battlefield.Advance(2);
        Assert.Equal(enemy.MaxHP, enemy.CurrentHP);
    }
}
