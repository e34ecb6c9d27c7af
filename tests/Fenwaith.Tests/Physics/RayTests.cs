namespace Fenwaith.Tests;

public sealed class RayTests
{
    private static readonly Vector3 _from = new(50, 1, 50);

    [Fact]
    public void Ray_finds_the_nearest_collider_within_its_layers_and_length()
    {
        using var game = GameHost.Start();
        TestObjects.Ground((_, _) => 0, size: 200, cells: 4);
        var near = TestObjects.Box(new(50, 1, 60), Vector3.One, "near", layer: 3 + 2);
        TestObjects.Box(new(50, 1, 70), Vector3.One, "volume", layer: 2, isVolume: true);
        TestObjects.Box(new(50, 1, 80), Vector3.One, "far");

        Assert.True(Rays.Raycast(_from, Vector3.UnitZ * 7, 100, Layers.All, out var hit)); // the direction may have any length
        Assert.Equal(("near", -Vector3.UnitZ), (hit.Collider.Node.Name, hit.Normal));
        Assert.Equal((9.5f, 59.5f), (MathF.Round(hit.Distance, 3), MathF.Round(hit.Point.Z, 3)));
        Assert.False(Rays.Raycast(_from, Vector3.UnitZ, 9.4f, Layers.All, out _));
        Assert.Equal(["near", "volume", "far"], Names(Rays.RaycastAll(_from, Vector3.UnitZ, 100, Layers.All)));
        Assert.Equal(["near", "far"], Names(Rays.RaycastAll(_from, Vector3.UnitZ, 100, Layers.Usual)));
        // The ray ignores the collider in which it starts.
        Assert.True(Rays.Raycast(near.Position, Vector3.UnitZ, 100, Layers.All, out hit));
        Assert.Equal("volume", hit.Collider.Node.Name);

        near.Layer = 2;
        Assert.Equal(["far"], Names(Rays.RaycastAll(_from, Vector3.UnitZ, 100, Layers.Usual)));
        near.Position += Vector3.UnitX * 5;
        Assert.False(Rays.Raycast(_from, Vector3.UnitZ, 15, Layers.All, out _));
        near.Position -= Vector3.UnitX * 5;
        near.IsOn = false;
        Assert.False(Rays.Raycast(_from, Vector3.UnitZ, 15, Layers.All, out _));

        Assert.True(Rays.SphereCast(_from + new Vector3(0.55f, 0, 0), 0.1f, Vector3.UnitZ, 100, Layers.Usual, out hit));
        Assert.Equal("far", hit.Collider.Node.Name);
        Assert.InRange(hit.Distance, 29.4f, 29.5f);
        List<Collider> around = [];
        Rays.OverlapSphere(new(50, 1, 75), 4.6f, Layers.All, around);
        Assert.Equal(2, around.Count);
    }

    private static string[] Names(ReadOnlySpan<Hit> hits) => [.. hits.ToArray().Select(static hit => hit.Collider.Node.Name)];

    [Theory]
    [InlineData("ball")]
    [InlineData("capsule")]
    [InlineData("hull")]
    [InlineData("mesh")]
    public void Ray_hits_every_shape_at_its_surface(string kind)
    {
        using var game = GameHost.Start();
        var cube = Cube();
        var form = kind switch
        {
            "ball" => ColliderShape.Ball(0.5f),
            "capsule" => ColliderShape.Capsule(0.5f, 2),
            "hull" => ColliderShape.Hull(cube),
            _ => new ColliderShape(FormKind.Mesh, default, cube),
        };
        var collider = new Collider { Shape = form, Centre = new(0, 1, 0) };
        Scenes.Root.Add(new Node("Thing", at: new(0, 0, 10), turn: new(0, 90, 0), scale: new(2)) { collider });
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
        var cube = Cube();
        var posts = new Mesh(
            [
                .. cube.Vertices.Select(static corner => Aside(corner, -2)),
                .. cube.Vertices.Select(static corner => Aside(corner, 2)),
            ],
            [.. cube.Indices, .. cube.Indices.Select(static index => index + 8)]);
        var form = ColliderShape.Hull(posts) with { DrawnMesh = posts };
        var collider = new Collider { Shape = form };
        Scenes.Root.Add(new Node("Gate", at: new(0, 2, 10), turn: new(0, 180, 0), scale: new(2)) { collider });
        Assert.False(Rays.Raycast(new(0, 2, 0), Vector3.UnitZ, 100, Layers.All, out _));
        Assert.True(Rays.Raycast(new(0, 2, 0), Vector3.UnitZ, 100, Layers.All & ~Layers.DrawnMeshes, out _));
        Assert.True(Rays.Raycast(new(4, 2, 0), Vector3.UnitZ, 100, Layers.All, out var post));
        Assert.Equal(9, post.Distance, tolerance: 0.01f);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, post.Normal) < 0.01f, post.Normal.ToString());

        static Vertex Aside(Vertex corner, float x) => corner with { Position = corner.Position + new Vector3(x, 0, 0) };
    }

    [Fact]
    public void Long_bridge_is_solid_up_to_its_edges()
    {
        using var game = GameHost.Start();
        var corners = new List<Vertex>();
        foreach (var x in new[] { 0, 5.8f })
            foreach (var (y, z) in new[] { (0, 23), (6.4f, 23), (7, 9), (7, -9), (6.4f, -23), (0, -23) })
                corners.Add(new() { Position = new(x, y, z) });
        Scenes.Root.Add(new Node("Bridge") { new Collider { Shape = ColliderShape.Hull(new([.. corners], [])) } });
        foreach (var x in new[] { 0.1f, 5.7f })
            foreach (var z in new[] { -8, 8 })
            {
                Assert.True(Rays.Raycast(new(x, 10, z), -Vector3.UnitY, 20, Layers.All, out var hit));
                Assert.Equal(7, hit.Point.Y, tolerance: 0.01f);
            }
    }

    private static Mesh Cube()
    {
        var corners = new Vertex[8];
        for (var i = 0; i < 8; i++) corners[i].Position = new Vector3(i & 1, i >> 1 & 1, i >> 2 & 1) - new Vector3(0.5f);
        int[] faces = [0, 1, 3, 2, 5, 4, 6, 7, 4, 0, 2, 6, 1, 5, 7, 3, 2, 3, 7, 6, 4, 5, 1, 0]; // the four corners of each face
        var indices = new List<int>();
        for (var i = 0; i < 24; i += 4)
            indices.AddRange([faces[i], faces[i + 1], faces[i + 2], faces[i], faces[i + 2], faces[i + 3]]);
        return new Mesh(corners, [.. indices]);
    }

    [Fact]
    public void Ray_hits_the_terrain_at_the_same_point_as_a_step_by_step_search()
    {
        using var game = GameHost.Start(new GameOptions { Seed = 3 });
        var terrain = TestObjects.Ground(TestObjects.HillHeight, size: 500, cells: 200);
        var (differ, worst) = (0, 0f);
        for (var i = 0; i < 2000; i++)
        {
            var from = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            var isAlongBorder = i % 4 == 0; // on the border of two terrain cells, rounding decides which one the ray is in
            if (isAlongBorder) from.X = MathF.Round(from.X / 2.5f) * 2.5f;
            from.Y = terrain.HeightAt(from) + Dice.NextFloat(0.2f, 10);
            var aside = Dice.NextFloat(-0.5f, 0.5f) * (isAlongBorder ? 1e-6f : 1);
            var direction = Vector3.Normalize(new(aside, Dice.NextFloat(-0.4f, 0), Dice.NextFloat(-0.5f, 0.5f)));
            var way = 0f;
            while (way < 150 && (from + direction * way).Y > terrain.HeightAt(from + direction * way))
                way += 0.05f;
            var end = from + direction * way;
            if (end.X is < 0 or > 500 || end.Z is < 0 or > 500) continue;
            var isHit = Rays.Raycast(from, direction, 150, Layers.All, out var hit);
            if (isHit != way < 150) differ++;
            else if (isHit) worst = MathF.Max(worst, MathF.Abs(terrain.HeightAt(hit.Point) - hit.Point.Y));
        }
        Assert.InRange(differ, 0, 2);
        Assert.InRange(worst, 0, 0.005f);

        for (var i = 0; i < 300; i++)
        {
            var from = new Vector3(Dice.NextFloat(0, 500), 3000, Dice.NextFloat(0, 500));
            var to = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            // The ray starts high above the terrain, where floating-point precision is low.
            Assert.True(Rays.Raycast(from, to - from, 5000, Layers.All, out _));
        }
        var below = new Vector3(250, terrain.HeightAt(new(250, 0, 250)) - 1, 250);
        Assert.False(Rays.Raycast(below, Vector3.UnitY, 100, Layers.All, out _));
    }
}
