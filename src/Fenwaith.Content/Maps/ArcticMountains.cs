namespace Fenwaith.Content;

/// <summary>The mountains of the arctic map, and the listening post on one of them.</summary>
internal sealed class ArcticMountains(Scenery scenery)
{
    private static readonly ImmutableArray<Prop> _mountains =
        Prop.CreateVariants(7, static i => new($"peak{i}", CreateMountain(i).AddTo) { ShadeRange = 9 });

    /// <summary>The mountain that carries the listening post: its variant, and where it stands.</summary>
    private const int PostMountain = 1;
    private static readonly Spot _postSpot = new(134, 168, Size: 0.62f);

    private static Mountain CreateMountain(int variant) => new(Seed: variant + 1, Radius: 32, Height: 20 + 5 * variant)
    {
        RockColors = ArcticColors.Rock, CoverColor = ArcticColors.Snow, SideCount = 9,
    };

    /// <summary>Places mountains between the routes, and a listening post on one of them.</summary>
    public void PlaceBetweenRoutes() => scenery.PlaceInBothHalves(
    [
        PropPlacement.AtAnyHeading(_mountains[PostMountain], _postSpot),
        PropPlacement.AtAnyHeading(_mountains[3], new(196, 168, Size: 0.45f)),
        PropPlacement.AtAnyHeading(_mountains[5], new(152, 312, Size: 0.55f)),
        PropPlacement.AtAnyHeading(_mountains[2], new(40, 256, Size: 0.5f)),
        PropPlacement.AtAnyHeading(_mountains[4], new(46, 152, Size: 0.55f)),
        PropPlacement.AtAnyHeading(new Prop("listening post", AddListeningPost) { ShadeRange = 5 }, _postSpot),
    ]);

    /// <summary>Adds the post on the peak of its mountain, sunk into the rock, so that no gap shows.</summary>
    private static void AddListeningPost(MeshBuilder mesh)
    {
        const float sinkDepth = 3.2f;
        var scale = 1 / _postSpot.Size; // the post is placed like the mountain, and so scaled down with it
        var mountainMesh = new MeshBuilder();
        CreateMountain(PostMountain).AddTo(mountainMesh);
        var peak = mountainMesh.Vertices.MaxBy(static vertex => vertex.Position.Y).Position;
        mesh.WithTransform(
            Matrix4x4.CreateTranslation(0, -sinkDepth, 0) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(peak),
            () => ListeningPost.AddTo(mesh, ArcticColors.Building, ArcticColors.Accent));
    }

    public void PlaceAtBorder()
    {
        foreach (var (x, z, i) in MapBorder.GetPointsAround(countPerSide: 10, distance: 254))
        {
            var size = 0.9f + 0.3f * Noise.GetValue(i, 11);
            var anyHeading = i * 2.4f; // different for neighbours
            scenery.Place([new(_mountains[i % _mountains.Length], x, z, anyHeading, size) { SinkDepth = MapBorder.GetRise(x, z) }]);
        }
    }
}
