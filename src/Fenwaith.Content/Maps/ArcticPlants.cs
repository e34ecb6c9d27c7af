namespace Fenwaith.Content;

/// <summary>Firs, grass, and what the wind has made of the snow on the arctic map.</summary>
internal sealed class ArcticPlants(Scenery scenery, BattlePositions battlePositions)
{
    private static readonly ImmutableArray<Prop> _firs = Prop.CreateVariants(3, static i =>
        new($"fir{i}", m => Fir.AddTo(m, i, 0x47776F, 0xEFF5FA)) { BuildCollider = BareTree.AddCollider });
    private static readonly ImmutableArray<Prop> _snowRidges = Prop.CreateVariants(2, static i =>
        new($"ridge{i}", m => AddSnowRidge(m, i)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _iceClumps =
        Prop.CreateVariants(2, static i => Prop.CreateSmall($"clump{i}", m => AddIceClump(m, i)));
    private static readonly ImmutableArray<Prop> _tufts = Prop.CreateVariants(3, static i => Prop.CreateSmall($"grass{i}",
        m => SmallPlants.AddTuft(m, i, i == 0 ? ArcticColors.DryGrass : ArcticColors.GreyGrass, 5, 0.5f, 0.36f)));

    public void PlaceProps()
    {
        scenery.Scatter(seed: 11, attempts: 4200, (x, z) => CanHoldTrees(x, z) ? ArcticLand.GetWoodMask(x, z) + 0.02f : 0,
            new RandomProps(_firs, MinSize: 1, SizeRange: 0.9f), minSpacing: 7);
        scenery.Scatter(seed: 14, attempts: 1300,
            (x, z) => CanHoldRidges(x, z) ? 0.3f + MapNoise.GetPatches(x, z, width: 20, seed: 17) : 0, CreateRidge);
        scenery.Scatter(seed: 13, attempts: 1500, (x, z) => IsOpenArea(x, z) ? 0 : 0.25f + MapNoise.GetPatches(x, z, width: 14, seed: 16),
            new RandomProps(_iceClumps, MinSize: 0.25f, SizeRange: 0.5f));
        // grass that sticks out of the snow
        scenery.ScatterAtStarts(seed: 15, attempts: 240, static (x, z) => 0.1f + MapNoise.GetPatches(x, z, width: 9, seed: 18),
            new RandomProps(_tufts, MinSize: 0.8f, SizeRange: 0.8f));
    }

    private bool CanHoldTrees(float x, float z) =>
        !ArcticLand.Tracks.IsOnRoad(x, z, margin: 1) && ArcticLand.GetRiverMask(x, z) <= 0.05f && !IsSteep(x, z) && !IsOpenArea(x, z);

    private bool CanHoldRidges(float x, float z) =>
        ArcticLand.GetRiverMask(x, z) < 0.05f && !ArcticLand.Tracks.IsOnRoad(x, z) && !IsSteep(x, z) && !IsOpenArea(x, z);

    private static bool IsSteep(float x, float z) => ArcticLand.GetShelfMask(x, z) is > 0.02f and < 0.98f;

    /// <summary>
    /// Whether a position must stay free of trees and ridges: at starting points, at flags, and in the open middle of the map.
    /// </summary>
    private bool IsOpenArea(float x, float z) =>
        battlePositions.MustStayFree(x, z) || Vector2.Distance(MapDesign.Centre, new(x, z)) < 40;

    /// <summary>Creates a ridge of snow. All ridges lie across the wind.</summary>
    private static PropPlacement CreateRidge(float x, float z, int i) =>
        new(_snowRidges[i % 2], x, z, Heading: 2.2f + 0.5f * Noise.GetValue(i, 8), Scale: 0.7f + 1.3f * Noise.GetValue(i, 9))
        {
            SinkDepth = 0.1f,
            FollowsSlope = true,
        };

    /// <summary>Adds a ridge of snow shaped by the wind: long, low, and steep on one side.</summary>
    private static void AddSnowRidge(MeshBuilder mesh, int seed)
    {
        Vector3 leftEnd = new(-2.4f, 0, 0.2f), rightEnd = new(2.2f, 0, -0.1f), top = new(-0.5f + 0.8f * seed, 0.42f, 0.14f);
        Vector3 leePoint = new(0.2f, 0, 0.5f), windwardPoint = new(-0.2f, 0, -1.5f);
        mesh.UseFlatPaint(ArcticColors.Snow);
        mesh.AddTriangle(leftEnd, windwardPoint, top);
        mesh.AddTriangle(windwardPoint, rightEnd, top);
        mesh.AddTriangle(top, rightEnd, leePoint);
        mesh.AddTriangle(top, leePoint, leftEnd);
    }

    private static void AddIceClump(MeshBuilder mesh, int seed) => mesh.UsePaint(seed == 0 ? ArcticColors.Snow : 0x7C8998)
        .AddLathe(Vector3.Zero, new(0.2f * seed - 0.2f, 1, 0.1f), 5, new Ring(-0.1f, 1), new(0.45f, 0.55f));
}
