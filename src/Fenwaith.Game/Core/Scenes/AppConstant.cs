namespace Fenwaith.Game;

/// <summary>Versions, limits, scenes and addresses of this build.</summary>
public static partial class AppConstant
{
    public const int VersionCode = 94; // version number of the game, sent to servers and included in support mails
    public const int NewsDateHour = 2019031700; // date and hour of the latest news and bonus, in the format yyyyMMddHH
    public const int MaxGamePlayers = 12;
    public const float StayInLobbyMaxTime = 60; // seconds, after which the player returns to the menu
    public const string SceneLoading = "SceneLoading", SceneMenu = "Scene000_DynaUI", SceneLobby = "SceneGameLobby";
    public const string SceneGameResults = "SceneGameResults", SceneTutorial = "Scene002_Aztecs";
    public const string SceneMenuAI = "SceneMenuAI", SceneLobbyAI = "SceneLobbyAI"; // the scenes of a bot host

    public static string FacebookUrl => Deployment.WebAddress + "/community";
    public static string ForumUrl => Deployment.WebAddress + "/forum";
    public static string PrivacyPolicyUrl => Deployment.WebAddress + "/privacy";

    public static string FeedBackEmail =>
        Uri.TryCreate(Deployment.WebAddress, UriKind.Absolute, out var webAddress) ? "support@" + webAddress.Host : "";
}

/// <summary>Settings of the game that a development build or a test may change. Each start of the game restores the original values.</summary>
internal sealed class AppSettings
{
    static AppSettings() => GameHost.GameStarting += static () => Current = new();

    public static AppSettings Current { get; private set; } = new();

    public string AppId { get; set; } = "com.fenwaith.game";
    public string DownloadAddress { get; set; } = Deployment.WebAddress + "/apk/latest.php";
    public bool HasEraSelector { get; set; }
    public EnumEra DefaultEra { get; set; } = EnumEra.ww2;
    public int MaxAdUpgradePercent { get; set; } = 5; // how much time may be left for a video to finish an upgrade
    public int BonusCoins { get; set; } // coins that every player gets once, together with the news
    public string MainMenuScene { get; set; } = AppConstant.SceneMenu;
    public string DownloadScene { get; set; } = "SceneObbLoader";

    /// <summary>Scenes of the battle maps, in the order of <see cref="Maps.All"/>.</summary>
    public string[] BattleScenes { get; set; } = [.. Maps.All.Select(static map => map.Scene)];
}
