namespace Fenwaith.Content;

/// <summary>
/// The volcano map: a river of lava separates two camps and flows around an island with a drill tower. There are three routes: a high dam
/// in the west, the island, and the low road past the cooling towers in the east. North and south mirror each other.
/// </summary>
[MapScene("Scene004_Volcano")]
public sealed partial class Volcano : MapDesign
{
    private static readonly Color _basalt = 0x57505C, _ash = 0x82767B, _cinder = 0x3D3843, _warmRock = 0x9A5440, _roadColor = 0x988987;
    private static readonly Color[] _rockColors = [0x4B4552, 0x5A5260, 0x403A47], _cliffColors = [0x5A4C56, 0x4B424E, 0x66565C];
    private static readonly Color _lavaColor = 0xFF8A2B, _hotLava = 0xFFD05A, _lavaCrust = 0x7E2F22;
    private static readonly Color _buildingColor = 0xB9AEB2, _accentColor = 0xFFB938, _ironColor = 0x3A3640;

    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.55f, 0.5f, -0.5f),
        Sun = 0xFFC49A,
        SunPower = 0.95f,
        SkyAmbientColor = 0xB9A6CC,
        GroundAmbientColor = 0xE08A5A,
        AmbientPower = 0.62f,
        HorizonColor = 0xD9784A,
        LowSkyColor = 0x8A5560,
        ZenithColor = 0x3A3048,
        SunGlowColor = 0x5A2A16,
        FogReach = 680,
        ShadowColor = 0x1C1526,
        DustColor = 0x7C7076,
        RimLightPower = 0.7f,
    };

    public override BattlePositions BattlePositions { get; } = new(
        [(new(166, 74), new(346, 438)), (new(346, 74), new(166, 438))],
        [
            new(256, 232), new(256, 280), new(92, 256), new(424, 256), new(212, 170), new(212, 342), new(300, 170), new(300, 342),
            new(350, 146), new(350, 366), new(104, 150), new(104, 362), new(412, 150), new(412, 362), new(256, 104), new(256, 408),
        ])
    {
        Bases = (_basePosition, new(_basePosition.X, Ground.Size - _basePosition.Y)),
        TeleportPads = [new(94, 256), new(318, 256), new(424, 256)],
        PadColor = 0x4A434E,
    };

    protected override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.5f, 0.85f),
        DriftColor = 0x84787E,
        DriftHeightFactor = 1.3f,
        Props =
        [
            ("crag", _rockColors[0], _ash), ("cliff", _cliffColors[0], _ash), ("organ", _rockColors[1], _ash),
            ("plinth", _cliffColors[0], _ash),
            ("columns", _rockColors[1], _ash), ("cover", _cliffColors[1], _ash), ("wall", 0x7C7178, 0x9A8E95), ("cooler", null, _ash),
            ("dome", null, _ash), ("box", null, _ash), ("tank", null, _ash), ("tent", null, _ash), ("wreck", null, _ash),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x2C262A)],
        GrassColors = [0xA88C6C, 0x7C6660],
        GrassAmount = 0.3f,
    };

    protected override AirParticles? Particles => new(0xFFB45A, 0.95f, -1.1f);

    private const float LavaHeight = 2, RiverbedHeight = 1.2f, LandHeight = 5.6f;

    /// <summary>Centre of the southern team's base.</summary>
    private static readonly Vector2 _basePosition = new(256, 102);

    private static readonly RoadNetwork _roads = new(MapSymmetry.NorthAndSouth,
        new(9,
            new Vector3(60, LandHeight, 104), new(112, LandHeight, 80), new(176, LandHeight, 84), new(256, LandHeight, 102),
            new(336, LandHeight, 84), new(400, LandHeight, 80), new(452, LandHeight, 104)),
        // The road up to the dam. Its sides are flat enough for vehicles that slide off to drive up again.
        new(12,
            new Vector3(142, LandHeight, 82), new(118, 6, 126), new(92, 11, 186), new(98, 12, 222), new(94, 12, 256))
        { BankWidth = 18 },
        // The two roads to the island.
        new(13,
            new Vector3(184, LandHeight, 86), new(196, LandHeight, 130), new(214, LandHeight, 166), new(208, 6.4f, 214), new(214, 7, 256))
        { BankWidth = 12 },
        new(13,
            new Vector3(326, LandHeight, 86), new(318, LandHeight, 124), new(298, LandHeight, 166), new(304, 6.4f, 214), new(298, 7, 256))
        { BankWidth = 12 },
        // The low road past the cooling towers.
        new(12,
            new Vector3(376, LandHeight, 82), new(414, LandHeight, 132), new(412, 5, 176), new(426, 4.6f, 218), new(422, 4.6f, 256))
        { BankWidth = 15 },
        new(13, new Vector3(_basePosition.X - 3, LandHeight, _basePosition.Y), new(_basePosition.X + 3, LandHeight, _basePosition.Y)));

    /// <summary>
    /// Returns the distance in metres from the middle of the lava river, which flows from west to east and splits around the island.
    /// </summary>
    private static float GetRiverDistance(float x, float z)
    {
        var branchOffset = 62 * Noise.SmoothStep(124, 58, MathF.Abs(x - Centre.X) + 9 * MathF.Sin(GetDistanceToBorder(z) / 9));
        return MathF.Abs(MathF.Abs(z - Centre.Y - 6 * MathF.Sin(x / 19)) - branchOffset)
            + 5 * Noise.GradientNoise(x / 22, GetDistanceToBorder(z) / 22, 54);
    }

    /// <summary>
    /// Returns 1 where the lava beside the roads to the island has cooled, so that vehicles can leave the road there, and 0 elsewhere.
    /// </summary>
    private static float GetFordMask(float x, float z) =>
        Noise.SmoothStep(32, 18, Vector2.Distance(new(MathF.Abs(x - Centre.X), z), new(76, 196)));

    /// <summary>Returns the height of a flat-topped hill in each half, which overlooks the island and the low road.</summary>
    private static float GetLookoutHeight(float x, float z) => 6.5f * Noise.SmoothStep(44, 17, Vector2.Distance(new(x, z), new(350, 146)));

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    protected override float GetHeight(float x, float z)
    {
        var mirroredZ = GetDistanceToBorder(z);
        var (hills, ripples) = (1.1f * Noise.FractalNoise(x / 58, z / 58, 51), 0.4f * Noise.GradientNoise(x / 13, z / 13, 52));
        var height = LandHeight + hills + ripples + GetLookoutHeight(x, mirroredZ);
        var riverMask = Noise.SmoothStep(31, 10 + 3 * Noise.GradientNoise(x / 16, z / 16, 53), GetRiverDistance(x, z));
        height = float.Lerp(height, RiverbedHeight, riverMask * (1 - GetFordMask(x, mirroredZ)));
        height = _roads.GetLevelledHeight(height, x, z);
        return float.Lerp(height, 9, GetEdgeMask(x, z)) + GetBorderRise(x, z);
    }

    protected override Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        // only the minimap shows this colour; on the map itself, the ground here is covered by lava
        if (position.Y < LavaHeight) return _lavaColor;
        var patchNoise = Noise.FractalNoise(position.X / 46, position.Z / 46, 61, 2);
        var color = _basalt.Mix(_ash, Noise.SmoothStep(0.08f, 0.4f, patchNoise)).Mix(_cinder, Noise.SmoothStep(-0.08f, -0.4f, patchNoise));
        color = color.Mix(_roadColor, 0.75f * _roads.GetWear(position.X, position.Z));
        color = color.Mix(_rockColors[0], Noise.SmoothStep(0.9f, 0.78f, normal.Y));
        // light of the lava on the banks of the river
        color = color.Mix(_warmRock, 0.85f * Noise.SmoothStep(LavaHeight + 3, LavaHeight + 0.3f, position.Y));
        return color.Shade(0.95f + 0.1f * Noise.GetValue((int)position.X, (int)position.Z, 2));
    }

    internal override float LavaLevel => LavaHeight;
    internal override float BackdropHaze => 0.42f; // little haze, because the burning mountains have to stand out

    protected override Mesh? BuildLiquidSurface(Ground ground) => ground.BuildLiquidSurface(LavaHeight, (x, z) =>
    {
        var flowNoise = Noise.FractalNoise(x / 13, z / 13, 71, 2) + 0.4f * (Noise.GetValue((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        return flowNoise < -0.3f ? (_lavaCrust, 0.55f) : (_lavaColor.Mix(_hotLava, Noise.SmoothStep(0, 0.6f, flowNoise)), 0.9f);
    });

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddPlain(mesh, 8, _basalt);
        AddToHorizon(mesh, 18, 430, 320, 6, i =>
        {
            float radius = 90 + 60 * Noise.GetValue(i, 5), height = 50 + 90 * Noise.GetValue(i, 3) * Noise.GetValue(i, 4);
            Rocks.AddMountain(mesh, i, radius, height, _rockColors, _ash, 0.85f, 9);
        });
        // Both teams see a burning mountain: a large one in the north, a broken one in the south.
        var northTransform = Matrix4x4.CreateScale(1.12f) * Matrix4x4.CreateTranslation(40, 0, 760);
        var southTransform = Matrix4x4.CreateScale(0.9f, 0.72f, 0.9f) * Matrix4x4.CreateRotationY(MathF.PI);
        mesh.WithTransform(northTransform, () => AddCrater(mesh, 1));
        mesh.WithTransform(southTransform * Matrix4x4.CreateTranslation(50, 0, -700), () => AddCrater(mesh, 2));
    }

    /// <summary>Adds a mountain with a burning crater, streams of lava down its flank and a plume of smoke.</summary>
    private static void AddCrater(MeshBuilder mesh, int seed)
    {
        const int sideCount = 26;
        float[] heights = [0, 50, 105, 160, 188], radii = [400, 250, 150, 84, 58];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (lowerRing, upperRing) = (CreateRing(heights[k], radii[k], k), CreateRing(heights[k + 1], radii[k + 1], k + 1));
            for (var i = 0; i < sideCount; i++)
            {
                var isStream = i is 12 or 16 && k > 0 || i == 14 && k > 1;
                mesh.UsePaint(isStream ? _lavaColor : _rockColors[(i + k) % 3], 1);
                mesh.Glow = isStream ? 0.8f : 0;
                mesh.AddQuad(lowerRing[(i + 1) % sideCount], lowerRing[i], upperRing[i], upperRing[(i + 1) % sideCount]);
            }
        }
        mesh.UseGlow(_hotLava, 0.9f);
        var rimRing = CreateRing(185, 56, 4);
        for (var i = 1; i + 1 < sideCount; i++) mesh.AddTriangle(rimRing[0], rimRing[i + 1], rimRing[i]);
        AddPlume(mesh);

        Vector3[] CreateRing(float y, float radius, int ringIndex) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sideCount);
            var pointRadius = radius * (0.9f + 0.2f * Noise.GetValue(i, ringIndex, seed - 1));
            return new Vector3(sin * pointRadius, y, cos * pointRadius);
        })];
    }

    /// <summary>Adds dark smoke that is lit from below by the crater.</summary>
    private static void AddPlume(MeshBuilder mesh)
    {
        const int puffCount = 13;
        for (var i = 0; i < puffCount; i++)
        {
            var (progress, firstVertex) = (i / (puffCount - 1f), mesh.Vertices.Count);
            var position = new Vector3(16 + progress * progress * 250 + 22 * MathF.Sin(i * 2), 205 + progress * 250, 24 * MathF.Cos(i * 3));
            var size = 44 + 95 * progress * (1.3f - progress);
            mesh.UsePaint(((Color)0x1A1218).Mix(0x3A2C3C, progress), 1);
            mesh.AddBall(position, new(size, size * 0.8f, size), 1,
                direction => 0.86f + 0.28f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), i));
            mesh.Repaint(firstVertex, vertex => vertex.Normal.Y < -0.2f
                ? ((Color)0xB8502A).Mix(0x140E14, MathF.Min(1, progress * 2.5f)) : null);
        }
    }
}
