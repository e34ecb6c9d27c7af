namespace Fenwaith.Game;

/// <summary>Options for developers. They are off when the game starts.</summary>
public static class DebugOptions
{
    static DebugOptions() => GameHost.GameStarting += static () =>
    {
        ShowsRays = false;
        ReportsBattleEvents = false;
        LogsPrices = false;
    };

    /// <summary>Shows the rays of crosshairs and guns.</summary>
    public static bool ShowsRays { get; set; }

    /// <summary>Shows the room's name with a battle's results, and reports hits and results to the server.</summary>
    public static bool ReportsBattleEvents { get; set; }

    /// <summary>Logs how upgrade prices are calculated. If the preference "devlog" is 1, also sends logs to the server.</summary>
    public static bool LogsPrices { get; set; }
}
