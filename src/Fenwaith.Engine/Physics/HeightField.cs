namespace Fenwaith.Engine;

/// <summary>
/// A height map. Each cell consists of two triangles, and everything below them is solid. Ray casts follow the ray from cell to cell until
/// it is below the ground.
/// </summary>
internal sealed class HeightField
{
    private const int BlockSize = 16;
    private readonly float[,] _heights;
    private readonly float[,] _blockMaxHeights;
    private readonly int _pointCountX, _pointCountZ;
    private readonly float _cellSizeX, _cellSizeZ, _cellsPerMetreX, _cellsPerMetreZ, _sizeX, _sizeZ;

    public HeightField(float[,] heights, float width, float length)
    {
        _heights = heights;
        (_pointCountX, _pointCountZ, _sizeX, _sizeZ) = (heights.GetLength(1), heights.GetLength(0), width, length);
        (_cellSizeX, _cellSizeZ) = (width / (_pointCountX - 1), length / (_pointCountZ - 1));
        (_cellsPerMetreX, _cellsPerMetreZ) = (1 / _cellSizeX, 1 / _cellSizeZ);
        _blockMaxHeights = new float[(_pointCountZ - 2) / BlockSize + 1, (_pointCountX - 2) / BlockSize + 1];
        for (var j = 0; j < _blockMaxHeights.GetLength(0); j++)
            for (var i = 0; i < _blockMaxHeights.GetLength(1); i++)
            {
                var maxHeight = float.MinValue;
                for (var z = j * BlockSize; z <= Math.Min((j + 1) * BlockSize, _pointCountZ - 1); z++)
                    for (var x = i * BlockSize; x <= Math.Min((i + 1) * BlockSize, _pointCountX - 1); x++)
                        maxHeight = MathF.Max(maxHeight, heights[z, x]);
                _blockMaxHeights[j, i] = maxHeight;
            }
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
        x = Math.Clamp(x * _cellsPerMetreX, 0, _pointCountX - 1.001f);
        z = Math.Clamp(z * _cellsPerMetreZ, 0, _pointCountZ - 1.001f);
        var (i, j) = ((int)x, (int)z);
        var (u, v) = (x - i, z - j);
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
            height00 = height01 + height10 - height11;
        }
        var height = height00 + slopeX * u + slopeZ * v;
        slopeX *= _cellsPerMetreX;
        slopeZ *= _cellsPerMetreZ;
        return height;
    }

    /// <summary>Finds the first point at which a ray enters the ground from above.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0, default);
        var (startDistance, endDistance) = (0f, length);
        if (!ClipToMap(origin.X, direction.X, _sizeX, ref startDistance, ref endDistance)
            || !ClipToMap(origin.Z, direction.Z, _sizeZ, ref startDistance, ref endDistance))
            return false;

        var (blockX, blockZ) = (BlockSize * _cellSizeX, BlockSize * _cellSizeZ);
        while (startDistance < endDistance)
        {
            // A point on a border could belong to either block, so use a point slightly farther along the ray.
            var samplePoint = origin + direction * AdvanceDistance(startDistance, 1e-3f);
            var (i, j) = ((int)(samplePoint.X / blockX), (int)(samplePoint.Z / blockZ));
            var exitX = GetExitDistance(origin.X, direction.X, ref i, blockX, startDistance);
            var exitZ = GetExitDistance(origin.Z, direction.Z, ref j, blockZ, startDistance);
            var blockEnd = MathF.Min(endDistance, MathF.Min(exitX, exitZ));
            (i, j) = (Math.Clamp(i, 0, _blockMaxHeights.GetLength(1) - 1), Math.Clamp(j, 0, _blockMaxHeights.GetLength(0) - 1));
            if (blockEnd <= startDistance) blockEnd = AdvanceDistance(startDistance, 1e-3f);
            var minRayHeight = MathF.Min(origin.Y + direction.Y * startDistance, origin.Y + direction.Y * blockEnd);
            if (minRayHeight <= _blockMaxHeights[j, i] && RaycastCells(origin, direction, startDistance, blockEnd, out distance))
            {
                normal = NormalAt(origin.X + direction.X * distance, origin.Z + direction.Z * distance);
                return true;
            }
            startDistance = blockEnd;
        }
        return false;
    }

    private bool RaycastCells(Vector3 origin, Vector3 direction, float distance, float endDistance, out float hitDistance)
    {
        var height = GetRayHeight(origin, direction, distance);
        while (distance < endDistance)
        {
            var samplePoint = origin + direction * AdvanceDistance(distance, 1e-4f);
            var (i, j) = ((int)(samplePoint.X * _cellsPerMetreX), (int)(samplePoint.Z * _cellsPerMetreZ));
            var exitX = GetExitDistance(origin.X, direction.X, ref i, _cellSizeX, distance);
            var exitZ = GetExitDistance(origin.Z, direction.Z, ref j, _cellSizeZ, distance);
            var cellEnd = MathF.Min(endDistance, MathF.Min(exitX, exitZ));
            if (cellEnd <= distance) cellEnd = AdvanceDistance(distance, 1e-4f);
            var diagonalDistance = GetDiagonalDistance(origin, direction, i, j);
            for (var triangle = 0; triangle < 2; triangle++)
            {
                var nextDistance = triangle == 0 && diagonalDistance > distance && diagonalDistance < cellEnd ? diagonalDistance : cellEnd;
                var nextHeight = GetRayHeight(origin, direction, nextDistance);
                if (height >= 0 && nextHeight < 0)
                {
                    hitDistance = distance + (nextDistance - distance) * height / (height - nextHeight);
                    return true;
                }
                (height, distance) = (nextHeight, nextDistance);
                if (nextDistance == cellEnd) break;
            }
        }
        hitDistance = 0;
        return false;
    }

    /// <summary>
    /// Moves slightly farther along the ray. The step grows with the distance. Otherwise, it would be lost in rounding, and the search
    /// would never end.
    /// </summary>
    private static float AdvanceDistance(float distance, float step) => distance + MathF.Max(step, distance * 1e-6f);

    private float GetRayHeight(Vector3 origin, Vector3 direction, float distance)
    {
        var point = origin + direction * distance;
        return point.Y - HeightAt(point.X, point.Z);
    }

    /// <summary>Returns the distance at which the ray crosses the cell's diagonal.</summary>
    private float GetDiagonalDistance(Vector3 origin, Vector3 direction, int i, int j)
    {
        var (u, v, speedU, speedV) = (origin.X * _cellsPerMetreX - i, origin.Z * _cellsPerMetreZ - j,
            direction.X * _cellsPerMetreX, direction.Z * _cellsPerMetreZ);
        var (distance, speed) = Terrain.HasDiagonalFromOrigin(i, j) ? (v - u, speedU - speedV) : (1 - u - v, speedU + speedV);
        return MathF.Abs(speed) < 1e-9f ? float.NegativeInfinity : distance / speed;
    }

    /// <summary>
    /// Returns the distance at which the ray leaves a row of cells. Corrects the row's index if a rounding error has made it wrong.
    /// </summary>
    private static float GetExitDistance(float origin, float direction, ref int index, float cellSize, float distance)
    {
        if (MathF.Abs(direction) <= 1e-9f) return float.PositiveInfinity;
        var (borderOffset, step) = direction > 0 ? (1, 1) : (0, -1);
        var exitDistance = ((index + borderOffset) * cellSize - origin) / direction;
        if (exitDistance > distance) return exitDistance;
        index += step;
        return ((index + borderOffset) * cellSize - origin) / direction;
    }

    private static bool ClipToMap(float origin, float direction, float size, ref float startDistance, ref float endDistance)
    {
        if (MathF.Abs(direction) < 1e-9f) return origin >= 0 && origin <= size;
        var (a, b) = (-origin / direction, (size - origin) / direction);
        startDistance = MathF.Max(startDistance, MathF.Min(a, b));
        endDistance = MathF.Min(endDistance, MathF.Max(a, b));
        return startDistance < endDistance;
    }

    /// <summary>Finds the grid points below a box. Returns false if none of them is higher than the box's underside.</summary>
    public bool TryFindGridPoints(Vector3 min, Vector3 max, out (int MinX, int MaxX, int MinZ, int MaxZ) range)
    {
        range = (
            ClampIndex(min.X * _cellsPerMetreX, _pointCountX), ClampIndex(max.X * _cellsPerMetreX + 1, _pointCountX),
            ClampIndex(min.Z * _cellsPerMetreZ, _pointCountZ), ClampIndex(max.Z * _cellsPerMetreZ + 1, _pointCountZ));
        for (var z = range.MinZ; z <= range.MaxZ; z++)
            for (var x = range.MinX; x <= range.MaxX; x++)
                if (_heights[z, x] > min.Y) return true;
        return false;
    }

    private static int ClampIndex(float value, int count) => (int)Math.Clamp(value, 0, count - 1);

    public Vector3 GetGridPoint(int x, int z) => new(x * _cellSizeX, _heights[z, x], z * _cellSizeZ);
}
