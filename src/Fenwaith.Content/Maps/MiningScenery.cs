namespace Fenwaith.Content;

/// <summary>The camps, heaps, rocks and stones of the mining map.</summary>
internal sealed class MiningScenery(Scenery scenery)
{
    private static readonly Prop _edgePole =
        new("marker", static mesh => RoadMarks.AddEdgePole(mesh, MiningColors.Accent)) { DrawDistance = Scenery.MediumDistance };
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, PropColors.Steel, MiningColors.Building, MiningColors.Machine).AddParts());
    private static readonly Prop _fuelTank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, MiningColors.Building, MiningColors.Machine));
    private static readonly Prop _redContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, MiningColors.Accent));
    private static readonly Prop _blueContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, 0x3D7F9A));
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x8E5A50).AddParts());

    private static readonly Prop _greatHeap = CreateHeap("great heap", seed: 4, MiningColors.Ore);
    private static readonly ImmutableArray<Prop> _heaps =
    [
        CreateHeap("heap0", seed: 3, MiningColors.Gravel),
        CreateHeap("heap1", seed: 4, MiningColors.Ore),
        CreateHeap("heap2", seed: 5, MiningColors.Gravel),
    ];
    private static readonly ImmutableArray<Prop> _blocks = Prop.CreateVariants(4, static i =>
        new($"block{i}", mesh => Rocks.AddCoverRock(mesh, i + 4, [MiningColors.Wall[i]], MiningColors.Top[i])));

    private static readonly ImmutableArray<Prop> _rocks =
        Prop.CreateVariants(4, static i => new($"rock{i}", CreateRock(i).AddTo) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _stones = Prop.CreateVariants(2, static i =>
        Prop.CreateSmall($"stone{i}", mesh => AddStone(mesh, i == 0 ? MiningColors.Ore : MiningColors.Gravel.Shade(0.85f))));

    /// <summary>Creates a heap with a radius of one metre, which is enlarged where it stands.</summary>
    private static Prop CreateHeap(string name, int seed, Color color)
    {
        var heap = new Mountain(seed, Radius: 1, Height: 0.62f)
        {
            RockColors = [color, color.Shade(1.09f)], CoverColor = MiningColors.Sand, SideCount = 9,
            CoverThreshold = float.PositiveInfinity, // no sand lies on heaps
        };
        return new(name, heap.AddTo) { ShadeRange = 0.8f };
    }

    private static LayeredRock CreateRock(int seed) => new(seed, Radius: 1, Height: 0.62f, LayerCount: 2)
    {
        Colors = MiningColors.Wall, TopColor = MiningColors.Top[1], Taper = 0.42f, Roughness = 0.75f, SideCount = 6, HasRecesses = false,
    };

    private static void AddStone(MeshBuilder mesh, Color color) =>
        mesh.UsePaint(color).AddLathe(Vector3.Zero, new(0.1f, 1, 0.1f), sideCount: 5, new Ring(-0.1f, 1), new(0.6f, 0.55f));

    public void PlaceProps()
    {
        var machines = new MiningMachines(scenery);
        machines.PlaceProps();
        PlaceCamps();
        machines.PlaceSpreaders();
        // the position is relative to each starting point
        scenery.PlaceAtStarts([new(_wreck, 25, 36, Heading: -0.8f)]);
        PlaceCover();
        PlaceEdgePoles();
        ScatterStones();
        AddRuts();
    }

    private void PlaceCamps()
    {
        scenery.PlaceInBothHalves(
        [
            new(_tower, 233, 110, Heading: 0.3f),
            PropPlacement.AtAnyHeading(_fuelTank, new(136, 112)),
            PropPlacement.AtAnyHeading(_fuelTank, new(131, 114.5f)),
            new(_blueContainer, 219.4f, 104.8f, Heading: 1.4f), // this container leaves room for the largest tank beside it
            new(_redContainer, 284.6f, 108.5f, Heading: 1.2f),
            new(_blueContainer, 396, 118, Heading: 0.4f),
            new(_redContainer, 392, 124, Heading: 0.7f),
            new(_blueContainer, 112, 124, Heading: 2),
            new(_redContainer, 290, 214, Heading: 0.5f),
            new(_blueContainer, 290, 232, Heading: 1.1f),
        ]);
    }

    private void PlaceCover()
    {
        scenery.Place(
        [
            new(_greatHeap, 252, MapDesign.Centre.Z, Heading: 0.4f, Scale: 27), // hides the ramps from each other
            new(_heaps[0], 366, MapDesign.Centre.Z, Heading: 0.8f, Scale: 9), // keeps tanks from getting stuck below the digger's wheel
        ]);
        scenery.PlaceVariants(_heaps,
        [
            // x, z, size
            new(146, 190, 9), new(282, 166, 10), new(340, 226, 8), new(300, 190, 6), new(162, 160, 8), new(376, 142, 7), new(160, 134, 7),
        ]);
        // blocks near a wall touch it, so that no car gets stuck in between
        scenery.PlaceVariants(_blocks,
        [
            // x, z, size
            new(190, 180, 3), new(202, 194, 2.6f), new(252, 206, 3.2f), new(184, 229, 3), new(178, 242, 2.8f),
            new(326, 172, 3), new(352, 190, 2.6f), new(442.4f, 168, 2.6f), new(443, 244, 2.4f), new(418.9f, 226, 3),
            new(52.4f, 132, 3), new(78, 146, 2.6f), new(51, 192, 2.8f), new(78, 232, 3), new(51.4f, 240, 2.6f),
            new(124, 206, 2.6f), new(148, 102, 2.8f), new(318, 117, 2.8f), new(364, 104, 3), new(269, 134, 2.4f),
        ]);
    }

    private void PlaceEdgePoles()
    {
        const int poleCount = 64;
        for (var i = 0; i < poleCount; i++)
        {
            var position = FindPitEdge(angle: i * MathF.Tau / poleCount);
            if (!MiningLand.Roads.IsOnRoad(position.X, position.Z)) scenery.Place([new(_edgePole, position.X, position.Z)]);
        }
    }

    /// <summary>Walks away from the centre of the pit, and returns the first position on the shelf around it.</summary>
    private static Vector2 FindPitEdge(float angle)
    {
        const float minDistance = 120; // metres from the centre; everything closer is on the floor of the pit
        var direction = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
        for (var distance = minDistance; ; distance++)
        {
            var position = MiningLand.PitCentre + direction * distance;
            if (MiningLand.GetShelfMask(position.X, position.Z) >= 1) return position;
        }
    }

    private void ScatterStones()
    {
        scenery.Scatter(seed: 51, attempts: 420, (x, z) => IsLevel(x, z) ? 0.3f + MapNoise.GetPatches(x, z, width: 22, seed: 95) : 0,
            PropPlacement.CreateFactory(_rocks, minSize: 0.4f, sizeRange: 0.6f));
        scenery.Scatter(seed: 52, attempts: 2200, (x, z) => IsLevel(x, z) ? 0.4f + MapNoise.GetPatches(x, z, width: 14, seed: 96) : 0,
            PropPlacement.CreateFactory(_stones, minSize: 0.16f, sizeRange: 0.3f));
        // ore and gravel that trucks have lost
        scenery.ScatterAtStarts(seed: 53, attempts: 260, static (x, z) => 0.1f + MapNoise.GetPatches(x, z, width: 8, seed: 98),
            PropPlacement.CreateFactory(_stones, minSize: 0.14f, sizeRange: 0.34f));

        // no ore or gravel lies on roads and steep walls
        bool IsLevel(float x, float z) => !MiningLand.Roads.IsOnRoad(x, z) && scenery.Ground.GetNormal(x, z).Y >= 0.9f;
    }

    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 3.8f, width: 0.66f,
            [new(112, 62), new(158, 84), new(208, 93), new(248, 90), new(257, 112), new(260, 136), new(246, 172)]);
        scenery.Ruts.Add(spacing: 3.8f, width: 0.66f,
            [new(404, 62), new(354, 83), new(308, 93), new(266, 90), new(257, 112), new(257, 138), new(242, 176)]);
    }
}
