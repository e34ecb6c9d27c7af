namespace Fenwaith.Game;

public enum AppStateEnum { OutOfGame, InGame }

/// <summary>The era of the vehicles in a battle: World War II or modern.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>
/// Global state that is kept across scenes. See AppManager.Scenes.cs for changing scenes, and AppManager.Start.cs for the start of the game.
/// </summary>
public static partial class AppManager
{
    // Options that are fixed in each build
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false;
    public const bool IsDebugFps = false;
    public const string EuropeanRegion = "eu";
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";

    static AppManager() => GameHost.GameStarting += Reset;

    /// <summary>Shows the rays of crosshairs and guns, for debugging.</summary>
    public static bool IsDebugRays { get; set; }

    /// <summary>Shows the room's name with a battle's results, and reports hits and results to the server, for debugging.</summary>
    public static bool IsDebugNet { get; set; }

    /// <summary>
    /// Logs how the price and time of upgrades are calculated, for debugging. If the preference "devlog" is 1, log messages about requests
    /// are sent to the server too.
    /// </summary>
    public static bool IsDebugRuntime { get; set; }

    public static AppStateEnum AppState { get; set; }
    public static EnumEra era { get; set; }

    /// <summary>Whether the game has just started. False once the first scene has loaded the profile.</summary>
    public static bool IsAppFreshlyStarted { get; set; } = true;

    /// <summary>Whether the player still needs an account. False once this machine has credentials for the server.</summary>
    public static bool IsFirstStartEver { get; set; }
    public static bool IsLoginComplete { get; set; }
    public static bool FirstConnection { get; set; }
    public static bool IsReadyShowMessageDiscountPlatinumAccount { get; set; }
    public static bool IsTutorialActive { get; set; }
    public static string Language { get; set; } = "English";

    /// <summary>Vehicles that every player of a test build gets.</summary>
    public static int[] testTank { get; set; } = [];

    /// <summary>Region that the bot host connects to.</summary>
    public static string aiNetworkRegion { get; set; } = EuropeanRegion;

    public static bool IsDebug => true;
    public static bool UseBlaster => true;

    public static bool IsInGame => AppState == AppStateEnum.InGame;
    public static bool UseKeyboardAndMouse => !SystemUtils.IsMobilePlatform;

    /// <summary>Whether the battle uses test data instead of data from other players. This is the case offline.</summary>
    public static bool HasToSetupTestData => GameNetwork.IsOfflineGame;

    private static void Reset()
    {
        AppState = AppStateEnum.OutOfGame;
        era = EnumEra.ww2;
        IsAppFreshlyStarted = true;
        IsFirstStartEver = false;
        IsLoginComplete = false;
        FirstConnection = false;
        IsReadyShowMessageDiscountPlatinumAccount = false;
        IsTutorialActive = false;
        IsDebugRays = false;
        IsDebugNet = false;
        IsDebugRuntime = false;
        Language = "English";
        testTank = [];
        aiNetworkRegion = EuropeanRegion;
    }
}
