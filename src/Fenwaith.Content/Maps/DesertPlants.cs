namespace Fenwaith.Content;

/// <summary>Scatters cacti, dry grass and stones over the desert map.</summary>
internal sealed class DesertPlants(Scenery scenery, BattlePositions battlePositions)
{
    private static readonly ImmutableArray<Prop> _cacti = Prop.CreateVariants(3, static i =>
        new($"cactus{i}", mesh => Cactus.AddTo(mesh, i)) { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _boulders = Prop.CreateVariants(4, static i =>
        new($"boulder{i}", mesh => Rocks.AddBoulder(mesh, i, DesertColors.Rock[i % 2], topColor: 0xDE9C68))
        { DrawDistance = Scenery.MediumDistance });
    private static readonly ImmutableArray<Prop> _tufts = Prop.CreateVariants(3, static i => Prop.CreateSmall($"tuft{i}",
        mesh => SmallPlants.AddTuft(mesh, i, i == 0 ? 0xB9A45A : 0x93954F, leafCount: 5, height: 0.55f, spread: 0.42f)));
    private static readonly ImmutableArray<Prop> _pebbles =
        Prop.CreatePebbles("pebble", [0xB9744C, 0xD09A66, 0xD09A66], height: 0.6f, topRadius: 0.6f);

    private readonly RandomProps _random = new(scenery);

    public void PlaceProps()
    {
        _random.Scatter(seed: 1, attempts: 190,
            (x, z) => GetOpenMask(x, z) * (0.35f + MapNoise.GetPatches(x, z, width: 30, seed: 4)),
            PropPlacement.CreateFactory(_cacti, minSize: 0.8f, sizeRange: 0.6f));
        // small, because shells and vehicles pass through these boulders
        _random.Scatter(seed: 2, attempts: 420,
            (x, z) => GetOpenMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 24, seed: 5)),
            static (x, z, number) =>
            {
                var size = 0.4f + 0.5f * MathF.Pow(Noise.GetValue(number, 9), 3);
                return new(_boulders[number % _boulders.Length], x, z, Heading: number, size) { SinkDepth = 0.2f };
            });
        _random.Scatter(seed: 3, attempts: 1500,
            (x, z) => GetOpenMask(x, z) * (0.3f + MapNoise.GetPatches(x, z, width: 18, seed: 6)),
            PropPlacement.CreateFactory(_tufts, minSize: 0.8f, sizeRange: 0.8f));
        _random.ScatterAtStarts(seed: 5, attempts: 240,
            static (x, z) => DesertLand.Tracks.IsOnRoad(x, z, margin: -2) ? 0 : 0.15f + MapNoise.GetPatches(x, z, width: 9, seed: 9),
            PropPlacement.CreateFactory(_tufts, minSize: 0.9f, sizeRange: 0.9f));
        _random.Scatter(seed: 4, attempts: 1900,
            static (x, z) => 0.5f + MapNoise.GetPatches(x, z, width: 12, seed: 7),
            static (x, z, number) =>
            {
                var size = 0.16f + 0.3f * Noise.GetValue(number, 9) * Noise.GetValue(number, 8);
                return new(_pebbles[number % _pebbles.Length], x, z, Heading: number, size);
            });

        // returns 1 where boulders and plants may be, and 0 on tracks and at places that must stay free
        float GetOpenMask(float x, float z) => DesertLand.IsOnTrack(x, z) || battlePositions.MustStayFree(x, z) ? 0 : 1;
    }
}
