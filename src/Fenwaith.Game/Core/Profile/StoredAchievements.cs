using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>What the profile stores about the player's progress in the list of achievements.</summary>
public sealed class StoredAchievements(ProfileStore store)
{
    private const int MaxNumber = 1000; // a generous limit: the game has far fewer achievements
    private const int MaxTotal = UserSettings.MaxTotal;

    /// <summary>Version of the list of achievements to which the numbers belong.</summary>
    public int ListVersion { get => store.ReadInt(Keys.LastAchievementVersion, 0); set => store.WriteInt(Keys.LastAchievementVersion, value); }

    public int CurrentNumber { get => store.ReadInt(Keys.ActualOrder, 1, min: 1, MaxNumber); set => store.WriteInt(Keys.ActualOrder, value); }
    public int LastReachedNumber { get => store.ReadInt(Keys.LastUsedID, 0); set => store.WriteInt(Keys.LastUsedID, value); }

    /// <summary>What the player has already done for the current achievement.</summary>
    public int StepsDone { get => GetTotal(Keys.ActualStep); set => store.WriteInt(Keys.ActualStep, value); }

    // The player's totals when their progress was last calculated. Only later battles and upgrades count.
    public int Battles { get => GetTotal(Keys.LastBattlesCount); set => store.WriteInt(Keys.LastBattlesCount, value); }
    public int Wins { get => GetTotal(Keys.LastWinsCount); set => store.WriteInt(Keys.LastWinsCount, value); }
    public int Damage { get => GetTotal(Keys.LastDamageCount); set => store.WriteInt(Keys.LastDamageCount, value); }
    public int Kills { get => GetTotal(Keys.LastKillsCount); set => store.WriteInt(Keys.LastKillsCount, value); }
    public int Upgrades { get => GetTotal(Keys.LastFullUpgraded); set => store.WriteInt(Keys.LastFullUpgraded, value); }

    /// <summary>Whether the totals have been stored, except for <see cref="Upgrades"/>.</summary>
    public bool HasBattleTotals { get => store.ReadBool(Keys.LastAttributesWrited, defaultValue: false); set => store.WriteBool(Keys.LastAttributesWrited, value); }
    public bool HasUpgrades { get => store.ReadBool(Keys.FullUpgradeWrited, defaultValue: false); set => store.WriteBool(Keys.FullUpgradeWrited, value); }

    private int GetTotal(string key) => store.ReadInt(key, 0, min: 0, MaxTotal);
}
