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
        using var field = new Battlefield(static (_, z) => 20 + 0.18f * z);
        var vehicle = field.AddVehicle(Tanks.All.First(tank => tank.Kind == kind));
        field.Begin(vehicle);
        var start = vehicle.Node.Position;
        field.Drive(5, accel: 1);
        var (marks, end) = (Marks(), vehicle.Node.Position);
        Assert.All(marks, mark => Assert.InRange(mark.Y - field.Ground.HeightAt(mark), 0.01f, 0.05f));
        Assert.InRange(marks.Max(static mark => mark.Z), end.Z - 4, end.Z + 2);
        Assert.InRange(marks.Min(static mark => mark.Z), start.Z - 3, end.Z - 15);
        Assert.InRange(marks.Max(mark => MathF.Abs(mark.X - start.X)), 0.2f, 2.5f);

        field.Drive(25, accel: 0);
        Assert.Equal(kind == VehicleKind.Walking, Marks().Count > 0);
    }

    [Fact]
    public void Tracks_of_the_watched_vehicle_stay_up_to_a_maximum_length()
    {
        using var field = new Battlefield(hasView: true);
        var tank = field.AddVehicle(Tanks.Mosquito);
        field.Begin(tank);
        field.FollowWithCamera(tank);
        var start = tank.Node.Position.Z;
        field.Drive(8, accel: 1);
        field.Drive(60, accel: 0);
        Assert.InRange(Marks().Min(static mark => mark.Z), start - 3, start + 3);
        field.Drive(20, accel: 1);
        Assert.InRange(tank.Node.Position.Z - Marks().Min(static mark => mark.Z), 165, 200);
    }

    [Fact]
    public void Driving_over_existing_tracks_adds_no_marks()
    {
        using var field = new Battlefield(hasView: true);
        var tank = field.AddVehicle(Tanks.Mosquito);
        field.Begin(tank);
        field.FollowWithCamera(tank);
        for (var i = 0; i < 5; i++)
        {
            field.Drive(3, accel: 1);
            field.Drive(3, accel: -1);
        }
        var marks = Marks();
        var metres = marks.Max(static mark => mark.Z) - marks.Min(static mark => mark.Z);
        Assert.InRange(marks.Count / 4, 2 * metres, 2 * 1.5f * metres); // two tracks, each made of patches 0.8 m long
        Assert.All(marks.Chunk(4), static corners => // no patch is twisted, even where the tank reversed
            Assert.True((corners[1] - corners[0]).X * (corners[3] - corners[2]).X > 0));
    }

    [Fact]
    public void Robot_leaves_evenly_spaced_alternating_footprints()
    {
        using var field = new Battlefield();
        var robot = field.AddVehicle(Tanks.Seth);
        field.Begin(robot);
        field.Drive(5, accel: 1);
        var prints = Marks().Chunk(4)
            .Select(static corners => corners.Aggregate(Vector3.Add) / 4)
            .OrderBy(static print => print.Z)
            .Skip(3) // ignores the first steps
            .ToArray();
        Assert.InRange(prints.Length, 8, 60);
        var step = (prints[^1].Z - prints[0].Z) / (prints.Length - 1);
        for (var i = 1; i < prints.Length; i++)
        {
            Assert.InRange(prints[i].Z - prints[i - 1].Z, step * 0.8f, step * 1.2f);
            Assert.True((prints[i].X - 500) * (prints[i - 1].X - 500) < 0, "The same foot has left two prints in a row.");
        }
    }

    [Fact]
    public void Marks_appear_only_on_dry_ground_that_is_not_too_steep()
    {
        using var field = new Battlefield(static (x, _) => x switch { < 200 => 5, < 400 => 8, _ => 8 + 2 * (x - 400) });
        Scenes.Root.Add(new Node("Water") { new Liquid { Level = 6 } });
        field.Advance(0.1);
        Assert.True(GroundMarks.CanLeaveMark(new(300, 8.1f, 100), reach: 0.5f));
        Assert.False(GroundMarks.CanLeaveMark(new(300, 9, 100), reach: 0.5f), "in the air");
        Assert.False(GroundMarks.CanLeaveMark(new(100, 5, 100), reach: 0.5f), "under water");
        Assert.False(GroundMarks.CanLeaveMark(new(410, 28, 100), reach: 0.5f), "on steep rock");
    }

    /// <summary>Returns the corner points of all visible marks.</summary>
    private static List<Vector3> Marks()
    {
        List<GroundMarks> all = [];
        Scenes.Root.GetBelow(all);
        var corners = all.Where(static marks => !marks.IsEmpty)
            .SelectMany(static marks => marks.Node.Get<Model>()!.Mesh!.Vertices);
        return [.. corners.Where(static corner => corner.Untinted > 0).Select(static corner => corner.Position)];
    }
}
