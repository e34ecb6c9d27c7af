using System.Runtime.CompilerServices;

namespace Fenwaith.Engine;

/// <summary>A size or a scale on the ground.</summary>
internal readonly record struct GroundVector(float X, float Z);

/// <summary>A rectangle of points in a height map, with both ends included.</summary>
internal readonly record struct GridRange(int MinX, int MaxX, int MinZ, int MaxZ);

/// <summary>The shape of the ground, as a height map: the heights of evenly spaced points.</summary>
/// <remarks>Between four of them is a cell, which consists of two flat triangles.</remarks>
internal sealed class HeightField
{
    /// <summary>Cells along each side of a block. Rays skip a block if they stay above its highest point.</summary>
    public const int BlockSize = 16;

    private readonly float[,] _heights; // heights in metres by z and x index
    private readonly float[,] _blockMaxHeights;
    private readonly int _pointCountX, _pointCountZ;

    public HeightField(float[,] heights, float width, float length)
    {
        _heights = heights;
        (_pointCountX, _pointCountZ) = (heights.GetLength(1), heights.GetLength(0));
        Size = new(width, length);
        CellSize = new(width / (_pointCountX - 1), length / (_pointCountZ - 1));
        CellsPerMetre = new(1 / CellSize.X, 1 / CellSize.Z);
        _blockMaxHeights = new float[GetBlockCount(_pointCountZ - 1), GetBlockCount(_pointCountX - 1)];
        for (var blockZ = 0; blockZ < _blockMaxHeights.GetLength(0); blockZ++)
            for (var blockX = 0; blockX < _blockMaxHeights.GetLength(1); blockX++)
                _blockMaxHeights[blockZ, blockX] = FindBlockMaxHeight(blockX, blockZ);
    }

    public GroundVector Size { get; }
    public GroundVector CellSize { get; }
    public GroundVector CellsPerMetre { get; }

    public float HeightAt(float x, float z)
    {
        var triangle = FindTriangle(x, z, out var u, out var v);
        return triangle.OriginHeight + triangle.RiseX * u + triangle.RiseZ * v;
    }

    public Vector3 NormalAt(float x, float z)
    {
        var triangle = FindTriangle(x, z, out _, out _);
        var (slopeX, slopeZ) = (triangle.RiseX * CellsPerMetre.X, triangle.RiseZ * CellsPerMetre.Z); // metres per metre
        return Vector3.Normalize(new(-slopeX, 1, -slopeZ));
    }

    /// <summary>Finds the triangle below or above a point.</summary>
    /// <param name="u">Position of the point in its cell along x, from 0 to 1.</param>
    /// <param name="v">The same along z.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)] // this runs several times for each ray
    private Triangle FindTriangle(float x, float z, out float u, out float v)
    {
        // The position in cells. Stay slightly inside the last cell, because there are no heights behind it.
        var gridX = Math.Clamp(x * CellsPerMetre.X, 0, _pointCountX - 1.001f);
        var gridZ = Math.Clamp(z * CellsPerMetre.Z, 0, _pointCountZ - 1.001f);
        var (cellX, cellZ) = ((int)gridX, (int)gridZ);
        (u, v) = (gridX - cellX, gridZ - cellZ);

        // The heights of the cell's corners. The first digit is u, the second one v.
        var (height00, height10) = (_heights[cellZ, cellX], _heights[cellZ, cellX + 1]);
        var (height01, height11) = (_heights[cellZ + 1, cellX], _heights[cellZ + 1, cellX + 1]);
        if (Terrain.HasDiagonalFromOrigin(cellX, cellZ))
        {
            if (u > v) return new(height00, height10 - height00, height11 - height10);
            return new(height00, height11 - height01, height01 - height00);
        }
        if (u + v <= 1) return new(height00, height10 - height00, height01 - height00);
        // The triangle doesn't reach the corner at 00, but its plane does.
        var originHeight = height01 + height10 - height11;
        return new(originHeight, height11 - height01, height11 - height10);
    }

    /// <summary>The plane of a triangle, which is half of a cell.</summary>
    /// <param name="OriginHeight">Height of the plane at the cell's first corner.</param>
    /// <param name="RiseX">Metres by which the plane rises from there along x, to the other side of the cell.</param>
    private readonly record struct Triangle(float OriginHeight, float RiseX, float RiseZ);

    /// <summary>Returns the points of the height map that surround the area below a box, and those in it.</summary>
    public GridRange GetGridRange(Vector3 min, Vector3 max) => new(
        ClampIndex(min.X * CellsPerMetre.X, _pointCountX), ClampIndex(max.X * CellsPerMetre.X + 1, _pointCountX),
        ClampIndex(min.Z * CellsPerMetre.Z, _pointCountZ), ClampIndex(max.Z * CellsPerMetre.Z + 1, _pointCountZ));

    private static int ClampIndex(float value, int count) => (int)Math.Clamp(value, 0, count - 1);

    /// <summary>Whether any of the points is higher than this. If not, all ground between them is lower, too.</summary>
    public bool IsHigherThan(float height, GridRange points)
    {
        for (var z = points.MinZ; z <= points.MaxZ; z++)
            for (var x = points.MinX; x <= points.MaxX; x++)
                if (_heights[z, x] > height) return true;
        return false;
    }

    public Vector3 GetGridPoint(int x, int z) => new(x * CellSize.X, _heights[z, x], z * CellSize.Z);

    /// <summary>Returns the height of a block's highest point. Outside the map, the nearest block counts.</summary>
    public float GetBlockMaxHeight(int blockX, int blockZ)
    {
        blockX = Math.Clamp(blockX, 0, _blockMaxHeights.GetLength(1) - 1);
        blockZ = Math.Clamp(blockZ, 0, _blockMaxHeights.GetLength(0) - 1);
        return _blockMaxHeights[blockZ, blockX];
    }

    private static int GetBlockCount(int cellCount) => (cellCount + BlockSize - 1) / BlockSize; // rounded up

    private float FindBlockMaxHeight(int blockX, int blockZ)
    {
        var (startX, startZ) = (blockX * BlockSize, blockZ * BlockSize);
        var maxHeight = float.MinValue;
        for (var z = startZ; z <= Math.Min(startZ + BlockSize, _pointCountZ - 1); z++)
            for (var x = startX; x <= Math.Min(startX + BlockSize, _pointCountX - 1); x++)
                maxHeight = MathF.Max(maxHeight, _heights[z, x]);
        return maxHeight;
    }
}
