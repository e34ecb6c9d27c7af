namespace Fenwaith.Game;

/// <summary>Reached achievements that the player hasn't looked at or hasn't been congratulated on.</summary>
public sealed class AchievementNews
{
    private readonly List<Achievement> _unannouncedAchievements = [];
    private bool _isButtonEffectPending;

    static AchievementNews() => PlayerData.RegisterReset(static () => Current = new());

    /// <summary>The current player's news. Outlives the menu, because battles add achievements too.</summary>
    public static AchievementNews Current { get; private set; } = new();
    public int UnseenCount { get; private set; } // number of achievements reached since the player last looked at them

    public bool HasUnannounced => _unannouncedAchievements.Count > 0; // the player still has to be congratulated

    public void Add(Achievement achievement)
    {
        UnseenCount++;
        _isButtonEffectPending = true;
        _unannouncedAchievements.Add(achievement);
    }

    /// <summary>Returns the achievements on which the player still has to be congratulated, and forgets them.</summary>
    public Achievement[] TakeUnannounced()
    {
        Achievement[] achievements = [.. _unannouncedAchievements];
        _unannouncedAchievements.Clear();
        return achievements;
    }

    /// <summary>Whether to play the button's effect for a new achievement. Returns true only once for each.</summary>
    public bool TryTakeEffect()
    {
        var wasPending = _isButtonEffectPending;
        _isButtonEffectPending = false;
        return wasPending;
    }

    public void MarkAllSeen()
    {
        UnseenCount = 0;
        _isButtonEffectPending = false;
    }
}

/// <summary>Button for the current achievement. Hidden once the player has reached and seen all.</summary>
public sealed class AchievementButton
{
    public required Node Button { get; init; }
    public required ArrowPanelController Arrows { get; init; }

    /// <summary>Badge with the number of achievements that the player hasn't looked at. Hidden if it is 0.</summary>
    public required Node BadgeNode { get; init; }
    public required Label UnseenLabel { get; init; }
    public required Animator Sparks { get; init; } // effect that plays when a new achievement begins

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

    /// <param name="progress">From 0 to 1.</param>
    public void SetAchievement(float progress)
    {
        var reachedCount = (int)MathF.Round(progress * Arrows.Count);
        for (var i = 0; i < Arrows.Count; i++) Arrows[i].Color = i < reachedCount ? ReachedColor : RemainingColor;
    }
}
