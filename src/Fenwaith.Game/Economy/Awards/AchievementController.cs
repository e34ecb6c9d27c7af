namespace Fenwaith.Game;

/// <summary>The achievement in progress.</summary>
public sealed class AchievementController : Component, IKnown
{
    public static AchievementController? Instance => Known<AchievementController>.One;

    public void DoFullUpgradeStep() => StillToCome.Tell(nameof(AchievementController));
    public void DoTankCountStep() => StillToCome.Tell(nameof(AchievementController));
}
