namespace Fenwaith.Engine;

/// <summary>Indices of the axes in a vector, for code that lays out widgets in both directions.</summary>
internal static class Axis
{
    public const int X = 0, Y = 1;
}
