namespace Fenwaith.Content;

/// <summary>
/// Lava that flows over a cliff with a ledge, in the direction of z. The foot of the cliff is at the origin.
/// The lava is a grid of quads: sections from top to bottom, each of which consists of strands side by side.
/// </summary>
internal sealed class LavaFall(Color lowerRockColor, Color upperRockColor, Color topColor, Color lavaColor, Color hotLavaColor)
{
    private const float BackZ = -34, BottomHeight = -5, LedgeHeight = 9.5f, TopHeight = 19;
    private const int StrandCount = 4;

    /// <summary>A line across the lava, where its slope changes. Each section lies between two of them.</summary>
    private readonly record struct Bend(float Z, float Y, float HalfWidth);

    private static readonly ImmutableArray<Bend> _bends =
    [
        new(BackZ, TopHeight + 0.3f, HalfWidth: 4), // the lava is higher than the rock below it
        new(-4.4f, TopHeight + 0.3f, HalfWidth: 4.5f),
        new(1.5f, LedgeHeight, HalfWidth: 5.5f),
        new(7.4f, BottomHeight, HalfWidth: 8),
    ];

    public void AddTo(MeshBuilder mesh)
    {
        AddCliff(mesh);
        for (var section = 0; section + 1 < _bends.Length; section++)
            for (var strand = 0; strand < StrandCount; strand++) AddStrand(mesh, section, strand);
        mesh.UseGlow(lavaColor, glow: 0.7f);
        mesh.WithMirroredCopy(() => AddHiddenEdge(mesh));
    }

    private void AddCliff(MeshBuilder mesh)
    {
        var firstVertex = mesh.Vertices.Count;
        AddStep(lowerRockColor,
            CreateRing(BottomHeight, halfWidth: 17, frontZ: 6),
            CreateRing(LedgeHeight - 1, halfWidth: 14, frontZ: 1),
            CreateRing(LedgeHeight, halfWidth: 13, frontZ: 0));
        AddStep(upperRockColor,
            CreateRing(LedgeHeight, halfWidth: 12, frontZ: -1),
            CreateRing(TopHeight - 1, halfWidth: 10, frontZ: -4),
            CreateRing(TopHeight, halfWidth: 9, frontZ: -5));
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.9f ? topColor : null); // the level parts

        // the slope between the second and the third ring is painted like an edge, which catches the light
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

    private void AddStrand(MeshBuilder mesh, int section, int strand)
    {
        var (upperBend, lowerBend) = (section, section + 1);
        var (leftBorder, rightBorder) = (strand, strand + 1);
        var heat = 0.45f * (strand % 2) + 0.4f * Noise.GetValue(section, strand); // every second strand is hotter
        mesh.UseGlow(lavaColor.Mix(hotLavaColor, heat), glow: 0.9f).AddQuad(
            GetPoint(upperBend, rightBorder), GetPoint(lowerBend, rightBorder),
            GetPoint(lowerBend, leftBorder), GetPoint(upperBend, leftBorder));
    }

    /// <summary>Adds a strip along the right edge of the lava, back into the rock, so that no gap shows.</summary>
    private static void AddHiddenEdge(MeshBuilder mesh)
    {
        const int rightEdge = StrandCount;
        for (var section = 0; section + 1 < _bends.Length; section++)
            mesh.AddQuad(
                GetHiddenPoint(section), GetHiddenPoint(section + 1), GetPoint(section + 1, rightEdge), GetPoint(section, rightEdge));

        // the first bend is already at the back of the cliff
        static Vector3 GetHiddenPoint(int bend) => GetPoint(bend, rightEdge) - new Vector3(0, 0.6f, bend == 0 ? 0 : 6);
    }

    /// <param name="border">Number of the border between two strands, from 0 on the left to <see cref="StrandCount"/>.</param>
    private static Vector3 GetPoint(int bend, int border)
    {
        var (z, y, halfWidth) = _bends[bend];
        var relativeX = border * 2f / StrandCount - 1; // from -1 to 1
        return new(relativeX * halfWidth, y, z);
    }
}
