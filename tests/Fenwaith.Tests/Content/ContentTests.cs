using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_resource_in_the_library_loads()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Assert.All(Library.Paths.ToArray(), static path =>
        {
            var found = Library.Find<object>(path);
            Assert.NotNull(found is Template template ? template.Sample : found);
        });
    }

    [Fact]
    public void Content_library_has_no_faults()
    {
        using var game = GameHost.Start();
        var faults = string.Join('\n', Library.FaultsIn(WholeGame.Content));
        Assert.True(faults == "", faults); // other assertions would truncate a long message
    }

    /// <summary>Width, height and length of each kind of vehicle at tier 1 and tier 10, including the gun but not the antennas.</summary>
    [Theory]
    [InlineData(VehicleKind.Tracked, 2.0f, 1.6f, 4.4f, 4.0f, 2.9f, 8.8f)]
    [InlineData(VehicleKind.Wheeled, 2.0f, 1.7f, 3.7f, 3.6f, 3.2f, 7.4f)]
    [InlineData(VehicleKind.Walking, 2.0f, 2.4f, 2.0f, 3.7f, 5.0f, 4.2f)]
    [InlineData(VehicleKind.Riding, 1.8f, 2.3f, 2.6f, 3.4f, 4.5f, 5.2f)]
    [InlineData(VehicleKind.Rolling, 1.8f, 2.5f, 2.4f, 3.2f, 4.5f, 4.9f)]
    [InlineData(VehicleKind.Flying, 3.8f, 1.2f, 3.2f, 5.5f, 2.2f, 6.3f)]
    [Trait("Category", "Slow")]
    public void Vehicles_have_the_size_of_their_kind_and_tier(
        VehicleKind kind, float width1, float height1, float length1, float width10, float height10, float length10)
    {
        foreach (var (tier, width, height, length) in new[] { (1, width1, height1, length1), (10, width10, height10, length10) })
            for (var nation = 1; nation <= 3; nation++)
            {
                var shape = VehicleShape.Of(UnlistedDesigns.Of(kind, nation, tier, isElite: tier == 10));
                var gunTip = shape.MountPosition.Z + shape.Mount.Length;
                var size = Vector3.Max(shape.Bounds.High, new(0, 0, gunTip)) - shape.Bounds.Low;
                Assert.InRange(size.X / width, 0.85f, 1.15f);
                Assert.InRange(size.Y / height, 0.85f, 1.15f);
                Assert.InRange(size.Z / length, 0.85f, 1.15f);
                Assert.InRange(shape.Mesh.Indices.Length / 3, 500, 2600);
                Assert.InRange(shape.FarMesh.Indices.Length / 3, 100, 820);
                Assert.InRange(shape.Joints.Length, 3, 24);
                Assert.Equal(shape.Armament.Boxes * shape.Armament.Columns * shape.Armament.Rows, shape.Tubes.Length);
                Assert.All(shape.Mesh.Vertices, corner => Assert.True(corner.Joint < shape.Joints.Length));
            }
    }

    /// <summary>
    /// A mesh has a hole where a line of sight hits the back of a face first. Tanks are left out: they may be open at the bottom, which
    /// nobody sees.
    /// </summary>
    [Fact]
    [Trait("Category", "Slow")]
    public void Vehicle_meshes_have_no_holes()
    {
        const int looks = 6000;
        foreach (var kind in Enum.GetValues<VehicleKind>().Except([VehicleKind.Tracked]))
        {
            var shape = VehicleShape.Of(UnlistedDesigns.Of(kind, nation: 1, tier: 8));
            foreach (var mesh in new[] { shape.Mesh, shape.FarMesh })
            {
                var whole = new Mesh([.. mesh.Vertices.Select(InPlace)], mesh.Indices);
                Assert.InRange(CountVisibleBacks(whole, looks, distance: 20, Level), 0, looks / 100);
            }

            Vertex InPlace(Vertex corner) => corner with { Position = corner.Position + shape.Joints[corner.Joint].Pivot };
        }

        static Vector3 Level(int i) =>
            Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(60 * Noise.At(i, 4) - 30, 360 * Noise.At(i, 5), 0)));
    }

    [Fact]
    public void Turning_the_turret_also_turns_the_gun_and_its_muzzle()
    {
        using var game = GameHost.Start();
        var tank = VehicleShape.Of(UnlistedDesigns.Of(VehicleKind.Tracked, 1, 5)).Build(Color.White);
        Scenes.Root.Add(tank);
        var muzzle = tank.Find("Muzzle0")!;
        var ahead = muzzle.Position;
        tank.Find("Turret")!.LocalAngles = new(0, 90, 0);
        Assert.True(ahead.Z > 2 && muzzle.Position.X > 2 && MathF.Abs(muzzle.Position.Z) < 1);
        tank.Find("Gun")!.LocalAngles = new(-20, 0, 0);
        Assert.True(muzzle.Position.Y > ahead.Y + 0.5f);
    }

    [Fact]
    public void Colliders_match_the_drawn_ground()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Desert().Build());
        List<Model> models = [];
        Scenes.Find("Terrain")!.GetBelow(models);
        const float handsBreadth = 0.1f; // the corners of the drawn triangles are slightly offset
        foreach (var mesh in models.Select(static model => model.Mesh!))
            for (var i = 0; i + 2 < mesh.Indices.Length; i += 33)
            {
                var middle = (GetCornerPosition(mesh, i) + GetCornerPosition(mesh, i + 1) + GetCornerPosition(mesh, i + 2)) / 3;
                Assert.Equal(middle.Y, Terrain.Active!.HeightAt(middle), tolerance: handsBreadth);
            }
        Assert.True(Rays.Raycast(new(326, 15, 200), Vector3.UnitZ, 100, Layers.Usual, out var mesa) && mesa.Distance < 62);

        static Vector3 GetCornerPosition(Mesh mesh, int number) => mesh.Vertices[mesh.Indices[number]].Position;
    }

    [Fact]
    public void Map_objects_are_not_inside_out()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        const int looks = 200;
        List<Collider> things = [];
        foreach (var land in MapScenes.Designs) land.Build().GetBelow(things);
        Assert.Empty(things
            .Where(static thing => thing.Shape.DrawnMesh != null)
            .DistinctBy(static thing => thing.Shape.DrawnMesh)
            .Where(static thing =>
                CountVisibleBacks(thing.Shape.DrawnMesh!, looks, distance: 1000, Downwards) > looks / 10)
            .Select(static thing => thing.Node.Name));

        static Vector3 Downwards(int i) => new(Noise.At(i, 4) - 0.5f, -0.5f * Noise.At(i, 5), Noise.At(i, 6) - 0.5f);
    }

    /// <summary>Counts the lines of sight towards a mesh that hit the back of a face first.</summary>
    /// <param name="way">Returns the direction of a line of sight by its index.</param>
    private static int CountVisibleBacks(Mesh mesh, int looks, float distance, Func<int, Vector3> way)
    {
        var insideOut = new Mesh(mesh.Vertices, [.. mesh.Indices.Reverse()]);
        var (low, high) = mesh.BoundingBox;
        return Enumerable.Range(0, looks).Count(i =>
        {
            var aim = low + (high - low) * new Vector3(Noise.At(i, 1), Noise.At(i, 2), Noise.At(i, 3));
            var eye = aim - distance * way(i);
            if (!insideOut.Raycast(eye, way(i), out _, out var back)) return false;
            return !mesh.Raycast(eye, way(i), out _, out var front) || back < front;
        });
    }

    [Fact]
    public void Vehicles_cannot_drive_into_rocks()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Volcano().Build());
        const float aHood = 0.7f;
        var (met, deepest) = (0, 0f);
        foreach (var crag in new Vector3[] { new(382, 0, 198), new(147, 0, 161), new(38, 0, 196) })
            for (var degrees = 0; degrees < 360; degrees += 5)
            {
                var away = Vector3.Transform(40 * Vector3.UnitZ, Rotations.FromAngles(new(0, degrees, 0)));
                var from = crag + away + Vector3.UnitY * (Terrain.Active!.HeightAt(crag + away * 0.6f) + 1);
                if (!Rays.Raycast(from, -away, 40, 1 | Layers.DrawnMeshes, out var seen)) continue;
                if (!seen.Collider.Node.Name.StartsWith("crag", StringComparison.Ordinal)) continue;
                met++;
                if (!Rays.Raycast(from, -away, 40, 1, out var solid)) solid = seen with { Distance = 40 };
                deepest = MathF.Max(deepest, solid.Distance - seen.Distance);
            }
        Assert.InRange(met, 100, 216);
        Assert.InRange(deepest, 0, aHood);
    }

    [Fact]
    public void Colliders_of_rocks_match_their_visible_surface()
    {
        Check(new Desert(), "mesa");
        Check(new Arctic(), "ice cliff");
        Check(new Volcano(), "crag");

        static void Check(MapDesign land, string rock)
        {
            using var game = GameHost.Start();
            Scenes.Root.Add(land.Build());
            const float rim = 60, ahead = 15, hood = 1.2f, aLittle = 1.5f;
            var (met, air) = (0, 0);
            for (var i = 0; i < 30_000; i++)
            {
                var at = new Vector3(Along(Noise.At(i, 1)), 0, Along(Noise.At(i, 2)));
                at.Y = Terrain.Active!.HeightAt(at) + hood;
                var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, 360 * Noise.At(i, 3), 0)));
                if (!Rays.Raycast(at, way, ahead, 1, out var stop)) continue;
                if (!stop.Collider.Node.Name.StartsWith(rock, StringComparison.Ordinal)) continue;
                met++;
                if (!Sees(at, way, stop.Distance + aLittle)
                    && !Sees(stop.Point + 0.1f * stop.Normal, -stop.Normal, aLittle))
                    air++;
            }
            Assert.InRange(met, 300, 30_000);
            Assert.InRange(air / (float)met, 0, 0.03f);

            static float Along(float share) => float.Lerp(rim, Ground.Size - rim, share);
        }

        static bool Sees(Vector3 from, Vector3 way, float metres) =>
            Rays.Raycast(from, way, metres, 1 | Layers.DrawnMeshes, out _);
    }

    [Fact]
    public void Rocks_have_no_overhangs_above_their_recesses()
    {
        for (var seed = 0; seed < 60; seed++)
        {
            var rock = new MeshBuilder();
            Rocks.Layers(rock, seed, radius: 20, height: 25, layers: 4, taper: 0.34f, rough: 0.42f,
                [Color.White], top: Color.White);
            Assert.DoesNotContain(rock.Vertices, static corner => corner.Normal.Y < -0.9f);
        }
    }

    [Fact]
    public void Rocks_do_not_float_above_slopes()
    {
        Check(new Desert(), "mesa");
        Check(new Arctic(), "ice cliff");
        Check(new Volcano(), "cliff");

        static void Check(MapDesign land, string rock)
        {
            using var game = GameHost.Start();
            Scenes.Root.Add(land.Build());
            const float lowVehicle = 1, metresApart = 2;
            for (var x = 20f; x < Ground.Size - 20; x += metresApart)
                for (var z = 20f; z < Ground.Size - 20; z += metresApart)
                {
                    var ground = new Vector3(x, Terrain.Active!.HeightAt(new(x, 0, z)) + 0.1f, z);
                    var hasRoof = Rays.Raycast(ground, Vector3.UnitY, 2.5f, Layers.Usual, out var roof)
                        && roof.Distance > lowVehicle;
                    var hangs = hasRoof && roof.Collider!.Node.Name.StartsWith(rock, StringComparison.Ordinal);
                    Assert.False(hangs, $"{roof.Collider?.Node.Name} hangs {roof.Distance:0.0} m above {ground:0}");
                }
        }
    }
}
