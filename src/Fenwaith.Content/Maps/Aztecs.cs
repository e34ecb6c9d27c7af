namespace Fenwaith.Content;

/// <summary>
/// The jungle map: temple ruins of grey-gold stone among saturated green, in warm, hazy light. South and north mirror each other at the
/// river. There are three routes: a narrow path under an aqueduct in the west, a road over a bridge in the middle, and a ford in the woods
/// in the east.
/// </summary>
[MapScene("Scene002_Aztecs")]
public sealed partial class Aztecs : MapDesign
{
    private static readonly Color _moss = 0x8AA257, _grass = 0x6F9150, _soil = 0xB08A55, _pathColor = 0xD2B98A, _shadeColor = 0x52763F;
    private static readonly Color[] _stoneColors = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _leaf = 0x4F8A4A, _youngLeaf = 0x8DB552, _waterColor = 0x4FA59A, _blossomColor = 0xE58A4E;

    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.62f, 0.7f, -0.3f),
        Sun = 0xFFF0C2,
        SunPower = 0.95f,
        SkyAmbientColor = 0xB4D4C8,
        GroundAmbientColor = 0x8F9A5E,
        AmbientPower = 0.5f,
        HorizonColor = 0xE9EFCB,
        LowSkyColor = 0xB5DAD0,
        ZenithColor = 0x4B9DB4,
        SunGlowColor = 0x5A5020,
        FogReach = 430,
        ShadowColor = 0x1E3A32,
        DustColor = 0xCDBB8E,
        RimLightPower = 0.4f,
    };

    public override BattlePositions BattlePositions { get; } = new(
        [(new(190, 66), new(190, 446)), (new(322, 66), new(322, 446))],
        [
            new(256, 256), new(256, 200), new(256, 312), new(190, 220), new(190, 292), new(62, 190), new(62, 322), new(62, 256),
            new(412, 256), new(400, 190), new(400, 322), new(336, 172), new(336, 340), new(256, 110), new(256, 402),
        ])
    {
        Flags = (_flagPosition, new(_flagPosition.X, Ground.Size - _flagPosition.Y)),
        TeleportPads = [new(106, 256), new(446, 160), new(446, 352)],
        PadColor = 0xAFA07F,
    };

    protected override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.8f, 0.6f),
        DriftColor = 0xB39E64,
        Props =
        [
            ("temple", _stoneColors[1], _moss), ("road shrine", _stoneColors[1], _moss), ("shrine", _stoneColors[1], _moss),
            ("sanctum", _stoneColors[1], _moss),
            ("store", _stoneColors[0], _moss), ("pylon", _stoneColors[0], _stoneColors[2]), ("town wall", _stoneColors[0], _stoneColors[2]),
            ("wall", _stoneColors[1], _moss),
            ("pier", _stoneColors[1], _moss), ("river rock", _stoneColors[1], _moss), ("head", null, _moss), ("cliff", 0x7F866E, _moss),
        ],
        GrassColors = [_youngLeaf, 0x6E9A44, _leaf],
        GrassAmount = 0.75f,
    };

    /// <summary>Height of the water in metres.</summary>
    private const float WaterHeight = 2.4f;

    /// <summary>Average height of the land beside the river, in metres.</summary>
    private const float ShoreHeight = 5;

    /// <summary>Metres by which the temple's terrace rises above the land.</summary>
    private const float TerraceHeight = 6.5f;

    /// <summary>Metres by which the bridge rises above the land.</summary>
    private const float BridgeHeight = 2.4f;

    /// <summary>Metres by which the small hill in each half rises above the land.</summary>
    private const float MoundHeight = 5;

    /// <summary>Maximum depth of the water in metres. Even the smallest vehicles aren't completely under water.</summary>
    private const float MaxWaterDepth = 0.9f;

    /// <summary>Z coordinate of the wall of the old town.</summary>
    private const float TownWallZ = 94;

    /// <summary>X coordinate of the aqueduct.</summary>
    private const float AqueductX = 80;

    private static readonly Vector2 _templePosition = new(150, Centre.Y), _moundPosition = new(336, 172), _flagPosition = new(256, 112);

    /// <summary>
    /// Worn paths in the southern half of the map: to the bridge, under the aqueduct, up to the temple, and through the woods to the ford.
    /// </summary>
    private static readonly RoadNetwork _paths = new(MapSymmetry.NorthAndSouth,
        new(6.5f, new Vector2(190, 50), new(190, 98), _flagPosition, new(256, 190), new(256, 256)),
        new(6.5f, new Vector2(322, 50), new(322, 98), _flagPosition),
        new(6.5f, new Vector2(190, 64), new(110, 88), new(64, 150), new(62, 256)),
        new(6.5f, new Vector2(322, 64), new(400, 92), new(424, 160), new(412, 256)),
        new(6.5f, new Vector2(190, 98), new(190, 160), new(188, 230)),
        new(6.5f, new Vector2(190, 140), new(150, 160), new(150, 222)),
        new(6.5f, new Vector2(262, 160), new(336, 172), new(416, 180)));

    /// <summary>
    /// Centres and radii of the wooded areas in the southern half of the map. The woods separate the routes and hide the players on them.
    /// </summary>
    private static readonly (Vector2 Position, float Radius)[] _woods =
    [
        (new(112, 138), 24), (new(144, 122), 15), (new(34, 100), 22), (new(98, 46), 20), (new(256, 50), 18), (new(288, 208), 7),
        (new(226, 196), 7), (new(230, 146), 6), (new(224, 176), 9), (new(292, 136), 12), (new(330, 212), 10),
        (new(372, 132), 20), (new(376, 212), 16), (new(458, 214), 24), (new(466, 128), 26), (new(410, 44), 22), (new(30, 196), 16),
    ];

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    private static float GetWoodMask(float x, float z)
    {
        var (mirroredPosition, mask) = (new Vector2(x, GetDistanceToBorder(z)), Noise.SmoothStep(206, 214, GetDistanceFromCentre(x, z)));
        foreach (var (position, radius) in _woods) // compares squared distances, because this runs for every triangle of the ground
        {
            var distanceSquared = Vector2.DistanceSquared(position, mirroredPosition);
            if (distanceSquared < radius * radius)
                mask = MathF.Max(mask, Noise.SmoothStep(radius, radius * 0.75f, MathF.Sqrt(distanceSquared)));
        }
        return mask;
    }

    /// <summary>
    /// Returns 1 in the middle of the riverbed, and 0 beside it. The river begins under the temple, and widens to a ford in the east.
    /// </summary>
    private static float GetRiverMask(float x, float z)
    {
        var fordMask = Noise.SmoothStep(74, 20, MathF.Abs(x - 412));
        var centreZ = Centre.Y + 5 * MathF.Sin((x - Centre.X) / 30) * Noise.SmoothStep(270, 320, x);
        var crossMask = Noise.SmoothStep(16 + 14 * fordMask, 5 + 12 * fordMask, MathF.Abs(z - centreZ));
        return crossMask * Noise.SmoothStep(204, 208, x) * Noise.SmoothStep(482, 462, x) * (1 - 0.13f * fordMask);
    }

    /// <summary>
    /// Returns 1 on the temple's terrace, and 0 beside it. The terrace has steep sides in the east and west, and ramps towards the starting
    /// points.
    /// </summary>
    private static float GetTerraceMask(float x, float z) =>
        Noise.SmoothStep(91.9f, 96.1f, x) * Noise.SmoothStep(208.1f, 203.9f, x) * Noise.SmoothStep(88, 58, MathF.Abs(z - Centre.Y));

    protected override float GetHeight(float x, float z)
    {
        var hills = 2.4f * Noise.FractalNoise(x / 60, z / 60, 81) + 0.3f * Noise.GradientNoise(x / 12, z / 12, 82);
        var mirroredPosition = new Vector2(x, GetDistanceToBorder(z));
        var aqueductDistance = MathF.Abs(x - AqueductX) + MathF.Max(0, MathF.Abs(z - Centre.Y) - 90);
        var buildingDistance = MathF.Min(MathF.Abs(mirroredPosition.Y - TownWallZ),
            MathF.Min(Vector2.Distance(_flagPosition, mirroredPosition), aqueductDistance));
        var hilliness = Noise.SmoothStep(16, 40, buildingDistance); // the land is flat around buildings
        var moundRise = MoundHeight * Noise.SmoothStep(36, 12, Vector2.Distance(_moundPosition, mirroredPosition));
        var height = ShoreHeight + hills * (0.12f + 0.88f * hilliness) + TerraceHeight * GetTerraceMask(x, z) + moundRise;
        height = MathF.Max(height - 3.9f * GetRiverMask(x, z), WaterHeight - MaxWaterDepth);
        if (MathF.Abs(x - Centre.X) <= 8)
            height = float.Lerp(height, ShoreHeight + BridgeHeight, Noise.SmoothStep(42, 12, MathF.Abs(z - Centre.Y)));
        return float.Lerp(height, 9, GetEdgeMask(x, z)) + GetBorderRise(x, z);
    }

    protected override Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        if (position.Y < WaterHeight - 0.6f) return _waterColor;
        float patchNoise = Noise.FractalNoise(position.X / 26, position.Z / 26, 83, 2),
            random = Noise.GetValue((int)position.X, (int)position.Z, 2);
        var color = _grass.Mix(_moss, Noise.SmoothStep(-0.3f, 0.5f, patchNoise))
            .Mix(_shadeColor, 0.75f * GetWoodMask(position.X, position.Z));
        color = color.Mix(_pathColor, 0.85f * _paths.GetWear(position.X, position.Z));
        color = color.Mix(_soil.Mix(_pathColor, 0.6f), Noise.SmoothStep(WaterHeight + 1.5f, WaterHeight + 0.3f, position.Y));
        var isInCourt = GetTerraceMask(position.X, position.Z) > 0.98f
            && Vector2.Distance(_templePosition, new(position.X, position.Z)) < 62;
        var isOnBridge = MathF.Abs(position.X - Centre.X) < 8 && MathF.Abs(position.Z - Centre.Y) < 24;
        if (isInCourt || isOnBridge)
            color = color.Mix(_stoneColors[(int)(random * 2.99f)], 0.45f + 0.4f * Noise.SmoothStep(0.4f, -0.2f, patchNoise));
        return color.Mix(_stoneColors[1], Noise.SmoothStep(0.86f, 0.72f, normal.Y)).Shade(0.96f + 0.08f * random);
    }

    internal override float WaterLevel => WaterHeight;

    protected override Mesh? BuildLiquidSurface(Ground ground) => ground.BuildLiquidSurface(WaterHeight, static (x, z) =>
        (_waterColor.Mix(0x7CC4B0, Noise.GetValue((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0.1f));

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddClouds(mesh, 14, 240, 0xFFFFFF, 12);
        AddPlain(mesh, 9, _grass);
        AddToHorizon(mesh, 24, 400, 300, 6, i =>
        {
            float radius = 90 + 60 * Noise.GetValue(i, 5), height = 40 + 90 * Noise.GetValue(i, 3);
            Rocks.AddMountain(mesh, i, radius, height, [0x5F8A58, 0x547D52, 0x6B945C], 0x7FA85C, 0.8f, 9);
        });
    }
}
