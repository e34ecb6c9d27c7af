/*
 * Supplies the proportions and small parts of a nation with steeply sloped hulls. Builders read
 * the properties as data and scale them to their own part, and SurfaceDetails paints the emblem
 * from its outlines. The luggage methods draw straight into the mesh around the current origin, so
 * they rely on the caller to place them on a surface.
 */
namespace Fenwaith.Content;

/// <summary>The second nation, Germany: hulls folded from sloped plates, slim guns, and two chevrons as the emblem.</summary>
internal sealed class SteelStyle : NationStyle
{
    public override ShoulderLine? ShoulderLine => new(Height: -0.1f, StartZ: -0.4f);

    public override CarHull CarHull { get; } =
        new(HeadlightZ: 2.62f, BonnetStartZ: 0.02f, BonnetSlope: 0.194f, EmblemHeight: 1.76f, LuggageHeight: 1.43f);

    public override GunBarrel GunBarrel { get; } = new(
    [
        new(Distance: 0, Radius: 1.7f), new(0.25f, 1.7f), new(0.27f, 1), new(0.8f, 0.85f),
        new(0.82f, 1.8f), new(0.9f, 1), new(0.93f, 1.8f), new(1, 1.6f),
    ], ColoredRingCount: 1);

    /// <summary>
    /// Each chevron's arms are 0.25 thick and the second lies 0.4 lower, which leaves a gap of 0.15
    /// between them.
    /// </summary>
    public override ImmutableArray<EmblemShape> Emblem { get; } = [.. CreateChevron(0.1f), .. CreateChevron(-0.3f)];

    /// <summary>
    /// A chevron is concave, but AddEmblem fans triangles from the first corner and needs convex
    /// outlines. Hence the two halves, which meet at x = 0 and both list their corners clockwise.
    /// </summary>
    private static EmblemShape[] CreateChevron(float y) =>
    [
        new([new(0, y + 0.35f), new(0.45f, y), new(0.45f, y - 0.25f), new(0, y + 0.1f)]),
        new([new(0, y + 0.1f), new(-0.45f, y - 0.25f), new(-0.45f, y), new(0, y + 0.35f)]),
    ];

    public override FootPrintEnum FootprintKind => FootPrintEnum.FourFingers;
    public override bool HasReverseFeet => true;
    public override float TankLuggageHeight => 1.43f;

    public override RelativeSection[] GetHullSections(float sharpness, bool isLowDetail)
    {
        // A sharper nose starts further back and ends narrower and lower. At 0.5 it starts at 0.09
        // and its front is 0.74 wide with its top at 0.52. No section lies between these two, so
        // the slope is one straight surface.
        var noseStart = 0.16f - 0.14f * sharpness;
        var (frontWidth, frontTop) = (0.9f - 0.32f * sharpness, 0.72f - 0.4f * sharpness);
        return
        [
            //  z          width       bottom top       cut width and height, bottom cut
            new(-0.5f,     0.78f,      0.16f, 0.82f,    0.3f,  0.5f,  0.08f),
            new(-0.4f,     1,          0,     1,        0.3f,  0.6f,  0.08f),
            new(noseStart, 1,          0,     1,        0.3f,  0.6f,  0.08f),
            new(0.5f,      frontWidth, 0.1f,  frontTop, 0.22f, 0.55f, 0.06f),
        ];
    }

    public override void AddBackLuggage(SurfaceDetails details, float width)
    {
        const float spacing = 0.33f, strapHeight = 0.127f;
        // The width is only a target, rounded to whole cans: 0.9 / 0.33 = 2.7 gives 3 cans, and
        // 0.56 gives 2. Three cans sit at x = -0.33, 0 and 0.33 and span 0.94, a little more than
        // requested.
        var canCount = (int)MathF.Round(width / spacing);
        for (var i = 0; i < canCount; i++)
            details.Mesh.UsePaint(i == 1 ? details.Paints.Accent : details.Paints.Secondary)
                .AddBox(new((i - (canCount - 1) / 2f) * spacing, 0.04f, 0), new(0.28f, 0.16f, 0.34f));
        details.Mesh.UsePaint(VehiclePaints.GapColor);
        // Taking off 0.05, the gap between cans, ends the strip at the outer cans' edges. It lies
        // 0.007 above their tops at 0.12.
        details.AddBentStrip(width: canCount * spacing - 0.05f, hasEnds: false, [new(-0.03f, strapHeight), new(0.03f, strapHeight)]);
    }

    public override void AddSideLuggage(SurfaceDetails details, float length)
    {
        details.Mesh.UsePaint(details.Paints.Secondary);
        // The boxes reach from x = 0.025 to 0.375 on each side, so they leave a gap of 0.05 and
        // span 0.75 in all.
        foreach (var side in SurfaceDetails.SideSigns)
            details.Mesh.AddBox(new(side * 0.2f, 0.02f, 0), new(0.35f, 0.1f, 0.31f), taper: 0.88f);
    }
}
