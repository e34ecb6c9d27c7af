namespace Fenwaith.Engine;

/// <summary>A panel with rounded corners, a soft shadow and a border. It is sharp at any resolution.</summary>
/// <remarks>All lengths are in logical pixels.</remarks>
public sealed class RoundedPanel : Widget
{
    public float Radius { get; set; } = 10;

    /// <summary>Colour at the bottom, for a vertical gradient; null for a single colour.</summary>
    public Color? BottomColor { get; set; }

    /// <summary>Colour of the border at the top.</summary>
    public Color BorderColor { get; set; } = Color.Clear;

    /// <summary>Colour of the border at the bottom, for a vertical gradient. If it's clear, the border has a single colour.</summary>
    public Color BorderBottomColor { get; set; } = Color.Clear;
    public float BorderWidth { get; set; } = 1;

    /// <summary>Width of the shadow's soft edge; 0 for no shadow.</summary>
    public float ShadowBlur { get; set; }
    public float ShadowOpacity { get; set; } = 0.3f;

    /// <summary>How far the shadow is shifted down.</summary>
    public float ShadowOffset { get; set; } = 4;

    /// <summary>The visible fraction of the panel's width, from the left.</summary>
    public float FillFraction { get; set => field = Math.Clamp(value, 0, 1); } = 1;
}
