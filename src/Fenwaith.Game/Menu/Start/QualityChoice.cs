namespace Fenwaith.Game;

/// <summary>Chooses the graphics quality for players who haven't chosen it themselves.</summary>
internal static class QualityChoice
{
    private const string IsMadeKey = "isQualityChosen";
    private const float MinHighQualityFps = 20;

    /// <summary>Records that the player has chosen the quality, so that the game doesn't change it.</summary>
    public static void MarkAsMade() => Preferences.Set(IsMadeKey, 1);

    /// <summary>Called at the end of the first battle already, because players who find the game too slow may quit then.</summary>
    public static void MakeAfterFirstBattle()
    {
        var isFirstBattle = GameStats.Instance.AverageFps > 0 && UserSettings.Instance.LifetimeTotals.CountBattles() == 1;
        if (!isFirstBattle || Preferences.GetInteger(IsMadeKey) == 1) return;
        MarkAsMade();
        ApplyFrameRate();
    }

    public static void ApplyFrameRate() =>
        UserSettings.Instance.Options.IsLowQuality = GameStats.Instance.AverageFps <= MinHighQualityFps;
}
