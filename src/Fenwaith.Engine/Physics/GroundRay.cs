namespace Fenwaith.Engine;

/// <summary>Finds where a ray enters the ground from above.</summary>
/// <remarks>
/// The ground consists of triangles. While the ray is over one of them, its height above the ground changes evenly. If
/// it is 3 m at one edge and -1 m at the other, for example, the ray enters the ground after three quarters of the way.
/// So the ray is followed from triangle to triangle until its height is below 0. There are two triangles in each cell
/// of the height map, and blocks of cells below the ray are skipped.
/// </remarks>
/// <param name="direction">Normalised.</param>
internal readonly struct GroundRay(HeightField field, Vector3 origin, Vector3 direction)
{
    private const float MinBlockStep = 1e-3f, MinCellStep = 1e-4f; // in metres

    /// <summary>Returns the distance at which the ray first enters the ground, or null.</summary>
    public float? FindEntry(float length)
    {
        var (startX, endX) = FindRangeOverMap(origin.X, direction.X, field.Size.X);
        var (startZ, endZ) = FindRangeOverMap(origin.Z, direction.Z, field.Size.Z);
        var start = MathF.Max(0, MathF.Max(startX, startZ));
        var end = MathF.Min(length, MathF.Min(endX, endZ));

        var cellSize = field.CellSize;
        GroundVector blockSize = new(HeightField.BlockSize * cellSize.X, HeightField.BlockSize * cellSize.Z);
        GridWalk block = new(origin, direction, blockSize, start, end, MinBlockStep);
        while (block.MoveNext())
        {
            var minRayHeight = MathF.Min(origin.Y + direction.Y * block.Entry, origin.Y + direction.Y * block.Exit);
            var mayEnterGround = minRayHeight <= field.GetBlockMaxHeight(block.X, block.Z);
            if (mayEnterGround && FindEntryInBlock(block.Entry, block.Exit) is { } entry) return entry;
        }
        return null;
    }

    /// <summary>Returns the part of the ray that is over the map, along one axis.</summary>
    /// <remarks>If no part is, the start is after the end.</remarks>
    private static (float Start, float End) FindRangeOverMap(float origin, float direction, float size)
    {
        if (MathF.Abs(direction) < GridWalk.MinDirection)
        {
            var isOverMap = origin >= 0 && origin <= size;
            if (!isOverMap) return (float.PositiveInfinity, float.NegativeInfinity); // no part of the ray
            return (float.NegativeInfinity, float.PositiveInfinity); // all of it
        }
        var (lowBorder, highBorder) = (-origin / direction, (size - origin) / direction);
        return (MathF.Min(lowBorder, highBorder), MathF.Max(lowBorder, highBorder));
    }

    private float? FindEntryInBlock(float start, float end)
    {
        GridWalk cell = new(origin, direction, field.CellSize, start, end, MinCellStep);
        var point = GetPoint(start);
        while (cell.MoveNext())
        {
            if (FindDiagonal(cell) is { } diagonalDistance) // the ray crosses both triangles
            {
                var diagonalPoint = GetPoint(diagonalDistance);
                if (point.FindEntryBefore(diagonalPoint) is { } entryBeforeDiagonal) return entryBeforeDiagonal;
                point = diagonalPoint;
            }
            var exitPoint = GetPoint(cell.Exit);
            if (point.FindEntryBefore(exitPoint) is { } entry) return entry;
            point = exitPoint;
        }
        return null;
    }

    /// <summary>Returns where the ray crosses from one triangle of a cell to the other, or null.</summary>
    private float? FindDiagonal(in GridWalk cell)
    {
        var (cellsPerMetreX, cellsPerMetreZ) = (field.CellsPerMetre.X, field.CellsPerMetre.Z);
        // The ray's origin and direction in the cell's own coordinates, from 0 to 1.
        var (u, v) = (origin.X * cellsPerMetreX - cell.X, origin.Z * cellsPerMetreZ - cell.Z);
        var (directionU, directionV) = (direction.X * cellsPerMetreX, direction.Z * cellsPerMetreZ);
        var (offset, offsetPerMetre) = Terrain.HasDiagonalFromOrigin(cell.X, cell.Z)
            ? (v - u, directionU - directionV) // to where u = v
            : (1 - u - v, directionU + directionV); // to where u + v = 1
        var isParallel = MathF.Abs(offsetPerMetre) < GridWalk.MinDirection;
        if (isParallel) return null;
        var distance = offset / offsetPerMetre;
        return distance > cell.Entry && distance < cell.Exit ? distance : null;
    }

    private RayPoint GetPoint(float distance)
    {
        var point = origin + direction * distance;
        return new(distance, point.Y - field.HeightAt(point.X, point.Z));
    }

    /// <param name="Distance">Distance along the ray.</param>
    private readonly record struct RayPoint(float Distance, float HeightAboveGround)
    {
        /// <summary>Returns where the ray enters the ground before the next point, or null.</summary>
        /// <remarks>Both points have to be over the same triangle.</remarks>
        public float? FindEntryBefore(RayPoint next)
        {
            var (height, nextHeight) = (HeightAboveGround, next.HeightAboveGround);
            var entersGround = height >= 0 && nextHeight < 0;
            if (!entersGround) return null;
            return Distance + (next.Distance - Distance) * height / (height - nextHeight);
        }
    }
}
