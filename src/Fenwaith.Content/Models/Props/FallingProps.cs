namespace Fenwaith.Content;

/// <summary>Young trees, pillars and fences that vehicles knock over. Until they fall, most stop shells.</summary>
public static class FallingProps
{
    private static readonly Color _wood = 0xA87C4E;

    private static readonly Palm _smallPalm = new(Size: 0);
    private static readonly PropModels _palm = new("Tree",
        static mesh => _smallPalm.AddTo(mesh, leafColor: 0x4F8A4A, youngLeafColor: 0x8DB552), _smallPalm.AddCollider);
    private static readonly PropModels _fir = new("Tree",
        static mesh => new Fir(mesh, seed: 1, needleColor: 0x47776F, snowColor: 0xEFF5FA).AddParts(), BareTree.AddCollider);
    private static readonly PropModels _deadTree = new("Tree",
        static mesh => BareTree.AddTo(mesh, seed: 3, barkColor: 0x8B7466), BareTree.AddCollider);
    private static readonly PropModels _charredTree = new("Tree",
        static mesh => BareTree.AddTo(mesh, seed: 2, barkColor: 0x3A333C), BareTree.AddCollider);
    private static readonly PropModels _stele = new("Pillar", CarvedStones.AddStele);
    private static readonly PropModels _lamp = new("Pillar", static mesh => RoadMarks.AddLampPost(mesh, lightColor: 0xFFB938));
    private static readonly PropModels _fence = new("Fence", AddFence);

    private static readonly Template _woodSplinters = BattleEffects.CreateBreakingTemplate(size: 0.8f, _wood);
    private static readonly Template _stoneSplinters = BattleEffects.CreateBreakingTemplate(size: 1, 0xC2B491, 0xAFA07F);

    private static readonly Template _dust =
        new(static () => HitTemplates.AddBlastForce(SurfaceHits.CreateGroundHit(size: 1.6f), seconds: 1.7f, power: 0));

    public static Node BuildYoungPalm() => BuildTree(_palm, "SOUNDS/Fall");
    public static Node BuildYoungFir() => BuildTree(_fir, "SOUNDS/FallBig");
    public static Node BuildDeadTree() => BuildTree(_deadTree, "SOUNDS/FallSmall");
    public static Node BuildCharredTree() => BuildTree(_charredTree, "SOUNDS/FallSmall");

    /// <param name="soundPath">Path of the sound that the tree makes when it falls. Heavier trees sound deeper.</param>
    private static Node BuildTree(PropModels tree, string soundPath) => tree.Build(width: 0.8f, new()
    {
        Height = 4, SplinterEffect = _woodSplinters, DustEffect = _dust, CrashSound = Library.Find<Sound>(soundPath),
    });

    public static Node BuildStele() => _stele.Build(width: 1.3f, new()
    {
        Height = 5, FallSeconds = 1.3f, LyingSeconds = 15, SinkDepth = 2,
        SplinterEffect = _stoneSplinters, DustEffect = _dust,
        CrashSound = Library.Find<Sound>("SOUNDS/Rubble"), Pitch = (0.7f, 1), Volume = 0.8f,
    });

    public static Node BuildLamp() => _lamp.Build(width: 0.6f, new()
    {
        Height = 4, FallSeconds = 0.8f, LyingSeconds = 15,
        SplinterEffect = _woodSplinters, DustEffect = _dust,
        CrashSound = Library.Find<Sound>("SOUNDS/HitMetal"), Pitch = (0.5f, 0.7f), Volume = 0.6f,
    });

    public static Node BuildFence()
    {
        const float thickness = 0.4f;
        var fence = _fence.Build(thickness, new()
        {
            Height = 1.2f, FallSeconds = 0.5f, LyingSeconds = 5, SinkDepth = 0.5f, IsFence = true,
            SplinterEffect = _woodSplinters, DustEffect = _dust,
            CrashSound = Library.Find<Sound>("SOUNDS/Fall"), Pitch = (1.3f, 1.7f), Volume = 0.5f,
        });
        fence.Layer = Layers.GetNumber("Ignore Raycast");
        fence.Get<Collider>()!.Shape = ColliderShape.Box(3, 1.3f, thickness);
        return fence;
    }

    private static void AddFence(MeshBuilder mesh)
    {
        mesh.UsePaint(_wood.Shade(0.8f));
        foreach (var postX in new[] { -1.3f, 0, 1.3f }) mesh.AddBox(new(postX, 0.55f, 0), new(0.14f, 1.3f, 0.14f));
        mesh.UsePaint(_wood);
        foreach (var height in new[] { 0.45f, 0.9f }) mesh.AddBox(new(0, height, 0.09f), new(3, 0.18f, 0.06f));
    }

    /// <summary>The meshes of one kind of falling prop, which are built once.</summary>
    /// <param name="addCollider">Adds the part that stops shells. If it is null, all parts do.</param>
    private sealed class PropModels(string name, Action<MeshBuilder> addParts, Action<MeshBuilder>? addCollider = null)
    {
        private readonly Lazy<(Mesh Model, Mesh Collider)> _meshes = new(() =>
        {
            var mesh = PropMesh.Build(addParts);
            return (mesh, addCollider == null ? mesh : PropMesh.Build(addCollider));
        });

        public Node Build(float width, FallingProp fallingProp) => new(name, layer: Layers.GetNumber("Tree"))
        {
            PropMesh.CreateModel(_meshes.Value.Model),
            new Collider
            {
                Shape = ColliderShape.Box(width, fallingProp.Height, width) with { DrawnMesh = _meshes.Value.Collider },
                Centre = Vector3.UnitY * (fallingProp.Height / 2),
                IsVolume = true,
            },
            fallingProp,
            new BlobShadow { Radius = width * 2 },
        };
    }
}
