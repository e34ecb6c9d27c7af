using static Fenwaith.Content.IconShapes;

namespace Fenwaith.Content;

// Icons for the markers around enemies. Their lines have dark outlines, so that they stand out against snow, sand and lava.
public static partial class IconSet
{
    public static readonly VectorIcon MarkerLeft = WithDarkOutline(Ring(25, 12, 13, 0.66f, 0.84f));
    public static readonly VectorIcon MarkerRight = WithDarkOutline(Ring(-1, 12, 13, 0.16f, 0.34f));

    /// <summary>The lead indicator, which shows where to aim at a moving enemy. Its tail points to the left.</summary>
    public static readonly VectorIcon LeadIndicator = WithDarkOutline(Ring(12, 12, 5), Line(6.5f, 12, 0.5f, 12));

    private static VectorIcon WithDarkOutline(params IconPart[] lines)
    {
        var outlines = lines.Select(static line => line with { Width = 3.2f, Brightness = -0.85f });
        return new([.. outlines, .. lines.Select(static line => line with { Width = 1.6f })]);
    }
}
