namespace Fenwaith.Game;

/// <summary>Shows a player's level: the badge, its stars and the progress towards the next level.</summary>
public sealed class InsigniaView : Component
{
    public required Sign Badge { get; init; }

    /// <summary>Returns the badge for a branch and a rank.</summary>
    public required Func<int, int, Sketch> BadgeOf { get; init; }

    /// <summary>Lit stars, which cover the unlit ones.</summary>
    public required IReadOnlyList<Node> Stars { get; init; }

    /// <summary>Bar that fills up until the next level.</summary>
    public Plate? Progress { get; init; }

    public void Show(UserRanking ranking)
    {
        var insignia = Insignia.Of(ranking.LevelNumber);
        Badge.Sketch = BadgeOf(insignia.Branch, insignia.Rank);
        for (var i = 0; i < Stars.Count; i++) Stars[i].IsOn = i < insignia.Stars;
        Progress?.Fill = ranking.NormalizedLevelValue;
    }
}
