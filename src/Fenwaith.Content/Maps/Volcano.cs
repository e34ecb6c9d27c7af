namespace Fenwaith.Content;

/// <summary>
/// The volcano map: a river of lava separates two camps and flows around an island with a drill tower. There are three routes: a high dam
/// in the west, the island, and the low road past the cooling towers in the east. North and south mirror each other.
/// </summary>
[MapScene("Scene004_Volcano")]
public sealed partial class Volcano : MapDesign
{
    private static readonly Color _basalt = 0x57505C, _ash = 0x82767B, _cinder = 0x3D3843, _warm = 0x9A5440, _road = 0x988987;
    private static readonly Color[] _rock = [0x4B4552, 0x5A5260, 0x403A47], _cliff = [0x5A4C56, 0x4B424E, 0x66565C];
    private static readonly Color _lava = 0xFF8A2B, _hot = 0xFFD05A, _crust = 0x7E2F22;
    private static readonly Color _shell = 0xB9AEB2, _accent = 0xFFB938, _iron = 0x3A3640;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.55f, 0.5f, -0.5f),
        Sun = 0xFFC49A,
        SunPower = 0.95f,
        AmbientUp = 0xB9A6CC,
        AmbientDown = 0xE08A5A,
        AmbientPower = 0.62f,
        Horizon = 0xD9784A,
        Middle = 0x8A5560,
        Zenith = 0x3A3048,
        SunGlow = 0x5A2A16,
        FogReach = 680,
        Shadow = 0x1C1526,
        Dust = 0x7C7076,
        RimLight = 0.7f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(166, 74), new(346, 438)), (new(346, 74), new(166, 438))],
        [
            new(256, 232), new(256, 280), new(92, 256), new(424, 256), new(212, 170), new(212, 342), new(300, 170), new(300, 342),
            new(350, 146), new(350, 366), new(104, 150), new(104, 362), new(412, 150), new(412, 362), new(256, 104), new(256, 408),
        ])
    {
        Bases = (_base, new(_base.X, Ground.Size - _base.Y)),
        TeleportPads = [new(94, 256), new(318, 256), new(424, 256)],
        PadColor = 0x4A434E,
    };

    protected override Deposits Deposits { get; } = new()
    {
        Wind = new(-0.5f, 0.85f),
        Dust = 0x84787E,
        Depth = 1.3f,
        Things =
        [
            ("crag", _rock[0], _ash), ("cliff", _cliff[0], _ash), ("organ", _rock[1], _ash),
            ("plinth", _cliff[0], _ash),
            ("columns", _rock[1], _ash), ("cover", _cliff[1], _ash), ("wall", 0x7C7178, 0x9A8E95), ("cooler", null, _ash),
            ("dome", null, _ash), ("box", null, _ash), ("tank", null, _ash), ("tent", null, _ash), ("wreck", null, _ash),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x2C262A)],
        Grass = [0xA88C6C, 0x7C6660],
        GrassAmount = 0.3f,
    };

    protected override Specks? Specks => new(0xFFB45A, 0.95f, -1.1f);

    private const float LavaHeight = 2, RiverbedHeight = 1.2f, Level = 5.6f;

    /// <summary>Centre of the southern team's base.</summary>
    private static readonly Vector2 _base = new(256, 102);

    private static readonly Roads _roads = new(MapSymmetry.NorthAndSouth,
        new(9,
            new Vector3(60, Level, 104), new(112, Level, 80), new(176, Level, 84), new(256, Level, 102),
            new(336, Level, 84), new(400, Level, 80), new(452, Level, 104)),
        // The road up to the dam. Its sides are flat enough for vehicles that slide off to drive up again.
        new(12,
            new Vector3(142, Level, 82), new(118, 6, 126), new(92, 11, 186), new(98, 12, 222), new(94, 12, 256))
        { Bank = 18 },
        // The two roads to the island.
        new(13,
            new Vector3(184, Level, 86), new(196, Level, 130), new(214, Level, 166), new(208, 6.4f, 214), new(214, 7, 256))
        { Bank = 12 },
        new(13,
            new Vector3(326, Level, 86), new(318, Level, 124), new(298, Level, 166), new(304, 6.4f, 214), new(298, 7, 256))
        { Bank = 12 },
        // The low road past the cooling towers.
        new(12,
            new Vector3(376, Level, 82), new(414, Level, 132), new(412, 5, 176), new(426, 4.6f, 218), new(422, 4.6f, 256))
        { Bank = 15 },
        new(13, new Vector3(_base.X - 3, Level, _base.Y), new(_base.X + 3, Level, _base.Y)));

    /// <summary>
    /// Returns the distance in metres from the middle of the lava river, which flows from west to east and splits around the island.
    /// </summary>
    private static float River(float x, float z)
    {
        var apart = 62 * Noise.SmoothStep(124, 58, MathF.Abs(x - Middle.X) + 9 * MathF.Sin(DistanceToBorder(z) / 9));
        return MathF.Abs(MathF.Abs(z - Middle.Y - 6 * MathF.Sin(x / 19)) - apart)
            + 5 * Noise.Smooth(x / 22, DistanceToBorder(z) / 22, 54);
    }

    /// <summary>
    /// Returns 1 where the lava beside the roads to the island has cooled, so that vehicles can leave the road there, and 0 elsewhere.
    /// </summary>
    private static float FordMask(float x, float z) =>
        Noise.SmoothStep(32, 18, Vector2.Distance(new(MathF.Abs(x - Middle.X), z), new(76, 196)));

    /// <summary>Returns the height of a flat-topped hill in each half, which overlooks the island and the low road.</summary>
    private static float LookoutHeight(float x, float z) => 6.5f * Noise.SmoothStep(44, 17, Vector2.Distance(new(x, z), new(350, 146)));

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    protected override float Height(float x, float z)
    {
        var ownZ = DistanceToBorder(z);
        var (hills, ripples) = (1.1f * Noise.Layered(x / 58, z / 58, 51), 0.4f * Noise.Smooth(x / 13, z / 13, 52));
        var land = Level + hills + ripples + LookoutHeight(x, ownZ);
        var inRiver = Noise.SmoothStep(31, 10 + 3 * Noise.Smooth(x / 16, z / 16, 53), River(x, z));
        land = float.Lerp(land, RiverbedHeight, inRiver * (1 - FordMask(x, ownZ)));
        land = _roads.Level(land, x, z);
        return float.Lerp(land, 9, EdgeMask(x, z)) + BorderRise(x, z);
    }

    protected override Color GetGroundColor(Vector3 at, Vector3 n)
    {
        // a colour for the minimap, which shows only the ground; on the map, the lava hides it
        if (at.Y < LavaHeight) return _lava;
        var patch = Noise.Layered(at.X / 46, at.Z / 46, 61, 2);
        var c = _basalt.Mix(_ash, Noise.SmoothStep(0.08f, 0.4f, patch)).Mix(_cinder, Noise.SmoothStep(-0.08f, -0.4f, patch));
        c = c.Mix(_road, 0.75f * _roads.GetWear(at.X, at.Z));
        c = c.Mix(_rock[0], Noise.SmoothStep(0.9f, 0.78f, n.Y));
        // light of the lava on the banks of the river
        c = c.Mix(_warm, 0.85f * Noise.SmoothStep(LavaHeight + 3, LavaHeight + 0.3f, at.Y));
        return c.Shade(0.95f + 0.1f * Noise.At((int)at.X, (int)at.Z, 2));
    }

    internal override float LavaLevel => LavaHeight;
    internal override float BackdropHaze => 0.42f; // little haze, because the burning mountains have to stand out

    protected override Mesh? BuildLiquidSurface(Ground ground) => ground.BuildLiquidSurface(LavaHeight, (x, z) =>
    {
        var flow = Noise.Layered(x / 13, z / 13, 71, 2) + 0.4f * (Noise.At((int)(x * 2), (int)(z * 2), 7) - 0.5f);
        return flow < -0.3f ? (_crust, 0.55f) : (_lava.Mix(_hot, Noise.SmoothStep(0, 0.6f, flow)), 0.9f);
    });

    protected override void AddBackdrop(MeshBuilder m)
    {
        AddPlain(m, 8, _basalt);
        AddToHorizon(m, 18, 430, 320, 6, i =>
        {
            float radius = 90 + 60 * Noise.At(i, 5), height = 50 + 90 * Noise.At(i, 3) * Noise.At(i, 4);
            Rocks.Mountain(m, i, radius, height, _rock, _ash, 0.85f, 9);
        });
        // Both teams see a burning mountain: a large one in the north, a broken one in the south.
        var north = Matrix4x4.CreateScale(1.12f) * Matrix4x4.CreateTranslation(40, 0, 760);
        var south = Matrix4x4.CreateScale(0.9f, 0.72f, 0.9f) * Matrix4x4.CreateRotationY(MathF.PI);
        m.At(north, () => Crater(m, 1));
        m.At(south * Matrix4x4.CreateTranslation(50, 0, -700), () => Crater(m, 2));
    }

    /// <summary>Adds a mountain with a burning crater, streams of lava down its flank and a plume of smoke.</summary>
    private static void Crater(MeshBuilder m, int seed)
    {
        const int sides = 26;
        float[] heights = [0, 50, 105, 160, 188], radii = [400, 250, 150, 84, 58];
        for (var k = 0; k + 1 < heights.Length; k++)
        {
            var (low, high) = (Ring(heights[k], radii[k], k), Ring(heights[k + 1], radii[k + 1], k + 1));
            for (var i = 0; i < sides; i++)
            {
                var isStream = i is 12 or 16 && k > 0 || i == 14 && k > 1;
                m.Use(isStream ? _lava : _rock[(i + k) % 3], 1);
                m.Glow = isStream ? 0.8f : 0;
                m.Quad(low[(i + 1) % sides], low[i], high[i], high[(i + 1) % sides]);
            }
        }
        m.UseGlow(_hot, 0.9f);
        var rim = Ring(185, 56, 4);
        for (var i = 1; i + 1 < sides; i++) m.Triangle(rim[0], rim[i + 1], rim[i]);
        Plume(m);

        Vector3[] Ring(float y, float radius, int ring) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sides);
            var r = radius * (0.9f + 0.2f * Noise.At(i, ring, seed - 1));
            return new Vector3(sine * r, y, cosine * r);
        })];
    }

    /// <summary>Adds dark smoke that is lit from below by the crater.</summary>
    private static void Plume(MeshBuilder m)
    {
        const int puffs = 13;
        for (var i = 0; i < puffs; i++)
        {
            var (t, start) = (i / (puffs - 1f), m.Vertices.Count);
            var at = new Vector3(16 + t * t * 250 + 22 * MathF.Sin(i * 2), 205 + t * 250, 24 * MathF.Cos(i * 3));
            var size = 44 + 95 * t * (1.3f - t);
            m.Use(((Color)0x1A1218).Mix(0x3A2C3C, t), 1);
            m.Ball(at, new(size, size * 0.8f, size), 1,
                way => 0.86f + 0.28f * Noise.At((int)(way.X * 9), (int)(way.Y * 9), i));
            m.Repaint(start, corner => corner.Normal.Y < -0.2f
                ? ((Color)0xB8502A).Mix(0x140E14, MathF.Min(1, t * 2.5f)) : null);
        }
    }
}
