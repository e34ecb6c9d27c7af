namespace Fenwaith.Game;

public enum AppStateEnum { OutOfGame, InGame }

/// <summary>Whose vehicles are played: those of the old war or the modern ones.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>What outlives every scene. Changing scenes is in AppManager.Scenes.cs.</summary>
public static partial class AppManager
{
    // Switches of the build
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false;
    public const bool IsDebugFps = false;
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";

    static AppManager() => GameHost.Fresh += Reset;

    /// <summary>For whoever looks for a fault: sights and guns show their rays.</summary>
    public static bool IsDebugRays { get; set; }

    /// <summary>The results name the battle's room, and the server is told of hits and results.</summary>
    public static bool IsDebugNet { get; set; }

    /// <summary>
    /// The log also tells how upgrades come to their prices and times. What it says of requests goes to the server where the preference
    /// "devlog" is 1.
    /// </summary>
    public static bool IsDebugRuntime { get; set; }

    public static AppStateEnum AppState { get; set; }
    public static EnumEra era { get; set; }

    /// <summary>True until the first scene of this run has read the profile.</summary>
    public static bool IsAppFreshlyStarted { get; set; } = true;

    /// <summary>No player has ever signed in here.</summary>
    public static bool IsFirstStartEver { get; set; }
    public static bool IsLoginComplete { get; set; }
    public static bool FirstConnection { get; set; }
    public static bool IsReadyShowMessageDiscountPlatinumAccount { get; set; }
    public static bool IsTutorialActive { get; set; }
    public static string Language { get; set; } = "English";

    /// <summary>Vehicles that a test build gives away.</summary>
    public static int[] testTank { get; set; } = [];

    /// <summary>Region that the bot host connects to.</summary>
    public static string aiNetworkRegion { get; set; } = EuropeanRegion;

    public static bool IsDebug => true;
    public static bool UseBlaster => true;

    public static bool IsInGame => AppState == AppStateEnum.InGame;
    public static bool UseKeyboardAndMouse => !SystemUtils.IsMobilePlatform;

    /// <summary>A battle without a room has no others to take its data from.</summary>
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
