namespace Fenwaith.Content;

/// <summary>How the two halves of a map correspond to each other, so that neither team has an advantage.</summary>
/// <param name="FlipsX">Whether west and east mirror each other.</param>
/// <param name="FlipsZ">Whether south and north mirror each other.</param>
public readonly record struct MapSymmetry(bool FlipsX, bool FlipsZ)
{
    /// <summary>Whether one half is the other rotated by 180 degrees. Otherwise, they mirror each other.</summary>
    public bool IsRotation => FlipsX && FlipsZ;

    public static readonly MapSymmetry NorthAndSouth = new(FlipsX: false, FlipsZ: true);
    public static readonly MapSymmetry WestAndEast = new(FlipsX: true, FlipsZ: false);
    public static readonly MapSymmetry HalfTurn = new(FlipsX: true, FlipsZ: true);

    /// <summary>Returns the corresponding position in the other half of the map.</summary>
    public Vector2 GetCounterpart(float x, float z) => new(FlipsX ? Ground.Size - x : x, FlipsZ ? Ground.Size - z : z);

    public (Vector2 TeamA, Vector2 TeamB) GetPair(Vector2 position) => (position, GetCounterpart(position.X, position.Z));

    /// <summary>Returns the heading in radians of a prop in the other half. Props are rotated there, never mirrored.</summary>
    public float GetCounterpart(float heading)
    {
        var mirroredHeading = IsRotation ? heading : -heading;
        return FlipsZ ? MathF.PI + mirroredHeading : mirroredHeading;
    }

    /// <summary>Returns the position itself in the western or southern half, otherwise the corresponding one in that half.</summary>
    public Vector2 ToFirstHalf(float x, float z) => (FlipsZ ? z : x) <= Ground.Size / 2 ? new(x, z) : GetCounterpart(x, z);
}
