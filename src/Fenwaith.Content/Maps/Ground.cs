using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The shape of a map's ground: a height grid with its corner at the world's origin, drawn as flat facets in chunks.</summary>
public sealed partial class Ground
{
    public const int Cells = 128;
    public const float CellSize = 4, Size = Cells * CellSize;
    private const int ChunkCells = 16;

    private readonly float[,] _heights = new float[Cells + 1, Cells + 1];
    private readonly Terrain _surface;

    public Ground(Func<float, float, float> height)
    {
        for (var z = 0; z <= Cells; z++)
            for (var x = 0; x <= Cells; x++) Highest = MathF.Max(Highest, _heights[z, x] = height(x * CellSize, z * CellSize));
        _surface = new Terrain { Heights = _heights, Width = Size, Length = Size };
        _surface.HeightAt(default); // so that it is ready before several workers ask
    }

    public float Highest { get; }

    /// <summary>Height of the drawn surface, so that nothing floats or sinks.</summary>
    public float Height(float x, float z) => _surface.HeightAt(new(x, 0, z));

    public Vector3 On(float x, float z, float above = 0) => new(x, Height(x, z) + above, z);

    /// <summary>Normal of the land around a point, without its facets.</summary>
    public Vector3 Normal(float x, float z)
    {
        const float reach = 2;
        return Vector3.Normalize(new(Height(x - reach, z) - Height(x + reach, z), 2 * reach, Height(x, z - reach) - Height(x, z + reach)));
    }

    /// <summary>What carries vehicles: the ground, or the ice above it.</summary>
    public float[,] Clamped(float least)
    {
        var heights = (float[,])_heights.Clone();
        for (var z = 0; z <= Cells; z++)
            for (var x = 0; x <= Cells; x++) heights[z, x] = MathF.Max(heights[z, x], least);
        return heights;
    }

    private float Grid(int x, int z) => _heights[Math.Clamp(z, 0, Cells), Math.Clamp(x, 0, Cells)];
    private Vector3 Point(int x, int z) => new(x * CellSize, Grid(x, z), z * CellSize);

    /// <summary>
    /// A corner of drawn facets. It lies a little aside, or the edges of the facets would join into straight lines over the whole map.
    /// Where the land bends it stays nearer to its place, so that wheels keep to what is seen.
    /// </summary>
    private Vector3 Loose(int x, int z)
    {
        const float most = 1.2f, seen = 0.045f;
        if (x is 0 or Cells || z is 0 or Cells) return Point(x, z);
        var bendX = Grid(x - 1, z) + Grid(x + 1, z) - 2 * Grid(x, z);
        var bendZ = Grid(x, z - 1) + Grid(x, z + 1) - 2 * Grid(x, z);
        var bend = (MathF.Abs(bendX) + MathF.Abs(bendZ)) / CellSize;
        var aside = MathF.Min(most, seen / MathF.Max(bend, 0.001f));
        return On(x * CellSize + aside * (2 * Noise.At(x, z, 31) - 1), z * CellSize + aside * (2 * Noise.At(x, z, 32) - 1));
    }

    /// <summary>The ground's meshes, each also with facets of two and of four cells.</summary>
    public ImmutableArray<(Mesh Fine, Mesh Plain, Mesh Plainest)> Chunks(Func<Vector3, Vector3, Color> paint)
    {
        const int side = Cells / ChunkCells;
        var chunks = new (Mesh, Mesh, Mesh)[side * side];
        var colors = Colors(paint);
        Workers.Each(chunks.Length, i =>
        {
            var (x, z) = (i % side * ChunkCells, i / side * ChunkCells);
            chunks[i] = (Chunk(x, z, paint), FarChunk(x, z, 2, paint, colors), FarChunk(x, z, 4, paint, colors));
        });
        return [.. chunks];
    }

    private Mesh Chunk(int fromX, int fromZ, Func<Vector3, Vector3, Color> paint)
    {
        var mesh = new MeshBuilder();
        for (var z = fromZ; z < fromZ + ChunkCells; z++)
            for (var x = fromX; x < fromX + ChunkCells; x++)
            {
                var (a, b, c, d) = (Loose(x, z), Loose(x + 1, z), Loose(x + 1, z + 1), Loose(x, z + 1));
                if (Terrain.IsCutFromOrigin(x, z))
                {
                    Face(a, b, c);
                    Face(a, c, d);
                }
                else
                {
                    Face(a, b, d);
                    Face(b, c, d);
                }
            }
        SoftenLight(CollectionsMarshal.AsSpan(mesh.Corners), share: 0.45f);
        return mesh.ToMesh();

        void Face(Vector3 a, Vector3 b, Vector3 c)
        {
            mesh.Paint = paint((a + b + c) / 3, Vector3.Normalize(Vector3.Cross(c - a, b - a)));
            mesh.Triangle(a, b, c);
        }
    }

    /// <summary>Half facet, half rounded: the ground shows its facets but does not flicker with edges.</summary>
    /// <param name="share">How much of the light is that of the rounded land.</param>
    private void SoftenLight(Span<Corner> corners, float share)
    {
        foreach (ref var corner in corners)
        {
            var land = Normal(corner.Position.X, corner.Position.Z);
            corner.Normal = Vector3.Normalize(Vector3.Lerp(corner.Normal, land, share));
        }
    }

    /// <summary>A level surface in every hollow: water, ice or lava.</summary>
    public Mesh? Flood(float level, Func<float, float, (Color Color, float Glow)> paint)
    {
        var mesh = new MeshBuilder();
        for (var z = 0; z < Cells; z++)
            for (var x = 0; x < Cells; x++)
            {
                var lowest = MathF.Min(MathF.Min(Grid(x, z), Grid(x + 1, z)), MathF.Min(Grid(x, z + 1), Grid(x + 1, z + 1)));
                if (lowest > level) continue;
                var (a, b, c, d) = (Surface(x, z), Surface(x + 1, z), Surface(x + 1, z + 1), Surface(x, z + 1));
                Paint(a, 0.33f);
                mesh.Triangle(a, b, d);
                Paint(a, 0.66f);
                mesh.Triangle(b, c, d);
            }
        return mesh.Corners.Count == 0 ? null : mesh.ToMesh();

        Vector3 Surface(int x, int z) => Point(x, z) with { Y = level };

        void Paint(Vector3 corner, float part)
        {
            var (color, glow) = paint(corner.X + part * CellSize, corner.Z + part * CellSize);
            mesh.Use(color, 1).Glow = glow;
        }
    }
}
