namespace Fenwaith.Engine;

/// <summary>A height map. Each cell consists of two triangles, and everything below them is solid.</summary>
internal sealed class HeightField
{
    /// <summary>The number of cells along each side of a block. Rays can skip a whole block if they stay above its highest point.</summary>
    public const int BlockSize = 16;

    /// <summary>Heights in metres by z and x index.</summary>
    private readonly float[,] _heights;
    private readonly float[,] _blockMaxHeights;
    private readonly int _pointCountX, _pointCountZ;

    public HeightField(float[,] heights, float width, float length)
    {
        _heights = heights;
        (_pointCountX, _pointCountZ) = (heights.GetLength(1), heights.GetLength(0));
        Size = new(width, length);
        CellSize = new(width / (_pointCountX - 1), length / (_pointCountZ - 1));
        CellsPerMetre = new(1 / CellSize.X, 1 / CellSize.Y);
        _blockMaxHeights = new float[(_pointCountZ - 2) / BlockSize + 1, (_pointCountX - 2) / BlockSize + 1];
        for (var j = 0; j < _blockMaxHeights.GetLength(0); j++)
            for (var i = 0; i < _blockMaxHeights.GetLength(1); i++)
                _blockMaxHeights[j, i] = FindMaxHeight(startX: i * BlockSize, startZ: j * BlockSize);
    }

    // Sizes along x and z. The latter is the vector's Y.
    public Vector2 Size { get; }
    public Vector2 CellSize { get; }
    public Vector2 CellsPerMetre { get; }

    /// <summary>Returns the height of the highest point in the block that begins at a point.</summary>
    private float FindMaxHeight(int startX, int startZ)
    {
        var maxHeight = float.MinValue;
        for (var z = startZ; z <= Math.Min(startZ + BlockSize, _pointCountZ - 1); z++)
            for (var x = startX; x <= Math.Min(startX + BlockSize, _pointCountX - 1); x++)
                maxHeight = MathF.Max(maxHeight, _heights[z, x]);
        return maxHeight;
    }

    /// <summary>Returns the height of the highest point in a block, or in the nearest one if the indices are outside the map.</summary>
    public float GetBlockMaxHeight(int blockX, int blockZ)
    {
        blockX = Math.Clamp(blockX, 0, _blockMaxHeights.GetLength(1) - 1);
        blockZ = Math.Clamp(blockZ, 0, _blockMaxHeights.GetLength(0) - 1);
        return _blockMaxHeights[blockZ, blockX];
    }

    public float HeightAt(float x, float z) => SampleHeight(x, z, out _, out _);

    public Vector3 NormalAt(float x, float z)
    {
        SampleHeight(x, z, out var slopeX, out var slopeZ);
        return Vector3.Normalize(new(-slopeX, 1, -slopeZ));
    }

    /// <summary>Returns the height and slope (metres per metre along x and z) of the ground at a point.</summary>
    private float SampleHeight(float x, float z, out float slopeX, out float slopeZ)
    {
        // Stay slightly inside the last cell, because there are no heights behind it.
        x = Math.Clamp(x * CellsPerMetre.X, 0, _pointCountX - 1.001f);
        z = Math.Clamp(z * CellsPerMetre.Y, 0, _pointCountZ - 1.001f);
        var (i, j) = ((int)x, (int)z); // the cell
        var (u, v) = (x - i, z - j); // the position in the cell, from 0 to 1
        float height00 = _heights[j, i], height10 = _heights[j, i + 1], height01 = _heights[j + 1, i], height11 = _heights[j + 1, i + 1];
        if (Terrain.HasDiagonalFromOrigin(i, j))
        {
            if (u > v) (slopeX, slopeZ) = (height10 - height00, height11 - height10);
            else (slopeX, slopeZ) = (height11 - height01, height01 - height00);
        }
        else if (u + v <= 1) (slopeX, slopeZ) = (height10 - height00, height01 - height00);
        else
        {
            (slopeX, slopeZ) = (height11 - height01, height11 - height10);
            height00 = height01 + height10 - height11; // where the plane of this triangle, which has no such corner, would be
        }
        var height = height00 + slopeX * u + slopeZ * v;
        slopeX *= CellsPerMetre.X;
        slopeZ *= CellsPerMetre.Y;
        return height;
    }

    /// <summary>Finds the first point at which a ray enters the ground from above.</summary>
    /// <param name="direction">Normalised.</param>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        var entry = new GroundRay(this, origin, direction).FindEntry(length);
        distance = entry ?? 0;
        normal = entry == null ? default : NormalAt(origin.X + direction.X * distance, origin.Z + direction.Z * distance);
        return entry != null;
    }

    /// <summary>Finds the grid points below a box. Returns false if none of them is higher than the box's underside.</summary>
    public bool TryFindGridPoints(Vector3 min, Vector3 max, out (int MinX, int MaxX, int MinZ, int MaxZ) range)
    {
        range = (
            ClampIndex(min.X * CellsPerMetre.X, _pointCountX), ClampIndex(max.X * CellsPerMetre.X + 1, _pointCountX),
            ClampIndex(min.Z * CellsPerMetre.Y, _pointCountZ), ClampIndex(max.Z * CellsPerMetre.Y + 1, _pointCountZ));
        for (var z = range.MinZ; z <= range.MaxZ; z++)
            for (var x = range.MinX; x <= range.MaxX; x++)
                if (_heights[z, x] > min.Y) return true;
        return false;
    }

    private static int ClampIndex(float value, int count) => (int)Math.Clamp(value, 0, count - 1);

    public Vector3 GetGridPoint(int x, int z) => new(x * CellSize.X, _heights[z, x], z * CellSize.Y);
}
