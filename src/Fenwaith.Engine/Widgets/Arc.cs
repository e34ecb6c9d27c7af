namespace Fenwaith.Engine;

/// <summary>Part of a ring that fills its area. Its ends are measured clockwise from the top; 1 is a full turn.</summary>
public sealed class Arc : Widget
{
    /// <summary>Width of the line in logical pixels.</summary>
    public float Width { get; set; } = 4;
    public float StartFraction { get; set; }
    public float EndFraction { get; set; } = 1;
}

/// <summary>A sector of a circle. Its tip is at the centre of the area, and its arc at the top.</summary>
public sealed class CircleSector : Widget
{
    /// <summary>Angle in degrees, below 180.</summary>
    public float AngleDegrees { get; set; } = 90;
    public Color BorderColor { get; set; } = Color.Clear;
    public float BorderWidth { get; set; } = 1;
}
