namespace Fenwaith.Content;

/// <summary>The trees of the jungle map: woods, single palms between them, and a ring of slim trees along the border.</summary>
internal sealed class AztecsTrees(Scenery scenery, BattlePositions battlePositions)
{
    // The ring of trees at the border begins and ends at these distances from the centre of the map, in metres.
    private const float RingStart = 206, RingEnd = 226;

    private static readonly ImmutableArray<Prop> _slimTrees = Prop.CreateVariants(3, static i =>
        new($"slim{i}", mesh => JungleTrees.AddSlim(mesh, i, AztecsColors.Leaf, AztecsColors.YoungLeaf))
        { ShadeRange = 4, BuildCollider = JungleTrees.AddSlimCollider });
    private static readonly ImmutableArray<Prop> _giantTrees = Prop.CreateVariants(4, static i =>
        new($"giant{i}", mesh => JungleTrees.AddGiant(mesh, i, AztecsColors.Leaf, AztecsColors.YoungLeaf))
        { ShadeRange = 4, BuildCollider = JungleTrees.AddGiantCollider });
    private static readonly ImmutableArray<Prop> _palms = Prop.CreateVariants(2, static i =>
        new($"palm{i}", mesh => new Palm(i + 1).AddTo(mesh, AztecsColors.Leaf, AztecsColors.YoungLeaf))
        { ShadeRange = 2, BuildCollider = new Palm(i + 1).AddCollider });

    private readonly RandomProps _random = new(scenery);

    public void PlaceProps()
    {
        const float minSpacing = 11; // metres; wide enough for a tank to turn between two trunks
        _random.ScatterObstacles(seed: 40, attempts: 1500, GetBorderDensity,
            PropPlacement.CreateFactory(_slimTrees, minSize: 0.9f, sizeRange: 0.7f), minSpacing);
        var createGiantTree = PropPlacement.CreateFactory(_giantTrees, minSize: 0.85f, sizeRange: 0.65f);
        var createPalm = PropPlacement.CreateFactory(_palms, minSize: 1.1f, sizeRange: 0.6f);
        _random.ScatterObstacles(seed: 41, attempts: 2500, GetWoodDensity,
            PropPlacement.MixIn(createPalm, createGiantTree, every: 4), minSpacing);
        _random.ScatterObstacles(seed: 44, attempts: 150, GetOpenLandDensity,
            PropPlacement.CreateFactory(_palms, minSize: 0.9f, sizeRange: 0.6f), minSpacing);

        float GetBorderDensity(float x, float z) =>
            MapBorder.GetDistanceFromCentre(x, z) is > RingStart and < RingEnd ? GetTreeMask(x, z) : 0;

        float GetWoodDensity(float x, float z) =>
            MapBorder.GetDistanceFromCentre(x, z) > RingStart ? 0 : GetTreeMask(x, z) * AztecsLand.GetWoodMask(x, z);

        float GetOpenLandDensity(float x, float z) => AztecsLand.GetWoodMask(x, z) > 0 ? 0 : 0.5f * GetTreeMask(x, z);

        // returns 1 where trees can stand, and 0 on paths, on the terrace, in the river, and where players need room
        float GetTreeMask(float x, float z)
        {
            if (AztecsLand.Paths.IsOnRoad(x, z, margin: 1.5f) || battlePositions.MustStayFree(x, z)) return 0;
            return AztecsLand.GetTerraceMask(x, z) > 0.02f || AztecsLand.GetRiverMask(x, z) > 0.05f ? 0 : 1;
        }
    }
}
