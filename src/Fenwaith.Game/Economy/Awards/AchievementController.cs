namespace Fenwaith.Game;

/// <summary>The achievement in progress.</summary>
public sealed class AchievementController : Component
{
    private static AchievementController? _instance;

    static AchievementController() => GameHost.Fresh += static () => _instance = null;

    public static AchievementController? Instance => _instance = _instance.OrNone() ?? Scenes.Find<AchievementController>("AchievementsPanel");

    public void DoFullUpgradeStep() => StillToCome.Tell(nameof(AchievementController));
}
