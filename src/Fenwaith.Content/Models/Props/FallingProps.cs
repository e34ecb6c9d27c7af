namespace Fenwaith.Content;

/// <summary>Young trees, slim pillars and fences that vehicles knock over. Trees and pillars stop shells until they fall.</summary>
public static class FallingProps
{
    private static readonly Color _woodColor = 0xA87C4E;

    private static readonly Lazy<Mesh> _fenceMesh = new(static () => PropMesh.Build(static m =>
    {
        m.UsePaint(_woodColor.Shade(0.8f));
        foreach (var postX in new[] { -1.3f, 0, 1.3f }) m.AddBox(new(postX, 0.55f, 0), new(0.14f, 1.3f, 0.14f));
        m.UsePaint(_woodColor);
        foreach (var height in new[] { 0.45f, 0.9f }) m.AddBox(new(0, height, 0.09f), new(3, 0.18f, 0.06f));
    }));

    private static readonly Lazy<Mesh> _palmMesh =
        new(static () => PropMesh.Build(static m => Palm.AddTo(m, 0, 0x4F8A4A, 0x8DB552)));
    private static readonly Lazy<Mesh> _firMesh =
        new(static () => PropMesh.Build(static m => Fir.AddTo(m, 1, 0x47776F, 0xEFF5FA)));
    private static readonly Lazy<Mesh> _deadTreeMesh =
        new(static () => PropMesh.Build(static m => BareTree.AddTo(m, 3, 0x8B7466)));
    private static readonly Lazy<Mesh> _charredTreeMesh =
        new(static () => PropMesh.Build(static m => BareTree.AddTo(m, 2, 0x3A333C)));
    private static readonly Lazy<Mesh> _trunkMesh = new(static () => PropMesh.Build(BareTree.AddCollider));
    private static readonly Lazy<Mesh> _palmTrunkMesh = new(static () => PropMesh.Build(static m => Palm.AddCollider(m, 0)));
    private static readonly Lazy<Mesh> _steleMesh = new(static () => PropMesh.Build(CarvedStones.AddStele));
    private static readonly Lazy<Mesh> _lampMesh = new(static () => PropMesh.Build(static m => RoadMarks.AddLampPost(m, 0xFFB938)));

    private static readonly Template _woodSplinters = BattleEffects.CreateBreakingTemplate(0.8f, _woodColor);
    private static readonly Template _stoneSplinters = BattleEffects.CreateBreakingTemplate(1, 0xC2B491, 0xAFA07F);
    private static readonly Template _dustTemplate =
        new(static () => HitTemplates.AddBlastForce(Effects.CreateGroundHit(1.6f), seconds: 1.7f, power: 0));

    public static Node BuildYoungPalm() => BuildTree(_palmMesh.Value, _palmTrunkMesh.Value, "SOUNDS/Fall");
    public static Node BuildYoungFir() => BuildTree(_firMesh.Value, _trunkMesh.Value, "SOUNDS/FallBig");
    public static Node BuildDeadTree() => BuildTree(_deadTreeMesh.Value, _trunkMesh.Value, "SOUNDS/FallSmall");
    public static Node BuildCharredTree() => BuildTree(_charredTreeMesh.Value, _trunkMesh.Value, "SOUNDS/FallSmall");

    /// <summary>Builds a carved stone of a lost civilisation.</summary>
    public static Node BuildStele() => BuildProp("Pillar", _steleMesh.Value, _steleMesh.Value, width: 1.3f, new()
    {
        Height = 5,
        FallSeconds = 1.3f,
        LyingSeconds = 15,
        SinkDepth = 2,
        SplinterEffect = _stoneSplinters,
        DustEffect = _dustTemplate,
        CrashSound = Library.Find<Sound>("SOUNDS/Rubble"),
        Pitch = (0.7f, 1),
        Volume = 0.8f,
    });

    public static Node BuildLamp() => BuildProp("Pillar", _lampMesh.Value, _lampMesh.Value, width: 0.6f, new()
    {
        Height = 4,
        FallSeconds = 0.8f,
        LyingSeconds = 15,
        SplinterEffect = _woodSplinters,
        DustEffect = _dustTemplate,
        CrashSound = Library.Find<Sound>("SOUNDS/HitMetal"),
        Pitch = (0.5f, 0.7f),
        Volume = 0.6f,
    });

    /// <summary>Builds a wooden fence, which is too thin to stop shells.</summary>
    public static Node BuildFence()
    {
        var fence = BuildProp("Fence", _fenceMesh.Value, _fenceMesh.Value, width: 0.4f, new()
        {
            Height = 1.2f,
            FallSeconds = 0.5f,
            LyingSeconds = 5,
            SinkDepth = 0.5f,
            OnlyFallsForwardOrBack = true,
            SplinterEffect = _woodSplinters,
            DustEffect = _dustTemplate,
            CrashSound = Library.Find<Sound>("SOUNDS/Fall"),
            Pitch = (1.3f, 1.7f),
            Volume = 0.5f,
        });
        fence.Layer = Layers.GetNumber("Ignore Raycast");
        fence.Get<Collider>()!.Shape = ColliderShape.Box(3, 1.3f, 0.4f);
        return fence;
    }

    /// <param name="soundPath">Path of the sound that the tree makes when it falls. Heavier trees sound deeper.</param>
    private static Node BuildTree(Mesh mesh, Mesh trunkMesh, string soundPath) => BuildProp("Tree", mesh, trunkMesh, width: 0.8f, new()
    {
        Height = 4,
        SplinterEffect = _woodSplinters,
        DustEffect = _dustTemplate,
        CrashSound = Library.Find<Sound>(soundPath),
    });

    /// <param name="colliderMesh">Mesh of the part that stops shells.</param>
    /// <param name="width">Width in metres of the part that vehicles touch.</param>
    private static Node BuildProp(string name, Mesh mesh, Mesh colliderMesh, float width, FallingProp fallingProp) => new(
        name, layer: Layers.GetNumber("Tree"))
    {
        new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, BecomesSeeThrough = true },
        new Collider
        {
            Shape = ColliderShape.Box(width, fallingProp.Height, width) with { DrawnMesh = colliderMesh },
            Centre = Vector3.UnitY * (fallingProp.Height / 2),
            IsVolume = true,
        },
        fallingProp,
        new BlobShadow { Radius = width * 2 },
    };
}
