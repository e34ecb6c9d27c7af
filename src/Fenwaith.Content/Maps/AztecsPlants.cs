namespace Fenwaith.Content;

/// <summary>The undergrowth of the jungle map: ferns, flowers, grass and water lilies.</summary>
internal sealed class AztecsPlants(Scenery scenery)
{
    private static readonly ImmutableArray<Prop> _ferns = CreateFerns("fern", AztecsColors.YoungLeaf);
    private static readonly ImmutableArray<Prop> _flowers = CreateFerns("flower", AztecsColors.Blossom);
    private static readonly ImmutableArray<Prop> _lilies = Prop.CreateVariants(2, static i =>
        new($"lily{i}", mesh => SmallPlants.AddWaterLily(mesh, i, leafColor: 0x6FA84C, flowerColor: 0xF6DCE2))
        { ShadeRange = 0.4f, DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _grass =
        CreateTufts("grass", static i => i == 0 ? AztecsColors.YoungLeaf : AztecsColors.DarkGrass);
    private static readonly ImmutableArray<Prop> _floweringGrass = CreateTufts("bloom", static _ => AztecsColors.Blossom);

    private static ImmutableArray<Prop> CreateFerns(string name, Color tipColor) => Prop.CreateVariants(2, i =>
        new($"{name}{i}", mesh => SmallPlants.AddFern(mesh, i, AztecsColors.Leaf, tipColor)) { DrawDistance = Scenery.MediumDistance });

    private static ImmutableArray<Prop> CreateTufts(string name, Func<int, Color> getColor) => Prop.CreateVariants(3, i =>
        Prop.CreateSmall($"{name}{i}", mesh => SmallPlants.AddTuft(mesh, i, getColor(i), leafCount: 6, height: 0.6f, spread: 0.4f)));

    private readonly RandomProps _random = new(scenery);

    public void PlaceProps()
    {
        ScatterFerns();
        PlaceWaterLilies();
        ScatterGrass();
    }

    /// <summary>Returns 1 where small plants can grow, closer to paths and water than trees. Otherwise 0.</summary>
    private static float GetSmallPlantMask(float x, float z)
    {
        if (AztecsLand.Paths.IsOnRoad(x, z, margin: -1)) return 0;
        return AztecsLand.GetTerraceMask(x, z) > 0.3f || AztecsLand.GetRiverMask(x, z) > 0.5f ? 0 : 1;
    }

    private void ScatterFerns()
    {
        var createFern = PropPlacement.CreateFactory(_ferns, minSize: 1, sizeRange: 1.4f);
        var createFlower = PropPlacement.CreateFactory(_flowers, minSize: 1, sizeRange: 1.4f);
        _random.Scatter(seed: 42, attempts: 2000,
            static (x, z) => MapBorder.GetDistanceFromCentre(x, z) > 222 ? 0 : GetSmallPlantMask(x, z) * GetFernDensity(x, z),
            PropPlacement.MixIn(createFlower, createFern, every: 5));

        static float GetFernDensity(float x, float z) =>
            0.6f * AztecsLand.GetWoodMask(x, z) + 0.6f * Noise.SmoothStep(0.2f, 0.6f, MapNoise.GetPatches(x, z, width: 22, seed: 85));
    }

    /// <summary>Places water lilies where no vehicles drive: in deep water, away from the ford.</summary>
    private void PlaceWaterLilies()
    {
        const int attempts = 90, seed = 45;
        var createLily = PropPlacement.CreateFactory(_lilies, minSize: 1, sizeRange: 0.7f);
        for (var i = 0; i < attempts; i++)
        {
            // a random position in the eastern part of the river
            var x = 270 + 190 * Noise.GetValue(i, 1, seed);
            var z = MapDesign.Centre.Z + 40 * (Noise.GetValue(i, 2, seed) - 0.5f);
            var isDeep = AztecsLand.GetRiverMask(x, z) > 0.75f && MathF.Abs(x - AztecsLand.FordX) > 16;
            var isInPatch = MapNoise.GetPatches(x, z, width: 15, seed: 87) > -0.1f;
            if (!isDeep || !isInPatch) continue;
            var waterDepth = AztecsLand.WaterHeight - scenery.Ground.GetHeight(x, z);
            scenery.Place([createLily(x, z, i) with { Elevation = waterDepth }]);
        }
    }

    private void ScatterGrass()
    {
        _random.Scatter(seed: 43, attempts: 3600,
            static (x, z) => GetSmallPlantMask(x, z) * (0.25f + MapNoise.GetPatches(x, z, width: 15, seed: 86)),
            PropPlacement.CreateFactory(_grass, minSize: 0.8f, sizeRange: 0.8f));
        var createTuft = PropPlacement.CreateFactory(_grass, minSize: 0.9f, sizeRange: 0.9f);
        var createFloweringTuft = PropPlacement.CreateFactory(_floweringGrass, minSize: 0.9f, sizeRange: 0.9f);
        _random.ScatterAtStarts(seed: 46, attempts: 300,
            static (x, z) => GetSmallPlantMask(x, z) * (0.2f + MapNoise.GetPatches(x, z, width: 9, seed: 88)),
            PropPlacement.MixIn(createFloweringTuft, createTuft, every: 9));
    }
}
