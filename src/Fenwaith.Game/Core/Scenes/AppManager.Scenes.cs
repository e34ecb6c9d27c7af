using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Every change of scene, and what happens at the start, at a login and at the end.</summary>
public static partial class AppManager
{
    public const string EuropeanRegion = "eu";

    /// <summary>The name that the player signed in with last.</summary>
    internal const string NickPreference = ProfileKeys.AccountName;

    public static void LoadMenuScene()
    {
        if (MenuAiManager.IsActiveAI)
        {
            LoadLobbyAiScene();
            return;
        }
        SceneLoadingManager.SceneToLoad = AppConstant.SceneMainMenu;
        LeaveFor(AppConstant.SceneLoading);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLoadingSceneTutorial()
    {
        SceneLoadingManager.SceneToLoad = AppConstant.SceneTutorial;
        LeaveFor(AppConstant.SceneLoadingTutorial);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadMenuAiScene()
    {
        LeaveFor(AppConstant.SceneMenuAI);
        PoolManager.Instance.CleanUp();
    }

    public static void LoadLobbyAiScene() => LeaveFor(AppConstant.SceneLobbyAI);
    public static void LoadLobbyScene() => LeaveFor(AppConstant.SceneLobby);
    public static void LoadGameResultsScene() => LeaveFor(AppConstant.SceneGameResults);

    private static void LeaveFor(string scene)
    {
        PermitUpdates(); // a paused battle must not pause what follows
        SystemUtils.UnlockCursor();
        AppState = AppStateEnum.OutOfGame;
        Scenes.Load(scene);
    }

    public static void LoadGameScene(string sceneName)
    {
        PrepareLoadGameSceneAdditiveAsync();
        SystemUtils.LockCursor();
        GameNetwork.LoadLevel(sceneName);
    }

    /// <summary>The caller then loads the map, whatever the name says: it takes the lobby's place.</summary>
    public static void PrepareLoadGameSceneAdditiveAsync()
    {
        GameLoader.Instance.OnSceneLoadingStarted();
        PermitUpdates();
        AppState = AppStateEnum.InGame;
    }

    public static void ForbidUpdates() => Clock.Scale = 0;
    public static void PermitUpdates() => Clock.Scale = 1;

    /// <summary>Called once a run, when the profile has been loaded.</summary>
    public static void OnAppStart()
    {
        if (!Outside.Social.IsStarted) Outside.Social.Start(OnInitComplete);
        IsAppFreshlyStarted = false;
        Dice.Seed(Environment.TickCount);
        ResolveFirstStartEver();
        BoosterManagerUUI.RefillUsed();
        ExceptionHandler.Setup();
    }

    public static void OnInitComplete() => Outside.Social.AppActivated();

    /// <summary>
    /// A new player gets the first vehicle and some coins. Whoever has a profile keeps it, signed in or not, and damaged or not.
    /// </summary>
    public static void ResolveFirstStartEver()
    {
        IsFirstStartEver = Preferences.Text(NickPreference) == "" || !ServerLogin.IsKnown;
        var isNew = IsFirstStartEver && UserSettings.Instance.daoManager.IsNew;
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank(); // everybody has it
        if (isNew) UserSettings.Instance.SaveStartingValue();
    }

    public static void OnLoggedIn()
    {
        BackEndManager.Instance?.OnLoggedIn();
        var name = UserManager.Instance.TakeMyName();
        if (Preferences.Text(NickPreference) == "") Preferences.Set(NickPreference, name);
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
