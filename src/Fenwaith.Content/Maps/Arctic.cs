namespace Fenwaith.Content;

/// <summary>
/// The arctic map: a research station destroyed by the ice. West and east mirror each other. There are three routes: a shelf of ice along
/// the foot of a cliff in the north, open ground between the buildings in the middle, and a frozen river for fast vehicles in the south.
/// </summary>
[MapScene("Scene003_Arctic")]
public sealed partial class Arctic : MapDesign
{
    private static readonly Color _snow = 0xF1F5FA, _snowDrift = 0xD6E4F2, _packedSnow = 0xBFD3E8, _trackColor = 0xA4B9D0;
    private static readonly Color[] _iceColors = [0x8CC9DC, 0xA9DBE8, 0x74B4CE], _rockColors = [0x66768C, 0x768799, 0x5B6A80];
    private static readonly Color _buildingColor = 0xF3F1EC, _accentColor = 0xF0763A;

    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.78f, 0.5f, -0.2f),
        Sun = 0xFFECD2,
        SunPower = 1.2f,
        SkyAmbientColor = 0xA6C4F2,
        GroundAmbientColor = 0xB4CBEA,
        AmbientPower = 0.5f,
        HorizonColor = 0xF0EEF0,
        LowSkyColor = 0xB8D7EE,
        ZenithColor = 0x4C8ECB,
        SunGlowColor = 0x5A3F28,
        FogReach = 460,
        ShadowColor = 0x5478B4,
        DustColor = 0xF4F8FC,
        RimLightPower = 0.5f,
    };

    public override BattlePositions BattlePositions { get; } = new(
        [(new(68, 206), new(444, 206)), (new(68, 318), new(444, 318))],
        [
            new(256, 256), new(120, 262), new(392, 262), // checkpoints for bots: a few are enough, because most routes cross the centre
            new(256, 364), new(190, 364), new(322, 364), new(146, 356), new(366, 356),
            new(256, 92), new(206, 120), new(306, 120), new(140, 130), new(372, 130),
        ])
    {
        Flags = (_flagPosition, new(Ground.Size - _flagPosition.X, _flagPosition.Y)),
        TeleportPads = [new(110, 84), new(402, 84), new(256, 348)],
        PadColor = 0x8FA6B8,
    };

    protected override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.5f, -0.85f),
        DriftColor = _snow,
        DriftHeightFactor = 1.4f,
        Props =
        [
            ("ice cliff", _iceColors[1], _iceColors[1].Mix(_snow, 0.6f)), ("peak", _rockColors[0], _rockColors[0].Mix(_snow, 0.6f)),
            ("cover", _rockColors[1], _rockColors[1].Mix(_snow, 0.6f)), ("snow", 0xDCE8F2, _snow),
            ("hall", null, _snow), ("dome", null, _snow), ("box", null, _snow), ("tank", null, _snow), ("tent", null, _snow),
        ],
        GrassColors = [0xB9B48F, 0x8FA394],
        GrassAmount = 0.25f,
    };

    protected override AirParticles? Particles => new(0xFFFFFF, 0.8f, 1.4f);

    /// <summary>Height of the river's ice in metres.</summary>
    private const float IceHeight = 2.2f;

    /// <summary>Average height of the land beside the river, in metres.</summary>
    private const float ShoreHeight = 5.5f;

    /// <summary>Metres by which the ice shelf rises above the land.</summary>
    private const float ShelfHeight = 7;

    /// <summary>Metres by which the small hill in each half rises above the land.</summary>
    private const float MoundHeight = 4.5f;

    private static readonly Vector2 _flagPosition = new(122, 262), _moundPosition = new(176, 192);

    protected override float IceLevel => IceHeight;

    /// <summary>Worn tracks in the western half of the map: through the middle, up to the shelf, and down to the river.</summary>
    private static readonly RoadNetwork _tracks = new(MapSymmetry.WestAndEast,
        new(6, new Vector2(56, 206), _flagPosition, new(188, 242), new(214, 238), new(256, 256)),
        new(6, new Vector2(56, 318), _flagPosition),
        new(6, new Vector2(60, 324), new(112, 362), new(170, 366), new(256, 362)),
        new(6, new Vector2(60, 204), new(98, 152), new(146, 132), new(206, 106), new(256, 94)),
        new(6, new Vector2(256, 256), new(256, 364)));

    /// <summary>Centres and radii of the wooded areas in the western half of the map.</summary>
    private static readonly (Vector2 Position, float Radius)[] _woods =
    [
        (new(132, 196), 17), (new(150, 316), 17), (new(56, 262), 12), (new(206, 204), 9), (new(44, 120), 20), (new(150, 64), 24),
        (new(206, 52), 20), (new(92, 46), 22), (new(256, 50), 14), (new(58, 394), 24), (new(116, 410), 24), (new(204, 302), 8),
    ];

    public override MapSymmetry Symmetry => MapSymmetry.WestAndEast;

    private static float GetWoodMask(float x, float z)
    {
        var position = new Vector2(GetDistanceToBorder(x), z);
        return _woods.Max(wood => Noise.SmoothStep(wood.Radius, wood.Radius * 0.75f, Vector2.Distance(wood.Position, position)));
    }

    /// <summary>Returns 1 on the frozen river, and 0 beyond its banks. In the middle of the map, the river widens to a lake.</summary>
    private static float GetRiverMask(float x, float z)
    {
        float lakeMask = Noise.SmoothStep(90, 20, MathF.Abs(x - Centre.X)),
            centreZ = 132 - 12 * lakeMask + 7 * MathF.Sin(GetDistanceToBorder(x) / 24);
        return Noise.SmoothStep(30 + 20 * lakeMask, 15 + 18 * lakeMask, MathF.Abs(z - centreZ));
    }

    /// <summary>
    /// Returns 1 on the ice shelf, and 0 beside it. The shelf has a steep edge towards the middle of the map, and ramps at both ends and in
    /// front of the cliff.
    /// </summary>
    private static float GetShelfMask(float x, float z)
    {
        var edge = MathF.Abs(x - Centre.X) <= 16 ? 284 : 323.9f;
        return Noise.SmoothStep(104, 152, GetDistanceToBorder(x)) * Noise.SmoothStep(edge, 328.1f, z);
    }

    protected override float GetHeight(float x, float z)
    {
        var (position, mirroredPosition) = (new Vector2(x, z), new Vector2(GetDistanceToBorder(x), z));
        var hills = 3 * Noise.FractalNoise(x / 66, z / 66, 31) + 0.35f * Noise.GradientNoise(x / 14, z / 14, 32);
        var hilliness =
            Noise.SmoothStep(18, 60, MathF.Min(Vector2.Distance(_flagPosition, mirroredPosition), Vector2.Distance(Centre, position)));
        var moundRise = MoundHeight * Noise.SmoothStep(34, 12, Vector2.Distance(_moundPosition, mirroredPosition));
        var height = ShoreHeight + hills * (0.1f + 0.9f * hilliness) + ShelfHeight * GetShelfMask(x, z) + moundRise;
        return float.Lerp(float.Lerp(height, IceHeight - 1, GetRiverMask(x, z)), 9, GetEdgeMask(x, z)) + GetBorderRise(x, z);
    }

    protected override Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        float patchNoise = Noise.FractalNoise(position.X / 34, position.Z / 34, 41, 2),
            random = Noise.GetValue((int)position.X, (int)position.Z, 2);
        if (position.Y < IceHeight) return _iceColors[1];
        var color = _snow.Mix(_snowDrift, Noise.SmoothStep(-0.2f, 0.5f, patchNoise))
            .Mix(_packedSnow, Noise.SmoothStep(0.35f, 0.8f, patchNoise));
        color = color.Mix(_trackColor, 0.7f * _tracks.GetWear(position.X, position.Z))
            .Mix(0xB4D2E4, Noise.SmoothStep(IceHeight + 1.4f, IceHeight, position.Y));
        return color.Mix(_iceColors[(int)(random * 2.99f)], Noise.SmoothStep(0.9f, 0.78f, normal.Y)).Shade(0.985f + 0.03f * random);
    }

    protected override Mesh? BuildLiquidSurface(Ground ground) => ground.BuildLiquidSurface(IceHeight, (x, z) =>
    {
        var crack = MathF.Abs(Noise.GradientNoise(x / 19, z / 11, 35));
        var iceColor = ((Color)0x9FD2E2).Mix(0xCBE8F0, Noise.GetValue((int)(x / 4), (int)(z / 4), 6) * 0.6f);
        return (iceColor.Mix(_snow, 0.8f * Noise.SmoothStep(0.09f, 0.03f, crack)), 0);
    });

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddClouds(mesh, 10, 300, 0xFFFFFF, 9);
        AddPlain(mesh, 9, _snowDrift);
        AddToHorizon(mesh, 22, 430, 420, 6, i =>
        {
            float radius = 100 + 70 * Noise.GetValue(i, 5), height = 80 + 150 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            Rocks.AddMountain(mesh, i, radius, height, _rockColors, _snow, 0.6f, 9);
        });
    }
}
