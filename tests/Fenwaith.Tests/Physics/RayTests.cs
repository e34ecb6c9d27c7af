namespace Fenwaith.Tests;

public sealed class RayTests
{
    private static readonly Vector3 _rayOrigin = new(50, 1, 50);

    [Fact]
    public void Ray_finds_the_nearest_collider_within_its_layers_and_length()
    {
        using var game = GameHost.Start();
        TestObjects.AddTerrain((_, _) => 0, size: 200, cellCount: 4);
        var nearBox = TestObjects.AddBox(new(50, 1, 60), Vector3.One, "near", layer: 3 + 2);
        TestObjects.AddBox(new(50, 1, 70), Vector3.One, "volume", layer: 2, isVolume: true);
        TestObjects.AddBox(new(50, 1, 80), Vector3.One, "far");

        Assert.True(Rays.Raycast(_rayOrigin, Vector3.UnitZ * 7, 100, Layers.All, out var hit)); // the direction vector may have any length
        Assert.Equal(("near", -Vector3.UnitZ), (hit.Collider.Node.Name, hit.Normal));
        Assert.Equal((9.5f, 59.5f), (MathF.Round(hit.Distance, 3), MathF.Round(hit.Point.Z, 3)));
        Assert.False(Rays.Raycast(_rayOrigin, Vector3.UnitZ, 9.4f, Layers.All, out _));
        Assert.Equal(["near", "volume", "far"], GetNodeNames(Rays.RaycastAll(_rayOrigin, Vector3.UnitZ, 100, Layers.All)));
        Assert.Equal(["near", "far"], GetNodeNames(Rays.RaycastAll(_rayOrigin, Vector3.UnitZ, 100, Layers.DefaultMask)));
        // The ray ignores the collider in which it starts.
        Assert.True(Rays.Raycast(nearBox.Position, Vector3.UnitZ, 100, Layers.All, out hit));
        Assert.Equal("volume", hit.Collider.Node.Name);

        nearBox.Layer = 2;
        Assert.Equal(["far"], GetNodeNames(Rays.RaycastAll(_rayOrigin, Vector3.UnitZ, 100, Layers.DefaultMask)));
        nearBox.Position += Vector3.UnitX * 5;
        Assert.False(Rays.Raycast(_rayOrigin, Vector3.UnitZ, 15, Layers.All, out _));
        nearBox.Position -= Vector3.UnitX * 5;
        nearBox.IsOn = false;
        Assert.False(Rays.Raycast(_rayOrigin, Vector3.UnitZ, 15, Layers.All, out _));

        Assert.True(Rays.SphereCast(_rayOrigin + new Vector3(0.55f, 0, 0), 0.1f, Vector3.UnitZ, 100, Layers.DefaultMask, out hit));
        Assert.Equal("far", hit.Collider.Node.Name);
        Assert.InRange(hit.Distance, 29.4f, 29.5f);
        List<Collider> nearbyColliders = [];
        Rays.OverlapSphere(new(50, 1, 75), 4.6f, Layers.All, nearbyColliders);
        Assert.Equal(2, nearbyColliders.Count);
    }

    private static string[] GetNodeNames(ReadOnlySpan<Hit> hits) => [.. hits.ToArray().Select(static hit => hit.Collider.Node.Name)];

    [Theory]
    [InlineData("ball")]
    [InlineData("capsule")]
    [InlineData("hull")]
    [InlineData("mesh")]
    public void Ray_hits_every_shape_at_its_surface(string shapeName)
    {
        using var game = GameHost.Start();
        var cubeMesh = CreateCube();
        var shape = shapeName switch
        {
            "ball" => ColliderShape.Ball(0.5f),
            "capsule" => ColliderShape.Capsule(0.5f, 2),
            "hull" => ColliderShape.Hull(cubeMesh),
            _ => new ColliderShape(ShapeKind.Mesh, default, cubeMesh),
        };
        var collider = new Collider { Shape = shape, Centre = new(0, 1, 0) };
        Scenes.Root.Add(new Node("Thing", position: new(0, 0, 10), rotation: new(0, 90, 0), scale: new(2)) { collider });
        Assert.True(Rays.Raycast(new(0, 2, 0), Vector3.UnitZ, 100, Layers.All, out var hit));
        Assert.Equal(9, hit.Distance, tolerance: 0.01f);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, hit.Normal) < 0.01f, hit.Normal.ToString());
        Assert.False(Rays.Raycast(new(1.2f, 2, 0), Vector3.UnitZ, 100, Layers.All, out _));
        Assert.False(Rays.Raycast(new(0, 2, 10), Vector3.UnitZ, 100, Layers.All, out _));
    }

    [Fact]
    public void Shots_pass_between_two_posts_that_share_one_collider()
    {
        using var game = GameHost.Start();
        var cubeMesh = CreateCube();
        var postsMesh = new Mesh(
            [
                .. cubeMesh.Vertices.Select(static vertex => MoveAlongX(vertex, -2)),
                .. cubeMesh.Vertices.Select(static vertex => MoveAlongX(vertex, 2)),
            ],
            [.. cubeMesh.Indices, .. cubeMesh.Indices.Select(static index => index + 8)]);
        var shape = ColliderShape.Hull(postsMesh) with { DrawnMesh = postsMesh };
        var collider = new Collider { Shape = shape };
        Scenes.Root.Add(new Node("Gate", position: new(0, 2, 10), rotation: new(0, 180, 0), scale: new(2)) { collider });
        Assert.False(Rays.Raycast(new(0, 2, 0), Vector3.UnitZ, 100, Layers.All, out _));
        Assert.True(Rays.Raycast(new(0, 2, 0), Vector3.UnitZ, 100, Layers.All & ~Layers.DrawnMeshesFlag, out _));
        Assert.True(Rays.Raycast(new(4, 2, 0), Vector3.UnitZ, 100, Layers.All, out var postHit));
        Assert.Equal(9, postHit.Distance, tolerance: 0.01f);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, postHit.Normal) < 0.01f, postHit.Normal.ToString());

        static Vertex MoveAlongX(Vertex vertex, float x) => vertex with { Position = vertex.Position + new Vector3(x, 0, 0) };
    }

    [Fact]
    public void Long_bridge_is_solid_up_to_its_edges()
    {
        using var game = GameHost.Start();
        var vertices = new List<Vertex>();
        foreach (var x in new[] { 0, 5.8f })
            foreach (var (y, z) in new[] { (0, 23), (6.4f, 23), (7, 9), (7, -9), (6.4f, -23), (0, -23) })
                vertices.Add(new() { Position = new(x, y, z) });
        Scenes.Root.Add(new Node("Bridge") { new Collider { Shape = ColliderShape.Hull(new([.. vertices], [])) } });
        foreach (var x in new[] { 0.1f, 5.7f })
            foreach (var z in new[] { -8, 8 })
            {
                Assert.True(Rays.Raycast(new(x, 10, z), -Vector3.UnitY, 20, Layers.All, out var hit));
                Assert.Equal(7, hit.Point.Y, tolerance: 0.01f);
            }
    }

    private static Mesh CreateCube()
    {
        var vertices = new Vertex[8];
        for (var i = 0; i < 8; i++) vertices[i].Position = new Vector3(i & 1, i >> 1 & 1, i >> 2 & 1) - new Vector3(0.5f);
        int[] faceIndices = [0, 1, 3, 2, 5, 4, 6, 7, 4, 0, 2, 6, 1, 5, 7, 3, 2, 3, 7, 6, 4, 5, 1, 0]; // the corners of each face
        var indices = new List<int>();
        for (var i = 0; i < 24; i += 4)
            indices.AddRange(
                [faceIndices[i], faceIndices[i + 1], faceIndices[i + 2], faceIndices[i], faceIndices[i + 2], faceIndices[i + 3]]);
        return new Mesh(vertices, [.. indices]);
    }

    [Fact]
    public void Ray_hits_the_terrain_at_the_same_point_as_a_step_by_step_search()
    {
        using var game = GameHost.Start(new GameOptions { Seed = 3 });
        var terrain = TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500, cellCount: 200);
        var (mismatchCount, maxError) = (0, 0f);
        for (var i = 0; i < 2000; i++)
        {
            var rayOrigin = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            var isOnCellBorder = i % 4 == 0; // tests some rays along cell borders, where rounding errors matter most
            if (isOnCellBorder) rayOrigin.X = MathF.Round(rayOrigin.X / 2.5f) * 2.5f;
            rayOrigin.Y = terrain.HeightAt(rayOrigin) + Dice.NextFloat(0.2f, 10);
            var directionX = Dice.NextFloat(-0.5f, 0.5f) * (isOnCellBorder ? 1e-6f : 1);
            var direction = Vector3.Normalize(new(directionX, Dice.NextFloat(-0.4f, 0), Dice.NextFloat(-0.5f, 0.5f)));
            var distance = 0f;
            while (distance < 150 && (rayOrigin + direction * distance).Y > terrain.HeightAt(rayOrigin + direction * distance))
                distance += 0.05f;
            var endPoint = rayOrigin + direction * distance;
            if (endPoint.X is < 0 or > 500 || endPoint.Z is < 0 or > 500) continue;
            var isHit = Rays.Raycast(rayOrigin, direction, 150, Layers.All, out var hit);
            if (isHit != distance < 150) mismatchCount++;
            else if (isHit) maxError = MathF.Max(maxError, MathF.Abs(terrain.HeightAt(hit.Point) - hit.Point.Y));
        }
        Assert.InRange(mismatchCount, 0, 2);
        Assert.InRange(maxError, 0, 0.005f);

        for (var i = 0; i < 300; i++)
        {
            var rayOrigin = new Vector3(Dice.NextFloat(0, 500), 3000, Dice.NextFloat(0, 500));
            var target = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            // The ray starts high above the terrain, where floating-point precision is low.
            Assert.True(Rays.Raycast(rayOrigin, target - rayOrigin, 5000, Layers.All, out _));
        }
        var undergroundPosition = new Vector3(250, terrain.HeightAt(new(250, 0, 250)) - 1, 250);
        Assert.False(Rays.Raycast(undergroundPosition, Vector3.UnitY, 100, Layers.All, out _));
    }
}
