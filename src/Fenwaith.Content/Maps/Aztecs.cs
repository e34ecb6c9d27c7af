namespace Fenwaith.Content;

/// <summary>
/// Temple ruins in a jungle: warm light through haze, grey-gold stone against saturated green. Both sides see the same land, mirrored
/// at the river. In the west a narrow way leads under an aqueduct, in the middle a road over the bridge, in the east a ford through the woods.
/// </summary>
[LandOf("Scene002_Aztecs")]
public sealed class Aztecs : Land
{
    private static readonly Color _moss = 0x8AA257, _grass = 0x6F9150, _soil = 0xB08A55, _path = 0xD2B98A, _shade = 0x52763F;
    private static readonly Color[] _stone = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _leaf = 0x4F8A4A, _young = 0x8DB552, _water = 0x4FA59A;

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
        Rim = 0.4f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(190, 66), new(190, 446)), (new(322, 66), new(322, 446))],
        [
            new(256, 256), new(256, 200), new(256, 312), new(190, 220), new(190, 292), new(62, 190), new(62, 322), new(62, 256), new(412, 256),
            new(400, 190), new(400, 322), new(336, 172), new(336, 340), new(256, 110), new(256, 402),
        ])
    {
        Flags = (_flag, new(_flag.X, Ground.Size - _flag.Y)),
        Pads = [new(106, 256), new(446, 160), new(446, 352)],
        PadColor = 0xAFA07F,
    };

    /// <summary>Heights of the water, of the land around it, and of what people have built on that.</summary>
    private const float Water = 2.4f, Shore = 5, Terrace = 6.5f, Bridge = 2.4f, Mound = 5;

    /// <summary>Metres of water from which the smallest vehicles still look out.</summary>
    private const float Deepest = 0.9f;

    /// <summary>Where the town's wall and the aqueduct run.</summary>
    private const float Gates = 94, Aqueduct = 80;

    private static readonly Vector2 _temple = new(150, Middle.Y), _mound = new(336, 172), _flag = new(256, 112);

    /// <summary>Worn paths of the southern half: to the bridge, under the aqueduct, up to the temple, and through the woods to the ford.</summary>
    private static readonly Roads _paths = new(Halves.NorthAndSouth,
        new(6.5f, new Vector2(190, 50), new(190, 98), _flag, new(256, 190), new(256, 256)),
        new(6.5f, new Vector2(322, 50), new(322, 98), _flag),
        new(6.5f, new Vector2(190, 64), new(110, 88), new(64, 150), new(62, 256)),
        new(6.5f, new Vector2(322, 64), new(400, 92), new(424, 160), new(412, 256)),
        new(6.5f, new Vector2(190, 98), new(190, 160), new(188, 230)),
        new(6.5f, new Vector2(190, 140), new(150, 160), new(150, 222)),
        new(6.5f, new Vector2(262, 160), new(336, 172), new(416, 180)));

    /// <summary>Woods of the southern half: they part the ways and hide who takes them.</summary>
    private static readonly (Vector2 At, float Radius)[] _woods =
    [
        (new(112, 138), 24), (new(144, 122), 15), (new(34, 100), 22), (new(98, 46), 20), (new(256, 50), 18), (new(288, 208), 7),
        (new(226, 196), 7), (new(230, 146), 6), (new(224, 176), 9), (new(292, 136), 12), (new(330, 212), 10),
        (new(372, 132), 20), (new(376, 212), 16), (new(458, 214), 24), (new(466, 128), 26), (new(410, 44), 22), (new(30, 196), 16),
    ];

    public override Halves Halves => Halves.NorthAndSouth;

    private static float Wood(float x, float z)
    {
        var (here, most) = (new Vector2(x, OwnSide(z)), Noise.Step(206, 214, OffMiddle(x, z)));
        foreach (var (at, radius) in _woods) // asked for every facet of the ground
        {
            var away = Vector2.DistanceSquared(at, here);
            if (away < radius * radius) most = MathF.Max(most, Noise.Step(radius, radius * 0.75f, MathF.Sqrt(away)));
        }
        return most;
    }

    /// <summary>How deep in the river's bed a place is: it rises under the temple and widens to a ford in the east.</summary>
    private static float River(float x, float z)
    {
        float middle = Middle.Y + 5 * MathF.Sin((x - Middle.X) / 30) * Noise.Step(270, 320, x), ford = Noise.Step(74, 20, MathF.Abs(x - 412));
        return Noise.Step(16 + 14 * ford, 5 + 12 * ford, MathF.Abs(z - middle)) * Noise.Step(204, 208, x) * Noise.Step(482, 462, x) * (1 - 0.13f * ford);
    }

    /// <summary>The temple's terrace falls off steeply to the east and west, and as a ramp to the sides where battles begin.</summary>
    private static float OnTerrace(float x, float z) => Noise.Step(91.9f, 96.1f, x) * Noise.Step(208.1f, 203.9f, x) * Noise.Step(88, 58, MathF.Abs(z - Middle.Y));

    protected override float Height(float x, float z)
    {
        float hills = 2.4f * Noise.Layered(x / 60, z / 60, 81) + 0.3f * Noise.Smooth(x / 12, z / 12, 82);
        float calm = Noise.Step(16, 40, MathF.Min(MathF.Abs(OwnSide(z) - Gates), MathF.Min(Vector2.Distance(_flag, new(x, OwnSide(z))), MathF.Abs(x - Aqueduct) + MathF.Max(0, MathF.Abs(z - Middle.Y) - 90))));
        float land = Shore + hills * (0.12f + 0.88f * calm) + Terrace * OnTerrace(x, z) + Mound * Noise.Step(36, 12, Vector2.Distance(_mound, new(x, OwnSide(z))));
        land = MathF.Max(land - 3.9f * River(x, z), Water - Deepest);
        if (MathF.Abs(x - Middle.X) <= 8) land = float.Lerp(land, Shore + Bridge, Noise.Step(42, 12, MathF.Abs(z - Middle.Y)));
        return float.Lerp(land, 9, Edge(x, z)) + Bank(x, z);
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        if (at.Y < Water - 0.6f) return _water;
        float patch = Noise.Layered(at.X / 26, at.Z / 26, 83, 2), chance = Noise.At((int)at.X, (int)at.Z, 2);
        var c = _grass.Mix(_moss, Noise.Step(-0.3f, 0.5f, patch)).Mix(_shade, 0.75f * Wood(at.X, at.Z));
        c = c.Mix(_path, 0.85f * _paths.Worn(at.X, at.Z));
        c = c.Mix(_soil.Mix(_path, 0.6f), Noise.Step(Water + 1.5f, Water + 0.3f, at.Y));
        bool isPaved = OnTerrace(at.X, at.Z) > 0.98f && Vector2.Distance(_temple, new(at.X, at.Z)) < 62 || MathF.Abs(at.X - Middle.X) < 8 && MathF.Abs(at.Z - Middle.Y) < 24;
        if (isPaved) c = c.Mix(_stone[(int)(chance * 2.99f)], 0.45f + 0.4f * Noise.Step(0.4f, -0.2f, patch));
        return c.Mix(_stone[1], Noise.Step(0.86f, 0.72f, n.Y)).Shade(0.96f + 0.08f * chance);
    }

    internal override float WaterLevel => Water;

    protected override Mesh? Flood(Ground ground) => ground.Flood(Water, (x, z) => (_water.Mix(0x7CC4B0, Noise.At((int)(x / 4), (int)(z / 4), 6) * 0.7f), 0.1f));

    protected override void Furnish(Scenery s)
    {
        s.Place("temple", m => Ruins.Temple(m, 7, 58, 4.4f, 2.9f), _temple.X, _temple.Y, reach: 8);
        const float gate = 207.2f;
        s.Place("water gate", Ruins.WaterGate, gate, Middle.Y, MathF.PI / 2, sink: s.Ground.Height(gate, Middle.Y) - Shore + 0.6f, reach: 4);
        foreach (float turn in new[] { 0, MathF.PI })
        {
            Bridge("bridge", Ruins.BridgeSide, Ruins.BridgeBody, turn);
            Bridge("parapet", Ruins.Parapet, Ruins.Parapet, turn);
        }

        // small houses on the terrace, which close the view along it
        static void Sanctum(MeshBuilder m) => Ruins.Temple(m, 2, 13, 2.4f, 1.8f);
        s.Place("sanctum", Sanctum, 197, Middle.Y, reach: 4);
        s.PlaceTwice("pylon", Ruins.Pylon, 184, 228);

        // the road parts around a shrine, the river around a rock
        s.PlaceTwice("road shrine", static m => Ruins.Temple(m, 2, 10, 2.2f, 1.5f), 256, 148, reach: 3);
        s.Place("river rock", static m => Rocks.Layers(m, 61, 11, 12, 2, 0.3f, 0.4f, _stone, _young.Shade(0.85f), 8), 348, Middle.Y, reach: 6);

        // balustrades of the terrace's ramps
        foreach (var (x, z) in new[] { (93f, 194f), (207f, 194f) })
            s.PlaceTwice("balustrade", m => Ruins.Wall(m, 2, 7), x, z, MathF.PI / 2);

        // the road to the bridge, once lined with columns
        foreach (var (x, z, i) in new[]
        {
            (241f, 216f, 1), (241f, 202f, 0), (241f, 188f, 0), (241f, 174f, 2), (271f, 216f, 0), (271f, 202f, 3), (271f, 188f, 0), (271f, 174f, 1)
        })
            s.PlaceTwice($"pillar{i}", m => Ruins.Pillar(m, i), x, z, 0.1f * i, 1.15f);
        s.PlaceTwice("head", Ruins.Head, 230, 216, 2.4f, 1.1f);
        s.PlaceTwice("head", Ruins.Head, 290, 190, -2.7f, 0.9f, lean: 0.16f);
        s.PlaceTwice("drums", Ruins.Drums, 269, 160, 0.4f);
        s.PlaceTwice("drums", Ruins.Drums, 282, 232, 1.2f);

        // the way up to the temple
        foreach (int side in new[] { -1, 1 })
        {
            s.PlaceTwice("head", Ruins.Head, 150 + side * 14, 204, MathF.PI, 1.3f);
            s.PlaceTwice("pillar0", m => Ruins.Pillar(m, 0), 150 + side * 13, 186, scale: 1.2f);
            s.PlaceTwice("pillar2", m => Ruins.Pillar(m, 2), 150 + side * 12, 170, scale: 1.2f);
        }

        // the gates of the old town, before the places where battles begin
        foreach (float x in new[] { 190f, 322f })
        {
            foreach (int side in new[] { -1, 1 }) s.PlaceTwice("pylon", Ruins.Pylon, x + side * 22, Gates); // all six pass between them
            s.PlaceTwice("lintel", m => Ruins.Lintel(m, 47), x, Gates, 0.02f);
            foreach (int side in new[] { -1, 1 }) s.PlaceTwice("town wall", m => Ruins.Wall(m, 1, 15), x + side * 34, Gates, scale: 1.25f);
            foreach (int side in new[] { -1, 1 }) s.PlaceTwice("pillar1", m => Ruins.Pillar(m, 1), x + side * 45, Gates, scale: 1.2f);
        }

        // the court of the flag, open towards the gates and the bridge
        foreach (var (degrees, i) in new[] { (40, 0), (68, 1), (140, 2), (180, 0), (220, 1), (292, 2), (320, 0) })
        {
            const float away = 18;
            var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
            s.PlaceTwice($"pillar{i}", m => Ruins.Pillar(m, i), _flag.X + sine * away, _flag.Y + cosine * away, degrees);
        }

        // the aqueduct above the western way
        for (int i = 0; i < 13; i++)
        {
            bool isWhole = i is not (3 or 4 or 9);
            s.Place(isWhole ? "pier" : "pier stump", m => Ruins.Pier(m, isWhole ? 10.5f : 5, 14, isWhole), Aqueduct, Middle.Y + (i - 6) * 14, reach: 4, solid: m => Ruins.PierStem(m, isWhole ? 10.5f : 5));
        }

        // walls to hide behind, on every way
        foreach (var (x, z, turn, length) in new[] { (44f, 226f, 0.2f, 9f), (62f, 176f, -0.3f, 11f), (48f, 140f, 0.5f, 9f), (196f, 204f, 1.5f, 9f), (180f, 186f, 0.1f, 7f), (322f, 158f, 0.2f, 9f), (352f, 192f, -0.4f, 9f),
            (396f, 218f, 0.3f, 9f), (428f, 196f, -0.2f, 11f), (404f, 160f, 0.6f, 9f), (206f, 134f, 0.7f, 9f), (320f, 108f, -0.5f, 9f), (440f, 236f, 1.1f, 7f) })
            s.PlaceTwice($"wall{(int)x % 3} {length}", m => Ruins.Wall(m, (int)x % 3, length), x, z, turn);
        foreach (var (x, z, size) in new[] { (394f, 246f, 4.4f), (397f, 249f, 2.8f), (430f, 243f, 4.8f), (419f, 252f, 3.2f), (372f, 247f, 4f) }) // cover in the ford
            s.PlaceTwice("ford stone" + (int)x % 3, m => Rocks.Cover(m, (int)x % 3, _stone, _young.Shade(0.85f)), x, z, x, size, reach: 0.4f);

        // on both sides of the bridge's road: who drives up to it does not yet see where the enemy begins
        s.PlaceTwice("sanctum", Sanctum, 211, 216, reach: 4); // leans on the terrace, so that nobody falls in between
        s.PlaceTwice("store", Ruins.Store, 295, 222, 0, 0.9f, reach: 4);

        s.PlaceTwice("store", Ruins.Store, 310, 204, 0.25f, reach: 4);
        s.PlaceTwice("store", Ruins.Store, 378, 166, 1.2f, 0.9f, reach: 4);
        s.PlaceTwice("shrine", m => Ruins.Temple(m, 2, 11, 2, 1.7f), 336, 174, 0.2f, reach: 3);

        Rim(s);
        Grow(s);

        void Bridge(string name, Action<MeshBuilder, float, float> build, Action<MeshBuilder, float, float> solid, float turn)
        {
            s.Place(name, m => Beside(m, build), Middle.X, Middle.Y, turn, sink: Ruins.BridgeHeight, reach: 4, solid: m => Beside(m, solid));

            static void Beside(MeshBuilder m, Action<MeshBuilder, float, float> part) => m.At(Matrix4x4.CreateTranslation(6.4f, 0.1f, 0), () => part(m, 46, 5.8f));
        }
    }

    /// <summary>Overgrown cliffs all around.</summary>
    private static void Rim(Scenery s)
    {
        Scenery.Surround(11, 250, (x, z, i) =>
        {
            int kind = i % 6;
            s.Place($"cliff{kind}", m => Cliff(m, kind), x, z, i * 2.4f, 0.85f + 0.35f * Noise.At(i, 11), Bank(x, z), reach: 9, solid: m => Rock(m, kind));
        });

        static void Rock(MeshBuilder m, int kind) => Rocks.Layers(m, kind + 60, 25, 13 + 3.4f * kind, 2 + kind % 2, 0.3f, 0.4f, [0x8E937A, 0x7F866E, 0x99A083], 0x6E9A4C, 8, 0x7DA556);

        static void Cliff(MeshBuilder m, int kind)
        {
            Rock(m, kind);
            for (int i = 0; i < 2; i++)
            {
                float a = i * 2.8f + kind;
                Plants.Crown(m, new(MathF.Sin(a) * 10, 12 + 3.4f * kind, MathF.Cos(a) * 10), 11 + 3 * Noise.At(i, kind), 5.5f, i + kind, _leaf.Mix(_young, 0.25f * (i % 2)), _young.Shade(0.92f));
            }
        }
    }

    private void Grow(Scenery s)
    {
        float Free(float x, float z) => _paths.IsOn(x, z, beside: 1.5f) || OnTerrace(x, z) > 0.02f || River(x, z) > 0.05f || Places.IsKeptFree(x, z) ? 0 : 1;

        void Palm(float x, float z, int i, float scale) =>
            s.Place("palm" + i % 2, m => Plants.Palm(m, i % 2 + 1, _leaf, _young), x, z, i, scale + 0.6f * Noise.At(i, 9), reach: 2, solid: m => Plants.PalmStem(m, i % 2 + 1));

        const float innermost = 206, apart = 11; // the rows behind belong to the border; no tank that turns gets caught between two stems
        s.Scatter(40, 1500, (x, z) => OffMiddle(x, z) is > innermost and < 226 ? Free(x, z) : 0, (x, z, i) =>
            s.Place("slim" + i % 3, m => Plants.Slim(m, i % 3, _leaf, _young), x, z, i, 0.9f + 0.7f * Noise.At(i, 9), reach: 4, solid: Plants.SlimStem), apart);
        s.Scatter(41, 2500, (x, z) => OffMiddle(x, z) > innermost ? 0 : Free(x, z) * Wood(x, z), (x, z, i) =>
        {
            if (i % 4 == 0) Palm(x, z, i, 1.1f);
            else s.Place("giant" + i % 4, m => Plants.Giant(m, i % 4, _leaf, _young), x, z, i, 0.85f + 0.65f * Noise.At(i, 9), reach: 4, solid: Plants.GiantStem);
        }, apart);
        s.Scatter(44, 150, (x, z) => Free(x, z) * (Wood(x, z) > 0 ? 0 : 0.5f), (x, z, i) => Palm(x, z, i, 0.9f), apart);

        // undergrowth: thick at the edges of the woods and beside old stones, thin elsewhere
        float Under(float x, float z) => _paths.IsOn(x, z, beside: -1) || OnTerrace(x, z) > 0.3f || River(x, z) > 0.5f ? 0 : 1;
        s.Scatter(42, 2000, (x, z) => OffMiddle(x, z) > 222 ? 0 : Under(x, z) * (0.6f * Wood(x, z) + 0.6f * Noise.Step(0.2f, 0.6f, Noise.Smooth(x / 22, z / 22, 85))), (x, z, i) =>
            s.Place((i % 5 == 0 ? "flower" : "fern") + i % 2, m => Plants.Fern(m, i % 2, _leaf, i % 5 == 0 ? 0xE58A4E : _young), x, z, i, 1 + 1.4f * Noise.At(i, 9), sight: Scenery.Small));
        for (int i = 0; i < 90; i++) // lilies where no wheel comes by
        {
            int kind = i % 2;
            float x = 270 + 190 * Noise.At(i, 1, 45), z = Middle.Y + 40 * (Noise.At(i, 2, 45) - 0.5f);
            if (River(x, z) > 0.75f && MathF.Abs(x - 412) > 16 && Noise.Smooth(x / 15, z / 15, 87) > -0.1f)
                s.Place("lily" + kind, m => Plants.Lily(m, kind, 0x6FA84C, 0xF6DCE2), x, z, i, 1 + 0.7f * Noise.At(i, 9), sink: s.Ground.Height(x, z) - Water, reach: 0.4f, sight: Scenery.Small);
        }
        s.Scatter(43, 3600, (x, z) => Under(x, z) * (0.25f + Noise.Smooth(x / 15, z / 15, 86)), (x, z, i) =>
            s.Place("grass" + i % 3, m => Plants.Tuft(m, i % 3, i % 3 == 0 ? _young : 0x6E9A44, 6, 0.6f, 0.4f), x, z, i, 0.8f + 0.8f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
        s.ScatterAtStarts(Places, 46, 300, (x, z) => Under(x, z) * (0.2f + Noise.Smooth(x / 9, z / 9, 88)), (x, z, i) =>
            s.Place((i % 9 == 0 ? "bloom" : "grass") + i % 3, m => Plants.Tuft(m, i % 3, i % 9 == 0 ? 0xE58A4E : i % 3 == 0 ? _young : 0x6E9A44, 6, 0.6f, 0.4f), x, z, i, 0.9f + 0.9f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    /// <summary>Young trees beside the ways, and what treasure hunters left at the columns.</summary>
    internal override void Litter(Action<Func<Node>, float, float, float> put)
    {
        foreach (var (x, z) in new[]
        {
            (236f, 160f), (283f, 178f), (214f, 150f), (300f, 160f), (384f, 184f), (426f, 226f), (398f, 236f), (436f, 172f), (52f, 200f), (74f, 164f),
            (40f, 160f), (322f, 190f)
        })
            put(Fallers.YoungPalm, x, z, x * 7);
        foreach (var (x, z) in new[] { (246f, 166f), (266f, 166f), (182f, 176f), (202f, 176f), (318f, 182f), (408f, 180f), (54f, 216f) }) put(Fallers.Stele, x, z, x * 7);
        put(Curiosities.Totem, 220, 232, 160);
        put(Curiosities.Totem, 328, 232, 200);
        put(Breakables.Box, 229, 200, 10);
        put(Breakables.Box, 230.4f, 199.2f, 35);
        put(Breakables.Box, 404, 204, 60);
        put(Breakables.Barrel, 230, 201.6f, 0);
        put(Breakables.Barrel, 58, 216, 0);
        put(Breakables.Sandbags, 250, 222, 0);
        put(Breakables.Sandbags, 262, 222, 0);
        put(Breakables.Sandbags, 198, 226, 90);
        for (var i = 0; i < 4; i++) put(Fallers.Fence, 400 - i * 0.5f, 200 + i * 3.1f, -98);
        foreach (var (x, z) in new[] { (407f, 209f), (410.4f, 206.4f), (409f, 213f) }) put(Breakables.Haystack, x, z, x * 7); // for the beasts that carried it all
        put(Breakables.Planks, 234, 204, 65);
    }

    protected override void Backdrop(MeshBuilder m)
    {
        Clouds(m, 14, 240, 0xFFFFFF, 12);
        Plain(m, 9, _grass);
        Horizon(m, 24, 400, 300, 6, i =>
            Rocks.Mountain(m, i, 90 + 60 * Noise.At(i, 5), 40 + 90 * Noise.At(i, 3), [0x5F8A58, 0x547D52, 0x6B945C], 0x7FA85C, 0.8f, 9));
    }
}
