namespace Fenwaith.Content;

/// <summary>The shape of a nation's shield, which slopes from its thickest part, the crown, to its outline.</summary>
/// <param name="HalfOutline">The right half of the outline, from the bottom to the top.</param>
/// <param name="CrownScale">Size of the crown relative to the outline.</param>
/// <param name="Bulge">Metres by which the crown sticks out.</param>
internal sealed record ShieldShape(Vector2[] HalfOutline, Vector2 CrownScale, float CrownHeight, float Bulge)
{
    private static readonly ShieldShape _round = new(
        [new(0.22f, 0), new(0.66f, 0.42f), new(0.93f, 1), new(0.95f, 1.6f), new(0.74f, 1.84f)],
        CrownScale: new(0.5f, 0.56f), CrownHeight: 1.1f, Bulge: 0.2f);
    private static readonly ShieldShape _pointed = new(
        [new(0.04f, 0), new(0.64f, 0.5f), new(0.94f, 1.06f), new(0.9f, 1.66f), new(0.04f, 1.9f)],
        CrownScale: new(0, 0.6f), CrownHeight: 1, Bulge: 0.26f);
    private static readonly ShieldShape _square = new(
        [new(0.5f, 0), new(0.92f, 0.4f), new(0.92f, 1.74f), new(0.82f, 1.84f)],
        CrownScale: new(0.86f, 0), CrownHeight: 0.72f, Bulge: 0.26f);

    /// <summary>Index of the band that is the chamfered edge of a plate, between its second and its third ring.</summary>
    public const int PlateEdgeBand = 1;

    public Vector2 CrownPosition => new(0, CrownHeight);

    public Vector2[] Outline => [.. HalfOutline, .. HalfOutline.Reverse().Select(static point => point with { X = -point.X })];

    public static ShieldShape GetShape(TankNation nation) => nation switch
    {
        TankNation.Russia => _round,
        TankNation.Germany => _pointed,
        _ => _square,
    };

    /// <summary>Moves a point of the outline towards the crown.</summary>
    /// <param name="fraction">1 leaves the point on the outline, and 0 moves it to the edge of the crown.</param>
    public Vector2 MoveToCrown(Vector2 point, float fraction) =>
        CrownPosition + (point - CrownPosition) * Vector2.Lerp(CrownScale, Vector2.One, fraction);

    /// <summary>Returns the metres by which the shield sticks out between the crown (0) and the outline (1).</summary>
    public float GetBulge(float fraction) => Bulge * (1 - fraction);

    /// <summary>Returns the rings of one of several stacked plates, from the back to the crown.</summary>
    /// <param name="relativeSize">Size of the plate relative to the shield's. Plates behind the shield are larger than 1.</param>
    /// <param name="offset">Position in the stack, in metres.</param>
    public Vector3[][] CreatePlate(float relativeSize, float offset)
    {
        const float thickness = 0.16f;
        const float chamfer = 0.05f; // in metres, and also relative to the shield's size
        var outline = Outline;
        // each plate begins slightly in front of the previous one, because surfaces in the same place would flicker
        var backZ = offset + 0.06f;
        var edgeZ = thickness + offset + GetBulge(relativeSize);
        var crownZ = thickness + offset + Bulge;
        return
        [
            CreateRing(relativeSize, backZ), CreateRing(relativeSize, edgeZ - chamfer),
            CreateRing(relativeSize - chamfer, edgeZ), CreateRing(0, crownZ),
        ];

        Vector3[] CreateRing(float ringSize, float z) => [.. outline.Select(point => new Vector3(MoveToCrown(point, ringSize), z))];
    }
}
