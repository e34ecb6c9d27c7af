namespace Fenwaith.Content;

/// <summary>The meshes of a square piece of ground, in three levels of detail.</summary>
internal readonly record struct GroundChunk(Mesh DetailedMesh, Mesh SimpleMesh, Mesh SimplestMesh);

/// <summary>Builds the flat triangles with which the ground of a map, and its water, ice or lava, are drawn.</summary>
internal sealed class GroundMeshBuilder(Ground ground)
{
    private const int CellsPerChunk = 16;

    /// <summary>Maximum error of the ground for medium distances, in the unit of <see cref="GroundSimplifier.Simplify"/>.</summary>
    private const float MediumDetailError = 40;

    /// <summary>Maximum error of the ground for long distances, in the unit of <see cref="GroundSimplifier.Simplify"/>.</summary>
    private const float LowDetailError = 1500;

    public ImmutableArray<GroundChunk> BuildChunks(GroundColoring getColor)
    {
        const int chunksPerSide = Ground.CellsPerSide / CellsPerChunk;
        var chunks = new GroundChunk[chunksPerSide * chunksPerSide];
        Workers.RunParallel(chunks.Length, i =>
        {
            var simplifier = CreateSimplifier(i % chunksPerSide * CellsPerChunk, i / chunksPerSide * CellsPerChunk, getColor);
            var detailedMesh = simplifier.ToMesh();
            simplifier.Simplify(MediumDetailError);
            var simpleMesh = simplifier.ToMesh();
            simplifier.Simplify(LowDetailError);
            chunks[i] = new(detailedMesh, simpleMesh, simplifier.ToMesh());
        });
        return [.. chunks];
    }

    /// <summary>Creates a simplifier with all triangles of a chunk.</summary>
    /// <param name="startX">Index of the chunk's first cell in each row.</param>
    /// <param name="startZ">Index of the chunk's first row of cells.</param>
    private GroundSimplifier CreateSimplifier(int startX, int startZ, GroundColoring getColor)
    {
        const int pointsPerSide = CellsPerChunk + 1;
        Vector3[] points = [.. Enumerable.Range(0, pointsPerSide * pointsPerSide)
            .Select(i => GetJitteredPoint(startX + i % pointsPerSide, startZ + i / pointsPerSide))];
        Vector3[] normals = [.. points.Select(point => ground.GetNormal(point.X, point.Z))];
        var simplifier = new GroundSimplifier(pointsPerSide, points, normals);
        for (var z = 0; z < CellsPerChunk; z++)
            for (var x = 0; x < CellsPerChunk; x++)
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
    /// Returns a vertex of the visible ground. It is shifted slightly, so that the triangles don't form straight lines across the map. On
    /// uneven land the shift is smaller, so that wheels still touch the visible ground.
    /// </summary>
    private Vector3 GetJitteredPoint(int x, int z)
    {
        const float maxShift = 1.2f, maxVisibleError = 0.045f;
        if (x is 0 or Ground.CellsPerSide || z is 0 or Ground.CellsPerSide) return ground.GetGridPoint(x, z);
        var height = ground.GetGridHeight(x, z);
        var curvatureX = ground.GetGridHeight(x - 1, z) + ground.GetGridHeight(x + 1, z) - 2 * height;
        var curvatureZ = ground.GetGridHeight(x, z - 1) + ground.GetGridHeight(x, z + 1) - 2 * height;
        var curvature = (MathF.Abs(curvatureX) + MathF.Abs(curvatureZ)) / Ground.CellSize;
        var shift = MathF.Min(maxShift, maxVisibleError / MathF.Max(curvature, 0.001f));
        return ground.GetPoint(x * Ground.CellSize + shift * (2 * Noise.GetValue(x, z, 31) - 1),
            z * Ground.CellSize + shift * (2 * Noise.GetValue(x, z, 32) - 1));
    }

    /// <summary>Builds a flat surface of water, ice or lava in every hollow. Returns null if there is none below the given height.</summary>
    public Mesh? BuildLiquidSurface(float surfaceHeight, Func<float, float, (Color Color, float Glow)> getColor)
    {
        var mesh = new MeshBuilder();
        for (var z = 0; z < Ground.CellsPerSide; z++)
            for (var x = 0; x < Ground.CellsPerSide; x++)
            {
                if (GetMinHeight(x, z) > surfaceHeight) continue;
                var (a, b) = (GetSurfacePoint(x, z), GetSurfacePoint(x + 1, z));
                var (d, c) = (GetSurfacePoint(x, z + 1), GetSurfacePoint(x + 1, z + 1));
                SetPaint(a, relativeOffset: 0.33f);
                mesh.AddTriangle(a, b, d);
                SetPaint(a, relativeOffset: 0.66f);
                mesh.AddTriangle(b, c, d);
            }
        return mesh.Vertices.Count == 0 ? null : mesh.ToMesh();

        Vector3 GetSurfacePoint(int x, int z) => ground.GetGridPoint(x, z) with { Y = surfaceHeight };

        void SetPaint(Vector3 corner, float relativeOffset)
        {
            var offset = relativeOffset * Ground.CellSize;
            var (color, glow) = getColor(corner.X + offset, corner.Z + offset);
            mesh.UseFlatPaint(color).Glow = glow;
        }
    }

    /// <summary>Returns the height of a cell's lowest corner.</summary>
    private float GetMinHeight(int x, int z) => MathF.Min(
        MathF.Min(ground.GetGridHeight(x, z), ground.GetGridHeight(x + 1, z)),
        MathF.Min(ground.GetGridHeight(x, z + 1), ground.GetGridHeight(x + 1, z + 1)));
}
