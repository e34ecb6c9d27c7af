namespace Fenwaith.Engine;

/// <summary>Indices of the axes in a vector, for code that lays out widgets in both directions.</summary>
internal static class Axis
{
    public const int X = 0, Y = 1;

    /// <summary>Returns the vector with another value for one axis.</summary>
    public static Vector2 WithAxis(this Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
