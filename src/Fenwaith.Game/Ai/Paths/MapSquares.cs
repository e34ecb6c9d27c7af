namespace Fenwaith.Game;

/// <summary>Divides the map into squares, on which bots plan their paths. A square is identified by its index.</summary>
internal static class MapSquares
{
    public const int PerSide = 100, Count = PerSide * PerSide;

    public static float Size => (Terrain.Active?.Width ?? PerSide) / PerSide;

    public static int GetIndex(Vector3 position) =>
        Math.Clamp((int)(position.Z / Size), 0, PerSide - 1) * PerSide + Math.Clamp((int)(position.X / Size), 0, PerSide - 1);

    /// <summary>The column and the row of a square.</summary>
    public static (int X, int Z) GetCoordinates(int square) => (square % PerSide, square / PerSide);

    public static Vector3 GetCentre(int square)
    {
        var (x, z) = GetCoordinates(square);
        var position = new Vector3((x + 0.5f) * Size, 0, (z + 0.5f) * Size);
        return position with { Y = Terrain.Active!.HeightAt(position) };
    }
}
