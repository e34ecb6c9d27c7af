namespace Fenwaith.Game;

public enum AppStateEnum { OutOfGame, InGame }

/// <summary>The era of the vehicles in a battle: World War II or modern.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>State that is kept across scenes. AppManager.Scenes.cs changes the scenes.</summary>
public static partial class AppManager
{
    // Build options
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false;
    public const bool IsDebugFps = false;
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";

    static AppManager() => GameHost.Starting += Reset;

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

    /// <summary>True until the first scene of this run has read the profile.</summary>
    public static bool IsAppFreshlyStarted { get; set; } = true;

    /// <summary>Whether the player still needs an account. False as soon as this machine has one for the server.</summary>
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

    /// <summary>Whether a battle needs test data, because without a room there are no other players to get data from.</summary>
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
