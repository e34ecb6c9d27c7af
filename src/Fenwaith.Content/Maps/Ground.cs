namespace Fenwaith.Content;

/// <summary>The ground of a map: a grid of heights that starts at the world's origin. It is drawn in chunks of flat triangles.</summary>
public sealed class Ground
{
    public const int CellsPerSide = 128;
    public const float CellSize = 4, Size = CellsPerSide * CellSize;
    private const int ChunkCells = 16;

    /// <summary>
    /// Largest error of the ground's mesh for medium distances. Its unit is explained at <see cref="GroundSimplifier.Thin"/>.
    /// </summary>
    private const float MediumDetailError = 40;

    /// <summary>
    /// Largest error of the ground's mesh for long distances. Its unit is explained at <see cref="GroundSimplifier.Thin"/>.
    /// </summary>
    private const float LowDetailError = 1500;

    private readonly float[,] _heights = new float[CellsPerSide + 1, CellsPerSide + 1];
    private readonly Terrain _surface;

    public Ground(Func<float, float, float> height)
    {
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++)
                MaxHeight = MathF.Max(MaxHeight, _heights[z, x] = height(x * CellSize, z * CellSize));
        _surface = new Terrain { Heights = _heights, Width = Size, Length = Size };
        _surface.HeightAt(default); // builds the surface now, before several threads need it
    }

    public float MaxHeight { get; }

    /// <summary>Returns the height of the ground as it is drawn, so that props placed on it neither float nor sink in.</summary>
    public float Height(float x, float z) => _surface.HeightAt(new(x, 0, z));

    public Vector3 GetPoint(float x, float z, float above = 0) => new(x, Height(x, z) + above, z);

    /// <summary>Returns the normal of the ground, averaged over a few metres around a point.</summary>
    public Vector3 Normal(float x, float z)
    {
        const float reach = 2;
        return Vector3.Normalize(new(Height(x - reach, z) - Height(x + reach, z), 2 * reach,
            Height(x, z - reach) - Height(x, z + reach)));
    }

    /// <summary>Returns the heights of the surface that vehicles drive on: the ground, or the ice above it.</summary>
    public float[,] GetDrivableHeights(float least)
    {
        var heights = (float[,])_heights.Clone();
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++) heights[z, x] = MathF.Max(heights[z, x], least);
        return heights;
    }

    private float GetGridHeight(int x, int z) => _heights[Math.Clamp(z, 0, CellsPerSide), Math.Clamp(x, 0, CellsPerSide)];
    private Vector3 Point(int x, int z) => new(x * CellSize, GetGridHeight(x, z), z * CellSize);

    /// <summary>
    /// Returns a vertex of the visible ground. It is moved slightly off its grid point; otherwise, the edges of the triangles would form
    /// straight lines across the whole map. On uneven land it is moved less, so that wheels still touch the visible ground.
    /// </summary>
    private Vector3 GetJitteredPoint(int x, int z)
    {
        const float most = 1.2f, seen = 0.045f;
        if (x is 0 or CellsPerSide || z is 0 or CellsPerSide) return Point(x, z);
        var bendX = GetGridHeight(x - 1, z) + GetGridHeight(x + 1, z) - 2 * GetGridHeight(x, z);
        var bendZ = GetGridHeight(x, z - 1) + GetGridHeight(x, z + 1) - 2 * GetGridHeight(x, z);
        var bend = (MathF.Abs(bendX) + MathF.Abs(bendZ)) / CellSize;
        var aside = MathF.Min(most, seen / MathF.Max(bend, 0.001f));
        return GetPoint(x * CellSize + aside * (2 * Noise.At(x, z, 31) - 1), z * CellSize + aside * (2 * Noise.At(x, z, 32) - 1));
    }

    /// <summary>Builds the ground's meshes, each in three levels of detail.</summary>
    public ImmutableArray<(Mesh Fine, Mesh Plain, Mesh Plainest)> BuildChunks(Func<Vector3, Vector3, Color> paint)
    {
        const int side = CellsPerSide / ChunkCells;
        var chunks = new (Mesh, Mesh, Mesh)[side * side];
        Workers.Each(chunks.Length, i =>
        {
            var facets = BuildChunk(i % side * ChunkCells, i / side * ChunkCells, paint);
            var fine = facets.ToMesh();
            facets.Thin(MediumDetailError);
            var plain = facets.ToMesh();
            facets.Thin(LowDetailError);
            chunks[i] = (fine, plain, facets.ToMesh());
        });
        return [.. chunks];
    }

    private GroundSimplifier BuildChunk(int fromX, int fromZ, Func<Vector3, Vector3, Color> paint)
    {
        const int across = ChunkCells + 1;
        var (points, normals) = (new Vector3[across * across], new Vector3[across * across]);
        for (var i = 0; i < points.Length; i++)
        {
            points[i] = GetJitteredPoint(fromX + i % across, fromZ + i / across);
            normals[i] = Normal(points[i].X, points[i].Z);
        }
        var facets = new GroundSimplifier(across, points, normals);
        for (var z = 0; z < ChunkCells; z++)
            for (var x = 0; x < ChunkCells; x++)
            {
                var (a, d) = (z * across + x, (z + 1) * across + x);
                var (b, c) = (a + 1, d + 1);
                if (Terrain.IsCutFromOrigin(fromX + x, fromZ + z))
                {
                    facets.Add(a, b, c, paint);
                    facets.Add(a, c, d, paint);
                }
                else
                {
                    facets.Add(a, b, d, paint);
                    facets.Add(b, c, d, paint);
                }
            }
        return facets;
    }

    /// <summary>
    /// Builds a flat surface of water, ice or lava in every hollow below the given height. Returns null if there is no such hollow.
    /// </summary>
    public Mesh? BuildLiquidSurface(float level, Func<float, float, (Color Color, float Glow)> paint)
    {
        var mesh = new MeshBuilder();
        for (var z = 0; z < CellsPerSide; z++)
            for (var x = 0; x < CellsPerSide; x++)
            {
                var lowest = MathF.Min(
                    MathF.Min(GetGridHeight(x, z), GetGridHeight(x + 1, z)),
                    MathF.Min(GetGridHeight(x, z + 1), GetGridHeight(x + 1, z + 1)));
                if (lowest > level) continue;
                var (a, b, c, d) = (Surface(x, z), Surface(x + 1, z), Surface(x + 1, z + 1),
                    Surface(x, z + 1));
                Paint(a, 0.33f);
                mesh.Triangle(a, b, d);
                Paint(a, 0.66f);
                mesh.Triangle(b, c, d);
            }
        return mesh.Vertices.Count == 0 ? null : mesh.ToMesh();

        Vector3 Surface(int x, int z) => Point(x, z) with { Y = level };

        void Paint(Vector3 corner, float part)
        {
            var (color, glow) = paint(corner.X + part * CellSize, corner.Z + part * CellSize);
            mesh.Use(color, 1).Glow = glow;
        }
    }
}
