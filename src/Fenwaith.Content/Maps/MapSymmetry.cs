namespace Fenwaith.Content;

/// <summary>How one half of a map repeats the other, so that neither team has better ground.</summary>
/// <param name="FlipsX">Whether west and east mirror each other.</param>
/// <param name="FlipsZ">Whether south and north mirror each other. If both are set, one half is the other rotated by 180 degrees.</param>
public readonly record struct MapSymmetry(bool FlipsX, bool FlipsZ)
{
    public static readonly MapSymmetry NorthAndSouth = new(FlipsX: false, FlipsZ: true);
    public static readonly MapSymmetry WestAndEast = new(FlipsX: true, FlipsZ: false);
    public static readonly MapSymmetry HalfTurn = new(FlipsX: true, FlipsZ: true);

    /// <summary>Returns the same place in the other half.</summary>
    public Vector2 GetCounterpart(float x, float z) => new(FlipsX ? Ground.Size - x : x, FlipsZ ? Ground.Size - z : z);

    /// <summary>Converts a heading, in radians, to the other half. Props are rotated there, never mirrored.</summary>
    public float GetCounterpart(float heading)
    {
        var mirrored = FlipsX == FlipsZ ? heading : -heading;
        return FlipsZ ? MathF.PI + mirrored : mirrored;
    }

    /// <summary>Returns the place itself if it is in the western or southern half, otherwise its counterpart there.</summary>
    public Vector2 ToNearHalf(float x, float z) => (FlipsZ ? z : x) <= Ground.Size / 2 ? new(x, z) : GetCounterpart(x, z);
}
