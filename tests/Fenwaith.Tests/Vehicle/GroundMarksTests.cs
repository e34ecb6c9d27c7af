using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class GroundMarksTests
{
    [Theory]
    [InlineData(VehicleKind.Tracked)]
    [InlineData(VehicleKind.Wheeled)]
    [InlineData(VehicleKind.Walking)]
    [InlineData(VehicleKind.Riding)]
    [InlineData(VehicleKind.Rolling)]
    public void Track_and_wheel_marks_fade_but_footprints_stay(VehicleKind kind)
    {
        using var battlefield = new Battlefield(static (_, z) => 20 + 0.18f * z);
        var vehicle = battlefield.AddVehicle(Tanks.All.First(tank => tank.Kind == kind));
        battlefield.BeginBattle(vehicle);
        var startPosition = vehicle.Node.Position;
        battlefield.Drive(5, accel: 1);
        var (markCorners, endPosition) = (GetMarkCorners(), vehicle.Node.Position);
        Assert.All(markCorners, corner => Assert.InRange(corner.Y - battlefield.Ground.HeightAt(corner), 0.01f, 0.05f));
        Assert.InRange(markCorners.Max(static corner => corner.Z), endPosition.Z - 4, endPosition.Z + 2);
        Assert.InRange(markCorners.Min(static corner => corner.Z), startPosition.Z - 3, endPosition.Z - 15);
        Assert.InRange(markCorners.Max(corner => MathF.Abs(corner.X - startPosition.X)), 0.2f, 2.5f);

        battlefield.Drive(25, accel: 0);
        Assert.Equal(kind == VehicleKind.Walking, GetMarkCorners().Count > 0);
    }

    [Fact]
    public void Tracks_of_the_watched_vehicle_stay_up_to_a_maximum_length()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var tank = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(tank);
        battlefield.FollowWithCamera(tank);
        var startZ = tank.Node.Position.Z;
        battlefield.Drive(8, accel: 1);
        battlefield.Drive(60, accel: 0);
        Assert.InRange(GetMarkCorners().Min(static corner => corner.Z), startZ - 3, startZ + 3);
        battlefield.Drive(20, accel: 1);
        Assert.InRange(tank.Node.Position.Z - GetMarkCorners().Min(static corner => corner.Z), 165, 200);
    }

    [Fact]
    public void Driving_over_existing_tracks_adds_no_marks()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var tank = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(tank);
        battlefield.FollowWithCamera(tank);
        for (var i = 0; i < 5; i++)
        {
            battlefield.Drive(3, accel: 1);
            battlefield.Drive(3, accel: -1);
        }
        var markCorners = GetMarkCorners();
        var trackLength = markCorners.Max(static corner => corner.Z) - markCorners.Min(static corner => corner.Z);
        Assert.InRange(markCorners.Count / 4, 2 * trackLength, 2 * 1.5f * trackLength); // two tracks, each made of patches 0.8 m long
        Assert.All(markCorners.Chunk(4), static vertices => // no patch is twisted, even where the tank reversed
            Assert.True((vertices[1] - vertices[0]).X * (vertices[3] - vertices[2]).X > 0));
    }

    [Fact]
    public void Robot_leaves_evenly_spaced_alternating_footprints()
    {
        using var battlefield = new Battlefield();
        var robot = battlefield.AddVehicle(Tanks.Seth);
        battlefield.BeginBattle(robot);
        battlefield.Drive(5, accel: 1);
        var footprints = GetMarkCorners().Chunk(4)
            .Select(static vertices => vertices.Aggregate(Vector3.Add) / 4)
            .OrderBy(static footprint => footprint.Z)
            .Skip(3) // the robot may still be speeding up during its first steps
            .ToArray();
        Assert.InRange(footprints.Length, 8, 60);
        var stepLength = (footprints[^1].Z - footprints[0].Z) / (footprints.Length - 1);
        for (var i = 1; i < footprints.Length; i++)
        {
            Assert.InRange(footprints[i].Z - footprints[i - 1].Z, stepLength * 0.8f, stepLength * 1.2f);
            Assert.True((footprints[i].X - 500) * (footprints[i - 1].X - 500) < 0, "The same foot has left two prints in a row.");
        }
    }

    [Fact]
    public void Marks_appear_only_on_dry_ground_that_is_not_too_steep()
    {
        using var battlefield = new Battlefield(static (x, _) => x switch { < 200 => 5, < 400 => 8, _ => 8 + 2 * (x - 400) });
        Scenes.Root.Add(new Node("Water") { new Liquid { Level = 6 } });
        battlefield.Advance(0.1);
        Assert.True(GroundMarks.CanLeaveMark(new(300, 8.1f, 100), maxDistance: 0.5f));
        Assert.False(GroundMarks.CanLeaveMark(new(300, 9, 100), maxDistance: 0.5f), "in the air");
        Assert.False(GroundMarks.CanLeaveMark(new(100, 5, 100), maxDistance: 0.5f), "under water");
        Assert.False(GroundMarks.CanLeaveMark(new(410, 28, 100), maxDistance: 0.5f), "on steep rock");
    }

    /// <summary>Returns the corner points of all visible marks.</summary>
    private static List<Vector3> GetMarkCorners()
    {
        List<GroundMarks> groundMarks = [];
        Scenes.Root.GetBelow(groundMarks);
        var vertices = groundMarks.Where(static component => !component.IsEmpty)
            .SelectMany(static component => component.Node.Get<Model>()!.Mesh!.Vertices);
        return [.. vertices.Where(static vertex => vertex.OwnColorWeight > 0).Select(static vertex => vertex.Position)];
    }
}
