namespace Fenwaith.Content;

/// <summary>The meshes of a square piece of ground, in three levels of detail.</summary>
internal readonly record struct GroundChunk(Mesh DetailedMesh, Mesh SimpleMesh, Mesh SimplestMesh);

/// <summary>Builds the flat triangles with which the ground of a map is drawn. The map is divided into square chunks.</summary>
internal sealed class GroundMeshBuilder(Ground ground)
{
    // along each side of a chunk
    private const int CellsPerChunk = 16, PointsPerSide = CellsPerChunk + 1;

    // the largest errors: square metres, times the square of their distance from the ground
    private const float SimpleMeshError = 40, SimplestMeshError = 1500;

    public ImmutableArray<GroundChunk> BuildChunks(GroundColoring getColor)
    {
        const int chunksPerSide = Ground.CellsPerSide / CellsPerChunk;
        var chunks = new GroundChunk[chunksPerSide * chunksPerSide];
        Workers.RunParallel(chunks.Length, i =>
        {
            var (row, column) = (i / chunksPerSide, i % chunksPerSide);
            var triangles = CreateTriangles(startX: column * CellsPerChunk, startZ: row * CellsPerChunk, getColor);
            var simplifier = new GroundSimplifier(PointsPerSide, triangles);
            var detailedMesh = triangles.ToMesh();
            // each call removes more of the same triangles
            simplifier.Simplify(SimpleMeshError);
            var simpleMesh = triangles.ToMesh();
            simplifier.Simplify(SimplestMeshError);
            chunks[i] = new(detailedMesh, simpleMesh, triangles.ToMesh());
        });
        return [.. chunks];
    }

    /// <summary>Creates all triangles of a chunk, two for each cell.</summary>
    /// <param name="startX">Index of the chunk's first cell in each row.</param>
    /// <param name="startZ">Index of the chunk's first row of cells.</param>
    private GroundTriangles CreateTriangles(int startX, int startZ, GroundColoring getColor)
    {
        Vector3[] points = [.. Enumerable.Range(0, PointsPerSide * PointsPerSide)
            .Select(i => GetJitteredPoint(startX + i % PointsPerSide, startZ + i / PointsPerSide))];
        Vector3[] normals = [.. points.Select(point => ground.GetNormal(point.X, point.Z))];
        var triangles = new GroundTriangles(points, normals);
        for (var z = 0; z < CellsPerChunk; z++)
            for (var x = 0; x < CellsPerChunk; x++)
            {
                var southWest = z * PointsPerSide + x;
                var northWest = southWest + PointsPerSide;
                var (southEast, northEast) = (southWest + 1, northWest + 1);
                if (Terrain.HasDiagonalFromOrigin(startX + x, startZ + z))
                {
                    triangles.AddTriangle(southWest, southEast, northEast, getColor);
                    triangles.AddTriangle(southWest, northEast, northWest, getColor);
                }
                else
                {
                    triangles.AddTriangle(southWest, southEast, northWest, getColor);
                    triangles.AddTriangle(southEast, northEast, northWest, getColor);
                }
            }
        return triangles;
    }

    /// <summary>
    /// Returns a vertex of the visible ground. It is shifted slightly, so that the triangles don't form straight lines across the map. The
    /// more the land curves, the farther a shift moves the visible ground away from the wheels, so the shift is smaller there.
    /// </summary>
    private Vector3 GetJitteredPoint(int x, int z)
    {
        const float maxShift = 1.2f, maxHeightError = 0.045f; // metres
        const int seedX = 31, seedZ = 32;
        if (x is 0 or Ground.CellsPerSide || z is 0 or Ground.CellsPerSide) return ground.GetGridPoint(x, z);
        var height = ground.GetGridHeight(x, z);
        var curvatureX = ground.GetGridHeight(x - 1, z) + ground.GetGridHeight(x + 1, z) - 2 * height;
        var curvatureZ = ground.GetGridHeight(x, z - 1) + ground.GetGridHeight(x, z + 1) - 2 * height;
        var curvature = (MathF.Abs(curvatureX) + MathF.Abs(curvatureZ)) / Ground.CellSize;
        var shift = MathF.Min(maxShift, maxHeightError / MathF.Max(curvature, 0.001f));
        return ground.GetPoint(x * Ground.CellSize + shift * (2 * Noise.GetValue(x, z, seedX) - 1),
            z * Ground.CellSize + shift * (2 * Noise.GetValue(x, z, seedZ) - 1));
    }
}
