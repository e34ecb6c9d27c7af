namespace Fenwaith.Game;

public enum AppStateEnum { OutOfGame, InGame }

/// <summary>The era of the vehicles in a battle: World War II or modern.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>State that is kept across scenes, and shortcuts to <see cref="GameScenes"/> and <see cref="GameStart"/>.</summary>
public static class AppManager
{
    // Options that are fixed in each build
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false, IsDebugFps = false;
    public const string EuropeanRegion = "eu";
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";

    static AppManager() => GameHost.GameStarting += Reset;

    public static AppStateEnum AppState { get; set; }
    public static EnumEra era { get; set; }

    /// <summary>Whether the game has just started. False once the first scene has loaded the profile.</summary>
    public static bool IsAppFreshlyStarted { get; set; } = true;

    public static bool IsLoginComplete { get; set; }
    public static bool FirstConnection { get; set; }
    public static bool IsReadyShowMessageDiscountPlatinumAccount { get; set; }
    public static bool IsTutorialActive { get; set; }
    public static string Language { get; set; } = "English";

    /// <summary>Vehicles that every player of a test build gets.</summary>
    public static int[] testTank { get; set; } = [];

    public static string aiNetworkRegion { get => BotHostSettings.Current.Region; set => BotHostSettings.Current.Region = value; }

    private static void Reset()
    {
        AppState = AppStateEnum.OutOfGame;
        era = EnumEra.ww2;
        IsAppFreshlyStarted = true;
        IsLoginComplete = false;
        FirstConnection = false;
        IsReadyShowMessageDiscountPlatinumAccount = false;
        IsTutorialActive = false;
        Language = "English";
        testTank = [];
    }

    public static bool IsFirstStartEver => BackEndManager.Session.NeedsAccount;
    public static bool IsDebug => true;
    public static bool IsDebugRays { get => DebugOptions.ShowsRays; set => DebugOptions.ShowsRays = value; }
    public static bool IsDebugNet { get => DebugOptions.ReportsBattleEvents; set => DebugOptions.ReportsBattleEvents = value; }
    public static bool IsDebugRuntime { get => DebugOptions.LogsPrices; set => DebugOptions.LogsPrices = value; }
    public static bool UseBlaster => true;
    public static bool UseKeyboardAndMouse => !SystemUtils.IsMobilePlatform;
    public static bool IsInGame => AppState == AppStateEnum.InGame;

    /// <summary>Whether the battle uses test data instead of data from other players. This is the case offline.</summary>
    public static bool HasToSetupTestData => GameNetwork.IsOfflineGame;

    public static void OnAppStart() => GameStart.Prepare();
    public static void OnInitComplete() => ExternalServices.SocialNetwork.AppActivated();
    public static void ResolveFirstStartEver() => GameStart.PrepareProfile();
    public static void OnLoggedIn() => GameStart.CompleteSignIn();
    public static void OnAppQuit() => App.Quit();

    public static void PurchaseTestTank()
    {
        foreach (var tankId in testTank) UserSettings.Instance.OwnedVehicles.MarkAsOwned(tankId);
    }

    public static int BonusCoins => UserSettings.Instance.LastBonusDateHour < AppConstant.NewsDateHour ? AppConstant.bonusCoins : 0;
    public static void ClearBonusCoins()
    {
        UserSettings.Instance.LastBonusDateHour = AppConstant.NewsDateHour;
        AppConstant.bonusCoins = 0;
    }

    public static void LoadMenuScene() => GameScenes.LoadMenu();
    public static void LoadLoadingSceneTutorial() => GameScenes.LoadTutorial();
    public static void LoadMenuAiScene() => GameScenes.LoadBotHostMenu();
    public static void LoadLobbyAiScene() => GameScenes.LoadBotHostLobby();
    public static void LoadLobbyScene() => GameScenes.LoadLobby();
    public static void LoadGameResultsScene() => GameScenes.LoadResults();
    public static void LoadGameScene(string sceneName) => GameScenes.LoadBattle(sceneName);
    public static void ForbidUpdates() => GameScenes.Pause();
    public static void PermitUpdates() => GameScenes.Resume();

    public static void PrepareLoadGameSceneAdditiveAsync()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        PermitUpdates();
        AppState = AppStateEnum.InGame;
    }
}
