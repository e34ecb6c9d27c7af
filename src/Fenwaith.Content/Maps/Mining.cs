namespace Fenwaith.Content;

/// <summary>
/// The mining map: an open-pit mine, in which a giant digger eats into the last ridge. South and north mirror each other, and both teams
/// start on shelves above the pit. There are three routes: the high haul road in the west, the floor below the conveyor, and a narrow cut
/// in the east.
/// </summary>
[MapScene("Scene005_Mining")]
public sealed partial class Mining : MapDesign
{
    private static readonly Color _sand = 0xD9BD98, _floor = 0xC4AC9E, _gravel = 0xAD9282, _ore = 0x857A9C, _road = 0xEAD8BC;
    private static readonly Color[] _walls = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];

    /// <summary>Colours of the tops of low rocks. Players see them against the sand, so they contain only a little of its colour.</summary>
    private static readonly Color[] _tops = [.. _walls.Select(static wall => wall.Mix(_sand, 0.35f))];

    private static readonly Color _machine = 0xF2B134, _steel = 0x5B6472, _shell = 0xE9E4DA, _accent = 0xD9603B;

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
        RimLight = 0.35f,
    };

    public override BattlePlaces Places { get; } = new(
        [(new(166, 80), new(346, 432)), (new(346, 80), new(166, 432))],
        [
            new(200, 240), new(200, 272), new(66, 256), new(430, 256), new(250, 176), new(250, 336), new(196, 188), new(196, 324),
            new(330, 190), new(330, 322), new(70, 160), new(70, 352), new(430, 170), new(430, 342), new(256, 90), new(256, 422),
        ])
    {
        Flags = (_flag, new(_flag.X, Ground.Size - _flag.Y)),
        TeleportPads = [new(64, 256), new(206, 256), new(432, 256)],
        PadColor = 0x5B6472,
    };

    protected override Deposits Deposits { get; } = new()
    {
        Wind = new(-0.6f, 0.8f),
        Dust = _sand,
        Things =
        [
            ("heap", _gravel, _sand), ("great heap", _ore, _sand), ("block0", _walls[0], _tops[0]),
            ("block1", _walls[1], _tops[1]),
            ("block2", _walls[2], _tops[2]), ("block3", _walls[3], _tops[3]), ("crusher", _gravel, _sand),
            ("box", null, _sand), ("tank", null, _sand), ("wreck", null, _sand),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
    };

    private static readonly Vector2 _flag = new(256, 80);

    private const float Floor = 5, Shelf = 14, SpoilHeight = 5, MaxSpoilHeight = 18;
    private static readonly Vector2 _pit = new(240, Middle.Y);

    private static readonly Roads _roads = new(MapSymmetry.NorthAndSouth,
        new(9, new Vector3(70, Shelf, 110), new(130, Shelf, 84), new(256, Shelf, 96), new(380, Shelf, 84),
            new(432, Shelf, 100)),
        // the high haul road
        new(9, new Vector3(92, Shelf, 98), new(64, Shelf, 150), new(68, Shelf, 206), new(64, Shelf, 256)),
        // the ramp from the haul road down to the pit
        new(9, new Vector3(68, Shelf, 206), new(104, 11, 214), new(148, Floor, 226), new(190, Floor, 240)),
        // the road from the camps down to the floor of the pit
        new(10,
            new Vector3(256, Shelf, 96), new(262, Shelf, 116), new(250, Floor, 172),
            new(224, Floor, 214), new(212, Floor, 256))
        { Bank = 14 },
        // the narrow cut in the east
        new(11,
            new Vector3(432, Shelf, 96), new(436, Floor, 152),
            new(428, Floor, 206), new(432, Floor, 256))
        { Bank = 8 },
        // the passage between the cut and the floor of the pit
        new(9, new Vector3(330, Floor, 196), new(428, Floor, 206)) { Bank = 8 });

    /// <summary>Returns 0 on the floor of the pit, and 1 on the shelf around it.</summary>
    private static float OutsidePitMask(float x, float z) =>
        Noise.SmoothStep(133, 143, Vector2.Distance(new(x, z), _pit) + 8 * Noise.Smooth(x / 40, z / 40, 91));

    /// <summary>
    /// Returns the height of the rock at the border: two walls with a ledge between them, around a square with round corners.
    /// </summary>
    private static float BorderHeight(float x, float z)
    {
        const int corners = 7;
        // These distances align the walls with the coarsest triangles of the ground. Otherwise, the walls would visibly change their shape
        // when players drive towards them.
        const float foot = 208, width = 16;
        var (awayX, awayZ) = (MathF.Abs(x - Middle.X), MathF.Abs(z - Middle.Y));
        var away = MathF.Pow(MathF.Pow(awayX, corners) + MathF.Pow(awayZ, corners), 1f / corners);
        var uneven = 1 + 0.25f * Noise.Smooth(x / 45, z / 45, 92);
        return uneven * (18 * Rise(foot) + 20 * Rise(foot + 2 * width));

        float Rise(float from) => Math.Clamp((away - from) / width, 0, 1);
    }

    /// <summary>Returns the height of the last ridge between the pit and the cut, where the digger works.</summary>
    private static float RidgeHeight(float x, float z)
    {
        var fromCrest = MathF.Abs(x - 396 - 3 * MathF.Sin(z / 9));
        return 9 * Noise.SmoothStep(24, 12, fromCrest) * Noise.SmoothStep(44, 32, Middle.Y - z);
    }

    /// <summary>Returns the height of the flat-topped hill that was left standing in each half of the pit.</summary>
    private static float HillHeight(float x, float z) => 7 * Noise.SmoothStep(38, 14, Vector2.Distance(new(x, z), new(194, 188)));

    /// <summary>
    /// Banks of spoil in front of the camps. Their level crests are low enough for players to see the giant digger, but hide the starting
    /// vehicles from the other side of the pit.
    /// </summary>
    private static readonly Road[] _spoilBanks =
        [new(1, new Vector2(157, 118), new(197, 113)), new(1, new Vector2(317, 116), new(357, 116))];

    /// <summary>Returns 1 on the crests of the banks of spoil, and 0 beside them.</summary>
    private static float SpoilMask(float x, float z)
    {
        const float foot = 14, crest = 2, south = 99, north = 132;
        var place = new Vector2(x, DistanceToBorder(z));
        if (place.Y is < south or > north) return 0; // this function is called for the whole map, most of which is far away from the banks
        return Noise.SmoothStep(foot, crest,
            MathF.Min(_spoilBanks[0].Nearest(place).Away, _spoilBanks[1].Nearest(place).Away));
    }

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    protected override float Height(float x, float z)
    {
        var ownZ = DistanceToBorder(z);
        var land = float.Lerp(Floor + HillHeight(x, ownZ), Shelf + RidgeHeight(x, ownZ),
            OutsidePitMask(x, ownZ));
        land += 0.7f * Noise.Layered(x / 30, z / 30, 93);
        land = MathF.Max(land, MathF.Min(land + SpoilHeight * SpoilMask(x, z), MaxSpoilHeight));
        land = _roads.Level(land, x, z);
        return land + BorderHeight(x, z);
    }

    protected override Color GetGroundColor(Vector3 at, Vector3 n)
    {
        var chance = Noise.At((int)at.X, (int)at.Z, 2);
        var patch = Noise.Layered(at.X / 28, at.Z / 28, 94, 2);
        var c = _sand.Mix(_floor, Noise.SmoothStep(Shelf - 2, Floor + 1, at.Y));
        c = c.Mix(_gravel, Noise.SmoothStep(0, 0.6f, patch)).Mix(_ore, 0.6f * Noise.SmoothStep(-0.25f, -0.65f, patch));
        var worn = _roads.GetWear(at.X, at.Z);
        c = c.Mix(_ore, 0.55f * SpoilMask(at.X, at.Z)).Mix(_road, 0.85f * worn);
        // ore that trucks have spilt
        c = c.Mix(_ore, 0.45f * worn * Noise.SmoothStep(0.1f, 0.45f, Noise.Layered(at.X / 11, at.Z / 11, 99)));
        if (n.Y < 0.93f) c = c.Mix(GetRockColor(at.X, at.Z), Noise.SmoothStep(0.93f, 0.86f, n.Y));
        return c.Shade(0.96f + 0.08f * chance);
    }

    /// <summary>
    /// Returns the colour of the rock, whose layers are visible in every wall. Both triangles of a grid cell belong to the same layer.
    /// </summary>
    private Color GetRockColor(float x, float z)
    {
        const float layer = 5.4f;
        var height = Height(MiddleOfCell(x), MiddleOfCell(z)) + 2.4f * Noise.Smooth(x / 36, z / 36, 97);
        return _walls[(int)(height / layer) & 3];

        static float MiddleOfCell(float at) => (MathF.Floor(at / Ground.CellSize) + 0.5f) * Ground.CellSize;
    }

    /// <summary>X coordinate of the conveyor's last piece.</summary>
    private const float LastBeltX = 118;

    /// <summary>X coordinate at which the rock falls off the conveyor into the crusher.</summary>
    private const float BeltEndX = 104.5f;

    private static readonly Lazy<Mesh>[] _rockLoads =
        [.. new[] { _ore, _gravel, _walls[0] }.Select(
            static color => new Lazy<Mesh>(() => Breakables.Built(m => Load(m, color))))];

    private static void Load(MeshBuilder m, Color color) => m.Use(color).Lathe(default, new(0.1f, 1, 0.05f), 7,
        new Vector2(-0.2f, 1.25f), new(0.35f, 1.1f), new(0.9f, 0.5f), new(1.1f, 0.05f));

    private static readonly Lazy<Mesh> _clod = new(static () => Breakables.Built(static m =>
        m.Use(_ore).Lathe(default, new(0.1f, 1, 0.05f), 5, new Vector2(-0.2f, 0.75f), new(0.7f, 0.45f))));

    /// <summary>Moves rock along the conveyor to the crusher, and waste rock onto the banks in front of the camps.</summary>
    internal override void AddMovingScenery(Node map, Terrain surface)
    {
        const int loads = 12, clods = 4, falling = 2;
        const float speed = 4, fall = 8; // metres per second
        const float from = 250; // x coordinate at which the rock comes out of the great heap
        var seconds = (from - BeltEndX) / speed;
        var (onto, off) = (OnBelt(from, from), OnBelt(BeltEndX, LastBeltX));
        for (var i = 0; i < loads; i++)
            Send(_rockLoads[i % _rockLoads.Length].Value, 2 * Scenery.Small, onto, off, speed,
                i * seconds / loads);

        var spreaders = Places.GetPlacesAtStarts(SpreaderAside, SpreaderAhead, SpreaderTurn);
        foreach (var (at, heading) in spreaders)
        {
            var foot = new Vector3(at.X, surface.HeightAt(new(at.X, 0, at.Y)), at.Y);
            var spreader = Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(foot);
            var (start, end, heap) = (On(Pithead.BeltStart), On(Pithead.BeltEnd), On(Pithead.Heap));
            for (var i = 0; i < clods; i++)
                Send(_clod.Value, Scenery.Small, start, end, speed,
                    i * Vector3.Distance(start, end) / speed / clods);
            for (var i = 0; i < falling; i++)
                Send(_clod.Value, Scenery.Small, end, heap, fall,
                    i * Vector3.Distance(end, heap) / fall / falling);

            Vector3 On(Vector3 place) => Vector3.Transform(place, spreader);
        }

        void Send(Mesh mesh, float sight, Vector3 start, Vector3 end, float metresPerSecond, float wait)
        {
            var look =
                new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, DrawDistance = sight };
            var load = new Node("Load", turn: new(0, wait * 17, 0)) { look };
            var cart = new Cart
            {
                startPosition = start,
                endPosition = end,
                cargo = load,
                speed = metresPerSecond,
                timeToStart = wait,
                loop = true,
            };
            map.Add(new Node("Cart") { load, cart });
        }

        Vector3 OnBelt(float x, float groundX) =>
            new(x, surface.HeightAt(new(groundX, 0, Middle.Y)) + Diggers.BeltTop, Middle.Y);
    }

    protected override void AddBackdrop(MeshBuilder m)
    {
        const float rim = 51;
        AddClouds(m, 10, 260, 0xFFFFFF, 15);
        AddPlain(m, rim, _sand);
        // buildings on the rim, and hills of rock from the pit
        foreach (var (x, z, height) in new[] { (-300f, 120f, 46f), (-310f, -150f, 38f) })
            m.At(Matrix4x4.CreateTranslation(x, rim, z), () => Industry.Derrick(m, _steel, _machine, height));
        foreach (var north in new[] { -1, 1 }) // in view of players who start on the opposite side of the pit
        {
            m.At(Turned(-205, 300 * north, 1.1f * north), () => Pithead.WindingTower(m, _steel, _machine));
            m.At(Turned(310, 128 * north, 0.6f * north), () => Pithead.Smelter(m, _shell, _accent));
        }
        AddToHorizon(m, 16, 400, 260, rim - 2, i =>
            Rocks.Layers(m, i, 50 + 50 * Noise.At(i, 3), 16 + 34 * Noise.At(i, 4), 3, 0.5f, 0.4f, _walls, _sand, 9));

        static Matrix4x4 Turned(float x, float z, float turn) =>
            Matrix4x4.CreateScale(1.8f) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(x, rim, z);
    }
}
