namespace Fenwaith.Game;

public enum AppStateEnum { OutOfGame, InGame }

/// <summary>The era of the vehicles in a battle: World War II or modern.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>Short names for the state of the running game, and for changes of scene.</summary>
public static class AppManager
{
    // Options that are fixed in each build
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false, IsDebugFps = false;
    public const string EuropeanRegion = "eu";
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";
    public static bool IsDebug => true;
    public static bool UseBlaster => true;
    public static bool UseKeyboardAndMouse => !SystemUtils.IsMobilePlatform;

    // State, which other classes own
    public static AppStateEnum AppState { get => GameScenes.AppState; set => GameScenes.AppState = value; }
    public static bool IsInGame => GameScenes.AppState == AppStateEnum.InGame;
    public static EnumEra era { get => UserSettings.Instance.Era; set => UserSettings.Instance.Era = value; }
    public static bool IsAppFreshlyStarted => !GameStart.IsDone;
    public static bool IsFirstStartEver => BackEndManager.Session.NeedsAccount;
    public static bool IsLoginComplete => BackEndManager.Session.HasReachedMenu;
    public static bool FirstConnection => BackEndManager.Session.HasReachedMenu;
    public static bool IsTutorialActive => GameConfig.IsTutorial;
    public static bool IsReadyShowMessageDiscountPlatinumAccount => false;
    public static bool HasToSetupTestData => GameNetwork.IsOfflineGame;
    public static string Language => UserSettings.Instance.Language;
    public static string aiNetworkRegion => BotHostSettings.Current.Region;
    public static int[] testTank => [];
    public static bool IsDebugRays { get => DebugOptions.ShowsRays; set => DebugOptions.ShowsRays = value; }
    public static bool IsDebugNet { get => DebugOptions.ReportsBattleEvents; set => DebugOptions.ReportsBattleEvents = value; }
    public static bool IsDebugRuntime { get => DebugOptions.LogsPrices; set => DebugOptions.LogsPrices = value; }
    public static int BonusCoins => UserSettings.Instance.LastBonusDateHour < AppConstant.NewsDateHour ? AppConstant.bonusCoins : 0;

    // Changes
    public static void ClearBonusCoins()
    {
        UserSettings.Instance.LastBonusDateHour = AppConstant.NewsDateHour;
        AppConstant.bonusCoins = 0;
    }

    public static void PurchaseTestTank() => Array.ForEach(testTank, UserSettings.Instance.OwnedVehicles.MarkAsOwned);
    public static void OnAppStart() => GameStart.Prepare();
    public static void OnInitComplete() => ExternalServices.SocialNetwork.AppActivated();
    public static void ResolveFirstStartEver() => GameStart.PrepareProfile();
    public static void OnLoggedIn() => GameStart.CompleteSignIn();
    public static void OnAppQuit() => App.Quit();
    public static void LoadMenuScene() => GameScenes.LoadMenu();
    public static void LoadLoadingSceneTutorial() => GameScenes.LoadTutorial();
    public static void LoadMenuAiScene() => GameScenes.LoadBotHostMenu();
    public static void LoadLobbyAiScene() => GameScenes.LoadBotHostLobby();
    public static void LoadLobbyScene() => GameScenes.LoadLobby();
    public static void LoadGameResultsScene() => GameScenes.LoadResults();
    public static void LoadGameScene(string sceneName) => GameScenes.LoadBattle(sceneName);
    public static void PrepareLoadGameSceneAdditiveAsync() => GameScenes.PrepareBattle();
    public static void ForbidUpdates() => GameScenes.Pause();
    public static void PermitUpdates() => GameScenes.Resume();
}
