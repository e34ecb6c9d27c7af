namespace Fenwaith.Engine;

/// <summary>Draws an image. If it is disabled, it is invisible and can't be pressed.</summary>
public sealed class Image : Widget
{
    public Picture? Picture { get; set; }

    /// <summary>Width of the image's border in pixels, which isn't stretched (nine-slice scaling).</summary>
    public int BorderPixels { get; set; }

    /// <summary>Visible fraction, from the left or, with <see cref="FillsRadially"/>, from the top.</summary>
    public float FillFraction { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool FillsRadially { get; set; }
}

/// <summary>A panel with rounded corners, a soft shadow and a border. It is sharp at any resolution.</summary>
/// <remarks>All lengths are in logical pixels.</remarks>
public sealed class RoundedPanel : Widget
{
    public float Radius { get; set; } = 10;

    /// <summary>Colour at the bottom, for a vertical gradient; null for a single colour.</summary>
    public Color? BottomColor { get; set; }
    public Color BorderColor { get; set; } = Color.Clear;

    /// <summary>Colour of the border at the bottom, for a vertical gradient. Clear for no gradient.</summary>
    public Color BorderBottomColor { get; set; } = Color.Clear;
    public float BorderWidth { get; set; } = 1;

    /// <summary>Width of the shadow's soft edge; 0 for no shadow.</summary>
    public float ShadowBlur { get; set; }
    public float ShadowOpacity { get; set; } = 0.3f;
    public float ShadowOffset { get; set; } = 4;

    /// <summary>The visible fraction of the panel's width, from the left.</summary>
    public float FillFraction { get; set => field = Math.Clamp(value, 0, 1); } = 1;
}

/// <summary>Part of a ring. Its ends are measured clockwise from the top; 1 is a full turn.</summary>
public sealed class Arc : Widget
{
    public float Width { get; set; } = 4;
    public float StartFraction { get; set; }
    public float EndFraction { get; set; } = 1;
}

/// <summary>A sector of a circle. Its tip is at the centre of the area, and its arc at the top.</summary>
public sealed class CircleSector : Widget
{
    public float AngleDegrees { get; set; } = 90;
    public Color BorderColor { get; set; } = Color.Clear;
    public float BorderWidth { get; set; } = 1;
}

/// <summary>Part of an icon: a line or a filled convex shape. Coordinates run from 0 to 24; y points down.</summary>
/// <param name="Width">Line width; 0 fills the shape.</param>
/// <param name="Brightness">Lightens (above 0) or darkens (below 0) the colour, for the few icons with shading.</param>
public sealed record IconPart(ImmutableArray<Vector2> Points, float Width, bool IsClosed = true, float Brightness = 0);

/// <summary>An icon made of lines and simple shapes in one colour.</summary>
public sealed class VectorIcon(params ImmutableArray<IconPart> parts)
{
    public const float GridSize = 24;

    public ImmutableArray<IconPart> Parts { get; } = parts;
}

/// <summary>Draws an icon in its area.</summary>
public sealed class Icon : Widget
{
    public VectorIcon? Shape { get; set; }
}
