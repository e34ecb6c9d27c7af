namespace Fenwaith.Game;

/// <summary>Achievements that the player has reached, but not heard of or not looked at yet.</summary>
public sealed class AchievementNews
{
    private readonly List<Achievement> _unannouncedAchievements = [];
    private bool _isEffectPending;

    static AchievementNews() => PlayerData.RegisterReset(static () => Current = new());

    /// <summary>The news for the current player. They outlive the menu, because achievements are also reached in battles.</summary>
    public static AchievementNews Current { get; private set; } = new();

    /// <summary>Number of achievements reached since the player last looked at them.</summary>
    public int UnseenCount { get; private set; }

    /// <summary>Whether the player still has to be congratulated on an achievement.</summary>
    public bool HasUnannounced => _unannouncedAchievements.Count > 0;

    public void Add(Achievement achievement)
    {
        UnseenCount++;
        _isEffectPending = true;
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
        var wasPending = _isEffectPending;
        _isEffectPending = false;
        return wasPending;
    }

    public void MarkAllSeen()
    {
        UnseenCount = 0;
        _isEffectPending = false;
    }
}
