namespace Fenwaith.Content;

/// <summary>
/// The jungle map: temple ruins of grey-gold stone among saturated green, in warm, hazy light. South and north mirror each other at the
/// river. There are three routes: a narrow path under an aqueduct in the west, a road over a bridge in the middle, and a ford in the woods
/// in the east.
/// </summary>
[MapScene("Scene002_Aztecs")]
public sealed partial class Aztecs : MapDesign
{
    private static readonly Color _moss = 0x8AA257, _grass = 0x6F9150, _soil = 0xB08A55, _path = 0xD2B98A, _shade = 0x52763F;
    private static readonly Color[] _stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _leaf = 0x4F8A4A, _young = 0x8DB552, _water = 0x4FA59A, _bloom = 0xE58A4E;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.62f, 0.7f, -0.3f),
        Sun = 0xFFF0C2,
        SunPower = 0.95f,
        AmbientUp = 0xB4D4C8,
        AmbientDown = 0x8F9A5E,
        AmbientPower = 0.5f,
        Horizon = 0xE9EFCB,
        Middle = 0xB5DAD0,
        Zenith = 0x4B9DB4,
        SunGlow = 0x5A5020,
        FogReach = 430,
        Shadow = 0x1E3A32,
        Dust = 0xCDBB8E,
        RimLight = 0.4f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(190, 66), new(190, 446)), (new(322, 66), new(322, 446))],
        [
            new(256, 256), new(256, 200), new(256, 312), new(190, 220), new(190, 292), new(62, 190), new(62, 322), new(62, 256),
            new(412, 256), new(400, 190), new(400, 322), new(336, 172), new(336, 340), new(256, 110), new(256, 402),
        ])
    {
        Flags = (_flag, new(_flag.X, Ground.Size - _flag.Y)),
        TeleportPads = [new(106, 256), new(446, 160), new(446, 352)],
        PadColor = 0xAFA07F,
    };

    protected override Deposits Deposits { get; } = new()
    {
        Wind = new(-0.8f, 0.6f),
        Dust = 0xB39E64,
        Things =
        [
            ("temple", _stone[1], _moss), ("road shrine", _stone[1], _moss), ("shrine", _stone[1], _moss),
            ("sanctum", _stone[1], _moss),
            ("store", _stone[0], _moss), ("pylon", _stone[0], _stone[2]), ("town wall", _stone[0], _stone[2]),
            ("wall", _stone[1], _moss),
            ("pier", _stone[1], _moss), ("river rock", _stone[1], _moss), ("head", null, _moss), ("cliff", 0x7F866E, _moss),
        ],
        Grass = [_young, 0x6E9A44, _leaf],
        GrassAmount = 0.75f,
    };

    /// <summary>Height of the water in metres.</summary>
    private const float Water = 2.4f;

    /// <summary>Average height of the land beside the river, in metres.</summary>
    private const float ShoreHeight = 5;

    /// <summary>Metres by which the temple's terrace rises above the land.</summary>
    private const float TerraceHeight = 6.5f;

    /// <summary>Metres by which the bridge rises above the land.</summary>
    private const float BridgeHeight = 2.4f;

    /// <summary>Metres by which the small hill in each half rises above the land.</summary>
    private const float MoundHeight = 5;

    /// <summary>Greatest depth of the water in metres. Even the smallest vehicles stick out of it.</summary>
    private const float MaxWaterDepth = 0.9f;

    /// <summary>Z coordinate of the wall of the old town.</summary>
    private const float TownWallZ = 94;

    /// <summary>X coordinate of the aqueduct.</summary>
    private const float AqueductX = 80;

    private static readonly Vector2 _temple = new(150, Middle.Y), _mound = new(336, 172), _flag = new(256, 112);

    /// <summary>
    /// Worn paths of the southern half: to the bridge, under the aqueduct, up to the temple, and through the woods to the ford.
    /// </summary>
    private static readonly Roads _paths = new(MapSymmetry.NorthAndSouth,
        new(6.5f, new Vector2(190, 50), new(190, 98), _flag, new(256, 190), new(256, 256)),
        new(6.5f, new Vector2(322, 50), new(322, 98), _flag),
        new(6.5f, new Vector2(190, 64), new(110, 88), new(64, 150), new(62, 256)),
        new(6.5f, new Vector2(322, 64), new(400, 92), new(424, 160), new(412, 256)),
        new(6.5f, new Vector2(190, 98), new(190, 160), new(188, 230)),
        new(6.5f, new Vector2(190, 140), new(150, 160), new(150, 222)),
        new(6.5f, new Vector2(262, 160), new(336, 172), new(416, 180)));

    /// <summary>Woods of the southern half. They separate the routes and hide the players on them.</summary>
    private static readonly (Vector2 At, float Radius)[] _woods =
    [
        (new(112, 138), 24), (new(144, 122), 15), (new(34, 100), 22), (new(98, 46), 20), (new(256, 50), 18), (new(288, 208), 7),
        (new(226, 196), 7), (new(230, 146), 6), (new(224, 176), 9), (new(292, 136), 12), (new(330, 212), 10),
        (new(372, 132), 20), (new(376, 212), 16), (new(458, 214), 24), (new(466, 128), 26), (new(410, 44), 22), (new(30, 196), 16),
    ];

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    private static float WoodMask(float x, float z)
    {
        var (here, most) = (new Vector2(x, DistanceToBorder(z)), Noise.SmoothStep(206, 214, DistanceFromMiddle(x, z)));
        foreach (var (at, radius) in _woods) // called for every triangle of the ground, so it avoids square roots
        {
            var away = Vector2.DistanceSquared(at, here);
            if (away < radius * radius)
                most = MathF.Max(most, Noise.SmoothStep(radius, radius * 0.75f, MathF.Sqrt(away)));
        }
        return most;
    }

    /// <summary>
    /// Returns 1 in the middle of the riverbed, and 0 beside it. The river begins under the temple, and widens to a ford in the east.
    /// </summary>
    private static float River(float x, float z)
    {
        var ford = Noise.SmoothStep(74, 20, MathF.Abs(x - 412));
        var middle = Middle.Y + 5 * MathF.Sin((x - Middle.X) / 30) * Noise.SmoothStep(270, 320, x);
        var across = Noise.SmoothStep(16 + 14 * ford, 5 + 12 * ford, MathF.Abs(z - middle));
        return across * Noise.SmoothStep(204, 208, x) * Noise.SmoothStep(482, 462, x) * (1 - 0.13f * ford);
    }

    /// <summary>
    /// Returns 1 on the temple's terrace, and 0 beside it. The terrace has steep sides in the east and west, and ramps towards the starting
    /// points.
    /// </summary>
    private static float TerraceMask(float x, float z) =>
        Noise.SmoothStep(91.9f, 96.1f, x) * Noise.SmoothStep(208.1f, 203.9f, x) * Noise.SmoothStep(88, 58, MathF.Abs(z - Middle.Y));

    protected override float Height(float x, float z)
    {
        var hills = 2.4f * Noise.Layered(x / 60, z / 60, 81) + 0.3f * Noise.Smooth(x / 12, z / 12, 82);
        var own = new Vector2(x, DistanceToBorder(z));
        var fromAqueduct = MathF.Abs(x - AqueductX) + MathF.Max(0, MathF.Abs(z - Middle.Y) - 90);
        var fromStone = MathF.Min(MathF.Abs(own.Y - TownWallZ),
            MathF.Min(Vector2.Distance(_flag, own), fromAqueduct));
        var calm = Noise.SmoothStep(16, 40, fromStone); // the land is flat around buildings
        var mound = MoundHeight * Noise.SmoothStep(36, 12, Vector2.Distance(_mound, own));
        var land = ShoreHeight + hills * (0.12f + 0.88f * calm) + TerraceHeight * TerraceMask(x, z) + mound;
        land = MathF.Max(land - 3.9f * River(x, z), Water - MaxWaterDepth);
        if (MathF.Abs(x - Middle.X) <= 8)
            land = float.Lerp(land, ShoreHeight + BridgeHeight, Noise.SmoothStep(42, 12, MathF.Abs(z - Middle.Y)));
        return float.Lerp(land, 9, EdgeMask(x, z)) + BorderRise(x, z);
    }

    protected override Color GetGroundColor(Vector3 at, Vector3 n)
    {
        if (at.Y < Water - 0.6f) return _water;
        float patch = Noise.Layered(at.X / 26, at.Z / 26, 83, 2),
            chance = Noise.At((int)at.X, (int)at.Z, 2);
        var c = _grass.Mix(_moss, Noise.SmoothStep(-0.3f, 0.5f, patch))
            .Mix(_shade, 0.75f * WoodMask(at.X, at.Z));
        c = c.Mix(_path, 0.85f * _paths.GetWear(at.X, at.Z));
        c = c.Mix(_soil.Mix(_path, 0.6f), Noise.SmoothStep(Water + 1.5f, Water + 0.3f, at.Y));
        var isCourt = TerraceMask(at.X, at.Z) > 0.98f && Vector2.Distance(_temple, new(at.X, at.Z)) < 62;
        var isBridge = MathF.Abs(at.X - Middle.X) < 8 && MathF.Abs(at.Z - Middle.Y) < 24;
        if (isCourt || isBridge)
            c = c.Mix(_stone[(int)(chance * 2.99f)], 0.45f + 0.4f * Noise.SmoothStep(0.4f, -0.2f, patch));
        return c.Mix(_stone[1], Noise.SmoothStep(0.86f, 0.72f, n.Y)).Shade(0.96f + 0.08f * chance);
    }

    internal override float WaterLevel => Water;

    protected override Mesh? BuildLiquidSurface(Ground ground) => ground.BuildLiquidSurface(Water, static (x, z) =>
        (_water.Mix(0x7CC4B0, Noise.At((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0.1f));

    protected override void AddBackdrop(MeshBuilder m)
    {
        AddClouds(m, 14, 240, 0xFFFFFF, 12);
        AddPlain(m, 9, _grass);
        AddToHorizon(m, 24, 400, 300, 6, i =>
        {
            float radius = 90 + 60 * Noise.At(i, 5), height = 40 + 90 * Noise.At(i, 3);
            Rocks.Mountain(m, i, radius, height, [0x5F8A58, 0x547D52, 0x6B945C], 0x7FA85C, 0.8f, 9);
        });
    }
}
