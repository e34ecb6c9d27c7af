namespace Fenwaith.Content;

// Around enemies; each line has a dark rim, as the ground may be snow, sand or lava.
public static partial class Signs
{
    public static readonly Sketch MarkLeft = Rimmed(Ring(25, 12, 13, 0.66f, 0.84f));
    public static readonly Sketch MarkRight = Rimmed(Ring(-1, 12, 13, 0.16f, 0.34f));

    /// <summary>Its tail points to the left.</summary>
    public static readonly Sketch Lead = Rimmed(Ring(12, 12, 5), Line(6.5f, 12, 0.5f, 12));

    private static Sketch Rimmed(params SketchPart[] lines)
    {
        var rims = lines.Select(static line => line with { Width = 3.2f, Light = -0.85f });
        return new([.. rims, .. lines.Select(static line => line with { Width = 1.6f })]);
    }
}
