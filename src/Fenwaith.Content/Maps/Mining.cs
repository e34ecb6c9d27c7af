namespace Fenwaith.Content;

/// <summary>
/// The mining map: an open-pit mine, in which a giant digger eats into the last ridge. South and north mirror each other, and both teams
/// start on shelves above the pit. There are three routes: the high haul road in the west, the floor below the conveyor, and a narrow
/// trench in the east.
/// </summary>
[MapScene("Scene005_Mining")]
public sealed class Mining : MapDesign
{
    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.74f, 0.66f, -0.2f), Sun = 0xFFF4DE, SunPower = 0.98f, SunGlowColor = 0x3A3020,
        SkyAmbientColor = 0xC3D0E2, GroundAmbientColor = 0xA8978A, AmbientPower = 0.42f, RimLightPower = 0.35f,
        HorizonColor = 0xEFE0CC, LowSkyColor = 0xBFD0DC, ZenithColor = 0x5F8FB8,
        FogReach = 640, ShadowColor = 0x2E2A40, DustColor = 0xD6C6B4,
    };

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    public override BattlePositions BattlePositions { get; } = new(
        StartGroups: [(new(166, 80), new(346, 432)), (new(346, 80), new(166, 432))],
        Checkpoints:
        [
            new(200, 240), new(200, 272), new(66, 256), new(430, 256), new(250, 176), new(250, 336), new(196, 188), new(196, 324),
            new(330, 190), new(330, 322), new(70, 160), new(70, 352), new(430, 170), new(430, 342), new(256, 90), new(256, 422),
        ])
    {
        Flags = MapSymmetry.NorthAndSouth.GetPair(new(256, 80)),
        TeleportPads = [new(64, 256), new(206, 256), new(432, 256)],
        PadColor = 0x5B6472,
    };

    public override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.6f, 0.8f),
        DriftColor = MiningColors.Sand,
        Props =
        [
            // beginning of the props' names, colours of their stones (null for none), and of the stones' tops
            new("heap",       MiningColors.Gravel,  MiningColors.Sand),
            new("great heap", MiningColors.Ore,     MiningColors.Sand),
            new("block0",     MiningColors.Wall[0], MiningColors.Top[0]),
            new("block1",     MiningColors.Wall[1], MiningColors.Top[1]),
            new("block2",     MiningColors.Wall[2], MiningColors.Top[2]),
            new("block3",     MiningColors.Wall[3], MiningColors.Top[3]),
            new("crusher",    MiningColors.Gravel,  MiningColors.Sand),
            new("box",        null,                 MiningColors.Sand),
            new("tank",       null,                 MiningColors.Sand),
            new("wreck",      null,                 MiningColors.Sand),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
    };

    public override float GetHeight(float x, float z) => MiningLand.GetHeight(x, z);
    public override Color GetGroundColor(Vector3 position, Vector3 normal) => MiningColors.GetGroundColor(position, normal);
    public override void PlaceScenery(Scenery scenery) => new MiningScenery(scenery).PlaceProps();

    public override void AddMovingScenery(Node map, Terrain terrain) => new MovingRocks(map, terrain).AddToMap(BattlePositions);

    public override IEnumerable<ReactiveProp> CreateReactiveProps() =>
    [
        // positions are x and z, followed by the heading in degrees
        new(BellFrame.Build, 214, 84, 160),
        .. ReactiveProp.CreateGroup(Mine.Build, (222, 206, 0), (166, 240, 0), (272, 198, 0), (312, 212, 0), (432, 232, 0)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBox,
            (226, 97, 10), (227.4f, 98, 40), (286, 208, 70), (258, 228, 20), (434, 212, 0), (72, 222, 30)),
        .. ReactiveProp.CreateGroup(Breakables.BuildBarrel,
            (138, 117, 0), (139.2f, 117.5f, 0), (240, 103, 0), (294, 208, 0), (426, 186, 0), (86, 246, 0)),
        .. ReactiveProp.CreateGroup(FallingProps.BuildLamp,
            (243, 100, 0), (270, 100, 0), (78, 160, 0), (78, 196, 0), (424, 160, 0), (424, 200, 0), (232, 206, 0)),
        .. ReactiveProp.CreateFence(count: 4, start: new(326, 100), step: new(3.1f, 0), degrees: 0),
        .. ReactiveProp.CreateGroup(Breakables.BuildPlanks,
            (330, 103, 5), (334, 103.6f, -8), (142, 121, 50), (285.6f, 211.4f, 80), (439.2f, 183.5f, 20)),
        .. ReactiveProp.CreateGroup(Breakables.BuildSandbags, (200, 204, 10), (236, 236, 0), (432, 180, 0), (66, 236, 0), (256, 150, 10)),
    ];

    public override void AddBackdrop(MeshBuilder mesh)
    {
        const float rimHeight = 51; // of the land above the rock at the border
        mesh.AddClouds(count: 10, height: 260, 0xFFFFFF, seed: 15);
        mesh.AddPlain(rimHeight, MiningColors.Sand);
        // the positions here are relative to the centre of the map
        AddToRim(-300, 120, heading: 0, scale: 1, () => new Derrick(mesh, PropColors.Steel, MiningColors.Machine, height: 46).AddParts());
        AddToRim(-310, -150, heading: 0, scale: 1, () => new Derrick(mesh, PropColors.Steel, MiningColors.Machine, height: 38).AddParts());
        // these buildings are in view of players who start on the opposite side of the pit
        foreach (var side in new[] { -1, 1 }) // south and north
        {
            AddToRim(-205, 300 * side, heading: 1.1f * side, scale: 1.8f,
                () => MiningBuildings.AddWindingTower(mesh, PropColors.Steel, MiningColors.Machine));
            AddToRim(310, 128 * side, heading: 0.6f * side, scale: 1.8f,
                () => MiningBuildings.AddSmelter(mesh, MiningColors.Building, MiningColors.Accent));
        }
        // heaps of waste rock
        mesh.AddToHorizon(count: 16, minDistance: 400, distanceRange: 260, baseHeight: rimHeight - 2, i =>
        {
            new LayeredRock(i, Radius: 50 + 50 * Noise.GetValue(i, 3), Height: 16 + 34 * Noise.GetValue(i, 4), LayerCount: 3)
            {
                Colors = MiningColors.Wall, TopColor = MiningColors.Sand, Taper = 0.5f, Roughness = 0.4f,
            }.AddTo(mesh);
        });

        void AddToRim(float x, float z, float heading, float scale, Action build) => mesh.WithTransform(
            Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(x, rimHeight, z), build);
    }
}
