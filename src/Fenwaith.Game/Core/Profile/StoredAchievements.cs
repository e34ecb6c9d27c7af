using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>What the profile stores about the player's progress in the list of achievements.</summary>
public sealed class StoredAchievements(ProfileStore store)
{
    private const int MaxNumber = 1000; // a generous limit: the game has far fewer achievements
    private const int MaxTotal = UserSettings.MaxTotal;

    /// <summary>Version of the list of achievements to which the numbers belong.</summary>
    public int ListVersion { get => store.ReadInt(Keys.AchievementsVersion, 0); set => store.WriteInt(Keys.AchievementsVersion, value); }

    public int CurrentNumber { get => store.ReadInt(Keys.Achievement, 1, min: 1, MaxNumber); set => store.WriteInt(Keys.Achievement, value); }
    public int LastReachedNumber { get => store.ReadInt(Keys.LastAchievement, 0); set => store.WriteInt(Keys.LastAchievement, value); }

    /// <summary>What the player has already done for the current achievement.</summary>
    public int StepsDone { get => GetTotal(Keys.AchievementSteps); set => store.WriteInt(Keys.AchievementSteps, value); }

    // The player's totals when their progress was last calculated. Only later battles and upgrades count.
    public int Battles { get => GetTotal(Keys.CountedBattles); set => store.WriteInt(Keys.CountedBattles, value); }
    public int Wins { get => GetTotal(Keys.CountedWins); set => store.WriteInt(Keys.CountedWins, value); }
    public int Damage { get => GetTotal(Keys.CountedDamage); set => store.WriteInt(Keys.CountedDamage, value); }
    public int Kills { get => GetTotal(Keys.CountedKills); set => store.WriteInt(Keys.CountedKills, value); }
    public int Upgrades { get => GetTotal(Keys.CountedUpgrades); set => store.WriteInt(Keys.CountedUpgrades, value); }

    /// <summary>Whether the totals have been stored, except for <see cref="Upgrades"/>.</summary>
    public bool HasBattleTotals { get => store.ReadBool(Keys.HasTotalsKey, defaultValue: false); set => store.WriteBool(Keys.HasTotalsKey, value); }
    public bool HasUpgrades { get => store.ReadBool(Keys.HasUpgradesKey, defaultValue: false); set => store.WriteBool(Keys.HasUpgradesKey, value); }

    private int GetTotal(string key) => store.ReadInt(key, 0, min: 0, MaxTotal);
}
