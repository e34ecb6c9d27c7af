namespace Fenwaith.Engine;

/// <summary>A picture. Switched off it is neither drawn nor tapped.</summary>
public sealed class Image : Widget
{
    public Picture? Picture { get; set; }

    /// <summary>Pixels on each side of the picture that keep their size when it is stretched.</summary>
    public int Edge { get; set; }

    /// <summary>The share that is shown, from the left or, with <see cref="FillsRound"/>, clockwise from the top.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    public bool FillsRound { get; set; }
}

/// <summary>A rounded panel: soft shadow, body, light line. Sharp at every resolution.</summary>
public sealed class Plate : Widget
{
    public float Radius { get; set; } = 10;

    /// <summary>Colour at the lower end; none: the same as above.</summary>
    public Color? Bottom { get; set; }

    /// <summary>The line on its rim, from its upper to its lower end.</summary>
    public Color Line { get; set; } = Color.Clear;
    public Color LineBottom { get; set; } = Color.Clear;
    public float LineWidth { get; set; } = 1;

    /// <summary>How far the shadow reaches, how dark it is and how far down it lies.</summary>
    public float ShadowReach { get; set; }
    public float ShadowStrength { get; set; } = 0.3f;
    public float ShadowDrop { get; set; } = 4;

    /// <summary>The share of its width that is shown.</summary>
    public float Fill { get; set => field = Math.Clamp(value, 0, 1); } = 1;
}

/// <summary>Part of a ring along the rim of its area. Turns count clockwise from the top, 1 is once around.</summary>
public sealed class Arc : Widget
{
    public float Width { get; set; } = 4;
    public float From { get; set; }
    public float To { get; set; } = 1;
}

/// <summary>A slice of a round cake that opens upwards, from the middle of its area to the rim.</summary>
public sealed class Slice : Widget
{
    /// <summary>Between its sides, in degrees; less than half a cake.</summary>
    public float Opening { get; set; } = 90;
    public Color Line { get; set; } = Color.Clear;
    public float LineWidth { get; set; } = 1;
}
