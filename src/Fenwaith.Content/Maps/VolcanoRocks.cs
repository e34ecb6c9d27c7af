namespace Fenwaith.Content;

/// <summary>The rocks and cliffs of the volcano map.</summary>
internal sealed class VolcanoRocks(Scenery scenery)
{
    private static readonly Prop _tallColumns = new("organ", AddTallColumns) { ShadeRange = 9 };
    private static readonly Prop _lavaFall = new("fall", AddLavaFall) { ShadeRange = 9 };
    private static readonly Prop _crater =
        new("vent", static mesh => VolcanicRocks.AddCrater(mesh, seed: 3, VolcanoColors.Rock, VolcanoColors.HotLava)) { ShadeRange = 1 };
    private static readonly ImmutableArray<Prop> _columns = Prop.CreateVariants(3, static i =>
        new($"columns{i}", mesh => VolcanicRocks.AddColumns(mesh, i, VolcanoColors.Rock[1], VolcanoColors.Ash, ringCount: 1, height: 3.4f))
        { ShadeRange = 3 });
    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, VolcanoColors.Cliff, VolcanoColors.Ash)));

    public void PlaceRocksBetweenRoutes()
    {
        var centreZ = MapDesign.Centre.Z;
        scenery.PlaceInBothHalves(
        [
            CreateCrag(147, 161, radius: 26, height: 31, seed: 9),
            CreateCrag(382, 198, radius: 18, height: 20, seed: 12),
            CreateCrag(38, 196, radius: 26, height: 30, seed: 8),
            new(_tallColumns, 256, 152, Heading: 0.3f, Scale: 6) { SinkDepth = 4 },
            // these rocks hide each camp from players who come from the other camp
            new(_tallColumns, 287, 223, Heading: 0, Scale: 3.1f) { SinkDepth = 1.5f },
        ]);
        scenery.Place(
        [
            // these two rocks hide the bridges from each other
            PropPlacement.AtAnyHeading(_tallColumns, new(218, centreZ, Size: 4.6f)) with { SinkDepth = 2 },
            PropPlacement.AtAnyHeading(_tallColumns, new(294, centreZ, Size: 4.6f)) with { SinkDepth = 2 },
            new(_lavaFall, 51, centreZ, Heading: MathF.PI / 2),
            new(_lavaFall, Ground.Size - 51, centreZ, Heading: -MathF.PI / 2),
        ]);

        static PropPlacement CreateCrag(float x, float z, float radius, float height, int seed)
        {
            var mountain = new Mountain(seed, radius, height)
            {
                RockColors = VolcanoColors.Rock, CoverColor = VolcanoColors.Ash, CoverThreshold = 0.78f,
            };
            var anyHeading = seed; // in radians
            return new(new($"crag{seed}", mountain.AddTo) { ShadeRange = 9 }, x, z, anyHeading);
        }
    }

    public void PlaceBorderCliffs()
    {
        foreach (var (x, z, i) in MapBorder.GetPointsAround(countPerSide: 10, distance: 266)) PlaceCliff(x, z, variant: i, size: 1);
        // these small copies of one of the cliffs fill corners in which cars and flying vehicles got stuck
        PlaceCliff(26, 184, variant: 4, size: 0.3f);
        PlaceCliff(25, 327, variant: 4, size: 0.2f);
        PlaceCliff(41, 480, variant: 4, size: 0.34f);
        PlaceCliff(24.5f, 437, variant: 4, size: 0.34f);
    }

    /// <param name="variant">Determines the cliff's shape and heading. All cliffs with the same number share one mesh.</param>
    private void PlaceCliff(float x, float z, int variant, float size)
    {
        var radius = 39 + 9 * Noise.GetValue(variant, 11);
        var height = 16 + 28 * Noise.GetValue(variant, 12);
        var cliff = new LayeredRock(Seed: 40 + variant, radius, height, LayerCount: 2 + variant % 3)
        {
            Colors = VolcanoColors.Cliff, TopColor = VolcanoColors.Ash, Taper = 0.36f, Roughness = 0.4f, SideCount = 10,
        };
        var prop = new Prop($"cliff{variant}", cliff.AddTo) { ShadeRange = 9 };
        scenery.Place([new(prop, x, z, Heading: variant * 2.4f, size) { SinkDepth = MapBorder.GetRise(x, z) }]);
    }

    public void PlaceCover()
    {
        scenery.PlaceVariants(_columns,
        [
            // x, z, size
            new(122, 122, 1.6f), new(88, 132, 1.9f), new(76, 172, 1.6f), new(139, 186, 2), new(190, 128, 1.5f), new(318, 196, 1.6f),
            new(196, 236, 1.8f), new(316, 238, 2), new(436, 118, 1.8f), new(386, 130, 1.5f), new(60, 230, 1.7f),
        ], sinkDepth: 0.4f);
        scenery.PlaceVariants(_coverRocks,
        [
            // x, z, size
            new(138, 104, 2.8f), new(110, 160, 2.4f), new(200, 112, 3), new(222, 140, 2.4f), new(290, 138, 2.8f),
            new(318, 118, 2.6f), new(352, 132, 3), new(364, 154, 2.2f), new(420, 170, 2.6f), new(101, 238, 2.2f),
            new(89, 218, 2.2f), new(264, 206, 2.8f), new(420, 240, 2.4f), new(64, 124, 3), new(458, 132, 3),
        ]);
        scenery.PlaceVariants([_crater], [new(176, 214, Size: 5), new(338, 222, Size: 4.4f)]);
    }

    private static void AddTallColumns(MeshBuilder mesh) =>
        VolcanicRocks.AddColumns(mesh, seed: 1, VolcanoColors.Rock[1], VolcanoColors.Ash, heightDrop: 0.55f);

    private static void AddLavaFall(MeshBuilder mesh) =>
        new LavaFall(VolcanoColors.Cliff[0], VolcanoColors.Cliff[1], VolcanoColors.Ash, VolcanoColors.Lava, VolcanoColors.HotLava)
            .AddTo(mesh);
}
