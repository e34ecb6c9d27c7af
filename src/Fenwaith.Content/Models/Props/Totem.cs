namespace Fenwaith.Content;

/// <summary>A totem of carved faces, which turn to another side now and then.</summary>
internal static class Totem
{
    private const int BlockCount = 4;
    private const float BlockHeight = 1.7f, FootHeight = 0.5f;

    private static readonly Lazy<Mesh>[] _faceMeshes =
        [.. Enumerable.Range(0, BlockCount).Select(static i => new Lazy<Mesh>(() => PropMesh.Build(m => AddFace(m, i))))];

    public static Node Build()
    {
        Node[] blocks = [.. Enumerable.Range(0, BlockCount).Select(BuildBlock)];
        var totem = new Node("Totem")
        {
            new Collider { Shape = ColliderShape.Box(2.2f, 7.4f, 2.2f), Centre = Vector3.UnitY * 3.6f },
            new BlobShadow { Radius = 2 },
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Grind"), Reach = 70, Volume = 0.5f },
            new PillarRotator { Blocks = blocks },
        };
        foreach (var block in blocks) totem.Add(block);
        return totem;
    }

    private static Node BuildBlock(int i) =>
        new($"Block{i}", position: new(0, FootHeight + i * BlockHeight, 0), rotation: new(0, i * 90, 0))
        {
            PropMesh.CreateModel(_faceMeshes[i].Value),
        };

    private static void AddFace(MeshBuilder mesh, int i)
    {
        const float faceZ = 1.08f;
        mesh.UsePaint(RuinColors.ChooseStone(i)).AddBox(new(0, 0.8f, 0), new(2.2f, 1.62f, 2.2f), bevel: 0.16f);
        mesh.UsePaint(RuinColors.ChooseStone(i + 2)).AddBox(new(0, 0.75f, 1.15f), new(0.5f, 0.7f, 0.4f), bevel: 0.08f, taper: 0.7f); // nose
        mesh.UsePaint(RuinColors.Dark);
        foreach (var eyeX in new[] { -0.58f, 0.58f }) mesh.AddBox(new(eyeX, 1, faceZ), new(0.42f, 0.34f, 0.12f));
        mesh.UsePaint(i % 2 == 0 ? RuinColors.Red : RuinColors.Gold).AddBox(new(0, 0.28f, faceZ), new(1.3f, 0.2f, 0.14f)); // mouth
        if (i == BlockCount - 1) mesh.UsePaint(RuinColors.Red).AddBox(new(0, 1.9f, 0), new(2.5f, 0.6f, 2.5f), bevel: 0.2f, taper: 0.7f);
    }
}
