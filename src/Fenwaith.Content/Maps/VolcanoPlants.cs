namespace Fenwaith.Content;

/// <summary>Scatters stones, dead trees, dry grass and glowing cracks over the volcano map.</summary>
internal sealed class VolcanoPlants(Scenery scenery)
{
    private static readonly ImmutableArray<Prop> _cracks = Prop.CreateVariants(3, static i =>
        new($"crack{i}", mesh => VolcanicRocks.AddCrack(mesh, i, VolcanoColors.Lava)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _deadTrees = Prop.CreateVariants(3, static i =>
        new($"dead{i}", mesh => BareTree.AddTo(mesh, i, barkColor: 0x2E2930)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _rocks = Prop.CreateVariants(4, static i =>
        new($"rock{i}", mesh => Rocks.AddCoverRock(mesh, i, VolcanoColors.Rock, VolcanoColors.Ash))
        { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _cinders =
        Prop.CreatePebbles("cinder", [0x3A343F, 0x8A7E85], height: 0.6f, topRadius: 0.5f);
    private static readonly ImmutableArray<Prop> _dryTufts = Prop.CreateVariants(3, static i =>
    {
        var color = i == 0 ? VolcanoColors.DryGrass : VolcanoColors.DarkGrass;
        return Prop.CreateSmall($"dry{i}", mesh => SmallPlants.AddTuft(mesh, i, color, leafCount: 5, height: 0.6f, spread: 0.4f));
    });

    private readonly RandomProps _random = new(scenery);

    public void PlaceProps()
    {
        _random.Scatter(seed: 24, attempts: 420,
            (x, z) => Noise.FadeOut(VolcanoLand.GetRiverDistance(x, z), from: 14, to: 30) * GetDryMask(x, z),
            (x, z, number) => CreateCrack(x, z, number, size: 0.7f + 0.6f * Noise.GetValue(number, 9)));
        _random.Scatter(seed: 21, attempts: 160,
            (x, z) => GetDryMask(x, z) * (0.2f + MapNoise.GetPatches(x, z, width: 30, seed: 24)),
            PropPlacement.CreateFactory(_deadTrees, minSize: 0.8f, sizeRange: 0.8f));
        _random.Scatter(seed: 22, attempts: 270,
            (x, z) => GetDryMask(x, z) * (0.35f + MapNoise.GetPatches(x, z, width: 22, seed: 25)),
            PropPlacement.CreateFactory(_rocks, minSize: 0.4f, sizeRange: 0.6f));
        _random.Scatter(seed: 23, attempts: 1500,
            (x, z) => GetDryMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 14, seed: 26)),
            PropPlacement.CreateFactory(_cinders, minSize: 0.2f, sizeRange: 0.4f));

        // glowing cracks and patches of dry grass in front of the camps
        _random.ScatterAtStarts(seed: 25, attempts: 60,
            static (x, z) => MapNoise.GetPatches(x, z, width: 16, seed: 27),
            (x, z, number) => CreateCrack(x, z, number, size: 0.5f + 0.5f * Noise.GetValue(number, 9)));
        _random.ScatterAtStarts(seed: 26, attempts: 240,
            static (x, z) => 0.15f + MapNoise.GetPatches(x, z, width: 9, seed: 28),
            PropPlacement.CreateFactory(_dryTufts, minSize: 0.8f, sizeRange: 0.8f));
    }

    /// <summary>Creates a crack that lies across the slope. Along the slope, one end of it would hang in the air.</summary>
    private PropPlacement CreateCrack(float x, float z, int number, float size)
    {
        var normal = scenery.Ground.GetNormal(x, z);
        return new(_cracks[number % _cracks.Length], x, z, Heading: MathF.Atan2(normal.X, normal.Z), Scale: size) { FollowsSlope = true };
    }

    private float GetDryMask(float x, float z)
    {
        var ground = scenery.Ground;
        var isDry = ground.GetHeight(x, z) > VolcanoLand.LavaHeight + 1 && !VolcanoLand.Roads.IsOnRoad(x, z)
            && ground.GetNormal(x, z).Y > 0.88f;
        return isDry ? 1 : 0;
    }
}
