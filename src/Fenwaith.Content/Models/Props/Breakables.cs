namespace Fenwaith.Content;

/// <summary>Light props that break when vehicles drive through them. Shells and lines of sight pass through them.</summary>
public static class Breakables
{
    private static readonly Color _woodColor = 0xA87C4E, _sackColor = 0xC4AC84, _strawColor = 0xE2BE6A, _barrelColor = 0xD9603B;

    private static readonly Lazy<Mesh> _boxMesh = new(static () => BuildMesh(static m =>
    {
        m.UsePaint(_woodColor).AddBox(new(0, 0.6f, 0), new(1.1f, 1.2f, 1.1f), 0.04f);
        m.UsePaint(_woodColor.Shade(0.78f));
        foreach (var offset in new[] { -0.5f, 0.5f })
        {
            m.AddBox(new(offset, 0.6f, 0), new(0.18f, 1.24f, 1.16f));
            m.AddBox(new(0, 0.6f, offset), new(1.16f, 1.24f, 0.18f));
        }
    }));

    private static readonly Lazy<Mesh> _barrelMesh = new(static () => BuildMesh(static m =>
    {
        m.UsePaint(_barrelColor).AddLathe(default, Vector3.UnitY, 10, static ring => ring == 2 ? PropColors.WhiteMarking : null,
            new(0, 0.42f), new(0.4f, 0.44f), new(0.75f, 0.44f), new(1.15f, 0.42f));
        m.UsePaint(PropColors.Iron).AddLathe(new(0, 1.12f, 0), Vector3.UnitY, 10, new Vector2(0, 0.38f), new(0.08f, 0.36f));
    }));

    private static readonly Lazy<Mesh> _sandbagMesh = new(static () => BuildMesh(static m =>
    {
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 4 - row; i++)
            {
                // the lowest row reaches into the ground, so that no gap shows on slopes
                var buriedHeight = row == 0 ? 0.3f : 0;
                var position = new Vector3((i - (3 - row) / 2f) * 0.78f, 0.17f + row * 0.3f - buriedHeight / 2, 0);
                m.UsePaint(_sackColor.Shade(0.92f + 0.12f * ((i + row) % 2)))
                    .AddBox(position, new(0.76f, 0.32f + buriedHeight, 0.5f), 0.1f);
            }
    }));

    private static readonly Lazy<Mesh> _haystackMesh = new(static () => BuildMesh(static m =>
    {
        m.UsePaint(_strawColor).AddLathe(default, new(0.06f, 1, 0.03f), 9, static ring => ring % 2 == 0 ? _strawColor.Shade(0.86f) : null,
            new(-0.1f, 1.15f), new(0.35f, 1.32f), new(0.85f, 1.22f), new(1.35f, 0.85f), new(1.75f, 0.36f), new(1.9f, 0.08f));
        m.UsePaint(_woodColor).AddBox(new(0.1f, 1.95f, 0.05f), new(0.1f, 0.7f, 0.1f));
    }));

    private static readonly Lazy<Mesh> _plankMesh = new(static () => BuildMesh(static m =>
    {
        m.UsePaint(_woodColor.Shade(0.7f));
        foreach (var supportX in new[] { -1, 1 }) m.AddBox(new(supportX, 0.08f, 0), new(0.16f, 0.2f, 1.1f));
        for (var layer = 0; layer < 3; layer++)
            for (var i = 0; i < 3 - layer / 2; i++)
            {
                var rotation = Matrix4x4.CreateRotationY(0.05f * ((3 * layer + 2 * i) % 5 - 2));
                var translation = Matrix4x4.CreateTranslation(0.07f * ((layer + 2 * i) % 3 - 1), 0.24f + 0.13f * layer, 0.34f * (i - 1));
                m.UsePaint(_woodColor.Shade(0.94f + 0.09f * ((layer + i) % 3)));
                m.WithTransform(rotation * translation, () => m.AddBox(default, new(3.2f, 0.11f, 0.3f), 0.02f));
            }
    }));

    private static readonly Lazy<Mesh> _beaconMesh = new(static () => BuildMesh(SnowMarks.AddBeacon));

    public static Node BuildBox() => BuildProp("Box", _boxMesh.Value, new ExploBox());
    public static Node BuildBarrel() => BuildProp("Barrel", _barrelMesh.Value, new ExploBarrel());
    public static Node BuildSandbags() => BuildProp("Sandbags", _sandbagMesh.Value, new ExploSandbags());
    public static Node BuildHaystack() => BuildProp("Haystack", _haystackMesh.Value, new ExploHaystack());
    public static Node BuildPlanks() => BuildProp("Planks", _plankMesh.Value, new ExploPlank());
    public static Node BuildBeacon() => BuildProp("Beacon", _beaconMesh.Value, new ExploFence());

    private static Node BuildProp(string name, Mesh mesh, BurstingProp burstingProp)
    {
        var (min, max) = mesh.BoundingBox;
        var size = max - min;
        return new(name, layer: Layers.GetNumber("Ignore Raycast"))
        {
            new Model
            {
                Mesh = mesh,
                DrawDistance = Scenery.MediumDistance,
                Materials = { new Material(MaterialKind.Solid, Color.White) },
                BecomesSeeThrough = true,
            },
            new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), Centre = (min + max) / 2, IsVolume = true },
            burstingProp,
            new BlobShadow { Radius = MathF.Min(size.X, size.Z) * 0.8f },
        };
    }

    internal static Model CreateModel(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true };

    internal static Mesh BuildMesh(Action<MeshBuilder> build)
    {
        var mesh = new MeshBuilder { HasUndersides = true };
        build(mesh);
        return mesh.ToMesh();
    }
}
