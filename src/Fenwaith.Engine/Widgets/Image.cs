namespace Fenwaith.Engine;

/// <summary>A picture. If it's disabled, it is neither drawn nor can it be pressed.</summary>
public sealed class Image : Widget
{
    public Picture? Picture { get; set; }

    /// <summary>Width of the picture's edge in pixels that isn't stretched with the rest (nine-slice scaling).</summary>
    public int BorderPixels { get; set; }

    /// <summary>The visible share, from the left or, with <see cref="FillsRadially"/>, clockwise from the top.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool FillsRadially { get; set; }
}

/// <summary>A panel with round corners, a soft shadow and a border. It is sharp at every resolution.</summary>
public sealed class RoundBox : Widget
{
    public float Radius { get; set; } = 10;

    /// <summary>Colour at the bottom, for a gradient; null for one colour.</summary>
    public Color? Bottom { get; set; }

    /// <summary>Colour of the border at the top.</summary>
    public Color BorderColor { get; set; } = Color.Clear;
    /// <summary>Colour of the border at the bottom. If it's clear, the border has one colour.</summary>
    public Color LineBottom { get; set; } = Color.Clear;
    public float LineWidth { get; set; } = 1;

    /// <summary>Width of the shadow's soft edge, its opacity, and its distance below the panel.</summary>
    public float ShadowBlur { get; set; }
    public float ShadowOpacity { get; set; } = 0.3f;
    public float ShadowOffset { get; set; } = 4;

    /// <summary>The visible share of its width, from the left.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
}

/// <summary>Part of a ring that fills its area. It runs clockwise from the top; 1 is a full turn.</summary>
public sealed class Arc : Widget
{
    public float Width { get; set; } = 4;
    public float From { get; set; }
    public float To { get; set; } = 1;
}

/// <summary>A slice of a circle that fills its area. It starts in the centre and opens upwards.</summary>
public sealed class Slice : Widget
{
    /// <summary>Angle in degrees, below 180.</summary>
    public float AngleDegrees { get; set; } = 90;
    public Color BorderColor { get; set; } = Color.Clear;
    public float LineWidth { get; set; } = 1;
}
