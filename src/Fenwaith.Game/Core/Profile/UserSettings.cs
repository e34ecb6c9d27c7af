namespace Fenwaith.Game;

public enum JoyTypeEnum { Analog, Digital }
public enum FireTypeEnum { Tap, Button }
public enum BlasterKeyEnum { NONE, A, B, C, D, E, F, X, Y, THUMB1, THUMB2, FIRE, BACKWARD, FORWARD }

/// <summary>The player's settings and profile. Every property stands under a short key of its own in the profile's store.</summary>
/// <remarks>The keys are in players' files and in backups on the server: never change or reuse one.</remarks>
public sealed partial class UserSettings
{
    public const string CanUseChat = "canusechat", SpamCount = "spamCount", ActualVulgarWordsCount = "avwc";
    public const string tankBoosterPrefixKey = "tbs", weaponBoosterPrefixKey = "tbsW";

    private const string TankStatsPrefix = "tstat", WeaponStatsPrefix = "wstat";

    private static UserSettings? _instance;

    static UserSettings() => GameHost.Fresh += static () => _instance = null;

    public static UserSettings Instance => _instance ??= new();

    /// <summary>Holds the records of vehicles, weapons and boosters too.</summary>
    public DaoManagerEncrypted daoManager { get; set; } = new();

    /// <summary>Ends of the slider for <see cref="CameraRotationSpeed"/>.</summary>
    public float CameraRotationSpeedMin => 1;
    public float CameraRotationSpeedMax => 100;

    // Wallet, progress and profile
    public int Coins { get => Whole("unsi", 4000); set => Set("unsi", value); }
    public int Golds { get => Whole("goldunsi", 36); set => Set("goldunsi", value); }
    public int XP { get => Whole("uesa"); set => Set("uesa", value); }
    public int Vasks { get => Whole("rabl"); set => Set("rabl", value); }
    public int PrestigePoints { get => Whole("prPointsKey"); set => Set("prPointsKey", value); }
    public string PlayerName { get => Text("pnk"); set => Set("pnk", value); }
    public string SocialAccountId { get => Text("gai"); set => Set("gai", value); }
    public string UserStat { get => Text("stat"); set => Set("stat", value); }
    public string ValidOrders { get => Text("rod"); set => Set("rod", value); }
    public bool IsFreeNickChange { get => Is("ifreenick"); set => Set("ifreenick", value); }
    public int ApplicationStarted { get => Whole("AppStartKey"); set => Set("AppStartKey", value); }
    public int ApplicationAfterBattle { get => Whole("AppStartBattleKey"); set => Set("AppStartBattleKey", value); }
    public bool IsTutorialFinished { get => Is("stf"); set => Set("stf", value); }
    public bool IsNewEraOpen { get => Is("neweo"); set => Set("neweo", value); }

    /// <summary>The vehicle for the next battle. Choosing one also chooses its era.</summary>
    public int SelectedTankId
    {
        get => MenuAiManager.IsActiveAI ? MenuAiManager.SelectedTankId : AppManager.era == EnumEra.modernEra ? SelectedTankInNewEraId : Id("stki", TankManager.AlwaysUnlockedTankId);
        set
        {
            AppManager.era = (EnumEra)TankManager.Instance.GetTankEra(value);
            if (AppManager.era == EnumEra.modernEra) SelectedTankInNewEraId = value;
            else Set("stki", value);
        }
    }

    public int SelectedTankInNewEraId { get => Id("stknei", TankManager.AlwaysUnlockedTankId); set => Set("stknei", value); }
    public int SelectedWeaponId { get => MenuAiManager.IsActiveAI ? MenuAiManager.SelectedWeaponId : Id("swid", WeaponManager.AlwaysUnlockedWeaponId); set => Set("swid", value); }

    public void SaveTankStats(int tankId, string daoString) => Set($"{TankStatsPrefix}{tankId}", daoString);
    public string ReadTankStats(int tankId) => Text($"{TankStatsPrefix}{tankId}");
    public void SaveWeaponStats(int weaponId, string daoString) => Set($"{WeaponStatsPrefix}{weaponId}", daoString);
    public string ReadWeaponStats(int weaponId) => Text($"{WeaponStatsPrefix}{weaponId}");

    /// <summary>The nickname as others see it in a battle.</summary>
    public string CreateClanNick(string nick) => Preferences.Whole("isActiveClan", 1) != 0 && ShortcutClan != "" ? $"{nick}[{ShortcutClan}]" : nick;

    private int Whole(string key, int absent = 0) => daoManager.ReadInt(key, absent);
    private float Real(string key, float absent) => daoManager.ReadFloat(key, absent);
    private bool Is(string key, bool absent = false) => daoManager.ReadBool(key, absent);
    private string Text(string key, string absent = "") => daoManager.ReadString(key, absent);
    private int Id(string key, int absent) => Whole(key, absent) is var id and not 0 ? id : absent;

    private void Set(string key, int value) => daoManager.WriteInt(key, value);
    private void Set(string key, float value) => daoManager.WriteFloat(key, value);
    private void Set(string key, bool value) => daoManager.WriteBool(key, value);
    private void Set(string key, string value) => daoManager.WriteString(key, value);
}
