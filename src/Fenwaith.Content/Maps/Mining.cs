namespace Fenwaith.Content;

/// <summary>
/// An open-pit mine where a giant digger eats into the last ridge. Both sides begin on shelves above the pit. Three ways lead
/// across: the high haul road in the west, the floor below the conveyor, and a narrow cut in the east. North and south mirror each other.
/// </summary>
[LandOf("Scene005_Mining")]
public sealed class Mining : Land
{
    private static readonly Color _sand = 0xD9BD98, _floor = 0xC4AC9E, _gravel = 0xAD9282, _ore = 0x857A9C, _road = 0xEAD8BC;
    private static readonly Color[] _walls = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];
    private static readonly Color _machine = 0xF2B134, _steel = 0x5B6472, _shell = 0xE9E4DA;

    public override Atmosphere Air { get; } = new()
    {
        ToSun = new(-0.74f, 0.66f, -0.2f),
        Sun = 0xFFF4DE,
        SunPower = 0.98f,
        AmbientUp = 0xC3D0E2,
        AmbientDown = 0xA8978A,
        AmbientPower = 0.42f,
        Horizon = 0xEFE0CC,
        Middle = 0xBFD0DC,
        Zenith = 0x5F8FB8,
        SunGlow = 0x3A3020,
        FogReach = 640,
        Shadow = 0x2E2A40,
        Dust = 0xD6C6B4,
        Rim = 0.35f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(166, 80), new(346, 432)), (new(346, 80), new(166, 432))],
        [
            new(200, 240), new(200, 272), new(66, 256), new(430, 256), new(250, 176), new(250, 336), new(196, 188), new(196, 324), new(330, 190),
            new(330, 322), new(70, 160), new(70, 352), new(430, 170), new(430, 342), new(256, 90), new(256, 422),
        ])
    {
        Flags = (_flag, new(_flag.X, Ground.Size - _flag.Y)),
        Pads = [new(64, 256), new(206, 256), new(432, 256)],
        PadColor = 0x5B6472,
    };

    private static readonly Vector2 _flag = new(256, 80);

    private const float Floor = 5, Shelf = 14, SpoilHeight = 5;
    private static readonly Vector2 _pit = new(240, Middle.Y);

    private static readonly Roads _roads = new(Halves.NorthAndSouth,
        new(9, new Vector3(70, Shelf, 110), new(130, Shelf, 84), new(256, Shelf, 96), new(380, Shelf, 84), new(432, Shelf, 100)),
        new(9, new Vector3(92, Shelf, 98), new(64, Shelf, 150), new(68, Shelf, 206), new(64, Shelf, 256)), // the high haul road
        new(9, new Vector3(68, Shelf, 206), new(104, 11, 214), new(148, Floor, 226), new(190, Floor, 240)), // down from it
        new(10, new Vector3(256, Shelf, 96), new(262, Shelf, 116), new(250, Floor, 172), new(224, Floor, 214), new(212, Floor, 256)) { Bank = 14 }, // down to the floor
        new(11, new Vector3(432, Shelf, 96), new(436, Floor, 152), new(428, Floor, 206), new(432, Floor, 256)) { Bank = 8 }, // the cut
        new(9, new Vector3(330, Floor, 196), new(428, Floor, 206)) { Bank = 8 }); // the gate between cut and floor

    /// <summary>0 on the floor of the pit, 1 on the shelf around it.</summary>
    private static float OutOfPit(float x, float z) =>
        Noise.Step(133, 143, Vector2.Distance(new(x, z), _pit) + 8 * Noise.Smooth(x / 40, z / 40, 91));

    /// <summary>The border: two walls with a ledge between them, around a square with round corners.</summary>
    private static float Wall(float x, float z)
    {
        const int corners = 7;
        const float foot = 208, width = 16; // in line with the coarsest facets of the ground, or walls would change their shape with the distance
        var away = MathF.Pow(MathF.Pow(MathF.Abs(x - Middle.X), corners) + MathF.Pow(MathF.Abs(z - Middle.Y), corners), 1f / corners);
        var uneven = 1 + 0.25f * Noise.Smooth(x / 45, z / 45, 92);
        return uneven * (18 * Rise(foot) + 20 * Rise(foot + 2 * width));

        float Rise(float from) => Math.Clamp((away - from) / width, 0, 1);
    }

    /// <summary>The last ridge between pit and cut, which the digger eats up.</summary>
    private static float Ridge(float x, float z) => 9 * Noise.Step(24, 12, MathF.Abs(x - 396 - 3 * MathF.Sin(z / 9))) * Noise.Step(44, 32, Middle.Y - z);

    /// <summary>What was left standing in the pit: a flat-topped hill on each side.</summary>
    private static float Stump(float x, float z) => 7 * Noise.Step(38, 14, Vector2.Distance(new(x, z), new(194, 188)));

    /// <summary>Banks of spoil before the camps. Over their crests one looks into the pit; from beyond it nobody sees who begins behind them.</summary>
    private static readonly Road[] _banks = [new(1, new Vector2(157, 118), new(197, 113)), new(1, new Vector2(317, 116), new(357, 116))];

    /// <summary>1 on their crests.</summary>
    private static float Spoil(float x, float z)
    {
        const float foot = 14, crest = 2, south = 99, north = 132;
        var place = new Vector2(x, OwnSide(z));
        if (place.Y is < south or > north) return 0; // the whole map is asked, and most of it lies elsewhere
        return Noise.Step(foot, crest, MathF.Min(_banks[0].Nearest(place).Away, _banks[1].Nearest(place).Away));
    }

    public override Halves Halves => Halves.NorthAndSouth;

    protected override float Height(float x, float z)
    {
        var ownZ = OwnSide(z);
        var land = float.Lerp(Floor + Stump(x, ownZ), Shelf + Ridge(x, ownZ), OutOfPit(x, ownZ)) + 0.7f * Noise.Layered(x / 30, z / 30, 93);
        land += SpoilHeight * Spoil(x, z);
        land = _roads.Level(land, x, z);
        return land + Wall(x, z);
    }

    protected override Color Paint(Vector3 at, Vector3 n)
    {
        var chance = Noise.At((int)at.X, (int)at.Z, 2);
        var patch = Noise.Layered(at.X / 28, at.Z / 28, 94, 2);
        var c = _sand.Mix(_floor, Noise.Step(Shelf - 2, Floor + 1, at.Y));
        c = c.Mix(_gravel, Noise.Step(0, 0.6f, patch)).Mix(_ore, 0.6f * Noise.Step(-0.25f, -0.65f, patch));
        c = c.Mix(_ore, 0.55f * Spoil(at.X, at.Z)).Mix(_road, 0.85f * _roads.Worn(at.X, at.Z));
        if (n.Y < 0.93f) c = c.Mix(Rock(at.X, at.Z), Noise.Step(0.93f, 0.86f, n.Y));
        return c.Shade(0.96f + 0.08f * chance);
    }

    /// <summary>The rock lies in coloured layers, which every wall cuts open. Both facets of a cell belong to the same layer.</summary>
    private Color Rock(float x, float z)
    {
        const float layer = 5.4f;
        var (cellX, cellZ) = ((MathF.Floor(x / Ground.CellSize) + 0.5f) * Ground.CellSize, (MathF.Floor(z / Ground.CellSize) + 0.5f) * Ground.CellSize);
        return _walls[(int)((Height(cellX, cellZ) + 2.4f * Noise.Smooth(x / 36, z / 36, 97)) / layer) & 3];
    }

    protected override void Furnish(Scenery s)
    {
        PlaceMachines(s);
        PlaceCamps(s);
        PlaceCover(s);
        MarkEdge(s);
        float Free(float x, float z) => _roads.IsOn(x, z) || s.Ground.Normal(x, z).Y < 0.9f ? 0 : 1; // nothing lies on roads and walls
        s.Scatter(51, 420, (x, z) => Free(x, z) * (0.3f + Noise.Smooth(x / 22, z / 22, 95)), (x, z, i) =>
            s.Place("rock" + i % 4, m => Rocks.Cover(m, i % 4, _walls, _sand), x, z, i, 0.4f + 0.6f * Noise.At(i, 9), sight: Scenery.Small));
        s.Scatter(52, 2200, (x, z) => Free(x, z) * (0.4f + Noise.Smooth(x / 14, z / 14, 96)), (x, z, i) =>
            s.Place("stone" + i % 2, m => Stone(m, i % 2 == 0 ? _ore : _gravel.Shade(0.85f)), x, z, i, 0.16f + 0.3f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
        s.ScatterAtStarts(Places, 53, 260, (x, z) => 0.1f + Noise.Smooth(x / 8, z / 8, 98), (x, z, i) => // what trucks have lost
            s.Place("stone" + i % 2, m => Stone(m, i % 2 == 0 ? _ore : _gravel.Shade(0.85f)), x, z, i, 0.14f + 0.34f * Noise.At(i, 9), reach: 0.4f, sight: Scenery.Tiny));
    }

    /// <summary>Where the conveyor's last piece stands, and where its rock falls into the crusher.</summary>
    private const float FirstBelt = 118, BeltEnd = 104.5f;

    /// <summary>The great digger at the ridge, the conveyor that takes its rock to the crusher above the pit, closed bridges over the cut, and trucks.</summary>
    private static void PlaceMachines(Scenery s)
    {
        const float x = 318, east = MathF.PI / 2;
        var z = Middle.Y;
        s.Place("undercarriage", Diggers.Undercarriage, x, z, east, reach: 6);
        s.Place("superstructure", static m => Diggers.Superstructure(m, _machine), x, z, east, reach: 6, solid: Diggers.SuperstructureBody);
        s.Place("wheel", static m => Diggers.Wheel(m, _machine), x, z, east, reach: 4);
        for (var i = 0; i < 6; i++) s.Place("belt", static m => Diggers.Belt(m, _machine), FirstBelt + i * Diggers.BeltLength, z, east, reach: 4, solid: Diggers.BeltFoot);
        s.Place("hopper", static m => Diggers.Hopper(m, _machine), BeltEnd, z, east, sink: s.Ground.On(BeltEnd, z).Y - s.Ground.On(FirstBelt, z).Y, reach: 4);
        s.Place("crusher", static m => Diggers.Crusher(m, _machine), 95, z, east, reach: 6);

        const float cut = 432, bridge = 184, acrossCut = 40, overFloor = 24; // only there is it solid: who slides down the walls would get caught under its ends
        s.PlaceTwice("gangway", static m => Works.Gangway(m, _steel, _machine, acrossCut), cut, bridge, east, reach: 4, solid: static m => Works.GangwayDeck(m, overFloor));
        foreach (var end in new[] { -1, 1 }) s.PlaceTwice("barrier", static m => Works.Barrier(m, _machine), cut + end * (acrossCut / 2 + 1), bridge, east);

        void Truck(float x, float z, float turn) => s.PlaceTwice("truck", static m => Diggers.Truck(m, _machine), x, z, turn, 1.1f, reach: 4);
        Truck(160, 207, 0.9f); Truck(296, 112, 1.3f); Truck(78, 176, 0.1f); Truck(434.5f, 190, 3.3f);
    }

    private void PlaceCamps(Scenery s)
    {
        void Tank(float x, float z) => s.PlaceTwice("tank", static m => Outpost.Tank(m, _shell, _machine), x, z, x);
        void Box(float x, float z, float turn, bool isRed = false) => s.PlaceTwice(isRed ? "box1" : "box2", m => Outpost.Container(m, isRed ? 0xD9603B : 0x3D7F9A), x, z, turn);
        s.PlaceTwice("tower", static m => Outpost.Tower(m, _steel, _shell, _machine), 232, 112, 0.3f);
        Tank(136, 112); Tank(131, 114.5f);
        Box(222, 106, 1.4f); Box(290, 110, 1.2f, isRed: true); Box(396, 118, 0.4f); Box(392, 124, 0.7f, isRed: true); Box(112, 124, 2); Box(290, 214, 0.5f, isRed: true); Box(290, 232, 1.1f);
        s.PlaceAtStarts(Places, "tent", static m => Relics.Tent(m, _shell, _machine), -16, 18, 0.5f);
        s.PlaceAtStarts(Places, "wreck", static m => Relics.Wreck(m, 0x8E5A50), 21, 36, -0.8f);
    }

    /// <summary>Poles along the edge of the pit, where no road crosses it.</summary>
    private static void MarkEdge(Scenery s)
    {
        const int poles = 64;
        for (var i = 0; i < poles; i++)
        {
            var (away, way) = (120f, new Vector2(MathF.Sin(i * MathF.Tau / poles), MathF.Cos(i * MathF.Tau / poles)));
            while (OutOfPit(On().X, OwnSide(On().Y)) < 1) away++;
            if (!_roads.IsOn(On().X, On().Y)) s.Place("marker", static m => Works.Marker(m, 0xD9603B), On().X, On().Y, sight: Scenery.Small);

            Vector2 On() => _pit + way * away;
        }
    }

    private static void PlaceCover(Scenery s)
    {
        s.Place("great heap", static m => Heap(m, 1), 252, Middle.Y, 0.4f, 27, reach: 0.8f); // what falls off the conveyor hides one ramp from the other
        s.Place("heap0", static m => Heap(m, 0), 366, Middle.Y, 0.8f, 9, reach: 0.8f); // below the digger's wheel, where tanks would get caught
        foreach (var (x, z, size) in new[] { (146f, 190f, 9f), (282f, 166f, 10f), (340f, 226f, 8f), (300f, 190f, 6f), (162f, 160f, 8f), (376f, 142f, 7f),
            (160f, 134f, 7f) })
            s.PlaceTwice($"heap{(int)x % 3}", m => Heap(m, (int)x % 3), x, z, x, size, reach: 0.8f);
        foreach (var (x, z, size) in new[] { (190f, 180f, 3f), (202f, 194f, 2.6f), (252f, 206f, 3.2f), (184f, 229f, 3f), (178f, 242f, 2.8f),
            (326f, 172f, 3f), (352f, 190f, 2.6f), (440f, 168f, 2.6f), (440f, 244f, 2.4f), (418.9f, 226f, 3f), // this last one leans on the wall: no car gets caught in between
            (54f, 132f, 3f), (78f, 146f, 2.6f), (54f, 192f, 2.8f), (78f, 232f, 3f), (54f, 240f, 2.6f), (124f, 206f, 2.6f), (148f, 102f, 2.8f), (326f, 110f, 2.8f), (364f, 104f, 3f), (269f, 134f, 2.4f) })
            s.PlaceTwice($"block{(int)x % 4}", m => Rocks.Cover(m, (int)x % 4 + 4, [_walls[(int)x % 4]], _walls[(int)x % 4].Mix(_sand, 0.6f)), x, z, x, size);
    }

    private static void Heap(MeshBuilder m, int seed)
    {
        var color = seed == 1 ? _ore : _gravel;
        Rocks.Mountain(m, seed + 3, 1, 0.62f, [color, color.Shade(1.09f)], _sand, 9, 9);
    }

    private static void Stone(MeshBuilder m, Color color)
    {
        m.Use(color);
        m.Turned(Vector3.Zero, new(0.1f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new Vector2(0.6f, 0.55f));
    }

    internal override void Litter(Action<Func<Node>, float, float, float> put)
    {
        put(Curiosities.Bell, 214, 84, 160); // calls the shifts
        foreach (var (x, z) in new[] { (222f, 206f), (166f, 240f), (272f, 198f), (312f, 212f), (432f, 232f) }) put(Hazards.Mine, x, z, 0);
        foreach (var (x, z, degrees) in new[] { (226f, 97f, 10f), (227.4f, 98f, 40f), (286f, 208f, 70f), (258f, 228f, 20f), (434f, 212f, 0f),
            (72f, 222f, 30f) }) put(Breakables.Box, x, z, degrees);
        foreach (var (x, z) in new[] { (138f, 117f), (139.2f, 117.5f), (240f, 103f), (294f, 208f), (426f, 186f), (86f, 246f) }) put(Breakables.Barrel, x, z, 0);
        foreach (var (x, z) in new[] { (243f, 100f), (270f, 100f), (78f, 160f), (78f, 196f), (424f, 160f), (424f, 200f), (232f, 206f) }) put(Fallers.Lamp, x, z, 0);
        for (var i = 0; i < 4; i++) put(Fallers.Fence, 326 + i * 3.1f, 100, 0);
        foreach (var (x, z, degrees) in new[] { (330f, 103f, 5f), (334f, 103.6f, -8f), (142f, 121f, 50f), (288f, 212f, 80f), (438f, 184f, 20f) }) put(Breakables.Planks, x, z, degrees);
        foreach (var (x, z, degrees) in new[] { (200f, 204f, 10f), (236f, 236f, 0f), (432f, 180f, 0f), (66f, 236f, 0f),
            (256f, 150f, 10f) }) put(Breakables.Sandbags, x, z, degrees);
    }

    private static readonly Lazy<Mesh>[] _loads = [.. new[] { _ore, _gravel, _walls[0] }.Select(static color => new Lazy<Mesh>(() => Breakables.Built(m =>
        m.Use(color).Turned(default, new(0.1f, 1, 0.05f), 7, new Vector2(-0.2f, 1.25f), new(0.35f, 1.1f), new(0.9f, 0.5f), new(1.1f, 0.05f)))))];

    /// <summary>What the digger cuts rides to the crusher.</summary>
    internal override void Enliven(Node map, Terrain surface)
    {
        const int loads = 12;
        const float from = 250, speed = 4; // it comes out of the great heap
        var seconds = (from - BeltEnd) / speed;
        for (var i = 0; i < loads; i++)
        {
            var load = new Node("Load", turn: new(0, i * 50, 0)) { new Model { Mesh = _loads[i % _loads.Length].Value, Materials = { new Material(MaterialKind.Solid, Color.White) }, Sight = 2 * Scenery.Small } };
            map.Add(new Node("Cart") { load, new Cart { startPosition = OnBelt(from, from), endPosition = OnBelt(BeltEnd, FirstBelt), cargo = load, speed = speed, timeToStart = i * seconds / loads, loop = true } });
        }

        Vector3 OnBelt(float x, float foot) => new(x, surface.HeightAt(new(foot, 0, Middle.Y)) + Diggers.BeltTop, Middle.Y);
    }

    protected override void Backdrop(MeshBuilder m)
    {
        const float rim = 51;
        Clouds(m, 12, 260, 0xFFFFFF, 15);
        Plain(m, rim, _sand);
        // the works on the rim, and the hills of rock that was carried out of the pit
        foreach (var (x, z, height) in new[] { (-300f, 120f, 46f), (-310f, -150f, 38f), (300f, 250f, 40f) })
            m.At(Matrix4x4.CreateTranslation(x, rim, z), () => Works.Derrick(m, _steel, _machine, height));
        Horizon(m, 16, 400, 260, rim - 2, i => Rocks.Layers(m, i, 50 + 50 * Noise.At(i, 3), 16 + 34 * Noise.At(i, 4), 3, 0.5f, 0.4f, _walls, _sand, 9));
    }
}
