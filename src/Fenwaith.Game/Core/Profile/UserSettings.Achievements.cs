using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Progress in achievements, medals and leaderboards.</summary>
public sealed partial class UserSettings
{
    private const int MaxAchievement = 1000; // a generous limit: the game has far fewer achievements

    // The current achievement, and what the player had already done when it began
    public int AchievementNumber { get => GetInt(Keys.ActualOrder, 1, min: 1, max: MaxAchievement); set => Set(Keys.ActualOrder, value); }
    public int AchievementStep { get => GetInt(Keys.ActualStep, min: 0, max: MaxTotal); set => Set(Keys.ActualStep, value); }
    public int LastReachedAchievement { get => GetInt(Keys.LastUsedID); set => Set(Keys.LastUsedID, value); }
    public int BattlesAtStart { get => GetInt(Keys.LastBattlesCount, min: 0, max: MaxTotal); set => Set(Keys.LastBattlesCount, value); }
    public int WinsAtStart { get => GetInt(Keys.LastWinsCount, min: 0, max: MaxTotal); set => Set(Keys.LastWinsCount, value); }
    public int DamageAtStart { get => GetInt(Keys.LastDamageCount, min: 0, max: MaxTotal); set => Set(Keys.LastDamageCount, value); }
    public int KillsAtStart { get => GetInt(Keys.LastKillsCount, min: 0, max: MaxTotal); set => Set(Keys.LastKillsCount, value); }
    public bool HasStartTotals { get => GetBool(Keys.LastAttributesWrited); set => Set(Keys.LastAttributesWrited, value); }
    public int UpgradesAtStart { get => GetInt(Keys.LastFullUpgraded, min: 0, max: MaxTotal); set => Set(Keys.LastFullUpgraded, value); }
    public bool HasStartUpgrades { get => GetBool(Keys.FullUpgradeWrited); set => Set(Keys.FullUpgradeWrited, value); }
    public int AchievementListVersion { get => GetInt(Keys.LastAchievementVersion); set => Set(Keys.LastAchievementVersion, value); }

    // Number of medals of each kind
    public int MedalExecutioner { get => GetInt(Keys.MedalExecutioner, min: 0, max: MaxTotal); set => Set(Keys.MedalExecutioner, value); }
    public int MedalAceGunner { get => GetInt(Keys.MedalAceGunner, min: 0, max: MaxTotal); set => Set(Keys.MedalAceGunner, value); }
    public int MedalTankKiller { get => GetInt(Keys.MedalTankKiller, min: 0, max: MaxTotal); set => Set(Keys.MedalTankKiller, value); }
    public int MedalDefender { get => GetInt(Keys.MedalDefender, min: 0, max: MaxTotal); set => Set(Keys.MedalDefender, value); }

    // The last known ranks of the player and the clan
    public int LastRank { get => GetInt(Keys.LastOrderInLeaderBoard, int.MaxValue); set => Set(Keys.LastOrderInLeaderBoard, value); }
    public int LastClanRank { get => GetInt(Keys.LastOrderInBrigadeLeaderBoard); set => Set(Keys.LastOrderInBrigadeLeaderBoard, value); }
}
