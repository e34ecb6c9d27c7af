namespace Fenwaith.Engine;

/// <summary>Converts between the position of a scroll bar and that of the content.</summary>
/// <param name="VisibleLength">Length of the visible part of the content.</param>
/// <param name="MaxOffset">How far the content can be scrolled.</param>
internal readonly record struct ScrollBarTrack(float VisibleLength, float ContentLength, float MaxOffset)
{
    private const float MinBarLength = 44;

    /// <summary>Length of the bar: the same fraction of the visible part as that is of the content.</summary>
    public float BarLength =>
        MathF.Min(VisibleLength, MathF.Max(MinBarLength, VisibleLength * VisibleLength / MathF.Max(1, ContentLength)));

    /// <summary>Returns the distance of the bar from the start of its track.</summary>
    public float GetBarPosition(float contentOffset) => (VisibleLength - BarLength) * contentOffset / MaxOffset;

    /// <summary>Converts a movement of the bar to that of the content, which is longer, and in the opposite direction.</summary>
    public float GetContentDistance(float barDistance) =>
        -barDistance * MaxOffset / MathF.Max(1, VisibleLength - BarLength);
}
