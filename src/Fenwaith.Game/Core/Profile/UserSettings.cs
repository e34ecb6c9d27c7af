using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

public enum JoyTypeEnum { Analog, Digital }
public enum FireTypeEnum { Tap, Button }
public enum BlasterKeyEnum { NONE, A, B, C, D, E, F, X, Y, THUMB1, THUMB2, FIRE, BACKWARD, FORWARD }

/// <summary>The player's settings and profile. Each property is stored under its own short key.</summary>
/// <remarks>Never change or reuse a key: players' files and the backups on servers contain them.</remarks>
public sealed partial class UserSettings
{
    /// <summary>Upper limit for most totals. No player reaches it, and a battle's reward can be added to it without an overflow.</summary>
    private const int MaxTotal = 1_000_000_000;

    /// <summary>Upper limit for rank points, which no player reaches.</summary>
    private const int MaxRankPoints = 10_000_000;

    private static UserSettings? _instance;

    static UserSettings() => GameHost.GameStarting += static () => _instance = null;

    /// <summary>The current profile. Loaded on first use, so that even the first scene is in the player's language.</summary>
    public static UserSettings Instance => _instance ??= Load();

    /// <summary>Storage of the profile. It also contains the records of vehicles, weapons and boosters.</summary>
    public DaoManagerEncrypted Store { get; } = new();

    public IncludedDevices IncludedDevices => field ??= new(Store);
    public VehicleSelection Selection => field ??= new(Store);
    public OwnedVehicles OwnedVehicles => field ??= new(this);
    public OwnedWeapons OwnedWeapons => field ??= new(this);
    public LifetimeTotals LifetimeTotals => field ??= new(this);
    public ServiceLink ServiceLink => field ??= new(this);
    internal ProfileBackup Backup => field ??= new(this);

    private static UserSettings Load()
    {
        var settings = new UserSettings();
        settings.Store.Load();
        return settings;
    }

    // Coins and gold. Only Wallet changes them, because it knows how much the player can spend.
    public int Coins => GetInt(Keys.Coins, Wallet.StartCoins, min: 0); // older versions left some players with a negative balance
    public int Golds => GetInt(Keys.Golds, Wallet.StartGold, min: 0);

    // The player and their progress. UserStats and CreditedOrders read the texts.
    public int XP { get => GetInt(Keys.XP, min: 0, max: MaxTotal); set => Set(Keys.XP, value); }
    public int RankPoints { get => GetInt(Keys.Vasks, min: 0, max: MaxRankPoints); set => Set(Keys.Vasks, value); }
    public string PlayerName { get => GetString(Keys.PlayerName); set => Set(Keys.PlayerName, value); }
    public string SocialAccountId { get => GetString(Keys.SocialAccountId); set => Set(Keys.SocialAccountId, value); }
    public string TotalsText { get => GetString(Keys.UserStat); set => Set(Keys.UserStat, value); }
    public string CreditedOrderIds { get => GetString(Keys.ValidOrders); set => Set(Keys.ValidOrders, value); }
    public bool HasUsedFreeNickChange { get => GetBool(Keys.IsFreeNickChangeKey); set => Set(Keys.IsFreeNickChangeKey, value); }
    public int StartCount { get => GetInt(Keys.ApplicationStarted); set => Set(Keys.ApplicationStarted, value); }
    public int BattlesSinceAd { get => GetInt(Keys.ApplicationAfterBattle); set => Set(Keys.ApplicationAfterBattle, value); }
    public bool IsTutorialFinished { get => GetBool(Keys.IsTutorialFinishedKey); set => Set(Keys.IsTutorialFinishedKey, value); }
    public int LastBattleResult { get => GetInt(Keys.LastBattleResult); set => Set(Keys.LastBattleResult, value); }

    // Settings of the test build
    public string BetaScene { get => GetString(Keys.BetaScene, "Auto"); set => Set(Keys.BetaScene, value); }
    public int BetaStartPositionsGroup { get => GetInt(Keys.BetaStartPositionsGroup); set => Set(Keys.BetaStartPositionsGroup, value); }

    public void SaveTankStats(int tankId, string storedText) => Set(VehicleKeys.GetBattlesKey(tankId), storedText);
    public string ReadTankStats(int tankId) => GetString(VehicleKeys.GetBattlesKey(tankId));
    public void SaveWeaponStats(int weaponId, string storedText) => Set(WeaponKeys.GetBattlesKey(weaponId), storedText);
    public string ReadWeaponStats(int weaponId) => GetString(WeaponKeys.GetBattlesKey(weaponId));

    /// <summary>Stores the initial settings of a new player, which then take precedence over the defaults in the code.</summary>
    public void SaveStartingValue()
    {
        CameraRotationSpeed = DefaultCameraSpeed;
        CameraDistance = DefaultCameraDistance;
        IsCameraInverted = false;
        IsLowQuality = false;
        JoyType = DefaultJoyType;
        IsAnnouncerOn = true;
        IsMusic = true;
        Set(Keys.FireType, (int)FireTypeEnum.Button);
        HelpPointers = AllHelpPointersMask;
        SelectedTankId = Tanks.StarterId;
        SelectedTankInNewEraId = Tanks.StarterId;
        VoiceLanguage = TextLanguages.English;
        EndPlatinumAccount();
        IsAutomaticGunSight = false;
        AimAssist = (AimAssistMode)DefaultAimAssist;
        new Wallet(this).SetStartBalance(Wallet.StartCoins, Wallet.StartGold);
    }

    private int GetInt(string key, int defaultValue = 0, int min = int.MinValue, int max = int.MaxValue) =>
        Store.ReadInt(key, defaultValue, min, max);

    private float GetFloat(string key, float defaultValue, float min, float max) => Store.ReadFloat(key, defaultValue, min, max);
    private bool GetBool(string key, bool defaultValue = false) => Store.ReadBool(key, defaultValue);
    private string GetString(string key, string defaultValue = "") => Store.ReadString(key, defaultValue);

    private void Set(string key, int value) => Store.WriteInt(key, value);
    private void Set(string key, float value) => Store.WriteFloat(key, value);
    private void Set(string key, bool value) => Store.WriteBool(key, value);
    private void Set(string key, string value) => Store.WriteString(key, value);
}
