namespace Fenwaith.Content;

/// <summary>Places the rocks of the mining map: heaps and blocks as cover, and small stones at random.</summary>
internal sealed class MiningRocks(Scenery scenery)
{
    private static readonly Prop _greatHeap = CreateHeap("great heap", seed: 4, MiningColors.Ore);
    private static readonly ImmutableArray<Prop> _heaps =
    [
        CreateHeap("heap0", seed: 3, MiningColors.Gravel),
        CreateHeap("heap1", seed: 4, MiningColors.Ore),
        CreateHeap("heap2", seed: 5, MiningColors.Gravel),
    ];
    private static readonly ImmutableArray<Prop> _blocks = Prop.CreateVariants(4, static i =>
        new($"block{i}", mesh => Rocks.AddCoverRock(mesh, seed: i + 4, [MiningColors.Wall[i]], MiningColors.Top[i])));

    private static readonly ImmutableArray<Prop> _rocks =
        Prop.CreateVariants(4, static i => new($"rock{i}", CreateRock(i).AddTo) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _stones = Prop.CreateVariants(2, static i =>
        Prop.CreateSmall($"stone{i}", mesh => AddStone(mesh, i == 0 ? MiningColors.Ore : MiningColors.Gravel.Shade(0.85f))));

    private readonly RandomProps _random = new(scenery);

    public void PlaceCover()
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

    public void ScatterStones()
    {
        _random.Scatter(seed: 51, attempts: 420,
            (x, z) => CanHoldStones(x, z) ? 0.3f + MapNoise.GetPatches(x, z, width: 22, seed: 95) : 0,
            PropPlacement.CreateFactory(_rocks, minSize: 0.4f, sizeRange: 0.6f));
        _random.Scatter(seed: 52, attempts: 2200,
            (x, z) => CanHoldStones(x, z) ? 0.4f + MapNoise.GetPatches(x, z, width: 14, seed: 96) : 0,
            PropPlacement.CreateFactory(_stones, minSize: 0.16f, sizeRange: 0.3f));
        // ore and gravel that trucks have lost
        _random.ScatterAtStarts(seed: 53, attempts: 260,
            static (x, z) => 0.1f + MapNoise.GetPatches(x, z, width: 8, seed: 98),
            PropPlacement.CreateFactory(_stones, minSize: 0.14f, sizeRange: 0.34f));

        // no ore or gravel lies on roads and steep walls
        bool CanHoldStones(float x, float z) =>
            !MiningLand.Roads.IsOnRoad(x, z) && scenery.Ground.GetNormal(x, z).Y >= 0.9f;
    }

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
}
