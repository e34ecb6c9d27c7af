namespace Fenwaith.Game;

/// <summary>Button for the current achievement. Hidden once all are reached and the player has seen the last one.</summary>
public sealed class AchievementButton
{
    public required Node Button { get; init; }
    public required ArrowPanelController Arrows { get; init; }

    /// <summary>Badge with the number of reached achievements that the player hasn't looked at. Hidden if there are none.</summary>
    public required Node BadgeNode { get; init; }
    public required Label UnseenLabel { get; init; }

    /// <summary>Effect that plays when a new achievement begins.</summary>
    public required Animator Sparks { get; init; }

    public void Show(AchievementProgress progress, AchievementNews news)
    {
        Button.IsOn = !progress.IsFinished || news.UnseenCount > 0;
        Arrows.SetAchievement(progress.Fraction);
        BadgeNode.IsOn = news.UnseenCount > 0;
        UnseenLabel.Text = StringCache.Instance.GetInt(news.UnseenCount);
    }

    /// <summary>Plays the effect for a new achievement. Called while the player can see the button.</summary>
    public void Celebrate(AchievementProgress progress)
    {
        if (!progress.IsFinished) Sparks.Play();
    }
}

/// <summary>A row of arrows that shows the progress of an achievement.</summary>
public sealed class ArrowPanelController
{
    public required IReadOnlyList<Icon> Arrows { get; init; }
    public required Color ReachedColor { get; init; }
    public required Color RemainingColor { get; init; }

    public void SetAchievement(float progress)
    {
        var reachedCount = MathF.Round(progress * Arrows.Count);
        for (var i = 0; i < Arrows.Count; i++) Arrows[i].Color = i < reachedCount ? ReachedColor : RemainingColor;
    }
}
