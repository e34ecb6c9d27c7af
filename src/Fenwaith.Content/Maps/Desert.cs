namespace Fenwaith.Content;

/// <summary>
/// The desert map: mesas and two outposts around a dry riverbed. One half is the other rotated by 180 degrees. There are three routes: past
/// the outposts in the middle, and along the western and eastern borders.
/// </summary>
[MapScene("Scene001_Desert")]
public sealed class Desert : MapDesign
{
    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.72f, 0.62f, -0.25f), Sun = 0xFFE9C4, SunPower = 0.92f, SunGlowColor = 0x6A4A2C,
        SkyAmbientColor = 0xB9CDEB, GroundAmbientColor = 0xC98F66, AmbientPower = 0.5f,
        HorizonColor = 0xF7DCB4, LowSkyColor = 0xBBD4DF, ZenithColor = 0x3A7FC2,
        FogReach = 520, ShadowColor = 0x3A2A44, DustColor = 0xE2C292,
    };

    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    public override BattlePositions BattlePositions { get; } = new(
        // the teams start in diagonally opposite corners, so that nothing blocks the players' view ahead
        StartGroups: [(new(116, 76), new(396, 436)), (new(84, 436), new(428, 76))],
        Checkpoints:
        [
            new(256, 190), new(256, 322), new(214, 262), new(298, 250), new(64, 190), new(448, 322), new(104, 200), new(408, 312),
            new(66, 262), new(446, 250), new(62, 340), new(450, 172), new(250, 72), new(262, 440), new(332, 128), new(180, 384),
        ])
    {
        Flags = DesertLand.Flags,
        TeleportPads = [new(50, 300), new(462, 212)],
        PadColor = 0x9A7A5C,
    };

    public override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.6f, 0.8f),
        DriftColor = DesertColors.PaleSand,
        Props =
        [
            // beginning of the props' names, colours of their stones (null for none), and of the stones' tops
            new("mesa",  DesertColors.Rock[1], DesertColors.LowRockTop),
            new("cover", DesertColors.Rock[0], DesertColors.LowRockTop),
            new("wall",  0xC8925E,             0xE0B078),
            new("box",   null,                 DesertColors.RockTop),
            new("tank",  null,                 DesertColors.RockTop),
            new("tent",  null,                 DesertColors.RockTop),
            new("wreck", null,                 DesertColors.RockTop),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
        GrassColors = [0xB9A45A, 0x93954F, 0xA89A55],
        GrassAmount = 0.35f,
    };

    public override float GetHeight(float x, float z) => DesertLand.GetHeight(x, z);
    public override Color GetGroundColor(Vector3 position, Vector3 normal) => DesertColors.GetGroundColor(position, normal);
    public override void PlaceScenery(Scenery scenery) => new DesertScenery(scenery, BattlePositions).PlaceProps();

    public override IEnumerable<ReactiveProp> CreateReactiveProps() =>
    [
        // positions are x and z, followed by the heading in degrees
        new(static () => new Bunker(DesertColors.Wall, roofColor: 0xB9744C).Build(), 52, 226, 70),
        .. ReactiveProp.CreateGroup(Breakables.BuildBox, (233, 208, 10), (234.4f, 207.4f, 35), (288, 199, 60)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBarrel, (220, 209, 0), (221.1f, 208.4f, 0), (290, 191, 0), (262, 172, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildSandbags, (254, 186, 8), (257.4f, 186.2f, -6), (271, 214, 30)),
        .. ReactiveProp.CreateTurned(FallingProps.BuildDeadTree,
            [new(248, 172), new(300, 214), new(214, 180), new(318, 156), new(190, 130), new(92, 104)]),
        .. ReactiveProp.CreateFence(count: 5, start: new(243, 148), step: new(3.1f, 0.4f), degrees: -7),
    ];

    public override void AddBackdrop(MeshBuilder mesh)
    {
        mesh.AddClouds(count: 16, height: 250, 0xFFF6EA, seed: 5);
        mesh.AddPlain(height: 7, DesertColors.DarkSand.Mix(DesertColors.Sand, 0.5f));
        mesh.AddToHorizon(count: 26, minDistance: 420, distanceRange: 420, baseHeight: 6, i =>
        {
            // The product of two random factors, so that few mesas are high.
            var height = 40 + 90 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            new LayeredRock(i, Radius: 40 + 60 * Noise.GetValue(i, 5), height, LayerCount: 3)
            {
                Colors = DesertColors.Rock, TopColor = DesertColors.RockTop, Taper = 0.3f, Roughness = 0.5f, SideCount = 8,
            }.AddTo(mesh);
        });
    }
}
