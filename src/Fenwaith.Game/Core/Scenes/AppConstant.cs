using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Names, versions and limits of this build.</summary>
public static class AppConstant
{
    public const string CompanyName = "Fenwaith", ProductName = "Fenwaith";

    /// <summary>Version number of the game, sent to servers and included in support mails.</summary>
    public const int VersionCode = 94;

    /// <summary>Date and hour of the latest news and bonus, in the format yyyyMMddHH.</summary>
    public const int NewsDateHour = 2019031700;

    public const string VersionNetWW2 = Protocol.NetVersion, VersionNetModerna = Protocol.NetVersion,
        VersionCommCenter = Protocol.NetVersion;
    public const int VersionAchievements = 2016040401, AchievementActualCyclusCount = 3, AchievementIncrementSum = 1;

    public const bool UseNewUpgradeSystem = true;
    public const bool UsesPlatinumBattles = true, BundlesUsesPlatinumBattles = true, ShowPlatinumDiscount = false;
    public const bool UseSemiAutoAim = true, IsAutomaticGunSight = true, LoggedExtendedIosError = false;

    public const int MaxGamePlayers = 12;

    /// <summary>Maximum time in a lobby, in seconds. If no battle has started by then, the player returns to the menu.</summary>
    public const float StayInLobbyMaxTime = 60;

    public const string SceneLoading = "SceneLoading", SceneLoadingTutorial = "SceneLoading", SceneTutorial = "Scene002_Aztecs";
    public const string SceneMenu = "Scene000_DynaUI", SceneLobby = "SceneGameLobby", SceneGameResults = "SceneGameResults";
    public const string SceneMenuAI = "SceneMenuAI", SceneLobbyAI = "SceneLobbyAI";
    public const string GameSceneObjectToRemove = "xScene_WIP";

    public static string FacebookUrl => Deployment.WebAddress + "/community";
    public static string ForumUrl => Deployment.WebAddress + "/forum";
    public static string PrivacyPolicyUrl => Deployment.WebAddress + "/privacy";

    public static string FeedBackEmail =>
        Uri.TryCreate(Deployment.WebAddress, UriKind.Absolute, out var webAddress) ? "support@" + webAddress.Host : "";

    /// <summary>Address of the server's endpoints. Read it as late as possible, because this may start a server in this process.</summary>
    public static string baseNewUrl => GameServer.BackEndUrl + (AppManager.IsTestApp ? Endpoints.TestFolder : Endpoints.Folder);

    // ---- the current settings, which are kept in AppSettings ----

    private static AppSettings Settings => AppSettings.Current;

    public static string AppId { get => Settings.AppId; set => Settings.AppId = value; }
    public static string AlternativeUrlApkForGoogleObb { get => Settings.DownloadAddress; set => Settings.DownloadAddress = value; }
    public static bool UserEraSelector { get => Settings.HasEraSelector; set => Settings.HasEraSelector = value; }
    public static EnumEra DefaultEra { get => Settings.DefaultEra; set => Settings.DefaultEra = value; }

    /// <summary>A percentage, despite the name.</summary>
    public static int AdsInUpgradeInMinutes { get => Settings.MaxAdUpgradePercent; set => Settings.MaxAdUpgradePercent = value; }
    public static int bonusCoins { get => Settings.BonusCoins; set => Settings.BonusCoins = value; }
    public static string SceneMainMenu { get => Settings.MainMenuScene; set => Settings.MainMenuScene = value; }
    public static string SceneObbLoader { get => Settings.DownloadScene; set => Settings.DownloadScene = value; }
    public static string[] SceneGames { get => Settings.BattleScenes; set => Settings.BattleScenes = value; }
}

/// <summary>Settings of the game that a development build or a test may change. Each start of the game restores the original values.</summary>
internal sealed class AppSettings
{
    static AppSettings() => GameHost.GameStarting += static () => Current = new();

    public static AppSettings Current { get; private set; } = new();

    public string AppId { get; set; } = "com.fenwaith.game";

    /// <summary>Address from which players can download the game.</summary>
    public string DownloadAddress { get; set; } = Deployment.WebAddress + "/apk/latest.php";

    /// <summary>Whether the player may choose the era.</summary>
    public bool HasEraSelector { get; set; }
    public EnumEra DefaultEra { get; set; } = EnumEra.ww2;

    /// <summary>A video ad can finish an upgrade once no more than this percentage of its time is left.</summary>
    public int MaxAdUpgradePercent { get; set; } = 5;

    /// <summary>Coins that every player gets once, together with the news.</summary>
    public int BonusCoins { get; set; }

    public string MainMenuScene { get; set; } = AppConstant.SceneMenu;
    public string DownloadScene { get; set; } = "SceneObbLoader";

    /// <summary>Scenes of the battle maps, in the order of <see cref="Maps.All"/>.</summary>
    public string[] BattleScenes { get; set; } = [.. Maps.All.Select(static map => map.Scene)];
}
