namespace Fenwaith.Engine;

/// <summary>Follows a ray over a grid, seen from above, and visits each cell that it crosses.</summary>
/// <remarks>
/// In every cell, the ray has two borders ahead of it, one along x and one along z. It leaves the cell at the one that
/// it reaches first. If the next border is at x = 4, for example, and the ray starts at x = 1 and moves 0.5 m along x
/// per metre, it gets there after 6 m.
/// </remarks>
/// <param name="start">Distance along the ray at which to begin.</param>
/// <param name="end">Distance along the ray at which to stop.</param>
/// <param name="minStep">Minimum distance in metres between two cells, in case of rounding errors at a border.</param>
internal struct GridWalk(
    Vector3 origin, Vector3 direction, GroundVector cellSize, float start, float end, float minStep)
{
    /// <summary>A ray that moves less than this along an axis never reaches the borders there.</summary>
    public const float MinDirection = 1e-9f;

    private readonly GroundVector _cellsPerMetre = new(1 / cellSize.X, 1 / cellSize.Z);

    // The current cell, and the distances at which the ray enters and leaves it.
    public int X { get; private set; }
    public int Z { get; private set; }
    public float Entry { get; private set; }
    public float Exit { get; private set; } = start;

    /// <summary>Goes on to the next cell, or returns false at the end.</summary>
    public bool MoveNext()
    {
        var hasNext = Exit < end;
        if (!hasNext) return false;
        Entry = Exit;
        var pointInCell = origin + direction * Advance(Entry); // not at the border, which belongs to two cells
        (X, var exitX) = FindExit(origin.X, direction.X, (int)(pointInCell.X * _cellsPerMetre.X), cellSize.X);
        (Z, var exitZ) = FindExit(origin.Z, direction.Z, (int)(pointInCell.Z * _cellsPerMetre.Z), cellSize.Z);
        var exit = MathF.Min(end, MathF.Min(exitX, exitZ));
        Exit = exit > Entry ? exit : Advance(Entry);
        return true;
    }

    /// <summary>Moves slightly farther. The step grows with the distance, or it would be lost in rounding.</summary>
    private readonly float Advance(float distance) => distance + MathF.Max(minStep, distance * 1e-6f);

    /// <summary>Finds where the ray leaves a row of cells along one axis.</summary>
    /// <remarks>Corrects the row's index if a rounding error made it wrong.</remarks>
    private readonly (int Index, float Exit) FindExit(float origin, float direction, int index, float cellSize)
    {
        if (MathF.Abs(direction) <= MinDirection) return (index, float.PositiveInfinity);
        var exit = GetRowEnd(origin, direction, index, cellSize);
        if (exit > Entry) return (index, exit);
        var nextIndex = direction > 0 ? index + 1 : index - 1;
        return (nextIndex, GetRowEnd(origin, direction, nextIndex, cellSize));
    }

    private static float GetRowEnd(float origin, float direction, int index, float cellSize)
    {
        var border = direction > 0 ? index + 1 : index; // a row begins at the border with its own index
        return (border * cellSize - origin) / direction;
    }
}
