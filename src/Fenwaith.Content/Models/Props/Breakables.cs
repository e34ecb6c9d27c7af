namespace Fenwaith.Content;

/// <summary>Light props that break when vehicles drive through them. Shells and lines of sight pass through them.</summary>
public static class Breakables
{
    private static readonly Color _wood = 0xA87C4E, _sack = 0xC4AC84, _straw = 0xE2BE6A, _barrel = 0xD9603B,
        _iron = 0x474C55;

    private static readonly Lazy<Mesh> _box = new(static () => Built(static m =>
    {
        m.Use(_wood).Box(new(0, 0.6f, 0), new(1.1f, 1.2f, 1.1f), 0.04f);
        m.Use(_wood.Shade(0.78f));
        foreach (var side in new[] { -0.5f, 0.5f })
        {
            m.Box(new(side, 0.6f, 0), new(0.18f, 1.24f, 1.16f));
            m.Box(new(0, 0.6f, side), new(1.16f, 1.24f, 0.18f));
        }
    }));

    private static readonly Lazy<Mesh> _drum = new(static () => Built(static m =>
    {
        m.Use(_barrel).Lathe(default, Vector3.UnitY, 10, static ring => ring == 2 ? 0xF2EDE2 : null,
            new(0, 0.42f), new(0.4f, 0.44f), new(0.75f, 0.44f), new(1.15f, 0.42f));
        m.Use(_iron).Lathe(new(0, 1.12f, 0), Vector3.UnitY, 10, new Vector2(0, 0.38f), new(0.08f, 0.36f));
    }));

    private static readonly Lazy<Mesh> _bags = new(static () => Built(static m =>
    {
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 4 - row; i++)
            {
                var buried = row == 0 ? 0.3f : 0; // the lowest row reaches into the ground, for slopes
                var at = new Vector3((i - (3 - row) / 2f) * 0.78f, 0.17f + row * 0.3f - buried / 2, 0);
                m.Use(_sack.Shade(0.92f + 0.12f * ((i + row) % 2))).Box(at, new(0.76f, 0.32f + buried, 0.5f), 0.1f);
            }
    }));

    private static readonly Lazy<Mesh> _haystack = new(static () => Built(static m =>
    {
        m.Use(_straw).Lathe(default, new(0.06f, 1, 0.03f), 9, static ring => ring % 2 == 0 ? _straw.Shade(0.86f) : null,
            new(-0.1f, 1.15f), new(0.35f, 1.32f), new(0.85f, 1.22f), new(1.35f, 0.85f), new(1.75f, 0.36f), new(1.9f, 0.08f));
        m.Use(_wood).Box(new(0.1f, 1.95f, 0.05f), new(0.1f, 0.7f, 0.1f));
    }));

    private static readonly Lazy<Mesh> _planks = new(static () => Built(static m =>
    {
        m.Use(_wood.Shade(0.7f));
        foreach (var end in new[] { -1, 1 }) m.Box(new(end, 0.08f, 0), new(0.16f, 0.2f, 1.1f));
        for (var layer = 0; layer < 3; layer++)
            for (var i = 0; i < 3 - layer / 2; i++)
            {
                var turn = Matrix4x4.CreateRotationY(0.05f * ((3 * layer + 2 * i) % 5 - 2));
                var place = Matrix4x4.CreateTranslation(0.07f * ((layer + 2 * i) % 3 - 1), 0.24f + 0.13f * layer, 0.34f * (i - 1));
                m.Use(_wood.Shade(0.94f + 0.09f * ((layer + i) % 3)));
                m.At(turn * place, () => m.Box(default, new(3.2f, 0.11f, 0.3f), 0.02f));
            }
    }));

    private static readonly Lazy<Mesh> _beacon = new(static () => Built(ArcticProps.Beacon));

    public static Node Box() => Make("Box", _box.Value, new ExploBox());
    public static Node Barrel() => Make("Barrel", _drum.Value, new ExploBarrel());
    public static Node Sandbags() => Make("Sandbags", _bags.Value, new ExploSandbags());
    public static Node Haystack() => Make("Haystack", _haystack.Value, new ExploHaystack());
    public static Node Planks() => Make("Planks", _planks.Value, new ExploPlank());
    public static Node Beacon() => Make("Beacon", _beacon.Value, new ExploFence());

    private static Node Make(string name, Mesh mesh, BurstingProp bursts)
    {
        var (low, high) = mesh.BoundingBox;
        var size = high - low;
        return new(name, layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Model
            {
                Mesh = mesh,
                DrawDistance = Scenery.Small,
                Materials = { new Material(MaterialKind.Solid, Color.White) },
                BecomesSeeThrough = true,
            },
            new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), Centre = (low + high) / 2, IsVolume = true },
            bursts,
            new BlobShadow { Radius = MathF.Min(size.X, size.Z) * 0.8f },
        };
    }

    internal static Mesh Built(Action<MeshBuilder> build)
    {
        var builder = new MeshBuilder { HasUndersides = true };
        build(builder);
        return builder.ToMesh();
    }
}
