namespace Fenwaith.Content;

/// <summary>Returns the colour of the ground, given a position and the normal there.</summary>
public delegate Color GroundColoring(Vector3 position, Vector3 normal);

/// <summary>The ground of a map: a grid of heights. <see cref="GroundMeshBuilder"/> builds its meshes.</summary>
public sealed class Ground
{
    public const int CellsPerSide = 128;
    public const float CellSize = 4, Size = CellsPerSide * CellSize;

    private readonly Terrain _terrain;

    public Ground(Func<float, float, float> getHeight)
    {
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++)
            {
                Heights[z, x] = getHeight(x * CellSize, z * CellSize);
                MaxHeight = MathF.Max(MaxHeight, Heights[z, x]);
            }
        _terrain = new Terrain { Heights = Heights, Width = Size, Length = Size };
        _terrain.HeightAt(default); // builds the surface now, because several threads will read it later
    }

    /// <summary>The heights at the corners of all cells. The first index is for z, the second one for x.</summary>
    internal float[,] Heights { get; } = new float[CellsPerSide + 1, CellsPerSide + 1];
    public float MaxHeight { get; }

    /// <summary>Returns the height of the ground as it is drawn, so that props placed on it neither float nor sink in.</summary>
    public float GetHeight(float x, float z) => _terrain.HeightAt(new(x, 0, z));

    public Vector3 GetPoint(float x, float z, float heightAboveGround = 0) => new(x, GetHeight(x, z) + heightAboveGround, z);

    public Vector3 GetNormal(float x, float z)
    {
        const float sampleDistance = 2;
        return Vector3.Normalize(new(GetHeight(x - sampleDistance, z) - GetHeight(x + sampleDistance, z), 2 * sampleDistance,
            GetHeight(x, z - sampleDistance) - GetHeight(x, z + sampleDistance)));
    }

    internal float[,] GetHeightsAbove(float surfaceHeight)
    {
        var heights = (float[,])Heights.Clone();
        for (var z = 0; z <= CellsPerSide; z++)
            for (var x = 0; x <= CellsPerSide; x++) heights[z, x] = MathF.Max(heights[z, x], surfaceHeight);
        return heights;
    }

    /// <summary>Returns the height at a corner of a cell, or at the nearest one if the grid ends before.</summary>
    internal float GetGridHeight(int x, int z) => Heights[Math.Clamp(z, 0, CellsPerSide), Math.Clamp(x, 0, CellsPerSide)];
    internal Vector3 GetGridPoint(int x, int z) => new(x * CellSize, GetGridHeight(x, z), z * CellSize);
}
