namespace Fenwaith.Engine;

/// <summary>A ray that is followed over a height field, from cell to cell, until it enters the ground from above.</summary>
internal readonly struct GroundRay(HeightField field, Vector3 origin, Vector3 direction)
{
    // The cell that a ray is in is determined slightly farther along the ray, in metres. A point on a border could belong to either side.
    private const float BlockMargin = 1e-3f, CellMargin = 1e-4f;

    /// <summary>Finds the first point at which the ray enters the ground. Skips blocks of cells that are completely below it.</summary>
    public bool FindEntry(float length, out float entryDistance)
    {
        entryDistance = 0;
        var (distance, endDistance) = (0f, length);
        if (!ClipToMap(origin.X, direction.X, field.Size.X, ref distance, ref endDistance)
            || !ClipToMap(origin.Z, direction.Z, field.Size.Y, ref distance, ref endDistance))
            return false;

        var blockSize = HeightField.BlockSize * field.CellSize;
        while (distance < endDistance)
        {
            var samplePoint = origin + direction * Advance(distance, BlockMargin);
            var (i, j) = ((int)(samplePoint.X / blockSize.X), (int)(samplePoint.Z / blockSize.Y));
            var blockEnd = MathF.Min(endDistance, FindCellExit(ref i, ref j, blockSize, distance));
            if (blockEnd <= distance) blockEnd = Advance(distance, BlockMargin);
            var minRayHeight = MathF.Min(origin.Y + direction.Y * distance, origin.Y + direction.Y * blockEnd);
            if (minRayHeight <= field.GetBlockMaxHeight(i, j) && FindEntryInBlock(distance, blockEnd, out entryDistance)) return true;
            distance = blockEnd;
        }
        return false;
    }

    private bool FindEntryInBlock(float distance, float endDistance, out float entryDistance)
    {
        var clearance = GetClearance(distance);
        while (distance < endDistance)
        {
            var samplePoint = origin + direction * Advance(distance, CellMargin);
            var (i, j) = ((int)(samplePoint.X * field.CellsPerMetre.X), (int)(samplePoint.Z * field.CellsPerMetre.Y));
            var cellEnd = MathF.Min(endDistance, FindCellExit(ref i, ref j, field.CellSize, distance));
            if (cellEnd <= distance) cellEnd = Advance(distance, CellMargin);
            var diagonalDistance = GetDiagonalDistance(i, j);
            var crossesDiagonal = diagonalDistance > distance && diagonalDistance < cellEnd;
            if (crossesDiagonal && TryEnterGround(diagonalDistance, ref distance, ref clearance, out entryDistance)) return true;
            if (TryEnterGround(cellEnd, ref distance, ref clearance, out entryDistance)) return true;
        }
        entryDistance = 0;
        return false;
    }

    /// <summary>Moves on to the end of a triangle, in which the ray's height above the ground changes evenly.</summary>
    /// <param name="clearance">The ray's height above the ground at the distance.</param>
    /// <returns>Whether the ray enters the ground on the way.</returns>
    private bool TryEnterGround(float triangleEnd, ref float distance, ref float clearance, out float entryDistance)
    {
        var endClearance = GetClearance(triangleEnd);
        var entersGround = clearance >= 0 && endClearance < 0;
        entryDistance = entersGround ? distance + (triangleEnd - distance) * clearance / (clearance - endClearance) : 0;
        (distance, clearance) = (triangleEnd, endClearance);
        return entersGround;
    }

    private float GetClearance(float distance)
    {
        var point = origin + direction * distance;
        return point.Y - field.HeightAt(point.X, point.Z);
    }

    /// <summary>
    /// Moves slightly farther along the ray. The step grows with the distance. Otherwise, it would be lost in rounding, and the search
    /// would never end.
    /// </summary>
    private static float Advance(float distance, float step) => distance + MathF.Max(step, distance * 1e-6f);

    /// <summary>Returns the distance at which the ray crosses the cell's diagonal.</summary>
    private float GetDiagonalDistance(int i, int j)
    {
        var (cellsPerMetreX, cellsPerMetreZ) = (field.CellsPerMetre.X, field.CellsPerMetre.Y);
        var (u, v) = (origin.X * cellsPerMetreX - i, origin.Z * cellsPerMetreZ - j);
        var (speedU, speedV) = (direction.X * cellsPerMetreX, direction.Z * cellsPerMetreZ);
        var (distance, speed) = Terrain.HasDiagonalFromOrigin(i, j) ? (v - u, speedU - speedV) : (1 - u - v, speedU + speedV);
        return MathF.Abs(speed) < 1e-9f ? float.NegativeInfinity : distance / speed;
    }

    /// <summary>
    /// Returns the distance at which the ray leaves a cell. Corrects the cell's indices if a rounding error has made them wrong.
    /// </summary>
    private float FindCellExit(ref int i, ref int j, Vector2 cellSize, float distance) => MathF.Min(
        FindRowExit(origin.X, direction.X, ref i, cellSize.X, distance), FindRowExit(origin.Z, direction.Z, ref j, cellSize.Y, distance));

    private static float FindRowExit(float origin, float direction, ref int index, float cellSize, float distance)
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
}
