using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Progress in achievements, medals, leaderboards and clan wars.</summary>
public sealed partial class UserSettings
{
    private const int MaxAchievementNumber = 1000; // a generous limit: the game has far fewer achievements

    // The current achievement, and what the player had already done when it began
    public int ActualOrder { get => GetInt(Keys.ActualOrder, 1, min: 1, max: MaxAchievementNumber); set => Set(Keys.ActualOrder, value); }
    public int ActualStep { get => GetInt(Keys.ActualStep, min: 0, max: MaxTotal); set => Set(Keys.ActualStep, value); }
    public int LastUsedID { get => GetInt(Keys.LastUsedID); set => Set(Keys.LastUsedID, value); }
    public int LastBattlesCount { get => GetInt(Keys.LastBattlesCount, min: 0, max: MaxTotal); set => Set(Keys.LastBattlesCount, value); }
    public int LastWinsCount { get => GetInt(Keys.LastWinsCount, min: 0, max: MaxTotal); set => Set(Keys.LastWinsCount, value); }
    public int LastDamageCount { get => GetInt(Keys.LastDamageCount, min: 0, max: MaxTotal); set => Set(Keys.LastDamageCount, value); }
    public int LastKillsCount { get => GetInt(Keys.LastKillsCount, min: 0, max: MaxTotal); set => Set(Keys.LastKillsCount, value); }
    public bool LastAttributesWrited { get => GetBool(Keys.LastAttributesWrited); set => Set(Keys.LastAttributesWrited, value); }
    public int LastFullUpgraded { get => GetInt(Keys.LastFullUpgraded, min: 0, max: MaxTotal); set => Set(Keys.LastFullUpgraded, value); }
    public bool FullUpgradeWrited { get => GetBool(Keys.FullUpgradeWrited); set => Set(Keys.FullUpgradeWrited, value); }
    public int LastAchievementVersion { get => GetInt(Keys.LastAchievementVersion); set => Set(Keys.LastAchievementVersion, value); }

    // Number of medals of each kind
    public int MedalExecutioner { get => GetInt(Keys.MedalExecutioner, min: 0, max: MaxTotal); set => Set(Keys.MedalExecutioner, value); }
    public int MedalAceGunner { get => GetInt(Keys.MedalAceGunner, min: 0, max: MaxTotal); set => Set(Keys.MedalAceGunner, value); }
    public int MedalTankKiller { get => GetInt(Keys.MedalTankKiller, min: 0, max: MaxTotal); set => Set(Keys.MedalTankKiller, value); }
    public int MedalDefender { get => GetInt(Keys.MedalDefender, min: 0, max: MaxTotal); set => Set(Keys.MedalDefender, value); }

    // The last known ranks of the player and the clan, and the clan's wars
    public int LastOrderInLeaderBoard
    {
        get => GetInt(Keys.LastOrderInLeaderBoard, int.MaxValue);
        set => Set(Keys.LastOrderInLeaderBoard, value);
    }

    public int LastOrderInBrigadeLeaderBoard
    {
        get => GetInt(Keys.LastOrderInBrigadeLeaderBoard);
        set => Set(Keys.LastOrderInBrigadeLeaderBoard, value);
    }

    public int BrigadeWin { get => GetInt(Keys.BrigadeWin, min: 0, max: MaxTotal); set => Set(Keys.BrigadeWin, value); }
    public int BrigadeBattles { get => GetInt(Keys.BrigadeBattles, min: 0, max: MaxTotal); set => Set(Keys.BrigadeBattles, value); }
}
