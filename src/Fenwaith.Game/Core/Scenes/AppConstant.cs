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

    static AppConstant()
    {
        Reset();
        GameHost.GameStarting += Reset;
    }

    public static string AppId { get; set; } = "com.fenwaith.game";
    public static string FacebookUrl => Deployment.WebAddress + "/community";
    public static string ForumUrl => Deployment.WebAddress + "/forum";
    public static string PrivacyPolicyUrl => Deployment.WebAddress + "/privacy";

    public static string FeedBackEmail =>
        Uri.TryCreate(Deployment.WebAddress, UriKind.Absolute, out var webAddress) ? "support@" + webAddress.Host : "";

    public static string AlternativeUrlApkForGoogleObb { get; set; } = "";

    /// <summary>Address of the server's endpoints. Read it as late as possible, because this may start a server in this process.</summary>
    public static string baseNewUrl => GameServer.BackEndUrl + (AppManager.IsTestApp ? Endpoints.TestFolder : Endpoints.Folder);

    /// <summary>Whether the player may choose the era.</summary>
    public static bool UserEraSelector { get; set; }
    public static EnumEra DefaultEra { get; set; }

    /// <summary>
    /// A percentage, despite the name: a video ad can finish an upgrade once no more than this percentage of its time is left.
    /// </summary>
    public static int AdsInUpgradeInMinutes { get; set; }
    public static int bonusCoins { get; set; }

    public static string SceneMainMenu { get; set; } = "";

    /// <summary>Scenes of the battle maps, in the order of <see cref="Maps.All"/>.</summary>
    public static string[] SceneGames { get; set; } = [];
    public static string SceneObbLoader { get; set; } = "";

    private static void Reset()
    {
        AlternativeUrlApkForGoogleObb = Deployment.WebAddress + "/apk/latest.php";
        UserEraSelector = false;
        DefaultEra = EnumEra.ww2;
        AdsInUpgradeInMinutes = 5;
        bonusCoins = 0;
        SceneMainMenu = SceneMenu;
        SceneObbLoader = "SceneObbLoader";
        SceneGames = [.. Maps.All.Select(static map => map.Scene)];
    }
}
