namespace Fenwaith.Content;

/// <summary>How the far half of a map repeats the near one, so that neither side has the better ground.</summary>
/// <param name="FlipsX">Whether west and east mirror each other.</param>
/// <param name="FlipsZ">Whether south and north do. With both, the far half is the near one turned by 180 degrees.</param>
public readonly record struct MapSymmetry(bool FlipsX, bool FlipsZ)
{
    public static readonly MapSymmetry NorthAndSouth = new(FlipsX: false, FlipsZ: true);
    public static readonly MapSymmetry WestAndEast = new(FlipsX: true, FlipsZ: false);
    public static readonly MapSymmetry HalfTurn = new(FlipsX: true, FlipsZ: true);

    /// <summary>The same place in the other half.</summary>
    public Vector2 GetCounterpart(float x, float z) => new(FlipsX ? Ground.Size - x : x, FlipsZ ? Ground.Size - z : z);

    /// <summary>The heading, in radians, that a thing has in the other half. Things are turned there, never mirrored.</summary>
    public float GetCounterpart(float heading)
    {
        var mirrored = FlipsX == FlipsZ ? heading : -heading;
        return FlipsZ ? MathF.PI + mirrored : mirrored;
    }

    /// <summary>Maps a place in either half to the western or southern one.</summary>
    public Vector2 ToNearHalf(float x, float z) => (FlipsZ ? z : x) <= Ground.Size / 2 ? new(x, z) : GetCounterpart(x, z);
}
