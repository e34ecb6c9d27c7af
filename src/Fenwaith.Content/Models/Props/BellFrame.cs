namespace Fenwaith.Content;

/// <summary>A bell that rings by itself, under a small roof.</summary>
internal static class BellFrame
{
    private static readonly Color _wood = 0x7A5A3C, _bronze = 0xC08A3E;
    private static readonly Vector3 _hangingPoint = new(0, 3.85f, 0);
    private static readonly Lazy<Mesh> _frameMesh = new(static () => PropMesh.Build(AddFrame));
    private static readonly Lazy<Mesh> _bellMesh = new(static () => PropMesh.Build(AddBell));

    /// <summary>The bell at rest in its frame. Shells collide with this mesh.</summary>
    private static readonly Lazy<Mesh> _wholeMesh = new(static () => PropMesh.Build(static m =>
    {
        AddFrame(m);
        m.WithTransform(Matrix4x4.CreateTranslation(_hangingPoint), () => AddBell(m));
    }));

    public static Node Build()
    {
        const float colliderHeight = 4.4f;
        var bell = new Node("Bell", position: _hangingPoint) { PropMesh.CreateModel(_bellMesh.Value) };
        return new("BellFrame")
        {
            PropMesh.CreateModel(_frameMesh.Value),
            new Collider
            {
                Shape = ColliderShape.Box(3, colliderHeight, 0.5f) with { DrawnMesh = _wholeMesh.Value },
                Centre = Vector3.UnitY * (colliderHeight / 2),
            },
            bell,
            new Speaker { Reach = 110, Volume = 0.35f },
            new ChurchBell { Bell = bell },
            new BlobShadow { Radius = 1.6f },
        };
    }

    private static void AddFrame(MeshBuilder mesh)
    {
        const float beamHeight = 4, postX = 1.3f, postWidth = 0.32f;
        mesh.UsePaint(_wood);
        foreach (var x in new[] { -postX, postX }) mesh.AddBox(new(x, 1.9f, 0), new(postWidth, 4.6f, postWidth), bevel: 0.04f);
        mesh.AddBox(new(0, beamHeight, 0), new(3.4f, 0.34f, 0.4f), bevel: 0.05f);
        mesh.UsePaint(_wood.Shade(0.8f)).AddBox(new(0, beamHeight + 0.35f, 0), new(3.8f, 0.3f, 1.5f), bevel: 0.08f, taper: 0.7f); // roof
    }

    private static void AddBell(MeshBuilder mesh)
    {
        const float height = 1.5f;
        mesh.UsePaint(_bronze).AddLathe(new(0, -height, 0), Vector3.UnitY, sideCount: 12,
            new Ring(Distance: 0, Radius: 0.82f), new(0.16f, 0.74f), new(0.7f, 0.5f),
            new(1.15f, 0.42f), new(1.32f, 0.2f), new(height, 0.08f));
        mesh.UsePaint(PropColors.Iron).AddBall(new(0, -height - 0.1f, 0), new(0.17f)); // clapper
    }
}
