namespace Fenwaith.Content;

/// <summary>
/// The jungle map with its Aztec ruins: temples of grey-gold stone among saturated green, in warm, hazy light. South and north mirror each
/// other at the river. There are three routes: a narrow path under an aqueduct in the west, a road over a bridge in the middle, and a ford
/// in the woods in the east.
/// </summary>
[MapScene("Scene002_Aztecs")]
public sealed class Aztecs : MapDesign
{
    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.62f, 0.7f, -0.3f), Sun = 0xFFF0C2, SunPower = 0.95f, SunGlowColor = 0x5A5020,
        SkyAmbientColor = 0xB4D4C8, GroundAmbientColor = 0x8F9A5E, AmbientPower = 0.5f, RimLightPower = 0.4f,
        HorizonColor = 0xE9EFCB, LowSkyColor = 0xB5DAD0, ZenithColor = 0x4B9DB4,
        FogReach = 430, ShadowColor = 0x1E3A32, DustColor = 0xCDBB8E,
    };

    public override MapLiquid? Liquid { get; } = new(LiquidKind.Water, AztecsLand.WaterHeight);
    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    public override BattlePositions BattlePositions { get; } = new(
        StartGroups: [(new(190, 66), new(190, 446)), (new(322, 66), new(322, 446))],
        Checkpoints:
        [
            new(256, 256), new(256, 200), new(256, 312), new(190, 220), new(190, 292), new(62, 190), new(62, 322), new(62, 256),
            new(412, 256), new(400, 190), new(400, 322), new(336, 172), new(336, 340), new(256, 110), new(256, 402),
        ])
    {
        Flags = MapSymmetry.NorthAndSouth.GetPair(AztecsLand.SouthernFlag),
        TeleportPads = [new(106, 256), new(446, 160), new(446, 352)],
        PadColor = 0xAFA07F,
    };

    public override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.8f, 0.6f),
        DriftColor = 0xB39E64,
        Props =
        [
            // beginning of the props' names, colours of their stones (null for none), and of the stones' tops
            new("temple",      AztecsColors.Stone[1], AztecsColors.Moss),
            new("road shrine", AztecsColors.Stone[1], AztecsColors.Moss),
            new("shrine",      AztecsColors.Stone[1], AztecsColors.Moss),
            new("sanctum",     AztecsColors.Stone[1], AztecsColors.Moss),
            new("store",       AztecsColors.Stone[0], AztecsColors.Moss),
            new("pylon",       AztecsColors.Stone[0], AztecsColors.Stone[2]),
            new("town wall",   AztecsColors.Stone[0], AztecsColors.Stone[2]),
            new("wall",        AztecsColors.Stone[1], AztecsColors.Moss),
            new("pier",        AztecsColors.Stone[1], AztecsColors.Moss),
            new("river rock",  AztecsColors.Stone[1], AztecsColors.Moss),
            new("head",        null,                  AztecsColors.Moss),
            new("cliff",       0x7F866E,              AztecsColors.Moss),
        ],
        GrassColors = [AztecsColors.YoungLeaf, AztecsColors.DarkGrass, AztecsColors.Leaf],
        GrassAmount = 0.75f,
    };

    public override float GetHeight(float x, float z) => AztecsLand.GetHeight(x, z);
    public override Color GetGroundColor(Vector3 position, Vector3 normal) => AztecsColors.GetGroundColor(position, normal);

    public override (Color Color, float Glow) GetLiquidColor(float x, float z) =>
        (AztecsColors.Water.Mix(0x7CC4B0, Noise.GetValue((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0.1f);

    public override void PlaceScenery(Scenery scenery)
    {
        new AztecsRuins(scenery).PlaceProps();
        new AztecsCliffs(scenery).PlaceProps();
        new AztecsTrees(scenery, BattlePositions).PlaceProps();
        new AztecsPlants(scenery).PlaceProps();
    }

    public override IEnumerable<ReactiveProp> CreateReactiveProps() =>
    [
        .. ReactiveProp.CreateTurned(FallingProps.BuildYoungPalm,
        [
            new(236, 160), new(283, 178), new(214, 150), new(300, 160), new(384, 184), new(426, 226),
            new(398, 236), new(436, 172), new(52, 200), new(74, 164), new(40, 160), new(322, 190),
        ]),
        .. ReactiveProp.CreateTurned(FallingProps.BuildStele,
            [new(246, 166), new(266, 166), new(182, 176), new(202, 176), new(318, 182), new(408, 180), new(54, 216)]),
        // positions are x and z, followed by the heading in degrees
        .. ReactiveProp.CreateGroup(Totem.Build, (220, 232, 160), (328, 232, 200)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBox, (229, 200, 10), (230.4f, 199.2f, 35), (404, 204, 60)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBarrel, (230, 201.6f, 0), (58, 216, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildSandbags, (250, 222, 0), (262, 222, 0), (198, 226, 90)),
        .. ReactiveProp.CreateFence(count: 4, start: new(400, 200), step: new(-0.5f, 3.1f), degrees: -98),
        // fodder for the treasure hunters' pack animals
        .. ReactiveProp.CreateTurned(Breakables.BuildHaystack, [new(407, 209), new(410.4f, 206.4f), new(409, 213)]),
        new(Breakables.BuildPlanks, 234, 204, Degrees: 65),
    ];

    public override void AddBackdrop(MeshBuilder mesh)
    {
        mesh.AddClouds(count: 14, height: 240, 0xFFFFFF, seed: 12);
        mesh.AddPlain(height: 9, AztecsColors.Grass);
        mesh.AddToHorizon(count: 24, minDistance: 400, distanceRange: 300, baseHeight: 6, i =>
        {
            new Mountain(i, Radius: 90 + 60 * Noise.GetValue(i, 5), Height: 40 + 90 * Noise.GetValue(i, 3))
            {
                RockColors = [0x5F8A58, 0x547D52, 0x6B945C], CoverColor = 0x7FA85C, CoverThreshold = 0.8f, SideCount = 9,
            }.AddTo(mesh);
        });
    }
}
