namespace Fenwaith.Content;

/// <summary>The ground of a map: a grid of heights that starts at the world's origin. It is drawn in chunks of flat triangles.</summary>
public sealed class Ground
{
    public const int CellsPerSide = 128;
    public const float CellSize = 4, Size = CellsPerSide * CellSize;
    private const int ChunkCells = 16;

    /// <summary>
    /// Maximum error when the ground is simplified for medium distances. For the unit, see <see cref="GroundSimplifier.Simplify"/>.
    /// </summary>
    private const float MediumDetailError = 40;

    /// <summary>
    /// Maximum error when the ground is simplified for long distances. For the unit, see <see cref="GroundSimplifier.Simplify"/>.
    /// </summary>
    private const float LowDetailError = 1500;

    private readonly float[,] _heights = new float[CellsPerSide + 1, CellsPerSide + 1];
    private readonly Terrain _terrain;

    public Ground(Func<float, float, float> getHeight)
    {
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++)
                MaxHeight = MathF.Max(MaxHeight, _heights[z, x] = getHeight(x * CellSize, z * CellSize));
        _terrain = new Terrain { Heights = _heights, Width = Size, Length = Size };
        _terrain.HeightAt(default); // builds the surface now, because several threads will read it later
    }

    public float MaxHeight { get; }

    /// <summary>Returns the height of the ground as it is drawn, so that props placed on it neither float nor sink in.</summary>
    public float GetHeight(float x, float z) => _terrain.HeightAt(new(x, 0, z));

    public Vector3 GetPoint(float x, float z, float heightAboveGround = 0) => new(x, GetHeight(x, z) + heightAboveGround, z);

    /// <summary>Returns the normal of the ground, averaged over a few metres around a point.</summary>
    public Vector3 GetNormal(float x, float z)
    {
        const float sampleDistance = 2;
        return Vector3.Normalize(new(GetHeight(x - sampleDistance, z) - GetHeight(x + sampleDistance, z), 2 * sampleDistance,
            GetHeight(x, z - sampleDistance) - GetHeight(x, z + sampleDistance)));
    }

    /// <summary>Returns the heights of the surface that vehicles drive on: the ground, or the ice above it.</summary>
    public float[,] GetDrivableHeights(float minHeight)
    {
        var heights = (float[,])_heights.Clone();
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++) heights[z, x] = MathF.Max(heights[z, x], minHeight);
        return heights;
    }

    private float GetGridHeight(int x, int z) => _heights[Math.Clamp(z, 0, CellsPerSide), Math.Clamp(x, 0, CellsPerSide)];
    private Vector3 GetGridPoint(int x, int z) => new(x * CellSize, GetGridHeight(x, z), z * CellSize);

    /// <summary>
    /// Returns a vertex of the visible ground. It is shifted slightly, so that the triangles don't form straight lines across the map. On
    /// uneven land the shift is smaller, so that wheels still touch the visible ground.
    /// </summary>
    private Vector3 GetJitteredPoint(int x, int z)
    {
        const float maxShift = 1.2f, maxVisibleError = 0.045f;
        if (x is 0 or CellsPerSide || z is 0 or CellsPerSide) return GetGridPoint(x, z);
        var curvatureX = GetGridHeight(x - 1, z) + GetGridHeight(x + 1, z) - 2 * GetGridHeight(x, z);
        var curvatureZ = GetGridHeight(x, z - 1) + GetGridHeight(x, z + 1) - 2 * GetGridHeight(x, z);
        var curvature = (MathF.Abs(curvatureX) + MathF.Abs(curvatureZ)) / CellSize;
        var shift = MathF.Min(maxShift, maxVisibleError / MathF.Max(curvature, 0.001f));
        return GetPoint(x * CellSize + shift * (2 * Noise.GetValue(x, z, 31) - 1),
            z * CellSize + shift * (2 * Noise.GetValue(x, z, 32) - 1));
    }

    /// <summary>Builds the ground's meshes, each in three levels of detail.</summary>
    public ImmutableArray<(Mesh DetailedMesh, Mesh SimpleMesh, Mesh SimplestMesh)> BuildChunks(Func<Vector3, Vector3, Color> getColor)
    {
        const int chunksPerSide = CellsPerSide / ChunkCells;
        var chunks = new (Mesh, Mesh, Mesh)[chunksPerSide * chunksPerSide];
        Workers.RunParallel(chunks.Length, i =>
        {
            var simplifier = BuildChunk(i % chunksPerSide * ChunkCells, i / chunksPerSide * ChunkCells, getColor);
            var detailedMesh = simplifier.ToMesh();
            simplifier.Simplify(MediumDetailError);
            var simpleMesh = simplifier.ToMesh();
            simplifier.Simplify(LowDetailError);
            chunks[i] = (detailedMesh, simpleMesh, simplifier.ToMesh());
        });
        return [.. chunks];
    }

    private GroundSimplifier BuildChunk(int startX, int startZ, Func<Vector3, Vector3, Color> getColor)
    {
        const int pointsPerSide = ChunkCells + 1;
        var (points, normals) = (new Vector3[pointsPerSide * pointsPerSide], new Vector3[pointsPerSide * pointsPerSide]);
        for (var i = 0; i < points.Length; i++)
        {
            points[i] = GetJitteredPoint(startX + i % pointsPerSide, startZ + i / pointsPerSide);
            normals[i] = GetNormal(points[i].X, points[i].Z);
        }
        var simplifier = new GroundSimplifier(pointsPerSide, points, normals);
        for (var z = 0; z < ChunkCells; z++)
            for (var x = 0; x < ChunkCells; x++)
            {
                var (a, d) = (z * pointsPerSide + x, (z + 1) * pointsPerSide + x);
                var (b, c) = (a + 1, d + 1);
                if (Terrain.HasDiagonalFromOrigin(startX + x, startZ + z))
                {
                    simplifier.AddTriangle(a, b, c, getColor);
                    simplifier.AddTriangle(a, c, d, getColor);
                }
                else
                {
                    simplifier.AddTriangle(a, b, d, getColor);
                    simplifier.AddTriangle(b, c, d, getColor);
                }
            }
        return simplifier;
    }

    /// <summary>
    /// Builds a flat surface of water, ice or lava in every hollow below the given height. Returns null if there is no such hollow.
    /// </summary>
    public Mesh? BuildLiquidSurface(float surfaceHeight, Func<float, float, (Color Color, float Glow)> getColor)
    {
        var mesh = new MeshBuilder();
        for (var z = 0; z < CellsPerSide; z++)
            for (var x = 0; x < CellsPerSide; x++)
            {
                var minHeight = MathF.Min(
                    MathF.Min(GetGridHeight(x, z), GetGridHeight(x + 1, z)),
                    MathF.Min(GetGridHeight(x, z + 1), GetGridHeight(x + 1, z + 1)));
                if (minHeight > surfaceHeight) continue;
                var (a, b, c, d) = (GetSurfacePoint(x, z), GetSurfacePoint(x + 1, z), GetSurfacePoint(x + 1, z + 1),
                    GetSurfacePoint(x, z + 1));
                SetPaint(a, 0.33f);
                mesh.AddTriangle(a, b, d);
                SetPaint(a, 0.66f);
                mesh.AddTriangle(b, c, d);
            }
        return mesh.Vertices.Count == 0 ? null : mesh.ToMesh();

        Vector3 GetSurfacePoint(int x, int z) => GetGridPoint(x, z) with { Y = surfaceHeight };

        void SetPaint(Vector3 position, float offset)
        {
            var (color, glow) = getColor(position.X + offset * CellSize, position.Z + offset * CellSize);
            mesh.UsePaint(color, 1).Glow = glow;
        }
    }
}
