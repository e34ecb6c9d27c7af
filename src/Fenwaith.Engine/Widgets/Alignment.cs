namespace Fenwaith.Engine;

/// <summary>Where something lies if there is space left. The start is at the left or at the top.</summary>
public enum Alignment { Start = -1, Centre, End }

internal static class AlignmentExtensions
{
    /// <summary>Returns the fraction of the free space that lies before the content.</summary>
    public static float GetSpaceFraction(this Alignment alignment) => alignment switch
    {
        Alignment.Start => 0,
        Alignment.End => 1,
        _ => 0.5f,
    };
}

/// <summary>Indices of the axes in a vector, for code that lays out widgets in both directions.</summary>
internal static class Axis
{
    public const int X = 0, Y = 1;

    public static Vector2 WithAxis(this Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
