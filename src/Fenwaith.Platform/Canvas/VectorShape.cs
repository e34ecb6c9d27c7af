namespace Fenwaith.Platform;

/// <summary>A shape with many vertices inside a square: part of an icon, or of a ring. All lengths are in window pixels.</summary>
internal readonly record struct VectorShape
{
    public IconPart? IconPart { get; private init; } // the part of an icon, or null for a ring

    /// <summary>For a ring, the part that is drawn, clockwise from the top; 1 is a full turn.</summary>
    public (float Start, float End) Arc { get; private init; }
    public float LineWidth { get; private init; }
    public float Side { get; private init; }

    /// <summary>Offset of the square's corner from a whole pixel. Shapes with other offsets need other images.</summary>
    public Vector2 SubpixelOffset { get; init; }

    public static VectorShape FromIcon(IconPart part, float side) =>
        new() { IconPart = part, LineWidth = part.Width * side / VectorIcon.GridSize, Side = side };

    public static VectorShape Ring(float start, float end, float lineWidth, float side) =>
        new() { Arc = (start, end), LineWidth = lineWidth, Side = side };
}
