namespace Fenwaith.Engine;

/// <summary>
/// A height map. Each cell consists of two triangles, and everything below them is solid. Ray casts follow the ray from cell to cell. The
/// ray's height above a triangle changes linearly, so a change of sign gives the exact point of impact.
/// </summary>
internal sealed class HeightField
{
    private const int BlockSize = 16;
    private readonly float[,] _heights;
    private readonly float[,] _blockTops;
    private readonly int _countX, _countZ;
    private readonly float _cellX, _cellZ, _perX, _perZ, _sizeX, _sizeZ;

    public HeightField(float[,] heights, float width, float length)
    {
        _heights = heights;
        (_countX, _countZ, _sizeX, _sizeZ) = (heights.GetLength(1), heights.GetLength(0), width, length);
        (_cellX, _cellZ) = (width / (_countX - 1), length / (_countZ - 1));
        (_perX, _perZ) = (1 / _cellX, 1 / _cellZ);
        _blockTops = new float[(_countZ - 2) / BlockSize + 1, (_countX - 2) / BlockSize + 1];
        for (var j = 0; j < _blockTops.GetLength(0); j++)
            for (var i = 0; i < _blockTops.GetLength(1); i++)
            {
                var top = float.MinValue;
                for (var z = j * BlockSize; z <= Math.Min((j + 1) * BlockSize, _countZ - 1); z++)
                    for (var x = i * BlockSize; x <= Math.Min((i + 1) * BlockSize, _countX - 1); x++)
                        top = MathF.Max(top, heights[z, x]);
                _blockTops[j, i] = top;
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
        x = Math.Clamp(x * _perX, 0, _countX - 1.001f);
        z = Math.Clamp(z * _perZ, 0, _countZ - 1.001f);
        var (i, j) = ((int)x, (int)z);
        var (u, v) = (x - i, z - j);
        float near = _heights[j, i], right = _heights[j, i + 1], ahead = _heights[j + 1, i], far = _heights[j + 1, i + 1];
        if (Terrain.IsCutFromOrigin(i, j))
        {
            if (u > v) (slopeX, slopeZ) = (right - near, far - right);
            else (slopeX, slopeZ) = (far - ahead, ahead - near);
        }
        else if (u + v <= 1) (slopeX, slopeZ) = (right - near, ahead - near);
        else
        {
            (slopeX, slopeZ) = (far - ahead, far - right);
            near = ahead + right - far;
        }
        var height = near + slopeX * u + slopeZ * v;
        slopeX *= _perX;
        slopeZ *= _perZ;
        return height;
    }

    /// <summary>Finds the first point at which a ray enters the ground from above.</summary>
    public bool Raycast(Vector3 origin, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0, default);
        var (from, to) = (0f, length);
        if (!Clip(origin.X, direction.X, _sizeX, ref from, ref to)
            || !Clip(origin.Z, direction.Z, _sizeZ, ref from, ref to))
            return false;

        var (blockX, blockZ) = (BlockSize * _cellX, BlockSize * _cellZ);
        while (from < to)
        {
            // Look up the block slightly farther along the ray, because a point on a border could belong to either side.
            var inside = origin + direction * StepAlong(from, 1e-3f);
            var (i, j) = ((int)(inside.X / blockX), (int)(inside.Z / blockZ));
            var exitX = ExitDistance(origin.X, direction.X, ref i, blockX, from);
            var exitZ = ExitDistance(origin.Z, direction.Z, ref j, blockZ, from);
            var end = MathF.Min(to, MathF.Min(exitX, exitZ));
            (i, j) = (Math.Clamp(i, 0, _blockTops.GetLength(1) - 1), Math.Clamp(j, 0, _blockTops.GetLength(0) - 1));
            if (end <= from) end = StepAlong(from, 1e-3f);
            var lowest = MathF.Min(origin.Y + direction.Y * from, origin.Y + direction.Y * end);
            if (lowest <= _blockTops[j, i] && RaycastCells(origin, direction, from, end, out distance))
            {
                normal = NormalAt(origin.X + direction.X * distance, origin.Z + direction.Z * distance);
                return true;
            }
            from = end;
        }
        return false;
    }

    private bool RaycastCells(Vector3 origin, Vector3 direction, float at, float to, out float hit)
    {
        var above = HeightAbove(origin, direction, at);
        while (at < to)
        {
            var inside = origin + direction * StepAlong(at, 1e-4f);
            var (i, j) = ((int)(inside.X * _perX), (int)(inside.Z * _perZ));
            var exitX = ExitDistance(origin.X, direction.X, ref i, _cellX, at);
            var exitZ = ExitDistance(origin.Z, direction.Z, ref j, _cellZ, at);
            var end = MathF.Min(to, MathF.Min(exitX, exitZ));
            if (end <= at) end = StepAlong(at, 1e-4f);
            var cut = DiagonalDistance(origin, direction, i, j);
            for (var half = 0; half < 2; half++)
            {
                var next = half == 0 && cut > at && cut < end ? cut : end;
                var left = HeightAbove(origin, direction, next);
                if (above >= 0 && left < 0)
                {
                    hit = at + (next - at) * above / (above - left);
                    return true;
                }
                (above, at) = (left, next);
                if (next == end) break;
            }
        }
        hit = 0;
        return false;
    }

    /// <summary>
    /// Moves slightly farther along the ray. Far from the origin, a fixed step would be lost in rounding, and the search would never end.
    /// </summary>
    private static float StepAlong(float at, float step) => at + MathF.Max(step, at * 1e-6f);

    private float HeightAbove(Vector3 origin, Vector3 direction, float at)
    {
        var point = origin + direction * at;
        return point.Y - HeightAt(point.X, point.Z);
    }

    /// <summary>Returns the distance at which the ray crosses the cell's diagonal.</summary>
    private float DiagonalDistance(Vector3 origin, Vector3 direction, int i, int j)
    {
        var (u, v, alongU, alongV) = (origin.X * _perX - i, origin.Z * _perZ - j,
            direction.X * _perX, direction.Z * _perZ);
        var (distance, speed) = Terrain.IsCutFromOrigin(i, j) ? (v - u, alongU - alongV) : (1 - u - v, alongU + alongV);
        return MathF.Abs(speed) < 1e-9f ? float.NegativeInfinity : distance / speed;
    }

    /// <summary>
    /// Returns the distance at which the ray leaves a row of cells. If rounding has put a point on a border into the previous row, moves
    /// the index on to the next one.
    /// </summary>
    private static float ExitDistance(float origin, float direction, ref int index, float size, float at)
    {
        if (MathF.Abs(direction) <= 1e-9f) return float.PositiveInfinity;
        var (border, step) = direction > 0 ? (1, 1) : (0, -1);
        var exit = ((index + border) * size - origin) / direction;
        if (exit > at) return exit;
        index += step;
        return ((index + border) * size - origin) / direction;
    }

    private static bool Clip(float origin, float direction, float size, ref float from, ref float to)
    {
        if (MathF.Abs(direction) < 1e-9f) return origin >= 0 && origin <= size;
        var (a, b) = (-origin / direction, (size - origin) / direction);
        from = MathF.Max(from, MathF.Min(a, b));
        to = MathF.Min(to, MathF.Max(a, b));
        return from < to;
    }

    /// <summary>Finds the grid points below a box. Returns false if none of them is higher than the box's underside.</summary>
    public bool TryFindPoints(Vector3 low, Vector3 high, out (int FromX, int ToX, int FromZ, int ToZ) points)
    {
        points = (
            ClampIndex(low.X * _perX, _countX), ClampIndex(high.X * _perX + 1, _countX),
            ClampIndex(low.Z * _perZ, _countZ), ClampIndex(high.Z * _perZ + 1, _countZ));
        for (var z = points.FromZ; z <= points.ToZ; z++)
            for (var x = points.FromX; x <= points.ToX; x++)
                if (_heights[z, x] > low.Y) return true;
        return false;
    }

    private static int ClampIndex(float value, int count) => (int)Math.Clamp(value, 0, count - 1);

    public Vector3 Point(int x, int z) => new(x * _cellX, _heights[z, x], z * _cellZ);
}
