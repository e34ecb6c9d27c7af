namespace Fenwaith.Content;

/// <summary>Scatters firs, grass, and clumps and ridges of snow over the arctic map.</summary>
internal sealed class ArcticPlants(Scenery scenery, BattlePositions battlePositions)
{
    private static readonly ImmutableArray<Prop> _firs = Prop.CreateVariants(3, static i =>
        new($"fir{i}", mesh => new Fir(mesh, i, needleColor: 0x47776F, snowColor: 0xEFF5FA).AddParts())
        { BuildCollider = BareTree.AddCollider }); // only the trunk
    private static readonly ImmutableArray<Prop> _snowRidges = Prop.CreateVariants(2, static i =>
        new($"ridge{i}", mesh => IceProps.AddSnowRidge(mesh, i, ArcticColors.Snow)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _clumps =
        Prop.CreatePebbles("clump", [ArcticColors.Snow, 0x7C8998], height: 0.45f, topRadius: 0.55f);
    private static readonly ImmutableArray<Prop> _tufts = Prop.CreateVariants(3, static i =>
    {
        var color = i == 0 ? ArcticColors.DryGrass : ArcticColors.GreyGrass;
        return Prop.CreateSmall($"grass{i}", mesh => SmallPlants.AddTuft(mesh, i, color, leafCount: 5, height: 0.5f, spread: 0.36f));
    });

    private readonly RandomProps _random = new(scenery);

    public void PlaceProps()
    {
        // trees first, because they keep a distance from everything that has been placed before
        _random.ScatterObstacles(seed: 11, attempts: 4200, GetFirDensity,
            PropPlacement.CreateFactory(_firs, minSize: 1, sizeRange: 0.9f), minSpacing: 7);
        _random.Scatter(seed: 14, attempts: 1300, GetRidgeDensity, CreateRidge);
        _random.Scatter(seed: 13, attempts: 1500, GetClumpDensity,
            PropPlacement.CreateFactory(_clumps, minSize: 0.25f, sizeRange: 0.5f));
        // grass that sticks out of the snow
        _random.ScatterAtStarts(seed: 15, attempts: 240,
            static (x, z) => 0.1f + MapNoise.GetPatches(x, z, width: 9, seed: 18),
            PropPlacement.CreateFactory(_tufts, minSize: 0.8f, sizeRange: 0.8f));
    }

    private float GetFirDensity(float x, float z)
    {
        const float densityBetweenWoods = 0.02f;
        return IsUnusedSnow(x, z, roadMargin: 1) ? ArcticLand.GetWoodMask(x, z) + densityBetweenWoods : 0;
    }

    private float GetRidgeDensity(float x, float z) =>
        IsUnusedSnow(x, z, roadMargin: 0) ? 0.3f + MapNoise.GetPatches(x, z, width: 20, seed: 17) : 0;

    private float GetClumpDensity(float x, float z) =>
        IsKeptFree(x, z) ? 0 : 0.25f + MapNoise.GetPatches(x, z, width: 14, seed: 16);

    /// <summary>Whether a position is off the roads, the river and the edges of the ice shelf, and needn't stay free.</summary>
    private bool IsUnusedSnow(float x, float z, float roadMargin)
    {
        var isAtShelfEdge = ArcticLand.GetShelfMask(x, z) is > 0.02f and < 0.98f;
        return !isAtShelfEdge && ArcticLand.GetRiverMask(x, z) < 0.05f && !ArcticLand.Tracks.IsOnRoad(x, z, roadMargin)
            && !IsKeptFree(x, z);
    }

    /// <summary>Whether a position is at a starting point, at a flag, or in the open middle of the map.</summary>
    private bool IsKeptFree(float x, float z)
    {
        const float openRadius = 40;
        return battlePositions.MustStayFree(x, z) || Vector2.Distance(MapDesign.Centre, new(x, z)) < openRadius;
    }

    /// <summary>Creates a ridge of snow. All ridges lie across the wind.</summary>
    private static PropPlacement CreateRidge(float x, float z, int number)
    {
        const float minHeading = 2.2f, headingRange = 0.5f; // radians
        var heading = minHeading + headingRange * Noise.GetValue(number, 8);
        var size = 0.7f + 1.3f * Noise.GetValue(number, 9);
        return new(_snowRidges[number % _snowRidges.Length], x, z, heading, size) { SinkDepth = 0.1f, FollowsSlope = true };
    }
}
