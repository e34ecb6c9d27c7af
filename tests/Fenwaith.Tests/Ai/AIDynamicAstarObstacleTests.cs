using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AIDynamicAstarObstacleTests
{
    private const float CellCentre = 205; // x and z of the centre of a cell in the pathfinding grid

    [Theory]
    [InlineData(0, false)]
    [InlineData(0.9f, false)]
    [InlineData(1.1f, true)]
    public void Pathfinding_grid_is_updated_when_a_vehicle_moves_more_than_a_metre(float distance, bool isUpdated)
    {
        using var battlefield = new Battlefield();
        var (_, otherVehicle) = PlaceVehicles(battlefield);
        var previousBounds = otherVehicle.Node.Get<AIDynamicAstarObstacle>()!.Bounds;
        otherVehicle.Node.Position += new Vector3(distance, 0, 0);
        battlefield.Advance(0.6);
        var boundsShift = otherVehicle.Node.Get<AIDynamicAstarObstacle>()!.Bounds.Min.X - previousBounds.Min.X;
        Assert.Equal(isUpdated ? distance : 0, boundsShift, tolerance: 0.01f);
    }

    [Fact]
    public void Paths_avoid_vehicles_at_their_current_positions()
    {
        using var battlefield = new Battlefield();
        var (bot, otherVehicle) = PlaceVehicles(battlefield);
        Assert.False(IsPathStraight(bot, CellCentre));
        Assert.True(IsPathStraight(otherVehicle, CellCentre)); // a vehicle doesn't block its own path
        otherVehicle.Node.Position += new Vector3(200, 0, 0);
        battlefield.Advance(0.6);
        Assert.True(IsPathStraight(bot, CellCentre));
        Assert.False(IsPathStraight(bot, CellCentre + 200));
    }

    [Fact]
    public void Vehicle_that_disappears_frees_only_its_own_grid_cells()
    {
        using var battlefield = new Battlefield();
        var (bot, otherVehicle) = PlaceVehicles(battlefield);
        var neighbourVehicle = battlefield.AddVehicle(Tanks.Rapier, x: CellCentre + 3, z: CellCentre, isMine: false);
        battlefield.BeginBattle(neighbourVehicle);
        AIManager.Instance!.SetVehicles([bot, otherVehicle, neighbourVehicle]);
        battlefield.Advance(0.1);
        otherVehicle.Node.Destroy();
        battlefield.Advance(0.1);
        Assert.False(IsPathStraight(bot, CellCentre));
        neighbourVehicle.Node.Destroy();
        battlefield.Advance(0.1);
        Assert.True(IsPathStraight(bot, CellCentre));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the vehicle is restored as a wreck after a reconnect
    public void Destroyed_robot_blocks_paths_only_if_it_leaves_a_wreck(bool isOldWreck)
    {
        using var battlefield = new Battlefield();
        var (bot, _) = PlaceVehicles(battlefield);
        var robots = Enumerable.Range(3, 6)
            .Select(i => battlefield.AddVehicle(Tanks.Triton, x: 100 * i + 5, z: CellCentre, isMine: false))
            .ToArray();
        battlefield.BeginBattle(robots);
        if (!isOldWreck) AIManager.Instance!.SetVehicles([bot, .. robots]);
        battlefield.Advance(0.1);
        foreach (var robot in robots) robot.Explode(); // only some robots leave a wreck
        AIManager.Instance!.SetVehicles([bot, .. robots]);
        battlefield.Advance(0.1);
        Assert.All(robots, robot => Assert.Equal(!robot.Wreck.Model!.IsOn, IsPathStraight(bot, robot.Node.Position.X)));
        Assert.Equal(2, robots.Select(static robot => robot.Wreck.Model!.IsOn).Distinct().Count());
    }

    /// <summary>Places a bot far away, and another vehicle in the centre of a cell of the pathfinding grid.</summary>
    private static (VehicleController Bot, VehicleController OtherVehicle) PlaceVehicles(Battlefield battlefield)
    {
        var manager = new AIManager();
        Scenes.Root.Add(new Node("AIManager") { manager });
        var bot = battlefield.AddVehicle(Tanks.Rapier, x: 700, z: 700, isMine: false);
        var otherVehicle = battlefield.AddVehicle(Tanks.Rapier, x: CellCentre, z: CellCentre, isMine: false);
        battlefield.BeginBattle(bot, otherVehicle);
        manager.SetVehicles([bot, otherVehicle]);
        Battlefield.EquipWeapons(bot, isAI: true);
        battlefield.Advance(0.1);
        return (bot, otherVehicle);
    }

    /// <summary>Whether the path from south to north past this x position is a straight line.</summary>
    private static bool IsPathStraight(VehicleController vehicle, float x) =>
        AIManager.Instance!.Pathfinder.FindPath(new(x, 5, CellCentre - 50), new(x, 5, CellCentre + 50), vehicle).Count == 2;
}
