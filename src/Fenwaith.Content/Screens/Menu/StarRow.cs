namespace Fenwaith.Content;

/// <summary>A row of faint stars. Each has a bright and an outlined star on top of it, which can be switched on.</summary>
/// <param name="BrightStars">The stars that the player has earned.</param>
/// <param name="EmptyStars">The outlined stars, for upgrades that are available but haven't been made yet.</param>
public sealed record StarRow(Node Node, IReadOnlyList<Node> BrightStars, IReadOnlyList<Node> EmptyStars)
{
    public static StarRow Create(float size = 18)
    {
        var faintStars = CreateIcons(IconSet.Star, Theme.FaintText.Fade(0.45f));
        var emptyStars = CreateIcons(IconSet.EmptyStar, Theme.MutedText);
        var brightStars = CreateIcons(IconSet.Star, Theme.PrimaryColor);
        for (var i = 0; i < faintStars.Length; i++) faintStars[i].WithChildren(emptyStars[i].Fill(), brightStars[i].Fill());
        foreach (var star in emptyStars) star.IsOn = false;
        return new(Layout.Row(faintStars).Gap(3).Named("Stars"), brightStars, emptyStars);

        Node[] CreateIcons(VectorIcon icon, Color color) =>
            [.. Enumerable.Range(0, Insignia.MaxStars).Select(_ => Icons.BuildIcon(icon, size, color))];
    }
}
