namespace Fenwaith.Content;

/// <summary>Light props that break when vehicles drive through them. Shells and lines of sight pass through them.</summary>
public static class Breakables
{
    private static readonly Color _wood = 0xA87C4E, _sack = 0xC4AC84, _straw = 0xE2BE6A, _barrelColor = 0xD9603B;

    public static readonly Func<Node> BuildBox = new Kind("Box", AddBox, static () => new ExploBox()).Build;
    public static readonly Func<Node> BuildBarrel = new Kind("Barrel", AddBarrel, static () => new ExploBarrel()).Build;
    public static readonly Func<Node> BuildSandbags = new Kind("Sandbags", AddSandbags, static () => new ExploSandbags()).Build;
    public static readonly Func<Node> BuildHaystack = new Kind("Haystack", AddHaystack, static () => new ExploHaystack()).Build;
    public static readonly Func<Node> BuildPlanks = new Kind("Planks", AddPlanks, static () => new ExploPlank()).Build;
    public static readonly Func<Node> BuildBeacon = // breaks like a fence
        new Kind("Beacon", StationProps.AddBeacon, static () => new ExploFence()).Build;

    /// <summary>A kind of breakable prop, whose mesh is built once.</summary>
    /// <param name="createBehaviour">Creates the component that breaks the prop, with sounds and splinters of its material.</param>
    private sealed class Kind(string name, Action<MeshBuilder> addParts, Func<BurstingProp> createBehaviour)
    {
        private readonly Lazy<Mesh> _mesh = new(() => PropMesh.Build(addParts));

        public Node Build()
        {
            var (min, max) = _mesh.Value.BoundingBox;
            var size = max - min;
            var model = PropMesh.CreateModel(_mesh.Value);
            model.DrawDistance = Scenery.MediumDistance;
            return new(name, layer: Layers.GetNumber("Ignore Raycast"))
            {
                model,
                new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), Centre = (min + max) / 2, IsVolume = true },
                createBehaviour(),
                new BlobShadow { Radius = MathF.Min(size.X, size.Z) * 0.8f },
            };
        }
    }

    private static void AddBox(MeshBuilder mesh)
    {
        const float width = 1.1f, height = 1.2f, boardX = 0.5f, boardWidth = 0.18f;
        const float outerWidth = 1.16f, outerHeight = 1.24f; // including the boards, which stick out a little
        mesh.UsePaint(_wood).AddBox(new(0, height / 2, 0), new(width, height, width), bevel: 0.04f);
        mesh.UsePaint(_wood.Shade(0.78f));
        foreach (var offset in new[] { -boardX, boardX })
        {
            mesh.AddBox(new(offset, height / 2, 0), new(boardWidth, outerHeight, outerWidth));
            mesh.AddBox(new(0, height / 2, offset), new(outerWidth, outerHeight, boardWidth));
        }
    }

    private static void AddBarrel(MeshBuilder mesh)
    {
        mesh.UsePaint(_barrelColor).AddLathe(default, Vector3.UnitY, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.42f), new(0.4f, 0.44f), new(0.75f, 0.44f, PropColors.WhiteMarking), new(1.15f, 0.42f));
        // lid
        mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 1.12f, 0), Vector3.UnitY, sideCount: 10, new Ring(0, 0.38f), new(0.08f, 0.36f));
    }

    private static void AddSandbags(MeshBuilder mesh)
    {
        const int rowCount = 3;
        const float spacing = 0.78f, rowHeight = 0.3f;
        for (var row = 0; row < rowCount; row++)
        {
            var bagCount = rowCount + 1 - row;
            // the lowest row reaches into the ground, so that no gap shows on slopes
            var buriedHeight = row == 0 ? 0.3f : 0;
            for (var i = 0; i < bagCount; i++)
            {
                var position = new Vector3((i - (bagCount - 1) / 2f) * spacing, 0.17f + row * rowHeight - buriedHeight / 2, 0);
                mesh.UsePaint(_sack.Shade(0.92f + 0.12f * ((i + row) % 2)))
                    .AddBox(position, new(spacing - 0.02f, 0.32f + buriedHeight, 0.5f), bevel: 0.1f);
            }
        }
    }

    private static void AddHaystack(MeshBuilder mesh)
    {
        var darkStraw = _straw.Shade(0.86f);
        mesh.UsePaint(_straw).AddLathe(default, new(0.06f, 1, 0.03f), sideCount: 9,
            new Ring(-0.1f, 1.15f, darkStraw), new(0.35f, 1.32f), new(0.85f, 1.22f, darkStraw), new(1.35f, 0.85f),
            new(1.75f, 0.36f, darkStraw), new(1.9f, 0.08f));
        mesh.UsePaint(_wood).AddBox(new(0.1f, 1.95f, 0.05f), new(0.1f, 0.7f, 0.1f)); // the pole in the middle
    }

    private static void AddPlanks(MeshBuilder mesh)
    {
        mesh.UsePaint(_wood.Shade(0.7f));
        foreach (var supportX in new[] { -1, 1 }) mesh.AddBox(new(supportX, 0.08f, 0), new(0.16f, 0.2f, 1.1f));
        for (var layer = 0; layer < 3; layer++)
        {
            var plankCount = layer == 2 ? 2 : 3;
            for (var i = 0; i < plankCount; i++)
            {
                // the remainders differ from plank to plank, so that no two lie parallel
                var rotation = Matrix4x4.CreateRotationY(0.05f * ((3 * layer + 2 * i) % 5 - 2));
                var translation = Matrix4x4.CreateTranslation(0.07f * ((layer + 2 * i) % 3 - 1), 0.24f + 0.13f * layer, 0.34f * (i - 1));
                mesh.UsePaint(_wood.Shade(0.94f + 0.09f * ((layer + i) % 3)));
                mesh.WithTransform(rotation * translation, () => mesh.AddBox(default, new(3.2f, 0.11f, 0.3f), bevel: 0.02f));
            }
        }
    }
}
