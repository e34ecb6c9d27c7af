namespace Fenwaith.Game;

/// <summary>Disables buttons that spend something for a moment, because a click may have been meant for the previous page.</summary>
public static class ClickDelay
{
    private const double HangarSeconds = 1; // longer, because the player may have been about to click the Play button
    private const double PageSeconds = 0.6;

    // Uses game time, so that a long frame while the page is created doesn't use up the delay.
    private static double _endTime;

    static ClickDelay() => GameHost.GameStarting += static () => _endTime = 0;

    public static bool IsOver => Clock.Now >= _endTime;

    public static void Start(bool isFromHangar) => _endTime = Clock.Now + (isFromHangar ? HangarSeconds : PageSeconds);
}
