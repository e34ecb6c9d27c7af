namespace Fenwaith.Content;

/// <summary>Young trees, slim pillars and fences that vehicles knock over. Trees and pillars stop shells until they fall.</summary>
public static class FallingProps
{
    private static readonly Color _wood = 0xA87C4E;

    private static readonly Lazy<Mesh> _fence = new(static () => Breakables.Built(static m =>
    {
        m.Use(_wood.Shade(0.8f));
        foreach (var post in new[] { -1.3f, 0, 1.3f }) m.Box(new(post, 0.55f, 0), new(0.14f, 1.3f, 0.14f));
        m.Use(_wood);
        foreach (var height in new[] { 0.45f, 0.9f }) m.Box(new(0, height, 0.09f), new(3, 0.18f, 0.06f));
    }));

    private static readonly Lazy<Mesh> _palm =
        new(static () => Breakables.Built(static m => Plants.Palm(m, 0, 0x4F8A4A, 0x8DB552)));
    private static readonly Lazy<Mesh> _fir =
        new(static () => Breakables.Built(static m => Plants.Fir(m, 1, 0x47776F, 0xEFF5FA)));
    private static readonly Lazy<Mesh> _dead =
        new(static () => Breakables.Built(static m => Plants.Trunk(m, 3, 0x8B7466)));
    private static readonly Lazy<Mesh> _charred =
        new(static () => Breakables.Built(static m => Plants.Trunk(m, 2, 0x3A333C)));
    private static readonly Lazy<Mesh> _stem = new(static () => Breakables.Built(Plants.TrunkCollider));
    private static readonly Lazy<Mesh> _palmStem = new(static () => Breakables.Built(static m => Plants.PalmCollider(m, 0)));
    private static readonly Lazy<Mesh> _column = new(static () => Breakables.Built(Ruins.Stele));
    private static readonly Lazy<Mesh> _lamp = new(static () => Breakables.Built(static m => Industry.Beacon(m, 0xFFB938)));

    private static readonly Template _woodSplinters = BattleEffects.Breaking(0.8f, _wood);
    private static readonly Template _stoneSplinters = BattleEffects.Breaking(1, 0xC2B491, 0xAFA07F);
    private static readonly Template _dust =
        new(static () => HitTemplates.WithBlast(Effects.GroundHit(1.6f), seconds: 1.7f, power: 0));

    public static Node YoungPalm() => Tree(_palm.Value, _palmStem.Value, "SOUNDS/Fall");
    public static Node YoungFir() => Tree(_fir.Value, _stem.Value, "SOUNDS/FallBig");
    public static Node DeadTree() => Tree(_dead.Value, _stem.Value, "SOUNDS/FallSmall");
    public static Node CharredTree() => Tree(_charred.Value, _stem.Value, "SOUNDS/FallSmall");

    /// <summary>Builds a carved stone of a lost civilisation.</summary>
    public static Node Stele() => Make("Pillar", _column.Value, _column.Value, width: 1.3f, new()
    {
        Height = 5,
        FallSeconds = 1.3f,
        LyingSeconds = 15,
        SinkDepth = 2,
        Splinters = _stoneSplinters,
        Dust = _dust,
        CrashSound = Library.Find<Sound>("SOUNDS/Rubble"),
        Pitch = (0.7f, 1),
        Volume = 0.8f,
    });

    public static Node Lamp() => Make("Pillar", _lamp.Value, _lamp.Value, width: 0.6f, new()
    {
        Height = 4,
        FallSeconds = 0.8f,
        LyingSeconds = 15,
        Splinters = _woodSplinters,
        Dust = _dust,
        CrashSound = Library.Find<Sound>("SOUNDS/HitMetal"),
        Pitch = (0.5f, 0.7f),
        Volume = 0.6f,
    });

    /// <summary>Builds a wooden fence, which is too thin to stop shells.</summary>
    public static Node Fence()
    {
        var fence = Make("Fence", _fence.Value, _fence.Value, width: 0.4f, new()
        {
            Height = 1.2f,
            FallSeconds = 0.5f,
            LyingSeconds = 5,
            SinkDepth = 0.5f,
            FallsForwardOrBack = true,
            Splinters = _woodSplinters,
            Dust = _dust,
            CrashSound = Library.Find<Sound>("SOUNDS/Fall"),
            Pitch = (1.3f, 1.7f),
            Volume = 0.5f,
        });
        fence.Layer = Layers.GetNumber("Ignore Raycast");
        fence.Get<Collider>()!.Shape = ColliderShape.Box(3, 1.3f, 0.4f);
        return fence;
    }

    /// <param name="crash">Path of the sound that the tree makes when it falls. Heavier trees sound deeper.</param>
    private static Node Tree(Mesh mesh, Mesh stem, string crash) => Make("Tree", mesh, stem, width: 0.8f, new()
    {
        Height = 4,
        Splinters = _woodSplinters,
        Dust = _dust,
        CrashSound = Library.Find<Sound>(crash),
    });

    /// <param name="hard">Mesh of the part that stops shells.</param>
    /// <param name="width">Width in metres of the part that vehicles touch.</param>
    private static Node Make(string name, Mesh mesh, Mesh hard, float width, FallingProp falls) => new(
        name, layer: Layers.GetNumber("Tree"))
    {
        new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true },
        new Collider
        {
            Shape = ColliderShape.Box(width, falls.Height, width) with { DrawnMesh = hard },
            Centre = Vector3.UnitY * (falls.Height / 2),
            IsVolume = true,
        },
        falls,
        new BlobShadow { Radius = width * 2 },
    };
}
