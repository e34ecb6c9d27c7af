namespace Fenwaith.Game;

/// <summary>Advertising videos that players watch for free coins or to finish an upgrade.</summary>
public static class RewardedVideos
{
    private const string AdPlacementId = "rewardedVideo";

    private static bool _isStarted;

    static RewardedVideos() => GameHost.GameStarting += static () => _isStarted = false;

    public static bool IsReady => ExternalServices.Videos.IsReady(AdPlacementId);

    public static void Initialize()
    {
        if (!_isStarted) ExternalServices.Videos.Start(Deployment.VideoAdsId);
        _isStarted = true;
    }

    /// <param name="onWatched">Called when the player has watched the video to its end, even if the scene has changed since.</param>
    public static void Show(Action onWatched) => ExternalServices.Videos.Show(AdPlacementId, result =>
    {
        Log.Info(result switch
        {
            VideoResult.Watched => "The ad was successfully shown.",
            VideoResult.Skipped => "The ad was skipped before reaching the end.",
            _ => "The ad failed to be shown.",
        });
        if (result != VideoResult.Watched) return;
        BackEndManager.Instance?.WalletReports.ReportWatchedAd();
        onWatched();
    });
}
