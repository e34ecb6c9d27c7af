namespace Fenwaith.Content;

/// <summary>
/// Lava that flows over a cliff with a ledge, and hides where the river comes from. It falls along z, and the foot of the cliff is at the
/// origin.
/// </summary>
internal sealed record LavaFall(Color[] RockColors, Color TopColor, Color LavaColor, Color HotLavaColor)
{
    private const float BackZ = -34, BottomHeight = -5, LedgeHeight = 9.5f, TopHeight = 19;
    private const int StrandCount = 4;

    /// <summary>A line across the lava, where its slope changes.</summary>
    private readonly record struct Bend(float Z, float Y, float HalfWidth);

    private static readonly ImmutableArray<Bend> _bends =
    [
        new(BackZ, TopHeight + 0.3f, 4),
        new(-4.4f, TopHeight + 0.3f, 4.5f),
        new(1.5f, LedgeHeight, 5.5f),
        new(7.4f, BottomHeight, 8),
    ];

    public void AddTo(MeshBuilder mesh)
    {
        AddCliff(mesh);
        for (var bend = 0; bend + 1 < _bends.Length; bend++)
            for (var strand = 0; strand < StrandCount; strand++) AddStrand(mesh, bend, strand);
        mesh.UseGlow(LavaColor, 0.7f);
        mesh.WithMirroredCopy(() => AddHiddenEdge(mesh));
    }

    private void AddCliff(MeshBuilder mesh)
    {
        AddStep(RockColors[0], CreateRing(BottomHeight, 17, 6), CreateRing(LedgeHeight - 1, 14, 1), CreateRing(LedgeHeight, 13, 0));
        AddStep(RockColors[1], CreateRing(LedgeHeight, 12, -1), CreateRing(TopHeight - 1, 10, -4), CreateRing(TopHeight, 9, -5));
        mesh.Repaint(0, vertex => vertex.Normal.Y > 0.9f ? TopColor : null);

        void AddStep(Color color, params Vector3[][] rings) =>
            mesh.UsePaint(color).AddLoft(rings, isEdge: static (band, _) => band == 1, hasFirstCap: false);

        static Vector3[] CreateRing(float y, float halfWidth, float frontZ)
        {
            const float cornerDepth = 6, frontFraction = 0.6f; // the corners at the front are cut off
            return
            [
                new(halfWidth, y, BackZ), new(halfWidth, y, frontZ - cornerDepth), new(halfWidth * frontFraction, y, frontZ),
                new(-halfWidth * frontFraction, y, frontZ), new(-halfWidth, y, frontZ - cornerDepth), new(-halfWidth, y, BackZ),
            ];
        }
    }

    /// <summary>Adds a part of one of the strands, which differ a little in colour.</summary>
    private void AddStrand(MeshBuilder mesh, int bend, int strand)
    {
        mesh.UseGlow(LavaColor.Mix(HotLavaColor, 0.45f * (strand % 2) + 0.4f * Noise.GetValue(bend, strand)), 0.9f);
        mesh.AddQuad(GetPoint(bend, strand + 1), GetPoint(bend + 1, strand + 1), GetPoint(bend + 1, strand), GetPoint(bend, strand));
    }

    /// <summary>Adds the right edge of the lava, which reaches into the rock, so that no gap shows.</summary>
    private static void AddHiddenEdge(MeshBuilder mesh)
    {
        for (var bend = 0; bend + 1 < _bends.Length; bend++)
            mesh.AddQuad(GetHiddenPoint(bend), GetHiddenPoint(bend + 1), GetPoint(bend + 1, StrandCount), GetPoint(bend, StrandCount));

        static Vector3 GetHiddenPoint(int bend) => GetPoint(bend, StrandCount) - new Vector3(0, 0.6f, bend == 0 ? 0 : 6);
    }

    private static Vector3 GetPoint(int bend, int strand)
    {
        var (z, y, halfWidth) = _bends[bend];
        return new((strand * 2f / StrandCount - 1) * halfWidth, y, z);
    }
}
