namespace Fenwaith.Content;

/// <summary>
/// The arctic map: a research station destroyed by the ice. West and east mirror each other. There are three routes: a shelf of ice along
/// the foot of a cliff in the north, open ground between the buildings in the middle, and a frozen river for fast vehicles in the south.
/// </summary>
[MapScene("Scene003_Arctic")]
public sealed class Arctic : MapDesign
{
    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.78f, 0.5f, -0.2f), Sun = 0xFFECD2, SunPower = 1.2f, SunGlowColor = 0x5A3F28,
        SkyAmbientColor = 0xA6C4F2, GroundAmbientColor = 0xB4CBEA, AmbientPower = 0.5f, RimLightPower = 0.5f,
        HorizonColor = 0xF0EEF0, LowSkyColor = 0xB8D7EE, ZenithColor = 0x4C8ECB,
        FogReach = 460, ShadowColor = 0x5478B4, DustColor = 0xF4F8FC,
    };

    public override AirParticles? AirParticles => new(0xFFFFFF, Opacity: 0.8f, FallSpeed: 1.4f);
    public override MapLiquid? Liquid { get; } = new(LiquidKind.Ice, ArcticLand.IceHeight);
    public override MapSymmetry Symmetry => MapSymmetry.WestAndEast;

    public override BattlePositions BattlePositions { get; } = new(
        StartGroups: [MapSymmetry.WestAndEast.GetPair(new(68, 206)), MapSymmetry.WestAndEast.GetPair(new(68, 318))],
        Checkpoints:
        [
            // a few are enough, because most routes cross the centre
            new(256, 256), new(120, 262), new(392, 262),
            new(256, 364), new(190, 364), new(322, 364), new(146, 356), new(366, 356),
            new(256, 92), new(206, 120), new(306, 120), new(140, 130), new(372, 130),
        ])
    {
        Flags = MapSymmetry.WestAndEast.GetPair(ArcticLand.WesternFlag),
        TeleportPads = [new(110, 84), new(402, 84), new(256, 348)],
        PadColor = 0x8FA6B8,
    };

    public override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.5f, -0.85f),
        DriftColor = ArcticColors.Snow,
        DriftHeightFactor = 1.4f,
        Props =
        [
            // beginning of the props' names, colours of their stones (null for none), and of the stones' tops
            new("ice cliff", ArcticColors.Ice[1],  ArcticColors.Ice[1].Mix(ArcticColors.Snow, 0.6f)),
            new("peak",      ArcticColors.Rock[0], ArcticColors.Rock[0].Mix(ArcticColors.Snow, 0.6f)),
            new("cover",     ArcticColors.Rock[1], ArcticColors.Rock[1].Mix(ArcticColors.Snow, 0.6f)),
            new("snow",      0xDCE8F2,             ArcticColors.Snow),
            new("hall",      null,                 ArcticColors.Snow),
            new("dome",      null,                 ArcticColors.Snow),
            new("box",       null,                 ArcticColors.Snow),
            new("tank",      null,                 ArcticColors.Snow),
            new("tent",      null,                 ArcticColors.Snow),
        ],
        GrassColors = [ArcticColors.DryGrass, ArcticColors.GreyGrass],
        GrassAmount = 0.25f,
    };

    public override float GetHeight(float x, float z) => ArcticLand.GetHeight(x, z);
    public override Color GetGroundColor(Vector3 position, Vector3 normal) => ArcticColors.GetGroundColor(position, normal);
    public override (Color Color, float Glow) GetLiquidColor(float x, float z) => (ArcticColors.GetIceColor(x, z), 0);

    public override void PlaceScenery(Scenery scenery)
    {
        new ArcticScenery(scenery).PlaceProps();
        new ArcticPlants(scenery, BattlePositions).PlaceProps();
    }

    public override IEnumerable<ReactiveProp> CreateReactiveProps() =>
    [
        // positions are x and z, followed by the heading in degrees
        new(BellFrame.Build, 236, 148, 30),
        .. ReactiveProp.CreateGroup(Breakables.BuildBox, (220, 240, 10), (221.4f, 241, 35), (230, 262, 60), (136, 296, 60)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBarrel, (202.4f, 226.2f, 0), (203.6f, 226.8f, 0), (232, 136, 0), (216, 366, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildSandbags, (236, 252, 90), (236, 255.4f, 84), (186, 340, 90), (132, 244, 20)),
        .. CreateBeacons(ArcticLand.WesternFlag, radius: 15, count: 8),
        // Only the western half of this circle, because everything here is also placed in the other half. The eastern beacons come first.
        .. CreateBeacons(Centre, radius: 17, count: 6).Skip(3),
        .. ReactiveProp.CreateTurned(FallingProps.BuildYoungFir,
            [new(92, 226), new(110, 238), new(148, 270), new(88, 300), new(160, 296), new(74, 178), new(126, 226), new(172, 226)]),
        .. ReactiveProp.CreateFence(count: 4, start: new(166, 276), step: new(0, 3.1f), degrees: 90),
    ];

    private static IEnumerable<ReactiveProp> CreateBeacons(Vector2 centre, float radius, int count)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / count);
            yield return new(Breakables.BuildBeacon, centre.X + radius * sin, centre.Z + radius * cos);
        }
    }

    public override void AddBackdrop(MeshBuilder mesh)
    {
        mesh.AddClouds(count: 10, height: 300, 0xFFFFFF, seed: 9);
        mesh.AddPlain(height: 9, ArcticColors.SnowDrift);
        mesh.AddToHorizon(count: 22, minDistance: 430, distanceRange: 420, baseHeight: 6, i =>
        {
            // The product of two random factors, so that few mountains are high.
            var height = 80 + 150 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            new Mountain(i, Radius: 100 + 70 * Noise.GetValue(i, 5), height)
            {
                RockColors = ArcticColors.Rock, CoverColor = ArcticColors.Snow, CoverThreshold = 0.6f, SideCount = 9,
            }.AddTo(mesh);
        });
    }
}
