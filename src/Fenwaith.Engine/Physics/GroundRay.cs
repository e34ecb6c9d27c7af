namespace Fenwaith.Engine;

/// <summary>A ray that is followed over a height field until it enters the ground from above.</summary>
/// <remarks>It is followed from block to block and, in those that are high enough, from cell to cell. A cell has two triangles.</remarks>
/// <param name="direction">Normalised.</param>
internal readonly struct GroundRay(HeightField field, Vector3 origin, Vector3 direction)
{
    private const float MinBlockStep = 1e-3f, MinCellStep = 1e-4f; // in metres, so that rounding errors don't stop the ray at a border

    /// <summary>A ray with a smaller component along an axis counts as parallel to the borders it would cross there.</summary>
    private const float MinDirection = 1e-9f;

    /// <summary>Returns the distance at which the ray first enters the ground, or null. Skips blocks of cells below the ray.</summary>
    public float? FindEntry(float length)
    {
        var (startX, endX) = FindRangeOverMap(origin.X, direction.X, field.Size.X);
        var (startZ, endZ) = FindRangeOverMap(origin.Z, direction.Z, field.Size.Z);
        var distance = MathF.Max(0, MathF.Max(startX, startZ));
        var endDistance = MathF.Min(length, MathF.Min(endX, endZ));

        GroundVector blockSize = new(HeightField.BlockSize * field.CellSize.X, HeightField.BlockSize * field.CellSize.Z);
        while (distance < endDistance)
        {
            var pointInBlock = GetPointBehindBorder(distance, MinBlockStep);
            var (blockX, blockZ) = ((int)(pointInBlock.X / blockSize.X), (int)(pointInBlock.Z / blockSize.Z));
            var block = FindCrossing(blockX, blockZ, blockSize, distance, endDistance, MinBlockStep);
            var minRayHeight = MathF.Min(origin.Y + direction.Y * distance, origin.Y + direction.Y * block.End);
            var mayEnterGround = minRayHeight <= field.GetBlockMaxHeight(block.X, block.Z);
            if (mayEnterGround && FindEntryInBlock(distance, block.End) is { } entry) return entry;
            distance = block.End;
        }
        return null;
    }

    /// <summary>Searches part of the ray cell by cell. In each cell, the ray crosses one or two triangles.</summary>
    private float? FindEntryInBlock(float startDistance, float endDistance)
    {
        var point = GetPoint(startDistance);
        while (point.Distance < endDistance)
        {
            var pointInCell = GetPointBehindBorder(point.Distance, MinCellStep);
            var (x, z) = ((int)(pointInCell.X * field.CellsPerMetre.X), (int)(pointInCell.Z * field.CellsPerMetre.Z));
            var cell = FindCrossing(x, z, field.CellSize, point.Distance, endDistance, MinCellStep);

            var diagonalDistance = FindDiagonal(cell.X, cell.Z);
            if (diagonalDistance > point.Distance && diagonalDistance < cell.End)
            {
                var diagonalPoint = GetPoint(diagonalDistance);
                if (point.FindEntryBefore(diagonalPoint) is { } entryBeforeDiagonal) return entryBeforeDiagonal;
                point = diagonalPoint;
            }
            var endPoint = GetPoint(cell.End);
            if (point.FindEntryBefore(endPoint) is { } entry) return entry;
            point = endPoint;
        }
        return null;
    }

    private RayPoint GetPoint(float distance)
    {
        var point = origin + direction * distance;
        return new(distance, point.Y - field.HeightAt(point.X, point.Z));
    }

    /// <summary>Returns a point in the cell that the ray enters now. The border itself could belong to either side.</summary>
    private Vector3 GetPointBehindBorder(float distance, float minStep) => origin + direction * Advance(distance, minStep);

    /// <summary>Moves slightly farther along the ray. The step grows with the distance, or it would be lost in rounding.</summary>
    private static float Advance(float distance, float step) => distance + MathF.Max(step, distance * 1e-6f);

    /// <summary>Returns where the ray crosses the diagonal between a cell's triangles; negative infinity if it runs parallel.</summary>
    private float FindDiagonal(int x, int z)
    {
        var (cellsPerMetreX, cellsPerMetreZ) = (field.CellsPerMetre.X, field.CellsPerMetre.Z);
        // The ray's origin and direction in the cell's own coordinates, from 0 to 1.
        var (u, v) = (origin.X * cellsPerMetreX - x, origin.Z * cellsPerMetreZ - z);
        var (directionU, directionV) = (direction.X * cellsPerMetreX, direction.Z * cellsPerMetreZ);
        var (offset, offsetPerMetre) = Terrain.HasDiagonalFromOrigin(x, z)
            ? (v - u, directionU - directionV) // to where u = v
            : (1 - u - v, directionU + directionV); // to where u + v = 1
        var isParallel = MathF.Abs(offsetPerMetre) < MinDirection;
        return isParallel ? float.NegativeInfinity : offset / offsetPerMetre;
    }

    /// <summary>Finds where the ray leaves a cell. Corrects the cell's indices if a rounding error has made them wrong.</summary>
    /// <param name="distance">Where the ray is now. The result is always slightly farther.</param>
    /// <param name="maxDistance">Where to stop at the latest.</param>
    private Crossing FindCrossing(int x, int z, GroundVector cellSize, float distance, float maxDistance, float minStep)
    {
        var (correctX, endX) = FindRowEnd(origin.X, direction.X, x, cellSize.X, distance);
        var (correctZ, endZ) = FindRowEnd(origin.Z, direction.Z, z, cellSize.Z, distance);
        var end = MathF.Min(maxDistance, MathF.Min(endX, endZ));
        return new(correctX, correctZ, end > distance ? end : Advance(distance, minStep));
    }

    /// <summary>Finds where the ray leaves a row of cells along one axis, and corrects the row's index if necessary.</summary>
    private static (int Index, float End) FindRowEnd(float origin, float direction, int index, float cellSize, float distance)
    {
        if (MathF.Abs(direction) <= MinDirection) return (index, float.PositiveInfinity);
        var end = GetRowEnd(origin, direction, index, cellSize);
        if (end > distance) return (index, end);
        var nextIndex = direction > 0 ? index + 1 : index - 1;
        return (nextIndex, GetRowEnd(origin, direction, nextIndex, cellSize));
    }

    private static float GetRowEnd(float origin, float direction, int index, float cellSize)
    {
        var border = direction > 0 ? index + 1 : index; // a row begins at the border with its own index
        return (border * cellSize - origin) / direction;
    }

    /// <summary>Returns the part of the ray that is over the map, along one axis. The start is after the end if there is none.</summary>
    private static (float Start, float End) FindRangeOverMap(float origin, float direction, float size)
    {
        if (MathF.Abs(direction) < MinDirection)
        {
            var isOverMap = origin >= 0 && origin <= size;
            return isOverMap ? (float.NegativeInfinity, float.PositiveInfinity) : (float.PositiveInfinity, float.NegativeInfinity);
        }
        var (lowBorder, highBorder) = (-origin / direction, (size - origin) / direction);
        return (MathF.Min(lowBorder, highBorder), MathF.Max(lowBorder, highBorder));
    }

    private readonly record struct RayPoint(float Distance, float Clearance)
    {
        /// <summary>Returns where the ray enters the ground before the next point, or null. Both must be over the same triangle.</summary>
        public float? FindEntryBefore(RayPoint next)
        {
            var entersGround = Clearance >= 0 && next.Clearance < 0;
            if (!entersGround) return null;
            // The clearance changes evenly, so interpolate to where it is 0.
            return Distance + (next.Distance - Distance) * Clearance / (Clearance - next.Clearance);
        }
    }

    /// <summary>A cell that the ray crosses, and the distance at which it leaves the cell.</summary>
    private readonly record struct Crossing(int X, int Z, float End);
}
