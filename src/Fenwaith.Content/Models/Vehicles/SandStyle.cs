/*
 * Supplies the shapes and proportions that set one nation's vehicles apart, while the shared
 * builders decide where they go. Barrel and hull sections are relative measures that suit parts of
 * different sizes. Emblem is plain data that SurfaceDetails.AddEmblem paints in list order. The
 * luggage methods draw around the origin of a surface, with y pointing away from it, so the caller
 * must have moved the mesh's transform there first.
 */
namespace Fenwaith.Content;

/// <summary>The third nation: welded, box-shaped hulls, thick guns, half-tracks, and a cog as the emblem.</summary>
internal sealed class SandStyle : NationStyle
{
    /// <summary>The nose is blunt, so the headlights are further forward.</summary>
    public override CarHull CarHull { get; } =
        new(HeadlightZ: 2.81f, BonnetStartZ: 1.34f, BonnetSlope: 0.286f, EmblemHeight: 1.62f, LuggageHeight: 1.6f) { HasSpareTyre = true };

    /// <summary>
    /// Distances run from 0 to 1 and radii are multiples, not metres, so the same profile fits guns
    /// of any length and calibre.
    /// </summary>
    public override GunBarrel GunBarrel { get; } = new(
    [
        new(Distance: 0, Radius: 1.4f), new(0.1f, 1.9f), new(0.52f, 1.9f), new(0.56f, 1.1f),
        new(0.9f, 1.1f), new(0.92f, 1.5f), new(1, 1.5f),
    ], ColoredRingCount: 2);

    /// <summary>
    /// The diamond's tips lie 0.5 from the centre and the square's corners 0.36 * √2 = 0.51, so
    /// together they make eight nearly equal teeth. The cut-out must stay last, because later
    /// shapes are painted over earlier ones.
    /// </summary>
    public override ImmutableArray<EmblemShape> Emblem { get; } =
    [
        new([new(0, 0.5f), new(0.5f, 0), new(0, -0.5f), new(-0.5f, 0)]),
        CreateSquare(0.36f),
        CreateSquare(0.14f) with { IsCutOut = true },
    ];

    /// <summary>
    /// Corners run clockwise like the diamond's, since AddEmblem builds its triangles from that
    /// order; reversed corners would face the other way.
    /// </summary>
    private static EmblemShape CreateSquare(float halfWidth) => new(
        [new(halfWidth, halfWidth), new(halfWidth, -halfWidth), new(-halfWidth, -halfWidth), new(-halfWidth, halfWidth)]);

    public override FootPrintEnum FootprintKind => FootPrintEnum.ZeroFingers;
    public override bool HasHalfTracks => true;
    public override float TankLuggageHeight => 1.4f;

    public override RelativeSection[] GetHullSections(float sharpness, bool isLowDetail)
    {
        const float bottomCut = 0.06f;
        // Sharpness moves the start of the nose back and lowers its top. At 0.5 the nose starts at
        // 0.29, and the two front tops drop by 0.14 to 0.66 and 0.56. The start must stay behind
        // the next section at 0.47.
        var noseStart = 0.34f - 0.1f * sharpness;
        var noseDrop = 0.28f * sharpness;
        return
        [
            //  z         width  bottom top              cut width and height
            new(-0.5f,     0.9f,  0.08f, 0.9f,            0.07f, 0.1f,  bottomCut),
            new(-0.45f,    1,     0,     1,               0.08f, 0.12f, bottomCut),
            new(noseStart, 1,     0,     1,               0.08f, 0.12f, bottomCut),
            new(0.47f,     0.98f, 0.02f, 0.8f - noseDrop, 0.08f, 0.14f, bottomCut),
            new(0.5f,      0.9f,  0.08f, 0.7f - noseDrop, 0.08f, 0.14f, bottomCut),
        ];
    }

    public override void AddBackLuggage(SurfaceDetails details, float width)
    {
        const float length = 0.34f;
        // The box spans y from -0.04 to 0.12, so its base is sunk into the surface. The straps end
        // at 0.14 and stand out by 0.02.
        details.Mesh.UsePaint(details.Paints.Secondary).AddBox(new(0, 0.04f, 0), new(width, 0.16f, length), bevel: 0.03f);
        foreach (var side in SurfaceDetails.SideSigns)
            details.Mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.3f, 0.13f, 0), () => details.AddStrap(length));
    }

    /// <summary>Adds a board with holes that crews lay under wheels that are stuck.</summary>
    public override void AddSideLuggage(SurfaceDetails details, float length)
    {
        const int holeCount = 4;
        const float relativeSpacing = 0.23f;
        details.Mesh.UsePaint(details.Paints.Light).AddBox(new(0, 0.02f, 0), new(length, 0.08f, 0.27f));
        details.Mesh.UsePaint(VehiclePaints.GapColor);
        // Holes are centred around 0: for a length of 0.8 they sit at x = -0.276, -0.092, 0.092
        // and 0.276. At y = 0.065 they are just above the board's top at 0.06, which avoids
        // flicker.
        for (var i = 0; i < holeCount; i++)
            details.Mesh.AddDisc(new((i - (holeCount - 1) / 2f) * length * relativeSpacing, 0.065f, 0), Vector3.UnitY, radius: 0.075f,
                sideCount: 4);
    }
}
