namespace Fenwaith.Game;

/// <summary>Offers coins for watching a video after a battle.</summary>
public class VideoOffer : Component
{
    /// <summary>How often the player can click the button after a battle. Clicks count even if the player skips the video.</summary>
    private const int MaxClicks = 3;
    private const int MinFreeCoins = 500, BattleCoinsPercent = 20;

    /// <summary>Delay before the player's balance on the screen includes the reward.</summary>
    private const double NoticeDelaySeconds = 1;

    public required Rewards Rewards { get; init; }
    public required Node FreeCoinsButton { get; init; }

    /// <summary>Free coins that don't require a video. They are offered first, in the same place on the screen.</summary>
    public required FreeCoinsOffer GiftOffer { get; init; }

    private int _clickCount;

    public override void OnFrame()
    {
        var isGiftTaken = GiftOffer.AreRewardsShown && !GiftOffer.FreeCoinsButton.IsOn;
        FreeCoinsButton.IsOn = isGiftTaken && _clickCount < MaxClicks && RewardedVideos.IsReady && FreeCoinsOffer.AreFreeCoinsEnabled;
    }

    public void OnClickFreeCoins()
    {
        _clickCount++;
        var coins = GetCoins(GameStats.Instance.GetMyPlayerStats().Coins);
        RewardedVideos.Show(onWatched: () =>
        {
            Rewards.Pay("ADS Coins", coins, NoticeDelaySeconds);
            ReceivedGoodsWindow.Show(UiText.ThankYou, UiText.VideoReward, new(Coins: coins));
        });
    }

    /// <param name="battleCoins">Coins earned by fighting, without bonuses for flags and the tier.</param>
    public static int GetCoins(int battleCoins)
    {
        var battleBonus = battleCoins * BattleCoinsPercent / 100f;
        return (int)MathF.Round(MinFreeCoins + battleBonus);
    }
}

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
