using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Changes scenes, and handles the start of the game, logins and quitting.</summary>
public static partial class AppManager
{
    public const string EuropeanRegion = "eu";

    /// <summary>Preference key of the name under which the player last signed in.</summary>
    internal const string NickPreferenceKey = ProfileKeys.AccountName;

    public static void LoadMenuScene()
    {
        if (MenuAiManager.IsActiveAI)
        {
            LoadLobbyAiScene();
            return;
        }
        SceneLoadingManager.SceneToLoad = AppConstant.SceneMainMenu;
        SwitchToScene(AppConstant.SceneLoading);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLoadingSceneTutorial()
    {
        SceneLoadingManager.SceneToLoad = AppConstant.SceneTutorial;
        SwitchToScene(AppConstant.SceneLoadingTutorial);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadMenuAiScene()
    {
        SwitchToScene(AppConstant.SceneMenuAI);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLobbyAiScene() => SwitchToScene(AppConstant.SceneLobbyAI);
    public static void LoadLobbyScene() => SwitchToScene(AppConstant.SceneLobby);
    public static void LoadGameResultsScene() => SwitchToScene(AppConstant.SceneGameResults);

    private static void SwitchToScene(string sceneName)
    {
        PermitUpdates(); // otherwise, a paused battle would also pause the next scene
        SystemUtils.UnlockCursor();
        AppState = AppStateEnum.OutOfGame;
        Scenes.Load(sceneName);
    }

    public static void LoadGameScene(string sceneName)
    {
        PrepareLoadGameSceneAdditiveAsync();
        SystemUtils.LockCursor();
        GameNetwork.LoadLevel(sceneName);
    }

    /// <summary>
    /// Prepares the change to a map. Despite the name, it loads nothing: the caller loads the map, which replaces the lobby.
    /// </summary>
    public static void PrepareLoadGameSceneAdditiveAsync()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        PermitUpdates();
        AppState = AppStateEnum.InGame;
    }

    public static void ForbidUpdates() => Clock.Scale = 0;
    public static void PermitUpdates() => Clock.Scale = 1;

    /// <summary>Initialises the game. Called once per run, as soon as the profile can be used.</summary>
    public static void OnAppStart()
    {
        if (!ExternalServices.SocialNetwork.IsStarted) ExternalServices.SocialNetwork.Start(OnInitComplete);
        IsAppFreshlyStarted = false;
        Dice.Seed(Environment.TickCount);
        ResolveFirstStartEver();
        BoosterManagerUUI.RefillUsedBoosters();
        ExceptionHandler.Setup();
    }

    public static void OnInitComplete() => ExternalServices.SocialNetwork.AppActivated();

    /// <summary>
    /// Gives a new player their first vehicle and some coins. An existing profile is kept, even if it is damaged or the player isn't signed
    /// in.
    /// </summary>
    public static void ResolveFirstStartEver()
    {
        IsFirstStartEver = Preferences.GetText(NickPreferenceKey) == "" || !ServerLogin.HasCredentials;
        var isNewPlayer = IsFirstStartEver && UserSettings.Instance.daoManager.IsNewProfile;
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank(); // every player owns this vehicle
        if (isNewPlayer) UserSettings.Instance.SaveStartingValue();
    }

    public static void OnLoggedIn()
    {
        BackEndManager.Instance?.OnLoggedIn();
        var name = UserManager.Instance.StorePlayerName();
        if (Preferences.GetText(NickPreferenceKey) == "") Preferences.Set(NickPreferenceKey, name);
    }

    public static void OnAppQuit() => App.Quit();

    public static void PurchaseTestTank()
    {
        foreach (var tankId in testTank)
        {
            var upgrades = new TankUpgrades(tankId);
            if (!upgrades.IsTankPurchased()) upgrades.PurchaseTestTank();
        }
    }

    public static int BonusCoins => UserSettings.Instance.LastBonusDateHour < AppConstant.NewsDateHour ? AppConstant.bonusCoins : 0;

    public static void ClearBonusCoins()
    {
        UserSettings.Instance.LastBonusDateHour = AppConstant.NewsDateHour;
        AppConstant.bonusCoins = 0;
    }
}
