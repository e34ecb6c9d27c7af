using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The player's progress, possessions and options, stored locally and backed up on the server.</summary>
/// <remarks>
/// Each property has its own short key. Never change or reuse one: players' files and backups on servers contain them.
/// </remarks>
public sealed partial class UserSettings
{
    /// <summary>Upper limit for most totals. No player reaches it, and adding a reward can't overflow.</summary>
    internal const int MaxTotal = 1_000_000_000;
    private const int MaxRankPoints = 10_000_000; // upper limit for rank points, which no player reaches
    internal const int AllHelpPointersMask = 0xFFFFF; // one bit for each step of the menu tour, and some spare ones

    private static UserSettings? _instance;

    static UserSettings() => GameHost.GameStarting += static () => _instance = null;

    /// <summary>The current profile. Loaded on first use, because even the first scene needs the language.</summary>
    public static UserSettings Instance => _instance ??= Load();

    private static UserSettings Load()
    {
        var settings = new UserSettings();
        settings.Store.Load();
        return settings;
    }

    /// <summary>The keys and values of the whole profile. Each object below reads and changes a part of them.</summary>
    public ProfileStore Store { get; } = new();

    public PlayerOptions Options => field ??= new(Store);
    public PremiumAccount Premium => field ??= new(Store);
    public StoredContacts Contacts => field ??= new(Store);
    public IncludedDevices IncludedDevices => field ??= new(Store);
    public VehicleSelection Selection => field ??= new(Store);
    public StoredAchievements Achievements => field ??= new(Store);
    public ControllerButtons ControllerButtons => field ??= new(Store);
    public OwnedVehicles OwnedVehicles => field ??= new(this, ItemReports);
    public OwnedWeapons OwnedWeapons => field ??= new(Store, ItemReports);
    internal ItemReports ItemReports { get; } = new();
    public LifetimeTotals LifetimeTotals => field ??= new(this);
    public ServiceLink ServiceLink => field ??= new(this);
    internal ProfileBackup Backup => field ??= new(this);

    // Coins and gold. Only Wallet changes them, because it knows how much the player can spend.
    // Older versions left some players with a negative balance.
    public int Coins => GetInt(Keys.Coins, Wallet.StartCoins, min: 0);
    public int Gold => GetInt(Keys.Gold, Wallet.StartGold, min: 0);

    // The player and their progress. A battle adds the same amount to both totals: rank points determine the level, and
    // experience tells the server which of two profiles is newer.
    public int Experience { get => GetTotal(Keys.XP); set => Set(Keys.XP, value); }
    public int RankPoints { get => GetInt(Keys.RankPoints, min: 0, max: MaxRankPoints); set => Set(Keys.RankPoints, value); }
    public string PlayerName { get => GetString(Keys.PlayerName); set => Set(Keys.PlayerName, value); }
    public string SocialAccountId { get => GetString(Keys.SocialAccountId); set => Set(Keys.SocialAccountId, value); }
    public string TotalsText { get => GetString(Keys.BattleTotals); set => Set(Keys.BattleTotals, value); } // see UserStats
    public string CreditedOrderIds { get => GetString(Keys.CreditedOrders); set => Set(Keys.CreditedOrders, value); } // see CreditedOrders
    public bool HasUsedFreeNickChange { get => GetBool(Keys.HasUsedFreeNickChangeKey); set => Set(Keys.HasUsedFreeNickChangeKey, value); }
    public int StartCount { get => GetInt(Keys.StartCount); set => Set(Keys.StartCount, value); }
    public bool IsTutorialFinished { get => GetBool(Keys.IsTutorialFinishedKey); set => Set(Keys.IsTutorialFinishedKey, value); }
    public bool HasChosenVoice { get => GetBool(Keys.HasChosenVoiceKey); set => Set(Keys.HasChosenVoiceKey, value); }
    public int LastBattleResult { get => GetInt(Keys.LastBattleResult); set => Set(Keys.LastBattleResult, value); } // 1 for a victory

    /// <summary>The steps of the menu tour that the player hasn't completed yet, as a bit mask.</summary>
    public int HelpPointers
    {
        get => GetInt(Keys.HelpPointers, AllHelpPointersMask);
        set => Set(Keys.HelpPointers, value);
    }

    // Number of medals of each kind
    public int MedalExecutioner { get => GetTotal(Keys.MedalExecutioner); set => Set(Keys.MedalExecutioner, value); }
    public int MedalAceGunner { get => GetTotal(Keys.MedalAceGunner); set => Set(Keys.MedalAceGunner, value); }
    public int MedalTankKiller { get => GetTotal(Keys.MedalTankKiller); set => Set(Keys.MedalTankKiller, value); }
    public int MedalDefender { get => GetTotal(Keys.MedalDefender); set => Set(Keys.MedalDefender, value); }

    // The last known ranks of the player and the clan on the leaderboards. int.MaxValue and 0 mean that there is none.
    public int LastRank { get => GetInt(Keys.LastRank, int.MaxValue); set => Set(Keys.LastRank, value); }
    public int LastClanRank { get => GetInt(Keys.LastClanRank); set => Set(Keys.LastClanRank, value); }

    // Adverts, and whether the player has supported the game
    public bool IsAdvertDue { get => GetInt(Keys.IsAdvertDueKey) != 0; set => Set(Keys.IsAdvertDueKey, value ? 1 : 0); }
    public int BattlesSinceAdvert { get => GetInt(Keys.BattlesSinceAdvert); set => Set(Keys.BattlesSinceAdvert, value); }
    public bool HasOpenedAdvert { get => GetBool(Keys.HasOpenedAdvertKey); set => Set(Keys.HasOpenedAdvertKey, value); }
    public bool IsFacebookLiked { get => GetBool(Keys.IsFacebookLikedKey); set => Set(Keys.IsFacebookLikedKey, value); }
    public bool IsAppRated { get => GetBool(Keys.IsAppRatedKey); set => Set(Keys.IsAppRatedKey, value); }

    // The last news (as date and hour, yyyyMMddHH) and the last message from the developers that the player has received
    public int LastNewsDateHour { get => GetInt(Keys.LastNewsDateHour); set => Set(Keys.LastNewsDateHour, value); }
    public int LastBackendMessageId { get => GetInt(Keys.LastBackendMessageId); set => Set(Keys.LastBackendMessageId, value); }

    /// <summary>Room of the last battle. Stored outside the profile, because it only matters on this machine.</summary>
    public string RoomName { get => Preferences.GetText(Keys.RoomName); set => Preferences.Set(Keys.RoomName, value); }

    public void SaveTankStats(int tankId, string storedText) => Set(VehicleKeys.GetBattlesKey(tankId), storedText);
    public string ReadTankStats(int tankId) => GetString(VehicleKeys.GetBattlesKey(tankId));

    public string ClanTag { get => GetString(Keys.ClanTag); set => Set(Keys.ClanTag, value); }

    /// <summary>Adds the clan's tag to a nickname, as other players see it in a battle.</summary>
    public string CreateClanNick(string nick)
    {
        var hasClan = Preferences.GetInteger(Keys.IsActiveClanKey, 1) != 0 && ClanTag != "";
        return hasClan ? $"{nick}[{ClanTag}]" : nick;
    }

    private int GetInt(string key, int defaultValue = 0, int min = int.MinValue, int max = int.MaxValue) =>
        Store.ReadInt(key, defaultValue, min, max);

    private int GetTotal(string key) => GetInt(key, min: 0, max: MaxTotal);
    private bool GetBool(string key, bool defaultValue = false) => Store.ReadBool(key, defaultValue);
    private string GetString(string key, string defaultValue = "") => Store.ReadString(key, defaultValue);

    private void Set(string key, int value) => Store.WriteInt(key, value);
    private void Set(string key, bool value) => Store.WriteBool(key, value);
    private void Set(string key, string value) => Store.WriteString(key, value);
}
