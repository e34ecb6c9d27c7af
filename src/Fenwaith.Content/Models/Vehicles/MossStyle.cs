namespace Fenwaith.Content;

/// <summary>The first nation, Russia: cast, round hulls, plain guns, and a leaf as the emblem.</summary>
internal sealed class MossStyle : NationStyle
{
    public override ShoulderLine? ShoulderLine => new(Height: 0.08f, StartZ: -0.16f);

    public override CarHull CarHull { get; } =
        new(HeadlightZ: 2.62f, BonnetStartZ: 0.74f, BonnetSlope: 0.143f, EmblemHeight: 1.5f, LuggageHeight: 1.52f);

    public override GunBarrel GunBarrel { get; } = new(
    [
        new(Distance: 0, Radius: 1.8f), new(0.34f, 1.5f), new(0.36f, 1),
        new(0.82f, 0.95f), new(0.85f, 1.55f), new(1, 1.4f),
    ], ColoredRingCount: 1);

    public override ImmutableArray<EmblemShape> Emblem { get; } =
    [
        new([new(0, 0.5f), new(0.28f, 0.12f), new(0.25f, -0.18f), new(0, -0.42f), new(-0.25f, -0.18f), new(-0.28f, 0.12f)]),
        new([new(0, 0.3f), new(0.03f, -0.5f), new(-0.03f, -0.5f)], IsCutOut: true),
    ];

    public override FootPrintEnum FootprintKind => FootPrintEnum.ThreeFingers;
    public override float TankLuggageHeight => 1.28f;
    public override float CabinRoofDrop => 0.06f;

    public override RelativeSection[] GetHullSections(float sharpness, bool isLowDetail)
    {
        const float bottomCut = 0.12f;
        // sharp fronts are narrow and low
        var (frontWidth, frontTop) = (0.74f - 0.2f * sharpness, 0.68f - 0.22f * sharpness);
        if (isLowDetail)
            return
            [
                //  z      width       bottom top       cut width and height
                new(-0.5f, 0.62f,      0.15f, 0.74f,    0.34f, 0.4f,  bottomCut),
                new(-0.3f, 1,          0,     1,        0.34f, 0.42f, bottomCut),
                new(0.16f, 1,          0,     1,        0.34f, 0.42f, bottomCut),
                new(0.5f,  frontWidth, 0.12f, frontTop, 0.36f, 0.4f,  bottomCut),
            ];
        var (noseWidth, noseTop) = (0.94f - 0.1f * sharpness, 0.92f - 0.16f * sharpness);
        return
        [
            //  z       width       bottom top       cut width and height
            new(-0.5f,  0.55f,      0.22f, 0.66f,    0.34f, 0.4f,  bottomCut),
            new(-0.41f, 0.86f,      0.06f, 0.9f,     0.34f, 0.4f,  bottomCut),
            new(-0.16f, 1,          0,     1,        0.34f, 0.42f, bottomCut),
            new(0.14f,  1,          0,     1,        0.34f, 0.42f, bottomCut),
            new(0.37f,  noseWidth,  0.03f, noseTop,  0.36f, 0.42f, bottomCut),
            new(0.5f,   frontWidth, 0.12f, frontTop, 0.36f, 0.4f,  bottomCut),
        ];
    }

    /// <summary>Adds a roll of canvas, held by two straps.</summary>
    public override void AddBackLuggage(SurfaceDetails details, float width)
    {
        const float strapWidth = 0.07f, strapScale = 1.12f;
        SidePoint[] profile = [new(-0.16f, -0.03f), new(-0.13f, 0.08f), new(0, 0.13f), new(0.13f, 0.08f), new(0.16f, -0.03f)];
        details.Mesh.UsePaint(VehiclePaints.Canvas);
        details.AddBentStrip(width, hasEnds: true, profile);
        details.Mesh.UsePaint(details.Paints.Accent);
        SidePoint[] strapProfile = [.. profile.Select(static point => new SidePoint(Z: point.Z * strapScale, Y: point.Y * strapScale))];
        foreach (var side in SurfaceDetails.SideSigns)
            details.Mesh.WithTransform(Matrix4x4.CreateTranslation(side * width * 0.28f, 0, 0),
                () => details.AddBentStrip(strapWidth, hasEnds: false, strapProfile));
    }

    /// <summary>Adds a cable that hangs from two hooks.</summary>
    public override void AddSideLuggage(SurfaceDetails details, float length)
    {
        const float halfWidth = 0.055f, thickness = 0.07f;
        var mesh = details.Mesh;
        // points of the cable: x as a fraction of its length, and the height on the vehicle's side in metres
        (float X, float Height)[] line = [(-0.5f, 0.08f), (-0.25f, -0.05f), (0.25f, -0.05f), (0.5f, 0.08f)];
        mesh.UsePaint(VehiclePaints.Canvas);
        for (var i = 0; i + 1 < line.Length; i++)
        {
            mesh.AddQuad(GetTop(i), GetEdge(i, -halfWidth), GetEdge(i + 1, -halfWidth), GetTop(i + 1));
            mesh.AddQuad(GetEdge(i, halfWidth), GetTop(i), GetTop(i + 1), GetEdge(i + 1, halfWidth));
        }
        mesh.UsePaint(VehiclePaints.Gunmetal);
        foreach (var hook in new[] { line[0], line[^1] }) mesh.AddBox(new(hook.X * length, 0.03f, hook.Height), new(0.13f, 0.1f, 0.13f));

        Vector3 GetTop(int i) => new(line[i].X * length, thickness, line[i].Height);
        Vector3 GetEdge(int i, float offset) => new(line[i].X * length, 0, line[i].Height + offset);
    }
}
