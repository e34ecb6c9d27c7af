namespace Fenwaith.Content;

// This part places the scenery of the jungle map.
public sealed partial class Aztecs
{
    protected override void PlaceScenery(Scenery s)
    {
        PlaceTemple(s);
        PlaceBridge(s);
        PlaceShrines(s);
        PlaceRuinsAlongRoads(s);
        PlaceGates(s);
        PlaceCourt(s);
        PlaceAqueduct(s);
        PlaceCover(s);
        s.PlaceBeside("wall", "offering", SmallProps.Offering, new(-0.8f, 0.75f));
        PlaceBorderCliffs(s);
        PlaceTrees(s);
        PlaceUndergrowth(s);
    }

    /// <summary>Places the temple on its terrace, with the gate from which the river flows.</summary>
    private static void PlaceTemple(Scenery s)
    {
        const float gate = 207.2f;
        Temple("temple", 7, 58, 4.4f, 2.9f,
            (name, build, turn) => s.Place(name, build, _temple.X, _temple.Y, turn, reach: 8));
        var aboveBed = s.Ground.Height(gate, Middle.Y) - ShoreHeight + 0.6f;
        s.Place("water gate", Ruins.WaterGate, gate, Middle.Y, MathF.PI / 2, sink: aboveBed, reach: 4);
    }

    private static void PlaceBridge(Scenery s)
    {
        foreach (var turn in new[] { 0, MathF.PI })
        {
            Side("bridge", Ruins.HalfBridge, Ruins.HalfBridgeCollider, turn);
            Side("parapet", Ruins.Parapet, Ruins.Parapet, turn);
        }

        void Side(
            string name, Action<MeshBuilder, float, float> build, Action<MeshBuilder, float, float> solid, float turn) =>
            s.Place(name, Beside(build), Middle.X, Middle.Y, turn, sink: Ruins.BridgeHeight, reach: 4,
                solid: Beside(solid));

        static Action<MeshBuilder> Beside(Action<MeshBuilder, float, float> part) =>
            m => m.At(Matrix4x4.CreateTranslation(6.4f, 0.1f, 0), () => part(m, 46, 5.8f));
    }

    private static void PlaceShrines(Scenery s)
    {
        // a small temple and two towers on the terrace, which block the view along it
        Sanctum((name, build, turn) => s.Place(name, build, 197, Middle.Y, turn, reach: 4));
        // these towers keep a distance from the temple, because flying vehicles got stuck in between
        s.PlaceInBothHalves("pylon", Ruins.Pylon, 188, 218);

        // a shrine in the middle of the road, and a rock in the middle of the river
        Temple("road shrine", 2, 10, 2.2f, 1.5f,
            (name, build, turn) => s.PlaceInBothHalves(name, build, 256, 148, turn, reach: 3));
        s.Place("river rock", RiverRock, 348, Middle.Y, reach: 6);

        // balustrades of the terrace's ramps
        foreach (var x in new[] { 93, 207 })
            s.PlaceInBothHalves("balustrade", static m => Ruins.Wall(m, 2, 7), x, 194, MathF.PI / 2);

        static void RiverRock(MeshBuilder m) => Rocks.Layers(m, 61, 11, 12, 2, 0.3f, 0.4f, _stone, _young.Shade(0.85f), 8);
    }

    private static void PlaceRuinsAlongRoads(Scenery s)
    {
        // columns along the road to the bridge
        (float X, float Z, int Kind)[] columns =
        [
            (241, 216, 1), (241, 202, 0), (241, 188, 0), (240, 174, 2),
            (271, 216, 0), (271, 202, 3), (271, 188, 0), (271, 174, 1),
        ];
        foreach (var (x, z, kind) in columns) s.PlaceInBothHalves($"pillar{kind}", Pillar(kind), x, z, 0.1f * kind, 1.15f);
        // These heads touch the columns, because the enemy's starting point would be visible through a gap.
        foreach (var x in new[] { 229.6f, 236.4f }) s.PlaceInBothHalves("head", Ruins.StoneHead, x, 216, 3.4f, 1.2f);
        s.PlaceInBothHalves("head", Ruins.StoneHead, 291.6f, 190, -2.7f, 1, lean: 0.16f);
        s.PlaceInBothHalves("drums", Ruins.FallenColumn, 269, 160, 0.4f);
        s.PlaceInBothHalves("drums", Ruins.FallenColumn, 278, 235, 1.2f);

        // stone heads and pillars along the way up to the temple
        foreach (var side in new[] { -1, 1 })
        {
            s.PlaceInBothHalves("head", Ruins.StoneHead, 150 + side * 14, 204, MathF.PI, 1.3f);
            s.PlaceInBothHalves("pillar0", Pillar(0), 150 + side * 13, 186, scale: 1.2f);
            s.PlaceInBothHalves("pillar2", Pillar(2), 150 + side * 12, 170, scale: 1.2f);
        }
    }

    /// <summary>Places the old town's gates in front of the starting points.</summary>
    private static void PlaceGates(Scenery s)
    {
        foreach (var x in new[] { 190f, 322f })
        {
            // The gate is wide enough for a whole team of vehicles.
            foreach (var side in new[] { -1, 1 }) s.PlaceInBothHalves("pylon", Ruins.Pylon, x + side * 22.5f, TownWallZ);
            s.PlaceInBothHalves("lintel", static m => Ruins.Lintel(m, 47.6f), x, TownWallZ, 0.02f);
            foreach (var side in new[] { -1, 1 })
                s.PlaceInBothHalves("town wall", static m => Ruins.Wall(m, 1, 15), x + side * 34, TownWallZ, scale: 1.25f);
            // There is no pillar at the inner end of the wall, because tanks would get stuck between it and the columns around the flag.
            s.PlaceInBothHalves("pillar1", Pillar(1), x + MathF.Sign(x - _flag.X) * 45, TownWallZ, scale: 1.2f);
        }
    }

    /// <summary>Places columns around the flag, with gaps towards the gates and the bridge.</summary>
    private static void PlaceCourt(Scenery s)
    {
        const float away = 18;
        foreach (var (degrees, kind) in new[] { (40, 0), (68, 1), (140, 2), (180, 0), (220, 1), (292, 2), (320, 0) })
        {
            var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
            s.PlaceInBothHalves($"pillar{kind}", Pillar(kind), _flag.X + sine * away,
                _flag.Y + cosine * away, degrees);
        }
    }

    /// <summary>Places the aqueduct above the western route.</summary>
    private static void PlaceAqueduct(Scenery s)
    {
        for (var i = 0; i < 13; i++)
        {
            var isWhole = i is not (3 or 4 or 9);
            var height = isWhole ? 10.5f : 5;
            s.Place(isWhole ? "pier" : "pier stump", m => Ruins.Pier(m, height, 14, isWhole), AqueductX, Middle.Y + (i - 6) * 14,
                reach: 4, solid: m => Ruins.PierCollider(m, height));
        }
    }

    private static void PlaceCover(Scenery s)
    {
        // walls for cover, on every route
        (float X, float Z, float Turn, float Length)[] walls =
        [
            (44, 226, 0.2f, 9), (62, 176, -0.3f, 11), (48, 140, 0.5f, 9), (196, 204, 1.5f, 9), (180, 186, 0.1f, 7),
            (322, 158, 0.2f, 9), (352, 192, -0.4f, 9), (396, 218, 0.3f, 9), (428, 196, -0.2f, 11), (404, 160, 0.6f, 9),
            (206, 134, 0.7f, 9), (320, 108, -0.5f, 9), (440, 236, 1.1f, 7),
        ];
        (float X, float Z, float Size)[] stonesInFord =
            [(394, 246, 4.4f), (397, 249, 2.8f), (430, 243, 4.8f), (419, 252, 3.2f), (372, 247, 4)];

        foreach (var (x, z, turn, length) in walls)
            s.PlaceInBothHalves($"wall{(int)x % 3} {length}", m => Ruins.Wall(m, (int)x % 3, length), x, z, turn);
        foreach (var (x, z, size) in stonesInFord)
        {
            var kind = (int)x % 3;
            s.PlaceInBothHalves("ford stone" + kind, m => Rocks.CoverRock(m, kind, _stone, _young.Shade(0.85f)),
                x, z, x, size, reach: 0.4f);
        }

        // Buildings on both sides of the road to the bridge hide the enemy's starting point from players who drive up to it. The first one
        // touches the terrace, so that no vehicle falls into a gap.
        Sanctum((name, build, turn) => s.PlaceInBothHalves(name, build, 211, 216, turn, reach: 4));
        s.PlaceInBothHalves("store", Ruins.Store, 295, 222, 0, 0.9f, reach: 4);

        s.PlaceInBothHalves("store", Ruins.Store, 310, 204, 0.25f, reach: 4);
        s.PlaceInBothHalves("store", Ruins.Store, 378, 166, 1.2f, 0.9f, reach: 4);
        Temple("shrine", 2, 11, 2, 1.7f,
            (name, build, turn) => s.PlaceInBothHalves(name, build, 336, 174, 0.2f + turn, reach: 3));
    }

    private static void Sanctum(Action<string, Action<MeshBuilder>, float> place) =>
        Temple("sanctum", 2, 13, 2.4f, 1.8f, place);

    /// <param name="place">Places a part of the temple. It takes the part's name, the function that builds it, and its heading.</param>
    private static void Temple(
        string name, int steps, float width, float rise, float inset, Action<string, Action<MeshBuilder>, float> place)
    {
        place(name, m => Ruins.Temple(m, steps, width, rise, inset), 0);
        foreach (var turn in new[] { 0, MathF.PI / 2 })
            place($"{name} stairs", m => Ruins.Stairs(m, steps, width, rise, inset), turn);
    }

    private static Action<MeshBuilder> Pillar(int kind) => m => Ruins.Pillar(m, kind);

    /// <summary>Places overgrown cliffs all around the map.</summary>
    private static void PlaceBorderCliffs(Scenery s)
    {
        Scenery.PlaceAllAround(11, 250, (x, z, i) => Place(x, z, i, 0.85f + 0.35f * Noise.At(i, 11)));
        foreach (var (x, z) in new[] { (506, 29), (506, 483), (80, 18), (77, 486), (116, 12) })
            Place(x, z, 4, 0.5f); // these close gaps in which tanks and flying vehicles got stuck

        void Place(float x, float z, int i, float size)
        {
            var kind = i % 6;
            s.Place($"cliff{kind}", m => Cliff(m, kind), x, z, i * 2.4f, size, BorderRise(x, z), reach: 9,
                solid: m => Rock(m, kind));
        }

        static void Cliff(MeshBuilder m, int kind)
        {
            Rock(m, kind);
            for (var i = 0; i < 2; i++)
            {
                float a = i * 2.8f + kind, radius = 11 + 3 * Noise.At(i, kind);
                var foot = new Vector3(MathF.Sin(a) * 10, 12 + 3.4f * kind, MathF.Cos(a) * 10);
                Plants.Crown(m, foot, radius, 5.5f, i + kind, _leaf.Mix(_young, 0.25f * (i % 2)), _young.Shade(0.92f));
            }
        }

        static void Rock(MeshBuilder m, int kind)
        {
            Color[] colors = [0x8E937A, 0x7F866E, 0x99A083];
            Rocks.Layers(m, kind + 60, 25, 13 + 3.4f * kind, 2 + kind % 2, 0.3f, 0.4f, colors, 0x6E9A4C, 8, 0x7DA556);
        }
    }

    private void PlaceTrees(Scenery s)
    {
        const float innermost = 206; // metres from the centre of the map; the trees farther out belong to the border
        const float apart = 11; // metres; wide enough for a tank to turn between two trunks
        s.Scatter(40, 1500, GetBorderProbability, (x, z, i) =>
        {
            var size = 0.9f + 0.7f * Noise.At(i, 9);
            s.Place("slim" + i % 3, m => Plants.SlimTree(m, i % 3, _leaf, _young), x, z, i, size, reach: 4,
                solid: Plants.SlimTreeCollider);
        }, apart);
        s.Scatter(41, 2500, GetWoodProbability, (x, z, i) =>
        {
            if (i % 4 == 0) Palm(x, z, i, 1.1f);
            else Giant(x, z, i, 0.85f + 0.65f * Noise.At(i, 9));
        }, apart);
        s.Scatter(44, 150, GetOpenLandProbability, (x, z, i) => Palm(x, z, i, 0.9f), apart);

        float GetBorderProbability(float x, float z) =>
            DistanceFromMiddle(x, z) is > innermost and < 226 ? Free(x, z) : 0;

        float GetWoodProbability(float x, float z) =>
            DistanceFromMiddle(x, z) > innermost ? 0 : Free(x, z) * WoodMask(x, z);

        float GetOpenLandProbability(float x, float z) => WoodMask(x, z) > 0 ? 0 : 0.5f * Free(x, z);

        float Free(float x, float z)
        {
            if (_paths.IsOn(x, z, beside: 1.5f) || Places.IsKeptFree(x, z)) return 0;
            return TerraceMask(x, z) > 0.02f || River(x, z) > 0.05f ? 0 : 1;
        }

        void Palm(float x, float z, int i, float least)
        {
            var kind = i % 2;
            var size = least + 0.6f * Noise.At(i, 9);
            s.Place("palm" + kind, m => Plants.Palm(m, kind + 1, _leaf, _young), x, z, i, size,
                reach: 2, solid: m => Plants.PalmCollider(m, kind + 1));
        }

        void Giant(float x, float z, int i, float size) =>
            s.Place("giant" + i % 4, m => Plants.GiantTree(m, i % 4, _leaf, _young), x, z, i, size,
                reach: 4, solid: Plants.GiantTreeCollider);
    }

    /// <summary>Places the undergrowth: thick at the edges of the woods and beside old stones, thin elsewhere.</summary>
    private void PlaceUndergrowth(Scenery s)
    {
        s.Scatter(42, 2000, (x, z) => DistanceFromMiddle(x, z) > 222 ? 0 : Free(x, z) * Thickness(x, z), (x, z, i) =>
        {
            var (name, tips) = i % 5 == 0 ? ("flower", _bloom) : ("fern", _young);
            s.Place(name + i % 2, m => Plants.Fern(m, i % 2, _leaf, tips), x, z, i, 1 + 1.4f * Noise.At(i, 9),
                sight: Scenery.Small);
        });
        for (var i = 0; i < 90; i++) // water lilies, where no vehicles drive
        {
            float x = 270 + 190 * Noise.At(i, 1, 45), z = Middle.Y + 40 * (Noise.At(i, 2, 45) - 0.5f);
            var isDeep = River(x, z) > 0.75f && MathF.Abs(x - 412) > 16;
            if (isDeep && Noise.Smooth(x / 15, z / 15, 87) > -0.1f) Lily(x, z, i);
        }
        s.Scatter(43, 3600, (x, z) => Free(x, z) * (0.25f + Noise.Smooth(x / 15, z / 15, 86)), (x, z, i) =>
            Grass(x, z, i, 0.8f + 0.8f * Noise.At(i, 9)));
        s.ScatterAtStarts(Places, 46, 300, (x, z) => Free(x, z) * (0.2f + Noise.Smooth(x / 9, z / 9, 88)),
            (x, z, i) => Grass(x, z, i, 0.9f + 0.9f * Noise.At(i, 9), blooms: i % 9 == 0));

        float Free(float x, float z) =>
            _paths.IsOn(x, z, beside: -1) || TerraceMask(x, z) > 0.3f || River(x, z) > 0.5f ? 0 : 1;

        static float Thickness(float x, float z) =>
            0.6f * WoodMask(x, z) + 0.6f * Noise.SmoothStep(0.2f, 0.6f, Noise.Smooth(x / 22, z / 22, 85));

        void Lily(float x, float z, int i)
        {
            var kind = i % 2;
            float size = 1 + 0.7f * Noise.At(i, 9), aboveBed = s.Ground.Height(x, z) - Water;
            s.Place("lily" + kind, m => Plants.Lily(m, kind, 0x6FA84C, 0xF6DCE2), x, z, i, size, aboveBed,
                reach: 0.4f, sight: Scenery.Small);
        }

        void Grass(float x, float z, int i, float size, bool blooms = false)
        {
            var kind = i % 3;
            Color green = kind == 0 ? _young : 0x6E9A44;
            s.Place((blooms ? "bloom" : "grass") + kind,
                m => Plants.Tuft(m, kind, blooms ? _bloom : green, 6, 0.6f, 0.4f), x, z, i, size,
                reach: 0.4f, sight: Scenery.Tiny);
        }
    }

    /// <summary>Adds young trees beside the routes, and equipment that treasure hunters left at the columns.</summary>
    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> put)
    {
        (float X, float Z)[] palms =
        [
            (236, 160), (283, 178), (214, 150), (300, 160), (384, 184), (426, 226),
            (398, 236), (436, 172), (52, 200), (74, 164), (40, 160), (322, 190),
        ];
        (float X, float Z)[] steles = [(246, 166), (266, 166), (182, 176), (202, 176), (318, 182), (408, 180), (54, 216)];
        (float X, float Z)[] haystacks = [(407, 209), (410.4f, 206.4f), (409, 213)]; // fodder for the treasure hunters' pack animals

        foreach (var (x, z) in palms) put(FallingProps.YoungPalm, x, z, x * 7);
        foreach (var (x, z) in steles) put(FallingProps.Stele, x, z, x * 7);
        put(MovingProps.Totem, 220, 232, 160);
        put(MovingProps.Totem, 328, 232, 200);
        put(Breakables.Box, 229, 200, 10);
        put(Breakables.Box, 230.4f, 199.2f, 35);
        put(Breakables.Box, 404, 204, 60);
        put(Breakables.Barrel, 230, 201.6f, 0);
        put(Breakables.Barrel, 58, 216, 0);
        put(Breakables.Sandbags, 250, 222, 0);
        put(Breakables.Sandbags, 262, 222, 0);
        put(Breakables.Sandbags, 198, 226, 90);
        for (var i = 0; i < 4; i++) put(FallingProps.Fence, 400 - i * 0.5f, 200 + i * 3.1f, -98);
        foreach (var (x, z) in haystacks) put(Breakables.Haystack, x, z, x * 7);
        put(Breakables.Planks, 234, 204, 65);
    }
}
