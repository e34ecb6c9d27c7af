namespace Fenwaith.Game;

/// <summary>Shows a player's level wherever one stands: badge, lit stars, and how far he is from the next.</summary>
public sealed class InsigniaView : Component
{
    public required Sign Badge { get; init; }

    /// <summary>By branch and rank.</summary>
    public required Func<int, int, Sketch> BadgeOf { get; init; }

    /// <summary>Lit stars over those that are not.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }

    /// <summary>Fills up to the next level.</summary>
    public Plate? Progress { get; init; }

    public void Show(UserRanking ranking)
    {
        var insignia = Insignia.Of(ranking.LevelNumber);
        Badge.Sketch = BadgeOf(insignia.Branch, insignia.Rank);
        for (var i = 0; i < Stars.Count; i++) Stars[i].IsOn = i < insignia.Stars;
        Progress?.Fill = ranking.NormalizedLevelValue;
    }
}
