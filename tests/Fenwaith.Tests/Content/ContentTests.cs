using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ContentTests
{
    [Fact]
    public void Every_resource_in_the_library_loads()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Assert.All(Library.Paths.ToArray(), static path =>
        {
            var resource = Library.Find<object>(path);
            Assert.NotNull(resource is Template template ? template.Sample : resource);
        });
    }

    [Fact]
    public void Content_library_has_no_faults()
    {
        using var game = GameHost.Start();
        var faults = string.Join('\n', new GameContent(GameAssemblies.Content).FindFaults());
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
        VehicleKind kind, float widthAtTier1, float heightAtTier1, float lengthAtTier1, float widthAtTier10, float heightAtTier10,
        float lengthAtTier10)
    {
        var sizes = new[] { (1, widthAtTier1, heightAtTier1, lengthAtTier1), (10, widthAtTier10, heightAtTier10, lengthAtTier10) };
        foreach (var (tier, width, height, length) in sizes)
            for (var nation = 1; nation <= 3; nation++)
            {
                var shape = VehicleShape.GetShape(UnlistedDesigns.CreateDesign(kind, nation, tier, isElite: tier == 10));
                var gunTip = shape.MountPosition.Z + shape.Mount.Length;
                var size = Vector3.Max(shape.Bounds.Max, new(0, 0, gunTip)) - shape.Bounds.Min;
                Assert.InRange(size.X / width, 0.85f, 1.15f);
                Assert.InRange(size.Y / height, 0.85f, 1.15f);
                Assert.InRange(size.Z / length, 0.85f, 1.15f);
                Assert.InRange(shape.Mesh.Indices.Length / 3, 500, 2600);
                Assert.InRange(shape.LowDetailMesh.Indices.Length / 3, 100, 820);
                Assert.InRange(shape.Joints.Length, 3, 24);
                Assert.Equal(shape.Armament.Launcher.BoxCount * shape.Armament.Launcher.TubesPerBox, shape.TubePositions.Length);
                Assert.All(shape.Mesh.Vertices, vertex => Assert.True(vertex.Joint < shape.Joints.Length));
            }
    }

    /// <summary>
    /// Casts rays at each mesh. If a ray hits the back of a face first, the mesh has a hole. Tanks are skipped, because they may be open at
    /// the bottom, which nobody sees.
    /// </summary>
    [Fact]
    [Trait("Category", "Slow")]
    public void Vehicle_meshes_have_no_holes()
    {
        const int rayCount = 6000;
        foreach (var kind in Enum.GetValues<VehicleKind>().Except([VehicleKind.Tracked]))
        {
            var shape = VehicleShape.GetShape(UnlistedDesigns.CreateDesign(kind, nation: 1, tier: 8));
            foreach (var mesh in new[] { shape.Mesh, shape.LowDetailMesh })
            {
                var assembledMesh = new Mesh([.. mesh.Vertices.Select(MoveToJoint)], mesh.Indices);
                Assert.InRange(CountVisibleBacks(assembledMesh, rayCount, distance: 20, GetLevelDirection), 0, rayCount / 100);
            }

            Vertex MoveToJoint(Vertex vertex) => vertex with { Position = vertex.Position + shape.Joints[vertex.Joint].Pivot };
        }

        static Vector3 GetLevelDirection(int i) =>
            Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(60 * Noise.GetValue(i, 4) - 30, 360 * Noise.GetValue(i, 5), 0)));
    }

    [Fact]
    public void Turning_the_turret_also_turns_the_gun_and_its_muzzle()
    {
        using var game = GameHost.Start();
        var tank = VehicleShape.GetShape(UnlistedDesigns.CreateDesign(VehicleKind.Tracked, 1, 5)).BuildModel(Color.White);
        Scenes.Root.Add(tank);
        var muzzle = tank.Find("Muzzle0")!;
        var initialPosition = muzzle.Position;
        tank.Find("Turret")!.LocalAngles = new(0, 90, 0);
        Assert.True(initialPosition.Z > 2 && muzzle.Position.X > 2 && MathF.Abs(muzzle.Position.Z) < 1);
        tank.Find("Gun")!.LocalAngles = new(-20, 0, 0);
        Assert.True(muzzle.Position.Y > initialPosition.Y + 0.5f);
    }

    [Fact]
    public void Colliders_match_the_drawn_ground()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Desert().BuildMap());
        List<Model> models = [];
        Scenes.Find("Terrain")!.GetBelow(models);
        const float maxHeightError = 0.1f; // the drawn terrain differs slightly from the exact height
        foreach (var mesh in models.Select(static model => model.Mesh!))
            for (var i = 0; i + 2 < mesh.Indices.Length; i += 33)
            {
                var centre = (GetCornerPosition(mesh, i) + GetCornerPosition(mesh, i + 1) + GetCornerPosition(mesh, i + 2)) / 3;
                Assert.Equal(centre.Y, Terrain.Active!.HeightAt(centre), tolerance: maxHeightError);
            }
        Assert.True(Rays.Raycast(new(326, 15, 200), Vector3.UnitZ, 100, Layers.DefaultMask, out var mesaHit) && mesaHit.Distance < 62);

        static Vector3 GetCornerPosition(Mesh mesh, int index) => mesh.Vertices[mesh.Indices[index]].Position;
    }

    [Fact]
    public void Map_objects_are_not_inside_out()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        const int rayCount = 200;
        List<Collider> colliders = [];
        foreach (var map in MapScenes.Designs) map.BuildMap().GetBelow(colliders);
        Assert.Empty(colliders
            .Where(static collider => collider.Shape.DrawnMesh != null)
            .DistinctBy(static collider => collider.Shape.DrawnMesh)
            .Where(static collider =>
                CountVisibleBacks(collider.Shape.DrawnMesh!, rayCount, distance: 1000, GetDownwardDirection) > rayCount / 10)
            .Select(static collider => collider.Node.Name));

        static Vector3 GetDownwardDirection(int i) =>
            new(Noise.GetValue(i, 4) - 0.5f, -0.5f * Noise.GetValue(i, 5), Noise.GetValue(i, 6) - 0.5f);
    }

    /// <summary>Counts the rays that hit the back of one of the mesh's faces first.</summary>
    /// <param name="getDirection">Returns the direction of a ray by its index.</param>
    private static int CountVisibleBacks(Mesh mesh, int rayCount, float distance, Func<int, Vector3> getDirection)
    {
        var invertedMesh = new Mesh(mesh.Vertices, [.. mesh.Indices.Reverse()]);
        var (min, max) = mesh.BoundingBox;
        return Enumerable.Range(0, rayCount).Count(i =>
        {
            var target = min + (max - min) * new Vector3(Noise.GetValue(i, 1), Noise.GetValue(i, 2), Noise.GetValue(i, 3));
            var rayOrigin = target - distance * getDirection(i);
            if (!invertedMesh.Raycast(rayOrigin, getDirection(i), out _, out var backDistance)) return false;
            return !mesh.Raycast(rayOrigin, getDirection(i), out _, out var frontDistance) || backDistance < frontDistance;
        });
    }

    [Fact]
    public void Vehicles_cannot_drive_into_rocks()
    {
        using var game = GameHost.Start();
        Scenes.Root.Add(new Volcano().BuildMap());
        const float hoodLength = 0.7f;
        var (hitCount, maxDepth) = (0, 0f);
        foreach (var rockPosition in new Vector3[] { new(382, 0, 198), new(147, 0, 161), new(38, 0, 196) })
            for (var degrees = 0; degrees < 360; degrees += 5)
            {
                var offset = Vector3.Transform(40 * Vector3.UnitZ, Rotations.FromAngles(new(0, degrees, 0)));
                var rayOrigin = rockPosition + offset + Vector3.UnitY * (Terrain.Active!.HeightAt(rockPosition + offset * 0.6f) + 1);
                if (!Rays.Raycast(rayOrigin, -offset, 40, 1 | Layers.DrawnMeshesFlag, out var visibleHit)) continue;
                if (!visibleHit.Collider.Node.Name.StartsWith("crag", StringComparison.Ordinal)) continue;
                hitCount++;
                if (!Rays.Raycast(rayOrigin, -offset, 40, 1, out var colliderHit)) colliderHit = visibleHit with { Distance = 40 };
                maxDepth = MathF.Max(maxDepth, colliderHit.Distance - visibleHit.Distance);
            }
        Assert.InRange(hitCount, 100, 216);
        Assert.InRange(maxDepth, 0, hoodLength);
    }

    [Fact]
    public void Colliders_of_rocks_match_their_visible_surface()
    {
        CheckRocks(new Desert(), "mesa");
        CheckRocks(new Arctic(), "ice cliff");
        CheckRocks(new Volcano(), "crag");

        static void CheckRocks(MapDesign map, string rockName)
        {
            using var game = GameHost.Start();
            Scenes.Root.Add(map.BuildMap());
            const float margin = 60, initialPosition = 15, hoodHeight = 1.2f, tolerance = 1.5f;
            var (hitCount, invisibleCount) = (0, 0);
            for (var i = 0; i < 30_000; i++)
            {
                var position = new Vector3(GetCoordinate(Noise.GetValue(i, 1)), 0, GetCoordinate(Noise.GetValue(i, 2)));
                position.Y = Terrain.Active!.HeightAt(position) + hoodHeight;
                var direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, 360 * Noise.GetValue(i, 3), 0)));
                if (!Rays.Raycast(position, direction, initialPosition, 1, out var obstacleHit)) continue;
                if (!obstacleHit.Collider.Node.Name.StartsWith(rockName, StringComparison.Ordinal)) continue;
                hitCount++;
                if (!HitsVisibleMesh(position, direction, obstacleHit.Distance + tolerance)
                    && !HitsVisibleMesh(obstacleHit.Point + 0.1f * obstacleHit.Normal, -obstacleHit.Normal, tolerance))
                    invisibleCount++;
            }
            Assert.InRange(hitCount, 300, 30_000);
            Assert.InRange(invisibleCount / (float)hitCount, 0, 0.03f);

            static float GetCoordinate(float fraction) => float.Lerp(margin, Ground.Size - margin, fraction);
        }

        static bool HitsVisibleMesh(Vector3 rayOrigin, Vector3 direction, float maxDistance) =>
            Rays.Raycast(rayOrigin, direction, maxDistance, 1 | Layers.DrawnMeshesFlag, out _);
    }

    [Fact]
    public void Rocks_have_no_overhangs_above_their_recesses()
    {
        for (var seed = 0; seed < 60; seed++)
        {
            var rockMesh = new MeshBuilder();
            new LayeredRock(seed, Radius: 20, Height: 25, LayerCount: 4) { Colors = [Color.White], TopColor = Color.White }.AddTo(rockMesh);
            Assert.DoesNotContain(rockMesh.Vertices, static vertex => vertex.Normal.Y < -0.9f);
        }
    }

    [Fact]
    public void Rocks_do_not_float_above_slopes()
    {
        CheckRocks(new Desert(), "mesa");
        CheckRocks(new Arctic(), "ice cliff");
        CheckRocks(new Volcano(), "cliff");

        static void CheckRocks(MapDesign map, string rockName)
        {
            using var game = GameHost.Start();
            Scenes.Root.Add(map.BuildMap());
            const float minRoofHeight = 1, gridStep = 2;
            for (var x = 20f; x < Ground.Size - 20; x += gridStep)
                for (var z = 20f; z < Ground.Size - 20; z += gridStep)
                {
                    var groundPosition = new Vector3(x, Terrain.Active!.HeightAt(new(x, 0, z)) + 0.1f, z);
                    var hasRoof = Rays.Raycast(groundPosition, Vector3.UnitY, 2.5f, Layers.DefaultMask, out var roofHit)
                        && roofHit.Distance > minRoofHeight;
                    var isOverhanging = hasRoof && roofHit.Collider!.Node.Name.StartsWith(rockName, StringComparison.Ordinal);
                    Assert.False(isOverhanging, $"{roofHit.Collider?.Node.Name} hangs {roofHit.Distance:0.0} m above {groundPosition:0}");
                }
        }
    }
}
