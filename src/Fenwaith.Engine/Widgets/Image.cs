namespace Fenwaith.Engine;

/// <summary>Draws an image. If it is disabled, it is invisible and can't be pressed.</summary>
public sealed class Image : Widget
{
    public Picture? Picture { get; set; }

    /// <summary>Width of the image's border in pixels. The border isn't stretched with the rest (nine-slice scaling).</summary>
    public int BorderPixels { get; set; }

    /// <summary>The visible fraction, from the left or, with <see cref="FillsRadially"/>, clockwise from the top.</summary>
    public float FillFraction { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool FillsRadially { get; set; }
}
