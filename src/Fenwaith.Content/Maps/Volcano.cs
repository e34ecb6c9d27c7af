namespace Fenwaith.Content;

/// <summary>
/// The volcano map: a river of lava separates two camps and flows around an island with a drill tower. There are three routes: a high dam
/// in the west, the island, and the low road past the cooling towers in the east. North and south mirror each other.
/// </summary>
[MapScene("Scene004_Volcano")]
public sealed class Volcano : MapDesign
{
    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.55f, 0.5f, -0.5f), Sun = 0xFFC49A, SunPower = 0.95f, SunGlowColor = 0x5A2A16,
        SkyAmbientColor = 0xB9A6CC, GroundAmbientColor = 0xE08A5A, AmbientPower = 0.62f, RimLightPower = 0.7f,
        HorizonColor = 0xD9784A, LowSkyColor = 0x8A5560, ZenithColor = 0x3A3048,
        FogReach = 680, ShadowColor = 0x1C1526, DustColor = 0x7C7076,
    };

    /// <summary>Little haze, because the burning mountains have to stand out.</summary>
    public override float BackdropHaze => 0.42f;

    public override AirParticles? AirParticles => new(0xFFB45A, Opacity: 0.95f, FallSpeed: -1.1f);
    public override MapLiquid? Liquid { get; } = new(LiquidKind.Lava, VolcanoLand.LavaHeight);
    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    public override BattlePositions BattlePositions { get; } = new(
        StartGroups: [(new(166, 74), new(346, 438)), (new(346, 74), new(166, 438))],
        Checkpoints:
        [
            new(256, 232), new(256, 280), new(92, 256), new(424, 256), new(212, 170), new(212, 342), new(300, 170), new(300, 342),
            new(350, 146), new(350, 366), new(104, 150), new(104, 362), new(412, 150), new(412, 362), new(256, 104), new(256, 408),
        ])
    {
        Bases = MapSymmetry.NorthAndSouth.GetPair(VolcanoLand.SouthernBase),
        TeleportPads = [new(94, 256), new(318, 256), new(424, 256)],
        PadColor = 0x4A434E,
    };

    public override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.5f, 0.85f),
        DriftColor = 0x84787E,
        DriftHeightFactor = 1.3f,
        Props =
        [
            // beginning of the props' names, colours of their stones (null for none), and of the stones' tops
            new("crag",    VolcanoColors.Rock[0],  VolcanoColors.Ash),
            new("cliff",   VolcanoColors.Cliff[0], VolcanoColors.Ash),
            new("organ",   VolcanoColors.Rock[1],  VolcanoColors.Ash),
            new("plinth",  VolcanoColors.Cliff[0], VolcanoColors.Ash),
            new("columns", VolcanoColors.Rock[1],  VolcanoColors.Ash),
            new("cover",   VolcanoColors.Cliff[1], VolcanoColors.Ash),
            new("wall",    0x7C7178,               0x9A8E95),
            new("cooler",  null,                   VolcanoColors.Ash),
            new("dome",    null,                   VolcanoColors.Ash),
            new("box",     null,                   VolcanoColors.Ash),
            new("tank",    null,                   VolcanoColors.Ash),
            new("tent",    null,                   VolcanoColors.Ash),
            new("wreck",   null,                   VolcanoColors.Ash),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x2C262A)],
        GrassColors = [VolcanoColors.DryGrass, VolcanoColors.DarkGrass],
        GrassAmount = 0.3f,
    };

    public override float GetHeight(float x, float z) => VolcanoLand.GetHeight(x, z);
    public override Color GetGroundColor(Vector3 position, Vector3 normal) => VolcanoColors.GetGroundColor(position, normal);
    public override (Color Color, float Glow) GetLiquidColor(float x, float z) => VolcanoColors.GetLavaColor(x, z);
    public override void PlaceScenery(Scenery scenery) => new VolcanoScenery(scenery).PlaceProps();

    public override IEnumerable<ReactiveProp> CreateReactiveProps() =>
    [
        // positions are x and z, followed by the heading in degrees
        .. ReactiveProp.CreateGroup(FallingProps.BuildLamp,
            (106, 200, 0), (81, 200, 0), (109, 236, 0), (83, 236, 0), (197.5f, 190, 0), (224.5f, 190, 0), (287.5f, 190, 0),
            (314.5f, 190, 0), (410, 232, 0), (242, 108, 0), (270, 108, 0)),
        .. ReactiveProp.CreateTurned(FallingProps.BuildCharredTree,
            [new(140, 116), new(126, 140), new(226, 120), new(284, 116), new(332, 110), new(392, 106), new(60, 136)]),
        .. ReactiveProp.CreateGroup(Breakables.BuildBox,
            (246, 228, 10), (247.4f, 227.4f, 40), (268, 88, 20), (412, 200, 60), (413.4f, 201, 15), (430, 214, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBarrel,
            (262, 240, 0), (263.2f, 240.6f, 0), (244, 90, 0), (406, 190, 0), (434, 190, 0), (435, 191, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildSandbags,
            (88, 214, 0), (96, 228, 0), (214, 204, 0), (298, 204, 0), (240, 100, 90), (272, 100, 90), (424, 180, 5)),
    ];

    public override void AddBackdrop(MeshBuilder mesh)
    {
        mesh.AddPlain(height: 8, VolcanoColors.Basalt);
        mesh.AddToHorizon(count: 18, minDistance: 430, distanceRange: 320, baseHeight: 6, i =>
        {
            // The product of two random factors, so that few mountains are high.
            var height = 50 + 90 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            new Mountain(i, Radius: 90 + 60 * Noise.GetValue(i, 5), height)
            {
                RockColors = VolcanoColors.Rock, CoverColor = VolcanoColors.Ash, CoverThreshold = 0.85f, SideCount = 9,
            }.AddTo(mesh);
        });
        // Both teams see a burning mountain: a large one in the north, a broken one in the south.
        var northTransform = Matrix4x4.CreateScale(1.12f) * Matrix4x4.CreateTranslation(40, 0, 760);
        var southTransform = Matrix4x4.CreateScale(0.9f, 0.72f, 0.9f) * Matrix4x4.CreateRotationY(MathF.PI)
            * Matrix4x4.CreateTranslation(50, 0, -700);
        mesh.WithTransform(northTransform, () => BurningMountain.AddTo(mesh, seed: 1));
        mesh.WithTransform(southTransform, () => BurningMountain.AddTo(mesh, seed: 2));
    }
}
