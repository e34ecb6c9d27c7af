namespace Fenwaith.Game;

/// <summary>Achievements that the player has reached, but hasn't been congratulated on or hasn't looked at yet.</summary>
public sealed class AchievementNews
{
    private readonly List<Achievement> _unannouncedAchievements = [];
    private bool _isButtonEffectPending;

    static AchievementNews() => PlayerData.RegisterReset(static () => Current = new());

    /// <summary>The news for the current player. They outlive the menu, because achievements are also reached in battles.</summary>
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

/// <summary>Button for the current achievement. Hidden once all are reached and the player has seen the last one.</summary>
public sealed class AchievementButton
{
    public required Node Button { get; init; }
    public required ArrowPanelController Arrows { get; init; }

    /// <summary>Badge with the number of reached achievements that the player hasn't looked at. Hidden if there are none.</summary>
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
