namespace Fenwaith.Content;

/// <summary>The round stands of the hangar, and the reflections in its floor.</summary>
internal static class Stands
{
    public const float Height = 0.42f;

    private static readonly LazyCache<(float, bool), (Mesh Ground, Mesh Ring, Mesh Below)> _stands = new();
    private static readonly LazyCache<Mesh, Mesh> _mirrored = new();

    /// <summary>A round stand. Models on it have to stand <see cref="Height"/> metres above the floor.</summary>
    public static Node Build(float radius, bool isLit)
    {
        var (ground, ring, below) = _stands.Get((radius, isLit),
            () => (BuildGround(radius).ToMesh(), BuildRing(radius, isLit), BuildBody(radius).ToMesh()));
        return new("Stand")
        {
            new Node("Ground") { new Model { Mesh = ground, Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Ring") { new Model { Mesh = ring, Materials = { new Material(MaterialKind.Solid, Color.White) } } },
            Mirror(new Node("Below") { new Model { Mesh = below }, new Node("Ring") { new Model { Mesh = ring } } }),
        };
    }

    /// <summary>
    /// Turns a model into its own reflection, upside down below the translucent floor. The floor dims the reflection, so the lowest level
    /// of detail is enough.
    /// </summary>
    public static Node Mirror(Node node)
    {
        var (at, turn) = (node.LocalPosition, node.LocalRotation);
        node.LocalPosition = at with { Y = -at.Y };
        node.LocalRotation = new(-turn.X, turn.Y, -turn.Z, turn.W);
        if (node.Get<Model>() is { Mesh: { } mesh } model)
        {
            model.Mesh = Mirror(model.Lods is [.., var plainest] ? plainest.Mesh : mesh);
            model.Lods = [];
            model.CastsShadow = false;
        }
        for (var i = 0; i < node.ChildCount; i++) Mirror(node.Child(i));
        return node;
    }

    public static Mesh Mirror(Mesh mesh) => _mirrored.Get(mesh, () =>
    {
        Vertex[] corners = [.. mesh.Vertices];
        // The normals aren't mirrored, so that the reflection is lit like the model itself.
        for (var i = 0; i < corners.Length; i++) corners[i].Position.Y = -corners[i].Position.Y;
        int[] order = [.. mesh.Indices];
        for (var i = 0; i + 2 < order.Length; i += 3) (order[i + 1], order[i + 2]) = (order[i + 2], order[i + 1]);
        return new(corners, order);
    });

    /// <summary>The part of a stand that is reflected in the floor.</summary>
    private static MeshBuilder BuildBody(float radius)
    {
        var body = new MeshBuilder().Use(0x566380);
        var edge = radius + 0.3f;
        body.Lathe(default, Vector3.UnitY, 40, new Vector2(0, edge), new(Height - 0.14f, edge),
            new(Height, radius + 0.12f));
        return body;
    }

    private static MeshBuilder BuildGround(float radius)
    {
        var ground = BuildBody(radius);
        ground.Use(0x6C7A99);
        var (inner, outer) = (radius * 0.84f, radius * 0.88f);
        ground.Lathe(new(0, Height, 0), Vector3.UnitY, 40,
            new Vector2(0, outer), new(0.02f, outer), new(0.02f, inner), new(0, inner), new(0, outer));
        return ground;
    }

    private static Mesh BuildRing(float radius, bool isLit)
    {
        var ring = new MeshBuilder().UseGlow(isLit ? 0xFFB938 : 0x54709E, isLit ? 0.95f : 0.5f);
        var (inner, outer) = (radius + 0.28f, radius + 0.34f);
        ring.Lathe(default, Vector3.UnitY, 40,
            new Vector2(0.1f, outer), new(0.18f, outer), new(0.18f, inner), new(0.1f, outer));
        return ring.ToMesh();
    }
}
