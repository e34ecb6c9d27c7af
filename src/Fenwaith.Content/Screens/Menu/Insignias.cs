namespace Fenwaith.Content;

/// <summary>
/// Creates the badges for players' ranks. The number of marked corners depends on the badge's branch, the number of stripes on its rank.
/// </summary>
public static class Insignias
{
    private static readonly ImmutableArray<Vector2> _shape =
        [new(12, 1.5f), new(21, 6.6f), new(21, 17.2f), new(12, 22.5f), new(3, 17.2f), new(3, 6.6f)];

    private static readonly VectorIcon _background = new(new IconPart(_shape, Width: 0));

    /// <param name="view">The component that shows a player's level on this badge.</param>
    /// <param name="stars">The nodes of the player's stars, if stars are shown.</param>
    public static Node Badge(float size, out InsigniaView view, RoundBox? progress = null, IReadOnlyList<Node>? stars = null)
    {
        var badge = new Icon { Color = Theme.Action, Shape = Of(0, 0) };
        view = new() { Badge = badge, BadgeOf = Of, Stars = stars ?? [], Progress = progress };
        return new Node("Insignia")
        {
            view,
            Parts.Icon(_background, size, 0x3A4A68).Fill(),
            new Node("Badge") { badge }.Fill(),
        }.Size(size, size);
    }

    /// <summary>A row of faint stars. On top of each lies a bright star, which is switched on when the player has earned it.</summary>
    public static Node Stars(out IReadOnlyList<Node> lit, float size = 18) => Stars(out lit, out _, size);

    /// <param name="open">The outlined stars, for upgrades that are available but haven't been made yet.</param>
    public static Node Stars(out IReadOnlyList<Node> lit, out IReadOnlyList<Node> open, float size = 18)
    {
        var faint = All(IconSet.Star, Theme.Faint.Fade(0.45f));
        var empty = All(IconSet.EmptyStar, Theme.Soft);
        var bright = All(IconSet.Star, Theme.Action);
        for (var i = 0; i < faint.Length; i++) faint[i].And(empty[i].Fill(), bright[i].Fill());
        foreach (var star in empty) star.IsOn = false;
        lit = bright;
        open = empty;
        return Kit.Row(faint).Gap(3).Named("Stars");

        Node[] All(VectorIcon star, Color color) =>
            [.. Enumerable.Range(0, Insignia.MaxStars).Select(_ => Parts.Icon(star, size, color))];
    }

    private static VectorIcon Of(int branch, int rank) =>
        new([new IconPart(_shape, Width: 1.1f), .. Corners(branch), .. Stripes(rank)]);

    private static IEnumerable<IconPart> Corners(int branch)
    {
        Vector2 right = new(1.3f, 0), down = new(0, 1.3f);
        return from corner in _shape.Take(branch > 0 ? branch + 1 : 0)
               select new IconPart([corner - down, corner + right, corner + down, corner - right], Width: 0);
    }

    private static IEnumerable<IconPart> Stripes(int rank)
    {
        var lowest = 12 + rank * 1.4f;
        return Enumerable.Range(0, Math.Max(rank, 1)).Select(i => Stripe(lowest - i * 2.8f));

        static IconPart Stripe(float y) =>
            new([new(7.4f, y + 1.5f), new(12, y - 1.5f), new(16.6f, y + 1.5f)], Width: 1.5f, IsClosed: false);
    }
}
