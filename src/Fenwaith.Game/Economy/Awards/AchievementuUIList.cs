namespace Fenwaith.Game;

/// <summary>All achievements with what they earn.</summary>
public sealed class AchievementuUIList
{
    private static AchievementuUIList? _instance;

    static AchievementuUIList() => GameHost.Fresh += static () => _instance = null;

    public static AchievementuUIList Instance => _instance ??= new();

    public void SetAchievementGoldAndCoin(int order, int gold, int coins) => StillToCome.Tell(nameof(AchievementuUIList));
}
