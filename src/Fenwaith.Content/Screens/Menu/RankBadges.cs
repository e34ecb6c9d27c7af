namespace Fenwaith.Content;

/// <summary>Creates badges for ranks. The marked corners show the branch, and the stripes the rank in it.</summary>
public static class RankBadges
{
    private static readonly ImmutableArray<Vector2> _outline =
        [new(12, 1.5f), new(21, 6.6f), new(21, 17.2f), new(12, 22.5f), new(3, 17.2f), new(3, 6.6f)];

    private static readonly VectorIcon _background = new(new IconPart(_outline, Width: 0));

    public static InsigniaView CreateBadge(float size, RoundedPanel? progressBar = null, IReadOnlyList<Node>? stars = null)
    {
        var icon = new Icon { Color = Theme.PrimaryColor, Shape = CreateIcon(0, 0) };
        var view = new InsigniaView { Badge = icon, GetBadge = CreateIcon, Stars = stars ?? [], ProgressBar = progressBar };
        return view.PlaceOn(new Node("Insignia")
        {
            Icons.BuildIcon(_background, size, 0x3A4A68).Fill(),
            new Node("Badge") { icon }.Fill(),
        }.Size(size, size));
    }

    private static VectorIcon CreateIcon(int branch, int rank) =>
        new([new IconPart(_outline, Width: 1.1f), .. CreateCornerMarks(branch), .. CreateStripes(rank)]);

    private static IEnumerable<IconPart> CreateCornerMarks(int branch)
    {
        const float radius = 1.3f;
        Vector2 right = new(radius, 0), down = new(0, radius);
        var markCount = branch > 0 ? branch + 1 : 0; // the first branch has two marks already
        return _outline.Take(markCount)
            .Select(corner => new IconPart([corner - down, corner + right, corner + down, corner - right], Width: 0));
    }

    private static IEnumerable<IconPart> CreateStripes(int rank)
    {
        const float spacing = 2.8f;
        var bottomY = 12 + rank * (spacing / 2);
        return Enumerable.Range(0, Math.Max(rank, 1)).Select(i => CreateStripe(bottomY - i * spacing));

        static IconPart CreateStripe(float y) =>
            new([new(7.4f, y + 1.5f), new(12, y - 1.5f), new(16.6f, y + 1.5f)], Width: 1.5f, IsClosed: false);
    }
}
