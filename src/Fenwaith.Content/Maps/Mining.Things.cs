namespace Fenwaith.Content;

// This part places the scenery of the mining map.
public sealed partial class Mining
{
    protected override void PlaceScenery(Scenery s)
    {
        PlaceDigger(s);
        PlaceBridgesAndTrucks(s);
        PlaceCamps(s);
        PlaceCover(s);
        PlaceEdgePoles(s);
        ScatterStones(s);
        AddRuts(s);
    }

    /// <summary>Adds the ruts of the large trucks, which drive from the camps down into the pit.</summary>
    private static void AddRuts(Scenery s)
    {
        Press(new(112, 62), new(158, 84), new(208, 93), new(248, 90), new(257, 112), new(260, 136), new(246, 172));
        Press(new(404, 62), new(354, 83), new(308, 93), new(266, 90), new(257, 112), new(257, 138), new(242, 176));

        void Press(params Vector2[] way) => s.AddRuts(apart: 3.8f, width: 0.66f, way);
    }

    /// <summary>Places the giant digger at the ridge, and the conveyor that carries its rock to the crusher above the pit.</summary>
    private static void PlaceDigger(Scenery s)
    {
        const float x = 318, east = MathF.PI / 2;
        var z = Middle.Y;
        s.Place("undercarriage", static m => Diggers.Undercarriage(m, _machine), x, z, east, reach: 6);
        s.Place("superstructure", static m => Diggers.Superstructure(m, _machine), x, z, east,
            reach: 6, solid: Diggers.SuperstructureCollider);
        s.Place("wheel", static m => Diggers.Wheel(m, _machine), x, z, east, reach: 4);
        for (var i = 0; i < 6; i++)
            s.Place("belt", static m => Diggers.Belt(m, _machine),
                LastBeltX + i * Diggers.BeltLength, z, east, reach: 4,
                solid: Diggers.BeltCollider);
        var aboveBelt = s.Ground.GetPoint(BeltEndX, z).Y - s.Ground.GetPoint(LastBeltX, z).Y;
        s.Place("hopper", static m => Diggers.Hopper(m, _machine), BeltEndX, z, east, sink: aboveBelt,
            reach: 4);
        s.Place("crusher", static m => Diggers.Crusher(m, _machine), 95, z, east, reach: 6);
    }

    /// <summary>Places trucks, and the bridges over the cut, which are closed.</summary>
    private static void PlaceBridgesAndTrucks(Scenery s)
    {
        const float cut = 432, bridge = 184, acrossCut = 40, east = MathF.PI / 2;
        // only this length is solid, because vehicles that slide down the walls would get stuck under the bridge's ends
        const float overFloor = 24;
        s.PlaceInBothHalves("gangway", static m => Industry.Gangway(m, _steel, _machine, acrossCut),
            cut, bridge, east, reach: 4, solid: static m => Industry.GangwayCollider(m, overFloor));
        foreach (var end in new[] { -1, 1 })
            s.PlaceInBothHalves("barrier", static m => Industry.Barrier(m, _machine),
                cut + end * (acrossCut / 2 + 1), bridge, east);

        foreach (var (x, z, turn) in new[] { (160f, 207f, 0.9f), (293.6f, 111.3f, 1.3f), (78f, 176f, 0.1f), (434.5f, 190f, 3.3f) })
            s.PlaceInBothHalves("truck", static m => Diggers.Truck(m, _machine), x, z, turn, 1.1f, reach: 4);
    }

    /// <summary>Metres from each starting point to its spreader, measured to the right. Negative values are to the left.</summary>
    private const float SpreaderAside = -24;

    /// <summary>Metres from each starting point to its spreader, measured towards the enemy.</summary>
    private const float SpreaderAhead = 30;

    /// <summary>Heading of the spreaders in radians, relative to the direction of the enemy. They stand along the banks of spoil.</summary>
    private const float SpreaderTurn = 1.22f;

    private void PlaceCamps(Scenery s)
    {
        s.PlaceInBothHalves("tower", static m => Outpost.Tower(m, _steel, _shell, _machine), 233, 110, 0.3f);
        Tank(136, 112);
        Tank(131, 114.5f);
        BlueBox(219.4f, 104.8f, 1.4f); // this container leaves room for the largest tank beside it
        RedBox(284.6f, 108.5f, 1.2f);
        BlueBox(396, 118, 0.4f);
        RedBox(392, 124, 0.7f);
        BlueBox(112, 124, 2);
        RedBox(290, 214, 0.5f);
        BlueBox(290, 232, 1.1f);
        s.PlaceAtStarts(Places, "spreader", static m => Pithead.Spreader(m, _machine),
            SpreaderAside, SpreaderAhead, SpreaderTurn, reach: 4, solid: Pithead.SpreaderCollider);
        s.PlaceAtStarts(Places, "fresh spoil", static m => Pithead.FreshSpoil(m, _ore),
            SpreaderAside, SpreaderAhead, SpreaderTurn, sight: Scenery.Small);
        s.PlaceAtStarts(Places, "wreck", static m => Relics.Wreck(m, 0x8E5A50), 25, 36, -0.8f);

        void Tank(float x, float z) =>
            s.PlaceInBothHalves("tank", static m => Outpost.Tank(m, _shell, _machine), x, z, x);
        void RedBox(float x, float z, float turn) =>
            s.PlaceInBothHalves("box1", static m => Outpost.Container(m, 0xD9603B), x, z, turn);
        void BlueBox(float x, float z, float turn) =>
            s.PlaceInBothHalves("box2", static m => Outpost.Container(m, 0x3D7F9A), x, z, turn);
    }

    private static void PlaceCover(Scenery s)
    {
        (float X, float Z, float Size)[] heaps =
            [(146, 190, 9), (282, 166, 10), (340, 226, 8), (300, 190, 6), (162, 160, 8), (376, 142, 7), (160, 134, 7)];
        (float X, float Z, float Size)[] blocks =
        [
            (190, 180, 3), (202, 194, 2.6f), (252, 206, 3.2f), (184, 229, 3), (178, 242, 2.8f),
            (326, 172, 3), (352, 190, 2.6f), (442.4f, 168, 2.6f), (443, 244, 2.4f),
            (418.9f, 226, 3), // blocks near a wall touch it, so that no car gets stuck in between
            (52.4f, 132, 3), (78, 146, 2.6f), (51, 192, 2.8f), (78, 232, 3), (51.4f, 240, 2.6f),
            (124, 206, 2.6f), (148, 102, 2.8f), (318, 117, 2.8f), (364, 104, 3), (269, 134, 2.4f),
        ];

        // Rock from the conveyor. The first heap hides the ramps from each other. The second closes the gap below the digger's wheel, in
        // which tanks would get stuck.
        s.Place("great heap", static m => RockHeap(m, 1), 252, Middle.Y, 0.4f, 27, reach: 0.8f);
        s.Place("heap0", static m => RockHeap(m, 0), 366, Middle.Y, 0.8f, 9, reach: 0.8f);
        foreach (var (x, z, size) in heaps)
            s.PlaceInBothHalves($"heap{(int)x % 3}", m => RockHeap(m, (int)x % 3), x, z, x, size, reach: 0.8f);
        foreach (var (x, z, size) in blocks) s.PlaceInBothHalves($"block{(int)x % 4}", m => Block(m, (int)x % 4), x, z, x, size);

        static void Block(MeshBuilder m, int kind) => Rocks.CoverRock(m, kind + 4, [_walls[kind]], _tops[kind]);
    }

    private static void RockHeap(MeshBuilder m, int seed)
    {
        var color = seed == 1 ? _ore : _gravel;
        Rocks.Mountain(m, seed + 3, 1, 0.62f, [color, color.Shade(1.09f)], _sand, 9, 9);
    }

    /// <summary>Places poles along the edge of the pit, except where a road crosses it.</summary>
    private static void PlaceEdgePoles(Scenery s)
    {
        const int poles = 64;
        for (var i = 0; i < poles; i++)
        {
            var angle = i * MathF.Tau / poles;
            var (way, away) = (new Vector2(MathF.Sin(angle), MathF.Cos(angle)), 120f);
            var at = _pit + way * away;
            while (OutsidePitMask(at.X, DistanceToBorder(at.Y)) < 1) at = _pit + way * ++away;
            if (!_roads.IsOn(at.X, at.Y))
                s.Place("marker", static m => Industry.Marker(m, 0xD9603B), at.X, at.Y,
                    sight: Scenery.Small);
        }
    }

    private void ScatterStones(Scenery s)
    {
        s.Scatter(51, 420, (x, z) => Free(x, z) * (0.3f + Noise.Smooth(x / 22, z / 22, 95)), (x, z, i) =>
        {
            var size = 0.4f + 0.6f * Noise.At(i, 9);
            s.Place("rock" + i % 4, Build, x, z, i, size, sight: Scenery.Small);

            void Build(MeshBuilder m) =>
                Rocks.Layers(m, i % 4, 1, 0.62f, 2, 0.42f, 0.75f, _walls, _tops[1], 6, hasBays: false);
        });
        s.Scatter(52, 2200, (x, z) => Free(x, z) * (0.4f + Noise.Smooth(x / 14, z / 14, 96)), (x, z, i) =>
            Stone(x, z, i, 0.16f + 0.3f * Noise.At(i, 9)));
        // ore and gravel that trucks have lost
        s.ScatterAtStarts(Places, 53, 260, static (x, z) => 0.1f + Noise.Smooth(x / 8, z / 8, 98), (x, z, i) =>
            Stone(x, z, i, 0.14f + 0.34f * Noise.At(i, 9)));

        // nothing lies on roads and walls
        float Free(float x, float z) => _roads.IsOn(x, z) || s.Ground.Normal(x, z).Y < 0.9f ? 0 : 1;

        void Stone(float x, float z, int i, float size)
        {
            var color = i % 2 == 0 ? _ore : _gravel.Shade(0.85f);
            s.Place("stone" + i % 2, Build, x, z, i, size, reach: 0.4f, sight: Scenery.Tiny);

            void Build(MeshBuilder m) =>
                m.Use(color).Lathe(Vector3.Zero, new(0.1f, 1, 0.1f), 5, new Vector2(-0.1f, 1), new(0.6f, 0.55f));
        }
    }

    internal override void AddReactiveProps(Action<Func<Node>, float, float, float> put)
    {
        (float X, float Z)[] mines = [(222, 206), (166, 240), (272, 198), (312, 212), (432, 232)];
        (float X, float Z, float Degrees)[] boxes =
            [(226, 97, 10), (227.4f, 98, 40), (286, 208, 70), (258, 228, 20), (434, 212, 0), (72, 222, 30)];
        (float X, float Z)[] barrels = [(138, 117), (139.2f, 117.5f), (240, 103), (294, 208), (426, 186), (86, 246)];
        (float X, float Z)[] lamps = [(243, 100), (270, 100), (78, 160), (78, 196), (424, 160), (424, 200), (232, 206)];
        (float X, float Z, float Degrees)[] planks =
            [(330, 103, 5), (334, 103.6f, -8), (142, 121, 50), (285.6f, 211.4f, 80), (439.2f, 183.5f, 20)];
        (float X, float Z, float Degrees)[] sandbags = [(200, 204, 10), (236, 236, 0), (432, 180, 0), (66, 236, 0), (256, 150, 10)];

        put(MovingProps.Bell, 214, 84, 160); // this bell rings for the miners' shifts
        foreach (var (x, z) in mines) put(Hazards.Mine, x, z, 0);
        foreach (var (x, z, degrees) in boxes) put(Breakables.Box, x, z, degrees);
        foreach (var (x, z) in barrels) put(Breakables.Barrel, x, z, 0);
        foreach (var (x, z) in lamps) put(FallingProps.Lamp, x, z, 0);
        for (var i = 0; i < 4; i++) put(FallingProps.Fence, 326 + i * 3.1f, 100, 0);
        foreach (var (x, z, degrees) in planks) put(Breakables.Planks, x, z, degrees);
        foreach (var (x, z, degrees) in sandbags) put(Breakables.Sandbags, x, z, degrees);
    }
}
