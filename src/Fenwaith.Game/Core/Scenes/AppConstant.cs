namespace Fenwaith.Game;

/// <summary>Versions, limits, scenes and addresses of this build.</summary>
public static partial class AppConstant
{
    /// <summary>Version number of the game, sent to servers and included in support mails.</summary>
    public const int VersionCode = 94;

    /// <summary>Date and hour of the latest news and bonus, in the format yyyyMMddHH.</summary>
    public const int NewsDateHour = 2019031700;

    public const int MaxGamePlayers = 12;

    /// <summary>Maximum time in a lobby, in seconds. If no battle has started by then, the player returns to the menu.</summary>
    public const float StayInLobbyMaxTime = 60;

    public const string SceneLoading = "SceneLoading", SceneMenu = "Scene000_DynaUI", SceneLobby = "SceneGameLobby";
    public const string SceneGameResults = "SceneGameResults", SceneTutorial = "Scene002_Aztecs";

    /// <summary>The scenes of a program that only hosts bots. It has no other menu.</summary>
    public const string SceneMenuAI = "SceneMenuAI", SceneLobbyAI = "SceneLobbyAI";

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

    /// <summary>Address from which players can download the game.</summary>
    public string DownloadAddress { get; set; } = Deployment.WebAddress + "/apk/latest.php";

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
