namespace Fenwaith.Content;

/// <summary>The overgrown cliffs at the border of the jungle map.</summary>
internal sealed class AztecsCliffs(Scenery scenery)
{
    private static readonly ImmutableArray<Prop> _cliffs = Prop.CreateVariants(6, static i => new($"cliff{i}", mesh => AddCliff(mesh, i))
    { ShadeRange = 9, BuildCollider = CreateCliffRock(i).AddTo });

    public void PlaceProps()
    {
        foreach (var (x, z, i) in MapBorder.GetPointsAround(countPerSide: 11, distance: 250))
            PlaceCliff(x, z, number: i, size: 0.85f + 0.35f * Noise.GetValue(i, 11));
        foreach (var (x, z) in new[] { (506, 29), (506, 483), (80, 18), (77, 486), (116, 12) })
            PlaceCliff(x, z, number: 4, size: 0.5f); // these close gaps in which tanks and flying vehicles got stuck

        // the variant and the heading follow from the number
        void PlaceCliff(float x, float z, int number, float size) => scenery.Place(
            [new(_cliffs[number % _cliffs.Length], x, z, Heading: number * 2.4f, size) { SinkDepth = MapBorder.GetRise(x, z) }]);
    }

    private static float GetCliffHeight(int kind) => 13 + 3.4f * kind;

    private static LayeredRock CreateCliffRock(int kind) =>
        new(Seed: kind + 60, Radius: 25, GetCliffHeight(kind), LayerCount: 2 + kind % 2)
        {
            Colors = [0x8E937A, 0x7F866E, 0x99A083], TopColor = 0x6E9A4C, LedgeColor = 0x7DA556,
            Taper = 0.3f, Roughness = 0.4f, SideCount = 8,
        };

    private static void AddCliff(MeshBuilder mesh, int kind)
    {
        CreateCliffRock(kind).AddTo(mesh);
        for (var i = 0; i < 2; i++)
        {
            float angle = i * 2.8f + kind, radius = 11 + 3 * Noise.GetValue(i, kind);
            var crownPosition = new Vector3(MathF.Sin(angle) * 10, GetCliffHeight(kind) - 1, MathF.Cos(angle) * 10);
            var leafColor = AztecsColors.Leaf.Mix(AztecsColors.YoungLeaf, 0.25f * (i % 2));
            new Crown(crownPosition, radius, Height: 5.5f, i + kind, leafColor, AztecsColors.YoungLeaf.Shade(0.92f)).AddTo(mesh);
        }
    }
}
